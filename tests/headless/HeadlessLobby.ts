/*
 * Enters the lobby with the shared credentials and counts as active once LobbyInfo arrives. After
 * that, findTable() can ask for the list of tables and pick one by its mode.
 */
import type { INode } from '../../src/core/xml/INode';
import { XPath } from '../../src/core/xml/XPath';
import type { Answer } from '../../src/net/connection/DataNetwork';
import { HeadlessNetwork } from './HeadlessNetwork';

/** Enters the lobby and looks for a table. */
export class HeadlessLobby extends HeadlessNetwork {
  async findTable(mode: string): Promise<string> {
    const list = await this.sendAsync(
      'GetSingleTables',
      { id: '1' },
      {
        resolveCondition: { nodeName: 'SingleTables', '@id': '1' },
        rejectCondition: { nodeName: 'Error' },
      },
    );
    // Takes the first row with this mode that is not marked as protected by a password. A list
    // without such a row leads to the error below.
    const table = XPath.list(list, '*').find(
      row => XPath.string(row, '@mode') === mode && XPath.string(row, '@password') !== 'true',
    );
    if (!table) throw new Error(`No table for ${mode}`);
    return XPath.string(table, '@id');
  }

  protected override enterRequest(): void {
    this.send('EnterLobby', { name: 'POKER', ...this.credentials });
  }

  protected override createResponsesMap(): Map<string, Answer> {
    return super.createResponsesMap().set('LobbyInfo', this.responseLobbyInfo);
  }

  /**
   * Passes each element on for immediate handling, so nothing in the lobby waits in the paced
   * queue.
   */
  override parseSocketData(element: INode, _paced: INode[], immediate: INode[]): void {
    immediate.push(element);
  }

  private responseLobbyInfo(): void {
    this._active = true;
    this._entering = false;
    this.send('GetServerTime');
  }
}
