import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { BackTarget } from '../../display/input/BackList';
import { Resolution } from '../../display/stage/Resolution';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { QuickSeatTypes } from '../../net/vocabulary/lobby/QuickSeatTypes';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { reportRefusal } from '../../sessions/lobby/Lobby';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import type { SessionLimits } from '../../sessions/lobby/LobbyRequests';
import { refusalOf } from '../../sessions/lobby/replies';
import type { Refusal } from '../../sessions/refusalText';
import type { IScreensPage } from '../../shell/pages/IScreensPage';
import type { DialogAction } from '../../shell/pages/ShellView';
import { WaitingType } from '../../shell/pages/WaitingType';
import type { EntryOpener } from './EntryOpener';
import type { IQuickSeat, QuickSeatBlock } from './IQuickSeat';

const { DIALOG_LIMITS, MESSAGE_ANY } = PokerInteraction;
const NO_ANSWER = '{locale|STR_LOBBY_NO_ANSWER}';
const LIMITS_CHANGED = '078';

const referrerOf = (block: QuickSeatBlock | undefined) => `${UiReferrer.QUICK_SEAT_BLOCK}:${block?.id}`;

/** Communicates with the server for the quick-seat panel, during one visit to the lobby's screen. */
export class QuickSeatHost implements BackTarget {
  readonly temporary = false;
  private _settingLimits = false;

  constructor(
    private readonly _panel: IQuickSeat | null,
    private readonly _lobby: LobbyNetwork,
    private readonly _page: IScreensPage,
    private readonly _onError: (error: Refusal) => void,
  ) {}

  start(listeners: Subscriptions, opener: EntryOpener): void {
    const { _panel: panel, _lobby: lobby } = this;
    listeners.add(() => lobby.unsubscribeQuickSeatGamesList());
    listeners.add(() => Resolution.back.remove(this));
    listeners.on(panel, {
      [SimpleCall.OPEN]: (_type, _panel, values) => {
        QVLog.info(`Quick seat wizard ${JSON.stringify(values)}`, this);
        opener.orderSeats(
          lobby,
          () => lobby.submitQuickSeatWizardData(values),
          () => panel?.hide(),
        );
      },
      [SimpleCall.SELECT]: (_type, _panel, entry) => {
        QVLog.info(`Quick seat ${entry?.type} ${entry?.id ?? entry?.groupId}`, this);
        opener.processDefaultAction(entry, referrerOf(panel?.blockData));
      },
      [SimpleCall.INIT]: () => {
        QVLog.info('[application][lobby] Quick seat inited', this);
        this._page.setWaiting(WaitingType.WAITING_TYPE_FOR_ANSWER, false);
      },
      [SimpleCall.HIDE]: () => {
        Resolution.back.remove(this);
        lobby.unsubscribeQuickSeatGamesList();
      },
      [SimpleCall.REFRESH]: (_type, _panel, wallet) => this.askBalance(wallet),
    });
    // Chips from a hand that the player has left may return while the panel is open. Use a manual request,
    // because automatic ones are dropped if the last one was a moment ago.
    listeners.on(lobby.balance, {
      [SimpleCall.CHANGE]: (_type, _balance, target) =>
        !target && panel?.wallet && this.askBalance(panel.wallet),
    });
    // Repeat the request, because a lost connection may have lost its answer.
    listeners.on(lobby, { [NetworkCall.OPEN]: () => panel?.wallet && this.askBalance(panel.wallet) });
    if (!panel?.visible) return;
    Resolution.back.add(this);
    if (panel.blockData) void this.request(panel.blockData);
  }

  back(): void {
    this._panel?.animateHide();
  }

  /**
   * Forgets a panel that has not opened yet, so that the back button has nothing to close. Keeps it while the
   * player sets limits, because it opens afterwards.
   */
  forgetTile(): void {
    if (!this._page.interaction?.isDialogOpened(DIALOG_LIMITS)) this.forget();
  }

  async onTile(tile: { readonly data?: QuickSeatBlock } | undefined): Promise<void> {
    const block = tile?.data;
    if (!block) return;
    if (block.bannerLink)
      return void UrlNavigator.open(block.bannerLink, { sourceReferrer: referrerOf(block) });
    this._page.setWaiting(WaitingType.WAITING_TYPE_FOR_ANSWER, false);
    // Complete a closing panel first. Otherwise it would cancel the new request, too.
    this._panel?.interrupt();
    // Forget the last tile, because its answer must not open a game now.
    this.forget();
    if (!this._panel || !(await this.request(block))) return;
    this._panel.show(block, tile);
    Resolution.back.add(this);
  }

  async onLimits(answer: DialogAction): Promise<void> {
    const lobby = this._lobby;
    const blockId = String(answer['tableId']);
    if (answer.action === PokerInteraction.ACTION_OK) {
      // Ignore the second tap of a double tap. The server would refuse it, and the panel would be forgotten.
      if (this._settingLimits) return;
      this._settingLimits = true;
      try {
        lobby.parseLimits(await lobby.requests.setLimits(answer as SessionLimits));
      } catch (reason) {
        const error = refusalOf(reason);
        if (error?.code === LIMITS_CHANGED) await this.askLimits(blockId);
        else if (error) this._onError(error);
        return;
      } finally {
        this._settingLimits = false;
      }
    } else if (answer.action === 'close') return this.forget();
    else if (answer.action !== 'startSession') return;
    const { interaction } = this._page;
    if (interaction?.isDialogOpened(DIALOG_LIMITS)) interaction.hideDialog(DIALOG_LIMITS);
    lobby.requests.getQuickSeatWizardData(blockId);
  }

  private forget(): void {
    if (!this._panel?.visible) this._panel?.hide();
  }

  private askBalance(wallet: string): void {
    this._lobby.balance.requestTargetBalance('QUICK_SEAT', wallet, wallet, true);
  }

  /** Requests the content of a block. Returns false if the block can't be shown. */
  private async request({ id, type }: QuickSeatBlock): Promise<boolean> {
    const lobby = this._lobby;
    if (type === QuickSeatTypes.GAMES_LIST) {
      lobby.requests.getQuickSeatGamesList(id);
      lobby.subscribeQuickSeatGamesList(id);
    } else if (type === QuickSeatTypes.WIZARD) {
      if (ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_PLAYERLIMIT_LIMITS_ON_POKER_SESSIONS))
        return this.askLimits(id);
      lobby.requests.getQuickSeatWizardData(id);
    } else return false;
    return true;
  }

  private async askLimits(blockId: string): Promise<boolean> {
    const lobby = this._lobby;
    const { interaction } = this._page;
    try {
      lobby.parseLimits(await lobby.requests.getLimits());
    } catch (reason) {
      // The lobby itself reports a lost connection.
      if (!reportRefusal(lobby, reason) && lobby.connected)
        interaction?.showSimpleMessage(MESSAGE_ANY, MessageState.WARNING, NO_ANSWER, TIME_SHORT);
      return false;
    }
    if (!lobby.limits) return false;
    interaction?.showDialog(PokerInteraction.limits(lobby.limits, '', -1, false, undefined, blockId));
    return true;
  }
}
