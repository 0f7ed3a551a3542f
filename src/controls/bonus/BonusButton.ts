/*
 * Turns the data of the bonus badge into animations on several tracks of one skeleton. Data from
 * the watcher reaches updateBonusData, which hands an announcement to playAnimation and then sets
 * the counter and the global state. drawStyles either starts the prepared animation or draws the
 * badge at rest. While an animation plays, _isAnimationNow makes drawStyles return at once, so
 * whatever sets that flag needs a way to clear it: progressComlete does so after the bar has
 * moved, mainAnimationComplete after "receive".
 */
import type { SpineClip } from '../../assets/clips/SpineClip';
import { SpineState } from '../../assets/clips/SpineState';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { Direction } from '../../core/geometry/Direction';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import type { DataWatcher } from '../../data/DataWatcher';
import { ATween, type Animation } from '../../display/animation/ATween';
import { Resolution } from '../../display/stage/Resolution';
import { DataKeyGlobal } from '../../net/vocabulary/keys/DataKeyGlobal';
import { Label } from '../labels/Label';
import { bonusMessage, type BonusAnimation } from './bonusMessage';
import { BonusTextContainer } from './BonusTextContainer';
import { SpineButton } from './SpineButton';

interface Badge {
  readonly counter?: number;
  readonly randomPrizesNum?: number;
  readonly animation?: BonusAnimation;
}

const [COMMON, LOCKED, RANDOM, RECEIVE] = ['common', 'locked', 'random', 'receive'];
const Track = { PROGRESS: 2, UNSEEN: 3, SHINE: 4 } as const;
/** The bar moves for SHINE frames. If it reaches 100 percent, "receive" starts after RECEIVE frames. */
const Frames = { SHINE: 20, RECEIVE: 14, FULL: 100 } as const;
/** How long the badge shows that there are unseen bonuses, in milliseconds. */
const UNSEEN_DELAY = 20 * 60_000;
const STAR_SYMBOL = '✱';

/**
 * Badge with the player's bonuses. Shows the number of unseen ones, announces new ones and shows the progress
 * of a locked bonus. Its animations are named "<global state>/<state>".
 */
export class BonusButton extends SpineButton {
  static readonly GLOBAL_COMMON = COMMON;
  static readonly GLOBAL_LOCKED = LOCKED;
  static readonly GLOBAL_RANDOM = RANDOM;
  static readonly STATE_RECEIVE = RECEIVE;

  isOnTable = false;

  private _minimum = 0;
  private _maximum = 1;
  private _value = 0;
  private _globalState = COMMON;
  private _unseenCounter = 0;
  /** True if an animation is prepared. It starts when the styles are drawn next. */
  private _isAnimationNeeded = false;
  /** True while an animation plays. Other animations and style changes are ignored until it ends. */
  private _isAnimationNow = false;
  private _receive = false;
  private _unseenEndTime = 0;
  private _timerBeginReceive: Animation | undefined;
  private _badge: DataWatcher | undefined;
  /** The caption on the left. Other clients also have one on the right, which replaces the main caption. */
  private _captions: Label[] = [];
  private _counter: Label | undefined;

  override destructor(): void {
    // The delayed call would otherwise still run beginReceive on a destroyed badge.
    this._timerBeginReceive?.kill();
    super.destructor();
  }

  override configurate(): void {
    this._badge = this.startDataWatcher(DataKeyGlobal.BONUS_BADGE);
    this._captions = (AppInfo.mobile ? ['TextLeft'] : ['TextLeft', 'Text']).map(name =>
      this.createCaption(name, true),
    );
    this._counter = this.createCaption('TextCounter', false);
    super.configurate();
    // Reads the data that is already there, without waiting for the watcher's next event. The
    // captions and the counter exist by now.
    this.updateBonusData();
  }

  get minimum(): number {
    return this._minimum;
  }

  set minimum(value: number) {
    if (value === this._minimum) return;
    this._minimum = value;
    this.invalidateStyles();
  }

  get maximum(): number {
    return this._maximum;
  }

  set maximum(value: number) {
    if (value === this._maximum) return;
    this._maximum = value;
    this.invalidateStyles();
  }

  get value(): number {
    return this._value;
  }

  set value(value: number) {
    if (value === this._value) return;
    this._value = value;
    this.invalidateStyles();
  }

  get globalState(): string {
    return this._globalState;
  }

  set globalState(value: string) {
    if (value === this._globalState) return;
    this._globalState = value;
    this.invalidateStyles();
  }

  get unseenCounter(): number {
    return this._unseenCounter;
  }

  set unseenCounter(value: number) {
    if (value === this._unseenCounter) return;
    this._unseenCounter = value;
    this.invalidateStyles();
    this.invalidateProperties();
  }

  override get align(): string {
    return super.align;
  }

  /** The captions at the sides have the alignment of the main one. */
  override set align(value: string) {
    if (value === super.align) return;
    super.align = value;
    this.invalidateProperties();
  }

  override get useAdaptiveScale(): boolean {
    return this.isOnTable && !AppInfo.mobile;
  }

  /** Does nothing while another animation plays. */
  playAnimation(animation: BonusAnimation): void {
    if (this._isAnimationNow) return;
    const { type, globalState, unseenCounter, maximum, value, oldValue } = animation;
    this._globalState = globalState || COMMON;
    this._unseenCounter = unseenCounter ?? this._unseenCounter;
    let received = true;
    // Without a type and outside the random state, the animation is a step of progress. It counts
    // as received only if the value equals a maximum other than 0: 100 of 100 does, 40 of 100 only
    // moves the bar.
    if (!type && globalState !== RANDOM) {
      this.maximum = maximum ?? this._maximum;
      if (oldValue !== undefined) {
        // Draws the bar at rest at its old value first, so that the animation has a place to start
        // from. With the flag still set, this drawing would start the animation instead. For a
        // locked bonus with oldValue 20, value 60 and the range 0 to 100, the bar is put on frame
        // 20 and then moves to 60.
        this._isAnimationNeeded = false;
        this.value = oldValue;
        if (this._configured) this.drawStyles();
      }
      this.value = value ?? this._value;
      received = !!maximum && maximum === value;
    }
    this.labelFormat = `{locale|${bonusMessage(animation)}}`;
    if (received) this.state = RECEIVE;
    // Has to come after the drawing of the old value above, because drawStyles uses up the flag.
    this._isAnimationNeeded = true;
    this.invalidateProperties();
    this.redraw();
  }

  override eventWatcherData(watcher: DataWatcher): void {
    super.eventWatcherData(watcher);
    if (watcher === this._badge) this.updateBonusData();
  }

  override getCurrentState(): string {
    // While "receive" plays, it hides the state that the base class would report.
    return this._receive ? RECEIVE : super.getCurrentState();
  }

  override updateState(): void {
    // Holds back state changes until "receive" has ended. beginReceive calls the base method
    // directly to get past this check.
    if (!this._isAnimationNow || !this._receive) super.updateState();
  }

  override getAnimationPath(state = this._state): string {
    // "receive" alone has a direction in its name. A locked badge gives "locked/progress" for
    // "progress", but "locked/receive_left" or "locked/receive_right" for "receive". A direction
    // from the configuration goes before the computed one.
    if (state !== RECEIVE) return `${this._globalState}/${state}`;
    const right = AppInfo.mobile ? !this.isOnTable && Resolution.isLandscape() : this.isOnTable;
    const direction = this._configurator?.string('animationDirection') || (right ? 'right' : 'left');
    return `${this._globalState}/${RECEIVE}_${direction}`;
  }

  override drawStyles(): void {
    if (this._isAnimationNow) return;
    const needed = this._isAnimationNeeded;
    // Has to be read before the base method creates the clip. The captions are injected only in
    // the drawing that creates it.
    const first = !this._skinEntity;
    this._isAnimationNeeded = false;
    super.drawStyles();
    const clip = this._skinEntity;
    if (!clip) return;
    if (first) this.injectCaptions(clip);
    if (needed) this.startAnimation(clip);
    else this.drawRest(clip);
  }

  override drawProperties(): void {
    super.drawProperties();
    const { _shortLabelFormat: shortLabelFormat, _unseenCounter: count } = this;
    const labelParams = shortLabelFormat ? this._labelParams : null;
    for (const caption of this._captions) {
      Object.assign(caption, {
        label: this._label,
        shortLabelFormat,
        labelParams,
        hAlign: this._align || undefined,
      });
    }
    // Counts up to 9 are shown as a number, and from 10 on the star replaces them.
    if (this._counter) this._counter.labelFormat = count > 9 ? STAR_SYMBOL : `{number|${count}}`;
  }

  protected updateBonusData(): void {
    const badge: Badge | null | undefined = this._badge?.release(true);
    if (!badge) return;
    const { counter = 0, randomPrizesNum = 0, animation } = badge;
    // The announcement sets its own counter and global state. The two lines below then replace
    // them with those of the badge.
    if (animation) this.playAnimation(animation);
    this.unseenCounter = counter || randomPrizesNum;
    // Random prizes count only if there are no other bonuses. A counter of 0 with 3 random prizes
    // gives 3 and "random", while a counter of 2 with 3 random prizes gives 2 and "common".
    this.globalState = !counter && randomPrizesNum ? RANDOM : COMMON;
  }

  /**
   * The end time of the unseen animation is checked only when its track reports completion, so the
   * animation is removed after a finished round and not at the exact moment.
   */
  protected override eventListenerSpineComplete(track: number): void {
    if (track === Track.PROGRESS) this._skinEntity?.pause(track);
    else if (track !== Track.UNSEEN) super.eventListenerSpineComplete(track);
    else if (this._unseenEndTime && Date.now() > this._unseenEndTime) this.removeUnseen();
  }

  protected override mainAnimationComplete(): void {
    if (this._receive) {
      // Both flags have to be cleared first, since updateState and getCurrentState depend on them
      // and would otherwise hold on to "receive".
      this._receive = this._isAnimationNow = false;
      this.updateState();
    }
    super.mainAnimationComplete();
  }

  /** The frame of the current progress. 0 if minimum and maximum are equal. */
  private get stopFrame(): number {
    // With minimum 0, maximum 50 and value 20, the frame is 40. Equal limits divide by zero, and
    // the check for a finite number turns that into 0. A value outside the limits stops at frame 0
    // or 100.
    const frame = Math.trunc(((this._value - this._minimum) * Frames.FULL) / (this._maximum - this._minimum));
    return Number.isFinite(frame) ? Math.min(Math.max(frame, 0), Frames.FULL) : 0;
  }

  private createCaption(suffix: string, isAutoSize: boolean): Label {
    const look = { theme: this.theme, useTextHint: false, clickable: false, vAlign: Direction.CENTER };
    return this._container.addChild(
      Object.assign(new Label(), look, { name: this.name + suffix, isAutoSize }),
    );
  }

  private injectCaptions(clip: SpineClip): void {
    const { _counter: counter, _configurator: style, useAdaptiveScale: adaptive } = this;
    // The base method is called so that the captions can't get a text format named after
    // "receive".
    const state = super.getCurrentState();
    const format = this.sharpFormat(state, 'counter');
    const plainDesktop = AppInfo.isDesktopContainer && Resolution.stage.devicePixelRatio === 1;
    // The special offset is tried only in the desktop container at a pixel ratio of 1. If the
    // style has none, the general offset applies, and then zero.
    const offset =
      (plainDesktop && style!.point('offsetTextCounter-mac')) ||
      style!.point('offsetTextCounter', PixelPoint.ZERO);
    counter!.format = `${format}.counter`;
    clip.injectElement(
      'counter',
      counter!,
      { x: this.conv(offset.x), y: this.conv(offset.y) },
      Direction.CENTER,
      adaptive,
    );
    // The second parameter is the index: 0 is the left caption, 1 the one that takes the slot
    // "text". Only the left one follows the adaptive scale.
    this._captions.forEach((caption, right) => {
      caption.format = `${format}.${state}`;
      const element = AppInfo.mobile ? caption : new BonusTextContainer(caption, 2);
      clip.injectElement(right ? 'text' : 'text_left', element, null, Direction.CENTER, adaptive && !right);
    });
  }

  private drawRest(clip: SpineClip): void {
    this.updateState();
    if (this._globalState === LOCKED) {
      clip.gotoAndStop(this.stopFrame, Track.PROGRESS, this.getAnimationPath('progress'));
      clip.gotoAndStop(Frames.SHINE, Track.SHINE, this.getAnimationPath('progressShine'));
    }
    if (this._unseenCounter <= 0) return this.removeUnseen();
    // Unseen bonuses of a locked badge are shown with the "common" animation. This has to follow
    // the drawing of the bar, whose paths need "locked". Writing the field and not the property
    // avoids a request for another drawing.
    if (this._globalState !== RANDOM) this._globalState = COMMON;
    // If the unseen animation is already shown, it goes on from its current frame, so a redraw
    // doesn't restart it. The delay does begin anew with each such drawing.
    const frame = this._unseenEndTime ? Math.max(0, clip.getCurrentFrame(Track.UNSEEN)) : 0;
    clip.gotoAndPlay(
      frame,
      Track.UNSEEN,
      this.getAnimationPath('unseen'),
      this._globalState === RANDOM ? 1 : 0,
    );
    this._unseenEndTime = Date.now() + UNSEEN_DELAY;
  }

  private removeUnseen(): void {
    this._unseenEndTime = 0;
    this._skinEntity?.play(this.getAnimationPath('removeUnseen'), false, Track.UNSEEN);
  }

  private startAnimation(clip: SpineClip): void {
    this.removeUnseen();
    if (this._state === RECEIVE) clip.stop(Track.UNSEEN);
    // Outside the locked state there is no bar to move, so "receive" starts right away.
    if (this._globalState !== LOCKED) return this.beginReceive();
    super.updateState();
    const from = clip.getCurrentFrame(Track.PROGRESS);
    const { stopFrame } = this;
    // The bar only moves forward. If it is already at the target, the method ends before the lock
    // is set, as no completion would follow to clear it.
    if (from >= stopFrame) return;
    this._isAnimationNow = true;
    clip.gotoAndStop(Math.max(0, from), Track.PROGRESS, this.getAnimationPath('progress'));
    clip.play(this.getAnimationPath('progressShine'), false, Track.SHINE);
    clip.playScaled(Track.PROGRESS, stopFrame, Frames.SHINE / SpineState.FPS, () => this.progressComlete());
    if (stopFrame < Frames.FULL) return;
    // The 14 frames of this delay are shorter than the 20 of the bar, so "receive" starts while
    // the bar is still moving.
    this._timerBeginReceive = ATween.delayedCall(Frames.RECEIVE / SpineState.FPS, () => {
      // The global state may have changed during the delay, for example to "common" in
      // updateBonusData. "receive" has to be looked up under "locked", so that state is set for
      // the call and the current one is put back.
      const globalState = this._globalState;
      this._globalState = LOCKED;
      this.beginReceive();
      this._globalState = globalState;
    });
  }

  /**
   * Starts the "receive" animation if the skeleton has it. Otherwise the end would never come and the badge
   * would freeze.
   */
  private beginReceive(): void {
    this._receive = this._isAnimationNow = !!this._skinEntity?.animations.includes(
      this.getAnimationPath(RECEIVE),
    );
    super.updateState();
  }

  /** Draws the changes that arrived during the animation. */
  private progressComlete(): void {
    // When a full bar stops, "receive" is usually playing already. The lock then belongs to it and
    // is cleared in mainAnimationComplete.
    if (this._receive) return;
    this._isAnimationNow = false;
    this.invalidateStyles();
  }
}

Interfaces.mark(BonusButton, 'IProgress');
