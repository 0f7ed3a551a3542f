import type { INode } from '../../src/core/xml/INode';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import type { TableAction } from '../../src/net/parsers/table/GameStateDataParser.actions';
import type { GameStateRecord } from '../../src/net/parsers/table/GameStateDataParser.table';
import { PokerProtocol } from '../../src/net/vocabulary/protocol/PokerProtocol';
import { ChipCount, type Change } from './ChipCount';
import { HeadlessLobby } from './HeadlessLobby';
import type { HeadlessNetwork } from './HeadlessNetwork';
import { HeadlessTable } from './HeadlessTable';

const NOWHERE = -1;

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

interface LoginAnswer {
  readonly sid: string;
  readonly channels: readonly { name: string; connectionURI: string; pingInterval: number }[];
}

/** A player without a screen: logs in, finds a table, sits down and plays. */
export class HeadlessPlayer {
  readonly count = new ChipCount();
  hands = 0;
  private seat = NOWHERE;
  decisions = 0;
  private failure: unknown;
  private wake: (() => void) | undefined;

  /** `server` is the address of the web services. */
  static async sitDown(
    server: string,
    username: string,
    password: string,
    mode: string,
  ): Promise<HeadlessPlayer> {
    const answer = await fetch(`${server}/client/login?language=en`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ username, password }),
    });
    if (!answer.ok) throw new Error(`Login: ${answer.status} ${await answer.text()}`);
    const { sid, channels } = (await answer.json()) as LoginAnswer;
    const channel = channels.find(({ name }) => name === 'poker-websocket')!;
    const address = `${channel.connectionURI}@${channel.pingInterval}`;
    const lobby = new HeadlessLobby(address, 'lobby', sid);
    await entered(lobby);
    const tableId = await lobby.findTable(mode);
    const table = new HeadlessTable(address, tableId, sid);
    const player = new HeadlessPlayer(lobby, table);
    await entered(table);
    table.send('JoinGame');
    return player;
  }

  private constructor(
    private readonly lobby: HeadlessLobby,
    private readonly table: HeadlessTable,
  ) {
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
    this.table.destructor();
    this.lobby.destructor();
  }

  private eventListenerPaced(_type: string, _table: HeadlessTable, item: INode): void {
    this.count.take(item);
    const change = item.$ as never;
    switch (item['#name']) {
      case 'GameState':
        this.seat = (change as GameStateRecord).seats.me ?? NOWHERE;
        break;
      case PokerProtocol.XML_NEW_PLAYER: {
        const { me, seat } = change as Change<'getNewPlayer'>;
        if (me) this.seat = seat;
        break;
      }
      case PokerProtocol.XML_ACTIVE_CHANGE: {
        const { seat, actions } = change as Change<'getActiveChange'>;
        if (seat === this.seat && actions) this.decide(actions);
        break;
      }
      case PokerProtocol.XML_END_HAND:
        this.hands++;
        // A fresh state now and then shows whether the server counts as we do.
        if (this.hands % 10 === 0) this.table.send('JoinTable');
        this.wake?.();
    }
  }

  private eventListenerImmediate(_type: string, _table: HeadlessTable, item: INode): void {
    if (item['#name'] === PokerProtocol.AD_ERROR) this.fail(item.$);
    if (item['#name'] !== PokerProtocol.AD_BALANCE_INFO) return;
    const { min, max, available } = item.$ as Change<'getBalanceInfo'>;
    if (available >= min) this.table.send('BuyChips', { amount: Math.min(available, max) });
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

async function entered(network: HeadlessNetwork): Promise<void> {
  await new Promise<void>((resolve, reject) => {
    network.addEvent(NetworkCall.ASYNCH_DATA, () => network.active && resolve());
    network.addEvent(NetworkCall.FAILED, (_type, _network, reason) => reject(reason as Error));
    network.enter();
  });
}
