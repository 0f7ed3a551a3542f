/*
 * Creates the network services, stores them in the shared holder, and then fills slots in other
 * modules with implementations and factories. The session comes early because the networks, the
 * connection and the avatars are all built on it. Push events go from the platform's push service
 * to the notification manager. Table, clan, tournament and windfall connections aren't created
 * here; their factories run when a connection is requested.
 */
import { AnalyticsManager } from '../../core/analytics/AnalyticsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { FormatUnitAvatars } from '../../format/FormatUnitAvatars';
import { PokerSocketConnection } from '../../net/connection/PokerSocketConnection';
import { LobbyServices } from '../../net/parsers/LobbyServices';
import type { LogsService, UrlService } from '../../services/containers';
import { holdServices } from '../../services/NetworkServices';
import { FCMService } from '../../services/notices/FCMService';
import { NotificationManager } from '../../services/notices/NotificationManager';
import type { NotificationRecord } from '../../services/notices/NotificationRecord';
import type { NotificationsService } from '../../services/notices/NotificationsService';
import { PWAService } from '../../services/notices/PWAService';
import { AvatarsManager } from '../../services/players/AvatarsManager';
import { AwardsManager } from '../../services/players/AwardsManager';
import { ClientConnection } from '../../services/rest/ClientConnection';
import { SessionService } from '../../services/session/SessionService';
import { SupportService } from '../../services/support/SupportService';
import { ActionTimerService } from '../../services/turns/ActionTimerService';
import { ClanNetwork } from '../../sessions/clan/ClanNetwork';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import { SupportedGames } from '../../sessions/games/SupportedGames';
import { ConnectionMakers } from '../../sessions/hub/connections';
import { PokerNetworks } from '../../sessions/hub/PokerNetworks';
import { LobbyDetails } from '../../sessions/lobby/games/LobbyDetails';
import { LobbyPlayer } from '../../sessions/lobby/player/LobbyPlayer';
import { HistoryManager } from '../../sessions/table/history/HistoryManager';
import { GameDetails } from '../../sessions/table/state/GameDetails';
import { TableNetwork } from '../../sessions/table/TableNetwork';
import { TournamentNetwork } from '../../sessions/tournament/TournamentNetwork';
import { WindfallNetwork } from '../../sessions/tournament/WindfallNetwork';

/**
 * Adds the concrete classes to the hub's interface by declaration merging. This exists for the
 * type checker only; the working factories are filled in below, and both must name the same four
 * kinds.
 */
declare module '../../sessions/hub/connections' {
  interface ConnectionClasses {
    table: TableNetwork;
    clan: ClanNetwork;
    tournament: TournamentNetwork;
    windfall: WindfallNetwork;
  }
}

const SENDER = 'NetworkServices';

/** Creates everything in `NetworkServices`, once. Works without a screen. */
export function createServices(url: string | UrlService, logs: LogsService): void {
  const notifications = new NotificationManager();
  // The same push service goes to analytics and into the holder, so both work with one instance.
  const fcmService = (AnalyticsManager.fcmService = createPush(notifications));
  const session = new SessionService();
  const networks = new PokerNetworks(session);
  const connection = new ClientConnection(session, url);
  const avatars = new AvatarsManager(session, connection);
  // Comes after the constructors above, since it takes the finished objects.
  holdServices({
    notifications,
    fcmService,
    session,
    networks,
    connection,
    avatars,
    awards: new AwardsManager(),
    support: new SupportService(logs),
    actionTimerService: new ActionTimerService(),
  });

  PokerSocketConnection.tokens.fill(session);
  FormatUnitAvatars.avatars.fill(avatars);
  // Passes the class itself, not an instance.
  LobbyServices.appearance.fill(ClientAppearanceManager);
  // Only reads the list of games when it is needed: the settings file loads later.
  LobbyServices.games.fill({ isGameSupported: game => SupportedGames.instance.isGameSupported(game) });
  LobbyPlayer.history.fill(HistoryManager);
  // A factory, so that each call gives a fresh GameDetails and no state is shared between its
  // users.
  LobbyDetails.models.fill(() => new GameDetails());
  ConnectionMakers.table.fill((...details) => new TableNetwork(...details));
  ConnectionMakers.tournament.fill((...details) => new TournamentNetwork(...details));
  ConnectionMakers.clan.fill((...details) => new ClanNetwork(...details));
  // Takes just an id, because the lobby is the other argument. openLobby runs when the windfall
  // connection is made, not during startup.
  ConnectionMakers.windfall.fill(id => new WindfallNetwork(networks.openLobby(), id));
  // The result is dropped, so nothing here waits for it. In a browser, createPush has already
  // added its listeners to this instance, so events sent during init reach them.
  void PWAService.instance.init();
}

/**
 * Picks the push service for the platform: FCMService in the 3D container, the shared PWAService
 * elsewhere. Both send the same two events, so the handlers don't need to know which one is in
 * use. The manager is passed in because the holder isn't filled yet at this point.
 */
function createPush(notifications: NotificationManager): NotificationsService {
  const push = AppInfo.isContainer3D ? new FCMService() : PWAService.instance;
  push.addEvent(SimpleCall.CLOSED, (_type, _push, id: string) => {
    QVLog.info(`[network][notification] Close notification received from FCM '${id}'`, SENDER);
    notifications.trySendServerStats(id, false, true);
  });
  // Hands the whole record to the manager, unlike the CLOSED event above, which carries just an
  // id.
  push.addEvent(SimpleCall.MESSAGE, (_type, _push, record: NotificationRecord) => {
    QVLog.info(`[network][notification] Message received from FCM '${record.id}'`, SENDER);
    notifications.addNotificationFromFCM(record);
  });
  return push;
}
