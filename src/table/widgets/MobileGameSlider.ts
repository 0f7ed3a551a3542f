/*
 * Combines the rail with two step buttons in a content that is scaled to the slider's size. The
 * rail holds the amounts, and the properties here pass them on. A change by the player comes from
 * the rail's own event or from step, and both end in announce, which informs the listeners. The
 * details from setGameInfo decide how steps are rounded and whether an unchanged amount is
 * announced.
 */
import { gsap } from 'gsap';
import { TButton } from '../../controls/buttons/TButton';
import { SliderUtils, type ForbiddenList } from '../../controls/sliders/SliderUtils';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { BigMath } from '../../core/math/BigMath';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import type { IGameSlider } from '../contracts/actionMarkers';
import type { GameDetails } from '../contracts/tableInfo';
import { CircleSliderRail } from './CircleSliderRail';

/**
 * Round bet slider with buttons for one step less or more. Raises "change", and "<action>_change" as an
 * action.
 */
export class MobileGameSlider extends ComplexQVComponent implements IGameSlider {
  readonly rail = new CircleSliderRail();
  readonly buttonLess = new TButton();
  readonly buttonMore = new TButton();
  action = '';
  skin = '';
  betAction = '';
  /** Number of decimals for values that are set from outside. */
  roundDigit = 4;
  /**
   * A string, converted to a number at each step.
   */
  snapInterval = '0';
  /** Not used here. Other bet sliders need these properties. */
  maxBet = 0;
  balance = 0;
  tickInterval = 0;

  private readonly _content = Object.assign(new Content(), { alpha: 0 });
  private _details: GameDetails | undefined;
  private _opened = false;
  private _enabled = true;

  override destructor(): void {
    gsap.killTweensOf(this._content);
    this._details = undefined;
    super.destructor();
  }

  override configurate(): void {
    const { theme, style, skin, rail, buttonLess, buttonMore, _content: content } = this;
    // Not clickable until drawLayout has given the rail its size.
    Object.assign(rail, { theme, style: `${style}Slider`, skin: `${skin}Rail`, clickable: false });
    rail.addEvent(SimpleCall.CHANGE, this.announce, this);
    for (const [button, name, direction] of [
      [buttonLess, 'Less', -1],
      [buttonMore, 'More', 1],
    ] as const) {
      const look = { theme, style: `${style}Fast${name}`, skin: skin + name, icon: `${skin}${name}Icon` };
      // The action is also the key to the layout: drawLayout reads "lessPosition" and
      // "morePosition" from it.
      Object.assign(button, look, { name: name.toLowerCase(), action: name.toLowerCase(), hideLabel: true });
      button.addEvent(SimpleCall.ACTION, () => this.step(direction));
    }
    super.configurate();
    this.addChild(content).addChild(rail, buttonLess, buttonMore);
    this.drawLayout();
  }

  setGameInfo(details: GameDetails): void {
    this._details = details;
    this.rail.integerOnly = details.isTournament;
    // Needed because integerOnly is a plain field of the rail, unlike minimum or value, whose
    // setters request the redraw themselves.
    this.rail.invalidateProperties();
  }

  get opened(): boolean {
    return this._opened;
  }

  show(): void {
    // Visible at once; only the alpha is animated.
    this._opened = this.visible = true;
    gsap.to(this._content, { alpha: 1, duration: 0.14, ease: 'sine.out', overwrite: true });
  }

  hide(): void {
    // A fade that is still running would raise the alpha again after it is set to 0 below.
    gsap.killTweensOf(this._content);
    // Cancels an amount that is still on its way, so that nothing changes after hiding.
    this.rail.interrupt();
    this._content.alpha = 0;
    this._opened = this.visible = false;
  }

  arrive(): void {
    this.rail.arrive();
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    this._enabled = this.clickable = value;
  }

  // The rail stores the amounts.

  get value(): number {
    return this.rail.value;
  }

  set value(value: number) {
    // Only values from outside are rounded here. Amounts that the player selects on the rail don't
    // pass through this setter. No "change" is raised.
    this.rail.value = BigMath.round(value, this.roundDigit);
  }

  get minimum(): number {
    return this.rail.minimum;
  }

  set minimum(value: number) {
    this.rail.minimum = value;
  }

  get maximum(): number {
    return this.rail.maximum;
  }

  set maximum(value: number) {
    this.rail.maximum = value;
  }

  get totalPot(): number {
    return this.rail.totalPot;
  }

  set totalPot(value: number) {
    this.rail.totalPot = value;
  }

  get myBet(): number {
    return this.rail.myBet;
  }

  set myBet(value: number) {
    this.rail.myBet = value;
    this.rail.invalidateProperties();
  }

  get forbidden(): ForbiddenList {
    return this.rail.forbidden;
  }

  set forbidden(value: ForbiddenList) {
    this.rail.forbidden = value;
    this.rail.invalidateProperties();
  }

  /** Changes the amount by one step, down (-1) or up (1). */
  step(direction: number): void {
    const { value, minimum, maximum } = this;
    const clamp = (amount: number) => Math.min(Math.max(amount, minimum), maximum);
    // Added as decimals, so that 0.1 and a step of 0.2 give exactly 0.3.
    const wanted = BigMath.sum(value, direction * Number(this.snapInterval));
    // Looks up the amount that would really be set: 99 plus 2 is checked as 100 if that is the
    // maximum.
    const entry = SliderUtils.getForbiddenInterval(this.forbidden, clamp(wanted));
    // A step into a forbidden interval goes to its far end: with 2 to 20 forbidden, a step up from
    // 2 gives 20, and a step down from 20 gives 2. An entry with a single number blocks the step.
    const allowed = !entry ? wanted : entry.length === 1 ? value : entry[direction < 0 ? 0 : 1]!;
    // Limits again after rounding, which could otherwise leave the range. In a tournament, 2 plus
    // 2.5 is 4.5 and becomes 5.
    const next = clamp(BigMath.round(allowed, this._details?.isTournament ? 0 : 2));
    // With buttonBlind, the step is announced even if the amount stays the same.
    if (next === value && !this._details?.buttonBlind) return;
    // Goes straight to the rail, because the setter of value would round once more and could alter
    // an exact limit.
    this.rail.value = next;
    this.announce();
  }

  /** The content has a fixed design size and is scaled. */
  override drawLayout(): void {
    const { rail, width, height, _configurator: style } = this;
    // Comes before the size check, so each new layout ends a drag or jump, even if the slider has
    // no size yet.
    rail.interrupt();
    if (!style || !width || !height) return;
    rail.setSize(...this.sizeOf('defaultSize'));
    rail.clickable = true;
    // Uses the rail's size, so it must follow setSize. A design of 200 by 400 in a slider of 100
    // by 200 gives a scale of 0.5.
    this._content.scale.set(width / rail.width, height / rail.height);
    for (const button of [this.buttonLess, this.buttonMore]) {
      const { x, y } = style.point(`${button.action}Position`, PixelPoint.ZERO);
      button.setSize(...this.sizeOf('stepSize'));
      button.setPosition(this.conv(x), this.conv(y));
    }
  }

  private announce(): void {
    // Listeners may read value right away, so the amount must be stored before this is called.
    // With the action "bet", the second event carries "bet_change".
    this.callEvent(SimpleCall.CHANGE);
    if (this.action) this.callEvent(SimpleCall.ACTION, { action: `${this.action}_${SimpleCall.CHANGE}` });
  }
}

// TypeScript interfaces don't exist at run time, so their names are given as strings. Keep the
// list in step with what the class offers.
Interfaces.mark(
  MobileGameSlider,
  'IGameInfoDependent',
  'ISlider',
  'IGameSlider',
  'IActionElement',
  'IEnableElement',
  'ISkinned',
);
