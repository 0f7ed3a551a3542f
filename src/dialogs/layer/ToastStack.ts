import { gsap } from 'gsap';
import { BoundsRect } from '../../controls/content/BoundsRect';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Pixel } from '../../core/geometry/Pixel';
import type { PixelPadding } from '../../core/geometry/PixelPadding';
import type { DataSprite } from '../../display/binding/DataSprite';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Frame } from '../../display/stage/Frame';
import { Resolution } from '../../display/stage/Resolution';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { InteractionStock, MESSAGE } from './InteractionStock';
import type { Message } from './Message';

/** In seconds. */
const SHIFT_TIME = 0.14;
/** A new toast starts this many gaps below its final position if there are others. */
const START_GAPS = 3;

interface Layer extends DataSprite {
  readonly theme: string;
  readonly enabled: boolean;
  setFocusAtTarget(target: Message): void;
  eventListenerAction(type: string, target: object, data: ActionData): void;
}

export interface ToastStyle {
  readonly minWidth?: Pixel | undefined;
  readonly maxWidth?: Pixel | undefined;
  readonly minHeight?: Pixel | undefined;
  /** Only the top padding and the gap are used. */
  readonly padding?: PixelPadding | undefined;
}

/** The toasts of one layer: a column in the middle, with the oldest at the top. */
export class ToastStack {
  style: ToastStyle = {};
  /** If a layout gives this area a size, the toasts are centred in it and are not wider than it. */
  readonly area = new BoundsRect(true);

  private _listed: Message[] = [];
  /** Toasts that start to fade out at the next shift. They are still listed. */
  private readonly _toRemove = new Set<Message>();
  private readonly _fading = new Set<Message>();
  private _shifts: gsap.core.Tween[] = [];
  private _wait: Frame | undefined;

  constructor(private readonly _layer: Layer) {
    this.area.addEvent(SimpleCall.RESIZE, this.arrange, this);
  }

  get toasts(): readonly Message[] {
    return this._listed;
  }

  destructor(): void {
    this.stopShift();
    for (const toast of [...this._listed, ...this._fading].toReversed()) this.park(toast);
  }

  /** Creates a toast, or changes the one with this id. Returns true if it is new. */
  show(id: string, state: string, action: string, start: (toast: Message) => void): boolean {
    const known = id === InteractionIds.MESSAGE_ANY ? undefined : this._listed.find(toast => toast.id === id);
    const toast = known ?? InteractionStock.shared.getMessage(this._layer.theme);
    if (!toast) return false;
    if (!known) {
      this._listed.push(toast);
      this.listen(toast, 'addEvent');
    }
    this._toRemove.delete(toast);
    toast.theme = this._layer.theme;
    this.limit(toast);
    this._layer.addChild(toast);
    Object.assign(toast, { id, state, action, enabled: this._layer.enabled });
    start(toast);
    toast.x = this.xOf(toast);
    if (!known) toast.y = this.yOf(toast) + (this._listed.length > 1 ? START_GAPS * this.gap : 0);
    this._layer.setFocusAtTarget(toast);
    this.scheduleShift();
    return !known;
  }

  /** Hides the toasts that `isMeant` accepts. Returns true if there was one. */
  hide(isMeant: (id: string) => boolean): boolean {
    const meant = this._listed.filter(toast => isMeant(toast.id));
    for (const toast of meant) this._toRemove.add(toast);
    if (meant.length) this.scheduleShift();
    return meant.length > 0;
  }

  /** Moves every toast to its position without an animation. */
  arrange(): void {
    for (const toast of this._toRemove) this.park(toast);
    for (const toast of this._listed) {
      this.limit(toast);
      toast.redraw();
    }
    this.stopShift();
    for (const toast of this._listed) toast.setPosition(this.xOf(toast), this.yOf(toast));
  }

  private get gap(): number {
    return Resolution.conv(this.style.padding?.gap);
  }

  private limit(toast: Message): void {
    toast.minWidth = Resolution.convAbs(this.style.minWidth);
    toast.maxWidth = Math.min(Resolution.convAbs(this.style.maxWidth), this.area.width || Infinity);
    toast.minHeight = Resolution.convAbs(this.style.minHeight);
  }

  private get place() {
    const { width, height } = this._layer;
    return this.area.width ? this.area : { x: 0, y: 0, width, height };
  }

  private xOf(toast: Message): number {
    const { x, width } = this.place;
    return Math.round(x + (width - toast.width) / 2);
  }

  private yOf(toast: Message): number {
    const { gap, _listed: listed } = this;
    const extent = (toasts: Message[]) => toasts.reduce((sum, { height }) => sum + height + gap, 0);
    const { y, height } = this.place;
    // If the column is too high, it starts at the top of the area and continues below it.
    const above = Math.max(0, (height - (extent(listed) - gap)) / 2);
    const top = y + above + Resolution.conv(this.style.padding?.top);
    return Math.round(top + extent(listed.slice(0, listed.indexOf(toast))));
  }

  /** Moves the stack later, so that all changes within one frame cause only one movement. */
  private scheduleShift(): void {
    this._wait ??= Frame.wait(1, this.shift, this);
  }

  private shift(): void {
    for (const toast of this._toRemove) this.fadeOut(toast);
    this.stopShift();
    this._shifts = this._listed.map(toast => {
      toast.x = this.xOf(toast);
      return gsap.to(toast, { y: this.yOf(toast), duration: SHIFT_TIME, ease: 'none' });
    });
  }

  private stopShift(): void {
    this._wait?.destructor();
    this._wait = undefined;
    for (const tween of this._shifts.splice(0)) tween.kill();
  }

  private fadeOut(toast: Message): void {
    this.unlist(toast);
    this._fading.add(toast);
    toast.hide();
  }

  private unlist(toast: Message): void {
    this._toRemove.delete(toast);
    this._listed = this._listed.filter(other => other !== toast);
  }

  private park(toast: Message): void {
    this.unlist(toast);
    this._fading.delete(toast);
    this.listen(toast, 'removeEvent');
    InteractionStock.shared.park(toast, MESSAGE);
  }

  private listen(toast: Message, how: 'addEvent' | 'removeEvent'): void {
    toast[how](SimpleCall.TIME_OUT, this.onTimeOut, this);
    toast[how](SimpleCall.CLOSE, this.onClose, this);
    toast[how](SimpleCall.RESIZE, this.scheduleShift, this);
    if (how === 'addEvent') toast.addEvent(SimpleCall.OPEN, this.onOpen, this);
    else {
      toast.removeEvent(SimpleCall.OPEN, this.onOpen, this);
      toast.removeEvent(SimpleCall.ACTION, this.onAction, this);
    }
  }

  /** Accept taps only now: an earlier tap was probably meant for the content below the toast. */
  private onOpen(_type: string, toast: Message): void {
    toast.addEvent(SimpleCall.ACTION, this.onAction, this);
  }

  private onTimeOut(_type: string, toast: Message): void {
    this.fadeOut(toast);
    this.scheduleShift();
  }

  private onClose(_type: string, toast: Message): void {
    this.park(toast);
  }

  private onAction(type: string, toast: Message, data: ActionData): void {
    if (data.action === SimpleCall.CLOSE) this.hide(id => id === toast.id);
    else this._layer.eventListenerAction(type, toast, data);
  }
}
