/*
 * Shows the player's own clan transfers in a list, with a hint when there are none. The list is
 * bound to the network's collection at the start, and a redraw updates just the hint.
 */
import { List } from '../../controls/lists/List';
import type { ActionData } from '../../display/objects/ActionSupport';
import { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { showElements } from '../../framework/components/showElements';
import { ProtocolData } from '../../net/vocabulary/protocol/ProtocolData';
import { ClanNetwork } from '../../sessions/clan/ClanNetwork';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import type { Handlers } from '../ClansAreaScreen';
import { ClanScreen } from '../ClanScreen';

/** Transfers that concern the player. The screen that opens this one requests them. */
export class ClanTransfersHistoryScreen extends ClanScreen {
  protected readonly _actions: Handlers<ActionData> = {};

  get id(): string {
    return MobileScreens.CLAN_TRANSFERS_HISTORY;
  }

  protected connect(network: ClanNetwork): void {
    const list = this.element('transfersHistory', List);
    if (!list) return;
    list.dataProvider = network.myClanTransferHistory;
    // Detaches the list from the network's collection again, so that a stopped screen doesn't keep
    // following it.
    this._whileStarted.add(() => (list.dataProvider = BuilderQVComponent.EMPTY_PROVIDER));
  }

  protected override drawClan(network: ClanNetwork): void {
    super.drawClan(network);
    // Compared strictly with 0, so the hint stays hidden while the value is undefined, and doesn't
    // claim an empty history too early.
    showElements(this, { listEmpty: this.getServiceData(ProtocolData.MY_CLAN_TRANSFERS_HISTORY) === 0 });
  }
}
