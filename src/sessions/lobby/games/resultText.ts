import { FormatService } from '../../../format/FormatService';
import type { RankedRecord } from '../../../net/parsers/table/GameStateDataParser.tournament';
import { FormatIds } from '../../../net/vocabulary/keys/FormatIds';

/** The player's place and prize in one line, for a notice. */
export const resultText = (ranked: RankedRecord): string =>
  FormatService.format(
    FormatIds.TOURNAMENT_PLAYER_RANKED,
    ranked,
    'STR_MESSAGE_YOU_TAKE',
    false,
    false,
    ranked.walletType,
    ranked.pocketType,
  ).replace('\n\n', ': ');
