/*
 * Holds one skeletal clip at a time, together with the sounds it has started. A clip comes from
 * createSkin through restore, which subscribes to its events and adds it to the display;
 * releaseClip reverses this, and store also hands the clip back. Clip events are passed on as
 * events of the unit, and sound events also run through playSound to createSound. Subclasses
 * override createSkin and createSound to use other sources.
 */
import { Howl } from 'howler';
import type { Container } from 'pixi.js';
import { SpineClip } from '../../assets/clips/SpineClip';
import { SpineClip3D, type SpineInjectConfig } from '../../assets/clips/SpineClip3D';
import type { SimpleSoundPlayer, SoundChannel } from '../../assets/sound/SimpleSoundPlayer';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { MathQV } from '../../core/utils/MathQV';
import { SkinnableQVComponent } from '../../framework/components/SkinnableQVComponent';

export type UnitClip = SpineClip | SpineClip3D;

/** Sound event of a skeleton. `name` is the id of the sound. */
export interface SpineSound {
  readonly name: string;
  readonly volume: number;
  /**
   * Only passed on to listeners; playSound doesn't apply it.
   */
  readonly balance: number;
  /** Path of the file in the server's archive. */
  readonly path?: string;
}

export interface SpineInjection {
  readonly name: string;
  readonly element: Container;
  readonly offsets?: { x: number; y: number };
  readonly pivot?: string;
  readonly adaptiveScale?: boolean;
  readonly realSize?: boolean;
}

const ALL_TRACKS = -1;

/** Shows a skeletal animation, forwards its events and plays its sounds. */
export class SpineUnit extends SkinnableQVComponent {
  audioPlayer: SimpleSoundPlayer | undefined;
  /** Factor for the volume of the sounds. */
  audioVolume = 1;
  protected clip: UnitClip | undefined;
  /** True while the owner doesn't use this unit. */
  protected stored = false;
  private _skin = '';
  private resetAnimation: string | undefined;
  /**
   * Sounds that are still playing. Each one is removed when it ends, so clearSounds touches only
   * running ones.
   */
  private readonly sounds = new Set<SoundChannel>();
  private readonly clipEvents = new Subscriptions(this);

  override destructor(): void {
    super.destructor();
    this.audioPlayer = undefined;
  }

  override configurate(): void {
    this.restore();
  }

  get skin(): string {
    return this._skin;
  }

  /**
   * Swaps the clip at once. A new skin also brings a stored unit back into use, while an empty one
   * leaves it without a clip.
   */
  set skin(value: string) {
    if (value === this._skin) return;
    this._skin = value;
    this.store();
    if (value) this.restore();
  }

  override store(): void {
    // Has to be read before the release, which stops the clip. CANCEL is sent only if an animation
    // was cut off.
    const wasPlaying = this.isPlaying();
    const clip = this.releaseClip();
    if (!clip) return;
    this.stored = true;
    this.storeSkin(clip);
    if (wasPlaying) this.callEvent(SimpleCall.CANCEL);
  }

  override restore(): void {
    if (this.clip) return;
    // Cleared even if no clip can be created, so a subclass whose clip arrives later knows that
    // the unit is in use.
    this.stored = false;
    const clip = (this.clip = this.createSkin());
    if (!clip) return;
    this.clipEvents.on(clip, {
      [SimpleCall.START]: () => this.callEvent(SimpleCall.START),
      [SimpleCall.ACTION]: (type, _clip, { name, action, trackIndex }) =>
        this.callEvent(type, { name: name ?? action, trackIndex }),
      [SimpleCall.COMPLETE]: (type, _clip, data) => this.callEvent(type, data),
      [SimpleCall.SOUND]: this.eventListenerSound,
    });
    // The clip knows nothing of the unit's state yet, so the clickable flag, the start animation
    // and the size are applied to it here.
    clip.clickable = this.clickable;
    clip.reset(this.resetAnimation);
    this.addChild(clip);
    this.drawLayout();
  }

  /**
   * Needed beside the setter: a class that overrides only the setter would hide the inherited
   * getter, and reads would give undefined.
   */
  override get clickable(): boolean {
    return super.clickable;
  }

  override set clickable(value: boolean) {
    super.clickable = value;
    if (this.clip) this.clip.clickable = value;
  }

  isPlaying(): boolean {
    return this.clip?.isPlaying() ?? false;
  }

  /**
   * The last parameter reaches only a SpineClip. For a SpineClip3D it has no effect.
   */
  play(name?: string, loop = false, track = 0, instantly = false): void {
    if (this.clip instanceof SpineClip) this.clip.play(name, loop, track, instantly);
    else this.clip?.play(name, loop, track);
  }

  /** Shows the first frame of an animation. The next clip starts with it, too. */
  reset(name?: string): void {
    this.resetAnimation = name;
    this.clip?.reset(name);
    this.clearSounds();
  }

  /**
   * Silences all sounds of the unit, even if only one track is stopped.
   */
  stop(track = ALL_TRACKS): void {
    this.clip?.stop(track);
    this.clearSounds();
  }

  pause(track = ALL_TRACKS): void {
    this.clip?.pause(track);
  }

  getBone(name: string) {
    return this.armature?.skeleton.findBone(name) ?? undefined;
  }

  get armature() {
    return this.clip?.armature;
  }

  get source(): object | undefined {
    return this.clip?.source;
  }

  get animations(): string[] {
    return this.armature?.skeleton.data.animations.map(({ name }) => name) ?? [];
  }

  /** Adds an element to a slot of a built-in skeleton. */
  injectElement({ name, element, offsets, pivot, adaptiveScale, realSize }: SpineInjection): void {
    if (this.clip instanceof SpineClip)
      this.clip.injectElement(name, element, offsets, pivot, adaptiveScale, realSize);
  }

  /** Adds an element to a slot of a skeleton from the server. */
  injectElement3D(element: Container, config: SpineInjectConfig): void {
    if (this.clip instanceof SpineClip3D) this.clip.injectElement(element, config);
  }

  playSound(record: SpineSound): void {
    // Without a player the volume is 0. Rounding to two decimals also drops very quiet sounds: 0.1
    // * 0.04 = 0.004 becomes 0, and nothing is created.
    const volume = MathQV.round((this.audioPlayer?.volume ?? 0) * record.volume * this.audioVolume, 2);
    const sound = volume ? this.createSound(record, volume) : undefined;
    if (!sound) return;
    this.sounds.add(sound);
    const forget = () => this.sounds.delete(sound);
    // A Howl has its own event methods, while the other channels use DOM events.
    if (sound instanceof Howl) sound.once('end', forget);
    else sound.addEventListener('ended', forget, { once: true });
  }

  clearSounds(): void {
    for (const sound of this.sounds) {
      // The player keeps each channel until it ends.
      this.audioPlayer?.stopChannel(sound);
      // Removing the listeners also removes the one that unloads a server sound at its end, so it
      // is unloaded here.
      if (sound instanceof Howl) sound.off().stop().unload();
    }
    this.sounds.clear();
  }

  override drawLayout(): void {
    // Without a size there is nothing to fit the clip to, and a size of 0 would make it vanish.
    if (!this.width || !this.height) return;
    this.clip?.setPosition(0, 0);
    this.clip?.setSize(this.width, this.height);
  }

  protected createSkin(): UnitClip | undefined {
    return this._skin ? (this.getSkin(this._skin) as UnitClip | undefined) : undefined;
  }

  /**
   * Returns undefined without a player, which playSound treats as no sound.
   */
  protected createSound({ name }: SpineSound, volume: number, loops = 0): SoundChannel | undefined {
    return this.audioPlayer?.play(name, loops, volume);
  }

  /** Stops the clip, removes it and returns it. */
  protected releaseClip(): UnitClip | undefined {
    const { clip } = this;
    // Works on the clip field, so it must run before the field is cleared. The caller then decides
    // whether the returned clip is stored or kept.
    this.stop();
    this.clipEvents.clear();
    this.clip = undefined;
    if (clip) this.removeChild(clip);
    return clip;
  }

  private eventListenerSound(_type: string, clip: UnitClip, event: SpineSound): void {
    // Events of a server clip are used as they are, including their path. For a built-in skin the
    // sound id is composed: skin 'chest' and event 'open' give 'sound-chest-open'.
    const { name, volume, balance } = event;
    const record =
      clip instanceof SpineClip3D ? event : { name: `sound-${this._skin}-${name}`, volume, balance };
    this.callEvent(SimpleCall.SOUND, record);
    this.playSound(record);
  }
}

Interfaces.mark(SpineUnit, 'IIsPlaying', 'ISpineUnit', 'ISkinned');
