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
/** More than anybody has. */
const TOO_MUCH = 99_999_999;
const FOLDS_AHEAD_ONCE_IN = 8;
const CHOOSES_AHEAD_ONCE_IN = 3;
/** What answers the next turn by itself. */
const CHOICES = ['CheckFold', 'CallAny', 'Check', 'Fold'];

/** What players do in the middle of a turn, and what must not cost it. */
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

/** Whoever waits in a fast-fold hand may fold at any time. */
const canLeaveHand = ({ actions }: Turn): boolean => !!actions?.some(({ name }) => name === 'FastFold');

/** Sits at one table like a person with a screen: sees one thing after another, thinks, and answers what is offered. */
export class TablePlayer {
  hands = 0;
  /** There are turns to take: not for who watches, nor where all are always all in. */
  plays = false;
  /** What is being shown, and holds what comes after it. */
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
    /** Called in each turn with what answers it. */
    private readonly onTurn: (player: TablePlayer, turn: Turn, answer: () => void) => void,
    private readonly note: (what: string) => void,
  ) {
    table.addQueueHandler(this);
    table.addEvent(NetworkCall.SYNCH_DATA, this.eventListenerPaced, this);
    table.addEvent(NetworkCall.ASYNCH_DATA, this.eventListenerImmediate, this);
    table.addEvent(NetworkCall.DESTROYED, () => this.leave());
    // A turn may have begun already.
    table.fastJoinTable();
  }

  /** Everything that came has been seen. */
  get isUpToDate(): boolean {
    const { connected, joining, reseating, paused } = this.table;
    return !this.item && connected && !joining && !reseating && !paused;
  }

  /** The player looks at something else, and comes back to a table that is drawn anew. */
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

  /** What a player would press when the table goes on without them. */
  private wish(): void {
    const { connected, loaded, joining, status, requests, details } = this.table;
    if (!connected || !loaded || joining) return;
    if (status.mySeat < 0) {
      if (details.isTournament) return;
      if (details.boostPoker) this.enterPool();
      else requests.actionJoinGame();
    } else if (status.meOut || details.isOpenFace) requests.actionSitIn();
  }

  /** A seat at a fast-fold pool is ordered in the lobby, and the table that is watched becomes the own one. */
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
    // Who has left a fast-fold hand doesn't see its end.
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
    // The buttons come back if the turn is still open.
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

  /** Something else may come first, once in a turn. */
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

  /** The answer has to wait until the server has granted the time: it begins the turn anew. */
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

  /** The server refuses it. */
  overreach(): void {
    this.table.send(request('BuyChips', { amount: TOO_MUCH }));
  }

  /** The server refuses what it doesn't offer, and tells the turn anew. */
  stray(): void {
    const isOffered = this.offer?.actions.some(({ name }) => name === 'Parole');
    this.table.send(isOffered ? '<Muck/>' : '<Parole/>');
  }

  /** The server refuses the answer, and the turn has to come back. */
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
    // The time is up, and the server has been told so.
    if (!offer || !table.actionTimer.running) return;
    this.onTurn(this, offer.turn, () => {
      if (table.details.isOpenFace) layOut(table, table.gameState!);
      else answerTurn(table, offer.actions, this.random.below(1000));
    });
    // Else the time that is up on a slow line would be that of the next turn.
    table.actionTimer.stop();
  }
}
