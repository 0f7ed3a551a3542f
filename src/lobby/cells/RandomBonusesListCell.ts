/*
 * Draws the row of an unopened bonus and raises the action of that bonus from its button. Drawing
 * creates the parts when they are first needed: drawStyles makes the button and fetches the icon,
 * drawProperties sets the name, and drawLayout measures them all and derives the height of the
 * row. The icon is a borrowed skin, so both store and destructor give it back, and a later
 * drawStyles with data fetches one again.
 */
import { SpineClip } from '../../assets/clips/SpineClip';
import { BonusCell } from '../../controls/bonus/BonusCell';
import { TButton } from '../../controls/buttons/TButton';
import { AutosizeList } from '../../controls/lists/AutosizeList';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import { ActionSupport } from '../../display/objects/ActionSupport';
import type { SkinObject } from '../../display/skins/SkinObject';
import { bounded } from '../../framework/components/autoSizing';

interface RandomPrize {
  /** A label template. */
  readonly name: string;
  /**
   * Without an action, a click on the button raises nothing.
   */
  readonly action?: string;
}

/**
 * Random bonus that is not opened yet, with an animated icon and a name. In the desktop client it also has a
 * button.
 */
export class RandomBonusesListCell extends BonusCell<RandomPrize> {
  /**
   * Used if the style has no offset. Negative values move the icon to the left and up.
   */
  static readonly DFT_OFFSET_ICON = new PixelPoint('-7', '-7');
  static readonly DFT_ICON_SIZE = new PixelSize('37', '40');

  private readonly _title = this.addField();
  private _icon: SkinObject | undefined;
  private _button: TButton | undefined;

  constructor() {
    super();
    this.clickable = true;
    // The name has no height until it is on the stage, so update the size later.
    this._title.addEvent(SimpleCall.RESIZE, this.invalidateSize, this);
  }

  override destructor(): void {
    this.releaseIcon();
    super.destructor();
  }

  override store(): void {
    this.releaseIcon();
    super.store();
  }

  /** A list reacts to taps on a row only if the row has an action. Any text is enough. */
  get action(): string {
    // Only the mobile client exposes the real action here. In the desktop client the button raises
    // it, so the row returns the filler text even if the bonus has an action.
    return (AppInfo.mobile && this._data?.action) || 'not empty action';
  }

  override drawStyles(): void {
    super.drawStyles();
    const { theme, skin, style } = this;
    Object.assign(this._title, { theme, format: `${this.textStyle}.name` });
    this.visible = !!this._data;
    // Styles can be drawn more than once, so an existing button is kept instead of adding a second
    // one.
    if (!AppInfo.mobile && !this._button) {
      const labelFormat = '{locale|STR_BONUS_RANDOM_BONUS_COLLECT}';
      const button = Object.assign(new TButton(), {
        theme,
        style,
        skin: `${skin}Button`,
        isAutoSize: true,
        action: 'open',
        labelFormat,
      });
      button.addEvent(SimpleCall.ACTION, this.eventListenerCollect, this);
      this._button = this.addChild(button);
    }
    // The cells with these two names get no icon.
    const unseen = this.name === AutosizeList.SAMPLE_CELL || this.name === AutosizeList.EMPTY_CELL;
    if (!this._data || unseen) return;
    // The icon is kept across redraws and fetched again only after releaseIcon has cleared the
    // field.
    const icon = (this._icon ??= this.getSkin(`${skin}Icon`));
    if (icon) this.addChild(icon).clickable = false;
    if (icon instanceof SpineClip) icon.play('unseen');
  }

  override drawProperties(): void {
    this._title.labelFormat = this._data?.name ?? '';
  }

  override drawLayout(): void {
    const { _configurator: style, _title: title, _button: button } = this;
    if (!this._data || !style) return;
    const { CS_EXTERNAL_PADDING, DFT_ICON_SIZE, DFT_OFFSET_ICON } = RandomBonusesListCell;
    const [outer, inner] = [this.paddingOf(CS_EXTERNAL_PADDING), this.paddingOf()];
    const icon = style.size('iconSize', DFT_ICON_SIZE).convert(this.conv, this);
    const offset = style.point('offsetIcon', DFT_OFFSET_ICON);
    const width = bounded(this.width, this.minWidth, this.maxWidth);
    const [left, top] = [outer.left + inner.left, outer.top + inner.top];

    // The width of the button limits the name, so the button is redrawn first. The name follows
    // once its limit is set, because its height depends on it.
    button?.redraw();
    title.maxWidth = width - 2 * left - icon.width - inner.right - outer.right - (button?.width ?? 0);
    title.redraw();
    // With top 6, an icon 40 high and a name 18 high, the icon gets 6 and the name 6 + 22 / 2 =
    // 17.
    const centred = (height: number) => Math.round(top + (Math.max(icon.height, title.height) - height) / 2);
    // The offset is added after centring, so it moves the icon but not the name.
    const iconY = centred(icon.height) + this.conv(offset.y);
    title.setPosition(left + icon.width + inner.gap, centred(title.height));
    this.layoutIt(this._icon, icon.width, icon.height);
    this.moveIt(this._icon, left + this.conv(offset.x), iconY);
    // Centred on the icon in its shifted position, not on the row.
    button?.setPosition(
      width - button.width - inner.right,
      Math.round(iconY + (icon.height - button.height) / 2),
    );

    // The lower edge of the name or of the shifted icon counts, whichever is further down. A name
    // from 17 to 35 and an icon from -1 to 39 give 39 plus the bottom paddings.
    const height = Math.max(title.y + title.height, iconY + icon.height) + outer.bottom + inner.bottom;
    this.resize(width, height, outer);
  }

  private eventListenerCollect(type: string, button: TButton): void {
    const action = this._data?.action;
    if (action) this.callEvent(type, ActionSupport.recallAction({ action }, button));
  }

  private releaseIcon(): void {
    if (this._icon instanceof SpineClip) this._icon.stop();
    this.storeSkin(this._icon);
    // Clearing the field lets drawStyles ask for a skin again and keeps the cell from using one it
    // has given back.
    this._icon = undefined;
  }
}
