/*
 * Builds the label templates for a payment method and provides the abstract button row that shows
 * them. Assigning data runs drawOption, which asks the subclass for its texts, works out again
 * whether the row is enabled and writes the three labels. Layout starts from the right edge with
 * the icon and the price, then hands the room that is left to the subclass's placeTexts. The price
 * is the button's own label, while the title and the available amount are added fields.
 */
import { TButton } from '../../controls/buttons/TButton';
import type { IListCell } from '../../controls/contracts/listMarkers';
import { Interfaces } from '../../core/events/Interfaces';
import { TournamentRegistrationTypes as Types } from '../../net/vocabulary/tournaments/TournamentRegistrationTypes';
import type { PaymentOption } from '../../table/dialogs/payments';
import type { QVTextField } from '../../text/field/QVTextField';
import { autoText, middle } from '../widgetParts';

/** Label templates, or the names of formats. */
export type PaymentTexts = Record<'title' | 'available' | 'cost', string>;

/** Returns an amount in the unit of a payment method. */
export function amountText({ type, mode }: PaymentOption, amount: number): string {
  // Comp points are tested first because their unit replaces the mode. 500 comp points give
  // {currency|500|COMPPOINTS}, and 500 of tournament money keep the mode and add pocket=TM.
  if (type === Types.COMP_POINTS) return `{currency|${amount}|COMPPOINTS}`;
  return `{currency|${amount}|${mode}${type === Types.TOURNAMENT_MONEY ? '|pocket=TM' : ''}}`;
}

/** Returns the available amount. The part that comes from another wallet follows in brackets. */
export function availableText(option: PaymentOption, space = ' '): string {
  const { available, autoConversion: source, bm, mode } = option;
  const text = amountText(option, available);
  // Without an auto-conversion source, a bonus amount in bm is not shown either.
  if (!source) return text;
  // With available 100, mode M, source cash 20 in wallet W and bm 5, the result is
  // {currency|100|M} ({currency|20|W} + {currency|5|M|pocket=BM}).
  const bonus = bm ? `${space}+${space}{currency|${bm}|${mode}|pocket=BM}` : '';
  return `${text} ({currency|${source.cash}|${source.wallet}}${bonus})`;
}

export function titleText({ type }: PaymentOption): string {
  if (type === Types.BALANCE) return '{upperFirst|{locale|STR_DLG_BALANCE}}:';
  return type === Types.COMP_POINTS ? '{wallet|COMPPOINTS|name}:' : `{locale|STR_TREGISTERING_TXT_${type}}:`;
}

const BLANK: PaymentTexts = { title: ' ', available: ' ', cost: ' ' };

/** Payment method. The name and the available amount are at the left, the price and a mark at the right. */
export abstract class PaymentCell extends TButton implements IListCell {
  rowIndex = -1;
  columnIndex = -1;

  protected readonly _title = this.addChild(autoText({ useTextHint: false }));
  protected readonly _available = this.addChild(autoText({ useTextHint: false }));
  private _data: PaymentOption | null = null;
  /**
   * The value the list last asked for, kept apart from the effective state so that drawOption can
   * apply it again to new data.
   */
  private _coreEnabled = true;

  get data(): PaymentOption | null {
    return this._data;
  }

  set data(value: PaymentOption | null | undefined) {
    this._data = value ?? null;
    this.drawOption();
  }

  /** A payment method that the player can't afford stays disabled, even if the list enables it. */
  override get enabled(): boolean {
    // An accessor that overrides only the setter would read as undefined, so the getter has to be
    // repeated here.
    return super.enabled;
  }

  override set enabled(value: boolean) {
    // Stored before the check: a blank row that the list enables stays disabled, but becomes
    // enabled once it gets a payable option.
    this._coreEnabled = value;
    super.enabled = value && !!this._data && this.isPayable(this._data);
  }

  startScrolling(): void {
    this._touchable = false;
    this.resetState();
  }

  stopScrolling(): void {
    // A row without data returns before touch is restored.
    if (!this._data) return;
    this._touchable = true;
    this.updateState();
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    this._title.invalidateComplexLabel();
    this._available.invalidateComplexLabel();
  }

  override updateEntityTextFormat(): void {
    const { title, available, cost } = this.formats;
    const dress = (field: QVTextField | undefined, name: string) =>
      field && Object.assign(field, { theme: this.theme, format: `${this._format}.${name}` });
    dress(this._title, title);
    dress(this._available, available);
    dress(this._textEntity, cost);
  }

  override drawLayout(): void {
    const { width, height, _textEntity: cost } = this;
    // Without a size or a price field there is nothing to align to.
    if (!width || !height || !cost) return;
    const { left, right, gap } = this._padding.convert(this.conv, this);
    const icon = this.measureIcon() ?? { width: 0, height: 0 };
    const iconX = width - right - icon.width;
    this.drawLayoutSkins();
    this.layoutIt(this._iconEntity, icon.width, icon.height);
    this.moveIt(this._iconEntity, iconX, middle(height, icon.height));
    // The price is aligned by its right edge, so its width must be current before the position is
    // set.
    cost.redraw();
    cost.setPosition(iconX - gap - cost.width, middle(height, cost.height));
    // With width 300, left and right 10, gap 5, no icon and a price 40 wide, the price starts at
    // 245 and the texts get 230.
    this.placeTexts(left, cost.x - gap - left, gap);
  }

  protected abstract isPayable(option: PaymentOption): boolean;
  protected abstract textsOf(option: PaymentOption): PaymentTexts;
  protected abstract get formats(): PaymentTexts;
  protected abstract placeTexts(x: number, room: number, gap: number): void;

  protected drawOption(): void {
    const { title, available, cost } = this._data ? this.textsOf(this._data) : BLANK;
    // Goes through the setter on purpose: the same request is checked again against the current
    // option.
    this.enabled = this._coreEnabled;
    this._title.labelFormat = title;
    this._available.labelFormat = available;
    this.labelFormat = cost;
    this.invalidateLook();
  }
}

// TypeScript interfaces don't exist at run time, so the class is marked with their names.
Interfaces.mark(PaymentCell, 'IDataElement', 'ICell');
