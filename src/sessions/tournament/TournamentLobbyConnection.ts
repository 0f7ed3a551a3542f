import type { EventCaller } from '../../core/events/EventCaller';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { Network } from '../../net/connection/Network';
import type { TournamentDetails } from '../../net/parsers/records/NetworkDataParser.details';
import type { RegistrationOption } from '../../net/parsers/records/NetworkDataParser.registration';

/** The common interface of tournament and windfall lobbies for their screens. */
export interface TournamentLobbyConnection extends Pick<EventCaller, 'addEvent' | 'removeEvent'> {
  readonly connected: boolean;
  readonly opened: boolean;
  readonly closed: boolean;
  /** A label template. */
  readonly closeReason: string;
  readonly details: TournamentDetails | undefined;
  /** The payment methods. The list object always stays the same. */
  readonly registrationList: ArrayCollection<RegistrationOption>;
  readonly restorableDisconnect: boolean;
  readonly requiredDisconnect: boolean;
  readonly reconnect: boolean;
  readonly dataRoot: string;
  /** The connection that sends orders of entries. A windfall uses the lobby's connection. */
  readonly orderConnection: Network;
  /** The errors that can only refuse such an order. */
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
