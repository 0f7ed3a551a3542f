import { FormatService } from '../../../format/FormatService';
import type { RankedRecord } from '../../../net/parsers/table/GameStateDataParser.tournament';
import { FormatIds } from '../../../net/vocabulary/keys/FormatIds';
import { NetworkServices } from '../../../services/NetworkServices';
import { hasLine } from '../../table/questions';

/** The tables where an entry of the player's has a seat, in a tournament that allows several at a time. */
const seatedIn = (id: string | null) =>
  NetworkServices.networks.tables.filter(
    ({ closed, details, status, tournamentId }) =>
      tournamentId === id && details.isMultiEntry && !closed && status.mySeat >= 0 && !status.meRanked,
  );

/**
 * The tournament, and the player's place and prize there, in one line for a notice. Only a table tells which of his entries is
 * out: the lobby, whose line is back first, hears of it while all tables still show what was before.
 */
export function resultText({ tournamentName, ...ranked }: RankedRecord, isFromTable: boolean): string {
  const seated = seatedIn(ranked.tournamentId);
  const isOneOfSeveral = ranked.placeFrom <= 0 && seated.length > (isFromTable ? 0 : 1);
  // With the name the text would have it in a line of its own, and only where there is a place.
  const result = isOneOfSeveral
    ? '{locale|STR_MESSAGE_ENTRY_FINISHED_ON_LATE}'
    : FormatService.format(
        FormatIds.TOURNAMENT_PLAYER_RANKED,
        ranked,
        'STR_MESSAGE_YOU_TAKE',
        false,
        false,
        ranked.walletType,
        ranked.pocketType,
      );
  const others = seated.filter(table => isFromTable && hasLine(table));
  const names = others.map(({ details }) => details.tableName).join(', ');
  const text = names ? `${result} {locale|STR_MESSAGE_PLAYS_ON|${names}}` : result;
  return tournamentName ? `${tournamentName}: ${text}` : text;
}
