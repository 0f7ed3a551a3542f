// Handlers for simple answers of the server. They store nothing: they publish each answer or pass it on.
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { Screening } from '../../core/xml/Screening';
import { DataService } from '../../data/DataService';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import type { CasinoGame, CasinoTabsConfig } from '../../net/parsers/lobby/CasinoDataParser';
import type { AppearanceConfig } from '../../net/parsers/lobby/ClientAppearanceDataParser';
import type { LevelAppearanceConfig } from '../../net/parsers/lobby/LevelAppearanceDataParser';
import type { Avatar, CpExchangeInfo, HudConfig } from '../../net/parsers/lobby/LobbyDataParser.answers';
import { NetworkDataParser } from '../../net/parsers/records/NetworkDataParser';
import { DataKeyGlobal } from '../../net/vocabulary/keys/DataKeyGlobal';
import { DataKeyLobby as Key } from '../../net/vocabulary/keys/DataKeyLobby';
import { ProtocolData } from '../../net/vocabulary/protocol/ProtocolData';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NetworkServices } from '../../services/NetworkServices';
import { ClientAppearanceManager } from '../games/ClientAppearanceManager';
import { listAt, moneyCame, notify, refill, type Answers, type Lobby } from './Lobby';

export function plainAnswers(lobby: Lobby): Answers {
  // Returns a handler that assigns the record unchanged; answers that need parsing first have a
  // handler of their own below.
  const at = (key: string) => (record: unknown) => lobby.assignData(key, record);
  // Gives a list under the lobby's own data root. Lists taken with listAt alone have a key without
  // that root, so they aren't tied to one lobby.
  const own = (key: string) => listAt(DataService.join(lobby.dataRoot, key));
  return {
    MoneyExchangeInfo: at(ProtocolData.MONEY_EXCHANGE_INFO),
    PrivateTableSettings: at(Key.PRIVATE_TABLE),
    TargetBalance: at(Key.TARGET_BALANCE),
    Players: at(Key.BOOST_PLAYERS_INFO),
    MyClans: at(ProtocolData.MY_CLANS),
    CpExchangeInfo: (info: CpExchangeInfo) =>
      lobby.assignData(Key.CP_EXCHANGE_RATES, NetworkDataParser.cpExchangeInfo(info)),
    // The content of the answer isn't used; its arrival alone matters.
    ExchangeCpSucceeded: () => moneyCame(lobby),
    HudConfig: (config: HudConfig) =>
      DataService.setData(DataKeyGlobal.HUD_CONFIG, NetworkDataParser.parseHudConfig(config)),

    Alert: ({ value }: { value: string }) =>
      notify(
        lobby,
        NotificationState.INFO,
        NotificationPriority.LOW,
        Screening.convertRawString(value, true),
      ),
    NotificationMessage: (message: unknown) => lobby.callEvent(NetworkCall.ADD_NOTIFICATION, message),

    Avatar: (avatar: Avatar) => NetworkServices.avatars.setAvatarFromNetwork(avatar),
    SystemAvatars: (list: { avatar: Avatar[] }) => {
      NetworkServices.avatars.setSystemAvatars(list);
      // Comes after the avatars are set, so that they are in place should this check find the
      // lobby ready.
      lobby.checkOpened('SystemAvatars');
    },
    LevelAppearanceConfig: (config: LevelAppearanceConfig) => ClientAppearanceManager.initLevelConfig(config),
    ClientAppearanceConfig: responseClientAppearanceConfig,

    CasinoLobbyTabsConfig: (config: CasinoTabsConfig) => {
      const tabs = NetworkDataParser.parseCasinoConfig(config);
      // Each tab names in dependentData the key of the list for its games. These lists are filled
      // before the list of tabs, so whoever reacts to the tabs finds the games already there.
      for (const { tab, tabGames } of tabs) refill(own(tab.dependentData), tabGames);
      refill(
        own(Key.CASINO_TABS),
        tabs.map(({ tab }) => tab),
      );
      // The home screen gets the games of the first tab; without tabs its list is emptied.
      refill(own(Key.CASINO_GAMES_HOME_SCREEN), tabs[0]?.tabGames ?? []);
    },
    CasinoTableBannersConfig: ({ game }: { game: CasinoGame[] }) =>
      refill(listAt(DataKeyGlobal.TABLE_CASINO_GAMES), NetworkDataParser.parseCasinoGamesList(game)),
  };
}

/**
 * Applies the appearance settings. They arrive every 30 seconds, so lists of filters are only replaced if they have
 * changed.
 */
function responseClientAppearanceConfig(config: AppearanceConfig): void {
  // Runs on each arrival, even if the settings have no filter or the filters are unchanged.
  ClientAppearanceManager.initAppearanceConfig(config);
  const forTables = listAt(Key.LOBBY_LOCAL_FORMAT_DATA);
  const forTournaments = listAt(Key.LOBBY_LOCAL_FORMAT_TOURNAMENT_DATA);
  // Without a filter in the settings both lists keep what they have, rather than being emptied.
  if (!config.gamesFilter) return;
  const tables = NetworkDataParser.parseTags(config.gamesFilter.showTableAttributes?.tag);
  const tournaments = NetworkDataParser.parseTags(config.gamesFilter.showTournamentAttributes?.tag);
  // Both lists are compared in one go, so a change in either refills both. The order within the
  // pairs matters: tables first, tournaments second.
  if (ObjectUtils.isEqual([forTables.source, forTournaments.source], [tables, tournaments])) return;
  refill(forTables, tables);
  refill(forTournaments, tournaments);
}
