import { answers } from './PokerProtocol.answers';
import { changes } from './PokerProtocol.changes';
import { requests } from './PokerProtocol.requests';

/** All element names of the game server's protocol. */
export const PokerProtocol = {
  ...requests,
  ...changes,
  ...answers,
  CLAN_STATUSES: [answers.CLAN_STATUS_MEMBER, answers.CLAN_STATUS_MANAGER, answers.CLAN_STATUS_DIRECTOR],
} as const;
