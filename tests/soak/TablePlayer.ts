import type { Random } from '../../practice/Random';
import type { INode } from '../../src/core/xml/INode';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import type { Change, GameState, TableAction, Turn } from '../../src/sessions/table/state/records';
import type { TableNetwork } from '../../src/sessions/table/TableNetwork';
import { answerTurn } from '../headless/HeadlessPlayer';
import { layOut } from '../headless/openFacePlayer';

const THOUGHT_MS = [200, 2500] as const;
const LONGEST_SHOW_MS = 150;
const WISHES_EVERY_MS = 3000;

/** Sits at one table like a person with a screen: sees one thing after another, thinks, and answers what is offered. */
export class TablePlayer {
  hands = 0;
  /** There are turns to take: not for who watches, nor where all are always all in. */
  plays = false;
  /** What is being shown, and holds what comes after it. */
  private item: INode | undefined;
  private offer: { turn: Turn; actions: readonly TableAction[] } | undefined;
  private thought: ReturnType<typeof setTimeout> | undefined;
  private shown: ReturnType<typeof setTimeout> | undefined;
  private readonly wishes = setInterval(() => this.wish(), WISHES_EVERY_MS);

  constructor(
    readonly table: TableNetwork,
    private readonly random: Random,
    /** Called in each turn with what answers it. */
    private readonly onTurn: (player: TablePlayer, turn: Turn, answer: () => void) => void,
  ) {
    table.addQueueHandler(this);
    table.addEvent(NetworkCall.SYNCH_DATA, this.eventListenerPaced, this);
    table.addEvent(NetworkCall.ASYNCH_DATA, this.eventListenerImmediate, this);
    table.addEvent(NetworkCall.DESTROYED, () => this.leave());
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
      if (!details.isTournament) requests.actionJoinGame();
    } else if (status.meOut || details.isOpenFace) requests.actionSitIn();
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
    else if (name === 'EndHand') {
      this.hands++;
      this.offer = undefined;
    } else if (name.startsWith('PlayerAction') && this.isMine(change)) this.offer = undefined;
    this.item = item;
    this.shown = setTimeout(() => {
      if (this.item === item) this.item = undefined;
      this.table.release(item);
    }, this.random.below(LONGEST_SHOW_MS));
  }

  private eventListenerImmediate(_type: string, _table: TableNetwork, item: INode): void {
    if (item['#name'] !== 'BalanceInfo') return;
    const { min, max, available } = item.$ as Change<'getBalanceInfo'>;
    if (max > 0 && available >= min) this.table.requests.actionBuyChips(Math.min(available, max));
  }

  private isMine({ seat, me }: { seat?: number; me?: boolean }): boolean {
    return !!me || seat === this.table.status.mySeat;
  }

  private consider(turns: readonly Turn[]): void {
    const turn = turns.find(each => this.isMine(each));
    const { isOpenFace } = this.table.details;
    clearTimeout(this.thought);
    this.offer = turn && (turn.actions || isOpenFace) ? { turn, actions: turn.actions ?? [] } : undefined;
    if (!this.offer) return;
    this.plays = true;
    const { offer } = this;
    this.thought = setTimeout(
      () => this.offer === offer && this.answer(offer),
      this.random.between(...THOUGHT_MS),
    );
  }

  private answer({ turn, actions }: NonNullable<TablePlayer['offer']>): void {
    const { table } = this;
    this.offer = undefined;
    // The time is up, and the server has been told so.
    if (!table.actionTimer.running) return;
    this.onTurn(this, turn, () => {
      if (table.details.isOpenFace) layOut(table, table.gameState!);
      else answerTurn(table, actions, this.random.below(1000));
    });
    // Else the time that is up on a slow line would be that of the next turn.
    table.actionTimer.stop();
  }
}
