/*
 * Shows real, play and points wallets and the tickets, each built anew from the lobby by the
 * functions of walletBlocks. The first drawing happens on showing, and later ones whenever the
 * watched wallets or player info change. A refresh disables its button and asks for the player
 * info, and the button comes back when that answer arrives.
 */
import { TButton } from '../../controls/buttons/TButton';
import { List } from '../../controls/lists/List';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { MobileWalletCell, type WalletRow } from '../../lobby/cells/MobileWalletCell';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { PokerProtocol } from '../../net/vocabulary/protocol/PokerProtocol';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { SystemSubScreen } from '../SystemSubScreen';
import {
  getPlayWalletData,
  getRealWalletsData,
  getTicketsData,
  getVipPointsWalletData,
} from './walletBlocks';

/** Shows the player's wallets, points and tickets. Stores none of them. */
export class SubScreenCashier extends SystemSubScreen {
  protected override prepareForShow(): void {
    // Also done on hiding, so a refresh that was never answered can't leave the button disabled.
    this.refreshButton.enabled = true;
    this._whileShown.on(this._lobby, { [NetworkCall.ASYNCH_DATA]: this.eventListenerPlayerInfo });
    // A tap on the play wallet's action resets the play money, provided canAsk agrees.
    this._whileShown.on(this.element('myPlayWallet', MobileWalletCell), {
      [SimpleCall.ACTION]: () => this.canAsk() && this._lobby.resetPlayMoney(),
    });
    this.watch(DataKeyLobby.USER_WALLETS, DataKeyLobby.PLAYER_INFO);
    this.configurateWallets();
  }

  protected override prepareForHide(): void {
    this.refreshButton.enabled = true;
  }

  protected override updateData(): void {
    this.configurateWallets();
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    // Tests the action first, so canAsk runs only for a refresh.
    if (data.action !== PokerActions.DLG_REFRESH_BALANCE || !this.canAsk()) return;
    // Stays disabled until the answer, which prevents a series of requests from repeated taps.
    this.refreshButton.enabled = false;
    this._lobby.requests.getPlayerInfo(true);
  }

  private get refreshButton(): TButton {
    return this.element('buttonRefreshBalance', TButton);
  }

  private eventListenerPlayerInfo(_type: string, _lobby: unknown, answer: INode): void {
    // Reacts to any player info, including one that this screen didn't ask for. Other lobby data
    // leaves the button as it is.
    if (XPath.nodeName(answer) === PokerProtocol.AD_PLAYER_INFO) this.refreshButton.enabled = true;
  }

  private configurateWallets(): void {
    const lobby = this._lobby;
    // The points block is built with the format of the cell that will show it.
    const { format } = this.element('myVipPointsWallet', MobileWalletCell);
    this.element('myRealWallets', List).dataProvider = new ArrayCollection(getRealWalletsData(lobby));
    this.drawBlock('myPlayWallet', getPlayWalletData(lobby), 'playSeparator');
    this.drawBlock('myVipPointsWallet', getVipPointsWalletData(lobby, format), 'vpSeparator');
    this.drawBlock('myTickets', getTicketsData(lobby));
  }

  /**
   * Without a block, the cell is emptied and hidden along with its separator. The tickets pass no
   * separator, so there only the cell is affected.
   */
  private drawBlock(name: string, block: WalletRow | undefined, ...separator: string[]): void {
    this.element(name, MobileWalletCell).data = block;
    this.setVisible(!!block, name, ...separator);
  }
}
