/*
 * Passes playback commands on to the clip of the current skin. The settings and the playing state
 * are held here, so they can be changed while there is no clip, and `drawStyles` applies them to
 * the next one. Storing gives the clip back, and restoring fetches a new one before the layout
 * sizes it.
 */
import { Interfaces, type Markers } from '../../core/events/Interfaces';
import type { Size } from '../../core/geometry/Size';
import { skinned } from '../../framework/components/skinned';
import { SkinnableQVComponent } from '../../framework/components/SkinnableQVComponent';

/** Plays a clip skin. The playback settings are kept when the skin changes or the clip is stored. */
export class BitmapClip extends skinned(SkinnableQVComponent) {
  private _skinEntity: Markers['IClip'] | undefined;
  private readonly _playback = { repeat: true, reverse: false, timeScale: 1 };
  private _isPlaying = false;

  constructor() {
    super();
    this.clickable = false;
  }

  override configurate(): void {
    this.drawStyles();
    this.drawLayout();
  }

  override store(): void {
    this.releaseClip();
    super.store();
  }

  override restore(): void {
    this.drawStyles();
    this.drawLayout();
    super.restore();
  }

  get valid(): boolean {
    return this._skinEntity?.valid ?? false;
  }

  getCoreSize(scale?: number): Size | undefined {
    return this._skinEntity?.getCoreSize(scale);
  }

  get repeat(): boolean {
    return this._playback.repeat;
  }

  set repeat(value: boolean) {
    // Kept here as well, for a clip that is created later.
    this._playback.repeat = value;
    if (this._skinEntity) this._skinEntity.repeat = value;
  }

  get reverse(): boolean {
    return this._playback.reverse;
  }

  set reverse(value: boolean) {
    this._playback.reverse = value;
    if (this._skinEntity) this._skinEntity.reverse = value;
  }

  get timeScale(): number {
    return this._playback.timeScale;
  }

  set timeScale(value: number) {
    this._playback.timeScale = value;
    if (this._skinEntity) this._skinEntity.timeScale = value;
  }

  play(): void {
    this._isPlaying = true;
    this._skinEntity?.play();
  }

  stop(): void {
    this._isPlaying = false;
    this._skinEntity?.stop();
  }

  reset(): void {
    this._isPlaying = false;
    this._skinEntity?.reset();
  }

  gotoAndPlay(frame: number): void {
    // Without a clip, only the playing state is kept and the frame is lost.
    this._isPlaying = true;
    this._skinEntity?.gotoAndPlay(frame);
  }

  gotoAndStop(frame: number): void {
    this._isPlaying = false;
    this._skinEntity?.gotoAndStop(frame);
  }

  get totalFrames(): number {
    return this._skinEntity?.totalFrames ?? 0;
  }

  get currentFrame(): number {
    return this._skinEntity?.currentFrame ?? 0;
  }

  isPlaying(): boolean {
    // Tells the last command, not the clip's own state: it stays true until `stop`, `reset` or
    // `gotoAndStop`.
    return this._isPlaying;
  }

  override drawStyles(): void {
    // The old clip goes first, so a component without a skin ends up empty.
    this.releaseClip();
    if (!this._skin) return;
    const skin = this.getSkin(this._skin);
    const clip = Interfaces.cast(skin, 'IClip');
    if (!clip) {
      // The skin was already fetched, so it is given back before the error.
      this.storeSkin(skin);
      throw new Error(`BitmapClip takes only skins that are an IClip: ${this._skin}`);
    }
    // `Object.assign` returns the same clip, with the three settings written to it.
    this._skinEntity = Object.assign(clip, this._playback);
    // A clip stopped before a change of skin stays stopped after it.
    if (this._isPlaying) clip.play();
    else clip.stop();
    this.addElement(clip);
  }

  override drawLayout(): void {
    this.layoutIt(this._skinEntity, this.width, this.height);
  }

  private releaseClip(): void {
    this._skinEntity?.stop();
    this.storeSkin(this._skinEntity);
    // Cleared so that later commands can't reach a clip that was given back.
    this._skinEntity = undefined;
  }
}

Interfaces.mark(BitmapClip, 'ISimpleClip', 'IClip', 'IIsPlaying', 'ICoreSize');
