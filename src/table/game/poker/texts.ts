// What a poker table says of hands, pots and levels.
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { Screening } from '../../../core/xml/Screening';
import { Lang } from '../../../format/locale/Lang';
import type { Combination } from '../../../net/parsers/table/GameStateDataParser.seats';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import type { Level } from '../../../sessions/table/state/tournamentRecords';
import type { GameDetails } from '../../contracts/tableInfo';

const LEVEL_CHANGE = 'STR_TABLE_INFO_TOURNAMENT_LIMITS_CHANGE';

/** The server's name for a hand, fit to stand in a label. */
export const handName = (text: string | undefined): string =>
  Screening.convertRawString(Screening.encodeXMLSymbols(text));

export function winChance({ winProbability, split }: Combination): string {
  if (winProbability === undefined) return '';
  return `${winProbability}%${split ? ` ${Lang.lang('STR_SPLIT')}` : ''}`;
}

/** A hand that lies open, with its chance to win if the player wants to see that. */
export function openHandText(combination: Combination): string {
  const chance = AppSettings.boolean(PokerSettings.TABLE_SHOW_WIN_PROC) && winChance(combination);
  return [handName(combination.strength), chance && `<b>${chance}</b>`].filter(Boolean).join(', ');
}

/** Announces the stakes of a tournament's level; empty when it has none. */
export function getStackLevelChangeMessage({ tournamentInfo, gameType, buttonBlind }: GameDetails): string {
  const { lowStake, highStake, ante = 0, boot }: Partial<Level> = tournamentInfo?.currentLevel ?? {};
  if (gameType === GameTypes.TEEN_PATTI) return boot ? `{locale|${LEVEL_CHANGE}_BOOT_AMOUNT|${boot}}` : '';
  if (gameType !== GameTypes.SEKA21 && !lowStake) return '';
  const stakes = buttonBlind ? highStake || -1 : `${lowStake}/${highStake || -1}`;
  let key = `${LEVEL_CHANGE}${ante > 0 ? '_WITH_ANTE' : ''}|${stakes}`;
  if (gameType === GameTypes.SEKA21) key = `${LEVEL_CHANGE}_SEKA_WITH_ANTE`;
  return `{locale|${key}${ante > 0 ? `|${ante}` : ''}}`;
}
