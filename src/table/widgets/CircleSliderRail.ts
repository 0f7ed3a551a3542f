/*
 * Places a thumb and quick bet buttons on an arc and converts between angles and amounts. The
 * visible quick bets are the stops of the scale, so every redraw through drawProperties builds the
 * scale again from the amounts, and conversions use the previous scale until then. A drag sets the
 * amount at each move, while a click on the arc or a quick bet first moves the thumb and sets the
 * amount when it arrives. Both paths end in choose, which raises "change"; assigning value from
 * outside raises nothing.
 */
import { gsap } from 'gsap';
import { Button } from '../../controls/buttons/Button';
import { SliderUtils, type ForbiddenList } from '../../controls/sliders/SliderUtils';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { BigMath } from '../../core/math/BigMath';
import { MathQV } from '../../core/utils/MathQV';
import type { ActionData } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { HitArea } from '../../display/objects/HitArea';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { QVComponent } from '../../framework/components/QVComponent';
import { amountAt, angleAtHeight, angleOf, attract, spreadStops, type Arc, type Stops } from './arcScale';

/**
 * The order of the rows matters: drawProperties always keeps the first and the last one, finds 2/3
 * by its index, and lays the amounts along the arc in this order. getNewValue receives the action
 * split at "|", so "pot|0.5" arrives as kind "pot" and factor "0.5".
 */
const FAST_BUTTONS_OPTIONS = [
  { label: '{locale|STR_WND_GAME_RAISE_VALUE_BTN_MIN_UPPERCASE}', action: 'min', skin: 'Min', glow: '' },
  { label: '1/2', action: 'pot|0.5', skin: 'Low', glow: 'Glow0' },
  { label: '2/3', action: 'pot|0.666666666', skin: 'Low', glow: 'Glow1' },
  { label: '3/4', action: 'pot|0.75', skin: 'Low', glow: 'Glow2' },
  {
    label: '{locale|STR_WND_GAME_RAISE_VALUE_BTN_POT_UPPERCASE}',
    action: 'pot|1',
    skin: 'Medium',
    glow: 'Glow3',
  },
  {
    label: '{locale|STR_WND_GAME_RAISE_VALUE_BTN_MAX_UPPERCASE}',
    action: 'max',
    skin: 'High',
    glow: 'Glow4',
  },
] as const;

/** Index of the quick bet that is left out if the arc has no space for all. */
const TWO_THIRDS = 2;
/** In seconds. */
const JUMP_TIME = 0.1;

interface FastBet {
  readonly button: Button;
  readonly glow: Background | undefined;
}

/** Hit area near an arc. The rest of the rectangle belongs to seats and buttons. */
class ArcArea extends HitArea {
  /**
   * Accepts every point until it is replaced, so the area then behaves like a plain rectangle.
   */
  near: (x: number, y: number) => boolean = () => true;

  override contains(x: number, y: number): boolean {
    return super.contains(x, y) && this.near(x, y);
  }
}

/**
 * Slider on an arc, with buttons for quick bets. Raises "change" after the player has changed the amount, and
 * "start" and "stop" for a drag.
 */
export class CircleSliderRail extends ComplexQVComponent {
  skin = '';
  /** Changes of the next four properties are shown with the next redraw. */
  forbidden: ForbiddenList;
  /**
   * Only actions of the kind "x" use this, as the amount that their factor multiplies.
   */
  maxBet = 0;
  /** The player's current bet, if the amounts include it. */
  myBet = 0;
  integerOnly = false;
  /** Not used here. Other rails have these properties. */
  snapIntervals = '';
  snapChangeOnClick = false;

  private readonly _amounts = { minimum: 0, maximum: 0, value: 0, totalPot: 0 };
  /**
   * Must be declared before _stops, whose initial value is computed from it. updateConfigurator
   * replaces the whole object, so read it from the instance each time instead of keeping a copy.
   */
  private _arc: Arc = { x: 0, y: 0, radius: 1, minAngle: 180, maxAngle: 270 };
  private _stops: Stops = spreadStops([0, 0], this._arc);
  private readonly _track = new Background();
  private readonly _thumb = new Background();
  private _fastBets: FastBet[] = [];
  /** One quick bet for each stop. */
  private _shown: FastBet[] = [];
  /**
   * Holds the stage listeners of the current drag, so that endDrag can remove them in one call.
   */
  private readonly _drag = new Subscriptions(this);
  private _dragging = false;
  private _animationAngle = 0;
  /** `named` is true for quick bets, whose buttons show the amount. */
  private _jump:
    { readonly tween: gsap.core.Tween; readonly target: number; readonly named: boolean } | undefined;
  private _flashing: Background | undefined;
  /**
   * Set when the amount differs from the previous one, and cleared by the next redraw. Without it,
   * a redraw for another reason, such as a new pot, would flash the glow again.
   */
  private _glowIsDue = false;

  override destructor(): void {
    // Runs before the base class is destroyed, because it may still raise "stop" and move the
    // thumb. The glows need their own loop, since interrupt doesn't touch their tweens.
    this.interrupt();
    for (const { glow } of this._fastBets) if (glow) gsap.killTweensOf(glow);
    super.destructor();
  }

  override configurate(): void {
    const { skin, theme, _track: track, _thumb: thumb } = this;
    const area = new ArcArea();
    // Reads the arc and the thumb's width at each call, so later changes of layout count. With a
    // radius of 100 and a thumb 40 wide, points between 76 and 124 from the centre are hit.
    area.near = (x, y) =>
      Math.abs(Math.hypot(x - this._arc.x, y - this._arc.y) - this._arc.radius) < thumb.width * 0.6;
    this.addChild(Object.assign(track, { theme, skin: `${skin}Bg`, hitArea: area }));
    this._fastBets = FAST_BUTTONS_OPTIONS.map(row => {
      const look = { style: `${this.style}Fast`, skin: skin + row.skin, format: `${skin}FastText` };
      const button = Object.assign(new Button(), {
        theme,
        ...look,
        labelFormat: row.label,
        action: row.action,
      });
      button.addEvent(SimpleCall.ACTION, this.eventListenerFastBet, this);
      this.addChild(button);
      if (!row.glow) return { button, glow: undefined };
      const glow = Object.assign(new Background(), {
        theme,
        skin: skin + row.glow,
        alpha: 0,
        clickable: false,
      });
      return { button, glow: this.addChild(glow) };
    });
    // Added after the buttons and glows, so that the thumb lies above them.
    this.addChild(Object.assign(thumb, { theme, name: 'thumb', skin: `${skin}Thumb` }));
    thumb.addEvent(MouseCall.DOWN, this.eventListenerThumbDown, this);
    track.addEvent(MouseCall.DOWN, this.eventListenerTrackDown, this);
    super.configurate();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const style = this._configurator!;
    const centre = style.point('centerPosition', PixelPoint.ZERO);
    // Only lengths go through conv; the angles are used as configured. The stops follow the new
    // arc with the next drawProperties.
    this._arc = {
      x: this.conv(centre.x),
      y: this.conv(centre.y),
      radius: this.conv(style.pixel('circleRadius')),
      minAngle: style.number('minAngle'),
      maxAngle: style.number('maxAngle'),
    };
  }

  // ---------------------------------------------------------------- amounts

  get minimum(): number {
    return this._amounts.minimum;
  }

  set minimum(value: number) {
    this.take('minimum', value);
  }

  get maximum(): number {
    return this._amounts.maximum;
  }

  set maximum(value: number) {
    this.take('maximum', value);
  }

  get totalPot(): number {
    return this._amounts.totalPot;
  }

  set totalPot(value: number) {
    this.take('totalPot', value);
  }

  get value(): number {
    return this._amounts.value;
  }

  set value(value: number) {
    // Has to compare before take overwrites the old amount.
    this._glowIsDue ||= value !== this.value;
    this.take('value', value);
  }

  /** Angle of the thumb. Doesn't change the amount. */
  get animationAngle(): number {
    return this._animationAngle;
  }

  set animationAngle(angle: number) {
    // Gsap animates this property during a jump, so each step of the tween moves the thumb through
    // this setter.
    this.place(this._thumb, (this._animationAngle = angle));
  }

  roundValue(amount: number): number {
    // With integerOnly, amounts above -1 lose their decimals. Other amounts keep two.
    return MathQV.round(amount, this.integerOnly && amount > -1 ? 0 : 2);
  }

  /**
   * Returns the amount of a quick bet. Minimum and maximum are not rounded, because the maximum may be the
   * player's whole stack.
   */
  getNewValue([kind, factor]: readonly string[]): number {
    // Returns -1 for an unknown kind. A share of the pot is rounded before the current bet is
    // added: with a pot of 17 and a bet of 2, "pot|0.5" gives 8.5 + 2 = 10.5. The kind "x" doesn't
    // add the bet.
    if (kind === 'min') return this.minimum;
    if (kind === 'max') return this.maximum;
    if (kind !== 'pot' && kind !== 'x') return -1;
    const share = this.roundValue((kind === 'pot' ? this.totalPot : this.maxBet) * Number(factor));
    return kind === 'pot' ? BigMath.sum(share, this.myBet) : share;
  }

  getValueByAngle(angle: number): number {
    const amount = amountAt(this._stops, angle);
    // The ends are returned unrounded, so that the exact minimum and maximum can be reached.
    // Between them, rounding could leave the range: with a minimum of 2.004, an amount of 2.0045
    // rounds to 2 and is raised to 2.004 again.
    if (amount <= this.minimum || amount >= this.maximum) return amount;
    return Math.min(Math.max(this.roundValue(amount), this.minimum), this.maximum);
  }

  getAngleByValue(amount: number): number {
    return angleOf(this._stops, amount);
  }

  /** Returns the angle for a click. Only the height counts. */
  getAngleByClick(_x: number, y: number): number {
    return angleAtHeight(this._arc, Math.min(Math.max(y, 0), this.height));
  }

  /**
   * Sets the amount of a selected quick bet before the thumb arrives. Ignores clicks on the arc, because the
   * player has not seen their amount.
   */
  arrive(): void {
    // Completing the tween runs its onComplete at once, which sets the amount and raises "change".
    // That also clears _jump, so a second call does nothing.
    if (this._jump?.named) this._jump.tween.progress(1);
  }

  /** Ends a drag, and cancels the amount to which the thumb is moving. */
  interrupt(): void {
    this.stopJump();
    this.endDrag();
  }

  // ---------------------------------------------------------------- input

  private eventListenerThumbDown(): void {
    // A second press during a drag must not subscribe again or raise another "start". Stopping the
    // jump drops its amount, so the drag begins from the current one.
    if (this._dragging) return;
    this.stopJump();
    this._dragging = true;
    this.callEvent(SimpleCall.START);
    // Listen to the whole stage, because the pointer easily leaves the thumb.
    this._drag.on(Resolution.stage, {
      [MouseCall.MOVE]: this.eventListenerMove,
      [MouseCall.UP]: this.endDrag,
      [MouseCall.LEAVE]: this.endDrag,
    });
  }

  private eventListenerMove(_type: string, _target: unknown, { windowX, windowY }: ClickData): void {
    const { x, y } = this.toLocal({ x: windowX, y: windowY });
    // Attraction to a stop comes first, then the correction for forbidden amounts. The thumb isn't
    // moved here: it follows with the redraw after the amount changes, so it shows the accepted
    // amount and not the pointer's position.
    const amount = this.allowedAt(attract(this._stops, this.getAngleByClick(x, y)), true);
    if (amount !== this.value) this.choose(amount);
  }

  private eventListenerTrackDown(_type: string, _target: unknown, { localX, localY }: ClickData): void {
    // The local coordinates belong to the track, which drawLayout gives the same size as the rail,
    // so they can be used as the rail's own.
    const amount = this.allowedAt(this.getAngleByClick(localX, localY), false);
    if (!this._dragging && amount !== this.value) this.jumpTo(amount);
  }

  private eventListenerFastBet(_type: string, _target: unknown, { action }: ActionData): void {
    const amount = this.getNewValue(action.split('|'));
    // Selecting the amount that is already set cancels a running jump. Otherwise the amount
    // selected earlier would still arrive.
    if (amount === this.value) return this.stopJump();
    // Hides the old glow as the thumb leaves. The new one appears with the redraw after the amount
    // is set.
    this.flash(undefined);
    this.jumpTo(amount, true);
  }

  private endDrag(): void {
    // Serves as listener and as a direct call from interrupt, so it must do nothing without a
    // drag. The flag is cleared before "stop" is raised, so a listener that calls interrupt
    // doesn't end the drag twice.
    if (!this._dragging) return;
    this._dragging = false;
    this._drag.clear();
    this.callEvent(SimpleCall.STOP);
  }

  private allowedAt(angle: number, nearest: boolean): number {
    const { value, minimum, maximum, forbidden } = this;
    return SliderUtils.correctValue(this.getValueByAngle(angle), value, minimum, maximum, forbidden, nearest);
  }

  private choose(amount: number): void {
    this.value = amount;
    this.callEvent(SimpleCall.CHANGE);
  }

  private jumpTo(amount: number, named = false): void {
    // Read before stopJump, which clears _jump. If a jump is under way, the next one starts from
    // the angle where that one would have ended.
    const from = this._jump?.target ?? this.getAngleByValue(this.value);
    const target = this.getAngleByValue(amount);
    this.stopJump();
    this.animationAngle = from;
    const onComplete = () => {
      // Cleared before "change" is raised, so that a listener calling arrive or interrupt finds no
      // jump to finish or cancel.
      this._jump = undefined;
      this.choose(amount);
    };
    const tween = gsap.to(this, { animationAngle: target, duration: JUMP_TIME, ease: 'none', onComplete });
    this._jump = { tween, target, named };
  }

  private stopJump(): void {
    if (!this._jump) return;
    // A killed tween doesn't call onComplete, so its amount is never set. The thumb then returns
    // to the angle of the current amount.
    this._jump.tween.kill();
    this._jump = undefined;
    this.animationAngle = this.getAngleByValue(this.value);
  }

  // ---------------------------------------------------------------- drawing

  override drawLayout(): void {
    if (!this._configurator) return;
    this._track.setSize(this.width, this.height);
    this._thumb?.setSize(...this.sizeOf('thumbSize'));
    for (const { button, glow } of this._fastBets) {
      button.setSize(...this.sizeOf('fastbetSize'));
      glow?.setSize(...this.sizeOf('glowSize'));
    }
    // Comes last, because place centres each element by the size set above.
    this.drawProperties();
  }

  override drawProperties(): void {
    const { minimum, maximum, value, _fastBets: all } = this;
    // There are no quick bets before configurate, and so no stops to build.
    if (!all.length) return;
    const amountOf = ({ button }: FastBet) => this.getNewValue(button.action.split('|'));
    const fits = (amount: number) =>
      amount > minimum && amount < maximum && !SliderUtils.getForbiddenInterval(this.forbidden, amount);
    // Minimum and maximum always stay. The others must lie strictly between them and outside
    // forbidden intervals, so a half pot of 6 is left out if the minimum is 6 too.
    this._shown = all.filter((bet, index) => !index || index === all.length - 1 || fits(amountOf(bet)));
    if (this._shown.length === all.length) this._shown.splice(TWO_THIRDS, 1);
    this._stops = spreadStops(this._shown.map(amountOf), this._arc);

    for (const bet of all) {
      // A bet that isn't shown has the index -1, which yields no stop, and its button is hidden.
      const stop = this._stops[this._shown.indexOf(bet)];
      bet.button.visible = !!stop;
      if (!stop) continue;
      this.place(bet.button, stop.angle);
      if (bet.glow) this.place(bet.glow, stop.angle);
    }
    if (this._glowIsDue) this.flash(this._shown.find(bet => bet.glow && amountOf(bet) === value)?.glow);
    this._glowIsDue = false;
    // Needs the stops built above. The same amount can have a different angle after the pot or a
    // limit has changed.
    this.animationAngle = this.getAngleByValue(value);
  }

  /** Shows a glow for a moment, and hides the previous one. */
  private flash(glow: Background | undefined): void {
    const before = this._flashing;
    if (glow === before) return;
    // Overwriting also stops the old glow's keyframes together with their onComplete, which would
    // otherwise clear _flashing while it already refers to the next glow.
    if (before) gsap.to(before, { alpha: 0, duration: 0.1, ease: 'power2.inOut', overwrite: true });
    this._flashing = glow;
    if (!glow) return;
    const keyframes = [
      { alpha: 1, duration: 0.3, ease: 'power4.inOut' },
      { alpha: 0, duration: 0.4, ease: 'sine.in' },
    ];
    gsap.to(glow, { keyframes, overwrite: true, onComplete: () => void (this._flashing = undefined) });
  }

  private place(element: QVComponent, angle: number): void {
    const { x, y, radius } = this._arc;
    const turn = MathQV.rad(angle);
    // Moves the element's centre onto the arc. With the centre at 200, 200 and a radius of 100,
    // the angle 180 is the point 100, 200, and an element of 30 by 30 is set to 85, 185.
    element.setPosition(
      x + radius * Math.cos(turn) - element.width / 2,
      y + radius * Math.sin(turn) - element.height / 2,
    );
  }

  private take(name: keyof CircleSliderRail['_amounts'], amount: number): void {
    // An unchanged amount causes no redraw, so callers may assign the same values repeatedly.
    if (amount === this._amounts[name]) return;
    this._amounts[name] = amount;
    this.invalidateProperties();
  }
}

Interfaces.mark(CircleSliderRail, 'ISkinned');
