import { ListCell } from '../../controls/lists/ListCell';
import { poolText } from './jackpotTexts';

/** Cell for the grids of pools and prizes. Uses its own wallet if it is set, otherwise the row's. */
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
