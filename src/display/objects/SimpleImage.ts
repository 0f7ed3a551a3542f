import { Interfaces } from '../../core/events/Interfaces';
import { Size } from '../../core/geometry/Size';
import { RootSprite } from './RootSprite';

/** Image whose core size is the size of its texture. */
export class SimpleImage extends RootSprite {
  get valid(): boolean {
    return true;
  }

  getCoreSize(): Size {
    return new Size(this._defaultWidth, this._defaultHeight);
  }

  /** Sets the core size. The displayed size doesn't change. */
  setOriginalTextureSize(width: number, height: number): void {
    this._defaultWidth = width;
    this._defaultHeight = height;
    this.renderSize(this._width, this._height);
  }
}

Interfaces.mark(SimpleImage, 'ICoreSize');
