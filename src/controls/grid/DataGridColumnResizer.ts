import { Interfaces } from '../../core/events/Interfaces';
import { DataSprite } from '../../display/binding/DataSprite';
import { HitArea } from '../../display/objects/HitArea';
import { RootGraphics } from '../../display/objects/RootGraphics';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IColumnResizer: DataGridColumnResizer;
  }
}

/** Invisible handle between two headers. Shows a vertical line across the grid while the player drags it. */
export class DataGridColumnResizer extends DataSprite {
  /** Index of the column on the left. */
  index = 0;
  /** If both limits are equal, the handle can't be dragged. */
  xMin = 0;
  xMax = 0;
  handlerWidth = 6;
  previewColor = 0xffffff;
  previewAlpha = 0.7;
  previewWidth = 2;

  private readonly _preview = this.addChild(Object.assign(new RootGraphics(), { visible: false }));
  private _previewHeight = 100;

  setHandlerHeight(height: number): void {
    this.hitArea = new HitArea(-this.handlerWidth / 2, 0, this.handlerWidth, height);
  }

  setPreviewHeight(height: number): void {
    this._previewHeight = height;
  }

  setPressed(pressed: boolean): void {
    if (pressed === this._preview.visible) return;
    this._preview.visible = pressed;
    if (!pressed) return;
    this._preview
      .clear()
      .rect(-this.previewWidth / 2, 0, this.previewWidth, this._previewHeight)
      .fill({ color: this.previewColor, alpha: this.previewAlpha });
  }
}

Interfaces.mark(DataGridColumnResizer, 'IColumnResizer');
