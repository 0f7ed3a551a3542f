/**
 * The states of the hub while it restores lost connections.
 *
 * - `normal`: each connection reconnects itself.
 * - `checking`: one connection is lost. All are pinged and have some time to answer.
 * - `watching`: that time is over, and only some connections are down. They continue to retry.
 * - `refreshing`: all connections are down. They stop retrying until the tokens are refreshed.
 * - `restoring`: the tokens are valid again, and the lobby retries. The others follow when it is connected.
 */
export type RecoveryState = 'normal' | 'checking' | 'watching' | 'refreshing' | 'restoring';

export type RecoveryEvent =
  'lost' | 'timeUp' | 'allUp' | 'allDown' | 'tokensRefreshed' | 'lobbyBack' | 'shutdownAnnounced' | 'stopped';

const ENDS = { lobbyBack: 'normal', stopped: 'normal' } as const;
const CHECK_ENDS = { ...ENDS, allUp: 'normal', shutdownAnnounced: 'normal' } as const;

/** The next state for each event. Events that a state doesn't list change nothing. */
export const RECOVERY: Readonly<Record<RecoveryState, Partial<Record<RecoveryEvent, RecoveryState>>>> = {
  normal: { lost: 'checking' },
  checking: { ...CHECK_ENDS, timeUp: 'watching' },
  watching: { ...CHECK_ENDS, allDown: 'refreshing' },
  refreshing: { ...ENDS, tokensRefreshed: 'restoring' },
  restoring: ENDS,
};
