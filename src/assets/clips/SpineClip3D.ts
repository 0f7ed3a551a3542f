/*
 * Shows a Spine skeleton as a resizable display object, plays animations on its tracks and puts
 * pictures or live objects into its slots. The constructor starts loading, and until an armature
 * exists, playing and injecting do nothing. Size and scale are converted into each other through
 * the core size. Callbacks of the library arrive at one listener and leave as events of the clip.
 * Each replaced slot has an entry that remembers its original attachment, so later replacements
 * are still measured against it. Release gives back the source, the armature and whatever was
 * created for the slots.
 */
import { Rectangle, Texture, type Container } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCallModifier } from '../../core/events/EventCallModifier';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { MathQV } from '../../core/utils/MathQV';
import { RootContainer } from '../../display/objects/RootContainer';
import type { RegionAttachment, SkeletonEvent, TrackEntry } from '../../display/skins/spine';
import { Resolution } from '../../display/stage/Resolution';
import { SpineAnimator } from '../../display/stage/SpineAnimator';
import type { SpineSkinResource } from '../atlas/ServerSpineResource';
import type { SkinConfig } from '../atlas/SkinConfig';
import { Armature, type ArmatureSlot } from './Armature';
import './clipMarkers';
import { SpineInjectContainer } from './SpineInjectContainer';
import { SpineInjectType } from './SpineInjectType';
import { SpineState } from './SpineState';

/**
 * The options depend on the type. A mask takes precedence over adaptiveSize, a live display object
 * ignores adaptiveSize, and saveSize is refused for anything but a display object.
 */
export interface SpineInjectConfig {
  slotName: string;
  /** If missing, a picture of the object is shown. */
  type?: SpineInjectType;
  /**
   * Positive y moves the object down in both ways of showing it, although the skeleton's own y
   * axis points up.
   */
  offset?: { x?: number; y?: number };
  /** Shows only the middle part, in the size of the slot's own picture. */
  mask?: boolean;
  /** Scales a picture to the size of the slot's own. */
  adaptiveSize?: boolean;
  /** Keeps the size of a display object at any scale of the clip. */
  saveSize?: boolean;
}

/**
 * A texture given by the caller leaves both container and texture empty, so cleaning up an entry
 * never destroys the caller's texture.
 */
interface Injection {
  readonly slot: ArmatureSlot;
  /** Original attachment of the slot. */
  readonly place: RegionAttachment;
  readonly config: SpineInjectConfig;
  readonly container?: SpineInjectContainer;
  /** Texture that was created only for this slot. */
  texture?: Texture | undefined;
}

/** Skeleton of an archive or an atlas, stretched to a size. Its slots can show other objects. */
export class SpineClip3D extends RootContainer {
  /**
   * Undefined before loading, after a failed load and after release. Methods use it to tell
   * whether the clip is ready.
   */
  private _armature: Armature | undefined;
  /**
   * Size at scale 1. It is set whenever a loaded armature is in use, which is why the size methods
   * read it without a check.
   */
  private _coreSize: Size | undefined;
  /**
   * One flag for the whole clip, not for each track.
   */
  private _isPlaying = false;
  private readonly _injections = new Map<string, Injection>();
  /** Containers that no slot shows any more, but whose elements are still inside. */
  private _replaced: SpineInjectContainer[] = [];
  private readonly _listener = Armature.guard(this, {
    start: entry => this.callEvent(SimpleCall.START, entry),
    complete: entry => this.eventListenerComplete(entry),
    event: (entry, event) => this.eventListenerEvent(entry, event),
  });

  constructor(
    private _source: SpineSkinResource | undefined,
    _config?: SkinConfig,
  ) {
    super();
    // Must follow the field initialisers, because a loaded resource is configured at once and
    // needs the listener.
    void this.configurate();
  }

  get valid(): boolean {
    return this._source?.valid ?? false;
  }

  /** Undefined until the resource is loaded. */
  getCoreSize(): Size | undefined {
    return this._coreSize;
  }

  get source(): object | undefined {
    return this._source?.raw;
  }

  get armature(): Armature | undefined {
    return this._armature;
  }

  /** Finishes immediately if the resource is loaded. */
  async configurate(): Promise<void> {
    const source = this._source!;
    const valid = source.valid || (await source.validate());
    // The clip may have been destroyed during the wait. Building an armature now would leave it
    // without an owner to destroy it.
    if (!this._source) {
      if (AppInfo.debugLaunch) QVLog.error(`[skins][spine] Destroyed before validate?!\n${source.id}`, this);
      return;
    }
    if (valid) {
      source.addEvent(SimpleCall.DESTROYING, this.eventListenerSourceDestroying, this);
      this._armature = new Armature(source.data!);
      this._armature.state.addListener(this._listener);
      const { width, height } = this._armature.bounds;
      // Round the size, because the library's calculation is not exact.
      this._coreSize = new Size(MathQV.round(width, 3) || 1, MathQV.round(height, 3) || 1);
      // A size set before loading wins. Otherwise the size follows from the scale: scale 2 with a
      // core width of 40 gives 80, which drawScale turns back into 2.
      this._width ||= this.scaleX * this._coreSize.width;
      this._height ||= this.scaleY * this._coreSize.height;
      this.drawScale();
      this.addChild(this._armature as unknown as RootContainer);
    } else {
      this.clearSource();
      // A failed clip still reports a size, but has no armature, so play and injectElement stay
      // without effect.
      this._coreSize = new Size(1, 1);
      QVLog.warn(`[skins][spine] Invalid spine source!\n${source.id}`, this);
    }
    this.callEvent(SimpleCall.VALID + EventCallModifier.ONCE, valid);
  }

  // Playing

  isPlaying(): boolean {
    return this._isPlaying;
  }

  /**
   * An empty or null name means the default animation. An unknown name is refused before anything
   * changes, so whatever is playing goes on.
   */
  play(name?: string | null, loop = false, track = 0): void {
    if (!this._armature) return;
    name ||= SpineState.ANIMATION_DEFAULT;
    const { state } = this._armature;
    if (!state.data.skeletonData.findAnimation(name)) {
      QVLog.error(`[skins][spine] Try to play, missed animation '${name}'!`, this);
      return;
    }
    // Must come before setAnimation, which raises the start event. Set afterwards, it would
    // overwrite the false left by a listener that stopped the clip.
    this._isPlaying = true;
    state.setAnimation(track || 0, name, loop);
    // A listener of the start may have stopped or destroyed the clip.
    if (this._isPlaying) SpineAnimator.instance.addClip(this._armature);
    Resolution.registerAnimation(this);
  }

  /** Stops the whole clip. With a track above 0, clears only that track's animation. */
  stop(track = 0): void {
    if (!this._armature) return;
    const { state } = this._armature;
    if (track > 0) state.clearTrack(track);
    else state.clearTracks();
    this._isPlaying = false;
    if (this._armature) SpineAnimator.instance.removeClip(this._armature);
  }

  pause(_track?: number): void {}

  /** Stops and shows the first pose of an animation. */
  reset(name?: string | null): void {
    this.stop();
    this._armature?.showPose(name || SpineState.STATE_IDLE);
  }

  override removeFromParent(): void {
    super.removeFromParent();
    this.stop();
  }

  // Size

  override get scaleX(): number {
    return super.scaleX;
  }

  override set scaleX(value: number) {
    super.scaleX = value;
    // Keeps the width in step with the scale. Otherwise the next drawSize would compute the old
    // scale again from the old width.
    if (this._armature) this._width = this._coreSize!.width * value;
  }

  override get scaleY(): number {
    return super.scaleY;
  }

  override set scaleY(value: number) {
    super.scaleY = value;
    if (this._armature) this._height = this._coreSize!.height * value;
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    this.drawScale();
    super.drawSize(horizontal, vertical);
  }

  /**
   * Sets the scale directly instead of through the setters above, so the requested width and
   * height are not written back. Width 80 over a core width of 40 gives 2.
   */
  drawScale(): void {
    if (!this._armature) return;
    const { width, height } = this._coreSize!;
    this.scale.set(this._width / width, this._height / height);
  }

  // Slots

  /** Shows an object in a slot instead of the slot's own picture. */
  injectElement(injection: Texture | Container, config: SpineInjectConfig): void {
    const armature = this._armature;
    if (!armature) return;
    const { slotName, type = SpineInjectType.SCREEN_OBJECT, saveSize } = config;
    const isTexture = injection instanceof Texture;
    // A texture needs the type 'texture' and a container needs one of the other two, so a texture
    // without a type is refused too.
    if (isTexture !== (type === SpineInjectType.TEXTURE)) {
      return QVLog.error('[skins][spine] Wrong inject type in config.', this);
    }
    if (saveSize && type !== SpineInjectType.DISPLAY_OBJECT) {
      return QVLog.error("[skins][spine] Property 'saveSize' can be use only with DisplayObject.", this);
    }
    const slot = armature.findSlot(slotName);
    if (!slot) return QVLog.error(`[skins][spine] Slot is not found: ${slotName}`, this);
    const last = this._injections.get(slotName);
    // After a first injection the slot may no longer hold its own attachment, so the original is
    // taken from the earlier entry.
    const place = last?.place ?? (slot.pose.attachment as RegionAttachment | null);
    if (!place) return QVLog.error(`[skins][spine] Slot attachment is not found: ${slotName}`, this);

    if (isTexture) {
      const entry: Injection = { slot, place, config };
      this._injections.set(slotName, entry);
      armature.undress(slot);
      this.showPicture(entry, injection);
    } else {
      // Moves the element here from its former parent. If that was the slot's previous container,
      // forget finds it empty and destroys it.
      const container = new SpineInjectContainer(injection);
      const entry: Injection = { slot, place, config, container };
      this._injections.set(slotName, entry);
      armature.undress(slot);
      if (type === SpineInjectType.DISPLAY_OBJECT) this.showObject(entry, container);
      else {
        if (Interfaces.check(injection, 'IAutoSize') && injection.isAutoSize) {
          container.addEvent(SimpleCall.RESIZE, this.eventListenerInjectionResize, this);
        }
        // The stage outlives the clip, so release must remove this listener.
        Resolution.stage.context.addEvent(SimpleCall.REFRESH, this.eventListenerContext, this);
        this.takePicture(entry);
      }
    }
    // Comes last, so the slot already shows the new object when the old picture is destroyed.
    if (last) this.forget(last);
  }

  private showObject({ slot, place, config }: Injection, container: SpineInjectContainer): void {
    const { offset, mask, saveSize } = config;
    const { x = 0, y = 0, scaleX = 1, scaleY = 1 } = place;
    // With saveSize the clip's scale is divided out: a clip at scale 2 gives the container 0.5,
    // which appears as 1. A scale of zero counts as 1 to avoid dividing by it.
    container.scale.set(scaleX / ((saveSize && this.scaleX) || 1), scaleY / ((saveSize && this.scaleY) || 1));
    // Turns the skeleton's upward y into the display's downward y: a place at y 5 with offset 2
    // ends at -3.
    container.setPosition(x + (offset?.x ?? 0), (offset?.y ?? 0) - y);
    if (mask) container.addMask(place);
    this._armature!.hidePicture(slot);
    this._armature!.openSlot(slot, true).addChild(container);
    slot.currentSprite = container;
  }

  /**
   * Works only for entries with a container. The new picture is shown before the old one is
   * destroyed, so the slot never refers to a destroyed texture.
   */
  private takePicture(entry: Injection): void {
    const old = entry.texture;
    const texture = (entry.texture = entry.container!.generateTexture());
    this.showPicture(entry, texture);
    old?.destroy(true);
  }

  private showPicture({ slot, place, config }: Injection, texture: Texture): void {
    const { offset, mask, adaptiveSize } = config;
    const { x = 0, y = 0, rotation = 0 } = place;
    const frame = mask ? middleOf(texture, place.width, place.height) : undefined;
    let { width, height } = frame ?? texture.orig;
    if (adaptiveSize && !mask) {
      // The smaller ratio keeps the proportions and fits both sides: a 100 by 100 texture in a 40
      // by 20 slot gets 0.2 and becomes 20 by 20.
      const scale = Math.min(place.width / width, place.height / height);
      width = Math.round(width * scale);
      height = Math.round(height * scale);
    }
    const placement = { x: x + (offset?.x ?? 0), y: y - (offset?.y ?? 0), rotation, width, height };
    this._armature!.showPicture(slot, texture, placement, frame);
  }

  private eventListenerInjectionResize(_type: string, container: SpineInjectContainer): void {
    // A replaced container may still report a resize, but no entry refers to it, so nothing is
    // drawn.
    for (const entry of this._injections.values()) if (entry.container === container) this.takePicture(entry);
  }

  /** Pictures in graphics memory are lost with its context, so create them again. */
  private eventListenerContext(): void {
    for (const entry of this._injections.values()) if (entry.texture) this.takePicture(entry);
  }

  /** Releases an entry. Elements that were moved elsewhere are not destroyed. */
  private forget({ container, texture }: Injection): void {
    texture?.destroy(true);
    container?.removeFromParent();
    if (container) this._replaced.push(container);
    // Also checks containers from earlier replacements, since their elements may have moved away
    // meanwhile. Those still filled wait for a later call or for release.
    this._replaced = this._replaced.filter(replaced => {
      if (!replaced.filled) replaced.destructor();
      return replaced.filled;
    });
  }

  // Resource and destruction

  protected override release(): void {
    super.release();
    this.clearSource();
    Resolution.stage.context.removeEvent(SimpleCall.REFRESH, this.eventListenerContext, this);
    this._coreSize = undefined;
    this._isPlaying = false;
    const armature = this._armature;
    // Cleared before the armature is destroyed, so a callback during the teardown finds no
    // armature and returns.
    this._armature = undefined;
    if (armature) {
      SpineAnimator.instance.removeClip(armature, SpineAnimator.ANIMATION_FLOW_ALL);
      this.removeChild(armature as unknown as RootContainer);
      armature.destroy();
    }
    // Unlike forget, this destroys containers even if their elements are still inside.
    for (const { container, texture } of this._injections.values()) {
      container?.destructor();
      texture?.destroy(true);
    }
    for (const container of this._replaced) container.destructor();
    this._injections.clear();
    this._replaced = [];
  }

  clearSource(): void {
    const source = this._source;
    if (!source) return;
    // Forgotten before the destructor runs, so a repeated call returns at once. A source that
    // isn't dynamic is only let go, not destroyed.
    this._source = undefined;
    source.removeEvent(SimpleCall.DESTROYING, this.eventListenerSourceDestroying, this);
    if (source.dynamic) source.destructor();
  }

  private eventListenerSourceDestroying(): void {
    if (AppInfo.debugLaunch) QVLog.error('[skins][image] Who destroy resource..?', this);
    // The armature stays, but valid turns false from here on.
    this.clearSource();
  }

  // Events of the library

  private eventListenerComplete(entry: TrackEntry): void {
    // The library reports each finished round, so a looping animation raises STOP again and again.
    this.callEvent(SimpleCall.STOP, entry);
    // A listener of STOP may have destroyed the clip, so the armature is checked after the event.
    if (entry.loop || !this._armature) return;
    const { state } = this._armature;
    let playing = false;
    for (let track = state.tracks.length - 1; track >= 0; track--) {
      const current = state.tracks[track];
      // Track numbers may have gaps, so an entry can be null. If track 2 still runs when track 1
      // ends, the clip goes on.
      if (current && !current.isComplete()) playing = true;
      else state.clearTrack(track);
    }
    // The flag is already false if a STOP listener stopped the clip or COMPLETE was raised before,
    // so COMPLETE comes at most once for each run.
    if (playing || !this._isPlaying) return;
    SpineAnimator.instance.removeClip(this._armature);
    this._isPlaying = false;
    // Comes after the cleanup, so a listener can call play again without having its new start
    // undone.
    this.callEvent(SimpleCall.COMPLETE);
  }

  private eventListenerEvent({ trackIndex }: TrackEntry, { data }: SkeletonEvent): void {
    const { name, audioPath: path, setupPose } = data;
    // An audio path makes the event a sound. Without one it is an action and carries only name and
    // track.
    if (path) {
      const { volume, balance } = setupPose;
      QVLog.info(`[skins][spine] Spine sound '${name}' (${volume}:${balance})`, this);
      this.callEvent(SimpleCall.SOUND, { name, trackIndex, path, volume, balance });
    } else {
      QVLog.info(`[skins][spine] Spine event '${name}'`, this);
      this.callEvent(SimpleCall.ACTION, { name, trackIndex });
    }
  }
}

// TypeScript interfaces don't exist at run time, so the class is marked with their names for
// checks.
Interfaces.mark(SpineClip3D, 'IIsPlaying', 'ISpineClip', 'ICoreSize', 'ISpineUnit');

/** Returns the middle part of a texture. The texture must not have cut-off margins. */
function middleOf({ frame }: Texture, width: number, height: number): Rectangle {
  const part = new Rectangle(0, 0, Math.min(width, frame.width), Math.min(height, frame.height));
  // The frame's own position is added because the texture may be a region of a larger image.
  part.x = frame.x + Math.round((frame.width - part.width) / 2);
  part.y = frame.y + Math.round((frame.height - part.height) / 2);
  return part;
}
