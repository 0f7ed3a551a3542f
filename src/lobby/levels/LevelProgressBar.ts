/*
 * Shows the points of a level as a bar and celebrates a new level before showing its number. A new
 * record leads to `drawProperties`, which either draws the progress or, when the level differs
 * from the one shown, first fills the bar. The fill's COMPLETE event then starts the shine, and
 * the end of the shine sets the values of the new record. Shine and pulse share `_animationFull`,
 * so a new timeline replaces the old one. A tap stops the animation and catches up with the latest
 * record.
 */
import { gsap } from 'gsap';
import { SimpleSprite } from '../../controls/content/SimpleSprite';
import { Style } from '../../controls/contracts/Style';
import { ProgressBar } from '../../controls/progress/ProgressBar';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { QVLog } from '../../core/log/QVLog';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { MouseCall } from '../../display/objects/MouseCall';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { skinned } from '../../framework/components/skinned';
import type { LevelProgress } from '../../sessions/lobby/player/levelProgress';
import { autoLabel, measure, middle, picture } from '../widgetParts';
import { ProgressBarAnimated } from './ProgressBarAnimated';

/** Steps of the light effect for a new level: alpha, seconds, ease. */
const SHINE = [
  [0.8, 0.4, 'sine.out'],
  [0.8, 0.8, 'sine.out'],
  [0.5, 1, 'sine.out'],
  [0.8, 0.5, 'sine.out'],
  [1, 0.8, 'sine.out'],
  [0, 2, 'sine.in'],
] as const;
const PULSE = { duration: 1.5, ease: 'sine.inOut' };

/**
 * Progress to the next level, with the current level on a plate. The plate pulses while there are unseen
 * prizes. Raises "action" when it is tapped.
 */
export class LevelProgressBar extends skinned(ComplexQVComponent) {
  static readonly CS_PROGRESS_OFFSET = 'progressOffset';

  action = '';
  selected = false;

  private readonly _fill = Object.assign(new ProgressBarAnimated(), { type: ProgressBar.INCREASE });
  private readonly _fillShine = picture();
  private readonly _plate = picture();
  private readonly _plateShine = picture();
  private readonly _text = autoLabel();
  private readonly _tapArea = Object.assign(new SimpleSprite(), { shapeColor: 0, shapeAlpha: 0.001 });
  private _data: LevelProgress | null = null;
  /**
   * Level on the plate. It may lag behind `_data` while the bar fills and shines; the difference
   * is how a new level is recognised.
   */
  private _shownLevel = '';
  private _animationFull: gsap.core.Timeline | undefined;
  /** True if there was no record before this one. */
  private _initialValue = true;

  override destructor(): void {
    this.dropAnimation();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._fillShine.alpha = this._plateShine.alpha = 0;
    this._fill.maskConfig = this._configurator!.string('maskConfig', 'rect');
    this._fill.addEvent(SimpleCall.COMPLETE, this.onFillComplete, this);
    this._tapArea.addEvent(MouseCall.DOWN, this.onTap, this);
    this.drawStyles();
    for (const part of [
      this._fill,
      this._fillShine,
      this._plate,
      this._plateShine,
      this._text,
      this._tapArea,
    ])
      this.addChild(part);
    this.drawProperties();
    this.drawLayout();
  }

  get data(): LevelProgress | null {
    return this._data;
  }

  set data(value: LevelProgress | null | undefined) {
    // The same object is ignored, so a record changed in place is not drawn again; pass a new one.
    if ((value ?? null) === this._data) return;
    // Must be read before `_data` is replaced. After a null the next record counts as the first
    // again and appears without animation.
    this._initialValue = !this._data;
    this._data = value ?? null;
    this.invalidateProperties();
  }

  get animation(): boolean {
    return true;
  }

  /** True starts the pulse of the plate, false stops any animation. */
  set animation(value: boolean) {
    if (!value) this.stopAnimation();
    else if (!this._animationFull) this.pulse(this.newAnimation());
  }

  /** `value` is 0 for an expanded panel of the owner, and 1 for a collapsed one. */
  setSizeProgress(value: number): void {
    this._fill.alpha = 1 - value;
  }

  override drawStyles(): void {
    const skin = this._skin;
    if (!skin) return;
    this._fill.skin = skin;
    this._fillShine.skin = `${skin}Shine`;
    this._plate.skin = `${skin}Value`;
    this._plateShine.skin = `${skin}ValueShine`;
    this._text.format = `${skin}Text.text`;
  }

  override drawProperties(): void {
    const { _data: data, _fill: fill } = this;
    if (!data) {
      // Stops the tweens first; otherwise they would go on changing the alphas that are reset
      // next. The empty level shown afterwards lets the next record be drawn directly.
      this.dropAnimation();
      this._fillShine.alpha = this._plateShine.alpha = fill.value = 0;
      return this.showLevel();
    }
    this.visible = !data.manual;
    this.animation = !!data.obtainedPrizes?.length;
    if (!this._shownLevel || this._shownLevel === String(data.level)) return this.drawProgress(data);
    // For a new level, first fill the bar to the end of the old range, even if the new range is shorter.
    fill.useAnimation = true;
    // `fill.maximum` still belongs to the old level, and `isFillFull` compares with it. With an
    // old range of 100 and a new one of 50, a value of 50 would leave the bar half full and the
    // shine would not start.
    fill.value = Math.max(data.max, fill.maximum);
    fill.invalidateSize();
  }

  override drawLayout(): void {
    const { width, height, _configurator: style } = this;
    if (!width) return;
    super.drawLayout();
    const size = style?.size(Style.ICON_SIZE);
    // Without an icon size in the configuration, the parts keep their sizes and positions.
    if (!style || !size) return;
    const offset = style.point(LevelProgressBar.CS_PROGRESS_OFFSET, PixelPoint.ZERO);
    for (const plate of [this._plate, this._plateShine])
      plate.setSize(this.conv(size.width), this.conv(size.height));
    for (const bar of [this._fill, this._fillShine]) {
      // The bar is narrowed by the offset it is moved by, so its right edge stays at the
      // component's: width 100 and offset 10 give 90 from x = 10.
      bar.setSize(width - this.conv(offset.x), height);
      bar.setPosition(this.conv(offset.x), this.conv(offset.y));
    }
    this._tapArea.setSize(width, height);
    this.centreText();
  }

  private drawProgress({ max, current }: LevelProgress): void {
    this.showLevel();
    // `Object.assign` sets the properties in this order, so the value arrives when the new maximum
    // and the animation mode are in place.
    Object.assign(this._fill, { maximum: max, useAnimation: !this._initialValue, value: current });
  }

  private showLevel(): void {
    this._text.label = this._shownLevel = String(this._data?.level ?? '');
    this.centreText();
  }

  private centreText(): void {
    const { _text: text, _plate: plate } = this;
    const offset = this._configurator!.point('offsetText', PixelPoint.ZERO);
    measure(text);
    text.x = middle(plate.width, text.width) + this.conv(offset.x);
    text.y = middle(plate.height, text.height) + this.conv(offset.y);
  }

  private get isFillFull(): boolean {
    return this._fill.value >= this._fill.maximum;
  }

  private onFillComplete(): void {
    if (!this._data) return;
    // The fill also completes after ordinary progress, and then just the level is updated. A
    // maximum of 0 is excluded because 0 of 0 would count as full.
    if (!this._fill.maximum || !this.isFillFull || this._data.isLastLevel) return this.showLevel();
    QVLog.info('Play new level', this);
    const shine = this.newAnimation();
    for (const [alpha, duration, ease] of SHINE)
      shine.to([this._fillShine, this._plateShine], { alpha, duration, ease });
    shine.call(() => this.onShineComplete());
    // With prizes the endless pulse follows on the same timeline. Without them the finished
    // timeline is released, but only if it is still the current one, since `onShineComplete` may
    // already have started another shine.
    if (this._data.obtainedPrizes?.length) this.pulse(shine);
    else
      shine.eventCallback('onComplete', () => void (this._animationFull === shine && this.dropAnimation()));
  }

  private onShineComplete(): void {
    // Read again, because another record may have arrived during the 5.5 seconds of the shine.
    const data = this._data;
    if (!data) return;
    // A new record with 20 of 200 is not full: the bar runs to 20, and its COMPLETE event shows
    // the level. If the record itself is full, the next shine is started directly, or on the last
    // level just the number is shown.
    const full = this.isFillFull && data.current >= data.max;
    const bad = full && !data.isLastLevel;
    Object.assign(this._fill, { maximum: data.max, useAnimation: !bad, value: data.current });
    if (bad) this.onFillComplete();
    else if (full) this.showLevel();
  }

  private pulse(timeline: gsap.core.Timeline): void {
    // Rises to full light once, then swings between 1 and 0.4 without end, so it lasts until the
    // timeline is killed.
    timeline
      .to(this._plateShine, { ...PULSE, alpha: 1 })
      .to(this._plateShine, { ...PULSE, alpha: 0.4, repeat: -1, yoyo: true });
  }

  private newAnimation(): gsap.core.Timeline {
    this.dropAnimation();
    return (this._animationFull = gsap.timeline());
  }

  private dropAnimation(): void {
    this._animationFull?.kill();
    this._animationFull = undefined;
    // Also catches the fade-out of `stopAnimation`, which runs outside the timeline. The alphas
    // stay at their current values.
    gsap.killTweensOf([this._fillShine, this._plateShine]);
  }

  private stopAnimation(): void {
    if (!this._animationFull) return;
    // Must come before the fade, since it kills the tweens of the same two parts.
    this.dropAnimation();
    gsap.to([this._fillShine, this._plateShine], { alpha: 0, duration: 1, ease: 'sine.inOut' });
    // A shine cut short leaves the bar full and the old level on the plate; this brings both up to
    // date.
    if (this._data) this.drawProgress(this._data);
  }

  private onTap(): void {
    this.stopAnimation();
    this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(this.action));
  }
}

Interfaces.mark(LevelProgressBar, 'IDataElement', 'IActionElement', 'ISelectable');
