import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import type { IConnection } from '../../../net/connection/Connection';
import type { CloseInfo } from '../../../net/connection/ConnectionCall';
import { LogCategories, Logger } from '../../../net/connection/Logger';
import { Network, type INetworkDataParser } from '../../../net/connection/Network';
import { PokerSocketConnection } from '../../../net/connection/PokerSocketConnection';
import { request } from '../../../net/connection/request';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import { enterRequest } from '../../enterRequest';
import type { Lobby } from '../Lobby';

/** Tells a table that the player has left it, where its line had died with that. No view ever hears of it. */
export class LeavingTable extends Network {
  /** `ended`: the server knows, or the player has opened the table elsewhere. */
  constructor(
    private readonly _lobby: Lobby,
    private readonly _tableId: string,
    private readonly _leavesList: boolean,
    private readonly _ended: () => void,
  ) {
    super(_lobby.url, `leaving_${_tableId}`);
    this.logger = new Logger(`${LogCategories.NETWORK}.#${this.id}`);
  }

  protected override getNewConnection(): IConnection {
    return new PokerSocketConnection();
  }

  protected override newDataParser(): INetworkDataParser {
    return { parseSocketData: () => {} };
  }

  protected override connectEventHandler(): void {
    super.connectEventHandler();
    const [tableId = '', entryId = null] = this._tableId.split('@');
    this.send(enterRequest(P.REQ_ENTER_TABLE, { sessionId: this._lobby.sessionId, tableId, entryId }));
  }

  /** A connection that never was in has no retries of its own. */
  protected override closeEventHandler(type?: string, target?: unknown, info?: CloseInfo): void {
    super.closeEventHandler(type, target, info);
    if (!this.inited) this.makeReconnect('first opening has failed');
  }

  protected override parseNetData(element: INode): void {
    const name = XPath.nodeName(element);
    if (name === P.AD_TABLE_DETAILS) {
      if (this._leavesList) this.leaveList(XPath.string(element, '@groupId'));
      this.send(`<${P.REQ_LEAVE_TABLE}/>`);
    } else if (name === P.AD_CLOSE_TABLE || name === P.AD_CONNECTION_REPLACED) this._ended();
  }

  /** Where seats go by groups of tables, so do the lists. */
  private leaveList(id: string): void {
    const byGroups = ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW);
    this.send(
      byGroups && id ? request(P.REQ_LEAVE_GROUP_WAITING_LIST, { id }) : `<${P.REQ_LEAVE_WAITING_LIST}/>`,
    );
  }
}
