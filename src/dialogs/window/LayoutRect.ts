import { Interfaces } from '../../core/events/Interfaces';

/** Rectangle without content. A layout sets its size and position, and its owner reads them. */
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
