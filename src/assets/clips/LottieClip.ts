/*
 * Being added to the stage starts playback: the clip waits for its resource, creates a dotLottie
 * player on a canvas of its own pixel size, and then the loop of the base class draws frame after
 * frame. Each frame goes from that canvas through the shared frame atlas, which returns the
 * texture to show. A new size replaces the player, and leaving the stage destroys it. Because most
 * steps are asynchronous, the stage flag and the playing flag are checked again after waits, so
 * that late results are dropped.
 */
import type { DotLottie } from '@lottiefiles/dotlottie-web';
import { Texture } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import type { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { AtlasName } from '../../display/skins/AtlasName';
import { getFillHorizontalAlign, getFillVerticalAlign } from '../../display/skins/scaleTypes';
import { SkinFillType } from '../../display/skins/SkinFillType';
import { SkinScaleType } from '../../display/skins/SkinScaleType';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { DynamicAtlasVector } from '../atlas/DynamicAtlasVector';
import type { SkinConfig } from '../atlas/SkinConfig';
import { CanvasUtils, type Canvas } from '../images/CanvasUtils';
import { loadLottiePlayer } from '../images/lottiePlayer';
import type { LottieResource } from '../images/LottieResource';
import { FrameAtlas } from './FrameAtlas';
import { FrameClip } from './FrameClip';

interface Player {
  readonly player: DotLottie;
  readonly canvas: Canvas;
  /** Start of the names of its frames. Clips that look the same share them. */
  readonly name: string;
}

/** Maximum time to wait for a late resource, in milliseconds. */
const RESOURCE_TIME_OUT = 20_000;
/** Time in milliseconds after which a clip that left the stage releases its last frame. */
const UNLOAD_DELAY = 5000;

/**
 * Scale types without an entry fall back to 'fill' in createPlayer, which stretches the animation
 * to the canvas.
 */
const FITS: Partial<Record<string, 'cover' | 'contain' | 'fit-height'>> = {
  [SkinScaleType.PROPORTIONAL]: 'cover',
  [SkinScaleType.FIT]: 'contain',
  [SkinScaleType.NONE]: 'contain',
  [SkinScaleType.FIT_VERTICAL]: 'fit-height',
};
/**
 * Position of the animation along an axis, from 0 for the start to 1 for the end. Values without
 * an entry become 0.5, the centre.
 */
const ALIGNS: Partial<Record<string, number>> = {
  [SkinFillType.LEFT]: 0,
  [SkinFillType.TOP]: 0,
  [SkinFillType.RIGHT]: 1,
  [SkinFillType.BOTTOM]: 1,
};

/** Plays a vector animation while it is on the stage. Draws it for its current size. */
export class LottieClip extends FrameClip {
  /** Created with the first clip that plays. */
  static frames: FrameAtlas | undefined;

  private _resource: LottieResource | undefined;
  private _player: Player | undefined;
  /**
   * Set only while a player is being created, so that play and refreshAnimation can wait for the
   * same one.
   */
  private _preparing: Promise<void> | undefined;
  private _onStage = false;
  /**
   * Key of the one count this clip holds in the shared atlas. It must go back through show or
   * release, or the atlas would keep the frame.
   */
  private _frameId: string | undefined;
  private _unload: Delay | undefined;

  constructor(resource: LottieResource, loops = 1, config?: SkinConfig) {
    super(loops, config);
    this._resource = resource;
    const { width, height } = this.getCoreSize();
    this._defaultWidth = width || 1;
    this._defaultHeight = height || 1;
    this.renderSize(this._width, this._height);
    for (const type of [ResolutionCall.ADDED, ResolutionCall.ADDED_TO_STAGE]) {
      this.on(type, this.eventListenerAdded, this);
    }
    for (const type of [ResolutionCall.REMOVED, ResolutionCall.REMOVED_FROM_STAGE]) {
      this.on(type, this.eventListenerRemoved, this);
    }
  }

  get valid(): boolean {
    return this._resource?.valid ?? false;
  }

  /**
   * Zero until a player exists, so firstFrame and limitFrame also give 0 before that.
   */
  get totalFrames(): number {
    return Math.round(this._player?.player.totalFrames ?? 0);
  }

  /**
   * Needs the resource, so it must not be called after release.
   */
  getCoreSize(): Size {
    return this._resource!.getCoreSize(Resolution.stage.devicePixelRatio);
  }

  override setSize(width: number, height: number): void {
    // The old size is read before the base class changes it, so that only a real change leads to a
    // new player.
    const { _width, _height } = this;
    super.setSize(width, height);
    if (this._onStage && (_width !== this._width || _height !== this._height)) void this.refreshAnimation();
  }

  async play(loops?: number): Promise<void> {
    if (this._isPlaying) return;
    // Set before the first wait, so that a second call returns at once instead of starting in
    // parallel.
    this._isPlaying = true;
    await this.waitForResource();
    if (!this.valid) {
      this._isPlaying = false;
      if (AppInfo.debugLaunch && this._resource) {
        const message = `Resource should be valid at this moment ${this._resource.id}`;
        QVLog.error(`[skins][animation] ${message}`, this);
      }
      return;
    }
    this.begin(loops);
    // The clip may have been paused or removed from the stage while it waited for the resource.
    if (!this._isPlaying) return;
    if (!this._player) {
      try {
        await this.initAnimation();
      } catch (error) {
        QVLog.error(`[skins] resource init error: ${StringUtils.extractError(error)}`, this);
      }
      // This must follow the creation of the player, because the number of frames is unknown
      // before. A reversed clip of 60 frames starts at 59, but would get 0 without a player.
      this._currentFrame = this.firstFrame;
      // Without a player the loop below ends at once, and a later call of play can try again.
      if (!this._player) this._isPlaying = false;
    }
    await this.run(() => {
      const start = performance.now();
      this.renderFrame();
      // The drawing time is part of the frame's time. At 30 frames per second, a time scale of 2
      // and 5 ms for drawing, the wait is 2000 / 30 - 5, about 61.7 ms. The loop turns a negative
      // result into 0.
      return (1000 * this.timeScale) / this.frameRate - (performance.now() - start);
    });
  }

  protected renderFrame(): void {
    if (!this._player || !this._resource) return;
    const { player, canvas, name } = this._player;
    const frame = Math.min(this._currentFrame, this.totalFrames - 1);
    player.setFrame(frame);
    LottieClip.frames ??= new FrameAtlas(new DynamicAtlasVector(AtlasName.LOTTIE, FrameAtlas.MAX_SIZE));
    // The player draws before this id is shown, because the atlas copies the canvas when the id is
    // new. For a known id it uses the copy it already has.
    const id = `${name}|${frame}`;
    const texture = LottieClip.frames.show(id, canvas, this._frameId);
    this._frameId = id;
    if (texture) this.texture = texture;
    // Comes last, because it changes the current frame and may stop the clip after the last round.
    // The last picture stays visible then.
    this.moveOn();
  }

  protected override release(): void {
    super.release();
    // Cleared before the player is dropped, so that a player still being created is destroyed when
    // it arrives.
    this._onStage = false;
    this._unload?.destructor();
    this.unloadFrame();
    this.takePlayer(undefined);
    this._resource = undefined;
  }

  private get frameRate(): number {
    // A missing, zero or non-numeric rate falls back to the default delay: 1000 / 16.67 gives
    // about 60 frames per second.
    return Number(this._resource?.animationConfig?.fr) || 1000 / this.defaultDelay;
  }

  private async waitForResource(): Promise<void> {
    const resource = this._resource;
    if (!resource || resource.valid) return;
    let timer: Delay | undefined;
    // Resolves instead of rejecting when time is up, so that play goes on to its own check of the
    // resource.
    const late = new Promise<void>(resolve => {
      timer = Delay.wait(RESOURCE_TIME_OUT, () => {
        if (this._resource) {
          QVLog.error('[skins][animation] Resource validation fail: it takes too long', this);
        }
        resolve();
      });
    });
    await Promise.race([resource.validate(), late]);
    timer?.destructor();
  }

  // The player

  /**
   * Creates a player for the current size, unless there is one. Calls during the creation wait for the same
   * player.
   */
  private initAnimation(): Promise<void> {
    // The callback of finally runs after the assignment, even if preparePlayer returns without
    // waiting. Clearing the field also after a failure allows another attempt.
    this._preparing ??= this.preparePlayer().finally(() => void (this._preparing = undefined));
    return this._preparing;
  }

  private async preparePlayer(): Promise<void> {
    // The size may change while the player is created.
    while (this._resource && this._onStage) {
      const { _resource: resource, _player: current, _width, _height } = this;
      if (!resource.valid) return this.reportAttempt('no resource', resource);
      if (!_width || !_height) return this.reportAttempt('0 dimensions', resource);
      const ratio = Resolution.stage.devicePixelRatio;
      // Limits both sides with one factor to keep the proportions. A clip of 512 x 256 at ratio 3
      // gets min(3, 2, 4) = 2, so its canvas is 1024 x 512. A side that rounds down to 0 becomes
      // 1.
      const scale = Math.min(ratio, FrameAtlas.MAX_SIZE / _width, FrameAtlas.MAX_SIZE / _height);
      const width = Math.floor(_width * scale) || 1;
      const height = Math.floor(_height * scale) || 1;
      // This is also the normal end of the loop: after a player is taken, the next round finds
      // that its canvas still fits, or creates another for the newer size.
      if (current?.canvas.width === width && current.canvas.height === height) return;
      this.takePlayer(await this.createPlayer(resource, CanvasUtils.createCanvas(width, height), ratio));
    }
  }

  private reportAttempt(fault: string, { id }: LottieResource): void {
    QVLog.error(`[skins][animation] Attempt to play clip with ${fault}: ${id}`, this);
  }

  private async createPlayer(resource: LottieResource, canvas: Canvas, ratio: number): Promise<Player> {
    const start = performance.now();
    const { scaleType = '', fillType } = this._config ?? {};
    let player: DotLottie;
    try {
      const DotLottie = await loadLottiePlayer();
      player = new DotLottie({
        canvas,
        data: resource.animationConfig!,
        autoplay: false,
        loop: false,
        layout: {
          fit: FITS[scaleType] ?? 'fill',
          align: [
            ALIGNS[getFillHorizontalAlign(fillType)] ?? 0.5,
            ALIGNS[getFillVerticalAlign(fillType)] ?? 0.5,
          ],
        },
        renderConfig: { devicePixelRatio: ratio, freezeOnOffscreen: false },
      });
    } catch (error) {
      const reason = StringUtils.extractError(error);
      throw new Error(`lottie resource failed ${resource.id} ${reason}`, { cause: error });
    }
    try {
      await new Promise<void>((resolve, reject) => {
        player.addEventListener('load', () => {
          if (player.isLoaded) resolve();
          else reject(new Error('Lottie animation rejected from external'));
        });
        player.addEventListener('loadError', ({ error }) => {
          reject(new Error(`Error in LottieResource: ${StringUtils.extractError(error)}`));
        });
      });
    } catch (error) {
      // This player never reaches takePlayer, so it must be destroyed here.
      player.destroy();
      throw error;
    }
    const size = `${canvas.width}x${canvas.height}|${ratio}`;
    const time = Math.round(performance.now() - start);
    QVLog.info(`[skins] Lottie animation ${resource.id}|${size}, init: ${time} ms`, this);
    // The name holds all settings that change the picture. Clips share frames only if resource,
    // scale type, fill type, canvas size and pixel ratio agree.
    return { player, canvas, name: `${resource.id}|${scaleType},${String(fillType)}|${size}` };
  }

  /** Sets the new player. If the clip has left the stage, destroys the player. */
  private takePlayer(player: Player | undefined): void {
    if (player === this._player) return;
    if (this.destroyed || !this._onStage) {
      player?.player.destroy();
      player = undefined;
    }
    this._player?.player.destroy();
    this._player = player;
  }

  /** Draws the frame again for another size. */
  private async refreshAnimation(): Promise<void> {
    const { _width, _height } = this;
    try {
      await this.initAnimation();
      // A playing clip needs no extra drawing, because its loop reads the current player for each
      // frame.
      if (this._player && !this._isPlaying) this.renderFrame();
    } catch (error) {
      const where = `${this._resource?.id}|${_width}|${_height}`;
      const message = `Problem with lottie init: ${where}, ${StringUtils.extractError(error)}`;
      QVLog.error(`[skins][animation] ${message}`, this);
    }
  }

  // The stage

  private eventListenerAdded(): void {
    if (this._onStage || this.destroyed || !DisplayUtils.isOnStage(this)) return;
    // Set before the event below, because this listener is registered for that event too and must
    // not run twice.
    this._onStage = true;
    this._unload?.destructor();
    this.callEvent(ResolutionCall.ADDED_TO_STAGE);
    // Passes the rounds that are left. A clip with 3 rounds that left during its second one starts
    // again with 2.
    void this.play(this._loops);
  }

  private eventListenerRemoved(): void {
    if (!this._onStage) return;
    this._onStage = false;
    this.callEvent(ResolutionCall.REMOVED_FROM_STAGE);
    this.stop();
    this.takePlayer(undefined);
    this._unload = Delay.wait(UNLOAD_DELAY, this.unloadFrame, this);
  }

  private unloadFrame(): void {
    // The id is cleared after the release, because a second release with it would lower the count
    // for other clips that show the same frame.
    LottieClip.frames?.release(this._frameId);
    this._frameId = undefined;
    this.texture = Texture.EMPTY;
  }
}
