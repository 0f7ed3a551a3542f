import { Dialog } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { GameDetails, GameStatus } from '../contracts/tableInfo';
import { balanceText, type ShownBalance } from './balanceText';

export interface TableRecord extends OpenRecord {
  details?: GameDetails | null;
  status?: GameStatus | null;
}

/** Base class for the dialogs of a table. Stores the table's details and formats amounts in its currency. */
export abstract class TableDialog extends Dialog {
  protected _details: GameDetails | null = null;
  protected _status: GameStatus | null = null;

  override destructor(): void {
    this._details = this._status = null;
    super.destructor();
  }

  override prepareForOpen(record: TableRecord): void {
    if (record.details !== undefined) this._details = record.details;
    if (record.status !== undefined) this._status = record.status;
    super.prepareForOpen(record);
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this._details = this._status = null;
  }

  /** Returns an amount in the currency of the buy-in. */
  currencyReal(value: number, pocket = '', display = ''): string {
    const details = this._details;
    return `{currency|${value}|${details?.mode}|pocket=${pocket || details?.pocket || ''}|display=${display}}`;
  }

  currencyTarget(balance: ShownBalance, display = ''): string {
    return balanceText(balance, `display=${display}`);
  }

  /** Returns an amount in the currency of the stacks. */
  currencyPlay(
    value: number,
    display = '',
    fractionPrecision?: number | null,
    trimTrailingZeros?: boolean | null,
  ): string {
    const modifiers = Object.entries({ display: display || null, fractionPrecision, trimTrailingZeros })
      .filter(([, given]) => given != null)
      .map(([name, given]) => `|${name}=${given}`);
    return `{currency|${value}|${this._details?.playMode}${modifiers.join('')}}`;
  }
}
