import { FormatService } from '../../../format/FormatService';
import type { RankedRecord } from '../../../net/parsers/table/GameStateDataParser.tournament';
import { FormatIds } from '../../../net/vocabulary/keys/FormatIds';
import { NetworkServices } from '../../../services/NetworkServices';

/** The tables where the player's other entries in that tournament go on. */
const playsOnAt = (tournamentId: string | null): string =>
  NetworkServices.networks.tables
    .filter(table => table.tournamentId === tournamentId && table.details.isMultiEntry)
    .filter(({ closed, connected, status }) => connected && !closed && status.mySeat >= 0 && !status.meRanked)
    .map(({ details }) => details.tableName)
    .join(', ');

/** The tournament, and the player's place and prize there, in one line for a notice. */
export function resultText({ tournamentName, ...ranked }: RankedRecord): string {
  const others = ranked.placeFrom > 0 ? '' : playsOnAt(ranked.tournamentId);
  // With the name the text would have it in a line of its own, and only where there is a place.
  const own = FormatService.format(
    FormatIds.TOURNAMENT_PLAYER_RANKED,
    ranked,
    'STR_MESSAGE_YOU_TAKE',
    false,
    false,
    ranked.walletType,
    ranked.pocketType,
  );
  const text = others ? `{locale|STR_MESSAGE_ENTRY_FINISHED_ON_LATE|${others}}` : own;
  return tournamentName ? `${tournamentName}: ${text}` : text;
}
