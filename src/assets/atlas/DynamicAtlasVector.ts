/*
 * Keeps an atlas at the device pixel ratio of the stage. New canvases take the ratio as their
 * resolution, so a change of the ratio runs refreshContext, which clears the atlas, starts it
 * again and makes the owners request their images. The listener for that change is added by a
 * successful tryInit and removed by clear, so each restart renews it.
 */
import type { TextureSourceOptions } from 'pixi.js';
import { EventCallPriority } from '../../core/events/EventCallPriority';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import type { AtlasImage } from './AtlasImage';
import { DynamicAtlas } from './DynamicAtlas';

/** Atlas for images that are drawn in screen pixels. It starts again when the device pixel ratio changes. */
export class DynamicAtlasVector extends DynamicAtlas {
  private _dpiChanging = false;

  /** Priority of this atlas when the device pixel ratio changes. */
  protected get dpiChangedPriority(): string {
    return EventCallPriority.NONE;
  }

  protected override get options(): Partial<TextureSourceOptions> {
    return {
      resolution: Resolution.stage.devicePixelRatio,
      autoGenerateMipmaps: true,
      scaleMode: 'linear',
      maxAnisotropy: 16,
    };
  }

  override tryInit(): boolean {
    // The base returns true only when it started just now, so the repeated calls from
    // getOrCreateImage don't add the listener again.
    if (!super.tryInit()) return false;
    const { stage } = Resolution;
    stage.addEvent(ResolutionCall.DPI_CHANGED, this.eventListenerDpi, this, this.dpiChangedPriority);
    return true;
  }

  override clear(): void {
    super.clear();
    const stage = Resolution.stage as typeof Resolution.stage | undefined;
    stage?.removeEvent(ResolutionCall.DPI_CHANGED, this.eventListenerDpi, this);
  }

  protected override drawObjects(images: readonly AtlasImage[], changed: boolean): void {
    super.drawObjects(images, changed || this._dpiChanging);
  }

  private eventListenerDpi(): void {
    QVLog.info('DynamicAtlasVector DPI listener', this);
    // Covers the images that owners request inside the "destroyed" event: drawObjects then raises
    // "refresh" for them even if nothing moved. Requests that come later are drawn normally.
    this._dpiChanging = true;
    this.refreshContext();
    this._dpiChanging = false;
  }
}
