/*
 * Draws one exchange offer as a tile with the points, an icon, the kind of money and the amount.
 * Setting the data only invalidates the properties; drawProperties then writes the texts, shows
 * the parts for an available or a refused offer, and calls drawLayout, which stacks the parts by
 * the heights of those texts. Press handlers are attached last and only for an available offer,
 * and the next redraw removes them first.
 */
import { Label } from '../../controls/labels/Label';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { MouseCall } from '../../display/objects/MouseCall';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { skinned } from '../../framework/components/skinned';
import { autoLabel, measure, middle, picture } from '../../lobby/widgetParts';
import { type Offer, pointsText } from './exchangeOffers';

/**
 * Name of the money by wallet type. A type that is not listed gets an empty line.
 */
const KINDS: Readonly<Record<string, string>> = {
  CASH: '{locale|STR_CASH_MONEY}',
  BONUS: '{locale|STR_BONUS}',
  TOURNAMENT_MONEY: '{locale|STR_TM}',
};
const LIGHT_HEIGHT = 6;
const ICON_SIZE = 64;
const ICON_GAP = 10;
const TEXT_GAP = 2;
const PRESSED_ALPHA = 0.7;

/**
 * Offer of money for points, with the reason if the player can't take it. Raises "action" when an available
 * offer is tapped.
 */
export class CPExchangeCell extends skinned(ComplexQVComponent) {
  /**
   * The keys serve as skin suffixes, and their order is the drawing order. `Disabled` therefore
   * covers the other pictures, while the texts, added after all of these, stay on top.
   */
  private readonly _grounds = {
    Fon: picture('', true),
    Icon: picture(),
    Light: picture(),
    Disabled: picture(),
  };
  private readonly _cash = autoLabel();
  private readonly _info = autoLabel();
  private readonly _points = autoLabel();
  private readonly _reason = autoLabel({ wordWrap: true });
  /**
   * Holds the press handlers of the current offer. It is emptied on each redraw, or a single tap
   * would raise the action several times.
   */
  private readonly _whileEnabled = new Subscriptions(this);
  private _data: Offer | null = null;

  override configurate(): void {
    super.configurate();
    this.drawStyles();
    for (const part of [...Object.values(this._grounds), ...this.texts]) this.addChild(part);
    this.drawProperties();
  }

  get data(): Offer | null {
    return this._data;
  }

  set data(value: Offer | null) {
    this._data = value;
    this.invalidateProperties();
  }

  override drawStyles(): void {
    for (const [suffix, ground] of Object.entries(this._grounds)) ground.skin = this._skin + suffix;
  }

  override drawProperties(): void {
    const { _data: offer, _grounds: grounds } = this;
    // Runs before the early return, so a cell without an offer doesn't react to taps. The alpha is
    // reset as well, because a redraw during a press would otherwise leave the cell dimmed.
    this._whileEnabled.clear();
    this.alpha = 1;
    if (!offer) return;
    const { enabled, amount, walletId, walletType, limit } = offer;
    grounds.Icon.visible = grounds.Light.visible = enabled;
    grounds.Disabled.visible = this._reason.visible = !enabled;
    // Builds the format name from the skin, the part and the state, such as "pointsActive" or
    // "pointsDisabled" after the skin's name and a dot.
    const write = (label: Label, format: string, labelFormat: string) =>
      Object.assign(label, {
        format: `${this._skin}.${format}${enabled ? 'Active' : 'Disabled'}`,
        labelFormat,
      });
    write(this._points, 'points', pointsText(offer));
    write(this._info, 'info', KINDS[walletType] ?? '');
    write(this._cash, 'cash', `{currency|${amount}|${walletId}|display=none}`);
    // Written for available offers too, where the label is hidden. A reached limit is named before
    // a lack of points.
    write(
      this._reason,
      'info',
      limit
        ? '{locale|STR_DLG_MESSAGEBOX_ERROR_053}'
        : '{locale|STR_VIP_POINTS_NOT_ENOUGH|{wallet|COMPPOINTS|name}}',
    );
    this.drawLayout();
    if (!enabled) return;
    const press = (type: string) => {
      // Only DOWN dims the cell. UP, OUT and CLICK restore it, so a finger that slides off leaves
      // no trace.
      this.alpha = type === MouseCall.DOWN ? PRESSED_ALPHA : 1;
      if (type === MouseCall.CLICK) this.callEvent(SimpleCall.ACTION);
    };
    for (const type of [MouseCall.DOWN, MouseCall.UP, MouseCall.OUT, MouseCall.CLICK])
      this._whileEnabled.on(this, { [type]: press });
  }

  override drawLayout(): void {
    const { width, height, _points: points, _info: info, _cash: cash, _reason: reason } = this;
    const { Fon: ground, Icon: icon, Light: light, Disabled: veil } = this._grounds;
    // Without a size there is nothing to arrange.
    if (!width || !height) return;
    for (const part of [ground, veil]) part.setSize(width, height);
    light.setSize(width, LIGHT_HEIGHT);
    light.y = height - LIGHT_HEIGHT;
    icon.setSize(ICON_SIZE, ICON_SIZE);
    // Gives each text the cell's width before its height is used for the stacking below.
    for (const text of this.texts) {
      text.minWidth = width;
      measure(text, width);
    }
    // Centres the whole stack. With texts 20 high it measures 20 + 64 + 20 + 20 + 2 + 20 = 146.
    points.y = middle(
      height,
      points.height + ICON_SIZE + 2 * ICON_GAP + info.height + TEXT_GAP + cash.height,
    );
    icon.setPosition(middle(width, ICON_SIZE), points.y + points.height + ICON_GAP);
    info.y = icon.y + ICON_SIZE + ICON_GAP;
    cash.y = info.y + info.height + TEXT_GAP;
    // The reason takes the place of the icon, which is hidden whenever the reason is visible.
    reason.y = icon.y + middle(ICON_SIZE, reason.height);
  }

  private get texts(): Label[] {
    return [this._cash, this._info, this._points, this._reason];
  }
}

Interfaces.mark(CPExchangeCell, 'IDataElement');
