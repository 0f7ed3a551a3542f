/*
 * Turns the rake settings into grid rows, one for each range of players. A setting holds from its
 * own number of players up to one below that of the next setting, so the settings must be in
 * ascending order.
 */
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { Change } from '../../sessions/table/state/records';
import { TableDialog, type TableRecord } from './TableDialog';

/** Shows the rake of a cash table for each number of players. */
export class DialogRakeStructure extends TableDialog {
  override get id(): string {
    return InteractionIds.DIALOG_RAKE_STRUCTURE;
  }

  override prepareForOpen(record: TableRecord & { data?: Change<'getRakeStructure'> }): void {
    super.prepareForOpen(record);
    this.title = '{locale|STR_RAKE_STRUCTURE_MOBILE_TITLE}';
    const seats = this._details?.seatsTotal ?? 0;
    const settings = record.data?.rakeSettings ?? [];
    const rows = settings.flatMap(({ players, rake, perPot, maxRake }, index) => {
      if (players > seats) return [];
      const next = settings[index + 1];
      // With 6 seats and settings for 2, 3, 5 and 7 players, the rows read "2", "3 - 4" and "5 -
      // 6". The setting for 7 gets no row, but still ends the range before it.
      const most = Math.min(next ? (next.players || 0) - 1 : seats, seats);
      const share = `${this.currencyPlay(rake, 'none', 4, true)}|${this.currencyPlay(perPot, 'none')}`;
      return {
        players: most > players ? `${players} - ${most}` : String(players),
        rakePerPotFormat: `{locale|STR_RAKE_STRUCTURE_RAKE|${share}}`,
        maxRakeFormat: maxRake ? this.currencyPlay(maxRake, 'none') : '–',
      };
    });
    const grid = this._elements.get('grid');
    if (grid) Object.assign(grid, { dataProvider: new ArrayCollection(rows) });
  }
}
