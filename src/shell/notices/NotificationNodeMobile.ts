/*
 * Shows notices as a small pile at the top of a phone page, and passes hints at the page edge on
 * to a separate object. The list is kept sorted from front to back, and an index in it decides
 * position and transparency. Changes to the list schedule a common animation, while a resize puts
 * the notices straight into their slots. A hidden notice leaves the list first, fades while still
 * a child, and goes to the shared pool when it raises CLOSE.
 */
import { gsap } from 'gsap';
import { AnalyticsManager as Analytics } from '../../core/analytics/AnalyticsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Frame } from '../../display/stage/Frame';
import { Resolution } from '../../display/stage/Resolution';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { VarService } from '../../display/style/VarService';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { phoneContainer } from '../../services/containers';
import type { INotification, NoticeDetails } from './INotification';
import { sortNotifications } from './noticeOrder';
import { NotificationMobile } from './NotificationMobile';
import { UiMessage } from './UiMessage';

/** Positions of the first three notices, which overlap like cards. The others wait above the edge. */
const SLOTS = [
  { y: 20, alpha: 1 },
  { y: 5, alpha: 0.75 },
  { y: -10, alpha: 0.5 },
];

/**
 * Shared by all nodes of this class. A notice is added only after its listeners and parent are
 * removed.
 */
const pool: NotificationMobile[] = [];
/**
 * Counts across all nodes, so that two of them don't generate the same id.
 */
let generated = 0;

/**
 * Just above the edge with 5 to spare: a height of 60 gives -65.
 */
const parkedY = (toast: NotificationMobile) => -toast.height - 5;

/**
 * The notices over every page, and the single hint that points at an edge. Raises "action" for what the
 * player does.
 */
export class NotificationNodeMobile extends InteractiveContainer implements INotification {
  theme = '';
  /** The front notice is the first. */
  private _toasts: NotificationMobile[] = [];
  private _shift: gsap.core.Timeline | undefined;
  private _pendingShift: Frame | undefined;
  private _uiMessage: UiMessage | undefined;

  get notificationsCount(): number {
    return this._toasts.length;
  }

  /**
   * Returns the id of a new notice, which a caller needs in order to hide one with a generated id.
   * Returns an empty string for an update and for a hint.
   */
  showNotification(
    id: string,
    state: string,
    priority: number,
    message: string,
    time = -2,
    applyAction = '',
    cancelAction = 'close',
    notificationData: NoticeDetails | null = null,
    textClass?: unknown,
  ): string {
    if (id === NotificationType.UI) {
      // The state carries the placement of a hint: "top|left|40" means direction "top", align
      // "left" and offset 40. With "bottom" alone, align falls back to "center" and the offset to
      // 0.
      const [direction = '', align, offset] = state.split('|');
      this.showUiMessage(message, direction, align, Number(offset ?? 0), time, textClass);
      return '';
    }
    // The twelfth generated id is "any-I00000012". Calling hideNotification with "any-I" and
    // `group` hides all of these.
    if (id === NotificationType.ANY) id = `any-I${String(++generated).padStart(8, '0').slice(-8)}`;
    const known = this._toasts.find(toast => toast.id === id);
    const toast = known ?? this.takeToast();
    // The widths are set before show(), so that the text is laid out within them.
    this.fit(Object.assign(toast, { id, priority, state }));
    toast.show(message, time, applyAction, cancelAction, notificationData);
    reportShown(applyAction);
    if (!known) {
      // Starts with the alpha of the slot after the current last notice: 1 in an empty list, 0
      // when three or more are present. The notice then slides in from above the edge.
      toast.externalAlpha = this.slotOf(toast, this._toasts.length).externalAlpha;
      toast.y = parkedY(this._toasts.at(-1) ?? toast);
      // Sorting is stable, so a new notice inserted at the start stays ahead of those that the
      // comparison treats as equal.
      this._toasts.unshift(toast);
    }
    this._toasts.sort(sortNotifications);
    // Each notice goes below the ones before it, so the first in the list ends up on top of the
    // pile. Children outside the list, such as a notice that is fading out, come to lie above
    // them.
    for (const other of this._toasts) this.setChildIndex(other, 0);
    this.markFront();
    this.shiftSoon(2);
    return known ? '' : id;
  }

  hideNotification(id: string, group = false): boolean {
    return this.hideWhere(toast => (group ? toast.id.startsWith(id) : toast.id === id));
  }

  /**
   * Without arguments, hides every notice. The hint is not in the list and stays.
   */
  hideNotifications(...idsToKeep: string[]): void {
    if (!this._toasts.length) return;
    this._shift?.kill();
    this.hideWhere(toast => !idsToKeep.includes(toast.id));
    // Needed even if nothing was hidden: the running animation was stopped above, and the kept
    // notices could be stuck between two slots.
    this.shiftSoon(1);
    phoneContainer()?.appsFlyerManager?.logEvent(Analytics.FB_ACTION_HIDE_NOTIFICATIONS, {});
  }

  /**
   * Shows a hint that comes out of the top or bottom edge. `offset` is in page pixels, from the side in
   * `align`.
   */
  showUiMessage(
    message: string,
    direction: string,
    align = 'center',
    offset = 0,
    time = 0,
    textClass?: unknown,
  ): void {
    // One hint object is created on first use and then reused, so a new hint replaces the previous
    // one.
    (this._uiMessage ??= new UiMessage(this)).show(message, { direction, align, offset }, time, textClass);
  }

  invalidateComplexLabel(): void {
    // Goes through the children and not the list, so that notices still fading out and the hint
    // are reached too.
    for (const child of this.children)
      Interfaces.cast(child, 'IComplexLabelContainer')?.invalidateComplexLabel();
  }

  override setSize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    super.setSize(width, height);
    // An unfinished animation would overwrite the slots assigned below.
    this.stopShift();
    for (const [index, toast] of this._toasts.entries()) {
      this.fit(toast);
      // Must come before slotOf, because the parked position depends on the measured height.
      toast.measure();
      Object.assign(toast, this.slotOf(toast, index));
    }
    this._uiMessage?.place();
  }

  override destructor(): void {
    this.stopShift();
    // Destroyed separately, because the tooltip is not a child of this node while the hint is
    // closed.
    this._uiMessage?.destructor();
    super.destructor();
  }

  /**
   * The caller adds the notice to the list, since its starting position depends on the notices
   * already there.
   */
  private takeToast(): NotificationMobile {
    const pooled = pool.pop();
    const toast = pooled ?? new NotificationMobile();
    toast.theme = this.theme;
    this.addChild(toast);
    pooled?.restore();
    toast.addEvent(SimpleCall.CLOSE, this.eventListenerClose, this);
    toast.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    toast.addEvent(SimpleCall.LINK, this.eventListenerLink, this);
    return toast;
  }

  /**
   * If ScreenTop converts to 40, index 1 gives y = 45 and alpha 0.75. From index 3 on, a notice is
   * parked above the edge with alpha 0. The keys match the notice's properties, so the result
   * serves both as an animation target and for direct assignment.
   */
  private slotOf(toast: NotificationMobile, index: number) {
    const { y, alpha } = SLOTS[index] ?? { y: parkedY(toast), alpha: 0 };
    const top = Resolution.convertStringValue(VarService.instance.getVar('ScreenTop') ?? '0');
    return { y: y + top, externalAlpha: alpha };
  }

  private fit(toast: NotificationMobile): void {
    const style = ControlsConfigurator.link('NotificationNodeMobile', '', this.theme);
    toast.minWidth = Resolution.conv(style.pixel('minWidth'));
    toast.maxWidth = Resolution.conv(style.pixel('maxWidth'));
    toast.x = Math.round(this.width / 2);
  }

  /**
   * The next notice does not become active here. That happens when the hidden one raises CLOSE or
   * another one is shown.
   */
  private hideWhere(chosen: (toast: NotificationMobile) => boolean): boolean {
    const hidden = this._toasts.filter(chosen);
    this._toasts = this._toasts.filter(toast => !hidden.includes(toast));
    for (const toast of hidden) toast.hide();
    if (hidden.length) this.shiftSoon(1);
    return hidden.length > 0;
  }

  private markFront(): void {
    for (const [index, toast] of this._toasts.entries()) toast.active = index === 0;
  }

  /** Moves the notices later, so that several changes need only one animation. */
  private shiftSoon(frames: number): void {
    // The first request fixes the delay: a call for 1 frame has no effect while a shift waiting
    // for 2 is pending.
    this._pendingShift ??= Frame.wait(frames, () => {
      // Clears _pendingShift as well, which allows the next shift to be scheduled.
      this.stopShift();
      const shift = (this._shift = gsap.timeline({ defaults: { duration: 0.32, ease: 'sine.out' } }));
      for (const [index, toast] of this._toasts.entries()) shift.to(toast, this.slotOf(toast, index), 0);
    });
  }

  private stopShift(): void {
    this._shift?.kill();
    this._pendingShift?.destructor();
    this._shift = this._pendingShift = undefined;
  }

  private eventListenerClose(_type: string, toast: NotificationMobile): void {
    // The next user of a pooled notice attaches its own listeners, and leftovers would report to
    // this node too.
    for (const type of [SimpleCall.CLOSE, SimpleCall.ACTION, SimpleCall.LINK]) toast.removeEvents(type);
    toast.store();
    this.removeChild(toast);
    pool.push(toast);
    this.markFront();
  }

  private eventListenerAction(_type: string, toast: NotificationMobile, data: ActionData): void {
    // Raised before the notice is hidden, so it still counts in notificationsCount for a listener.
    // If the listener hides it, the call below finds nothing more to do.
    this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, toast));
    const category = Analytics.GA_CATEGORY_CLICK_NOTIFICATION;
    reportClick(data.action, Analytics.FB_ACTION_CLICK_NOTIFICATION, category, category);
    // A notice that leads to a web page stays until its sender hides it.
    if (!data.action.startsWith('toWeb')) this.hideWhere(other => other === toast);
  }

  /**
   * Following a link does not hide the notice.
   */
  private eventListenerLink(_type: string, toast: NotificationMobile, { action, url }: ActionData): void {
    this.callEvent(SimpleCall.ACTION, {
      ...ActionSupport.createAction(SimpleCall.LINK, toast),
      notificationId: toast.id,
      link: url,
    });
    const name = Analytics.FB_ACTION_CLICK_LINK_NOTIFICATION;
    reportClick(action, name, Analytics.GA_CATEGORY_CLICK_LINK_NOTIFICATION, name);
  }
}

// TypeScript interfaces don't exist at run time, so they are registered by name for lookups such
// as the cast in invalidateComplexLabel.
Interfaces.mark(NotificationNodeMobile, 'INotification', 'IQVThemeComponent', 'IComplexLabelContainer');

/** The action to re-enter a tournament contains a session id. Don't send that to analytics services. */
const reportable = (action: string) => (action.startsWith('reenter|') ? 'reenter' : action);

/**
 * A notice without an action skips both trackers, but is still logged through appsFlyerManager if
 * fbAvailable is set.
 */
function reportShown(given: string): void {
  const action = reportable(given);
  if (action) Analytics.trackEventGA(Analytics.GA_CATEGORY_SHOW_NOTIFICATION, action, '');
  if (!Analytics.fbAvailable) return;
  const params = Analytics.formatActionParams(action);
  if (action) Analytics.trackEventFB(Analytics.FB_ACTION_SHOW_NOTIFICATION, params);
  phoneContainer()?.appsFlyerManager?.logEvent(Analytics.FB_ACTION_SHOW_NOTIFICATION, { ...params });
}

/**
 * Closing is left out of the GA events only. An empty action is sent to the other two without
 * parameters.
 */
function reportClick(given: string, name: string, category: string, attribution: string): void {
  const action = reportable(given);
  Analytics.trackEventFB(name, action ? { action } : {});
  if (action && action !== SimpleCall.CLOSE) Analytics.trackEventGA(category, action, '');
  phoneContainer()?.appsFlyerManager?.logEvent(attribution, action ? { action } : {});
}
