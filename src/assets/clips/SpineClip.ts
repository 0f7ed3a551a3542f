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
/** Moves a skeleton on so little that nobody sees it. */
const MOMENT = 0.0001;

/** A skeleton of an atlas. Its animations play on numbered tracks; frames count 30 a second. */
export class SpineClip extends RootSprite {
  /** Buttons tell it; it looks the same in all states. */
  state = '';
  readonly animations: readonly string[];
  private _source: SkinSource['skelet'];
  private _armature: Armature | undefined;
  private readonly _coreSize: Size;
  /** The anchors of sprites say nothing here. */
  private _anchorX = 0;
  private _anchorY = 0;
  private readonly _tracks = new Map<number, TrackEntryQV | undefined>();
  private readonly _tweens = new Set<gsap.core.Tween>();
  /** In the order of their injection. */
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

  /** For those who set mixes or flows, or read bones and constraints. */
  get armature(): Armature | undefined {
    return this._armature;
  }

  /** The document that the skeleton was read from. */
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
   * Without a name, "animation" plays, or again what the track played last.
   * @param loop true or 0 without end, a number so many times
   * @param instantly shows the last pose at once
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

  /** Starts an animation that others have to move on; answers whether there is such an animation. */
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
    // Whoever heard of the start may have stopped the track or destroyed the clip.
    if (this._tracks.get(track) !== record) return this._armature !== undefined;
    record.track = entry;
    if (instantly) entry.trackTime = animation.duration;
    if (instantly || entry.mixingFrom?.animation === animation) entry.mixDuration = 0;
    armature.update(0);
    if (AppInfo.debugLaunch) QVLog.info(`[skins][spine] New track: ${name} trackId: ${track}`, this);
    return this._armature !== undefined;
  }

  /** Moves a track to a frame within some seconds. The skeleton must be kept moving by another track. */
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
        // The runtime uses its entries again once another animation has begun.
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

  /** The skeleton keeps its pose. */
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

  /** Freezes what plays until something is started anew on its track. */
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

  /** Frames before the first count from the end. */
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

  /** What the runtime plays on a track. */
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

  /** The animation of the first track. Another name counts from the next round on. */
  get currentAnimation(): string | undefined {
    return this._tracks.get(0)?.currentAnimation;
  }

  set currentAnimation(value: string) {
    const record = this._tracks.get(0);
    if (value && record) record.currentAnimation = value;
  }

  /** When the first track will have ended, in milliseconds of the clock. */
  get data(): number {
    if (!this.isPlaying()) return 0;
    for (const record of this._tracks.values()) {
      if (record?.isPlaying && record.repeat) return Number.MAX_VALUE;
    }
    return Date.now() + (1000 * (this.getTotalFrames() - this.getCurrentFrame())) / SpineState.FPS;
  }

  /** Seconds that one animation takes to fade into another. */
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

  /** 2 plays twice as fast. */
  get timeScale(): number {
    return Math.abs(this._armature?.state.timeScale ?? 1);
  }

  set timeScale(value: number) {
    if (this._armature) this._armature.state.timeScale = Math.abs(value) * (this.reverse ? -1 : 1);
  }

  // Slots

  /**
   * Shows an element in a slot. It gets the size of the slot's own picture, unless it keeps its real one.
   * @param offsets to the right and down
   * @param adaptiveScale texts are as large as beside the clip, others not scaled with the slot's picture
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

  /** Shows an element in a slot as it is. */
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

  /** Its `currentSprite` is what was put into the slot. */
  getSlotData(slotName: string): ArmatureSlot | undefined {
    return this._armature?.findSlot(slotName);
  }

  getBone(name: string): Bone | undefined {
    return (name && this._armature?.skeleton.findBone(name)) || undefined;
  }

  /** The first event of that name in what the first track plays. */
  getEvent(name: string): SkeletonEvent | undefined {
    return slots.getEvent(this, name);
  }

  /** Shows another of the slot's own pictures. */
  changeSkin(slotName: string, attachmentName: string): void {
    slots.changeSkin(this, slotName, attachmentName);
  }

  /** Dresses the skeleton anew; throws when it has no such skin. */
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

  /** Without a name, all go. */
  removeHitAreaName(slotName?: string): void {
    const names = this._hitAreaSlotNames;
    const index = slotName ? names.indexOf(slotName) : 0;
    if (index >= 0) names.splice(index, slotName ? 1 : names.length);
  }

  /** Takes a point relative to the clip's position, as its parent counts. */
  contains(x: number, y: number): boolean {
    return this._hitAreaSlotNames.some(name => this.checkHit(x, y, name));
  }

  checkHit(x: number, y: number, slotName: string): boolean {
    return slots.checkHit(this, x, y, slotName);
  }

  /** Also says whether what was put into slots takes part. */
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
    // Whoever gave the size may be placing the clip yet.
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

  // What the runtime reports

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
    // While others are delivered, a report may come when its animation has been replaced.
    if (record.track && record.track !== entry) return;
    this.callEvent(SimpleCall.START, [record.currentAnimation, trackIndex, this]);
  }

  private eventListenerComplete(entry: TrackEntry): void {
    const { trackIndex } = entry;
    const record = this._tracks.get(trackIndex);
    // Not of animations that fade out, that are empty, or that stand still at their last frame.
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
