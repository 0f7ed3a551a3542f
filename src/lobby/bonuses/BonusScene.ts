import { gsap } from 'gsap';
import { SpineClip } from '../../assets/clips/SpineClip';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { TButton } from '../../controls/buttons/TButton';
import { Style } from '../../controls/contracts/Style';
import { Label } from '../../controls/labels/Label';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Direction } from '../../core/geometry/Direction';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { QVLog } from '../../core/log/QVLog';
import { HitArea } from '../../display/objects/HitArea';
import { SimpleShape } from '../../display/objects/SimpleShape';
import { DeviceOrientation } from '../../display/stage/DeviceOrientation';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { middle } from '../widgetParts';

/** Sizes for which the skeletons were drawn. */
export const PORTRAIT_SIZE = { width: 722, height: 1146 } as const;
export const LANDSCAPE_SIZE = { width: 1114, height: 722 } as const;

/** Returns the name of the animation without its orientation. */
export const stateOf = (clip: SpineClip): string => clip.currentAnimation?.split('/')[1] ?? '';

/**
 * Base class of the full-screen scenes for bonuses, with a backdrop, two skeletons and a skip button. Raises
 * "action".
 */
export abstract class BonusScene extends ComplexQVComponent {
  skin = '';

  protected override _instantDraw = false;
  /** Listeners that are removed when the scene ends or is skipped. */
  protected readonly _whileRunning = new Subscriptions(this);
  protected readonly _buttonSkip = new TButton();
  protected _background!: SpineClip;
  protected _main!: SpineClip;
  /** Orientation in which the clips play. */
  protected _orientation = '';
  /**
   * True while the clips restart after a rotation. Ignore their events, because these have already happened.
   */
  protected _restoring = false;

  private readonly _backdrop = Object.assign(new SimpleShape('rect'), { shapeColor: 0 });
  private _running = false;
  private _fade: gsap.core.Tween | undefined;

  /** Last part of the name of the main clip's skin. */
  protected abstract readonly mainSkin: string;

  override destructor(): void {
    this._whileRunning.clear();
    this._fade?.kill();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { skin, style } = this;
    this.clickable = true;
    this.hitArea = new HitArea(0, 0, 0, 0, true);
    this.addChild(this._backdrop);
    this._background = this.addChild(this.createClip('Bg'));
    this._main = this.addChild(this.createClip(this.mainSkin));
    const look = {
      name: 'skipBonus',
      style,
      skin: `${skin}Skip`,
      icon: `${skin}SkipIcon`,
      action: 'skip',
      isAutoSize: true,
    };
    this.addChild(Object.assign(this._buttonSkip, look));
    this.setMix(this._background, 'idle', 'disappear', 0.4);
  }

  get isAnimationNow(): boolean {
    return this._running;
  }

  /** Stops all clips and fades out. */
  forceComplete(byUser: boolean): void {
    QVLog.info(`Skip bonuses animation! ByUser:${byUser}`, this);
    if (!this._running || this._fade) return;
    this._whileRunning.clear();
    for (const child of this.children) if (child instanceof SpineClip) child.pause();
    this._fade = gsap.to(this, { alpha: 0, duration: 0.3, onComplete: () => this.finish(byUser) });
  }

  override drawLayout(): void {
    const { width, height, _buttonSkip: skip } = this;
    if (!width || !height || !this._running) return;
    if (this._orientation !== this.stageOrientation && !this._fade) this.processOrientationChange();
    const offset = this._configurator!.point(Style.OFFSET_ICON, PixelPoint.ZERO);
    const reference = this.reference;
    this._backdrop.setSize(width, height);
    Object.assign(this.hitArea ?? {}, { width, height });
    skip.redraw();
    skip.setPosition(width - skip.width + this.conv(offset.x), height - skip.height + this.conv(offset.y));
    this._background.setSize(
      (width * PORTRAIT_SIZE.width) / reference.width,
      (height * PORTRAIT_SIZE.height) / reference.height,
    );
    this.placeClips(Math.min(width / reference.width, height / reference.height));
  }

  /** Continues each clip at its current frame, in the animation for the new orientation. */
  processOrientationChange(): void {
    this._orientation = this.stageOrientation;
    this._restoring = true;
    for (const clip of this.children) {
      if (!(clip instanceof SpineClip) || !clip.currentAnimation) continue;
      const [state, frame] = [stateOf(clip), clip.getCurrentFrame()];
      const playing = frame < clip.getTotalFrames() || clip.isPlaying();
      const name = this.path(state);
      if (state.includes('idle')) clip.play(name, true);
      else if (playing) clip.gotoAndPlay(frame, 0, name);
      else clip.gotoAndStop(-1, 0, name);
    }
    this._restoring = false;
  }

  /** `scale` fits the reference size into the screen. */
  protected abstract placeClips(scale: number): void;
  protected abstract onClipEvent(clip: SpineClip, name: string): void;
  protected abstract onClipComplete(clip: SpineClip): void;

  protected get isPortrait(): boolean {
    return this._orientation === DeviceOrientation.PORTRAIT;
  }

  /** True while the scene fades out after a skip. */
  protected get isClosing(): boolean {
    return !!this._fade;
  }

  /** Starts the scene. The owner adds it to the stage when it receives the action. */
  protected begin(action: string): void {
    this._orientation = this.stageOrientation;
    this.raise(action);
    this._running = true;
    this._whileRunning.on(Resolution.stage, { [ResolutionCall.ORIENTATION]: this.invalidateSize });
    this._whileRunning.on(this._buttonSkip, { [SimpleCall.ACTION]: () => this.forceComplete(true) });
    this.follow(this._background);
    this.follow(this._main);
    this.drawLayout();
  }

  /** `byUser` is true if the player has skipped the scene. */
  protected finish(_byUser = false): void {
    this._whileRunning.clear();
    this._background.stop();
    this._main.stop();
    this._fade = undefined;
    this._running = false;
    this.alpha = 1;
  }

  protected raise(action: string, more: object = {}): void {
    this.callEvent(SimpleCall.ACTION, { action, ...more });
  }

  protected follow(clip: SpineClip): void {
    this._whileRunning.on(clip, {
      [SimpleCall.ACTION]: (_type, _clip, { action }) => this._restoring || this.onClipEvent(clip, action),
      [SimpleCall.COMPLETE]: (_type, _clip, track) => track === 0 && this.onClipComplete(clip),
    });
  }

  protected path(state: string): string {
    return `${this._orientation}/${state}`;
  }

  protected setMix(clip: SpineClip, from: string, to: string, seconds: number): void {
    for (const side of [DeviceOrientation.PORTRAIT, DeviceOrientation.LANDSCAPE])
      clip.setMix(`${side}/${from}`, `${side}/${to}`, seconds);
  }

  protected createClip(suffix: string): SpineClip {
    const clip = SkinsManager.getSkin(this.theme, this.skin + suffix);
    if (!(clip instanceof SpineClip)) throw new Error(`The skin '${this.skin}${suffix}' is no skeleton`);
    clip.clickable = false;
    return clip;
  }

  /**
   * Centres a clip. `shift` is the distance of the clip's picture from its left side, in the clip's own
   * units.
   */
  protected fit(clip: SpineClip, scale: number, shift = 0): void {
    const { width, height } = this.reference;
    clip.setSize(PORTRAIT_SIZE.width * scale, PORTRAIT_SIZE.height * scale);
    clip.setPosition(
      middle(this.width, (width + 2 * shift) * scale),
      this.isPortrait ? 0 : middle(this.height, height * scale),
    );
  }

  /** Shows a text in a slot. Creates the label on first use. */
  protected write(clip: SpineClip, slot: string, format: string, labelFormat: string): void {
    const shown = clip.getSlotData(slot)?.currentSprite;
    const look = {
      theme: this.theme,
      isAutoSize: true,
      wordWrap: true,
      clickable: false,
      vAlign: Direction.CENTER,
    };
    const label = shown instanceof Label ? shown : this.addChild(Object.assign(new Label(), look));
    const sharp =
      Resolution.stage.devicePixelRatio >= 2 &&
      QVStyleSheet.hasFormat(this.theme, `${this.skin}Text-x2`, format);
    Object.assign(label, {
      format: `${this.skin}Text${sharp ? '-x2' : ''}.${format}`,
      labelFormat,
      visible: !!labelFormat,
    });
    if (label !== shown) clip.injectElement(slot, label);
  }

  private get reference() {
    return this.isPortrait ? PORTRAIT_SIZE : LANDSCAPE_SIZE;
  }

  private get stageOrientation(): string {
    return AppInfo.mobile && Resolution.isPortrait()
      ? DeviceOrientation.PORTRAIT
      : DeviceOrientation.LANDSCAPE;
  }
}

Interfaces.mark(BonusScene, 'ISkinned');
