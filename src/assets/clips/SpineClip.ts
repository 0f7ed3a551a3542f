import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { RootSprite } from '../../display/objects/RootSprite';
import type { Bone, SkeletonEvent, TrackEntry } from '../../display/skins/spine';
import type { SkinSource } from '../../display/skins/skinEntries';
import { Resolution } from '../../display/stage/Resolution';
import { SpineAnimator } from '../../display/stage/SpineAnimator';
import { Armature, type ArmatureSlot } from './Armature';
import './clipMarkers';
import * as slots from './SpineClip.slots';
import type { SlotInjection } from './SpineClip.slots';
import { SpineState } from './SpineState';
import { TrackEntryQV } from './TrackEntryQV';

const ALL = -1;
const ONCE = -1;
const ENDLESS = 0;
/** Time in seconds that moves a skeleton so little that nobody sees it. */
const MOMENT = 0.0001;

/** Skeleton of an atlas. Its animations play on numbered tracks, with 30 frames a second. */
export class SpineClip extends RootSprite {
  /** Set by buttons. The clip looks the same in all states. */
  state = '';
  readonly animations: readonly string[];
  private _source: SkinSource['skelet'];
  private _armature: Armature | undefined;
  private readonly _coreSize: Size;
  /** The anchor has no effect on a skeleton, so it is only stored. */
  private _anchorX = 0;
  private _anchorY = 0;
  private readonly _tracks = new Map<number, TrackEntryQV | undefined>();
  private readonly _tweens = new Set<gsap.core.Tween>();
  /** In the order in which they were added. */
  readonly _injections: SlotInjection[] = [];
  private readonly _hitAreaSlotNames: string[] = [];
  private _listening = false;
  private readonly _listener = Armature.guard(this, {
    start: entry => this.eventListenerStart(entry),
    complete: entry => this.eventListenerComplete(entry),
    event: (entry, event) => this.eventListenerEvent(entry, event),
  });

  constructor({ data, size, skelet }: SkinSource) {
    super();
    this.allowChildren = this.interactiveChildren = true;
    const { w = 0, h = 0 } = size ?? {};
    this._coreSize = new Size(w, h);
    this._defaultWidth = w || 1;
    this._defaultHeight = h || 1;
    this.renderSize(w, h);
    this._source = skelet;
    this.animations = Object.keys((skelet as { animations?: object })?.animations ?? {});
    this._armature = this.addChild(new Armature(data!));
    this.listen(true);
  }

  override destructor(): void {
    if (this.destroyed) return;
    this._source = undefined;
    this.removeFromParent();
    this._tracks.clear();
    for (const tween of this._tweens) tween.kill();
    this._tweens.clear();
    slots.forgetTaken(this);
    const armature = this._armature!;
    this._armature = undefined;
    SpineAnimator.instance.removeClip(armature, SpineAnimator.ANIMATION_FLOW_ALL);
    this.removeChild(armature);
    armature.destroy();
    while (this._injections.length) {
      const { element } = this._injections.pop()!;
      element.removeFromParent();
      if (Interfaces.check(element, 'IDestructor')) element.destructor();
    }
    this.removeHitAreaName();
    super.destructor();
  }

  get valid(): boolean {
    return true;
  }

  getCoreSize(): Size {
    return this._coreSize;
  }

  /** For callers that set mixes or read bones and constraints. */
  get armature(): Armature | undefined {
    return this._armature;
  }

  /** Original JSON data of the skeleton. */
  get source(): SkinSource['skelet'] {
    return this._source;
  }

  override get anchorX(): number {
    return this._anchorX;
  }

  override set anchorX(value: number) {
    this._anchorX = value;
  }

  override get anchorY(): number {
    return this._anchorY;
  }

  override set anchorY(value: number) {
    this._anchorY = value;
  }

  // Playing

  /**
   * Plays an animation. Without a name, plays "animation" or the last animation of the track.
   * @param loop true or 0 for endless, or the number of rounds
   * @param instantly shows the last pose immediately
   */
  play(name?: string | null, loop: boolean | number = ONCE, track = 0, instantly = false): void {
    if (!this._armature) return;
    this.listen(true);
    if (!name && this.animations.includes(SpineState.ANIMATION_DEFAULT)) name = SpineState.ANIMATION_DEFAULT;
    name ||= this._tracks.get(track)?.currentAnimation;
    const count = typeof loop === 'number' ? loop : loop ? ENDLESS : ONCE;
    if (!this.playAtTrack(track, name, count, instantly)) return;
    if (this.isPlaying()) SpineAnimator.instance.addClip(this._armature);
    Resolution.registerAnimation(this);
  }

  /**
   * Starts an animation without moving it: the caller does that. Returns false if the animation doesn't
   * exist.
   */
  playAtTrack(track: number, name: string | null | undefined, count = ONCE, instantly = false): boolean {
    const armature = this._armature;
    if (!armature) return false;
    const { state } = armature;
    const animation = name && state.data.skeletonData.findAnimation(name);
    if (!animation) {
      QVLog.error(`[skins][spine] Try to play, missed animation '${name ?? ''}'!`, this);
      return false;
    }
    const record = new TrackEntryQV();
    record.currentAnimation = name;
    record.repeat = count === ENDLESS;
    record.playTimes = count < 0 ? 1 : count;
    record.isPlaying = true;
    this._tracks.set(track, record);
    const entry = state.setAnimation(track, animation, record.repeat);
    // A listener of the start may have stopped the track or destroyed the clip.
    if (this._tracks.get(track) !== record) return this._armature !== undefined;
    record.track = entry;
    if (instantly) entry.trackTime = animation.duration;
    if (instantly || entry.mixingFrom?.animation === animation) entry.mixDuration = 0;
    armature.update(0);
    if (AppInfo.debugLaunch) QVLog.info(`[skins][spine] New track: ${name} trackId: ${track}`, this);
    return this._armature !== undefined;
  }

  /** Moves a track to a frame in the given number of seconds. Another track must keep the skeleton moving. */
  playScaled(
    track = 0,
    endFrame: number,
    seconds: number,
    callback?: ((argument: any) => void) | null,
    argument?: unknown,
    ease: gsap.EaseString | gsap.EaseFunction = 'sine.inOut',
  ): void {
    const record = this._tracks.get(track);
    const entry = record?.track;
    if (!record || !entry) return;
    const { animationEnd } = entry;
    const motion = { time: entry.trackTime };
    const tween = gsap.to(motion, {
      time: Math.min((endFrame / (record.totalFrames || 1)) * animationEnd, animationEnd),
      duration: seconds,
      ease,
      onUpdate: () => {
        // The library reuses its entries after another animation has started.
        if (this._tracks.get(track) === record) entry.trackTime = motion.time;
      },
      onComplete: () => {
        this._tweens.delete(tween);
        record.clear();
        this.callEvent(SimpleCall.COMPLETE, [SimpleCall.COMPLETE, track, this]);
        callback?.(argument);
      },
    });
    this._tweens.add(tween);
    Resolution.registerAnimation(this);
  }

  /** Stops a track, or all tracks. The skeleton keeps its pose. */
  stop(track = ALL): void {
    if (!this._armature || (track === ALL && !this._tracks.size)) return;
    for (const index of track === ALL ? Array.from(this._tracks.keys()) : [track]) {
      const record = this._tracks.get(index);
      this._tracks.delete(index);
      if (!record) continue;
      record.clear();
      this._armature?.state.clearTrack(index);
    }
    if (this._tracks.size || !this._armature) return;
    SpineAnimator.instance.removeClip(this._armature);
    this.listen(false);
  }

  /** Pauses until a new animation starts on the track. */
  pause(track = ALL): void {
    for (const entry of this._armature?.state.tracks ?? []) {
      if (!entry || (track !== ALL && entry.trackIndex !== track)) continue;
      entry.timeScale = 0;
      const record = this._tracks.get(entry.trackIndex);
      if (record) record.isPlaying = false;
    }
  }

  /** Stops and shows the first pose of an animation. */
  reset(name?: string | null): void {
    this.stop();
    this._armature?.showPose(name || SpineState.STATE_IDLE);
    this.listen(true);
  }

  gotoAndPlay(frame: number, track = 0, name?: string | null, count = ONCE): void {
    const animation = this.animationAt(track, name, 'gotoAndPlay');
    if (animation === undefined) return;
    const last = this._tracks.get(track);
    this.play(animation, count, track);
    const record = this._tracks.get(track);
    if (!record?.track || record === last) return;
    record.currentFrame = frame;
    record.track.timeScale = 1;
    this._armature?.update(MOMENT);
  }

  /** Shows a frame. Negative frames count from the end. */
  gotoAndStop(frame: number, track = 0, name?: string | null): void {
    const animation = this.animationAt(track, name, 'gotoAndStop');
    if (animation === undefined || !this.playAtTrack(track, animation)) return;
    const record = this._tracks.get(track);
    if (!record?.track) return;
    record.isPlaying = false;
    const count = record.totalFrames + 1;
    record.currentFrame = ((frame % count) + count) % count;
    record.track.timeScale = 0;
    this._armature?.update(0);
  }

  isPlaying(): boolean {
    for (const record of this._tracks.values()) if (record?.isPlaying) return true;
    return false;
  }

  // Tracks

  getCurrentFrame(track = 0): number {
    return this._tracks.get(track)?.currentFrame ?? -1;
  }

  getTotalFrames(track = 0): number {
    return this._tracks.get(track)?.totalFrames ?? -1;
  }

  /** Returns the library's entry of a track. */
  getTrack(track: number): TrackEntry | undefined {
    return this._armature?.state.tracks[track] ?? undefined;
  }

  clearTrack(track: number): void {
    const record = this._tracks.get(track);
    if (record) {
      record.clear();
      this._tracks.set(track, undefined);
    }
    this._armature?.state.clearTrack(track);
  }

  /** Animation of the first track. A new name applies from the next round. */
  get currentAnimation(): string | undefined {
    return this._tracks.get(0)?.currentAnimation;
  }

  set currentAnimation(value: string) {
    const record = this._tracks.get(0);
    if (value && record) record.currentAnimation = value;
  }

  /** Time when the first track will end, in milliseconds since 1970. */
  get data(): number {
    if (!this.isPlaying()) return 0;
    for (const record of this._tracks.values()) {
      if (record?.isPlaying && record.repeat) return Number.MAX_VALUE;
    }
    return Date.now() + (1000 * (this.getTotalFrames() - this.getCurrentFrame())) / SpineState.FPS;
  }

  /** Sets how many seconds one animation takes to fade into another. */
  setMix(from: string, to: string, seconds: number): void {
    try {
      this._armature?.state.data.setMix(from, to, seconds);
    } catch (error) {
      QVLog.warn(`[skins][spine] ${StringUtils.extractError(error)}`, this);
    }
  }

  get reverse(): boolean {
    return (this._armature?.state.timeScale ?? 1) < 0;
  }

  set reverse(value: boolean) {
    if (this._armature) this._armature.state.timeScale = this.timeScale * (value ? -1 : 1);
  }

  /** Speed factor: 2 plays twice as fast. */
  get timeScale(): number {
    return Math.abs(this._armature?.state.timeScale ?? 1);
  }

  set timeScale(value: number) {
    if (this._armature) this._armature.state.timeScale = Math.abs(value) * (this.reverse ? -1 : 1);
  }

  // Slots

  /**
   * Shows an element in a slot. It gets the size of the slot's own picture, unless `realSize` is set.
   * @param offsets to the right and down
   * @param adaptiveScale keeps texts as large as outside the clip, and doesn't scale other elements with the
   * slot's picture
   */
  injectElement(
    slotName: string,
    element: Container,
    offsets?: { x: number; y: number } | null,
    pivot: string = Direction.CENTER,
    adaptiveScale = false,
    realSize = false,
  ): void {
    slots.injectElement(this, slotName, element, offsets, pivot, adaptiveScale, realSize);
  }

  /** Shows an element in a slot without changes. */
  setSlotData(slotName: string, element: Container): void {
    slots.setSlotData(this, slotName, element);
  }

  updateInjectionsScales(): void {
    slots.updateInjectionsScales(this);
  }

  invalidateComplexLabel(): void {
    for (const { element } of this._injections) {
      if (Interfaces.check(element, 'IComplexLabelContainer')) element.invalidateComplexLabel();
    }
  }

  /** Returns a slot. Its `currentSprite` is the element that was put into it. */
  getSlotData(slotName: string): ArmatureSlot | undefined {
    return this._armature?.findSlot(slotName);
  }

  getBone(name: string): Bone | undefined {
    return (name && this._armature?.skeleton.findBone(name)) || undefined;
  }

  /** Returns the first event with this name in the animation of the first track. */
  getEvent(name: string): SkeletonEvent | undefined {
    return slots.getEvent(this, name);
  }

  /** Shows another of the slot's own pictures. */
  changeSkin(slotName: string, attachmentName: string): void {
    slots.changeSkin(this, slotName, attachmentName);
  }

  /** Changes the skin of the skeleton. Throws an error if the skin doesn't exist. */
  setAnimationSkin(name: string): void {
    if (!this._armature) return;
    const { skeleton } = this._armature;
    const skin = skeleton.data.findSkin(name);
    if (!skin) throw new Error(`Skin not found: ${name}`);
    skeleton.setSkin(null);
    skeleton.setSkin(skin);
    this._armature.update(0);
  }

  /** Colours are written RRGGBB or RRGGBBAA. */
  changeColorInAnimation(name: string, colorFrom: string, colorTo: string): void {
    slots.changeColorInAnimation(this, name, colorFrom, colorTo);
  }

  // Hit area: boxes drawn in the skeleton

  addHitAreaName(slotName: string): void {
    if (!this._hitAreaSlotNames.includes(slotName)) this._hitAreaSlotNames.push(slotName);
  }

  /** Removes a name. Without a name, removes all. */
  removeHitAreaName(slotName?: string): void {
    const names = this._hitAreaSlotNames;
    const index = slotName ? names.indexOf(slotName) : 0;
    if (index >= 0) names.splice(index, slotName ? 1 : names.length);
  }

  /** The point is relative to the clip's position, in units of its parent. */
  contains(x: number, y: number): boolean {
    return this._hitAreaSlotNames.some(name => this.checkHit(x, y, name));
  }

  checkHit(x: number, y: number, slotName: string): boolean {
    return slots.checkHit(this, x, y, slotName);
  }

  /** Also sets if elements in slots react to the pointer. */
  override get clickable(): boolean {
    return super.clickable;
  }

  override set clickable(value: boolean) {
    super.clickable = value;
    this.interactiveChildren = value;
  }

  // Display

  override drawSize(horizontal: boolean, vertical: boolean): void {
    super.drawSize(horizontal, vertical);
    // Wait, because the caller may still be positioning the clip.
    if (this._injections.length) void Delay.stop(0).then(() => this.updateInjectionsScales());
  }

  override removeFromParent(): void {
    super.removeFromParent();
    this.stop();
  }

  /** The skeleton is drawn around the origin, at the scale of the clip. */
  protected override stretch(width: number, height: number): void {
    this._width = width;
    this._height = height;
    this.scale.set(this._scaleX, this._scaleY);
  }

  // Events of the library

  private listen(value: boolean): void {
    if (value === this._listening || !this._armature) return;
    this._listening = value;
    const { state } = this._armature;
    if (value) state.addListener(this._listener);
    else state.removeListener(this._listener);
  }

  private eventListenerStart(entry: TrackEntry): void {
    const { trackIndex } = entry;
    const record = this._tracks.get(trackIndex);
    if (!record) {
      QVLog.warn(`[skins][spine] Track not found (eventListenerStart): ${trackIndex}`, this);
      return;
    }
    // Events are queued, so this one may arrive after its animation was replaced.
    if (record.track && record.track !== entry) return;
    this.callEvent(SimpleCall.START, [record.currentAnimation, trackIndex, this]);
  }

  private eventListenerComplete(entry: TrackEntry): void {
    const { trackIndex } = entry;
    const record = this._tracks.get(trackIndex);
    // Ignore animations that are fading out, empty, or stopped at their last frame.
    if (record?.track !== entry || !entry.animationEnd || !entry.timeScale) return;
    if (record.playTimes > 0) record.playTimes--;
    record.isPlaying = false;
    if (record.repeat || record.playTimes > 0) {
      this.playAtTrack(trackIndex, record.currentAnimation, record.repeat ? ENDLESS : record.playTimes);
    }
    if (this._armature && !this.isPlaying()) SpineAnimator.instance.removeClip(this._armature);
    this.callEvent(SimpleCall.COMPLETE, trackIndex);
  }

  private eventListenerEvent({ trackIndex }: TrackEntry, { data }: SkeletonEvent): void {
    const { name, audioPath, setupPose } = data;
    if (audioPath) {
      const { volume, balance, intValue, floatValue, stringValue } = setupPose;
      QVLog.info(`[skins][spine] Spine Sound: ${name}, v:${volume}, b: ${balance}`, this);
      const sound = { name, audioPath, volume, balance, intValue, floatValue, stringValue };
      this.callEvent(SimpleCall.SOUND, sound);
    } else {
      QVLog.info(`[skins][spine] Spine Event: ${name}`, this);
      this.callEvent(SimpleCall.ACTION, { ...ActionSupport.createAction(name), trackIndex });
    }
  }

  private animationAt(track: number, name: string | null | undefined, caller: string): string | undefined {
    const record = this._tracks.get(track);
    if (name || record) return name || record!.currentAnimation || '';
    QVLog.warn(`[skins][spine] No such trackId (${caller}): ${track} . ${this.name}`, this);
    return undefined;
  }
}

Interfaces.mark(
  SpineClip,
  'IIsPlaying',
  'ICoreSize',
  'IStateElement',
  'IComplexLabelContainer',
  'ISpineClip',
  'ISpineUnit',
);
