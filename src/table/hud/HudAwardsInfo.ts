/*
 * Shows the awards of one seat as pairs of image and label inside a scroller. A change of the
 * awards service or of the seat's data leads to drawProperties, which fetches the awards and
 * creates the pairs, while drawLayout measures and places them. Images are borrowed from the skin
 * store and returned on every redraw, whereas labels stay and are reused by index. The strip also
 * acts as the scroller's controller and keeps the flag that says whether scrolling is going on.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Label } from '../../controls/labels/Label';
import { ScrollerMobile } from '../../controls/scrolling/ScrollerMobile';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SkinType } from '../../display/skins/SkinType';
import { Content } from '../../framework/components/Content';
import type { IScrollController } from '../../framework/info/infoMarkers';
import { MedalTypes } from '../../net/vocabulary/players/MedalTypes';
import { NetworkServices } from '../../services/NetworkServices';
import { operatorText } from '../game/subjects/messages';
import { SeatBlock } from './SeatBlock';

const KINDS = [MedalTypes.ICON, MedalTypes.MEDAL, MedalTypes.PRIVATE_MEDAL];

/**
 * Awards of a player in a row or column. Each has an image and its name below it. Scrolls if it is too long.
 */
export class HudAwardsInfo extends SeatBlock<{ id: string; medalId: string }[]> implements IScrollController {
  protected override _instantDraw = false;
  protected readonly path = 'playerInfo.awards';
  private readonly _content = Object.assign(new Content(), { fill: true });
  private readonly _scroller = new ScrollerMobile();
  private readonly _awards: SkinObject[] = [];
  /** One label for each award. Unused ones are hidden. */
  private readonly _labels: Label[] = [];
  private _vertical = true;
  private _scrollActive = false;

  override destructor(): void {
    if (this.destroyed) return;
    // Unsubscribing comes first, so the service can't trigger a redraw of a strip that is being
    // taken apart.
    this.listen('removeEvent');
    this.dropAwards();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { style, theme, _content: content } = this;
    this.addChild(Object.assign(this._scroller, { style, theme, content, controller: this }));
    this.listen('addEvent');
    this.follow();
  }

  /**
   * Detaches from the service, scrolls back to the start and gives up the images, so that a stored
   * strip holds no skins. restore subscribes again.
   */
  override store(): void {
    this.listen('removeEvent');
    this._scroller.vPosition = this._scroller.hPosition = 0;
    this.dropAwards();
    super.store();
  }

  override restore(): void {
    this.listen('addEvent');
    super.restore();
  }

  get vertical(): boolean {
    return this._vertical;
  }

  set vertical(value: boolean) {
    // Direction affects only the layout, so the awards aren't fetched again.
    this._vertical = value;
    this.invalidateSize();
  }

  startScrolling(): void {
    this._scrollActive = true;
  }

  updateScrolling(): void {}

  stopScrolling(): void {
    this._scrollActive = false;
  }

  isScrollingNow(): boolean {
    return this._scrollActive;
  }

  interruptScrolling(): void {
    this._scroller.interruptScrolling();
  }

  override drawProperties(): void {
    this.dropAwards();
    // An empty seat has no entry and is treated as having no awards.
    const medals = NetworkServices.awards.formPlayerAwards(this.entry ?? [], KINDS);
    medals.forEach(({ name, bigImageId = '' }, index) => {
      const image = SkinsManager.createSkin(SkinType.IMAGE, bigImageId);
      // An image that isn't loaded yet triggers a new layout once it becomes valid.
      if (!image.valid) image.addEvent(SimpleCall.VALID, this.drawLayout, this);
      this._awards.push(this._content.addChild(image));
      const look = { theme: this.theme, format: this.format, isAutoSize: true, wordWrap: false };
      // Label n belongs to award n. It is created once and later only made visible again with a
      // new text.
      const label = (this._labels[index] ??= this._content.addChild(Object.assign(new Label(), look)));
      Object.assign(label, { visible: true, labelFormat: operatorText(name) });
    });
  }

  override drawLayout(): void {
    const { width, height, _configurator: style, _content: content, _vertical: vertical } = this;
    if (!width || !height || !style) return;
    const { top, left, right, bottom, gap } = this.paddingOf();
    const [iconWidth, iconHeight] = this.sizeOf('iconSize');
    const below = iconHeight + this.conv(style.pixel('iconGap'));
    let along = vertical ? top : left;
    this._awards.forEach((image, index) => {
      const label = this._labels[index]!;
      label.maxWidth = vertical ? width - left - right : 0;
      // The label must be redrawn with its new limit before its width and height are read below.
      label.redraw();
      // In a row, an award is as wide as the wider of its icon and its name.
      const [wide, high] = [Math.max(iconWidth, label.width), below + label.height];
      const middle = vertical ? width / 2 : along + wide / 2;
      const y = vertical ? along : Math.round((height - high) / 2);
      image.setSize(iconWidth, iconHeight);
      image.setPosition(Math.round(middle - iconWidth / 2), y);
      // In a column the name is centred between the paddings, but the image across the full width,
      // so the two middles differ when left and right padding do.
      const labelMiddle = vertical ? (left + width - right) / 2 : middle;
      label.setPosition(Math.round(labelMiddle - label.width / 2), y + below);
      along += (vertical ? high : wide) + gap;
    });
    // Takes off the gap added after the last award. Three awards of 60 with gap 6 and paddings of
    // 4 give 4 + 3 * 66 - 6 + 4 = 200.
    const length = Math.max(0, along - gap + (vertical ? bottom : right));
    // Centres a short strip. One longer than the space starts at 0 and scrolls.
    const start = Math.max(0, Math.round(((vertical ? height : width) - length) / 2));
    this._scroller.setSize(width, height);
    content.setSize(vertical ? width : length, vertical ? length : height);
    content.setPosition(vertical ? 0 : start, vertical ? start : 0);
  }

  private listen(operation: 'addEvent' | 'removeEvent'): void {
    // Adding and removing go through the same callback and scope, so that removal finds the
    // listener.
    NetworkServices.awards[operation](SimpleCall.CHANGE, this.drawSeat, this);
  }

  private dropAwards(): void {
    // splice empties the list before the loop. Each image loses its listener before it is stored,
    // or its next user could trigger a layout here.
    for (const image of this._awards.splice(0)) {
      image.removeEvent(SimpleCall.VALID, this.drawLayout, this);
      SkinsManager.storeSkin(image);
    }
    for (const label of this._labels) label.visible = false;
  }
}

Interfaces.mark(HudAwardsInfo, 'IScrollController');
