/*
 * Prices a payment method for several tournament entries at once. The number of entries drives the
 * row: a change runs drawOption of the base class, which calculates the cost, the limit hint and
 * the enabled state again. The formats repeat the payment check, to tell a row that is too
 * expensive from one that is disabled for another reason.
 */
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { CurrencyModeTypes } from '../../format/money/CurrencyModeTypes';
import { TournamentRegistrationTypes as Types } from '../../net/vocabulary/tournaments/TournamentRegistrationTypes';
import { canPay, costOf, limitOf, type PaymentOption } from '../../table/dialogs/payments';
import { middle } from '../widgetParts';
import { amountText, availableText, PaymentCell, titleText, type PaymentTexts } from './PaymentCell';

/**
 * The available amount wraps at spaces, so this keeps the plus sign and the bonus amount on the
 * same line.
 */
const NBSP = '\u00a0';

/** Payment method for the chosen number of entries to a tournament, in one line. */
export class RegisterCell extends PaymentCell {
  private _selectedEntries = 1;

  get selectedEntries(): number {
    return this._selectedEntries;
  }

  set selectedEntries(value: number | undefined) {
    // Undefined, 0 and NaN count as one entry. An unchanged number causes no redraw.
    if ((value || 1) === this._selectedEntries) return;
    this._selectedEntries = value || 1;
    this.drawOption();
  }

  protected isPayable(option: PaymentOption): boolean {
    return canPay(option, this._selectedEntries);
  }

  protected textsOf(option: PaymentOption): PaymentTexts {
    const { type, mode, cpExchangePeriod } = option;
    const [full, limit] = [costOf(option, this._selectedEntries), limitOf(option)];
    const tokens = type === Types.BALANCE && mode === CurrencyModeTypes.PLAYMONEY;
    // Tournament money and comp points show a zero amount instead of the text for no entry fee.
    const free = !full && type !== Types.TOURNAMENT_MONEY && type !== Types.COMP_POINTS;
    const period = `{locale|STR_VIP_POINTS_EXCHANGE_REMAINING_LIMIT_HINT_${String(cpExchangePeriod)}}`;
    // Added only if the limit is below the full cost: a cost of 30 with a limit of 20 shows 20, a
    // limit of 30 shows no hint. A negative limit is shown as 0.
    const hint = ` (${period}: {format|{currency|${Math.max(limit, 0)}|${mode}}|cpExchange.normalSelected})`;
    // Set on each call, also to an empty string, because the same row can receive another option
    // that has no short title.
    this._title.shortLabelFormat =
      type === Types.BALANCE && !tokens ? '{locale|STR_WINDOW_TITLE_BALANCE}' : '';
    const ownTitle = tokens ? 'STR_TREGISTERING_TXT_TOKENS' : type === Types.TOURNAMENT_MONEY && 'STR_TM';
    return {
      title: ownTitle ? `{upperFirst|{locale|${ownTitle}}}:` : titleText(option),
      available: availableText(option, NBSP) + (limit < full ? hint : ''),
      cost: free ? '{locale|STR_TREGISTERING_TXT_NOENTRYFEE}' : amountText(option, full),
    };
  }

  protected get formats(): PaymentTexts {
    const suffix = this.enabled && this.selected ? 'Selected' : '';
    const formats = {
      title: `title${suffix}`,
      available: `available${suffix}`,
      cost: `registerCost${suffix}`,
    };
    if (this.enabled) return formats;
    // The price changes its format only if the theme defines one for this case. Otherwise it keeps
    // registerCost.
    const own = QVStyleSheet.hasFormat(this.theme, this._format, 'registerCostNotEnough');
    // After an answer, the whole list is disabled. That doesn't mean that the player has too little money.
    const short = this.data && !this.isPayable(this.data);
    return {
      ...formats,
      ...(short && { available: 'notEnough' }),
      ...(own && { cost: 'registerCostNotEnough' }),
    };
  }

  protected placeTexts(x: number, room: number, gap: number): void {
    const { _title: title, _available: available } = this;
    title.maxWidth = room;
    title.redraw();
    title.setPosition(x, middle(this.height, title.height));
    // Uses the measured title: room 200, title 80 and gap 5 leave 115. The minimum of 1 covers a
    // title that fills the room.
    Object.assign(available, { wordWrap: true, maxWidth: Math.max(1, room - title.width - gap) });
    available.redraw();
    available.setPosition(Math.round(x + title.width + gap), middle(this.height, available.height));
  }
}
