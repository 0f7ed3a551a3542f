import { ListCell } from '../../controls/lists/ListCell';
import { poolText } from './jackpotTexts';

/** A cell of the grids of pools and prizes. Its wallet is the row's, unless it is given one. */
export class JackpotPoolCell extends ListCell {
  private _wallet = '';

  get wallet(): string {
    return this._wallet;
  }

  set wallet(value: string) {
    if (value === this._wallet) return;
    this._wallet = value;
    this.invalidateProperties();
    this.invalidateSize();
  }

  override getTextByDataField(field: string): string {
    const row = this._data;
    return (
      (row && poolText(row, field, this._wallet || this.rowText('wallet'))) ?? super.getTextByDataField(field)
    );
  }
}
