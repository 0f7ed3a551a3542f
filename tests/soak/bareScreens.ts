// The first screens of the login page and the lobby, without their pictures.
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { Delay } from '../../src/core/time/Delay';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { PokerInteraction } from '../../src/net/dialogs/PokerInteraction';
import { TableTypes } from '../../src/net/vocabulary/tables/TableTypes';
import { UiReferrer } from '../../src/net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { SessionResult } from '../../src/services/session/SessionResult';
import { WebSessionAction } from '../../src/services/session/WebSessionAction';
import type { LobbyNetwork } from '../../src/sessions/lobby/LobbyNetwork';
import { MobileScreens } from '../../src/shell/pages/MobileScreens';
import { PokerMobileScreen } from '../../src/shell/pages/PokerMobileScreen';
import { WaitingType } from '../../src/shell/pages/WaitingType';

const { DIALOG_CONNECTION } = PokerInteraction;
const { WAITING_TYPE_ALL: ALL, WAITING_TYPE_PAGE_SWITCHING: PAGE_SWITCHING } = WaitingType;
/**
 * The longest time in milliseconds for which a tapped table may lock the input: 15 seconds.
 */
const ANSWER_LIMIT = 15_000;

export class LoginForm extends PokerMobileScreen {
  get id() {
    return MobileScreens.LOGIN_AUTH;
  }

  override start(): void {
    super.start();
    // Leaves for the lobby only on a finished login; other session actions are ignored.
    this._whileStarted.on(NetworkServices.session, {
      [SimpleCall.ACTION]: (_type, _session, { action }: SessionResult) =>
        action === WebSessionAction.LOGGED_IN && this.goToLobby(),
    });
  }
}

/** Lists tables, and opens the one that the player taps. */
export class TableList extends PokerMobileScreen {
  /**
   * Set at each start, and possibly undefined if there was no lobby then.
   */
  private _network: LobbyNetwork | undefined;
  private _asked: Delay | undefined;

  get id() {
    return MobileScreens.MAIN_LOBBY;
  }

  /**
   * Lets the networks handle the tap first. Only if their default action didn't work does it go
   * on, showing a table that is already open or else asking the lobby for a new one.
   */
  tap(id: string): void {
    const { networks } = NetworkServices;
    const mine = networks.processDefaultActionMobile({ id }, UiReferrer.TABLES_LIST);
    if (mine?.switchToTables) return this.goToTables();
    if (!mine?.defaultActionNotWorked) return;
    if (networks.getTable(id)) {
      networks.selectTableById(id);
      return this.goToTables();
    }
    if (!this._network?.connected) return;
    // Locks before the request goes out, so a second tap can't ask again. A failure unlocks at
    // once. Success doesn't unlock here: that is left to a pause, a stop or the time limit.
    this.setAsked(true);
    this._network.requests.openTable(id, TableTypes.SINGLE_TABLE).catch(() => this.setAsked(false));
  }

  override start(): void {
    super.start();
    const lobby = (this._network = NetworkServices.networks.lobby);
    if (!lobby) return this.initializeFailed('no lobby');
    this._whileStarted.on(lobby, {
      [NetworkCall.DESTROYED]: () => this.stop(true),
      [NetworkCall.CONNECTION_LOST]: () => {
        // A lost connection also completes the screen, after the general waiting state has ended
        // and the question is up. Otherwise the page would keep waiting for a lobby that can't
        // answer.
        this._owner.setWaiting(ALL, false);
        this.showConnection(lobby);
        super.initializeComplete();
      },
      [NetworkCall.CONNECTION_ESTABLISHED]: () => this.interaction?.hideDialog(DIALOG_CONNECTION, this.id),
      [NetworkCall.OPEN]: () => super.initializeComplete(),
      [NetworkCall.INTERRUPTED]: () => this.initializeFailed('network interrupted'),
      [NetworkCall.REQUEST_ERROR]: () => this.setAsked(false),
    });
    // Waits only for the first connection.
    if (lobby.inited) super.initializeComplete();
  }

  override pause(): void {
    // Ends only the timer. `_asked` keeps its value, so a later `setAsked(false)` still knows of
    // the lock and can release it.
    super.pause();
    // A page switch has begun, and will end the lock.
    this._asked?.destructor();
  }

  override resume(): void {
    super.resume();
    const lobby = this._network;
    // During a page switch, neither the question nor the refresh may start.
    if (!lobby || this._owner.application.switching) return;
    if (!lobby.connected) this.showConnection(lobby);
    if (lobby.opened) void lobby.refreshMyGames();
  }

  override stop(clean = false): void {
    // Releases the lock while the screen is still running, so that it doesn't outlive it.
    this.setAsked(false);
    super.stop(clean);
  }

  /** The screen is complete after the lobby's answers, not when it is drawn. */
  protected override initializeComplete(): void {}

  /** Ignores input until the table opens. */
  private setAsked(isAsked: boolean): void {
    this._asked?.destructor();
    // Without a lock of its own, the screen leaves the waiting state alone, which others may have
    // set.
    if (!isAsked && !this._asked) return;
    this._owner.setWaiting(PAGE_SWITCHING, isAsked);
    this._asked = isAsked ? Delay.wait(ANSWER_LIMIT, () => this.setAsked(false)) : undefined;
  }

  private showConnection({ requiredDisconnect, restorableDisconnect }: LobbyNetwork): void {
    // Stays silent if the disconnect was required, or if the owner is switching.
    if (!requiredDisconnect && !this._owner.switching)
      this.interaction?.showDialog(PokerInteraction.connection(restorableDisconnect), this.id);
  }
}
