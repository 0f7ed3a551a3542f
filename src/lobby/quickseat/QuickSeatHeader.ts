/*
 * Draws a quick-seat block as a picture with two texts on top, either at a fixed size or with a
 * height that follows a pull. New data redraws the properties, which end in a layout; a new height
 * or orientation asks for a new size instead. In the auto-size case, the layout turns the pulled
 * height into the real one and moves the texts between their open and collapsed places. A change
 * in height is reported with a resize event.
 */
import { gsap } from 'gsap';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SkinScaleType } from '../../display/skins/SkinScaleType';
import { SkinType } from '../../display/skins/SkinType';
import { DeviceOrientation } from '../../display/stage/DeviceOrientation';
import type { ImageConfig } from '../../display/style/ImageConfig';
import { autoSizing } from '../../framework/components/autoSizing';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import type { QuickSeatBlock } from '../../net/parsers/lobby/QuickSeatParser';
import { autoLabel } from '../widgetParts';

const FORMAT = 'quickseatListCellText';
const BANNER: ImageConfig = {
  scaleType: SkinScaleType.PROPORTIONAL,
  fillType: ['bottom', 'right'],
  dynamicAtlasId: 'banners',
};

/**
 * Returns the height of a header for the height of a pull. Above the maximum, the header resists more and
 * more.
 */
export const stretched = (wanted: number, least: number, most: number): number =>
  Math.max(least, wanted > most ? Math.round(most + 150 * Math.atan((wanted - most) / 200)) : wanted);

/**
 * Banner of a quick-seat block with title and description. It is a tile, or the header of the panel, which
 * can collapse.
 */
export class QuickSeatHeader extends autoSizing(ComplexQVComponent) {
  static readonly CS_SOURCE_SIZE = 'sourceSize';
  static readonly CS_LABEL_HEIGHT = 'labelHeight';
  /** Above this height, the header counts as expanded. */
  static readonly ANIMATION_EDGE = 250;

  private readonly _content = Object.assign(new Content(), { invalidateComplexLabels: true });
  private readonly _title = autoLabel({ useTextHint: false });
  private readonly _description = autoLabel({ wordWrap: true, useTextHint: false });
  private _banner: SkinObject | undefined;
  private _bannerUrl = '';
  private _data: QuickSeatBlock | null = null;
  private _orientation = '';
  /**
   * The pulled height in whole pixels, before the resistance above the maximum is applied. 0 means
   * that none is set yet.
   */
  private _progressHeight = 0;
  /** State for which the texts were last placed. */
  private _placed = { limits: '', expanded: true };

  override destructor(): void {
    // Running tweens would otherwise go on writing to the header and its content after they are
    // destroyed.
    gsap.killTweensOf([this, this._content]);
    SkinsManager.storeSkin(this._banner);
    this._banner = undefined;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const format = this._configurator!.string('format', FORMAT);
    this._title.format = `${format}.text`;
    this._description.format = `${format}.subText`;
    this.addChild(this._content).addChild(this._title, this._description);
    // Data may have been set before this point, so it is drawn now.
    this.drawProperties();
  }

  get data(): QuickSeatBlock | null {
    return this._data;
  }

  set data(value: QuickSeatBlock | null) {
    if (value === this._data) return;
    this._data = value;
    // An empty string matches no real pair of limits, so the next layout places the texts at once
    // instead of sliding them.
    this._placed.limits = '';
    this.invalidateProperties();
  }

  get progressHeight(): number {
    return this._progressHeight;
  }

  /**
   * A pull takes over from a spring-back that is still running. A change that rounds to the
   * current height, such as 120.4 for 120, is ignored.
   */
  set progressHeight(value: number) {
    if (Math.round(value) === this._progressHeight) return;
    gsap.killTweensOf(this, 'bounceHeight');
    this.bounceHeight = value;
  }

  get bounceHeight(): number {
    return this._progressHeight;
  }

  /**
   * The spring-back animates this property rather than progressHeight, whose setter would stop the
   * very tween that writes to it.
   */
  set bounceHeight(value: number) {
    this._progressHeight = Math.round(value);
    this.invalidateSize();
  }

  springBack(): void {
    // Only a header pulled beyond its maximum moves back; between the limits it stays where it was
    // left.
    if (this._progressHeight > this.maxHeight)
      gsap.to(this, { bounceHeight: this.maxHeight, duration: 0.2, overwrite: true });
  }

  setOrientation(orientation: string): void {
    this._orientation = orientation;
    this._placed.limits = '';
    this.invalidateSize();
  }

  override drawProperties(): void {
    const { bannerUrl = '', header = '', description = '' } = this._data ?? {};
    // The same address keeps its picture, so a block that differs only in its texts doesn't load
    // it again.
    if (bannerUrl !== this._bannerUrl) {
      SkinsManager.storeSkin(this._banner);
      this._bannerUrl = bannerUrl;
      // Index 0 puts the picture behind the texts.
      this._banner = bannerUrl
        ? this.addChildAt(SkinsManager.createSkin(SkinType.IMAGE, bannerUrl, BANNER), 0)
        : undefined;
      // After an error, load the picture again for the next block.
      this._banner?.addEvent(SimpleCall.VALID, (_type, _banner, valid) => {
        if (!valid) this._bannerUrl = '';
      });
    }
    Object.assign(this._title, { visible: !!header, labelFormat: header });
    Object.assign(this._description, { labelFormat: description });
    this.drawLayout();
  }

  override drawLayout(): void {
    // The height is read before anything is resized, for the comparison at the end.
    const { _banner: banner, _configurator: style, height: before } = this;
    // Without a banner, and so without a banner address, nothing is laid out.
    if (!banner || !style) return;
    let padding = this.paddingOf(
      this._orientation === DeviceOrientation.PORTRAIT ? 'paddingPortrait' : 'padding',
    );
    this._description.y = padding.gap;
    this._description.visible = !!this._data?.description && !style.boolean('hideDescription');
    if (this.isAutoSize) {
      const { minHeight, maxHeight } = this;
      // A header without a pulled height starts fully open. A height of 0 is treated the same way.
      this._progressHeight ||= maxHeight;
      // With limits of 100 and 300, a pull of 50 gives 100, and 250 stays 250. A pull of 500 gives
      // 300 + 150 * atan(1), rounded to 418. However far the pull goes, the excess stays below
      // 236.
      this.renderSize(
        this.maxWidth || this.minWidth || this.width,
        stretched(this._progressHeight, minHeight, maxHeight),
      );
      this.moveTexts(padding);
      // A header that can collapse takes its text width from the collapsed padding even while
      // open, so the width available to the texts doesn't change with the height.
      if (minHeight !== maxHeight) padding = this.paddingOf('paddingCollapsed');
    } else this._content.setPosition(padding.left, padding.top);

    const { width, height } = this;
    // A tile can have a picture of its own size, which is aligned to the bottom right: 300 wide in
    // a tile of 400 starts at x 100. Without a configured size, the picture fills the area.
    const size = this.isAutoSize ? undefined : style.size(QuickSeatHeader.CS_SOURCE_SIZE);
    banner.setSize(size ? this.conv(size.width) : width, size ? this.conv(size.height) : height);
    banner.setPosition(width - banner.width, height - banner.height);
    // The lower bound keeps a very narrow header from giving the texts a negative width.
    this._title.maxWidth = this._description.maxWidth = Math.max(0, width - padding.left - padding.right);
    this._description.maxHeight = this.conv(style.pixel(QuickSeatHeader.CS_LABEL_HEIGHT));
    if (height !== before) this.callEvent(SimpleCall.RESIZE);
  }

  private moveTexts(open: { left: number; top: number }): void {
    const limits = `${this.minHeight} ${this.maxHeight}`;
    // A header with equal limits can't collapse, so it counts as expanded even at a height of 120.
    const expanded =
      this._progressHeight > QuickSeatHeader.ANIMATION_EDGE || this.minHeight === this.maxHeight;
    const { limits: limitsBefore, expanded: expandedBefore } = this._placed;
    // The layout runs for each step of a pull. Leaving early lets a slide that has begun continue
    // undisturbed.
    if (limits === limitsBefore && expanded === expandedBefore) return;
    this._placed = { limits, expanded };
    const { left: x, top: y } = expanded ? open : this.paddingOf('paddingCollapsed');
    gsap.killTweensOf(this._content);
    // With unchanged limits, the pull has just crossed the edge, for example from 260 to 240, and
    // the texts slide. New limits, or limits that were reset, place them directly.
    if (limits === limitsBefore) gsap.to(this._content, { x, y, duration: 0.13, ease: 'none' });
    else this._content.setPosition(x, y);
  }
}

Interfaces.mark(QuickSeatHeader, 'IDataElement', 'IOrientationDependent', 'ICollapsableScrolling');
