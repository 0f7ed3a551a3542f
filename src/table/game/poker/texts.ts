// Texts about hands, pots and levels.
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { Screening } from '../../../core/xml/Screening';
import { Lang } from '../../../format/locale/Lang';
import type { Combination } from '../../../net/parsers/table/GameStateDataParser.seats';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import type { Level } from '../../../sessions/table/state/tournamentRecords';
import type { GameDetails } from '../../contracts/tableInfo';

const LEVEL_CHANGE = 'STR_TABLE_INFO_TOURNAMENT_LIMITS_CHANGE';

/** Escapes the server's name of a hand for a label. */
export const handName = (text: string | undefined): string =>
  Screening.convertRawString(Screening.encodeXMLSymbols(text));

export function winChance({ winProbability, split }: Combination): string {
  if (winProbability === undefined) return '';
  return `${winProbability}%${split ? ` ${Lang.lang('STR_SPLIT')}` : ''}`;
}

/** Returns the name of an open hand. Adds the chance to win if the player has enabled it. */
export function openHandText(combination: Combination): string {
  const chance = AppSettings.boolean(PokerSettings.TABLE_SHOW_WIN_PROC) && winChance(combination);
  return [handName(combination.strength), chance && `<b>${chance}</b>`].filter(Boolean).join(', ');
}

/** Returns the message about the blinds of the current level. Empty if there are none. */
export function getStackLevelChangeMessage({ tournamentInfo, gameType, buttonBlind }: GameDetails): string {
  const { lowStake, highStake, ante = 0, boot }: Partial<Level> = tournamentInfo?.currentLevel ?? {};
  if (gameType === GameTypes.TEEN_PATTI) return boot ? `{locale|${LEVEL_CHANGE}_BOOT_AMOUNT|${boot}}` : '';
  if (gameType !== GameTypes.SEKA21 && !lowStake) return '';
  const stakes = buttonBlind ? highStake || -1 : `${lowStake}/${highStake || -1}`;
  let key = `${LEVEL_CHANGE}${ante > 0 ? '_WITH_ANTE' : ''}|${stakes}`;
  if (gameType === GameTypes.SEKA21) key = `${LEVEL_CHANGE}_SEKA_WITH_ANTE`;
  return `{locale|${key}${ante > 0 ? `|${ante}` : ''}}`;
}
