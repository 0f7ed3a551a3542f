/**
 * How the hub gets over lost connections.
 *
 * - `normal`: each connection looks after itself.
 * - `checking`: one was lost; all were pinged, and get some time to show whether they live.
 * - `watching`: that time is over, and only some are down. They go on trying.
 * - `refreshing`: all are down. Nobody tries; the tokens are refreshed until that succeeds.
 * - `restoring`: the tokens are good again, and the lobby tries. The others follow when it is in.
 */
export type RecoveryState = 'normal' | 'checking' | 'watching' | 'refreshing' | 'restoring';

export type RecoveryEvent =
  'lost' | 'timeUp' | 'allUp' | 'allDown' | 'tokensRefreshed' | 'lobbyBack' | 'shutdownAnnounced' | 'stopped';

const ENDS = { lobbyBack: 'normal', stopped: 'normal' } as const;
const CHECK_ENDS = { ...ENDS, allUp: 'normal', shutdownAnnounced: 'normal' } as const;

/** An event that a state doesn't name changes nothing. */
export const RECOVERY: Readonly<Record<RecoveryState, Partial<Record<RecoveryEvent, RecoveryState>>>> = {
  normal: { lost: 'checking' },
  checking: { ...CHECK_ENDS, timeUp: 'watching' },
  watching: { ...CHECK_ENDS, allDown: 'refreshing' },
  refreshing: { ...ENDS, tokensRefreshed: 'restoring' },
  restoring: ENDS,
};
