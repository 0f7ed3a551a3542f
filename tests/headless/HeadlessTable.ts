/*
 * Enters one table over a socket and sorts what arrives into paced and immediate elements.
 * `enterRequest` sends EnterTable, and the TableDetails answer marks the table as active and sends
 * JoinTable. `parseSocketData` then splits the messages with the state and its changes.
 */
import type { INode } from '../../src/core/xml/INode';
import { XPath } from '../../src/core/xml/XPath';
import type { Answer } from '../../src/net/connection/DataNetwork';
import { GameChangesDataParser } from '../../src/net/parsers/table/GameChangesDataParser';
import { GameStateDataParser } from '../../src/net/parsers/table/GameStateDataParser';
import { HeadlessNetwork } from './HeadlessNetwork';

const UNPACED = ['ChatMessage', 'MakeDeal', 'Throw', 'SendEmoji'];

/** Enters a table and reads what happens there. */
export class HeadlessTable extends HeadlessNetwork {
  constructor(
    serverUrl: string,
    private readonly tableId: string,
    sessionId: string,
  ) {
    super(serverUrl, `table_${tableId}`, sessionId);
  }

  override parseSocketData(element: INode, paced: INode[], immediate: INode[]): void {
    if (XPath.nodeName(element) !== 'Message') {
      immediate.push(GameChangesDataParser.parseChange(element));
      return;
    }
    const changes = XPath.list(element, 'Changes/*');
    const fresh = changes.findIndex(change => XPath.nodeName(change) === 'NewGameState');
    // The new state stands for all that came before it, so earlier changes are skipped and the
    // state is queued first. With EndHand, NewGameState, Dealer, `fresh` is 1 and only Dealer is
    // parsed. Without a new state `fresh` is -1, and the slice from 0 keeps all changes.
    if (fresh >= 0) {
      const state = GameStateDataParser.parseGameState(XPath.node(element, 'GameState'));
      paced.push(XPath.packData('GameState', state));
    }
    for (const change of changes.slice(fresh + 1)) {
      // Each list keeps the order of the message, but the order between a chat message and a paced
      // change is lost.
      const list = UNPACED.includes(XPath.nodeName(change)) ? immediate : paced;
      list.push(GameChangesDataParser.parseChange(change));
    }
  }

  protected override enterRequest(): void {
    this.send('EnterTable', { tableId: this.tableId, ...this.credentials });
  }

  protected override createResponsesMap(): Map<string, Answer> {
    return super.createResponsesMap().set('TableDetails', this.responseTableDetails);
  }

  private responseTableDetails(): void {
    this._active = true;
    this._entering = false;
    this.send('JoinTable');
  }
}
