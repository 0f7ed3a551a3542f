import { FormatService } from '../../../format/FormatService';
import type { RankedRecord } from '../../../net/parsers/table/GameStateDataParser.tournament';
import { FormatIds } from '../../../net/vocabulary/keys/FormatIds';

/** The tournament, and the player's place and prize there, in one line for a notice. */
export function resultText({ tournamentName, ...ranked }: RankedRecord): string {
  // With the name the text would have it in a line of its own, and only where there is a place.
  const text = FormatService.format(
    FormatIds.TOURNAMENT_PLAYER_RANKED,
    ranked,
    'STR_MESSAGE_YOU_TAKE',
    false,
    false,
    ranked.walletType,
    ranked.pocketType,
  );
  return tournamentName ? `${tournamentName}: ${text}` : text;
}
