/*
 * Stacks notices over a desktop table and turns what happens to them into events for the owner.
 * Showing a notice updates the one with the same id or takes one from a pool, places it at once,
 * and leaves the movement of the rest to a single animation on the next frame. Hiding drops a
 * notice from the list immediately, while it still fades on screen; its closing event later
 * returns it to the pool. The parent and the configurator must be set before a notice is shown,
 * because positions come from the parent's size and lengths from the style.
 */
import { gsap } from 'gsap';
import { AnalyticsManager as Analytics } from '../../core/analytics/AnalyticsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { Frame } from '../../display/stage/Frame';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { INotification, NoticeDetails } from './INotification';
import { sortNotifications } from './noticeOrder';
import { Notification } from './Notification';
import { countFitting, stackUpwards, type NoticeRoom } from './noticePlaces';

const { ACTION, ACTIVATE, DEACTIVATE, LINK } = SimpleCall;

/**
 * Shared by all nodes in this module, so a notice used at one table may turn up at another. It
 * must therefore arrive here without listeners or a parent.
 */
const pool: Notification[] = [];

/**
 * The notices at a desktop table. They are children of the table's container. Raises "action" for what the
 * player does with them.
 */
export class NotificationNode extends ComplexQVComponent implements INotification {
  static readonly CS_NOTIFICATION_POSITION_BOTTOM_RIGHT = 'bottomRight';
  static readonly CS_NOTIFICATION_POSITION_TOP_CENTER = 'topCenter';
  /**
   * Offered to callers only. This node keeps its notices in the order in which they were first
   * shown.
   */
  static readonly sortNotifications = sortNotifications;

  maxNotificationsCount = 0;
  private _toasts: Notification[] = [];
  private _corner = NotificationNode.CS_NOTIFICATION_POSITION_BOTTOM_RIGHT as string;
  private _shift: gsap.core.Timeline | undefined;
  private _pendingShift: Frame | undefined;

  get notificationsCount(): number {
    return this._toasts.length;
  }

  setNotificationsPosition(position: string): void {
    this._corner = position;
  }

  /**
   * Returns the id for a new notice and an empty string when an existing one was updated. The
   * priority has no effect here.
   */
  showNotification(
    id: string,
    state: string,
    _priority: number,
    message: string,
    time = -2,
    applyAction = '',
    cancelAction = 'close',
    notificationData: NoticeDetails | null = null,
  ): string {
    const known = this._toasts.find(toast => toast.id === id);
    const toast = known ?? this.takeToast();
    // The id, theme and size limits are assigned before show(), so they are in place when the
    // content is set.
    this.parent!.addChild(Object.assign(toast, { id, state, theme: this.theme }, this.limits));
    toast.show(message, time, applyAction, cancelAction, notificationData);
    const { x, y } = this.places[this._toasts.indexOf(toast)]!;
    // A new notice starts in its final place. A known one keeps its current y, so that the shift
    // can slide it from there instead of making it jump.
    toast.setPosition(x, known ? toast.y : y);
    this.shiftSoon();
    if (applyAction && Analytics.fbAvailable) {
      Analytics.trackEventFB(
        Analytics.FB_ACTION_SHOW_NOTIFICATION,
        Analytics.formatActionParams(applyAction),
      );
    }
    if (applyAction) Analytics.trackEventGA(Analytics.GA_CATEGORY_SHOW_NOTIFICATION, applyAction, '');
    this.updateMaxNotificationCount();
    return known ? '' : id;
  }

  /**
   * With `group`, the id is a prefix: "tour" hides both "tour1" and "tour2", and an empty string
   * would match every notice. Returns false if nothing matched.
   */
  hideNotification(id: string, group = false): boolean {
    return this.hideWhere(toast => (group ? toast.id.startsWith(id) : toast.id === id));
  }

  hideNotifications(...idsToKeep: string[]): void {
    this.hideWhere(toast => !idsToKeep.includes(toast.id));
  }

  override setSize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    super.setSize(width, height);
    // The limits below read the configurator, so before configuration only the size is stored.
    if (!this._configured) return;
    this.updateMaxNotificationCount();
    // A running animation would otherwise keep writing old y values over the positions set below.
    this.stopShift();
    // Every notice is laid out before any is positioned, because a place in the stack depends on
    // the heights of the others.
    for (const toast of this._toasts) Object.assign(toast, this.limits).drawLayout();
    for (const [index, { x, y }] of this.places.entries()) this._toasts[index]!.setPosition(x, y);
  }

  override destructor(): void {
    // The delayed callback reads the parent's size, so it must not run after the node is gone.
    this.stopShift();
    super.destructor();
  }

  private get limits() {
    const length = (key: string) => this.conv(this._configurator!.pixel(key));
    return { minWidth: length('minWidth'), minHeight: length('minHeight'), maxHeight: length('maxHeight') };
  }

  /**
   * The height is a parameter because positions are worked out in the parent's height, but the
   * maximum count in the node's own.
   */
  private roomIn(height: number): NoticeRoom & { right: number } {
    const { top, right, bottom, gap } = this.paddingOf();
    return { top, right, bottom, gap, height };
  }

  /**
   * Gives one position per notice, in list order. With a parent width of 1000, a minWidth of 200
   * and a right padding of 10, the bottom right corner gives x = 790 and the top centre x = 400.
   * At the top centre all notices share the same y and so lie over each other. Any other position
   * value puts them at 0, 0.
   */
  private get places(): { x: number; y: number }[] {
    const { width, height } = this.parent!;
    const room = this.roomIn(height);
    const free = width - this.limits.minWidth;
    return stackUpwards(
      this._toasts.map(toast => toast.height),
      room,
    ).map(y => {
      if (this._corner === NotificationNode.CS_NOTIFICATION_POSITION_BOTTOM_RIGHT)
        return { x: Math.round(free - room.right), y };
      const centred = this._corner === NotificationNode.CS_NOTIFICATION_POSITION_TOP_CENTER;
      return centred ? { x: Math.round(free / 2), y: Math.round(room.top) } : { x: 0, y: 0 };
    });
  }

  /**
   * Raises CHANGE even if the number stays the same. The limit is not enforced in this class:
   * showNotification adds a notice regardless, so callers have to respect it.
   */
  private updateMaxNotificationCount(): void {
    const heights = this._toasts.map(toast => toast.height);
    this.maxNotificationsCount = countFitting(heights, this.roomIn(this.height), this.limits.maxHeight);
    this.callEvent(SimpleCall.CHANGE);
  }

  /**
   * The notice joins the list here, before it has content, because showNotification looks up its
   * index for the position. Listeners are attached on every use, since closing removes them.
   */
  private takeToast(): Notification {
    const pooled = pool.pop();
    pooled?.restore();
    const toast = pooled ?? new Notification();
    toast.addEvent(ACTION, this.eventListenerClose, this);
    toast.addEvent(LINK, this.eventListenerLink, this);
    for (const type of [ACTIVATE, DEACTIVATE]) toast.addEvent(type, () => this.raise(type, toast));
    this._toasts.push(toast);
    return toast;
  }

  private hideWhere(chosen: (toast: Notification) => boolean): boolean {
    const hidden = this._toasts.filter(chosen);
    this._toasts = this._toasts.filter(toast => !hidden.includes(toast));
    // The list is already reduced at this point, so counts and positions ignore a notice that is
    // still fading.
    for (const toast of hidden) toast.hide();
    if (hidden.length) this.shiftSoon();
    return hidden.length > 0;
  }

  private shiftSoon(): void {
    // Further changes before the next frame join the pending shift. Positions are read inside the
    // callback, so they reflect all of those changes.
    this._pendingShift ??= Frame.wait(1, () => {
      // Also clears _pendingShift. Without that, `??=` would never schedule another shift.
      this.stopShift();
      const shift = (this._shift = gsap.timeline({ defaults: { duration: 0.32, ease: 'sine.out' } }));
      // Position 0 on the timeline starts all the moves together.
      for (const [index, { y }] of this.places.entries()) shift.to(this._toasts[index]!, { y }, 0);
    });
  }

  private stopShift(): void {
    this._shift?.kill();
    this._pendingShift?.destructor();
    this._shift = this._pendingShift = undefined;
  }

  /**
   * Everything goes out as one "action" event, including activation and links. `more` is spread
   * last and can replace the notificationId.
   */
  private raise(action: string, toast: Notification, more: object = {}): void {
    this.callEvent(ACTION, {
      ...ActionSupport.createAction(action, toast),
      notificationId: toast.id,
      ...more,
    });
  }

  /** Handles the close button and the end of a fade-out. */
  private eventListenerClose(_type: string, toast: Notification, { action }: ActionData): void {
    // Remembered before store() resets the notice for the pool. It tells a notice closed while
    // open from one that was already being hidden.
    const { opened } = toast;
    for (const type of [ACTION, LINK, ACTIVATE, DEACTIVATE]) toast.removeEvents(type);
    toast.store();
    toast.parent?.removeChild(toast);
    pool.push(toast);
    // Does nothing for a notice that hideWhere removed earlier. One that is still listed leaves
    // the list here and the others close the gap.
    this.hideWhere(other => other === toast);
    for (const [index, other] of this._toasts.entries()) other.active = index === 0;
    // The same notice may have been shown again during the fade. Then "close" would seem to be about the new
    // one.
    if (!opened || this._toasts.some(other => other.id === toast.id)) return;
    this.raise(action, toast);
    Analytics.trackEventFB(Analytics.FB_ACTION_CLICK_NOTIFICATION);
  }

  private eventListenerLink(_type: string, toast: Notification, { action }: ActionData): void {
    const data = toast.notificationData;
    // The id from the notice's data replaces the id of the notice itself. Without data no event is
    // raised, but the click is still tracked.
    if (data) this.raise(LINK, toast, { notificationId: data.id, link: data.webLink });
    Analytics.trackEventFB(Analytics.FB_ACTION_CLICK_LINK_NOTIFICATION, { action });
    Analytics.trackEventGA(Analytics.GA_CATEGORY_CLICK_LINK_NOTIFICATION, action, '');
  }
}

Interfaces.mark(NotificationNode, 'INotification');
