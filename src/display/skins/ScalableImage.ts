/*
 * Shows one texture out of a set of steps and selects it again when the size or the pixel ratio
 * changes. The source may be ready at once or only after validation; both paths end in
 * `validated`, which either creates the sprite or drops the source, and then reports the result
 * through the VALID event. Until there is a sprite, drawing does nothing. `_source`, `_textures`
 * and `_bitmap` are cleared together, so an object that was released or lost its source stays
 * empty.
 */
import { gsap } from 'gsap';
import { Sprite, Texture } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCallModifier } from '../../core/events/EventCallModifier';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { RootContainer } from '../objects/RootContainer';
import { Resolution } from '../stage/Resolution';
import { ResolutionCall } from '../stage/ResolutionCall';
import { selectStep, type StepSide } from './selectStep';
import type { ScalableSkinResource } from './skinResources';
import { TextureUtils } from './TextureUtils';

export interface ScalableImageConfig {
  /** Limit for choosing the next larger step, as a fraction of the difference between two steps. */
  scope?: number;
  compareType?: StepSide;
  /** If true, steps keep their own size and aren't stretched. */
  steps?: boolean;
}

const DEFAULT_SCOPE = 0.41;
const FADE_ON_VALID = 0.28;
const INVALID_SIZE = 10;

/**
 * Icon that exists in several sizes. Shows the one that fits the displayed size best, so that it is sharp.
 */
export class ScalableImage extends RootContainer {
  static readonly selectSkin = selectStep;

  private _source: ScalableSkinResource | undefined;
  private readonly _scope: number;
  private readonly _compareType: StepSide;
  private readonly _steps: boolean;
  private _textures: readonly Texture[] | undefined;
  private _bitmap: Sprite | undefined;
  private _coreSize = new Size();
  /**
   * Has the same order as `_textures`, so an index from `selectIndex` fits both.
   */
  private _coreSizes: Size[] = [];

  constructor(source: ScalableSkinResource, config?: ScalableImageConfig | null) {
    super();
    this._source = source;
    // A `scope` of 0 also gives the default, whereas `steps: false` is kept.
    this._scope = config?.scope || DEFAULT_SCOPE;
    this._compareType = config?.compareType || 'width';
    this._steps = config?.steps ?? true;
    // `Promise.resolve` accepts a plain result as well as a promise. In both cases `validated`
    // runs after the constructor has finished, and the image fades in.
    if (source.valid) this.validated(source, true, false);
    else void Promise.resolve(source.validate()).then(valid => this.validated(source, valid, true));
  }

  protected override release(): void {
    super.release();
    this.clearSource();
    Resolution.stage?.removeEvent(ResolutionCall.DPI_CHANGED, this.eventListenerDpiChanged, this);
  }

  get valid(): boolean {
    return Boolean(this._source?.valid);
  }

  /**
   * Without `scale`, returns the size of the default step. With it, the size of the selected step
   * is converted from pixels: a step of 48x48 at a pixel ratio of 2 gives 24x24.
   */
  getCoreSize(scale?: number): Size {
    if (!scale || !this._textures) return this._coreSize;
    const ratio = Resolution.stage.devicePixelRatio;
    const { width, height } = this._coreSizes[this.selectIndex(scale)]!;
    return new Size(Math.round(width / ratio), Math.round(height / ratio));
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    super.drawSize(horizontal, vertical);
    this.drawSkin();
  }

  /**
   * The size is unchanged, hence the two false flags, but another step may fit the new ratio.
   */
  eventListenerDpiChanged(): void {
    if (this.parent) this.drawSize(false, false);
  }

  eventSourceDestroyed(): void {
    if (AppInfo.debugLaunch) {
      QVLog.error(`[skins][scalable] Who destroy resource..?\n ${this._source?.id}`, this);
    }
    this.clearSource();
  }

  /**
   * If the object was released while the source was validating, `_source` is already gone and
   * nothing may be shown. The event comes last, so that its listeners find the final `valid` and
   * core size. After a failure these are false and 10x10.
   */
  private validated(source: ScalableSkinResource, valid: boolean, late: boolean): void {
    if (!this._source) {
      if (AppInfo.debugLaunch) {
        QVLog.error(`[skins][scalable] Destroyed before validate?!\n${source.id}`, this);
      }
      return;
    }
    if (valid) this.show(source, late);
    else {
      this._coreSize = new Size(INVALID_SIZE, INVALID_SIZE);
      QVLog.warn(`[skins][scalable] Invalid scalable image source!\n${source.id}`, this);
      this.clearSource();
    }
    this.callEvent(SimpleCall.VALID + EventCallModifier.ONCE, valid);
  }

  private show(source: ScalableSkinResource, late: boolean): void {
    source.addEvent(SimpleCall.DESTROYING, this.eventSourceDestroyed, this);
    Resolution.stage?.addEvent(ResolutionCall.DPI_CHANGED, this.eventListenerDpiChanged, this);
    this._textures = source.textures;
    this._coreSizes = source.textures.map(texture => TextureUtils.extractCoreSize(texture));
    // The textures and their sizes must be set before `drawSkin`, which selects from them. The
    // default step only starts the sprite; the last line replaces it with the step for the current
    // size.
    this._coreSize = this._coreSizes[source.defaultIndex]!;
    this._bitmap = this.addChild(new Sprite(source.textures[source.defaultIndex]!));
    if (late) gsap.from(this._bitmap, { alpha: 0, duration: FADE_ON_VALID, ease: 'sine.inOut' });
    this.drawSkin();
  }

  private selectIndex(scale = 1): number {
    // Steps are compared in device pixels. A width of 24 at a ratio of 2 asks for a step of 48,
    // and a `scale` of 1.5 raises that to 72.
    const wanted = Resolution.stage.devicePixelRatio * this[this._compareType] * scale;
    return selectStep(this._textures!, wanted, this._scope, this._compareType);
  }

  private drawSkin(): void {
    const bitmap = this._bitmap;
    if (!bitmap || !this._textures) return;
    const texture = this._textures[this.selectIndex()]!;
    const { width, height } = this;
    bitmap.texture = texture;
    if (!this._steps) {
      bitmap.position.set(0, 0);
      bitmap.setSize(width, height);
      return;
    }
    // One texture pixel covers about one device pixel, which keeps the step sharp. At a ratio of
    // 2, an untrimmed texture 48 wide becomes 24 units and starts at 3 in an area of 30. A step
    // larger than the area gets a negative position and extends past both sides.
    const ratio = Resolution.stage.devicePixelRatio;
    const ownWidth = Math.floor(texture.width / ratio);
    const ownHeight = Math.floor(texture.height / ratio);
    bitmap.setSize(ownWidth, ownHeight);
    bitmap.position.set(
      Math.round((width - (ownWidth + (texture.trim?.x ?? 0))) / 2),
      Math.round((height - (ownHeight + (texture.trim?.y ?? 0))) / 2),
    );
  }

  /**
   * Can run more than once, for example when the source is destroyed and the object is released
   * later, so each step tolerates missing fields. `_coreSize` is kept, and `getCoreSize` still has
   * an answer.
   */
  private clearSource(): void {
    this._textures = undefined;
    if (this._bitmap) {
      // The fade may still be running and would go on changing the destroyed sprite.
      gsap.killTweensOf(this._bitmap);
      // The source still exists. Remove its texture, so that it doesn't notify a destroyed sprite.
      this._bitmap.texture = Texture.EMPTY;
      this._bitmap.destroy();
      this._bitmap = undefined;
    }
    this._source?.removeEvent(SimpleCall.DESTROYING, this.eventSourceDestroyed, this);
    this._source = undefined;
  }
}

Interfaces.mark(ScalableImage, 'ICoreSize');
