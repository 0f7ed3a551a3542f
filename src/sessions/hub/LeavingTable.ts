import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { IConnection } from '../../net/connection/Connection';
import type { CloseInfo } from '../../net/connection/ConnectionCall';
import { LogCategories, Logger } from '../../net/connection/Logger';
import { Network, type INetworkDataParser } from '../../net/connection/Network';
import { PokerSocketConnection } from '../../net/connection/PokerSocketConnection';
import { ServerError } from '../../net/vocabulary/errors/ServerError';
import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import { enterRequest } from '../enterRequest';

/** The code of a connection that the server has closed on purpose. */
const NORMAL_CLOSURE = 1000;

/** Server faults. After them, the player still has the seat and pays blinds. */
const FAULTS: readonly string[] = [ServerError.ERROR_000, ServerError.ERROR_003];

/**
 * A connection that tells the server that the player has left a table, because the table's own connection was dead.
 */
export class LeavingTable extends Network {
  /** `ended` is called when the server knows, or when telling it has failed for good. */
  constructor(
    url: string,
    private readonly _sessionId: string,
    private readonly _tableId: string,
    private readonly _ended: () => void,
  ) {
    super(url, `leaving_${_tableId}`);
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
    this.send(enterRequest(P.REQ_ENTER_TABLE, { sessionId: this._sessionId, tableId, entryId }));
  }

  /** Also retries if the first opening fails. The server may answer "LeaveTable" only by closing the connection. */
  protected override closeEventHandler(type?: string, target?: unknown, info?: CloseInfo): void {
    super.closeEventHandler(type, target, info);
    if (!this.inited) this.makeReconnect('first opening has failed');
    else if (this.requiredDisconnect && info?.code === NORMAL_CLOSURE) this.end();
  }

  protected override parseNetData(element: INode): void {
    const name = XPath.nodeName(element);
    if (name === P.AD_TABLE_DETAILS) this.requiredDisconnect = this.send(`<${P.REQ_LEAVE_TABLE}/>`);
    else if (name === 'Error' && FAULTS.includes(XPath.string(element, '@code'))) {
      this.exit();
      this.makeReconnect('the server has failed');
    } else if (['Error', P.AD_CLOSE_TABLE, P.AD_CONNECTION_REPLACED].includes(name)) this.end();
  }

  private end(): void {
    if (!this.reconnect) return;
    this.reconnect = false;
    this._ended();
  }
}
