/*
 * Moves a masked content along two directions and keeps scroll bars, mask and content in step.
 * Input from the wheel or a bar becomes an animation of `vPosition` or `hPosition`, whose setters
 * limit the value, move the content, update the thumb and inform the controller. A layout first
 * divides the area between bars and mask, then compares the content with the mask. If that shows
 * or hides a bar, the layout runs again with the new space. The mask is created in `configurate`,
 * and until then neither layout nor movement has an effect.
 */
import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Padding } from '../../core/geometry/Padding';
import { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { Rectangle } from '../../core/geometry/Rectangle';
import { QVLog } from '../../core/log/QVLog';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ClickData } from '../../display/objects/ClickData';
import { HitArea } from '../../display/objects/HitArea';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { MouseCall } from '../../display/objects/MouseCall';
import type { RootContainer } from '../../display/objects/RootContainer';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { IScrollController, IScroller } from '../contracts/scrollMarkers';
import { across, HORIZONTAL, VERTICAL, wholeOffset, type Axis } from './scrollAxes';
import { ScrollBar, ScrollBarCall } from './ScrollBar';

const STEP_SECONDS = 0.12;
const WHEEL_SECONDS = 0.2;
/**
 * Default for the shortest thumb, and in horizontal bars also for the longest. Without configured
 * limits, a horizontal thumb therefore has a fixed size.
 */
const THUMB_SIZE = '20';
/**
 * Limits repeated layouts. A scroll bar may change the content in such a way that the bar disappears and
 * appears again.
 */
const DEEPEST_LAYOUT = 8;

/** For each step event of a scroll bar: the direction, and true if the step is a whole page. */
const STEPS: Record<string, readonly [sign: number, page: boolean]> = {
  [ScrollBarCall.SCROLL_PREV]: [1, false],
  [ScrollBarCall.SCROLL_NEXT]: [-1, false],
  [ScrollBarCall.SCROLL_PREV_FULL]: [1, true],
  [ScrollBarCall.SCROLL_NEXT_FULL]: [-1, true],
};

/** Scroll state for one direction. */
class Lane {
  /**
   * Undefined if the skin is empty or the configuration has no node for this direction.
   */
  bar: ScrollBar | undefined;
  /**
   * Kept unconverted, because `drawFrame` converts it again for each layout. If undefined, the bar
   * keeps its own thickness.
   */
  thickness: Pixel | undefined;
  scrollable = false;
  step = 18;
  /** The end position of the running animation. Further steps are added to it. */
  end = 0;

  constructor(readonly axis: Axis) {}

  /** The space that the bar takes next to the content. */
  get room(): number {
    const { bar } = this;
    return bar && (bar.visible || !bar.autoHide) ? bar[across(this.axis).length] : 0;
  }
}

/** Scroller of desktop clients, with scroll bars and mouse wheel. It doesn't own its content. */
export class Scroller extends ComplexQVComponent implements IScroller {
  static readonly EVENT_SCROLL_BAR_CHANGED = 'scrollBarChanged';

  controller: IScrollController | null = null;

  private readonly _v = new Lane(VERTICAL);
  private readonly _h = new Lane(HORIZONTAL);
  private readonly _lanes = [this._v, this._h];
  /**
   * The space for the bars on each side. Its top and left values are also the largest allowed
   * positions.
   */
  private readonly _room = new Padding();
  private _content: RootContainer | null = null;
  private _maskEntity: MaskSkin | undefined;
  private _cap: Background | undefined;
  private _background: Background | undefined;
  private _skin = 'scroll';
  private _bgSkin = '';
  /**
   * Stored separately from the content, unlike the horizontal position, which is read from `x` of
   * the content.
   */
  private _vPosition = 0;
  private _layoutDepth = 0;

  override get lockChildren(): boolean {
    return false;
  }

  override destructor(): void {
    if (this.destroyed) return;
    // Running animations have the scroller as their target and would go on setting positions after
    // its destruction.
    gsap.killTweensOf(this);
    // The content is only detached, not destroyed, because it belongs to somebody else.
    this.releaseContent();
    this.controller = null;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._maskEntity = new MaskSkin(this._configurator!.string('maskConfig', 'rect'));
    if (this._content) this._content.mask = this._maskEntity;
    else QVLog.warn('Warning: no content were provided to scroller before adding to stage!', this);
    this.addChild(this._maskEntity);
    this.configurateSkin();
  }

  get content(): RootContainer | null {
    return this._content;
  }

  set content(value: RootContainer | null) {
    // Content that is set here only updates the thumbs when its size changes. Content from
    // `addElement` triggers a whole layout instead.
    if (value !== this._content) this.takeContent(value, this.eventListenerContentResize);
  }

  /** Sets the element as content, and as controller if it is one. */
  override addElement(element: Container): void {
    this.controller = Interfaces.cast(element, 'IScrollController');
    this.takeContent(element as RootContainer, this.drawLayout);
  }

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    if (value === this._skin) return;
    this._skin = value;
    this.configurateSkin();
  }

  override get style(): string {
    return super.style;
  }

  override set style(value: string) {
    super.style = value;
    // The bars copy the style when they are created, so a new style needs new bars.
    this.configurateSkin();
  }

  get bgSkin(): string {
    return this._bgSkin;
  }

  set bgSkin(value: string) {
    if (!value || value === this._bgSkin) return;
    this._bgSkin = value;
    // The background has to be below the content. `takeContent` relies on this and inserts the
    // content at index 1 if there is a background.
    this._background ??= this.addChildAt(new Background(), 0);
    this._background.skin = value;
    this.invalidateSize();
  }

  get vStep(): number {
    return this._v.step;
  }

  set vStep(value: number) {
    this._v.step = value;
  }

  get hStep(): number {
    return this._h.step;
  }

  set hStep(value: number) {
    this._h.step = value;
  }

  get vScrollable(): boolean {
    return this._v.scrollable;
  }

  /**
   * Assignments are ignored. The value follows from the sizes in `updateResizeParams`.
   */
  set vScrollable(_value: boolean) {}

  get hScrollable(): boolean {
    return this._h.scrollable;
  }

  set hScrollable(_value: boolean) {}

  get scrollBarPadding(): Padding | null {
    return this._maskEntity ? this._room : null;
  }

  get vision(): Rectangle | null {
    const { _maskEntity: mask, _content: content } = this;
    // The visible area in the coordinates of the content. With the mask at y 0 and the content at
    // y -120, the area starts at 120.
    return mask && content
      ? new Rectangle(mask.x - content.x, mask.y - content.y, mask.width, mask.height)
      : null;
  }

  // Positions range from the minimum (end of the content) to the maximum.

  get contentSignificantHeight(): number {
    return this._content?.height ?? 0;
  }

  get contentYMin(): number {
    return this.minimum(VERTICAL);
  }

  get contentYMax(): number {
    return this._room.top;
  }

  get contentXMin(): number {
    return this.minimum(HORIZONTAL);
  }

  get contentXMax(): number {
    return this._room.left;
  }

  get vPosition(): number {
    return this._vPosition;
  }

  set vPosition(value: number) {
    // The maximum is applied last. Content of 40 in a mask of 100 has a minimum of 60 and a
    // maximum of 0, so short content stays at the top.
    const allowed = Math.min(Math.max(value, this.contentYMin), this.contentYMax);
    // A value exactly on a limit doesn't count as out of range here. The horizontal setter does
    // count it.
    this.moveTo(this._v, allowed, allowed !== value);
  }

  get hPosition(): number {
    return this._content?.x ?? 0;
  }

  set hPosition(value: number) {
    const { contentXMin: min, contentXMax: max } = this;
    this.moveTo(this._h, Math.min(Math.max(value, min), max), value <= min || value >= max);
  }

  reset(): void {
    this.vPosition = this.contentYMax;
    this.hPosition = this.contentXMax;
  }

  updateScrolling(): void {
    const { vision } = this;
    if (vision) this.controller?.updateScrolling(vision);
  }

  updateEndPosition(vertical = true, horizontal = true): void {
    // Later steps are added to `end`. Without this update they would start from an old target and
    // the content would jump.
    if (vertical) this._v.end = this.vPosition;
    if (horizontal) this._h.end = this.hPosition;
  }

  interruptScrolling(): void {
    this.updateEndPosition();
    this.controller?.stopScrolling();
  }

  eventListenerWheel(_type: string, _target: unknown, data: ClickData): void {
    // The vertical direction comes first, so the wheel scrolls sideways only if there is nothing
    // to scroll vertically.
    const lane = this._lanes.find(({ bar, scrollable }) => bar && scrollable);
    if (!lane || !this._content) return;
    // Not reached if this scroller can't move, so that an outer scroller can still get the event.
    data.stopPropagation();
    // The content takes no clicks while it glides, and the hit area lets the scroller itself
    // receive the pointer in the meantime. `scrollingComplete` reverts both.
    this._content.clickable = false;
    this.hitArea = new HitArea(0, 0, this.width, this.height);
    // With a step of 18, a scale of 1 and a delta of -3, the distance is -54, which moves the
    // content up.
    const distance = lane.step * this.stepScale * (data.delta ?? 0);
    this.glide(lane, distance, WHEEL_SECONDS, 'sine.out', () => this.scrollingComplete());
  }

  eventListenerScrollbarActivity(type: string, bar: ScrollBar): void {
    const lane = bar.vertical ? this._v : this._h;
    const { position, start, length } = lane.axis;
    const step = STEPS[type];
    if (step) {
      const [sign, page] = step;
      const steps = this._configurator!.number('scrollStepsNum', 1);
      // A page is the visible length. Other steps use the configured number of steps, 1 by
      // default, so a step of 18 at scale 1 moves by 18.
      const distance = page ? this._maskEntity![length] : lane.step * this.stepScale * steps;
      this.glide(lane, sign * distance, STEP_SECONDS * (page ? 2 : 1), 'none', () => this.stepComplete(bar));
    } else if (type === ScrollBarCall.SCROLLING) {
      const max = this._room[start];
      // With a maximum of 0 and a minimum of -200, a fraction of 0.5 gives -100. The fraction can
      // be above 1 after the track has become shorter, hence the limit. Setting the position moves
      // the thumb in return, but that raises no event, so there is no loop.
      this[position] = max - Math.min(bar.thumbPositionInPercents, 1) * (max - this.minimum(lane.axis));
      lane.end = this[position];
    } else if (type === ScrollBarCall.START_SCROLLING) this.controller?.startScrolling();
    else this.interruptScrolling();
  }

  override drawLayout(): void {
    if (!this._maskEntity || (!this.width && !this.height)) return;
    if (this._layoutDepth >= DEEPEST_LAYOUT) return QVLog.info('ERROR! Scroller stack overflow.', this);
    this._layoutDepth++;
    try {
      // The mask needs its size first, because the next two steps measure the content against it.
      this.drawFrame(this._maskEntity);
      for (const lane of this._lanes) if (!lane.bar) this.fitContent(lane.axis);
      if (this.updateResizeParams()) this.barsChanged();
    } finally {
      // Has to run even if a step throws. Otherwise the depth would stay raised, and after some
      // failures no layout would run at all.
      this._layoutDepth--;
    }
  }

  /** Divides the area between the scroll bars and the visible part of the content. */
  private drawFrame(mask: MaskSkin): void {
    const { _room: room, _v: v, _h: h } = this;
    for (const lane of this._lanes) {
      const { at, length, start, end } = across(lane.axis);
      if (lane.bar && lane.thickness) lane.bar[length] = this.conv(lane.thickness);
      // With a width of 300 and a visible vertical bar of 12 at the right edge, the left room is
      // 0, the right room 12, the mask 288 wide and the bar at x 288. At the left edge the mask
      // starts at 12 and the bar at 0.
      room[start] = lane.bar?.planeAlign ? 0 : lane.room;
      room[end] = lane.room - room[start];
      mask[at] = room[start];
      mask[length] = this[length] - lane.room;
      if (lane.bar) lane.bar[at] = lane.bar.planeAlign ? this[length] - lane.bar[length] : 0;
    }
    // Needs its own loop, because the length of one bar depends on the space that the other bar
    // takes from the mask.
    for (const { bar, axis } of this._lanes) {
      if (!bar) continue;
      bar[axis.at] = mask[axis.at];
      bar[axis.length] = mask[axis.length];
    }
    if (this._cap && v.bar && h.bar) {
      // The cap covers the corner where both bars meet, so it is hidden as soon as one of them
      // takes no space.
      this._cap.visible = v.room > 0 && h.room > 0;
      this._cap.setSize(v.room, h.room);
      this._cap.setPosition(v.bar.x, h.bar.y);
    }
    this.layoutIt(this._background, mask.width, mask.height);
    this.moveIt(this._background, mask.x, mask.y);
  }

  /** Sets the length of the content to the visible length in a direction without a scroll bar. */
  private fitContent(axis: Axis): void {
    const { _content: content, _maskEntity: mask } = this;
    if (!content || !mask) return;
    const length = (content[axis.length] = mask[axis.length]);
    if (!Interfaces.check(content, 'IAutoSize') || !content.isAutoSize) return;
    // Content that sizes itself gets the same minimum and maximum, which leaves it no other length
    // in this direction.
    if (axis === VERTICAL) content.minHeight = content.maxHeight = length;
    else content.minWidth = content.maxWidth = length;
  }

  /**
   * Updates the thumbs for the size of the content. Returns true if a scroll bar has appeared or disappeared.
   */
  private updateResizeParams(): boolean {
    const mask = this._maskEntity;
    if (!mask || !this._content) return false;
    let changed = false;
    for (const lane of this._lanes) {
      const { bar, axis } = lane;
      if (!bar) continue;
      // A mask of 100 over content of 300 gives a share of about 0.33, so the content scrolls.
      // Empty content gives Infinity, which counts as fitting.
      const share = mask[axis.length] / this.contentLength(axis);
      lane.scrollable = share < 1;
      // The bar should be visible if it doesn't hide itself or if there is something to scroll.
      // The condition is true when the current state differs from that.
      if (bar.visible !== (!bar.autoHide || lane.scrollable)) {
        changed = true;
        bar.visible = !bar.visible;
        if (axis === VERTICAL) this._vPosition = this.contentYMax;
      }
      bar.visibleThumb = lane.scrollable || bar.autoHide || !bar.autoHideThumb;
      // With a bar of 200, a reserved length of 20, a scale of 1 and a share of 0.5, the thumb
      // gets 90. A bar that is too short for its buttons gives no positive length and keeps its
      // old thumb.
      const length = (bar[axis.length] - bar.reserved * this.stepScale) * Math.min(share, 1);
      if (length > 0) bar.setThumbSize(axis === VERTICAL ? Math.ceil(length) : length);
      bar.enabled = lane.scrollable;
    }
    return changed;
  }

  private barsChanged(): void {
    this.callEvent(Scroller.EVENT_SCROLL_BAR_CHANGED);
    // The bar has changed the space for the content, so mask and thumbs need another pass.
    // `drawLayout` counts these nested calls and stops at its limit.
    this.drawLayout();
  }

  private eventListenerContentResize(): void {
    if (this.updateResizeParams()) this.barsChanged();
    else if (!this._layoutDepth) this.fixThumb();
  }

  /** Moves a thumb back into its range after the content has become smaller. */
  private fixThumb(): void {
    for (const lane of this._lanes) {
      if (!lane.bar || lane.bar.thumbPositionInPercents <= 1) continue;
      this[lane.axis.position] = this.minimum(lane.axis);
      lane.end = this[lane.axis.position];
    }
  }

  private configurateSkin(): void {
    if (!this._maskEntity || this.destroyed) return;
    // Bars are replaced as a whole instead of changed, so the old ones have to be destroyed and
    // removed first.
    for (const part of [this._v.bar, this._h.bar, this._cap]) {
      part?.destructor();
      part?.removeFromParent();
    }
    for (const lane of this._lanes) {
      const config = this._skin ? this._configurator!.node(`${lane.axis.letter}Scrollbar`) : undefined;
      lane.bar = config && this.addChild(this.createBar(lane, config));
    }
    const bars = this._lanes.filter(lane => lane.bar).length;
    // Without bars nothing can scroll here, so the wheel isn't listened to.
    this[bars ? 'addEvent' : 'removeEvent'](MouseCall.WHEEL, this.eventListenerWheel, this);
    this._cap =
      bars === 2
        ? this.addChild(Object.assign(new Background(), { skin: `${this._skin}CapSkin` }))
        : undefined;
    this.drawLayout();
  }

  private createBar(lane: Lane, config: INode): ScrollBar {
    const { axis } = lane;
    const text = (path: string) => XPath.string(config, path);
    const bar = new ScrollBar();
    for (const type of Object.values(ScrollBarCall))
      bar.addEvent(type, this.eventListenerScrollbarActivity, this);
    bar.style = this.style;
    bar.skin = `${this._skin}_${axis.letter}`;
    ObjectUtils.applyAttributesToTarget(config, bar, [
      'width',
      'height',
      'maxThumbSize',
      'thumbSpecialHitArea',
    ]);
    bar.vertical = axis === VERTICAL;
    bar.stepperSize = new Pixel(text('@stepperSize'));
    bar.minThumbSize = new Pixel(text('@minThumbSize') || THUMB_SIZE);
    if (!bar.vertical) {
      // With neither limit configured, minimum and maximum are both 20. Vertical bars have no such
      // default for the maximum, so their thumb can grow with the share.
      bar.maxThumbSize = new Pixel(text('@maxThumbSize') || THUMB_SIZE);
      bar.thumbSpecialHitArea = text('@thumbSpecialHitArea');
    }
    // The order has to match the parameters of `PixelPadding`.
    const insets = ['top', 'left', 'right', 'bottom', 'gap'].map(side => text(`padding/@${side}`));
    bar.internalPadding = new PixelPadding(...insets);
    // Starts hidden. The first comparison with the content shows the bar if needed and reports the
    // change, which triggers the layout with its space.
    bar.visible = false;
    const thickness = text(`@${across(axis).length}`);
    lane.thickness = thickness ? new Pixel(thickness) : undefined;
    return bar;
  }

  private takeContent(content: RootContainer | null, onResize: () => void): void {
    this.releaseContent();
    this._content = content;
    if (!content) return;
    content.addEvent(SimpleCall.RESIZE, onResize, this);
    // Without a mask yet, `configurate` sets it later.
    if (this._maskEntity) content.mask = this._maskEntity;
    this.addChildAt(content, this._background ? 1 : 0);
  }

  private releaseContent(): void {
    const content = this._content;
    if (!content) return;
    this._content = null;
    // Either listener may have been added, depending on how the content was set, so both are
    // removed.
    content.removeEvent(SimpleCall.RESIZE, this.drawLayout, this);
    content.removeEvent(SimpleCall.RESIZE, this.eventListenerContentResize, this);
    content.mask = null;
    content.removeFromParent();
  }

  private get stepScale(): number {
    return this._configurator?.boolean('scalable') ? Resolution.constrainScale : 1;
  }

  private contentLength(axis: Axis): number {
    return axis === VERTICAL ? this.contentSignificantHeight : (this._content?.width ?? 0);
  }

  private minimum(axis: Axis): number {
    const mask = this._maskEntity;
    // With a mask from 0 to 100 and content of 300, the minimum is -200: there the end of the
    // content meets the end of the mask.
    return mask ? mask[axis.at] + mask[axis.length] - this.contentLength(axis) : 0;
  }

  private moveTo(lane: Lane, value: number, atBound: boolean): void {
    const content = this._content;
    if (!content || !this._maskEntity) return;
    if (atBound) {
      // At a limit the animation ends early. A killed animation doesn't call its completion
      // handler, so the cleanup runs directly, and `end` is set to the limit so that further steps
      // don't add up beyond it.
      lane.end = value;
      gsap.killTweensOf(this);
      this.scrollingComplete();
    }
    const { axis, bar } = lane;
    const offset = (content[axis.at] = wholeOffset(value));
    if (axis === VERTICAL) this._vPosition = offset;
    const min = this.minimum(axis);
    // With a maximum of 0 and a minimum of -200, an offset of -50 gives 1 - 150 / 200 = 0.25. If
    // both limits are equal, the result is NaN, which the bar treats as 0.
    if (bar) bar.thumbPositionInPercents = 1 - (offset - min) / (this._room[axis.start] - min);
    this.updateScrolling();
  }

  private glide(lane: Lane, distance: number, duration: number, ease: string, onComplete: () => void): void {
    gsap.killTweensOf(this);
    // Steps add up even if the previous one is still running: two quick steps of -54 from 0 lead
    // to -108. The animation then sets the position property, so each frame passes through its
    // limits.
    lane.end += distance;
    this.controller?.startScrolling();
    gsap.to(this, { [lane.axis.position]: lane.end, duration, ease, onComplete });
  }

  /** Repeats the step while the button is pressed. Otherwise enables clicks on the content again. */
  private stepComplete(bar: ScrollBar): void {
    if (!bar.checkPressedElement()) this.callEvent(ScrollBarCall.STOP_SCROLLING);
    // A repeated step has already started a new animation at this point, so the cleanup has to
    // wait. The progress is checked because the animation that has just finished may still be
    // listed.
    if (!gsap.getTweensOf(this).some(tween => tween.progress() < 1)) this.scrollingComplete();
  }

  private scrollingComplete(): void {
    this.hitArea = null;
    // The check avoids a second stop event if the movement has already been interrupted.
    if (this.controller?.isScrollingNow()) this.controller.stopScrolling();
    if (this._content) this._content.clickable = true;
  }
}

Interfaces.mark(Scroller, 'IScroller', 'ISkinned');
