/*
 * Copies a computed rectangle to an element, either through the setter methods of the element or
 * by writing its plain fields, so that both kinds of object can take a layout result.
 */
import { Rectangle } from '../../core/geometry/Rectangle';

/** Rectangle of a layout node, with methods to apply it to an element. */
export class LayoutBounds extends Rectangle {
  apply(element: { setPosition(x: number, y: number): void; setSize(width: number, height: number): void }) {
    this.setPosition(element);
    this.setSize(element);
  }

  setPosition(element: { setPosition(x: number, y: number): void }): void {
    element.setPosition(this.x, this.y);
  }

  setSize(element: { setSize(width: number, height: number): void }): void {
    element.setSize(this.width, this.height);
  }

  setObject(
    element: { x: number; y: number; width: number; height: number },
    position = true,
    size = true,
  ): void {
    // With one of the flags false, the element keeps its old values for that half.
    if (position) {
      element.x = this.x;
      element.y = this.y;
    }
    if (size) {
      element.width = this.width;
      element.height = this.height;
    }
  }
}
