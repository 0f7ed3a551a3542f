/*
 * Keeps the lobby's shown list current by announcing when it should be refreshed. Each request for
 * a list restarts a repeating timer, whose tick sends the refresh event. A confirmed registration
 * or unregistration pauses that timer and starts a short one, after which the player's info,
 * balance and tournaments are updated and the changed tournament is announced. A lost connection
 * stops both timers.
 */
import { UpdateTimer } from '../../../core/time/UpdateTimer';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { PokerNetworkCall } from '../../../net/connection/NetworkCall';
import type { Parsed } from '../../../net/parsers/fields';
import type { getTournamentPlayerRegistered } from '../../../net/parsers/lobby/LobbyDataParser.answers';
import { NetworkDataParser } from '../../../net/parsers/records/NetworkDataParser';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import { reportRefusal, type Answers, type Lobby, type Subject } from '../Lobby';
import { LobbyNetworkCall } from '../LobbyNetworkCall';
import type { LobbyGames } from './LobbyGames';

type Registration = Parsed<typeof getTournamentPlayerRegistered>;

const LIST_MS = 30_000;
/**
 * Windfall lists are refreshed five times as often as the others: 30,000 / 6000.
 */
const WINDFALLS_MS = 6000;
const BURST_MS = 500;

/** Asks for a refresh of the shown list at regular intervals, and after the player's registrations. */
export class LobbyLists implements Subject {
  readonly answers: Answers = {
    TournamentPlayerRegistered: (answer: Registration) => this.registrationChanged(answer),
    TournamentPlayerUnregistered: (answer: Registration) => this.registrationChanged(answer),
  };

  private readonly _updater = new UpdateTimer(LIST_MS, 0, () =>
    this._lobby.callEvent(LobbyNetworkCall.REFRESH_TABLES),
  );
  private readonly _burst = new UpdateTimer(BURST_MS, 1, this.updateOnRegUnreg, this);

  constructor(
    private readonly _lobby: Lobby,
    private readonly _games: LobbyGames,
  ) {}

  request(filter: INode): void {
    // The interval depends on the list requested, and is set before the reset so that the
    // restarted timer uses it.
    this._updater.delay = XPath.nodeName(filter) === 'GetWindfalls' ? WINDFALLS_MS : LIST_MS;
    this._updater.reset();
    this._lobby.requests.getTablesList(filter);
  }

  disconnected(): void {
    this._updater.stop();
    // A registration still waiting in the short timer is dropped with the connection.
    this._burst.stop();
  }

  destructor(): void {
    this._updater.destructor();
    this._burst.destructor();
  }

  /**
   * Refreshes the list after a registration. Several entries are confirmed one by one, so only the last answer
   * counts.
   */
  private registrationChanged(answer: Registration): void {
    this._updater.stop();
    // Each answer replaces the one before it and restarts the wait. Answers at 0, 200 and 400 ms
    // lead to one update at about 900 ms, with the third answer.
    this._burst.params = [answer];
    this._burst.reset();
  }

  private async updateOnRegUnreg({ tournamentId, tournamentType, windfallId }: Registration): Promise<void> {
    const lobby = this._lobby;
    this._updater.reset();
    lobby.requests.getPlayerInfo(true);
    lobby.balance.update(true);
    // Asks for the tournaments without the cash tables. It is awaited so that the model is up to
    // date, if the reply came, before the event goes out.
    await this._games.refresh(false);
    // A windfall is announced by its id alone. For other types the event carries freshly parsed
    // details, or just the tournament id if the request fails.
    const changed =
      tournamentType === TableTypes.WINDFALL_TOURNAMENT
        ? windfallId
        : await lobby.requests.getTableDetailsAsync(tournamentId, tournamentType).then(
            answer => NetworkDataParser.parseTournamentDetailsLight(answer),
            reason => {
              reportRefusal(lobby, reason);
              return tournamentId;
            },
          );
    lobby.callEvent(PokerNetworkCall.REFRESH_REGISTERED, changed);
  }
}
