/*
 * Shows its children through a mask whose height moves between a closed and an open value. A
 * "change" action from a child reaches `switchState`, which sets the state; `drawState` picks the
 * target height and either sets it at once or lets a tween drive `contentHeight`. `drawLayout`
 * limits the size and fits the mask to it. While the tween runs, the children are disabled, and
 * `stopAnimation` restores them however it ends. A change of `innerBounds` resizes the panel
 * without animation.
 */
import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { MaskSkin } from '../../display/objects/MaskSkin';
import type { BaseContainer } from '../../display/renderer/base';
import { Resolution } from '../../display/stage/Resolution';
import { BoundsRect } from './BoundsRect';
import { LimitedContent, withinLimits } from './LimitedContent';

const OPEN = 'open';
const CLOSED = 'closed';

/**
 * Collapsible panel. Animates its height between open and closed. A child button with the action "change"
 * toggles it.
 */
export class AnimatedResizableContent extends LimitedContent {
  static readonly STATE_OPEN = OPEN;
  static readonly STATE_CLOSED = CLOSED;

  action = '';
  contentAlign = 'top';
  animationEnabled = true;
  animationTimeMs = 1000;
  /**
   * If above 0, the duration depends on the distance and is at least `minAnimationTimeMs`. Otherwise it is
   * `animationTimeMs`.
   */
  animationSpeedPxPerS = 0;
  minAnimationTimeMs = 0;
  /** The natural size of the content. Set by layouts. */
  readonly innerBounds = new BoundsRect(true);

  private _state = OPEN;
  private _alwaysOpen = false;
  private _openedHeight = 0;
  private _closedHeight = 0;
  private readonly _maskSkin = new MaskSkin();
  private _animation: gsap.core.Tween | undefined;
  /** Children that are disabled during the animation and enabled again at its end. */
  private _suspended: { enabled: boolean }[] = [];

  constructor() {
    super();
    this.fill = true;
    this._maskSkin.setSize(100, 100);
    this.mask = this.addChild(this._maskSkin);
    this.innerBounds.addEvent(SimpleCall.RESIZE, this.eventListenerContentResize, this);
  }

  override destructor(): void {
    // Runs first, while the children that it enables again still exist. `innerBounds` is not a
    // child, so it needs its own call below.
    this.stopAnimation();
    super.destructor();
    this.innerBounds.destructor();
  }

  override get isAutoSize(): boolean {
    return true;
  }

  override set isAutoSize(_value: boolean) {}

  override invalidateSize(): void {
    this.drawLayout();
  }

  get openedHeight(): number {
    return this._openedHeight;
  }

  set openedHeight(value: number) {
    if (value === this._openedHeight) return;
    this._openedHeight = value;
    // Written to the field directly: the panel takes its new height in the `drawLayout` below,
    // without animation.
    if (this._state === OPEN) this._height = value;
    this.drawLayout();
  }

  get closedHeight(): number {
    return this._closedHeight;
  }

  set closedHeight(value: number) {
    if (value === this._closedHeight) return;
    this._closedHeight = value;
    if (this._state === CLOSED) this._height = value;
    this.drawLayout();
  }

  get state(): string {
    return this._state;
  }

  set state(value: string) {
    if (value === this._state) return;
    this._state = value;
    this.drawState();
  }

  /** Sets the state without drawing it. Used in builds. */
  set initialState(value: string) {
    this._state = value;
  }

  /** True if the panel is shown open in both states. */
  get alwaysOpen(): boolean {
    return this._alwaysOpen;
  }

  set alwaysOpen(value: boolean) {
    if (value === this._alwaysOpen) return;
    this._alwaysOpen = value;
    this.drawState(true);
  }

  /** The current height, rounded down. The animation changes it. */
  get contentHeight(): number {
    return this.height;
  }

  set contentHeight(value: number) {
    // The tween writes fractions on each tick. From a height of 40, a value of 40.9 is skipped and
    // 41.1 sets 41, so the layout is drawn only for whole steps.
    if (Math.trunc(value) !== Math.trunc(this.height)) this.height = Math.trunc(value);
  }

  /**
   * The first value that isn't 0 wins, so 0 means "not set". With no opened height and no maximum,
   * a content height of 240 gives 240; without that, the lowest edge of the children counts.
   */
  get realMaxHeight(): number {
    return this._openedHeight || this.maxHeight || this.innerBounds.height || this.maxContentY;
  }

  get realMinHeight(): number {
    return this._closedHeight || this.minHeight;
  }

  get maxContentY(): number {
    let bottom = 0;
    for (const child of this.children) {
      // The mask is a child as well, but its height follows the panel and says nothing about the
      // content.
      if (child !== this._maskSkin) bottom = Math.max(bottom, child.y + child.height);
    }
    return bottom;
  }

  setEnabled(enabled: boolean): void {
    for (const child of this.children) if (Interfaces.check(child, 'IEnableElement')) child.enabled = enabled;
  }

  switchState(): void {
    if (this._alwaysOpen) {
      QVLog.warn('AnimatedResizableContent must not switch its state while alwaysOpen is set', this);
    }
    this.state = this._state === OPEN ? CLOSED : OPEN;
    // Sent after the change, so the flag tells the new state: a panel with the action "filters"
    // sends "filters|false" when it closes.
    this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(`${this.action}|${this._state === OPEN}`));
  }

  eventListenerContentResize(): void {
    // Listeners get the new content size before the panel has adopted it. The instant `drawState`
    // after this also ends a running animation.
    this.callEvent(SimpleCall.REFRESH, new Size(this.innerBounds.width, this.innerBounds.height));
    this.drawState(true);
    this.drawLayout();
  }

  eventListenerAction(_type: string, sender: unknown, data: ActionData | null): void {
    if (data?.action !== SimpleCall.CHANGE) return;
    if (this._alwaysOpen) {
      QVLog.warn(
        `An Action comes to AnimatedResizableContent to replace the state from ${String(sender)} ` +
          "when the alwaysOpen option is enabled. This shouldn't happen",
        this,
      );
    }
    this.switchState();
  }

  override drawLayout(): void {
    const width = withinLimits(this.width, this.minWidth, this.maxWidth);
    // The lower limit is applied last, so it wins if it is greater than the upper one.
    const height = Math.max(withinLimits(this.height, 0, this.realMaxHeight), this.realMinHeight);
    this.renderSize(width, height);
    const mask = this._maskSkin;
    if (mask.width === width && mask.height === height) return;
    mask.setSize(width, height);
    // Without a size, the shape would keep its last drawing.
    if (!width || !height) mask.clear();
    super.drawLayout();
  }

  drawState(instantly = false): void {
    // Must come before the enabled children are collected. Those disabled by an earlier animation
    // would otherwise count as disabled and stay so.
    this.stopAnimation();
    const height = this._alwaysOpen || this._state === OPEN ? this.realMaxHeight : this.realMinHeight;
    if (instantly || !this.animationEnabled) {
      this.height = height;
      return;
    }
    const speed = this.animationSpeedPxPerS;
    // In milliseconds, for the full range even if the panel starts halfway. From 40 to 240 at a
    // speed of 500 gives 400; a minimum of 600 would raise that to 600. At speed 0 the result is
    // unusable, but the next line then ignores it.
    const bySpeed = ((this.realMaxHeight - this.realMinHeight) / speed) * 1000;
    const time = speed > 0 ? Math.max(bySpeed, this.minAnimationTimeMs) : this.animationTimeMs;
    // Only children that are enabled now are noted, so one that its owner has disabled stays
    // disabled afterwards.
    this._suspended = this.children.flatMap(child =>
      Interfaces.check(child, 'IEnableElement') && child.enabled ? [child] : [],
    );
    this.setEnabled(false);
    const onComplete = () => this.stopAnimation();
    const animation = gsap.to(this, { contentHeight: height, duration: time / 1000, onComplete });
    this._animation = animation;
    Resolution.registerAnimation(animation);
  }

  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    for (const child of children) {
      // The action is read once, when the child is added. A child that gets the action "change"
      // later does not toggle the panel.
      if (!Interfaces.check(child, 'IActionElement') || child.action !== SimpleCall.CHANGE) continue;
      child.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    }
    return super.addChild(...children);
  }

  // The renderer's `removeChildAt` calls this method, too.
  override removeChild<U extends Container[]>(...children: U): U[0] {
    for (const child of children) {
      // Does not look at the action, which may have changed since the child was added.
      Interfaces.cast(child, 'IActionElement')?.removeEvent(
        SimpleCall.ACTION,
        this.eventListenerAction,
        this,
      );
    }
    return super.removeChild(...children);
  }

  private stopAnimation(): void {
    this._animation?.kill();
    this._animation = undefined;
    // `splice` empties the list as it is read, so a repeated call enables nothing twice.
    for (const child of this._suspended.splice(0)) child.enabled = true;
  }
}

Interfaces.mark(AnimatedResizableContent, 'IStateElement', 'IActionElement');
