import { gsap } from 'gsap';
import { AnalyticsManager as Analytics } from '../../core/analytics/AnalyticsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Delay } from '../../core/time/Delay';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Frame } from '../../display/stage/Frame';
import { Resolution } from '../../display/stage/Resolution';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { VarService } from '../../display/style/VarService';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { phoneContainer } from '../../services/containers';
import type { INotification, NoticeDetails } from './INotification';
import { sortNotifications } from './noticeOrder';
import { NotificationMobile } from './NotificationMobile';
import { UiMessage } from './UiMessage';

/** The first three lie over each other like cards; the others wait above the edge. */
const SLOTS = [
  { y: 20, alpha: 1 },
  { y: 5, alpha: 0.75 },
  { y: -10, alpha: 0.5 },
];

/** For how long one is told, in milliseconds. At a table others then wait until the player leaves it. */
const TOLD = 8000;
/** One that makes way after so long has been read, also by who has first looked at his cards. */
const READ = 6000;
const LONGEST_LOOK = 500;
const STRIP = 'TablesSelectorHeight';
/** A touch that was meant for what lies below goes there. */
const CALM = 600;

/**
 * At the top of a page or over a dialog, beside the close button of a wide menu, above the buttons at the end of a page, at a
 * table in the place of the buttons for a turn or above others that stand there, or out of the way. What can't wait is told
 * before all else there, at the very top; so is what has happened at other tables to who has the chat open.
 */
export type NoticePlace = 'page' | 'dialog' | 'menu' | 'end' | 'table' | 'offers' | 'chat' | 'aside';

const AT_TOP: readonly NoticePlace[] = ['page', 'dialog', 'menu'];
const AT_TABLE: readonly NoticePlace[] = ['table', 'offers', 'chat', 'aside'];
const pool: NotificationMobile[] = [];
let generated = 0;

/** The strip shows what leads to a table, too. */
const leadsAway = ({ applyAction }: NotificationMobile) =>
  applyAction.startsWith(InteractionIds.ACTION_TO_TABLES);

/** It tells of the player's money at the table that he plays. */
const cannotWait = (toast: NotificationMobile) =>
  toast.priority === NotificationPriority.IMMEDIATE && !leadsAway(toast);

/** What is of no use later goes for good. */
const isOver = (toast: NotificationMobile) => toast.told >= TOLD && (leadsAway(toast) || cannotWait(toast));

/** The notices over every page, and the one hint that points at an edge. Raises "action" for what the player does. */
export class NotificationNodeMobile extends InteractiveContainer implements INotification {
  theme = '';
  /** The front one first. */
  private _toasts: NotificationMobile[] = [];
  /** Where the others lie. */
  private _given: NoticePlace = 'page';
  /** What the last look has found. */
  private _asked: NoticePlace = 'page';
  /** Where the front one has last been placed. */
  private _spot = '';
  private _lookedAt = 0;
  private _front: NotificationMobile | undefined;
  private _calm: Delay | undefined;
  private _shift: gsap.core.Timeline | undefined;
  private _pendingShift: Frame | undefined;
  private _uiMessage: UiMessage | undefined;

  get notificationsCount(): number {
    return this._toasts.length;
  }

  /**
   * To be told several times a second: notices go when their countdown is over or the player is where they lead, and make way
   * for the game. Answers which have been read and go for good.
   */
  lieAt(place: NoticePlace, isReached: (action: string) => boolean): string[] {
    const now = performance.now();
    const before = this.lying;
    const [front] = before;
    const isSeen = !Resolution.hidden && !Resolution.web?.opened;
    if (front && isSeen) front.told += Math.min(now - this._lookedAt, LONGEST_LOOK);
    this._lookedAt = now;
    // Between a turn and the buttons ahead of the next one there is no time to read.
    const isShort = this._given === 'aside' && AT_TABLE.includes(place) && place !== this._asked;
    this._asked = place;
    if (!isShort) this._given = place;
    this.hideWhere(
      ({ shownIn, totalTime, applyAction }) =>
        isReached(applyAction) || (totalTime >= 0 && shownIn + totalTime <= now),
    );
    if (front && front.told >= READ && !this.lying.includes(front)) front.told = TOLD;
    const read = this._toasts.filter(isOver);
    this.hideWhere(isOver);
    // The strip of tables comes and goes below a page that stays.
    const spot = `${this.place} ${VarService.instance.getVar(STRIP)}`;
    const moves = spot !== this._spot;
    this._spot = spot;
    if (moves || this.lying.length !== before.length) {
      this.markFront(moves);
      this.shiftSoon(1);
    }
    return read.map(({ id }) => id);
  }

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
      const [direction = '', align, offset] = state.split('|');
      this.showUiMessage(message, direction, align, Number(offset ?? 0), time, textClass);
      return '';
    }
    if (id === NotificationType.ANY) id = `any-I${String(++generated).padStart(8, '0').slice(-8)}`;
    const known = this._toasts.find(toast => toast.id === id);
    const toast = known ?? this.takeToast();
    this.fit(Object.assign(toast, { id, priority, state, told: 0 }));
    toast.show(message, time, applyAction, cancelAction, notificationData);
    reportShown(applyAction);
    if (!known) {
      this._toasts.unshift(toast);
      Object.assign(toast, { x: this.slotOf(toast).x, y: this.parkedY(toast), externalAlpha: 0 });
    }
    this._toasts.sort(sortNotifications);
    for (const other of this._toasts) this.setChildIndex(other, 0);
    this.markFront();
    this.shiftSoon(2);
    return known ? '' : id;
  }

  hideNotification(id: string, group = false): boolean {
    return this.hideWhere(toast => (group ? toast.id.startsWith(id) : toast.id === id));
  }

  hideNotifications(...idsToKeep: string[]): void {
    if (!this._toasts.length) return;
    this._shift?.kill();
    this.hideWhere(toast => !idsToKeep.includes(toast.id));
    this.shiftSoon(1);
    phoneContainer()?.appsFlyerManager?.logEvent(Analytics.FB_ACTION_HIDE_NOTIFICATIONS, {});
  }

  /** A hint that pops out of the top or bottom edge; `offset` is in page pixels, from the side that `align` names. */
  showUiMessage(
    message: string,
    direction: string,
    align = 'center',
    offset = 0,
    time = 0,
    textClass?: unknown,
  ): void {
    (this._uiMessage ??= new UiMessage(this)).show(message, { direction, align, offset }, time, textClass);
  }

  invalidateComplexLabel(): void {
    for (const child of this.children)
      Interfaces.cast(child, 'IComplexLabelContainer')?.invalidateComplexLabel();
  }

  override setSize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    super.setSize(width, height);
    this.stopShift();
    for (const toast of this._toasts) {
      this.fit(toast);
      toast.measure();
      Object.assign(toast, this.slotOf(toast));
    }
    this._uiMessage?.place();
  }

  override destructor(): void {
    this.stopShift();
    this._calm?.destructor();
    this._uiMessage?.destructor();
    super.destructor();
  }

  private takeToast(): NotificationMobile {
    const pooled = pool.pop();
    const toast = pooled ?? new NotificationMobile();
    toast.theme = this.theme;
    this.addChild(toast);
    pooled?.restore();
    toast.addEvent(SimpleCall.CLOSE, this.eventListenerClose, this);
    toast.addEvent(SimpleCall.ACTION, this.eventListenerAction, this);
    toast.addEvent(SimpleCall.LINK, this.eventListenerLink, this);
    // At the end of a page it grows upwards.
    toast.addEvent(SimpleCall.RESIZE, () => this.shiftSoon(1), this);
    return toast;
  }

  private get look() {
    return ControlsConfigurator.link('NotificationNodeMobile', '', this.theme);
  }

  private get place(): NoticePlace {
    return AT_TABLE.includes(this._given) && this._toasts.some(cannotWait) ? 'aside' : this._given;
  }

  private get lying(): NotificationMobile[] {
    const { place } = this;
    return this._toasts.filter(toast => {
      if (place === 'aside') return cannotWait(toast);
      if (place === 'dialog') return !leadsAway(toast);
      if (place === 'chat' && !leadsAway(toast)) return false;
      return !AT_TABLE.includes(place) || toast.told < TOLD;
    });
  }

  private liesAtTop(toast: NotificationMobile): boolean {
    const { place } = this;
    return AT_TOP.includes(place) || place === 'chat' || (AT_TABLE.includes(place) && cannotWait(toast));
  }

  private parkedY(toast: NotificationMobile): number {
    return this.liesAtTop(toast) ? -toast.height - 5 : this.height + 5;
  }

  private slotOf(toast: NotificationMobile, index = this.lying.indexOf(toast)) {
    const { look, place } = this;
    const offset = (name: string) => Resolution.conv(look.pixel(name));
    const upright = Resolution.isPortrait();
    const end = offset('endOffset') + (place === 'menu' ? offset('headerOffset') : 0);
    const x = Math.round(upright || place === 'dialog' ? this.width / 2 : this.width - toast.width / 2 - end);
    const slot = SLOTS[index];
    if (!slot) return { x, y: this.parkedY(toast), externalAlpha: 0 };
    const inset = (name: string) => Resolution.convertStringValue(VarService.instance.getVar(name) ?? '0');
    const footer =
      Math.max(inset('ScreenBottom'), inset(STRIP)) +
      offset(place === 'table' ? 'endOffset' : 'footerOffset');
    const y = this.liesAtTop(toast)
      ? inset('ScreenTop') +
        inset('FSLeaveTop') +
        (upright && AT_TOP.includes(place) ? offset('headerOffset') : 0)
      : this.height - footer - toast.height - SLOTS[0]!.y;
    return { x, y: y + slot.y, externalAlpha: slot.alpha };
  }

  private fit(toast: NotificationMobile): void {
    const style = this.look;
    toast.minWidth = Resolution.conv(style.pixel('minWidth'));
    toast.maxWidth = Resolution.conv(style.pixel('maxWidth'));
  }

  private hideWhere(chosen: (toast: NotificationMobile) => boolean): boolean {
    const hidden = this._toasts.filter(chosen);
    this._toasts = this._toasts.filter(toast => !hidden.includes(toast));
    for (const toast of hidden) toast.hide();
    if (hidden.length) this.shiftSoon(1);
    return hidden.length > 0;
  }

  private markFront(moved = false): void {
    const [front] = this.lying;
    for (const toast of this._toasts) toast.active = toast === front;
    if (front === this._front && !moved) return;
    this._front = front;
    this._calm?.destructor();
    for (const toast of this._toasts) toast.clickable = false;
    if (front) this._calm = Delay.wait(CALM, () => void (front.clickable = true));
  }

  /** A burst of changes ends in one shift. */
  private shiftSoon(frames: number): void {
    this._pendingShift ??= Frame.wait(frames, () => {
      this.stopShift();
      const shift = (this._shift = gsap.timeline({ defaults: { duration: 0.32, ease: 'sine.out' } }));
      for (const toast of this._toasts) {
        const slot = this.slotOf(toast);
        // It doesn't pass over the buttons below.
        if (this.place === 'offers' && !toast.externalAlpha) toast.y = slot.y;
        shift.to(toast, slot, 0);
      }
    });
  }

  private stopShift(): void {
    this._shift?.kill();
    this._pendingShift?.destructor();
    this._shift = this._pendingShift = undefined;
  }

  private eventListenerClose(_type: string, toast: NotificationMobile): void {
    for (const type of [SimpleCall.CLOSE, SimpleCall.ACTION, SimpleCall.LINK, SimpleCall.RESIZE])
      toast.removeEvents(type);
    toast.store();
    this.removeChild(toast);
    pool.push(toast);
    this.markFront();
  }

  private eventListenerAction(_type: string, toast: NotificationMobile, data: ActionData): void {
    this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, toast));
    const category = Analytics.GA_CATEGORY_CLICK_NOTIFICATION;
    reportClick(data.action, Analytics.FB_ACTION_CLICK_NOTIFICATION, category, category);
    // A notice that leads to a web page stays until its owner hides it.
    if (!data.action.startsWith('toWeb')) this.hideWhere(other => other === toast);
  }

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

Interfaces.mark(NotificationNodeMobile, 'INotification', 'IQVThemeComponent', 'IComplexLabelContainer');

/** Entering a tournament again takes a session id, which is no business of the analytics services. */
const reportable = (action: string) => (action.startsWith('reenter|') ? 'reenter' : action);

function reportShown(given: string): void {
  const action = reportable(given);
  if (action) Analytics.trackEventGA(Analytics.GA_CATEGORY_SHOW_NOTIFICATION, action, '');
  if (!Analytics.fbAvailable) return;
  const params = Analytics.formatActionParams(action);
  if (action) Analytics.trackEventFB(Analytics.FB_ACTION_SHOW_NOTIFICATION, params);
  phoneContainer()?.appsFlyerManager?.logEvent(Analytics.FB_ACTION_SHOW_NOTIFICATION, { ...params });
}

function reportClick(given: string, name: string, category: string, attribution: string): void {
  const action = reportable(given);
  Analytics.trackEventFB(name, action ? { action } : {});
  if (action && action !== SimpleCall.CLOSE) Analytics.trackEventGA(category, action, '');
  phoneContainer()?.appsFlyerManager?.logEvent(attribution, action ? { action } : {});
}
