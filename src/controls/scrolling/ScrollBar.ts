/*
 * Turns presses on a track, a thumb and two step buttons into events, and shows the scroll
 * position as the place of the thumb. A press is remembered until its release, so that the
 * scroller can ask for the same action again after a step. During a drag the thumb follows the
 * pointer through listeners on the stage, and each move raises an event, after which the scroller
 * reads the position as a fraction. In the other direction, the scroller sets the length of the
 * thumb and the fraction. Until `configurate` has run, layout does nothing and the fraction reads
 * as 0.
 */
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { Pixel } from '../../core/geometry/Pixel';
import { ButtonState } from '../../display/objects/ButtonState';
import type { ClickData } from '../../display/objects/ClickData';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { TButton } from '../buttons/TButton';
import { across, HORIZONTAL, VERTICAL, type Axis } from './scrollAxes';

/** Events of a scroll bar for its scroller. */
export const ScrollBarCall = {
  START_SCROLLING: 'start_scrolling',
  STOP_SCROLLING: 'stop_scrolling',
  SCROLLING: 'scrolling',
  SCROLL_PREV: 'scroll_prev',
  SCROLL_NEXT: 'scroll_next',
  SCROLL_PREV_FULL: 'scroll_prev_full',
  SCROLL_NEXT_FULL: 'scroll_next_full',
} as const;

const RELEASES = [MouseCall.UP, MouseCall.OUT, MouseCall.LEAVE];

/**
 * Scroll bar with a track, a thumb and two buttons. Only reports the input of the player. The scroller moves
 * the content.
 */
export class ScrollBar extends ComplexQVComponent {
  vertical = true;
  /** If true, the bar is hidden while there is nothing to scroll. */
  autoHide = true;
  /** If true, the thumb is hidden while there is nothing to scroll. */
  autoHideThumb = true;
  /** True for the right or bottom edge, false for the opposite edge. */
  planeAlign = true;
  internalPadding = PixelPadding.ZERO;
  stepperSize = new Pixel();
  minThumbSize = new Pixel('10');
  /**
   * With null, the thumb may fill the whole length between the step buttons.
   */
  maxThumbSize: Pixel | null = null;
  /**
   * Used by horizontal bars only, see `drawThumbLayout`.
   */
  thumbSpecialHitArea = '';

  private readonly _bg = new Background();
  private readonly _stepBack = new TButton();
  private readonly _stepForward = new TButton();
  private readonly _thumb = new TButton();
  /**
   * The keys become the suffixes of the skins, and their order is the order in which the buttons
   * are added.
   */
  private readonly _buttons = { back: this._stepBack, forward: this._stepForward, thumb: this._thumb };
  private _skinBase = '';
  private _enabled = true;
  /**
   * The rounded length that was asked for, before the limits apply. While it is 0, the thumb gets
   * no layout.
   */
  private _thumbSize = 0;
  /** The range for the centre of the thumb. */
  private _coordMin = 0;
  private _coordMax = 0;
  /** The distance from the start of the thumb to the pointer that drags it. */
  private _drag: number | undefined;
  /**
   * Stays set from the press to the release, which lets `checkPressedElement` repeat a step.
   */
  private _pressedElement: Background | TButton | undefined;

  override destructor(): void {
    if (this.destroyed) return;
    // The listeners of a drag are on the stage, not on the bar. If they stayed there, the next
    // move would still call the destroyed bar.
    if (this._drag !== undefined) this.watchDrag('removeEvent');
    this.eventListenerRelease();
    for (const part of this.parts) part.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._thumb.style = `${this.style}_thumb`;
    this.configurateSkins();
    for (const part of this.parts) this.addChild(part);
    this.addEvent(MouseCall.DOWN, this.eventListenerMouseDown, this);
    const cross = across(this.axis);
    // The layout methods change the size of the thumb but not its place, so both coordinates get
    // their start values here.
    this._thumb[cross.at] = this.conv(this.internalPadding[cross.start]);
    this._thumb[this.axis.at] = this.travelStart;
    this.drawLayout();
  }

  get skin(): string {
    return this._skinBase;
  }

  set skin(value: string) {
    this._skinBase = value;
    if (this._configured) this.configurateSkins();
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    this._enabled = this.clickable = value;
    for (const button of Object.values(this._buttons)) button.enabled = value;
  }

  get visibleThumb(): boolean {
    return this._thumb.visible;
  }

  set visibleThumb(value: boolean) {
    this._thumb.visible = value;
  }

  /** The length that paddings, buttons and gaps take from the bar. */
  get reserved(): number {
    const { start, end } = this.axis;
    // If `conv` leaves the numbers unchanged, paddings of 2, step buttons of 10 and a gap of 1
    // reserve 2 + 2 + 2 * (10 + 1) = 26.
    return (
      this.conv(this.internalPadding[start]) + this.conv(this.internalPadding[end]) + 2 * this.stepperRoom
    );
  }

  setThumbSize(length: number): void {
    // Without this check, a repeated layout with the same length would raise another event and
    // move the content again.
    if (Math.round(length) === this._thumbSize) return;
    this._thumbSize = Math.round(length);
    this.drawThumbLayout();
    // The thumb keeps its place while its range changes, so the fraction may differ now. The event
    // makes the scroller move the content to match.
    this.callEvent(ScrollBarCall.SCROLLING);
  }

  /** 0 at the start of the track and 1 at its end. Above 1 if the track has become shorter. */
  get thumbPositionInPercents(): number {
    if (!this._configured) return 0;
    // In a bar of 200 without paddings and buttons, the centre of a thumb of 40 ranges from 20 to
    // 180. With the thumb at 80 the fraction is 80 / 160 = 0.5. If the range is empty, 0 / 0 gives
    // NaN, which fails the next comparison and becomes 0.
    const fraction = (this._thumb[this.axis.at] - this.travelStart) / (this._coordMax - this._coordMin);
    return fraction > 0 ? fraction : 0;
  }

  set thumbPositionInPercents(value: number) {
    // Negative values and NaN put the thumb at the start. Values above 1 aren't limited here.
    this._thumb[this.axis.at] =
      this.travelStart + (this._coordMax - this._coordMin) * (value > 0 ? value : 0);
  }

  /** Runs the action of the pressed part, also repeatedly. Returns false if no part is pressed. */
  checkPressedElement(): boolean {
    const part = this._pressedElement;
    const { at, length } = this.axis;
    if (part === this._stepBack) this.callEvent(ScrollBarCall.SCROLL_PREV);
    else if (part === this._stepForward) this.callEvent(ScrollBarCall.SCROLL_NEXT);
    else if (part === this._thumb) {
      // If the pointer is at 95 and the thumb at 80, the distance is 15. It stays the same for the
      // whole drag, so the thumb doesn't jump under the pointer.
      this._drag = this.pointer[at] - part[at];
      this.watchDrag('addEvent');
      this.callEvent(ScrollBarCall.START_SCROLLING);
    } else if (part) {
      // The track pages towards the pointer. Once a repeated page has brought the thumb under the
      // pointer, neither event is raised and the paging ends.
      const fromThumb = this.pointer[at] - this._thumb[at];
      if (fromThumb < 0) this.callEvent(ScrollBarCall.SCROLL_PREV_FULL);
      else if (fromThumb > this._thumb[length]) this.callEvent(ScrollBarCall.SCROLL_NEXT_FULL);
    }
    return part !== undefined;
  }

  override drawLayout(): void {
    if (!this._configured) return;
    const { axis, _stepBack: back, _stepForward: forward } = this;
    const cross = across(axis);
    const insets = this.internalPadding.convert(this.conv, this).clone();
    const size = this.conv(this.stepperSize);
    this._bg.setSize(this.width, this.height);
    for (const stepper of [back, forward]) {
      stepper[axis.length] = size;
      stepper[cross.length] = this.innerThickness;
      stepper.setPosition(insets.left, insets.top);
      // A step button without a size in either direction is hidden, for example when no
      // `stepperSize` is configured and it converts to 0.
      stepper.visible = stepper.width > 0 && stepper.height > 0;
    }
    // Both buttons were put at the start. This moves the second one to the end: 200 - 2 - 10 = 188
    // for a bar of 200, an inset of 2 and a button of 10.
    forward[axis.at] = Math.floor(this[axis.length] - insets[axis.end] - size);
    this.drawThumbLayout();
  }

  private drawThumbLayout(): void {
    if (!this._thumbSize || !this._configured) return;
    const { axis, stepperRoom } = this;
    const longest = this.maxThumbSize ? this.conv(this.maxThumbSize) : this[axis.length] - 2 * stepperRoom;
    // The minimum is applied last, so it wins if it is larger than the maximum. With a minimum of
    // 10, a requested length of 5 becomes 10.
    const length = Math.round(Math.max(Math.min(this._thumbSize, longest), this.conv(this.minThumbSize)));
    this._thumb[axis.length] = length;
    this._thumb[across(axis).length] = Math.round(this.innerThickness);
    if (!this.vertical && this.thumbSpecialHitArea) this._thumb.specialHitArea = this.thumbSpecialHitArea;
    const travelEnd = this[axis.length] - this.conv(this.internalPadding[axis.end]) - stepperRoom;
    // Rounding outwards keeps both ends reachable. For a thumb of 25 in a bar of 200 without
    // insets, the range of 12.5 to 187.5 becomes 12 to 188.
    this._coordMin = Math.floor(this.travelStart + length / 2);
    this._coordMax = Math.ceil(travelEnd - length / 2);
  }

  private get parts(): (Background | TButton)[] {
    return [this._bg, ...Object.values(this._buttons)];
  }

  private get axis(): Axis {
    return this.vertical ? VERTICAL : HORIZONTAL;
  }

  private get stepperRoom(): number {
    return this.conv(this.stepperSize) + this.conv(this.internalPadding.gap);
  }

  private get travelStart(): number {
    return this.conv(this.internalPadding[this.axis.start]) + this.stepperRoom;
  }

  private get innerThickness(): number {
    const { length, start, end } = across(this.axis);
    return this[length] - this.conv(this.internalPadding[start]) - this.conv(this.internalPadding[end]);
  }

  /** In the coordinates of the bar. */
  private get pointer(): { x: number; y: number } {
    const { stage } = Resolution;
    return this.toLocal({ x: stage.getMouseX(), y: stage.getMouseY() });
  }

  private configurateSkins(): void {
    this._bg.skin = `${this._skinBase}_bg`;
    for (const [name, button] of Object.entries(this._buttons)) {
      button.skin = `${this._skinBase}_${name}`;
      if (this.hasSource(`${button.skin}Icon`)) button.icon = `${button.skin}Icon`;
    }
  }

  private watchDrag(operation: 'addEvent' | 'removeEvent'): void {
    const { stage } = Resolution;
    // Listening on the stage keeps the drag going when the pointer leaves the bar. Adding and
    // removing share this method, so that both use the same set of listeners.
    stage[operation](MouseCall.MOVE, this.eventListenerThumbMove, this);
    stage[operation](MouseCall.UP, this.eventListenerStopDrag, this);
    stage[operation](MouseCall.LEAVE, this.eventListenerStopDrag, this);
    this[operation](MouseCall.OUT, this.setDownState, this);
  }

  private eventListenerMouseDown(_type: string, _target: unknown, { currentTarget }: ClickData): void {
    // Has to run before the pressed part is replaced, because the release listeners are removed
    // from the part that is stored at that moment.
    this.eventListenerRelease();
    this._pressedElement = this.parts.find(part => DisplayUtils.objectContained(currentTarget, part));
    for (const type of RELEASES) this._pressedElement?.addEvent(type, this.eventListenerRelease, this);
    this.checkPressedElement();
  }

  private eventListenerRelease(): void {
    for (const type of RELEASES) this._pressedElement?.removeEvent(type, this.eventListenerRelease, this);
    this._pressedElement = undefined;
  }

  private eventListenerThumbMove(): void {
    const { at, length } = this.axis;
    const half = this._thumb[length] / 2;
    // With a grab distance of 15 and a thumb of 40, a pointer at 125 gives a centre of 125 - 15 +
    // 20 = 130. The limits apply to the centre, then half the length is taken off again, which
    // puts the thumb at 110.
    const centre = this.pointer[at] - (this._drag ?? 0) + half;
    this._thumb[at] = Math.round(Math.min(Math.max(centre, this._coordMin), this._coordMax) - half);
    this.callEvent(ScrollBarCall.SCROLLING);
  }

  private eventListenerStopDrag(_type: string, _target: unknown, { currentTarget }: ClickData): void {
    this._drag = undefined;
    const over = DisplayUtils.objectContained(currentTarget, this._thumb);
    this._thumb.state = over ? ButtonState.OVER : ButtonState.UP;
    this.watchDrag('removeEvent');
    this.callEvent(ScrollBarCall.STOP_SCROLLING);
  }

  /** A dragged thumb looks pressed even if the pointer is outside the bar. */
  private setDownState(): void {
    this._thumb.state = ButtonState.DOWN;
  }
}
