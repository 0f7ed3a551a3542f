import { vi } from 'vitest';
import { Dealer } from '../../practice/table/Dealer';
import { gameState, message } from '../../practice/table/messages';
import type { INode } from '../../src/core/xml/INode';
import { XPath } from '../../src/core/xml/XPath';
import { PokerGameDataParser } from '../../src/sessions/table/PokerGameDataParser';
import type { GameState, Turn } from '../../src/sessions/table/state/records';
import type { TableNetwork } from '../../src/sessions/table/TableNetwork';
import { summary } from '../headless/HeadlessPlayer';
import { summary as openFaceSummary } from '../headless/openFacePlayer';
import { surplus } from '../headless/surplus';
import type { Phone } from './Phone';

const HELD_UP_MS = 500;
/** Time in which the client must be back at its tables after a trouble. */
const RETURN_MS = 15_000;

const parser = new PokerGameDataParser();

/** Knows both the client and the server, and checks the rules that always apply. */
export class Referee {
  /** Number of compared states, and of answers that arrived in time or too late. */
  readonly seen = { comparisons: 0, answers: 0, late: 0 };
  /** The time when the last trouble ended. */
  calmSince = Date.now();
  private readonly money: number;
  private readonly answers = new WeakMap<TableNetwork, string>();
  /** The original start of turns that now use the time bank. */
  private readonly beginnings = new WeakMap<object, number>();

  constructor(private readonly phone: Phone) {
    this.money = this.countMoney();
    const { timeOut, useBank } = Dealer.prototype;
    const check = (dealer: Dealer, seat: number) => this.checkClock(dealer, seat);
    vi.spyOn(Dealer.prototype, 'timeOut').mockImplementation(function (this: Dealer, seat) {
      check(this, seat);
      timeOut.call(this, seat);
    });
    const { beginnings } = this;
    vi.spyOn(Dealer.prototype, 'useBank').mockImplementation(function (this: Dealer, seat) {
      const before = this.turns.get(seat);
      useBank.call(this, seat);
      const turn = this.turns.get(seat);
      if (before && turn && turn !== before) beginnings.set(turn, before.started);
    });
  }

  /** The player always answers in time, unless the connection or the phone has a problem. */
  private checkClock({ turns, historyId }: Dealer, seat: number): void {
    const { started = 0, choices } = turns.get(seat) ?? {};
    if (started > this.calmSince + RETURN_MS)
      this.phone.fault(`A turn is lost in ${historyId}, seat ${seat}: ${JSON.stringify(choices)}`);
  }

  /** Checks that no chip appears or disappears, in accounts or at tables. */
  checkMoney(): void {
    const money = this.countMoney();
    if (money !== this.money) this.phone.fault(`${money - this.money} cents have appeared`);
    for (const tournament of this.phone.practice.world.tournaments)
      if (surplus(tournament))
        this.phone.fault(`${surplus(tournament)} too many in ${tournament.settings.name}`);
  }

  /** Compares the client's state of a table with a new one from the server. */
  compare(table: TableNetwork): void {
    const original = this.originalOf(table);
    if (!original) return this.phone.fault(`${table} is open and has been closed`);
    const told = parse(message('<NewGameState/>', gameState(original, this.phone.account)))[0]!;
    const [kept, fresh] = [table.gameState!, told.$ as unknown as GameState].map(state =>
      table.details.isOpenFace
        ? JSON.stringify(openFaceSummary(state, false))
        : summary(state, false) + ownCards(state, table.status.mySeat),
    );
    this.seen.comparisons++;
    if (kept !== fresh) this.phone.fault(`${table} keeps\n${kept}\ninstead of\n${fresh}`);
  }

  /**
   * Checks that an answer reaches its own turn. Requests don't name a turn. So only an answer that was
   * delayed may reach another one.
   * A turn is answered only once, unless the connection broke. At open-face tables, a second answer is
   * harmless, because each answer names its cards.
   * The time bank changes the start of a turn. This change may arrive after the answer was sent.
   */
  follow(table: TableNetwork, turn: Turn): () => void {
    const answer = `${table.enterCount} ${turn.startTime}`;
    if (this.answers.get(table) === answer && !table.details.isOpenFace)
      this.phone.fault(`${table}: the turn of ${turn.startTime} is answered twice`);
    this.answers.set(table, answer);
    const dealer = this.originalOf(table)?.dealer;
    const sent = Date.now();
    return () => {
      const open = dealer?.turns.get(turn.seat);
      const starts = open && [open.started, this.beginnings.get(open)];
      if (starts?.includes(turn.startTime)) this.seen.answers++;
      else if (Date.now() - sent > HELD_UP_MS || table.details.isOpenFace) this.seen.late++;
      else this.phone.fault(`${table}: the answer to the turn of ${turn.startTime} meets ${open?.started}`);
    };
  }

  private originalOf({ tableId }: TableNetwork) {
    const [id, entryId] = tableId.split('@');
    const { tables, tournaments } = this.phone.practice.world;
    return (
      tables.find(each => each.settings.id === id && each.entryId === entryId) ??
      tournaments.flatMap(each => each.tables).find(each => each.id === id)
    );
  }

  private countMoney(): number {
    const { accounts, tables, house } = this.phone.practice.world;
    let sum = 0;
    for (const { cash } of accounts.all) for (const wallet in cash) sum += cash[wallet]!;
    for (const wallet in house) sum += house[wallet]!;
    for (const table of tables) sum += table.total;
    return sum;
  }
}

/** Returns the player's cards in play. They are sorted, because a change can reorder them. */
const ownCards = ({ seats }: GameState, me: number): string =>
  (seats.seat[me]?.cards ?? [])
    .flatMap(({ folded, value }) => (folded ? [] : value))
    .toSorted()
    .join();

function parse(text: string): INode[] {
  const [paced, immediate]: INode[][] = [[], []];
  parser.parseSocketData(XPath.XMLStringToJSON(text, true)!, paced!, immediate!);
  return paced!;
}
