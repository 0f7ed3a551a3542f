/*
 * Runs one swipeable notice through its phases: hidden, opening, open and back. show() stores the
 * content and leads through refreshText() to measure(), which sizes the text in both its forms,
 * and then to drawLayout(). Tweens change plain numbers in `_motion`, and their updates redraw
 * position, height and opacity from these. A press creates a NoticeSwipe that decides between tap
 * and dismissal; the result is only reported as an event, and hiding is left to the listener.
 * Since hide(), store() and the destructor all go through rest(), no countdown or press outlives
 * the notice.
 */
import { gsap } from 'gsap';
import { TButton } from '../../controls/buttons/TButton';
import { Label } from '../../controls/labels/Label';
import { ScrollerMobile } from '../../controls/scrolling/ScrollerMobile';
import { VariableIcon } from '../../controls/states/VariableIcon';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { MathQV } from '../../core/utils/MathQV';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { SimpleShape } from '../../display/objects/SimpleShape';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import type { LayoutElement } from '../../framework/components/QVComponent';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import type { NoticeDetails } from './INotification';
import { NoticeSwipe } from './NoticeSwipe';
import { NotificationIcon } from './NotificationIcon';

const SKIN = 'notification';
const STATES = 'time|download|close|error|win|info|mail|mission';
/** Maximum heights of the texts: the first two for the collapsed notice, the last for the expanded one. */
const MAX_LINK_HEIGHT = 100;
const MAX_MESSAGE_HEIGHT = 200;
const MAX_LABELS_HEIGHT = 500;

const icon = (suffix: string) =>
  Object.assign(new VariableIcon(), { skin: SKIN + suffix, statesMap: STATES });
const label = () =>
  Object.assign(new Label(), { format: `${SKIN}Text.info`, isAutoSize: true, wordWrap: true });
const button = (action: string, suffix: string) =>
  Object.assign(new TButton(), { action, style: SKIN, skin: `${SKIN}ButtonClose`, icon: SKIN + suffix });

/**
 * One notice of the stack, centred on its x. It has a status, an expandable text with a countdown, and a
 * close button. Raises "open" and "close" after its fades, "action" for a tap or a dismissal, and "link".
 */
export class NotificationMobile extends ComplexQVComponent {
  id = '';
  priority = 0;
  /** True for the front notice. The others ignore presses. */
  active = false;
  minWidth = 0;
  maxWidth = 0;
  shownIn = 0;
  totalTime = 0;
  /** Time left of the countdown. */
  currentTime = -1;

  private readonly _background = Object.assign(new Background(), { skin: `${SKIN}MainFon` });
  private readonly _statusGround = icon('StatusFon');
  private readonly _statusIcon = icon('StatusIcon');
  private readonly _picture = new NotificationIcon();
  private readonly _highlight = new SimpleShape({ figure: 'rect|20', color: 0xffffff, alpha: 0.2 });
  private readonly _scroller = new ScrollerMobile();
  private readonly _content = new Content();
  private readonly _link = Object.assign(label(), { format: `${SKIN}Text.link` });
  private readonly _text = label();
  private readonly _close = button('close', 'IconClose');
  private readonly _expand = button('expand', 'IconSwitchExpand');
  /**
   * Runs for countdowns and for texts that are calculated again each second.
   */
  private readonly _timer = new UpdateTimer(1000, 0, () => this.refreshText());
  /**
   * Holds the listeners from press to release, so that endPress() can drop them together.
   */
  private readonly _whilePressed = new Subscriptions(this);
  /** Values that tweens change. */
  private readonly _motion = { internalAlpha: 0, externalAlpha: 1, offset: 0, contentHeight: 0 };
  /**
   * Heights of the shortened and the full text, and the width of the shortened one. measure()
   * fills them in, and drawLayout() relies on them.
   */
  private _measured = { wrapped: 0, expanded: 0, width: 0 };
  private _message = '';
  private _actions = { apply: '', cancel: '' };
  /**
   * Becomes "hidden" when the fade-out starts and not when it ends, so a vanishing notice no
   * longer accepts input.
   */
  private _phase: 'hidden' | 'opening' | 'open' = 'hidden';
  private _expanded = false;
  private _scrolling = false;
  private _swipe: NoticeSwipe | undefined;

  constructor() {
    super();
    this.style = SKIN;
    this.state = NotificationState.TIME;
  }

  get state(): string {
    return this._statusIcon.state;
  }

  /**
   * The icon and its ground must show the same state. The icon is also the only place where the
   * state is kept.
   */
  set state(value: string) {
    this._statusIcon.state = this._statusGround.state = value;
  }

  /** Transparency that depends on the notice's position in the stack. */
  get externalAlpha(): number {
    return this._motion.externalAlpha;
  }

  set externalAlpha(value: number) {
    this._motion.externalAlpha = value;
    this.drawAlpha();
  }

  override configurate(): void {
    // The link's label and the message scroll together as one content.
    this._content.addChild(this._link, this._text);
    Object.assign(this._scroller, { style: SKIN, controller: this, content: this._content });
    this.addChild(this._background, this._statusGround, this._statusIcon, this._picture, this._highlight);
    this.addChild(this._scroller, this._close, this._expand);
    this._close.addEvent(SimpleCall.ACTION, () => this.raise('cancel'));
    this._expand.addEvent(SimpleCall.ACTION, this.switchExpanded, this);
    this._text.addEvent(SimpleCall.LINK, this.eventListenerLink, this);
    this.addEvent(MouseCall.DOWN, this.eventListenerDown, this);
    super.configurate();
  }

  show(message: string, time = -2, apply = '', cancel = '', data: NoticeDetails | null = null): void {
    // An update drops a press in progress. Otherwise its release could choose an action of the new
    // message that the player hadn't read.
    this.endPress();
    // Only swiping and resizing are stopped. A fade-in that is still running goes on to its end,
    // which raises "open".
    gsap.killTweensOf(this._motion, 'offset,contentHeight');
    this._message = message;
    this._actions = { apply, cancel };
    this._picture.notificationData = data;
    // The operator's picture takes the place of the status icon.
    this._statusIcon.visible = !data?.iconUrl;
    this._link.labelFormat = data?.linkName ?? '';
    this._motion.offset = 0;
    this.shownIn = performance.now();
    this.totalTime = time;
    this.currentTime = Math.max(time, 0);
    // The highlight answers a press, so it is shown only if a tap does something.
    this._highlight.visible = !!apply;
    this._close.visible = !!cancel;
    this._timer.stop();
    if (time > -2) this._timer.start();
    // The notice must be collapsed before refreshText() measures it, or the new text would be laid
    // out in full height.
    this.settleExpanded(false);
    this.refreshText();
    this.drawAlpha();
    // An update of a visible notice ends here, without a second fade or "open" event.
    if (this._phase !== 'hidden') return;
    this._phase = 'opening';
    this.tween({ internalAlpha: 1, duration: 0.24, ease: 'none' }, () => {
      this._phase = 'open';
      this.callEvent(SimpleCall.OPEN);
    });
  }

  /**
   * rest() sets the phase to hidden first, so a second call returns early and can't raise "close"
   * twice.
   */
  hide(): void {
    if (this._phase === 'hidden') return;
    this.rest();
    this.tween({ internalAlpha: 0, duration: 0.15, ease: 'none' }, () => this.callEvent(SimpleCall.CLOSE));
  }

  /**
   * Takes the notice away at once: there is no fade, and "close" isn't raised.
   */
  override store(): void {
    this.rest();
    this._picture.notificationData = null;
    super.store();
  }

  override destructor(): void {
    this.rest();
    this._timer.destructor();
    super.destructor();
  }

  override invalidateComplexLabel(): void {
    this._text.invalidateComplexLabel();
    this._link.invalidateComplexLabel();
    this.measure();
  }

  /**
   * Once the text scrolls, the press can no longer end as a tap or a dismissal. An offset from a
   * swipe is removed without an animation.
   */
  startScrolling(): void {
    this.endPress();
    gsap.killTweensOf(this._motion, 'offset');
    this._motion.offset = 0;
    this._scrolling = true;
    this.drawMotion();
  }

  stopScrolling(): void {
    this._scrolling = false;
  }

  isScrollingNow(): boolean {
    return this._scrolling;
  }

  interruptScrolling(): void {
    this._scroller.interruptScrolling();
  }

  updateScrolling(): void {}

  /** Calculates the size of the texts, both shortened and in full. */
  measure(): void {
    // The sizes come from the style's configuration, so there is nothing to measure before it
    // exists.
    if (!this._configured) return;
    const { left, right, statusWidth, close } = this.sizes;
    // Wraps both labels to the width and returns their joint height, in which an empty link counts
    // as 0. A maximum height of 0 means no limit. The labels keep the form of the latest call.
    const fit = (width: number, link: number, message: number) => {
      for (const [field, maxHeight] of [
        [this._link, link],
        [this._text, message],
      ] as const) {
        Object.assign(field, { maxWidth: width, maxHeight, useCutOff: maxHeight > 0 }).forceRedraw(true);
      }
      return this._text.height + (this._link.realLabel ? this._link.height : 0);
    };
    // What the status, the close button and the paddings leave for the text: with a maximum of
    // 400, paddings of 10, a status of 40 and a button of 30 it is 310.
    const limit = Math.max(this.maxWidth - left - statusWidth - close.width - right, 0);
    const expanded = fit(limit, 0, 0);
    // The short form is measured last, so a collapsed notice keeps it. An expanded one needs the
    // full form once more below.
    const wrapped = fit(limit, MAX_LINK_HEIGHT, MAX_MESSAGE_HEIGHT);
    this._measured = { wrapped, expanded, width: Math.max(this._text.width, this._link.width) };
    if (this._expanded) fit(limit, 0, 0);
    // The switch appears only if shortening saves height: 200 against 340 shows it, 90 against 90
    // doesn't.
    this._expand.visible = wrapped < expanded;
    this.drawLayout();
  }

  override drawLayout(): void {
    const { top, left, right, bottom, statusWidth, switcherHeight, close, picture } = this.sizes;
    const { offset, contentHeight } = this._motion;
    const textHeight = this._expanded ? this._measured.expanded : this._measured.wrapped;
    // While the notice expands, its height follows the tween but doesn't exceed the text. The
    // picture sets the least height in both forms.
    const inner = Math.max(picture.height, this._expanded ? Math.min(textHeight, contentHeight) : textHeight);
    const width = Math.max(this.minWidth, left + statusWidth + this._measured.width + close.width + right);
    const height = top + inner + bottom;
    // The notice's own x is its centre, so its parts start half a width to the left. At a width of
    // 300 and an offset of 40 they start at -190, since positive offsets point left.
    const x = -(Math.round(width / 2) + offset);
    // With the switch, the icons stay at the top and don't move as the height changes. Without it
    // they are centred: a size of 30 in a height of 80 starts at 25.
    const yOf = (size: number) => (this._expand.visible ? top : Math.round((height - size) / 2));
    const place = (element: LayoutElement, ...box: [number, number, number, number]) => {
      this.moveIt(element, x + box[0], box[1]);
      this.layoutIt(element, box[2], box[3]);
    };
    for (const ground of [this._background, this._highlight]) place(ground, 0, 0, width, height);
    place(this._statusGround, 0, 0, statusWidth, height);
    place(this._close, width - close.width, yOf(close.height), close.width, close.height);
    // The icon and the picture get the same box, as they stand in for each other.
    for (const status of [this._statusIcon, this._picture]) {
      place(
        status,
        Math.round((statusWidth - picture.width) / 2),
        yOf(picture.height),
        picture.width,
        picture.height,
      );
    }
    place(
      this._expand,
      Math.round(statusWidth / 2),
      height - Math.round(switcherHeight / 2),
      statusWidth,
      switcherHeight,
    );
    // The button turns when the notice expands. With the pivot in its middle it turns around its
    // own centre, which is why it is placed by that point above.
    this._expand.pivot.set(statusWidth / 2, switcherHeight / 2);
    const textWidth = width - statusWidth - left - right;
    // Centres a text that is lower than the picture: 40 within 60 is moved down by 10.
    const lift = Math.max(0, Math.round((inner - textHeight) / 2));
    place(this._scroller, statusWidth + left, top + lift, textWidth, inner - lift);
    // The content keeps its full height even if the scroller is lower. The difference is what can
    // be scrolled.
    this._content.setSize(textWidth, textHeight);
    this._link.y = this._text.height;
    // Expanding changes the height with the tween, so "resize" is raised along the way. A swipe
    // changes only the position and raises nothing.
    if (width === this._width && height === this._height) return;
    this._width = width;
    this._height = height;
    this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * Reads the style anew on each access. A hidden close button takes no space, and the picture's
   * box depends on whether the status icon is visible.
   */
  private get sizes() {
    const style = this._configurator!;
    const size = (key: string) => {
      const [width, height] = this.sizeOf(key);
      return { width, height };
    };
    return {
      ...this.paddingOf(),
      statusWidth: this.conv(style.pixel('statusWidth')),
      switcherHeight: this.conv(style.pixel('switcherHeight')),
      close: this._close.visible ? size('closeSize') : { width: 0, height: 0 },
      picture: size(this._statusIcon.visible ? 'statusIconSize' : 'statusPictureSize'),
    };
  }

  private refreshText(): void {
    let text = this._message;
    if (this.totalTime >= 0) {
      // Calculated from the clock and not by counting ticks, so late ticks add no error. Shown at
      // 5000 with a total of 10000, the notice has 7000 left at 8000.
      this.currentTime = Math.max(0, this.shownIn + this.totalTime - performance.now());
      // At zero only the refreshing stops. The notice stays visible until hide() or store() is
      // called.
      if (!this.currentTime) this._timer.stop();
      const left = `{timeInterval|${Math.round(this.currentTime)}|0|simplify|hideMinutes|showSeconds}`;
      // The time replaces the first placeholder, or follows the text if there is none.
      text = text.includes('%time%') ? text.replace('%time%', left) : `${text} ${left}`;
    }
    this._text.labelFormat = text;
    // With a time of -1 the format stays the same, so it is this call that has its template
    // evaluated again.
    this.invalidateComplexLabel();
  }

  private rest(): void {
    this._phase = 'hidden';
    gsap.killTweensOf([this._motion, this._expand]);
    this.endPress();
    this._timer.stop();
  }

  private tween(vars: gsap.TweenVars, onComplete = () => {}): void {
    // With "auto", a new tween replaces others only for the values that both change. A fade and a
    // slide can therefore run at once.
    gsap.to(this._motion, { ...vars, overwrite: 'auto', onUpdate: () => this.drawMotion(), onComplete });
  }

  private drawMotion(): void {
    this.drawAlpha();
    this.drawLayout();
  }

  private drawAlpha(): void {
    const { internalAlpha, externalAlpha, offset } = this._motion;
    // At a width of 300, an offset of 75 gives 0.5 and so a factor of 0.8. Without an offset the
    // division is skipped, as a width of 0 would make it NaN.
    const inPlace = offset ? Math.max(0, 1 - Math.abs(offset) / (this.width / 2)) : 1;
    this.alpha = MathQV.round(internalAlpha * externalAlpha * (0.6 + 0.4 * inPlace), 4);
  }

  private switchExpanded(): void {
    if (this._phase === 'hidden') return;
    const growing = !this._expanded;
    const { wrapped, expanded } = this._measured;
    const pace = { duration: growing ? 0.25 : 0.2, ease: 'sine.out' };
    // Both stay off until the tween ends, so that a second tap can't start the opposite change
    // halfway.
    this._scroller.enabled = this._expand.enabled = false;
    if (growing) {
      // The full text is laid out at once, but the height starts at the shortened one, so the
      // notice grows without a jump. When it shrinks, the full text stays until the tween has
      // ended.
      this._expanded = true;
      this._motion.contentHeight = wrapped;
      this.measure();
    }
    gsap.to(this._expand, { ...pace, rotation: Math.PI });
    // The visible height is limited: a text that grows from 200 to 700 stops at 500, and the rest
    // is reached by scrolling.
    this.tween({ ...pace, contentHeight: growing ? Math.min(expanded, MAX_LABELS_HEIGHT) : wrapped }, () => {
      this.settleExpanded(growing);
      this.measure();
    });
  }

  /**
   * Puts the notice into one of its two resting forms, at the end of the tween or directly from
   * show(). Only an expanded text can be scrolled, and a collapsed one returns to its beginning.
   */
  private settleExpanded(expanded: boolean): void {
    // An interrupted turn would otherwise go on and overwrite the rotation set below.
    gsap.killTweensOf(this._expand);
    this._expanded = this._scroller.enabled = expanded;
    if (!expanded) this._scroller.vPosition = 0;
    Object.assign(this._expand, {
      enabled: true,
      rotation: 0,
      icon: `${SKIN}IconSwitch${expanded ? 'Collapse' : 'Expand'}`,
    });
  }

  private eventListenerDown(_type: string, _target: unknown, { stageX, subTargets }: ClickData): void {
    const { apply, cancel } = this._actions;
    // If the message contains a link, presses on the text are left to the label.
    const linked = this._message.includes('<a href=');
    const elsewhere = subTargets.some(
      hit => hit === this._close || hit === this._expand || (linked && hit === this._text),
    );
    // A press counts only on the open front notice, and only if a tap or a dismissal has an
    // action.
    if (this._phase !== 'open' || !this.active || this._scrolling || elsewhere || !(apply || cancel)) return;
    this.endPress();
    const swipe = (this._swipe = new NoticeSwipe(stageX, performance.now(), !!apply, !!cancel));
    this._highlight.alpha = 1;
    this._whilePressed.on(this, {
      // Leaving the notice rules out a tap, but a swipe may go on. The assignment yields false,
      // which becomes the highlight's alpha of 0.
      [MouseCall.OUT]: () => (this._highlight.alpha = Number((swipe.canApply = false))),
    });
    // Listens on the stage, because the pointer may leave the notice before it is released.
    this._whilePressed.on(Resolution.stage, {
      [MouseCall.MOVE]: this.eventListenerMove,
      [MouseCall.UP]: this.eventListenerUp,
      [MouseCall.LEAVE]: () => (this.endPress(), this.slide(0)),
    });
  }

  private eventListenerMove(_type: string, _target: unknown, { stageX }: ClickData): void {
    const swipe = this._swipe!;
    swipe.move(stageX, performance.now());
    // Until the movement counts as a swipe, the notice neither moves nor loses its highlight.
    if (!swipe.swiping) return;
    this._highlight.alpha = 0;
    // The text must not scroll while the notice follows the finger.
    this._scroller.enabled = false;
    this._motion.offset = swipe.offset;
    this.drawMotion();
  }

  private eventListenerUp(_type: string, _target: unknown, { stageX }: ClickData): void {
    // Must come before endPress(), which discards the swipe. Pressed at 300 and released at 270
    // after 100 ms, this is a flick to the left: the choice is "cancel" and the offset 60.
    const { choice, offset } = this._swipe!.release(stageX, performance.now());
    this.endPress();
    // An offset of 0 is a valid target that brings the notice back, so the test is for undefined.
    if (offset !== undefined) this.slide(offset);
    if (choice) this.raise(choice);
  }

  private slide(offset: number): void {
    this.tween({ offset, duration: 0.15, ease: 'sine.in' });
  }

  /**
   * Also called when there is no press. It gives scrolling back only to an expanded notice, since
   * a swipe had turned it off.
   */
  private endPress(): void {
    this._whilePressed.clear();
    this._swipe = undefined;
    this._highlight.alpha = 0;
    this._scroller.enabled = this._expanded;
  }

  /**
   * Used by the close button and by gestures. The check ignores input during both fades, so a
   * notice on its way out can't report a choice.
   */
  private raise(choice: 'apply' | 'cancel'): void {
    if (this._phase === 'open')
      this.callEvent(SimpleCall.ACTION, { action: this._actions[choice], notificationId: this.id });
  }

  private eventListenerLink(
    _type: string,
    _label: unknown,
    { linkText: url, target }: { linkText: string; target?: string },
  ): void {
    // Names this notice as the origin of the link.
    const sourceReferrer = `${UiReferrer.PLAYER_NOTIFICATION}:${this.id}`;
    this.callEvent(SimpleCall.LINK, { action: this._actions.apply, url, target, sourceReferrer });
  }
}

// The scroller is given this class as its controller, so the class is marked with that interface.
// The scrolling methods above belong to this role.
Interfaces.mark(NotificationMobile, 'IScrollController');
