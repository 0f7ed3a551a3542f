import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import type { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { displayed } from '../objects/displayed';
import { BaseTilingSprite } from '../renderer/base';
import type { AtlasFrame } from './atlasFrames';

/**
 * Fills an area with tiles. Raises no events. These objects are never destroyed, because patterns return to
 * their pool.
 */
export class BitmapPattern extends displayed(BaseTilingSprite, '#P') {
  constructor(private readonly _source: AtlasFrame) {
    super({ texture: _source.texture!, width: 0, height: 0 });
    this.clickable = false;
    this.texture.source.autoGenerateMipmaps = false;
    this.texture.textureMatrix.clampMargin = 0.5;
    this.texture.textureMatrix.update();
    // The tiles of a double-resolution skin have more pixels than units.
    this.tileScale = _source.size!.width / _source.s!.w;
  }

  override destructor(): void {
    if (!AppInfo.debugLaunch) return;
    QVLog.error("[skins][pattern] Shouldn't be destroyed. You need to store it!", this);
  }

  get valid(): boolean {
    return true;
  }

  getCoreSize(): Size | undefined {
    return this._source.size;
  }

  override renderSize(width: number, height: number): void {
    super.renderSize(width, height);
    // The renderer uses the same fields, but it must be told about a change.
    this.onViewUpdate();
  }

  get anchorX(): number {
    return this.anchor.x;
  }

  set anchorX(value: number) {
    this.anchor.x = value;
  }

  get anchorY(): number {
    return this.anchor.y;
  }

  set anchorY(value: number) {
    this.anchor.y = value;
  }

  override get clickable(): boolean {
    return this.isInteractive();
  }

  override set clickable(value: boolean) {
    this.eventMode = value ? 'static' : 'auto';
  }

  callEvent(): void {}

  addEvent(): void {}

  removeEvent(): void {}

  removeEvents(): void {}

  hasEvents(): boolean {
    return false;
  }
}

Interfaces.mark(BitmapPattern, 'ICoreSize');
