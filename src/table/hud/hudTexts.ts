// Texts of the statistics panel.
import { BigMath } from '../../core/math/BigMath';
import type { HudInfo, SeatRecord } from '../../net/parsers/table/GameStateDataParser.seats';
import { FormatService } from '../../format/FormatService';
import { FormatIds } from '../../net/vocabulary/keys/FormatIds';
import { HudStats } from '../../net/vocabulary/tables/HudNames';
import { isOpenFace, money, type Cash } from '../../wording/texts';
import type { GameDetails } from '../contracts/tableInfo';

export type Stats = HudInfo['stats'];
type Chips = NonNullable<SeatRecord['playerInfo']>['chips'];

/**
 * An absent value, a value of another type and NaN all give undefined. 0 is kept, so callers can
 * tell it from a missing statistic.
 */
export function statOf(stats: Stats, id: string): number | undefined {
  const value = stats?.[id as keyof Stats];
  return typeof value === 'number' && !Number.isNaN(value) ? value : undefined;
}

/** Returns the label and the value. */
export function handsTexts(stats: Stats): [string, string] {
  // Here 0 is also replaced, so a player without hands gets '-'.
  const hands = String(statOf(stats, HudStats.HANDS) || '-');
  const raked = statOf(stats, HudStats.RAKED_HANDS);
  // Compares with undefined, so 0 raked hands still count as known: 0 of 20 hands gives '0/20'.
  return raked === undefined
    ? ['{locale|STR_HUD_STAT_HANDS}', hands]
    : ['{locale|STR_HUD_STAT_RAKE_TOTAL_HANDS}', `${raked}/${hands}`];
}

export const winText = (amount: number, cash: Cash | undefined, format: string): string =>
  cash ? FormatService.format(FormatIds.TABLE_STATE_STACKS, amount, cash.mode, cash.pocket, format) : '';

/** Returns the stack. With a cap, this is the amount that can still be bet, with the rest in brackets. */
export function stackText(
  chips: Chips,
  playMode: Cash | undefined,
  details: Partial<Pick<GameDetails, 'gameType' | 'isTournament' | 'cap'>> = {},
): string {
  if (!playMode || !chips) return '';
  // The default of -1 marks a missing cap and fails the check below, while a cap of 0 passes it.
  const { stackSize, bet, cap = -1 } = chips;
  if (isOpenFace(details.gameType))
    return money((details.isTournament ? chips.cap : (stackSize ?? bet)) || 0, playMode);
  // Number(undefined) is NaN, which is not greater than 0, so a table without a cap shows the
  // plain stack.
  if (!(Number(details.cap) > 0 && cap >= 0)) return money(stackSize ?? 0, playMode);
  // A stack of 500 with a cap of 200 shows 200 and then 300 in brackets.
  return `${money(cap, playMode)}(${money(BigMath.sum(stackSize ?? 0, -cap), playMode)})`;
}
