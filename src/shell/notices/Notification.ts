/*
 * Fills, sizes and fades one notice whose width is given and whose height follows its text. show()
 * stores the data, starts the timer if the text has to be renewed, lays everything out and fades
 * in, while a repeated call just replaces the content. hide() fades out and then reports the
 * closing through the same event as the close button. The opacity is the product of separate
 * factors in `_look`, so the fade, the owner's setting and a swipe don't overwrite each other.
 * Hiding, storing and destroying share rest(), which stops the tweens, the timer and the pointer
 * events.
 */
import { gsap } from 'gsap';
import { TButton } from '../../controls/buttons/TButton';
import { Label } from '../../controls/labels/Label';
import { createScroller } from '../../controls/scrolling/createScroller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { MathQV } from '../../core/utils/MathQV';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { MouseCall } from '../../display/objects/MouseCall';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { LayoutElement } from '../../framework/components/QVComponent';
import type { NoticeDetails } from './INotification';
import { NotificationIcon } from './NotificationIcon';

const SKIN = 'notification';

const ground = (suffix: string) => Object.assign(new Background(), { skin: SKIN + suffix });

/**
 * Notice of the operator at a desktop table, with a picture, a scrolling text and a link. Raises "open",
 * "action" when it closes, "link", and "activate" and "deactivate" for the pointer.
 */
export class Notification extends ComplexQVComponent {
  id = '';
  state = 'time';
  priority = 0;
  active = false;
  minWidth = 0;
  minHeight = 0;
  maxHeight = 0;
  shownIn = 0;
  totalTime = 0;
  currentTime = -1;
  /** True once the notice has faded in. */
  opened = false;

  private readonly _background = ground('MainFon');
  private readonly _frame = ground('IconBg');
  private readonly _mission = ground('IconMission');
  private readonly _picture = new NotificationIcon();
  private readonly _scroller = createScroller();
  private readonly _text = Object.assign(new Label(), {
    format: `${SKIN}Text.info`,
    isAutoSize: true,
    wordWrap: true,
  });
  private readonly _close = Object.assign(new TButton(), {
    style: SKIN,
    skin: `${SKIN}IconClose`,
    hideLabel: true,
    action: 'close',
  });
  private readonly _link = Object.assign(new TButton(), {
    style: 'link',
    skin: `${SKIN}ButtonLink`,
    format: 'buttonNotificationLinkText',
    isAutoSize: true,
    action: 'redirect',
  });
  /**
   * Evaluates the text's template again each second, so that times within it stay current.
   */
  private readonly _timer = new UpdateTimer(1000, 0, () => this.invalidateComplexLabel());
  private readonly _pointer = new Subscriptions();
  /**
   * Tweens change `internalAlpha` here and not the component's alpha, which drawAlpha() calculates
   * from the three values.
   */
  private readonly _look = { internalAlpha: 0, externalAlpha: 1, removeDelta: 0 };
  private _pictureMask: MaskSkin | undefined;
  /**
   * True from show() until rest(). It separates a first display, which fades in, from an update.
   */
  private _shown = false;

  constructor() {
    super();
    this.style = SKIN;
    this.alpha = 0;
  }

  get notificationData(): NoticeDetails | null {
    return this._picture.notificationData;
  }

  /**
   * A mission award reserves the picture's square even without an image address.
   */
  get hasIcon(): boolean {
    return !!(this.notificationData?.iconUrl || this.notificationData?.isMissionAward);
  }

  set externalAlpha(value: number) {
    this._look.externalAlpha = value;
    this.drawAlpha();
  }

  /** Distance that the player has swiped the notice, in pixels. */
  set removeDelta(value: number) {
    this._look.removeDelta = value;
    this.drawAlpha();
  }

  override configurate(): void {
    this._scroller.content = this._text;
    this.addChild(
      this._background,
      this._frame,
      this._mission,
      this._picture,
      this._scroller,
      this._close,
      this._link,
    );
    this._close.addEvent(SimpleCall.ACTION, this.raiseClose, this);
    this._link.addEvent(SimpleCall.ACTION, (_type, _button, data) => this.callEvent(SimpleCall.LINK, data));
    super.configurate();
    // The mask is optional: without this shape in the configuration the picture stays unmasked.
    const shape = this._configurator!.shape('maskConfig');
    if (shape) this._picture.mask = this._pictureMask = this.addChild(new MaskSkin(shape));
  }

  show(message: string, time = -2, _apply = '', _cancel = '', data: NoticeDetails | null = null): void {
    // The assignment runs the setter of `removeDelta`, so it also redraws the opacity. The special
    // times -1 and -2 are kept in `totalTime`, but give a `currentTime` of 0.
    Object.assign(this, {
      shownIn: performance.now(),
      totalTime: time,
      currentTime: Math.max(time, 0),
      removeDelta: 0,
    });
    // Must come before the visibility of the frame is set, since `hasIcon` reads the data back
    // from the picture.
    this._picture.notificationData = data;
    this._text.labelFormat = message;
    this._scroller.vPosition = 0;
    this._frame.visible = this.hasIcon;
    this._mission.visible = !!data?.isMissionAward;
    this._link.visible = !!data?.webLink;
    this._link.labelFormat = data?.linkName ?? '';
    this._link.icon = SKIN + (data?.webLink?.includes('tournament') ? 'IconTournament' : 'IconRedirect');
    // Stopping first matters for an update: a notice that changes from a countdown to -2 would
    // otherwise go on being refreshed.
    this._timer.stop();
    if (time > -2) this._timer.start();
    this.drawLayout();
    // A notice that is already shown has its new content now and needs no second fade or "open"
    // event.
    if (this._shown) return;
    this._shown = true;
    this.fade(1, 0.24, () => {
      const tell = (type: string) => () => this.callEvent(type, { id: this.id });
      this.opened = true;
      this.callEvent(SimpleCall.OPEN);
      // Pointer events are reported only after the fade, until rest() removes them.
      this._pointer.on(this, {
        [MouseCall.OVER]: tell(SimpleCall.ACTIVATE),
        [MouseCall.OUT]: tell(SimpleCall.DEACTIVATE),
      });
    });
  }

  /**
   * rest() clears `_shown` at once, so a second call during the fade does nothing. It also ends an
   * unfinished fade-in, which would work against this one.
   */
  hide(): void {
    if (!this._shown) return;
    this.rest();
    this.fade(0, 0.15, () => this.raiseClose());
  }

  /**
   * Resets the notice without a fade or a closing event. Dropping the data lets the picture
   * release its image, and the zero opacity makes the next show() fade in from nothing.
   */
  override store(): void {
    this.rest();
    this.opened = false;
    this._look.internalAlpha = 0;
    this._picture.notificationData = null;
    super.store();
  }

  override destructor(): void {
    this.rest();
    this._timer.destructor();
    super.destructor();
  }

  /**
   * A new text can wrap to another number of lines, so the size has to be calculated again too.
   */
  override invalidateComplexLabel(): void {
    this._text.invalidateComplexLabel();
    this.invalidateSize();
  }

  /**
   * Works in a fixed order: the width is given, the text is wrapped to it, the height follows from
   * the text, and only then are the parts placed.
   */
  override drawLayout(): void {
    const style = this._configurator!;
    const place = (
      element: LayoutElement | undefined,
      x: number,
      y: number,
      width: number,
      height = width,
    ) => {
      this.moveIt(element, Math.round(x), Math.round(y));
      this.layoutIt(element, width, height);
    };
    const { top, left, right, bottom } = this.paddingOf();
    const around = this.paddingOf('picturePadding');
    const [linkWidth, linkHeight] = this._link.visible ? this.sizeOf('linkSize') : [0, 0];
    const [missionWidth, missionHeight] = this.sizeOf('iconSize');
    const border = this.conv(style.pixel('pictureBorder'));
    const close = this.conv(style.pixel('closeWidth'));
    const side = this.hasIcon ? (this.notificationData?.iconSize ?? 0) : 0;
    // With a picture, the text starts after the picture's square and its padding on both sides.
    const start = this.hasIcon ? around.left + side + around.right : left;
    const width = this.minWidth;

    // The height of the text is valid only after a redraw at the new width.
    this._text.maxWidth = width - start - right;
    this._text.forceRedraw(true);
    const least = Math.max(this.minHeight, this.hasIcon ? side + around.top + around.bottom : 0);
    // With a text of 100, a picture of 60, paddings of 20 in total and no link, the height is 120.
    // A text of 250 would need 270, so a maximum of 200 applies and the rest is left to the
    // scroller.
    const height = Math.min(
      Math.max(Math.max(side, this._text.height) + top + bottom + linkHeight, least),
      this.maxHeight,
    );
    place(this._background, 0, 0, width, height);
    place(this._close, width - right - close, top, close);
    // The frame extends past the picture by the border on each side: a picture of 60 with a border
    // of 2 has a frame of 64.
    place(this._frame, around.left - border, around.top - border, side + 2 * border);
    // The mask has to cover the same square as the picture it clips.
    for (const square of [this._picture, this._pictureMask]) place(square, around.left, around.top, side);
    place(
      this._mission,
      around.left + (side - missionWidth) / 2,
      around.top + (side - missionHeight) / 2,
      missionWidth,
      missionHeight,
    );
    place(this._scroller, start, top, width - start - right, height - top - bottom - linkHeight);
    // The link sizes itself to its label, so it must be redrawn before its width can align it to
    // the right edge.
    Object.assign(this._link, { maxWidth: linkWidth, minHeight: linkHeight, maxHeight: linkHeight }).redraw();
    this.moveIt(this._link, width - this._link.width, height - linkHeight);
    // The event tells of a real change of size only, so a listener isn't called for each redraw.
    if (width === this._width && height === this._height) return;
    this._width = width;
    this._height = height;
    this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * Leaves the opacity as it is, so that hide() can fade out from the current value.
   */
  private rest(): void {
    this._shown = false;
    gsap.killTweensOf([this, this._look]);
    this._pointer.clear();
    this._timer.stop();
  }

  private fade(internalAlpha: number, duration: number, onComplete: () => void): void {
    gsap.to(this._look, {
      internalAlpha,
      duration,
      ease: 'none',
      onUpdate: () => this.drawAlpha(),
      onComplete,
    });
  }

  private drawAlpha(): void {
    const { internalAlpha, externalAlpha, removeDelta } = this._look;
    // At a width of 200, a swipe of 50 gives 0.5 and so an opacity factor of 0.8. From 100 on the
    // factor stays at 0.6. An offset of 0 skips the division, which would yield NaN while the
    // width is still 0.
    const inPlace = removeDelta ? Math.max(0, 1 - Math.abs(removeDelta) / (this.width / 2)) : 1;
    this.alpha = MathQV.round(internalAlpha * externalAlpha * (0.6 + 0.4 * inPlace), 4);
  }

  /**
   * The close button raises this at once and without a fade, whereas hide() raises it after one.
   */
  private raiseClose(): void {
    this.callEvent(SimpleCall.ACTION, { action: SimpleCall.CLOSE, id: this.id });
  }
}
