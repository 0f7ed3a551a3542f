/*
 * Turns the values of one result column into a format string, chosen by the field names in the
 * column's key. The values arrive in the order of those names, so the prize is at index 1 beside
 * the rank and at index 2 beside the stack. Other columns, and ranks without a place, use the
 * inherited format.
 */
import { MultiFieldCell } from '../../controls/lists/MultiFieldCell';
import { CoreFormatIds } from '../../format/CoreFormatIds';
import { FormatService } from '../../format/FormatService';
import type { TournamentPrize } from '../../net/parsers/records/NetworkDataParser.prizes';
import { FormatIds } from '../../net/vocabulary/keys/FormatIds';

type Prize = Partial<TournamentPrize> | null | undefined;

const locale = (key: string) => FormatService.format(CoreFormatIds.LOCALE, key);

/**
 * A player in a tournament's results. The fields are "rank:prize", "nick", "deal" and
 * "prizeAmount:stack:prize".
 */
export class TournamentResultCell extends MultiFieldCell {
  override formatData(values: readonly unknown[], keys: readonly string[], index: number): string {
    if (keys.includes('rank')) {
      const { placeFrom, placeTo } = (values[1] as Prize) ?? {};
      if (placeFrom) return FormatService.format(FormatIds.TOURNEY_PLACE, placeFrom, placeTo);
    } else if (keys.includes('prizeAmount')) {
      const { amount, mode } = (values[2] as Prize) ?? {};
      if (amount) return FormatService.format(CoreFormatIds.CURRENCY, amount, mode);
      // Without a prize, a player with chips is still playing. An undefined stack becomes NaN,
      // which is not above 0, so it gives "-".
      return Number(values[1]) > 0 ? locale('STR_PLAYING') : '-';
    } else if (keys.includes('deal')) return values[0] ? locale('STR_ICON_DEAL') : '';
    return super.formatData(values, keys, index);
  }
}
