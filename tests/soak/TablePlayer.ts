import type { Random } from '../../practice/Random';
import type { INode } from '../../src/core/xml/INode';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { request } from '../../src/net/connection/request';
import { NetworkServices } from '../../src/services/NetworkServices';
import { baseId } from '../../src/sessions/games/tableIds';
import { answersSeats } from '../../src/sessions/PaidOrders';
import type { Change, GameState, TableAction, Turn } from '../../src/sessions/table/state/records';
import type { TableNetwork } from '../../src/sessions/table/TableNetwork';
import { answerTurn } from '../headless/HeadlessPlayer';
import { layOut } from '../headless/openFacePlayer';

const SHORTEST_THOUGHT_MS = 200;
const LONGEST_THOUGHT_MS = 2500;
const LEAST_BANK_MS = 5000;
const LONGEST_SHOW_MS = 150;
const WISHES_EVERY_MS = 3000;
const LONGEST_GLANCE_MS = 500;
/** More money than anybody has. */
const TOO_MUCH = 99_999_999;
const FOLDS_AHEAD_ONCE_IN = 8;
const CHOOSES_AHEAD_ONCE_IN = 3;
/** Pre-actions that answer the next turn automatically. */
const CHOICES = ['CheckFold', 'CallAny', 'Check', 'Fold'];

/** Actions during a turn that must not cost the player this turn. */
const ASIDES: Record<string, (player: TablePlayer, random: Random) => void> = {
  'looks away for a moment': (player, random) => {
    player.lookAway();
    setTimeout(() => player.lookBack(), random.below(LONGEST_GLANCE_MS));
  },
  'asks for the state': ({ table }) => table.requests.actionJoinTable(),
  'asks for time': player => player.askForTime(),
  'is refused something, and answers': player => {
    player.overreach();
    player.answer();
  },
  'answers, and is refused something': player => {
    player.answer();
    player.overreach();
  },
  'wants what is not offered, and answers': player => {
    player.stray();
    player.answer();
  },
  'bets too much': player => player.overbid(),
};

/** True if a player who waits in a fast-fold hand can fold. */
const canLeaveHand = ({ actions }: Turn): boolean => !!actions?.some(({ name }) => name === 'FastFold');

/** Sits at a table like a person with a screen: watches one change after another, thinks, and answers. */
export class TablePlayer {
  hands = 0;
  /**
   * True if there are turns to play. Not for players who only watch, or at tables where everybody is always
   * all-in.
   */
  plays = false;
  /** The change that is being shown. It holds back all later ones. */
  private item: INode | undefined;
  private offer: { turn: Turn; actions: readonly TableAction[] } | undefined;
  /** The start of the last turn in which the player did something else first. */
  private distracted: number | undefined;
  private thought: ReturnType<typeof setTimeout> | undefined;
  private shown: ReturnType<typeof setTimeout> | undefined;
  private readonly wishes = setInterval(() => this.wish(), WISHES_EVERY_MS);

  constructor(
    readonly table: TableNetwork,
    private readonly random: Random,
    /** Called in each turn, with a function that answers it. */
    private readonly onTurn: (player: TablePlayer, turn: Turn, answer: () => void) => void,
    private readonly note: (what: string) => void,
  ) {
    table.addQueueHandler(this);
    table.addEvent(NetworkCall.SYNCH_DATA, this.eventListenerPaced, this);
    table.addEvent(NetworkCall.ASYNCH_DATA, this.eventListenerImmediate, this);
    table.addEvent(NetworkCall.DESTROYED, () => this.leave());
    // A turn may already have begun.
    table.fastJoinTable();
  }

  /** True if the player has seen all changes. */
  get isUpToDate(): boolean {
    const { connected, joining, reseating, paused } = this.table;
    return !this.item && connected && !joining && !reseating && !paused;
  }

  /** Looks at something else. The table is drawn again when the player comes back. */
  lookAway(): void {
    clearTimeout(this.thought);
    this.table.pause();
  }

  lookBack(): void {
    this.table.fastJoinTable();
    this.table.resume();
  }

  private leave(): void {
    clearInterval(this.wishes);
    clearTimeout(this.thought);
    clearTimeout(this.shown);
  }

  /** Does what a player would do if the table continues without them. */
  private wish(): void {
    const { connected, loaded, joining, status, requests, details } = this.table;
    if (!connected || !loaded || joining) return;
    if (status.mySeat < 0) {
      if (details.isTournament) return;
      if (details.boostPoker) this.enterPool();
      else requests.actionJoinGame();
    } else if (status.meOut || details.isOpenFace) requests.actionSitIn();
  }

  /** Orders a seat in a fast-fold pool from the lobby. The watched table then becomes the player's own. */
  private enterPool(): void {
    const { networks } = NetworkServices;
    const { details } = this.table;
    const tableId = baseId(this.table.tableId);
    const { lobby } = networks;
    if (!lobby?.connected) return;
    if (!networks.orders.place(`seats ${tableId}`, lobby, answersSeats(tableId))) return;
    networks.waitForSwap(tableId);
    lobby.requests.joinGame(tableId, details.minBuyIn, 1, '');
  }

  private eventListenerPaced(_type: string, _table: TableNetwork, item: INode): void {
    const name = item['#name']!;
    const change = item.$ as never;
    if (name === 'GameState') {
      const { active, actions, synchronousActions = [] } = change as GameState;
      this.consider(active ? [{ ...active, ...(actions && { actions }) }] : synchronousActions);
    } else if (name === 'ActiveChange') this.consider([change]);
    else if (name === 'SynchronousActions') this.consider(change);
    else if (name === 'MutualActions') this.table.requests.actionPostCap(this.table.details.cap);
    else if (name === 'WaitingForRebuy') this.table.requests.actionReBuy('BALANCE');
    else if (name === 'EndHand') this.offer = undefined;
    // A player who leaves a fast-fold hand doesn't see its end, so this counts the start.
    else if (name === 'NewHand') this.hands++;
    else if (name === 'PlayerActionUseTimeBank' && this.isMine(change)) this.takeTime(change);
    else if (/^PlayerAction(?!SitIn)/.test(name) && this.isMine(change)) this.offer = undefined;
    this.item = item;
    this.shown = setTimeout(() => {
      if (this.item === item) this.item = undefined;
      this.table.release(item);
    }, this.random.below(LONGEST_SHOW_MS));
  }

  private eventListenerImmediate(_type: string, _table: TableNetwork, item: INode): void {
    // The buttons appear again if the turn is still open.
    if (item['#name'] === 'Error' && !this.offer && !this.table.paused) this.table.fastJoinTable();
    if (item['#name'] !== 'BalanceInfo') return;
    const { min, max, available } = item.$ as Change<'getBalanceInfo'>;
    if (max > 0 && available >= min) this.table.requests.actionBuyChips(Math.min(available, max));
  }

  private isMine({ seat, me }: { seat?: number; me?: boolean }): boolean {
    return !!me || seat === this.table.status.mySeat;
  }

  private consider(turns: readonly Turn[]): void {
    const turn = turns.find(each => this.isMine(each));
    const { details } = this.table;
    clearTimeout(this.thought);
    this.offer =
      turn && (turn.actions || details.isOpenFace) ? { turn, actions: turn.actions ?? [] } : undefined;
    if (this.offer) {
      this.plays = true;
      this.think(Math.min(LONGEST_THOUGHT_MS, turn!.time / 3));
    } else if (turns.some(canLeaveHand) && !this.random.below(FOLDS_AHEAD_ONCE_IN))
      this.table.requests.actionFold();
    else if (!this.random.below(CHOOSES_AHEAD_ONCE_IN))
      this.table.quickAction.action = this.random.pick(CHOICES);
  }

  /** Waits before the answer. Once in each turn, the player may do something else first. */
  private think(longest: number): void {
    const { offer, random } = this;
    clearTimeout(this.thought);
    this.thought = setTimeout(
      () => {
        if (!offer || this.offer !== offer) return;
        const { startTime } = offer.turn;
        if (startTime === this.distracted || random.below(3)) return this.answer();
        this.distracted = startTime;
        const aside = random.pick(Object.keys(ASIDES));
        this.note(`${this.table}: the player ${aside}`);
        ASIDES[aside]!(this, random);
      },
      random.between(SHORTEST_THOUGHT_MS, longest),
    );
  }

  /** Asks for the time bank. The answer must wait, because the turn then starts again with more time. */
  askForTime(): void {
    const { actionTimer, requests } = this.table;
    if (!actionTimer.bankUsed && actionTimer.bankTime > LEAST_BANK_MS) requests.actionUseTimeBank();
    else this.answer();
  }

  private takeTime({ time, startTime }: Change<'getPlayerActionUseTimeBank'>): void {
    if (!this.offer) return;
    Object.assign(this.offer.turn, { startTime });
    this.think(time / 2);
  }

  /** Sends a request that the server refuses. */
  overreach(): void {
    this.table.send(request('BuyChips', { amount: TOO_MUCH }));
  }

  /** Sends an action that isn't offered. The server refuses it, and sends the turn again. */
  stray(): void {
    const isOffered = this.offer?.actions.some(({ name }) => name === 'Parole');
    this.table.send(isOffered ? '<Muck/>' : '<Parole/>');
  }

  /** Sends a bet that is too high. The server refuses it, and the turn must come back. */
  overbid(): void {
    const { table, offer } = this;
    const bet = offer?.actions.find(({ max }) => max);
    if (!bet || !table.actionTimer.running) return this.answer();
    this.offer = undefined;
    table.send(request(bet.name, { amount: TOO_MUCH }));
    table.actionTimer.stop();
  }

  answer(): void {
    const { table, offer } = this;
    this.offer = undefined;
    // The time is over, and the client has reported it.
    if (!offer || !table.actionTimer.running) return;
    this.onTurn(this, offer.turn, () => {
      if (table.details.isOpenFace) layOut(table, table.gameState!);
      else answerTurn(table, offer.actions, this.random.below(1000));
    });
    // Otherwise, the timeout would belong to the next turn on a slow connection.
    table.actionTimer.stop();
  }
}
