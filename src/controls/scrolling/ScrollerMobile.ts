import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Padding } from '../../core/geometry/Padding';
import { Pixel } from '../../core/geometry/Pixel';
import { Point } from '../../core/geometry/Point';
import { Rectangle } from '../../core/geometry/Rectangle';
import { Delay } from '../../core/time/Delay';
import type { ClickData } from '../../display/objects/ClickData';
import { HitArea } from '../../display/objects/HitArea';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { MouseCall } from '../../display/objects/MouseCall';
import type { RootContainer } from '../../display/objects/RootContainer';
import type { BaseContainer } from '../../display/renderer/base';
import { Resolution } from '../../display/stage/Resolution';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { IScrollController, IScroller } from '../contracts/scrollMarkers';
import { FloatingThumb } from './FloatingThumb';
import { PointerTrail } from './PointerTrail';
import { clampOffset, endOffset, HORIZONTAL, VERTICAL, wholeOffset } from './scrollAxes';

const DEFAULT_SKIN = 'client';
const WHEEL_SECONDS = 0.2;

/**
 * Scroller of touch clients. The content follows a drag and continues to scroll after a flick. Raises
 * "overscroll".
 */
export class ScrollerMobile extends ComplexQVComponent implements IScroller {
  static readonly DFT_ACTIVATE_RANGE = new Pixel('35');
  static readonly DFT_MIN_THUMB_SIZE = new Pixel('50');
  static readonly DFT_THUMB_SIZE = new Pixel('5');
  static readonly TWEEN_SCROLLING = 1;
  /**
   * In page pixels. In a small window the scene is scaled down, but a wheel step should move the same
   * distance on the screen.
   */
  static readonly MIN_V_STEP = 15;

  /** If false, drags are ignored. The wheel still works. */
  enabled = true;
  /** Pixels for each step of the wheel. 0 means the default. */
  vStep = 0;

  protected _content: RootContainer | null = null;
  private _skin = DEFAULT_SKIN;
  private _scrollController: IScrollController | null = null;
  private _vision: Rectangle | null = null;
  private _scrollMask: MaskSkin | undefined;
  private _cuts = true;
  private readonly _vThumb = new FloatingThumb(VERTICAL);
  private readonly _hThumb = new FloatingThumb(HORIZONTAL);
  private readonly _thumbs = [this._vThumb, this._hThumb];
  private _insets = Padding.ZERO;
  private _shortestThumb = 0;
  /**
   * The position at which the view reached the bottom, or 0. While the view is there, it follows the bottom
   * when the content grows.
   */
  private _bottom = 0;

  private _alwaysScrollable = false;
  private _slaveMode = false;
  private _activateRange = 0;

  private readonly _trail = new PointerTrail();
  private readonly _startMouse = new Point();
  private readonly _startContent = new Point();
  /** True during a press, while the stage events are handled. */
  private _dragging = false;
  /** True if the drag has passed the activation range, or if the wheel moves the content. */
  private _active = false;
  /** True if moves are ignored until the next press. */
  private _stopped = false;
  private _lastClickable: boolean | undefined;
  private _release: Delay | undefined;
  private _motion: gsap.core.Tween | undefined;
  private _wheelMotion: gsap.core.Tween | undefined;
  private _vAcceleration = 0;
  private _hAcceleration = 0;

  override get lockChildren(): boolean {
    return false;
  }

  override destructor(): void {
    if (this.destroyed) return;
    this.listenTo('nothing');
    this.destructMotion();
    this.destructContent();
    this.controller = null;
    for (const thumb of this._thumbs) {
      thumb.stopFade();
      thumb.view.destructor();
    }
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    for (const thumb of this._thumbs) {
      thumb.dress(this._skin);
      this.simplyAddChild(thumb.view);
    }
    this._scrollMask = new MaskSkin(this._configurator!.string('maskConfig', 'rect'));
    super.addChildAt(this._scrollMask, 0);
    this.drawMask();
    this.addEvent(MouseCall.DOWN, this.eventListenerDown, this);
    if (AppInfo.platform('desktop')) this.addEvent(MouseCall.WHEEL, this.eventListenerWheel, this);
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const style = this._configurator!;
    this._vThumb.planeAlign = style.boolean('vPlaneAlign', true);
    this._hThumb.planeAlign = style.boolean('hPlaneAlign', true);
    this._vThumb.showIfExist = this._hThumb.showIfExist = style.boolean('showIfExist');
    this._alwaysScrollable = style.boolean('alwaysScrollable');
    this._slaveMode = style.boolean('slaveMode');
    this._activateRange = this.conv(style.pixel('activateRange', ScrollerMobile.DFT_ACTIVATE_RANGE));
  }

  override store(): void {
    if (this._active || this._motion) this.stopScrolling();
    super.store();
    this.listenTo('nothing');
  }

  override restore(): void {
    super.restore();
    this.listenTo('press');
  }

  // Content

  /** Sets the child as content, and as controller if it is one. Destroys the previous content. */
  override addChild<U extends BaseContainer[]>(...[child]: U): U[0] {
    const content = child as RootContainer;
    if (content === this._content) return content;
    if (this._active || this._motion) this.stopScrolling();
    this.destructContent();
    this._content = content;
    this.controller = Interfaces.cast(content, 'IScrollController');
    content.addEvent(SimpleCall.RESIZE, this.drawLayout, this);
    return super.addChildAt(content, 0);
  }

  override addChildAt<U extends BaseContainer>(child: U, _index: number): U {
    return this.addChild(child);
  }

  /** Adds a child above the content that doesn't scroll. */
  simplyAddChild<U extends BaseContainer>(child: U): U {
    return super.addChild(child);
  }

  get content(): RootContainer | null {
    return this._content;
  }

  set content(value: RootContainer | null) {
    if (value) {
      this.addChild(value);
      this.drawLayout();
    } else {
      this.destructMotion();
      this.destructContent();
    }
  }

  get controller(): IScrollController | null {
    return this._scrollController;
  }

  set controller(value: IScrollController | null) {
    this._scrollController = value;
    this._vision = value ? new Rectangle() : null;
  }

  get vision(): Rectangle | null {
    return this._vision;
  }

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    const skin = value || DEFAULT_SKIN;
    if (skin === this._skin) return;
    this._skin = skin;
    if (this._configured) for (const thumb of this._thumbs) thumb.dress(skin);
  }

  /** True if content outside the view must be hidden. Without the mask, there are fewer draw calls. */
  set cuts(value: boolean) {
    if (value === this._cuts) return;
    this._cuts = value;
    this.drawMask();
  }

  /** There is no padding, because the thumbs are above the content. */
  get scrollBarPadding(): Readonly<Padding> {
    return Padding.ZERO;
  }

  get hStep(): number {
    return 0;
  }

  set hStep(_value: number) {}

  get vScrollable(): boolean {
    return this._vThumb.scrollable;
  }

  set vScrollable(_value: boolean) {}

  get hScrollable(): boolean {
    return this._hThumb.scrollable;
  }

  set hScrollable(_value: boolean) {}

  // Positions

  /** The position of the content. Read from the content, because a layout may have reset it. */
  get vPosition(): number {
    return this._content?.y ?? 0;
  }

  set vPosition(value: number) {
    if (!this._content || !this.vScrollable) return;
    const allowed = this.dropPositionToCorrect(value);
    if (allowed !== value) {
      if (this._motion) this.stopScrolling();
      else {
        this._trail.clear();
        this.callEvent(SimpleCall.OVERSCROLL, value - allowed);
      }
    }
    // A listener may have closed the view.
    if (!this._content) return;
    this._content.y = wholeOffset(allowed);
    // If the content fits, don't treat the top as the bottom. Otherwise the view would move when the content
    // grows.
    this._bottom = allowed === this.getMaxVPosition() ? this._content.y : 0;
    if (this._slaveMode && !this._vThumb.awake && !this._hThumb.awake) this.showScrolls();
    this.moved();
  }

  get hPosition(): number {
    return this._content?.x ?? 0;
  }

  set hPosition(value: number) {
    if (!this._content || !this.hScrollable) return;
    this._content.x = wholeOffset(clampOffset(value, this.width, this._content.width));
    this.moved();
  }

  getMaxVPosition(): number {
    return endOffset(this.height, this._content?.height ?? 0);
  }

  dropPositionToCorrect(value: number): number {
    return clampOffset(value, this.height, this._content?.height ?? 0);
  }

  /** The speed of the content after a flick. Setting it also moves the content by that distance. */
  get vAcceleration(): number {
    return this._vAcceleration;
  }

  set vAcceleration(value: number) {
    this._vAcceleration = value;
    if (value) this.vPosition += value;
  }

  get hAcceleration(): number {
    return this._hAcceleration;
  }

  set hAcceleration(value: number) {
    this._hAcceleration = value;
    if (value) this.hPosition += value;
  }

  updateScrolling(): void {
    this.fillVision();
    if (this._content) this._scrollController?.updateScrolling(this._vision);
  }

  updateEndPosition(): void {
    this.drawLayout();
  }

  interruptScrolling(): void {
    this.stopScrolling();
  }

  stopScrolling(): void {
    if (this.destroyed) return;
    this._stopped = true;
    this._active = false;
    this.hitArea = null;
    if (this._content && this._lastClickable !== undefined) this._content.clickable = this._lastClickable;
    this._lastClickable = undefined;
    this.destructMotion();
    this.updateScrollable();
    this.hideScrolls();
    this._scrollController?.stopScrolling();
  }

  showScrolls(): void {
    for (const thumb of this._thumbs) thumb.show();
  }

  hideScrolls(): void {
    for (const thumb of this._thumbs) thumb.hide();
  }

  // Drag

  eventListenerDown(_type: string, _target: unknown, { stageX, stageY, currentTarget }: ClickData): void {
    const content = this._content;
    if (!content || !this.enabled || this._slaveMode || this.checkLocked(currentTarget)) return;
    const moving = this._active || this._motion !== undefined;
    this._stopped = false;
    this.destructMotion();
    this.drawThumbs();
    if (!this.vScrollable && !this.hScrollable) {
      // The content may have become smaller while it was still scrolling.
      if (moving) this.stopScrolling();
      return;
    }
    this._trail.clear();
    this._trail.add(stageX, stageY);
    this._startMouse.setTo(stageX, stageY);
    this._startContent.setTo(content.x, content.y);
    this.listenTo('drag');
  }

  eventListenerMove(_type: string, _target: unknown, { stageX, stageY, currentTarget }: ClickData): void {
    if (this._stopped || this.checkLocked(currentTarget)) return;
    this._trail.add(stageX, stageY);
    const dx = this.hScrollable ? stageX - this._startMouse.x : 0;
    const dy = this.vScrollable ? stageY - this._startMouse.y : 0;
    if (this._active) {
      if (this.vScrollable) this.vPosition = this._startContent.y + dy;
      if (this.hScrollable) this.hPosition = this._startContent.x + dx;
    } else if (Math.max(Math.abs(dx), Math.abs(dy)) > this._activateRange) {
      // Start measuring here. Otherwise the content would jump by the activation range.
      this._startMouse.setTo(stageX, stageY);
      this.activate();
      this.showScrolls();
    }
  }

  /** Ends the drag with a short delay, so that the click of this release isn't handled by the content. */
  eventListenerUp(_type: string, _target: unknown, { stageX, stageY }: ClickData): void {
    // An earlier listener of the same release may have stored or destroyed this scroller.
    if (this._release || !this._dragging) return;
    this._trail.add(stageX, stageY);
    this._release = Delay.wait(1, () => {
      this.listenTo('press');
      this.afterAnimation();
    });
  }

  eventListenerWheel(_type: string, _target: unknown, { delta = 0 }: ClickData): void {
    // The swipe of a touchpad ends with many events without a vertical distance. Horizontal swipes also have
    // none.
    if (!this._content || !delta) return;
    // Add the distance to the target of the previous wheel events.
    const target = this._wheelMotion?.vars['vPosition'] as number | undefined;
    const from = target === undefined ? this.vPosition : this.dropPositionToCorrect(target);
    this.destructMotion();
    this.drawThumbs();
    if (!this.vScrollable) return this.stopScrolling();
    const vPosition =
      from + (this.vStep || ScrollerMobile.MIN_V_STEP / Math.min(1, Resolution.stage.scaleY)) * delta;
    this.activate();
    const onComplete = () => this.stopScrolling();
    this._wheelMotion = gsap.to(this, { vPosition, duration: WHEEL_SECONDS, ease: 'sine.out', onComplete });
  }

  /** Continues to scroll with the speed of the release. */
  afterAnimation(): void {
    this._vAcceleration = this.vScrollable ? this._trail.increment('y') : 0;
    this._hAcceleration = this.hScrollable ? this._trail.increment('x') : 0;
    this._trail.clear();
    if (!this._vAcceleration && !this._hAcceleration) return this.stopScrolling();
    this._motion = gsap.to(this, {
      vAcceleration: 0,
      hAcceleration: 0,
      duration: ScrollerMobile.TWEEN_SCROLLING,
      onComplete: () => this.stopScrolling(),
    });
  }

  /** Returns true if an element between the pressed one and the scroller prevents scrolling. */
  checkLocked(hit: Container | null | undefined): boolean {
    for (let node = hit?.parent; node; node = node === this ? null : node.parent) {
      if (Interfaces.check(node, 'IScrollLocker') && node.locked()) return true;
    }
    return false;
  }

  override drawLayout(): void {
    const { _content: content, _configurator: style, width, height } = this;
    if (!this._scrollMask || !style) return;
    this._scrollMask.setSize(width, height);
    if (!content) return;
    this._insets = this.paddingOf('paddingBar').clone();
    this._shortestThumb = this.conv(style.pixel('minThumbSize', ScrollerMobile.DFT_MIN_THUMB_SIZE));
    const thickness = this.conv(style.pixel('thumbSize', ScrollerMobile.DFT_THUMB_SIZE));
    for (const thumb of this._thumbs) thumb.placeAtEdge(this, this._insets, thickness);
    this.drawThumbs();

    if (!this.vScrollable) {
      if (content.y < 0) content.y = 0;
      this._bottom = 0;
    } else if (
      (this._bottom < 0 && content.y === this._bottom) ||
      (content.height > 0 && content.y < this.getMaxVPosition())
    ) {
      this.vPosition = this.getMaxVPosition();
    }
    if (!this.hScrollable) {
      if (content.x < 0) content.x = 0;
    } else if (content.x < width - content.width) this.hPosition = width - content.width;
    this.fillVision();
  }

  protected updateScrollable(): void {
    const content = this._content;
    if (!content || !this._scrollMask) return;
    this._hThumb.scrollable = this.width < content.width;
    this._vThumb.scrollable = this.height < content.height || this._alwaysScrollable;
  }

  protected destructMotion(): void {
    this._motion?.kill();
    this._wheelMotion?.kill();
    this._motion = this._wheelMotion = undefined;
  }

  private destructContent(): void {
    const content = this._content;
    if (!content) return;
    this._content = null;
    content.removeEvent(SimpleCall.RESIZE, this.drawLayout, this);
    content.destructor();
    this.removeChild(content);
  }

  private moved(): void {
    this.drawThumbs();
    this.updateScrolling();
  }

  private drawMask(): void {
    const { _scrollMask: mask } = this;
    if (!mask) return;
    this.mask = this._cuts ? mask : null;
    // The renderer would draw a mask that is no longer used.
    mask.includeInBuild = mask.measurable = false;
  }

  private fillVision(): void {
    const content = this._content;
    if (content) this._vision?.setTo(0 - content.x, 0 - content.y, this.width, this.height);
  }

  private drawThumbs(): void {
    const { _content: content, _insets: insets, _shortestThumb: shortest } = this;
    if (!content) return;
    this.updateScrollable();
    this._vThumb.placeOnTrack(this.height, content.height, content.y, insets, shortest);
    this._hThumb.placeOnTrack(this.width, content.width, content.x, insets, shortest);
  }

  /** Makes the content ignore the pointer while it moves. */
  private activate(): void {
    this._active = true;
    if (this._content) {
      this._lastClickable ??= this._content.clickable;
      this._content.clickable = false;
    }
    this._scrollController?.startScrolling();
    this.hitArea = new HitArea(0, 0, this.width, this.height);
  }

  private listenTo(phase: 'press' | 'drag' | 'nothing'): void {
    this._release?.destructor();
    this._release = undefined;
    const own = phase === 'press' ? 'addEvent' : 'removeEvent';
    this[own](MouseCall.DOWN, this.eventListenerDown, this);
    this[own](MouseCall.WHEEL, this.eventListenerWheel, this);
    if (this._dragging === (phase === 'drag')) return;
    this._dragging = phase === 'drag';
    const onStage = this._dragging ? 'addEvent' : 'removeEvent';
    Resolution.stage[onStage](MouseCall.MOVE, this.eventListenerMove, this);
    Resolution.stage[onStage](MouseCall.UP, this.eventListenerUp, this);
    Resolution.stage[onStage](MouseCall.LEAVE, this.eventListenerUp, this);
  }
}

Interfaces.mark(ScrollerMobile, 'IScroller', 'IEnableElement', 'ISkinned');
