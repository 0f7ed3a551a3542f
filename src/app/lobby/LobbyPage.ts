import type { Rectangle } from 'pixi.js';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { ClientSettings } from '../../core/settings/ClientSettings';
import { Delay } from '../../core/time/Delay';
import { ClientPermissions } from '../../data/ClientPermissions';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Await } from '../../display/stage/Await';
import { Resolution } from '../../display/stage/Resolution';
import { NetworkCall, PokerNetworkCall } from '../../net/connection/NetworkCall';
import { request } from '../../net/connection/request';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { PokerPermissions } from '../../net/vocabulary/keys/PokerPermissions';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../../net/vocabulary/views/SystemSubScreens';
import { TIME_LONG, TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { phoneContainer } from '../../services/containers';
import { NetworkServices } from '../../services/NetworkServices';
import { PWAService } from '../../services/notices/PWAService';
import { clientCaller, PushNotificationService } from '../../services/rest/clientServices';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import { LobbyNetworkCall, type OpenTableRequest } from '../../sessions/lobby/LobbyNetworkCall';
import { awaitsMeUntil } from '../../sessions/table/questions';
import { TableNetwork } from '../../sessions/table/TableNetwork';
import { MobilePages } from '../../shell/pages/MobilePages';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { ScreensMap } from '../../shell/pages/ScreensMap';
import { ScreensPage } from '../../shell/pages/ScreensPage';
import type { DialogAction, DialogActionsMap } from '../../shell/pages/ShellView';
import type { PageRequest, TourneyParams, ViewParams } from '../../shell/pages/SwitchRequest';
import { ScreenshotUtils } from '../../shell/tools/ScreenshotUtils';
import { ShareResult } from '../../table/game/facilities';

const {
  DIALOG_TOURNAMENT_RESULT: RESULT,
  DIALOG_JACKPOT_INFO,
  DIALOG_MESSAGE,
  DIALOG_NOTIFICATION_REQUEST,
} = PokerInteraction;
const { MAIN_LOBBY, CLANS_LIST, CLAN_LOBBY, TOURNEY_LOBBY, WINDFALL_LOBBY } = MobileScreens;

/** The refusals that the page tells; all others are left to the screens. */
const TOLD_ERRORS = ['046', '029', '034'];

/** Of the dialog with a result: the phone's back button closes it too. */
const LEAVING: readonly string[] = [PokerActions.BACK, PokerInteraction.ACTION_CLOSE];

/** Between two taps in the lobby the player looks longer than at a table. */
const CALM_MS = 600;

/** Who is back from his tables isn't kept longer by a tournament or a clan that is silent: he finds the list below. */
const RETURN_LIMIT = 4000;

/** Whence each new line to the lobby opens the tables that go on: whoever logs in or comes back stays in the lobby. */
const RUNNING_GAMES: readonly string[] = [UiReferrer.MY_GAMES, UiReferrer.MY_TOURNAMENTS];

const isOffered = (screen: string) => screen in ScreensMap.classes;

const screenFor = (tourney: TourneyParams) => (tourney.windfallId ? WINDFALL_LOBBY : TOURNEY_LOBBY);

type Place = Pick<PageRequest, 'clan' | 'tourney'>;

/** He is asked whether he registers only if he was called away from just that question. */
function placeOf(screen: object = {}): Place {
  const { id, clanId, tournamentId, windfallId, asks } = screen as Readonly<Record<string, string>>;
  if (id === TOURNEY_LOBBY) return { tourney: { tournamentId, offered: !asks } };
  if (id === WINDFALL_LOBBY) return { tourney: { windfallId, offered: !asks } };
  return clanId ? { clan: clanId } : {};
}

/** The page of a player who is logged in: the lobby's screens, bound to its session. */
export class LobbyPage extends ScreensPage {
  /** Where to open; set by the request that leads here. */
  clan: string | undefined;
  tourney: TourneyParams | undefined;
  /** On whose page the player was as he went to his tables: there he reads on. */
  private _left: Place = {};
  private _network: LobbyNetwork | undefined;
  /** The result that was shown last. */
  private _result: OpenRecord | undefined;

  get id(): string {
    return MobilePages.LOBBY;
  }

  override get fastInit(): boolean {
    return false;
  }

  get network(): LobbyNetwork | undefined {
    return this._network;
  }

  /** A dialog is there, of the page or of the screen in front. */
  get asks(): boolean {
    return [this, this.currentScreen].some(view => view?.interaction?.isDialogOpened());
  }

  /** One that asks for a payment or an answer. */
  get decides(): boolean {
    return this.asks && ![RESULT, DIALOG_JACKPOT_INFO].some(id => this.interaction?.isDialogOpened(id));
  }

  /** Who has just touched the screen is about to tap again. */
  get isStill(): boolean {
    return performance.now() - NetworkServices.waitingTables.busyUntil >= CALM_MS;
  }

  override configurate(): void {
    super.configurate();
    const { fcmService } = NetworkServices;
    if (fcmService.token) this.eventListenerToken();
    else fcmService.addEvent(SimpleCall.COMPLETE, this.eventListenerToken, this);
  }

  override create(): void {
    const network = (this._network = NetworkServices.networks.openLobby());
    this.setDataRoot(network.dataRoot);
    this._whileCreated.on(network, {
      [LobbyNetworkCall.LOBBY_REQUEST]: this.eventListenerRequests,
      [NetworkCall.REQUEST_ERROR]: this.eventListenerLobbyRequestError,
      [NetworkCall.DIALOG_DATA]: this.eventListenerDialogData,
      [LobbyNetworkCall.OPEN_TABLE]: this.eventListenerOpenTable,
      [PokerNetworkCall.OPEN_TOURNAMENT_LOBBY]: (_type, _lobby, tourney: TourneyParams) =>
        tourney.withTable || this.openTourney(tourney),
      [LobbyNetworkCall.SELECT_WINDFALL]: (_type, _lobby, { id, uiReferrer }) =>
        this.openTourney({ windfallId: id, openRegister: true, uiReferrer }),
    });
    this._whileCreated.on(NetworkServices.waitingTables, {
      [SimpleCall.REFRESH]: () => network.processLobbyRequests(RESULT),
    });
    this._whileCreated.on(this, { [SimpleCall.CHANGE]: this.placeToasts });
    const newsType: unknown = Reflect.get(this._elements.get('logoBanner') ?? {}, 'newsType');
    if (newsType) network.addNewsType(String(newsType));
    this.refreshOrientationDependent();
    super.create();
  }

  protected createMainScreen(): void {
    const clubs = ClientPermissions.checkPermission(PokerPermissions.CLUBS) && isOffered(CLANS_LIST);
    const home = clubs ? CLANS_LIST : MAIN_LOBBY;
    const isSent = !!this.clan || !!this.tourney;
    const { clan, tourney } = isSent ? this : this._left;
    if (clan && isOffered(CLAN_LOBBY)) {
      if (!clubs) this.addEmpty(MAIN_LOBBY);
      this.addEmpty(CLANS_LIST);
      this.add(CLAN_LOBBY, { clanId: clan });
      this.clan = undefined;
    } else if (tourney && isOffered(screenFor(tourney))) {
      this.addEmpty(home);
      this.add(screenFor(tourney), tourney);
    } else {
      this.add(home);
    }
    if (isSent) return;
    const limit = Delay.wait(RETURN_LIMIT, () => this._created || this.back());
    this._whileCreated.add(() => limit.destructor());
  }

  /** A link or the server may lead to a part of the lobby that this client doesn't have. */
  override add(id: string, params?: ViewParams): void {
    if (isOffered(id)) return super.add(id, params);
    const text = '{locale|STR_LOBBY_CANNOT_OPEN}';
    this.interaction?.showSimpleMessage(id, MessageState.WARNING, text, TIME_SHORT);
  }

  override update({ clan, tourney }: PageRequest): void {
    if (clan && isOffered(CLAN_LOBBY)) {
      if (!this.hasScreen(CLANS_LIST)) this.addEmpty(CLANS_LIST);
      this.add(CLAN_LOBBY, { clanId: clan });
    }
    if (tourney) this.openTourney(tourney, !this.switching && this.currentScreen?.id === screenFor(tourney));
  }

  override start(): void {
    super.start();
    const { fcmService, networks } = NetworkServices;
    const listen = this._whileStarted;
    listen.on(fcmService, {
      [SimpleCall.OPEN]: () => this.interaction?.showDialog(DIALOG_NOTIFICATION_REQUEST),
    });
    if (!fcmService.isNotification) fcmService.tryToOpenNotificationRequest();
    listen.on(Interfaces.cast(this._elements.get('logoBanner'), 'IEventCaller'), {
      [SimpleCall.ACTION]: this.eventListenerBanner,
    });
    listen.on(networks, { [SimpleCall.CLOSE]: this.eventListenerNetworkClose });
    listen.on(this.application.tablesSelector, {
      [SimpleCall.SELECT]: this.eventListenerTablesSelect,
      [SimpleCall.CHANGE]: this.eventListenerTablesSelect,
    });
    const hintTime = AppSettings.number(ClientSettings.CHECK_BONUSES);
    if (!hintTime || !this.interaction) return;
    AppSettings.setRecord(ClientSettings.CHECK_BONUSES, '0');
    const hint = '{locale|STR_NOTIFICATION_MESSAGES_CHECK_BONUS}';
    this.interaction.showSimpleMessage(
      PokerInteraction.MESSAGE_ANY,
      MessageState.INFO,
      hint,
      hintTime,
      PokerInteraction.ACTION_CLOSE,
    );
  }

  override close(clearState = false): void {
    // Who has left a question open, such as that before a log-out, is done with it. A result comes again when he is back.
    for (const id of [RESULT, DIALOG_MESSAGE]) this.interaction?.hideDialog(id, '', true);
    // A warning counts only the time in which it can be seen: its rest would flash up on the return.
    this.interaction?.hideMessages();
    this._left = clearState ? {} : placeOf(this.topScreen);
    super.close(clearState);
    this._network = undefined;
  }

  override destructor(): void {
    NetworkServices.fcmService.removeEvent(SimpleCall.COMPLETE, this.eventListenerToken, this);
    super.destructor();
  }

  protected override refreshOrientation(): void {
    super.refreshOrientation();
    const footer = this._elements.get('footer');
    if (footer) footer.visible = Resolution.isPortrait();
  }

  protected override createActionsDialogsMap(): DialogActionsMap {
    return {
      ...super.createActionsDialogsMap(),
      [DIALOG_NOTIFICATION_REQUEST]: this.eventDialogNotificationRequest,
      [RESULT]: this.eventDialogTournamentResult,
      [DIALOG_JACKPOT_INFO]: ({ action }) =>
        action === PokerActions.BACK && this.interaction?.hideDialog(DIALOG_JACKPOT_INFO),
    };
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    const [name, argument = ''] = data.action.split('|');
    const { system } = this.application;
    switch (name) {
      case PokerActions.TO_TABLES:
        return this.goToTables();
      case PokerActions.CLIENT_MENU:
        void this._network?.requests.getCurrentPlayerLevelInfo();
        return system.show();
      case PokerActions.LOBBY_SHOW_SYSTEM_SCREEN:
        return system.show(argument);
      case PokerActions.LOBBY_OPEN_CONTESTS:
        return system.show(SystemSubScreens.CONTESTS);
      case PokerActions.AB_OPEN_BONUSES:
        // What is unseen is not on that list: it is revealed first, and the menu opens after it.
        if (NetworkServices.networks.hasUnseenBonus && this._network?.send(request('GetUnseenPromoUsages')))
          return;
        return system.show(SystemSubScreens.BONUSES);
      case 'redirect': {
        // A composite button has taken the address out of its action.
        const address = argument || data['url'];
        if (address) void UrlNavigator.open(String(address));
      }
    }
  }

  private placeToasts(): void {
    const room = this._elements.get('inMainLobby');
    if (room) room.visible = this.currentScreen?.id === MAIN_LOBBY;
  }

  /** Two lobbies of the same tournament would share its connection, and the first to go would end it. */
  private openTourney(tourney: TourneyParams, swap = false): void {
    const id = screenFor(tourney);
    const key = tourney.windfallId ? 'windfallId' : 'tournamentId';
    const top = this.topScreen;
    if (top?.id !== id || Reflect.get(top, key) !== tourney[key]) this[swap ? 'swap' : 'add'](id, tourney);
  }

  private eventListenerRequests(_type: string, _lobby: unknown, dialog: OpenRecord & { id: string }): void {
    const { tables } = NetworkServices.networks;
    const { covered, switching, switchToPageId } = this.application;
    // Not where nobody sees it, nor on a page on its way out, which would take it along.
    if (covered || (switching && switchToPageId !== this.id)) return;
    // It covers nothing that the player reads, and waits while a table waits for him.
    if (this.asks || tables.some(table => awaitsMeUntil(table) !== undefined)) return;
    // A page on its way in takes no touch yet, and brings it along.
    if (!this._stopped && !this.isStill) return;
    this._result = dialog;
    this.interaction?.showDialog(dialog);
    this.application.notification.hideNotification(dialog.id);
  }

  private eventListenerLobbyRequestError(
    _type: string,
    _lobby: unknown,
    { code, message }: { code: string; message: string },
  ): void {
    if (TOLD_ERRORS.includes(code))
      this.interaction?.showSimpleMessage(code, MessageState.WARNING, message, TIME_SHORT);
  }

  private eventListenerDialogData(_type: string, _lobby: unknown, data: OpenRecord): void {
    if (data.id !== DIALOG_JACKPOT_INFO) return;
    const title = '{locale|STR_JACKPOT_INFORMATION}';
    this.interaction?.showDialog({
      ...PokerInteraction.jackpotInfo(title, data['bountyJackpotInformation']),
    });
  }

  /** On the way to one table another may open; that one only invites. */
  private eventListenerOpenTable(_type: string, _lobby: unknown, order: OpenTableRequest): void {
    const { tournamentId, uiReferrer = '' } = order;
    if (RUNNING_GAMES.includes(uiReferrer) || this.application.switchToPageId === MobilePages.TABLES) return;
    // All others have been ordered by the player.
    const begins = !!tournamentId && uiReferrer === UiReferrer.UNKNOWN;
    const { networks } = NetworkServices;
    networks.callEvent(LobbyNetworkCall.OPEN_TABLE, { ...order, selectTable: order.selectTable || !begins });
  }

  private eventDialogTournamentResult({ action, ...more }: DialogAction): void {
    if (action === PokerInteraction.ACTION_SHARE)
      return void this.shareResult(more['screenshotRectangle'] as Rectangle, String(more['screenshotName']));
    if (!LEAVING.includes(action)) return;
    this.interaction?.hideDialog(RESULT);
    this._network?.successLobbyRequests(this._result);
  }

  private async shareResult(area: Rectangle, name: string): Promise<void> {
    const result = await ScreenshotUtils.shareScreenshot(area, name);
    const { MESSAGE_ANY } = PokerInteraction;
    const { interaction } = this;
    if (result === ShareResult.FAILED)
      interaction?.showSimpleMessage(MESSAGE_ANY, MessageState.ERROR, '{locale|STR_SHARE_ERROR}', TIME_LONG);
    else if (result === ShareResult.COPIED)
      interaction?.showSimpleMessage(MESSAGE_ANY, MessageState.INFO, '{locale|STR_SUCCESS_COPY}', TIME_SHORT);
    interaction?.updateDialog(RESULT, { toUpdate: true });
  }

  private async eventDialogNotificationRequest({ action }: DialogAction): Promise<void> {
    if (action.split('|')[0] !== PokerInteraction.ACTION_OK) return;
    const container = phoneContainer();
    if (container) container.firebaseManager?.requestNotificationPermissions();
    else await PWAService.instance.notificationRequestPermission();
    this.interaction?.hideDialog(DIALOG_NOTIFICATION_REQUEST);
  }

  private eventListenerToken(): void {
    const { fcmService } = NetworkServices;
    const { token } = fcmService;
    if (!token) return QVLog.warn('Push token is empty', this);
    fcmService.removeEvent(SimpleCall.COMPLETE, this.eventListenerToken, this);
    PushNotificationService.registerPushToken(...clientCaller(), { token }).catch(() => {});
  }

  private eventListenerBanner(_type: string, _banner: unknown, { action }: ActionData): void {
    const [, id = '', type = ''] = action.split('|');
    this._network?.requests.openTable(id, type).catch(() => {});
  }

  private eventListenerNetworkClose(_type: string, _hub: unknown, network: unknown): void {
    if (!(network instanceof TableNetwork) || this.application.switching) return;
    NetworkServices.networks.stopClosedTables();
  }

  private eventListenerTablesSelect(): void {
    const wait = Await.wait(this.goToTables, this);
    this._whileStarted.add(() => wait.destructor());
  }
}
