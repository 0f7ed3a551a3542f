import { Texture, Ticker } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Size } from '../../core/geometry/Size';
import { Delay } from '../../core/time/Delay';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { RootSprite } from '../../display/objects/RootSprite';
import { TextureUtils } from '../../display/skins/TextureUtils';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import type { SkinConfig } from '../atlas/SkinConfig';
import './clipMarkers';

/** Delay in milliseconds until an invisible clip checks again if it is visible. */
const REST_MS = 200;

/** Base of clips that show one picture after another. */
export abstract class FrameClip extends RootSprite {
  /** Set by buttons. The clip looks the same in all states. */
  state = '';
  /** Factor for the time of each frame: 2 plays at half speed. */
  timeScale = 1;
  reverse = false;
  protected _currentFrame = 0;
  protected _isPlaying = false;
  /** Number of starts. An older playing loop ends when it finds a newer one. */
  private _run = 0;
  private _source: Texture | undefined;
  /** Part of the source, as the scale type requires it. */
  private _view: Texture | undefined;

  /** @param _loops number of rounds, 0 for endless */
  constructor(
    protected _loops = 1,
    protected _config?: SkinConfig,
  ) {
    super();
  }

  abstract get valid(): boolean;
  abstract get totalFrames(): number;
  abstract getCoreSize(): Size | undefined;
  abstract play(loops?: number): Promise<void>;
  /** Shows the current frame and moves to the next. */
  protected abstract renderFrame(): unknown;

  get currentFrame(): number {
    return this._currentFrame;
  }

  get repeat(): boolean {
    return this._loops === 0;
  }

  set repeat(value: boolean) {
    this._loops = value ? 0 : 1;
  }

  isPlaying(): boolean {
    return this._isPlaying;
  }

  pause(): void {
    this._isPlaying = false;
  }

  stop(): void {
    this.pause();
    this._currentFrame = 0;
  }

  reset(): void {
    this._currentFrame = this.firstFrame;
    if (!this._isPlaying) this.renderFrame();
  }

  gotoAndPlay(frame: number): void {
    this._currentFrame = this.limitFrame(frame);
    void this.play();
  }

  /** Goes to a frame. It becomes visible when the clip plays. */
  gotoAndStop(frame: number): void {
    this.stop();
    this._currentFrame = this.limitFrame(frame);
  }

  /** Always false, because clips ignore the pointer. */
  contains(): boolean {
    return false;
  }

  override containsPoint(): boolean {
    return false;
  }

  invalidateComplexLabel(): void {}

  override removeFromParent(): void {
    super.removeFromParent();
    this.stop();
  }

  override renderSize(width: number, height: number): void {
    const { scaleType = '', fillType } = this._config ?? {};
    TextureUtils.updateTextureFrame(this._source, this._view, width, height, scaleType, fillType);
    super.renderSize(width, height);
  }

  protected override release(): void {
    this.pause();
    super.release();
    this.dropView();
    this._source = this._config = undefined;
  }

  /** Milliseconds for a frame without its own time. */
  protected get defaultDelay(): number {
    // Don't use the ticker's frame rate: after a time in the background, it counts all that time as one
    // frame.
    return Ticker.system.deltaMS || 1000 / 60;
  }

  protected get firstFrame(): number {
    return this.reverse ? Math.max(0, this.totalFrames - 1) : 0;
  }

  protected limitFrame(frame: number): number {
    return Math.max(0, Math.min(frame, this.totalFrames - 1));
  }

  /** Starts the given number of rounds, if any. */
  protected begin(loops: number | undefined): void {
    if (loops === undefined) return;
    this._loops = loops;
    if (loops > 0) Resolution.registerAnimation(this);
  }

  /**
   * True if the clip can pause. An endless clip keeps its picture while it is not visible. Other clips must
   * end, because someone may wait for that.
   */
  private get rests(): boolean {
    return !this._loops && this.texture !== Texture.EMPTY && !DisplayUtils.isInSight(this);
  }

  /** Draws frame after frame. Each call of `draw` returns the frame's time in milliseconds. */
  protected async run(draw: () => number | Promise<number>): Promise<void> {
    const run = ++this._run;
    if (this.reverse && !this._currentFrame) this._currentFrame = this.firstFrame;
    while (this._isPlaying && run === this._run) {
      // Without a parent, the clip waits until it is added to one.
      if (!this.parent) await new Promise(resolve => this.once(ResolutionCall.ADDED, resolve));
      else if (this.rests) await Delay.stop(REST_MS);
      else await Delay.stop(Math.max(0, await draw()));
    }
  }

  protected moveOn(): void {
    this._currentFrame += this.reverse ? -1 : 1;
    if (this._currentFrame >= 0 && this._currentFrame < this.totalFrames) return;
    if (this._loops === 1) {
      this.stop();
      return;
    }
    this._currentFrame = this.firstFrame;
    if (this._loops) this._loops--;
  }

  protected showTexture(texture: Texture): void {
    if (texture !== this._source || texture.source !== this.texture.source) {
      this.dropView();
      this._source = texture;
      const shown = TextureUtils.createTextureWithScaleType(texture, this._config?.scaleType ?? '');
      if (shown !== texture) {
        this._view = shown;
        // The atlas may move its images while this clip is paused.
        (texture as unknown as TextureEvents).on(SimpleCall.REFRESH, this.eventListenerRefresh, this);
      }
      this.texture = shown;
    }
    this.renderSize(this._width, this._height);
  }

  private eventListenerRefresh(): void {
    if (this._source) this.showTexture(this._source);
  }

  private dropView(): void {
    if (!this._view) return;
    const source = this._source as unknown as TextureEvents;
    source.off(SimpleCall.REFRESH, this.eventListenerRefresh, this);
    this.texture = Texture.EMPTY;
    this._view.destroy();
    this._view = undefined;
  }
}

interface TextureEvents {
  on(type: string, listener: () => void, context: unknown): void;
  off(type: string, listener: () => void, context: unknown): void;
}

Interfaces.mark(
  FrameClip,
  'IClip',
  'ISimpleClip',
  'IIsPlaying',
  'ISpineUnit',
  'ICoreSize',
  'IStateElement',
  'IComplexLabelContainer',
);
