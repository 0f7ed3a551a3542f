/*
 * Runs the lobby of a logged-in player and passes events between the lobby session, the stack of
 * screens and the dialogs. `create` opens the session and attaches its listeners before the first
 * screen exists, and `start` adds the listeners for push notices, the banner and the table
 * selector. Clans and tournaments arrive through the page's fields when it is created, through
 * `update` afterwards, or as session events, and end up in `add` or `openTourney`. Tournament
 * results are shown one at a time: closing one reports it to the session and then asks for the
 * next.
 */
import type { Rectangle } from 'pixi.js';
import { UrlNavigator, type OpenOptions } from '../../core/addresses/UrlNavigator';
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
import { ANSWER_LIMIT } from '../../lobby/OpeningLock';
import { NetworkCall, PokerNetworkCall } from '../../net/connection/NetworkCall';
import { request } from '../../net/connection/request';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { PokerPermissions } from '../../net/vocabulary/keys/PokerPermissions';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../../net/vocabulary/views/SystemSubScreens';
import { TIME_LONG, TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { phoneContainer } from '../../services/containers';
import { NetworkServices } from '../../services/NetworkServices';
import { PWAService } from '../../services/notices/PWAService';
import { clientCaller, PushNotificationService } from '../../services/rest/clientServices';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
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

/** Error codes that this page shows. The screens handle all others. */
const TOLD_ERRORS = ['046', '029', '034'];

/** Actions that close a tournament's result. The phone's back button sends the second one. */
const LEAVING: readonly string[] = [PokerActions.BACK, PokerInteraction.ACTION_CLOSE];

/**
 * A screen counts as offered if it has an entry in `ScreensMap.classes`. Check this before
 * `addEmpty`, because only `add` checks it by itself.
 */
const isOffered = (screen: string) => screen in ScreensMap.classes;

/**
 * A `windfallId` decides, even if a `tournamentId` is set as well. A request with only
 * `tournamentId` 7 leads to `TOURNEY_LOBBY`, and one with `windfallId` 7 leads to
 * `WINDFALL_LOBBY`.
 */
const screenFor = (tourney: TourneyParams) => (tourney.windfallId ? WINDFALL_LOBBY : TOURNEY_LOBBY);

/** Page of a player who is logged in. It holds the screens of the lobby and connects them with its session. */
export class LobbyPage extends ScreensPage {
  /** The clan or tournament to open. Set by the request for this page. */
  clan: string | undefined;
  tourney: TourneyParams | undefined;
  /**
   * Set by `create` and cleared at the end of `close`. Code that can run outside this span, such
   * as a callback after a wait, has to expect undefined.
   */
  private _network: LobbyNetwork | undefined;
  /** The tournament result that is open. */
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

  override configurate(): void {
    super.configurate();
    const { fcmService } = NetworkServices;
    // The token may exist already or come later. The listener isn't bound to the page being
    // created or started, so `eventListenerToken` removes it when a token has come, and
    // `destructor` removes it if none ever did.
    if (fcmService.token) this.eventListenerToken();
    else fcmService.addEvent(SimpleCall.COMPLETE, this.eventListenerToken, this);
  }

  override create(): void {
    // The field is set before `super.create()`, because `createMainScreen` reads `inited` from it.
    // The data root and the listeners also come first, so that the first screen finds its data and
    // none of the events it causes is missed.
    const network = (this._network = NetworkServices.networks.openLobby());
    this.setDataRoot(network.dataRoot);
    this._whileCreated.on(network, {
      [LobbyNetworkCall.LOBBY_REQUEST]: this.eventListenerRequests,
      [NetworkCall.REQUEST_ERROR]: this.eventListenerLobbyRequestError,
      [NetworkCall.DIALOG_DATA]: this.eventListenerDialogData,
      // The hub has opened the table. This call switches to the tables page.
      [LobbyNetworkCall.OPEN_TABLE]: (type, _lobby, order) => NetworkServices.networks.callEvent(type, order),
      // A tournament that comes with `withTable` set opens no lobby here.
      [PokerNetworkCall.OPEN_TOURNAMENT_LOBBY]: (_type, _lobby, tourney: TourneyParams) =>
        tourney.withTable || this.openTourney(tourney),
      // The event's plain `id` becomes a `windfallId`, which makes `screenFor` choose the windfall
      // lobby. `openRegister` goes along to that screen as a parameter.
      [LobbyNetworkCall.SELECT_WINDFALL]: (_type, _lobby, { id, uiReferrer }) =>
        this.openTourney({ windfallId: id, openRegister: true, uiReferrer }),
    });
    // `Reflect.get` throws if its target isn't an object, so a layout without the banner gets an
    // empty one, and `newsType` is then undefined.
    const newsType: unknown = Reflect.get(this._elements.get('logoBanner') ?? {}, 'newsType');
    if (newsType) network.addNewsType(String(newsType));
    this.refreshOrientationDependent();
    super.create();
    // The first screen has started, so the back button closes the result before it changes the screen.
    network.processLobbyRequests(RESULT);
  }

  /**
   * Builds the stack from the bottom up, so that going back leads to a list. A clan without the
   * permission for clubs gives main lobby, clan list, clan lobby. A tournament gives the home
   * screen with its lobby on top. If both are set, the clan wins, and without either the home
   * screen stands alone.
   */
  protected createMainScreen(): void {
    const clubs = ClientPermissions.checkPermission(PokerPermissions.CLUBS) && isOffered(CLANS_LIST);
    const home = clubs ? CLANS_LIST : MAIN_LOBBY;
    const { clan, tourney } = this;
    if (clan && isOffered(CLAN_LOBBY)) {
      // Without the permission the clan list isn't the home screen, so the main lobby has to lie
      // below it.
      if (!clubs) this.addEmpty(MAIN_LOBBY);
      this.addEmpty(CLANS_LIST);
      this.add(CLAN_LOBBY, { clanId: clan });
      // Used up, so that creating the main screen again doesn't reopen the same clan.
      this.clan = undefined;
    } else if (tourney && isOffered(screenFor(tourney))) {
      this.addEmpty(home);
      this.add(screenFor(tourney), tourney);
    } else {
      this.add(home);
    }
    // Don't limit the first login: it may be slow.
    if (!this._network?.inited) return;
    // If a tournament or clan doesn't answer, show the list below it.
    const limit = Delay.wait(ANSWER_LIMIT, () => this._created || this.back());
    // Bound to the same lifetime as the session's listeners, so that the timer doesn't call `back`
    // after they are gone.
    this._whileCreated.add(() => limit.destructor());
  }

  /** Opens a screen. A link or the server may ask for one that this client doesn't have. */
  override add(id: string, params?: ViewParams): void {
    if (isOffered(id)) return super.add(id, params);
    const text = '{locale|STR_LOBBY_CANNOT_OPEN}';
    // The screen's id is also the id of the message. The stack stays as it was.
    this.interaction?.showSimpleMessage(id, MessageState.WARNING, text, TIME_SHORT);
  }

  /**
   * Handles a request that reaches the page when it already has screens. The clan list is added
   * only if the stack lacks it, so that repeated requests don't pile up lists.
   */
  override update({ clan, tourney }: PageRequest): void {
    if (clan && isOffered(CLAN_LOBBY)) {
      if (!this.hasScreen(CLANS_LIST)) this.addEmpty(CLANS_LIST);
      this.add(CLAN_LOBBY, { clanId: clan });
    }
    // A lobby of the same kind in front is replaced, not covered. With tournament 5 in front, a
    // request for 6 swaps the screens, and a request for 5 changes nothing. During a switch, or
    // with another screen in front, the lobby is added on top.
    if (tourney) this.openTourney(tourney, !this.switching && this.currentScreen?.id === screenFor(tourney));
  }

  override start(): void {
    super.start();
    const { fcmService, networks } = NetworkServices;
    const listen = this._whileStarted;
    listen.on(fcmService, {
      [SimpleCall.OPEN]: () => this.interaction?.showDialog(DIALOG_NOTIFICATION_REQUEST),
    });
    // The listener for `OPEN` is attached above, so it hears the event even if this call raises it
    // at once.
    if (!fcmService.isNotification) fcmService.tryToOpenNotificationRequest();
    listen.on(Interfaces.cast(this._elements.get('logoBanner'), 'IEventCaller'), {
      [SimpleCall.ACTION]: this.eventListenerBanner,
    });
    listen.on(networks, { [SimpleCall.CLOSE]: this.eventListenerNetworkClose });
    listen.on(this.application.tablesSelector, {
      [SimpleCall.SELECT]: this.eventListenerTablesSelect,
      [SimpleCall.CHANGE]: this.eventListenerTablesSelect,
    });
    // The setting is both the switch and the display time of the hint: zero means no hint. Without
    // an `interaction` the value isn't reset, so the hint remains due for the next start.
    const hintTime = AppSettings.number(ClientSettings.CHECK_BONUSES);
    if (!hintTime || !this.interaction) return;
    // Reset before the message is shown, so that the next start doesn't show it again.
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
    // A question before a logout is outdated when the player returns. A result is shown again then.
    for (const id of [RESULT, DIALOG_MESSAGE]) this.interaction?.hideDialog(id, '', true);
    super.close(clearState);
    // Cleared last, so that `network` still returns the session while the base class closes the
    // page.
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
    // The argument follows a bar: `name|x` gives `name` and `x`. Without a bar the argument is an
    // empty string, and parts after a second bar are ignored.
    const [name, argument = ''] = data.action.split('|');
    const { system } = this.application;
    switch (name) {
      case PokerActions.TO_TABLES:
        return this.goToTables();
      case PokerActions.CLIENT_MENU:
        // The menu doesn't wait for this answer.
        void this._network?.requests.getCurrentPlayerLevelInfo();
        return system.show();
      case PokerActions.LOBBY_SHOW_SYSTEM_SCREEN:
        return system.show(argument);
      case PokerActions.LOBBY_OPEN_CONTESTS:
        return system.show(SystemSubScreens.CONTESTS);
      case PokerActions.AB_OPEN_BONUSES:
        // The list of bonuses has no unseen ones. They are revealed first, and then the menu opens.
        if (NetworkServices.networks.hasUnseenBonus && this._network?.send(request('GetUnseenPromoUsages')))
          return;
        // Also reached if the request for unseen bonuses couldn't be sent, so the button still
        // opens the menu.
        return system.show(SystemSubScreens.BONUSES);
      case 'redirect': {
        // Composite buttons pass the address separately.
        const address = argument || data['url'];
        // The option is left out completely if there is no referrer, instead of being passed as
        // undefined.
        const { sourceReferrer } = data as OpenOptions;
        if (address) void UrlNavigator.open(String(address), sourceReferrer ? { sourceReferrer } : {});
      }
    }
  }

  /**
   * Opens the lobby of a tournament, unless it is in front already. Two of them would share a connection, and the
   * first to close would end it.
   */
  private openTourney(tourney: TourneyParams, swap = false): void {
    const id = screenFor(tourney);
    // Has to follow the same rule as `screenFor`, because the comparison below reads this key from
    // the screen that `screenFor` has named.
    const key = tourney.windfallId ? 'windfallId' : 'tournamentId';
    const top = this.topScreen;
    // Both the kind of screen and the id must match for the call to do nothing, so tournament 7
    // doesn't count as windfall 7. With an empty stack the first comparison is already true, which
    // keeps `Reflect.get` from being called on undefined.
    if (top?.id !== id || Reflect.get(top, key) !== tourney[key]) this[swap ? 'swap' : 'add'](id, tourney);
  }

  private eventListenerRequests(_type: string, _lobby: unknown, dialog: OpenRecord): void {
    // The next result is shown when the player closes this one.
    if (this.interaction?.isDialogOpened(RESULT)) return;
    // Closing the dialog reports this record to the session, so it has to be the one on display.
    // That is why the check above comes before this assignment.
    this._result = dialog;
    this.interaction?.showDialog(dialog);
  }

  private eventListenerLobbyRequestError(
    _type: string,
    _lobby: unknown,
    { code, message }: { code: string; message: string },
  ): void {
    // The codes are compared as strings, so `046` matches and `46` doesn't. The code also serves
    // as the id of the message.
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

  /**
   * Sharing leaves the result open. The leaving actions report it first, then hide it, and ask for
   * the next one only when it has really closed, because `eventListenerRequests` ignores a result
   * while another is open.
   */
  private eventDialogTournamentResult({ action, subTargets, ...more }: DialogAction): void {
    if (action === PokerInteraction.ACTION_SHARE)
      return void this.shareResult(more['screenshotRectangle'] as Rectangle, String(more['screenshotName']));
    const dialog = Interfaces.cast(subTargets?.[0], 'IDialog');
    if (!LEAVING.includes(action) || !dialog) return;
    this._network?.successLobbyRequests(this._result);
    // Removes itself, so that one closing asks for just one more result.
    const next = () => {
      dialog.removeEvent(SimpleCall.CLOSE, next);
      // The layer handles the closing after this listener.
      queueMicrotask(() => this._network?.processLobbyRequests(RESULT));
    };
    // Attached before `hideDialog`, so that a dialog that closes at once is noticed too.
    dialog.addEvent(SimpleCall.CLOSE, next);
    this.interaction?.hideDialog(RESULT);
  }

  private async shareResult(area: Rectangle, name: string): Promise<void> {
    const result = await ScreenshotUtils.shareScreenshot(area, name);
    const { MESSAGE_ANY } = PokerInteraction;
    // Read after the wait, since the page may have changed while the player was sharing. Outcomes
    // other than the two below show no message, but the dialog is updated in each case.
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
    // The dialog closes without waiting for the phone's answer. In the browser it stays open until
    // the player has answered the permission request.
    if (container) container.firebaseManager?.requestNotificationPermissions();
    else await PWAService.instance.notificationRequestPermission();
    this.interaction?.hideDialog(DIALOG_NOTIFICATION_REQUEST);
  }

  private eventListenerToken(): void {
    const { fcmService } = NetworkServices;
    const { token } = fcmService;
    // The listener is still attached at this point, so a later `COMPLETE` with a token is handled.
    if (!token) return QVLog.warn('Push token is empty', this);
    fcmService.removeEvent(SimpleCall.COMPLETE, this.eventListenerToken, this);
    // A failed registration is ignored: the lobby works without push messages.
    PushNotificationService.registerPushToken(...clientCaller(), { token }).catch(() => {});
  }

  private eventListenerBanner(_type: string, _banner: unknown, { action }: ActionData): void {
    // The first part is skipped: `name|12|x` gives the id `12` and the type `x`. Missing parts
    // become empty strings.
    const [, id = '', type = ''] = action.split('|');
    this._network?.requests.openTable(id, type).catch(() => {});
  }

  private eventListenerNetworkClose(_type: string, _hub: unknown, network: unknown): void {
    // Only the end of a table's connection matters here, and not while the application is
    // switching pages.
    if (!(network instanceof TableNetwork) || this.application.switching) return;
    NetworkServices.networks.stopClosedTables();
  }

  private eventListenerTablesSelect(): void {
    const wait = Await.wait(this.goToTables, this);
    // Stops the wait together with the page's other started listeners, so that it doesn't switch
    // to the tables after the player has gone elsewhere.
    this._whileStarted.add(() => wait.destructor());
  }
}
