import { Interfaces } from '../../core/events/Interfaces';

/** A bare rectangle that a layout can size and place, for its owner to read. */
export class LayoutRect {
  x = 0;
  y = 0;
  width = 0;
  height = 0;

  setSize(width: number, height: number): void {
    this.width = width;
    this.height = height;
  }

  setPosition(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }
}

Interfaces.mark(LayoutRect, 'IFastResize', 'IFastPosition');
