import type { EventCaller } from '../../core/events/EventCaller';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { Network } from '../../net/connection/Network';
import type { TournamentDetails } from '../../net/parsers/records/NetworkDataParser.details';
import type { RegistrationOption } from '../../net/parsers/records/NetworkDataParser.registration';

/** What the lobbies of tournaments and of windfalls have in common, as their screens drive them. */
export interface TournamentLobbyConnection extends Pick<EventCaller, 'addEvent' | 'removeEvent'> {
  readonly connected: boolean;
  readonly opened: boolean;
  readonly closed: boolean;
  /** A label template. */
  readonly closeReason: string;
  readonly details: TournamentDetails | undefined;
  /** The ways to pay; refilled in place. */
  readonly registrationList: ArrayCollection<RegistrationOption>;
  readonly restorableDisconnect: boolean;
  readonly requiredDisconnect: boolean;
  readonly reconnect: boolean;
  readonly dataRoot: string;
  /** The connection that entries are ordered on: a windfall has none of its own. */
  readonly orderConnection: Network;
  /** The errors that can refuse nothing but such an order. */
  readonly orderRefusals: readonly string[];
  sessionId: string;
  registerTournamentPlayer(
    id: string,
    type?: string,
    tournamentType?: string,
    password?: string,
    entries?: number,
  ): void;
  unRegisterTournamentPlayer(id: string, tournamentType: string): void;
  updateInfo(): void;
  enter(): void;
}
