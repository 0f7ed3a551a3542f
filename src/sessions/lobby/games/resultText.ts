import { FormatService } from '../../../format/FormatService';
import type { RankedRecord } from '../../../net/parsers/table/GameStateDataParser.tournament';
import { FormatIds } from '../../../net/vocabulary/keys/FormatIds';

/** The tournament, and the player's place and prize there, in one line for a notice. */
export function resultText(ranked: RankedRecord): string {
  const { placeFrom, placeTo, pocketType, tournamentName, walletType } = ranked;
  const text = FormatService.format(
    FormatIds.TOURNAMENT_PLAYER_RANKED,
    ranked,
    'STR_MESSAGE_YOU_TAKE',
    false,
    false,
    walletType,
    pocketType,
  );
  // Without a place the text has no title.
  const title = placeFrom > 0 && placeTo > 0 ? '' : `${tournamentName}: `;
  return title + text.replace('\n\n', ': ');
}
