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

/** Preferred actions for each turn. The player takes the first one that is possible. */
const WISHES = [
  ['Check', 'Fold'],
  ['Check', 'Call'],
  ['Raise', 'Bet', 'Call', 'Check'],
  ['Check', 'Fold'],
  ['Call', 'Check'],
  ['Check', 'Fold'],
  ['Bet', 'Call', 'Check'],
];

/** A player without a screen. They log in, find a table, sit down and play. */
export class HeadlessPlayer {
  readonly count = new ChipCount();
  hands = 0;
  decisions = 0;
  /** The names of all received changes. */
  readonly heard = new Set<string>();
  private changes = 0;
  /** True if cards were changed in this turn. The session's state keeps such a turn until the next one. */
  private drawn = false;
  /** Differences between the state that the client has updated and a new one from the server. */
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
    /** Requests a new state after this number of changes, and not only after each hand. */
    checksEvery = Infinity,
  ): Promise<HeadlessPlayer> {
    await startClient(server);
    const lobby = await enterLobby(username, password);
    const list = next<INode>(lobby, NetworkCall.ASYNCH_DATA, item => XPath.nodeName(item) === 'SingleTables');
    lobby.requestMainTablesList(XPath.XMLStringToJSON(request('GetSingleTables', { modes: mode }))!);
    const row = XPath.getChildren(await list).find(each => !XPath.boolean(each, '@password'));
    await lobby.requests.openTable(XPath.string(row, '@id'), TableTypes.SINGLE_TABLE);
    const table = NetworkServices.networks.tables.at(-1)!;
    const player = new HeadlessPlayer(table, checksEvery);
    table.addEvent(NetworkCall.OPEN, () => table.requests.actionJoinGame());
    return player;
  }

  private constructor(
    private readonly table: TableNetwork,
    private readonly checksEvery: number,
  ) {
    table.addEvent(NetworkCall.SYNCH_DATA, this.eventListenerPaced, this);
    table.addEvent(NetworkCall.ASYNCH_DATA, this.eventListenerImmediate, this);
    for (const type of [NetworkCall.ERROR, NetworkCall.CONNECTION_LOST]) {
      table.addEvent(type, (_type, _table, data) => this.fail(data));
    }
  }

  /** Plays until `hands` hands are finished in total. */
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
    this.heard.add(item['#name']!);
    if (++this.changes % this.checksEvery === 0) this.table.joinTable();
    const change = item.$ as never;
    switch (item['#name']) {
      case PokerProtocol.SD_GAME_STATE: {
        const fresh = summary(change, this.drawn);
        // The player answers immediately. The server may have written the state before that.
        const answered = !change['active'] && this.kept?.active?.seat === this.kept?.seats.me;
        const kept = this.kept ? summary(this.kept, this.drawn || answered) : fresh;
        if (kept !== fresh) this.differences.push({ kept, fresh });
        // The session continues to change this object.
        this.kept = change;
        break;
      }
      case 'PlayerActionChangeCards':
        this.drawn = true;
        break;
      case PokerProtocol.XML_ACTIVE_CHANGE:
        this.drawn = false;
        return this.answer([change]);
      case PokerProtocol.XML_SYNCHRONOUS_ACTIONS:
        return this.answer(change);
      case PokerProtocol.XML_END_HAND:
        this.hands++;
        // With a new state, the test can compare the server's chips with ours.
        this.table.joinTable();
        // The player sits out from time to time.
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

  private answer(turns: readonly Change<'getActiveChange'>[]): void {
    const actions = turns.find(({ seat }) => seat === this.table.status.mySeat)?.actions;
    if (actions) answerTurn(this.table, actions, this.decisions++);
  }

  private fail(reason: unknown): void {
    this.failure ??= reason ?? 'The connection was lost';
    this.wake?.();
  }
}

/** Plays badly, but uses every possible action. Sometimes goes all-in. */
export function answerTurn(table: TableNetwork, actions: readonly TableAction[], turn: number): void {
  const { requests, gameState, status } = table;
  const wishes = WISHES[turn % WISHES.length]!;
  const wished =
    actions.length < 4 && wishes.flatMap(name => actions.find(action => action.name === name) ?? [])[0];
  const action = wished || actions.at(-1 - (Math.floor(turn / 3) % 3 ? 0 : turn % actions.length))!;
  const { name, boards, seat, number = 0 } = action;
  const cards = gameState!.seats.seat[status.mySeat]!.cards ?? [];
  const amount = action.amount ?? (turn % 3 ? action.min : action.max);
  if (name === 'ChangeCards') requests.actionChangeCards(cards.slice(0, turn % (number + 1)));
  else if (name === 'Discard') requests.actionDiscard(cards.slice(-number));
  else if (name === 'BuyInsurance') requests.actionBuyInsurance(turn % 4 > 0);
  else table.send(request(name, { amount, boards, seat }));
  if (name === 'Blind' && turn % 2) requests.actionSeeCards();
}

/** Returns the values that must be equal in both states. */
export function summary({ hand, seats, pots, board = [], active }: GameState, drawn: boolean): string {
  return JSON.stringify({
    hand,
    me: seats.me,
    turn: drawn ? undefined : active?.seat,
    pots:
      pots?.pot
        .map(({ amount }) => amount)
        .filter(Boolean)
        .join() || undefined,
    board: board.map(({ card }) => card.map(({ value }) => value)).join(' '),
    seats: seats.seat.map(({ playerInfo, status, activeInHand }) => [
      playerInfo?.nickname ?? playerInfo?.anonym,
      playerInfo?.chips?.stackSize,
      playerInfo?.chips?.bet || 0,
      status === 'out',
      !!activeInHand,
      playerInfo?.chips?.cap,
    ]),
  });
}
