import type { INode } from '../../src/core/xml/INode';
import { XPath } from '../../src/core/xml/XPath';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { request } from '../../src/net/connection/request';
import type { TableAction } from '../../src/net/parsers/table/GameStateDataParser.actions';
import { PokerProtocol } from '../../src/net/vocabulary/protocol/PokerProtocol';
import { TableTypes } from '../../src/net/vocabulary/tables/TableTypes';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { Change, GameState } from '../../src/sessions/table/state/records';
import type { TableNetwork } from '../../src/sessions/table/TableNetwork';
import { ChipCount } from './ChipCount';
import { enterLobby, next, startClient } from './client';

/** What the player would like to do, turn by turn; the first that is possible is done. */
const WISHES = [
  ['Check', 'Fold'],
  ['Check', 'Call'],
  ['Raise', 'Bet', 'Call', 'Check'],
  ['Check', 'Fold'],
  ['Call', 'Check'],
  ['Check', 'Fold'],
  ['Bet', 'Call', 'Check'],
];

/** A player without a screen: logs in, finds a table, sits down and plays. */
export class HeadlessPlayer {
  readonly count = new ChipCount();
  hands = 0;
  decisions = 0;
  /** Where the state that was kept from changes differed from a fresh one. */
  readonly differences: { kept: string; fresh: string }[] = [];
  private kept: GameState | undefined;
  private failure: unknown;
  private wake: (() => void) | undefined;

  /** `server` is the address of the web services. */
  static async sitDown(
    server: string,
    username: string,
    password: string,
    mode: string,
  ): Promise<HeadlessPlayer> {
    await startClient(server);
    const lobby = await enterLobby(username, password);
    const list = next<INode>(lobby, NetworkCall.ASYNCH_DATA, item => XPath.nodeName(item) === 'SingleTables');
    lobby.requestMainTablesList(XPath.XMLStringToJSON(request('GetSingleTables', { modes: mode }))!);
    const row = XPath.getChildren(await list).find(each => !XPath.boolean(each, '@password'));
    await lobby.requests.openTable(XPath.string(row, '@id'), TableTypes.SINGLE_TABLE);
    const table = NetworkServices.networks.selectedTable!;
    const player = new HeadlessPlayer(table);
    table.addEvent(NetworkCall.OPEN, () => table.requests.actionJoinGame());
    return player;
  }

  private constructor(private readonly table: TableNetwork) {
    table.addEvent(NetworkCall.SYNCH_DATA, this.eventListenerPaced, this);
    table.addEvent(NetworkCall.ASYNCH_DATA, this.eventListenerImmediate, this);
    for (const type of [NetworkCall.ERROR, NetworkCall.CONNECTION_LOST]) {
      table.addEvent(type, (_type, _table, data) => this.fail(data));
    }
  }

  /** Goes on until so many hands were played in all. */
  async play(hands: number): Promise<void> {
    while (this.hands < hands && !this.failure) await new Promise<void>(resolve => (this.wake = resolve));
    if (this.failure) throw new Error(`Hand ${this.hands}: ${JSON.stringify(this.failure)}`);
  }

  leave(): void {
    NetworkServices.networks.stopAllNetworks();
    NetworkServices.session.pauseSessionTimer();
  }

  private eventListenerPaced(_type: string, _table: TableNetwork, item: INode): void {
    this.count.take(item);
    const change = item.$ as never;
    switch (item['#name']) {
      case PokerProtocol.SD_GAME_STATE: {
        const fresh = summary(change);
        const kept = this.kept ? summary(this.kept) : fresh;
        if (kept !== fresh) this.differences.push({ kept, fresh });
        // The session goes on editing this very record.
        this.kept = change;
        break;
      }
      case PokerProtocol.XML_ACTIVE_CHANGE: {
        const { seat, actions } = change as Change<'getActiveChange'>;
        if (seat === this.table.status.mySeat && actions) this.decide(actions);
        break;
      }
      case PokerProtocol.XML_END_HAND:
        this.hands++;
        // A fresh state shows whether the server counts as we do.
        this.table.joinTable();
        // Now and then the player sits out for a moment.
        if (this.hands % 50 === 25) this.table.requests.actionSitOut();
        if (this.hands % 50 === 27) this.table.requests.actionSitIn();
        this.wake?.();
    }
  }

  private eventListenerImmediate(_type: string, _table: TableNetwork, item: INode): void {
    if (item['#name'] === PokerProtocol.AD_ERROR) this.fail(item.$);
    if (item['#name'] !== PokerProtocol.AD_BALANCE_INFO) return;
    const { min, max, available } = item.$ as Change<'getBalanceInfo'>;
    if (available >= min) this.table.requests.actionBuyChips(Math.min(available, max));
    else for (const request of ['ResetPlayMoney', 'ReBuy']) this.table.send(request);
  }

  /** Plays badly, but in every way there is: now and then for everything. */
  private decide(actions: readonly TableAction[]): void {
    const wishes = WISHES[this.decisions++ % WISHES.length]!;
    const action = wishes.flatMap(name => actions.find(action => action.name === name) ?? [])[0]!;
    const amount = action.amount ?? (this.decisions % 3 ? action.min : action.max);
    this.table.send(action.name, amount === undefined ? null : { amount });
  }

  private fail(reason: unknown): void {
    this.failure ??= reason ?? 'The connection was lost';
    this.wake?.();
  }
}

/** What must agree between two states. */
function summary({ hand, seats, pots, board, active }: GameState): string {
  return JSON.stringify({
    hand,
    me: seats.me,
    turn: active?.seat,
    pots:
      pots?.pot
        .map(({ amount }) => amount)
        .filter(Boolean)
        .join() || undefined,
    board: board?.[0]?.card.map(({ value }) => value).join() || undefined,
    seats: seats.seat.map(({ playerInfo, status, activeInHand }) => [
      playerInfo?.nickname,
      playerInfo?.chips?.stackSize,
      playerInfo?.chips?.bet || 0,
      status === 'out',
      !!activeInHand,
    ]),
  });
}
