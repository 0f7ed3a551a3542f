import { Interfaces } from '../../core/events/Interfaces';
import { Size } from '../../core/geometry/Size';
import { RootSprite } from './RootSprite';

/** A plain image with the size of its texture as the core size. */
export class SimpleImage extends RootSprite {
  get valid(): boolean {
    return true;
  }

  getCoreSize(): Size {
    return new Size(this._defaultWidth, this._defaultHeight);
  }

  /** The displayed size stays. */
  setOriginalTextureSize(width: number, height: number): void {
    this._defaultWidth = width;
    this._defaultHeight = height;
    this.renderSize(this._width, this._height);
  }
}

Interfaces.mark(SimpleImage, 'ICoreSize');
