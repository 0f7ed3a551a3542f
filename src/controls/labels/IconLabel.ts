/*
 * Arranges a background, a text and an optional icon, side by side or stacked. Changes of the icon
 * or the tints are recorded and invalidate the look. Drawing then has three steps: the styles
 * fetch the icon, the properties fill the text, and the layout measures both and places them, so
 * it must come last. Icon skins are borrowed from SkinsManager and go back there when the icon is
 * redrawn, or when the component is stored or destroyed.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Interfaces } from '../../core/events/Interfaces';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import type { PixelSize } from '../../core/geometry/PixelSize';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Background } from '../../framework/components/Background';
import { SkinnableQVComponent } from '../../framework/components/SkinnableQVComponent';
import { Style } from '../contracts/Style';
import { Label } from './Label';
import { TemplatedComponent } from './TemplatedComponent';

/**
 * Text with a background and an icon on one side. The label fills its size or, if it is auto-sized, fits its
 * content.
 */
export class IconLabel extends TemplatedComponent {
  static readonly CS_USE_WORD_WRAP = 'useWordWrap';
  static readonly CS_AUTOSIZE_FROM_ICON = 'autosizeFromIcon';
  static readonly CS_AUTOSIZE_FROM_MAX_HEIGHT = 'autosizeFromMaxHeight';
  static readonly ICON_DIR_TOP = 'top';
  static readonly ICON_DIR_LEFT = 'left';
  static readonly ICON_DIR_RIGHT = 'right';
  static readonly ICON_DIR_BOTTOM = 'bottom';

  protected readonly _background = new Background();
  protected readonly _textEntity = new Label();
  protected _iconEntity: SkinObject | undefined;
  protected _icon = '';
  protected _iconSize: PixelSize | undefined;
  protected _iconDirection: string = IconLabel.ICON_DIR_LEFT;
  protected _padding = PixelPadding.ZERO;
  protected _offsetText = PixelPoint.ZERO;
  protected _offsetIcon = PixelPoint.ZERO;
  private _autosizeFromIcon = false;
  private _autosizeFromMaxHeight = false;
  private _groundTint = 0;
  private _iconTint = 0;

  constructor() {
    super();
    this._textEntity.isAutoSize = true;
  }

  override destructor(): void {
    this.storeIcon();
    this._background.destructor();
    this._textEntity.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.addElement(this._background);
    this.addElement(this._textEntity);
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    this._iconSize = configurator.size(Style.ICON_SIZE);
    this._padding = configurator.padding(Style.PADDING, PixelPadding.ZERO);
    this._offsetText = configurator.point(Style.OFFSET_TEXT, PixelPoint.ZERO);
    this._offsetIcon = configurator.point(Style.OFFSET_ICON, PixelPoint.ZERO);
    this._iconDirection = configurator.string('iconDirection', IconLabel.ICON_DIR_LEFT);
    this._autosizeFromIcon = configurator.boolean(IconLabel.CS_AUTOSIZE_FROM_ICON);
    this._autosizeFromMaxHeight = configurator.boolean(IconLabel.CS_AUTOSIZE_FROM_MAX_HEIGHT);
    this._textEntity.wordWrap = configurator.boolean(IconLabel.CS_USE_WORD_WRAP, true);
  }

  override store(): void {
    this.storeIcon();
    super.store();
  }

  override restore(): void {
    super.restore();
    // `store` has given the icon back, so the styles must be drawn again to fetch one.
    this.invalidateLook();
  }

  get skin(): string {
    return this._background.skin;
  }

  set skin(value: string) {
    this._background.skin = value;
  }

  get icon(): string {
    return this._icon;
  }

  set icon(value: string | null | undefined) {
    // Null and undefined count as an empty name, which means no icon.
    if ((value ?? '') === this._icon) return;
    this._icon = value ?? '';
    this.invalidateLook();
  }

  /** The tint of the background, and of the icon if it has none. 0 means no tint. */
  override get tint(): number {
    return this._groundTint;
  }

  override set tint(value: number) {
    // `Number` also accepts numeric text, so "255" and 255 are the same tint.
    if (Number(value) === this._groundTint) return;
    this._groundTint = Number(value);
    // 0 only means "no tint" in this class, so the background gets the default tint instead.
    this._background.tint = this._groundTint || SkinnableQVComponent.DEFAULT_TINT;
    this.invalidateLook();
  }

  get iconTint(): number {
    return this._iconTint;
  }

  set iconTint(value: number) {
    if (value === this._iconTint) return;
    this._iconTint = value;
    this.invalidateLook();
  }

  get maxChars(): number {
    return this._textEntity.maxChars;
  }

  set maxChars(value: number) {
    this._textEntity.maxChars = value;
    // Another limit can change the measured text, and an auto-sized label follows its text.
    this.invalidateSize();
  }

  override drawStyles(): void {
    this._textEntity.format = this._format;
    // The old icon must go back first, because the next call overwrites the only reference to it.
    this.storeIcon();
    this.drawStylesIcon();
  }

  drawStylesIcon(): void {
    const icon = (this._iconEntity = this._icon ? SkinsManager.getSkin(this.theme, this._icon) : undefined);
    if (!icon) return;
    // The icon's own tint wins over the shared one. If both are 0, the tint of the skin isn't
    // touched.
    const tint = this._iconTint || this._groundTint;
    if (tint && SkinnableQVComponent.canTint(icon)) icon.tint = tint;
    this.addElement(icon);
  }

  override drawProperties(): void {
    this._label = this.expandedLabel;
    this.fill(this._textEntity, this._label);
  }

  override drawLayout(): void {
    this.drawLayoutIcon();
    if (this.isAutoSize) this.drawLayoutAutoSize();
    else this.drawLayoutNormal();
  }

  drawLayoutIcon(): void {
    // A configured size wins over the skin's own size. With neither a size nor an icon, there is
    // nothing to lay out.
    const size = this._iconSize?.convert(this.conv, this) ?? this._iconEntity?.getCoreSize();
    if (size) this.layoutIt(this._iconEntity, size.width, size.height);
  }

  drawLayoutNormal(): void {
    const { left, right } = this._padding.convert(this.conv, this);
    // With a width of 200, paddings of 10 on both sides, an icon 24 wide and a gap of 6, the text
    // gets 200 - 10 - 10 - 30 = 150. A stacked icon takes no width.
    const width = this.width - left - right - this.iconRoom().width;
    // Equal limits fix the width, while the height can follow the content. `drawLayoutFull` needs
    // the real height to centre the text.
    Object.assign(this._textEntity, {
      minWidth: width,
      maxWidth: width,
      minHeight: 0,
      maxHeight: this.height,
    });
    // Must come before the placement, which reads the new size of the text.
    this._textEntity.redraw();
    this._background.setSize(this.width, this.height);
    this.drawLayoutFull();
  }

  drawLayoutAutoSize(): void {
    const text = this._textEntity;
    const { top, left, right, bottom } = this._padding.convert(this.conv, this);
    const room = this.iconRoom();
    const wide = left + right + room.width;
    const high = top + bottom + room.height;
    // The limits apply to the whole label, so paddings and icon are taken off for the text. With
    // 50 taken off, 120 becomes 70, but a limit of 0 stays 0 and doesn't become -50.
    text.minWidth = this.minWidth && this.minWidth - wide;
    text.maxWidth = this.maxWidth && this.maxWidth - wide;
    text.minHeight = this.minHeight && this.minHeight - high;
    text.maxHeight = this.maxHeight && this.maxHeight - high;
    text.redraw();
    // Only an icon beside the text can decide the inner height. The height of a stacked one is
    // already part of `high`.
    const beside = room.width ? this._iconEntity : undefined;
    let inner = text.height;
    // With an icon 32 high and a text 40 high, the first flag gives 32, so the text reaches over
    // the paddings, and the second gives 40. If both are set, the first wins.
    if (beside && this._autosizeFromIcon) inner = beside.height;
    else if (beside && this._autosizeFromMaxHeight) inner = Math.max(beside.height, inner);
    this._background.setSize(wide + text.width, high + inner);
    this.drawLayoutFull();
    // The component takes over the size of the background, which was computed from the content.
    this.resize(this._background.width, this._background.height);
  }

  /** Places text and icon inside the paddings of the background. */
  drawLayoutFull(): void {
    const { top, left, right, bottom, gap } = this._padding.convert(this.conv, this);
    const ground = this._background;
    const text = this._textEntity;
    const icon = this.shownIcon;
    const stacked = !!icon && this.stacked;
    const iconLast =
      this._iconDirection === IconLabel.ICON_DIR_RIGHT || this._iconDirection === IconLabel.ICON_DIR_BOTTOM;
    // The position of the next part on the main axis. With a left padding of 10, an icon 24 wide
    // and a gap of 6, the icon starts at 10 and the text at 40.
    let along = stacked ? top : left;
    for (const part of iconLast ? [text, icon] : [icon, text]) {
      if (!part) continue;
      // Across the main axis, each part is centred between the paddings.
      const x = stacked ? left + (ground.width - left - right - part.width) / 2 : along;
      const y = stacked ? along : top + (ground.height - top - bottom - part.height) / 2;
      const offset = (part === text ? this._offsetText : this._offsetIcon).convert(this.conv, this);
      // The offsets are added after the rounding and don't change `along`, so moving one part
      // leaves the other in place.
      part.setPosition(Math.round(ground.x + x) + offset.x, Math.round(ground.y + y) + offset.y);
      along += (stacked ? part.height : part.width) + gap;
    }
  }

  storeIcon(): void {
    // The reference is dropped right after this, so a second call, such as `destructor` after
    // `store`, can't give the same skin back twice.
    SkinsManager.storeSkin(this._iconEntity);
    this._iconEntity = undefined;
  }

  private get shownIcon(): SkinObject | undefined {
    // A hidden icon counts as none: it takes no room and isn't placed.
    return this._iconEntity?.visible ? this._iconEntity : undefined;
  }

  private get stacked(): boolean {
    return (
      this._iconDirection === IconLabel.ICON_DIR_TOP || this._iconDirection === IconLabel.ICON_DIR_BOTTOM
    );
  }

  /** Returns the space that the icon and its gap take from the text. */
  private iconRoom(): { width: number; height: number } {
    const icon = this.shownIcon;
    const gap = this.conv(this._padding.gap);
    // At most one of the two is above 0: the width for an icon beside the text, the height for a
    // stacked one.
    return {
      width: icon && !this.stacked ? Math.round(icon.width + gap) : 0,
      height: icon && this.stacked ? Math.round(icon.height + gap) : 0,
    };
  }

  private invalidateLook(): void {
    // Another icon can have another size, so the layout is invalidated together with the styles.
    this.invalidateStyles();
    this.invalidateSize();
  }
}

Interfaces.mark(IconLabel, 'ISkinned', 'IIconElement');
