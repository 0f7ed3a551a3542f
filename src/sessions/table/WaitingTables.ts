import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Timer } from '../../core/time/Timer';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../hub/connections';
import { awaitsMeUntil, hasLine, isDecided, isMyTurn } from './questions';

declare module '../../services/NetworkServices' {
  interface Services {
    waitingTables: WaitingTables;
  }
}

const LOOK_MS = 250;
/** So long it takes to notice that the table in front waits. */
const NOTICE_MS = 700;
/** And that another table has come, which slides in first, and takes no touch for a moment. */
const COME_MS = 2 * NOTICE_MS;
/** Who has chosen a table is left there for this part of the time that another has left, to do what he came for. */
const STAY_PART = 1 / 4;
const LONGEST_STAY_MS = 10_000;
/** So much time before an answer is due the player is called again. */
export const LAST_CALL_MS = 6000;
/** With less left the player is led there from whatever he is doing: a table that has just come takes no stray tap. */
const HURRY_MS = 4500;
/** In less time nobody gets there and answers. */
export const REACH_MS = 2000;
/** A turn takes him so long. */
const TURN_MS = 3000;
/** From the lobby the way is longer: the tables are drawn anew. */
export const LOBBY_CALL_MS = LAST_CALL_MS + 2000;
/** In less time nobody has seen anything of the lobby. */
const VISIT_MS = 3000;
/** The time bank gives more. What ends later by less is the same time, read from a fresh state. */
const SAME_MS = 1000;

/** A table that waits for the player, and until when, by the local clock. */
export interface WaitingTable {
  readonly table: HubTable;
  readonly end: number;
  /** As if it ended then: turns that end together are played one after another. */
  readonly due: number;
  /** Otherwise he is asked something, also in a turn in which he can't bet. */
  readonly isTurn: boolean;
  /** The player has to be told: he doesn't know it yet, or it will soon be too late. */
  readonly isNews: boolean;
  /** Where he is now he wants to be, although this one waits. */
  readonly isLeft: boolean;
  /**
   * Of its last seconds, until the time bank gives new ones: the player has left it for the lobby, the menu has made way for it,
   * or its buttons were freed.
   */
  readonly marks: Set<'passed' | 'uncovered' | 'freed'>;
}

interface Wait extends WaitingTable {
  readonly since: number;
  /** It would call the player also if it was the only one. */
  readonly isLast: boolean;
  /** The player has chosen another table although this one waited. */
  readonly isKnown: boolean;
}

/**
 * Tells all who call the player which tables wait for him, turns before questions, and the most urgent first. Nothing says when
 * an answer has gone out, or the time for it is over: so this looks again and again, and raises "refresh" each time.
 */
export class WaitingTables extends EventCaller {
  /** The tables that the player was called away from, until he chooses one himself. */
  readonly left = new Set<HubTable>();
  /** Until then the player's finger or keys are busy. */
  busyUntil = -Infinity;
  /** When the player has set out for the lobby. At the tables it is none, and each turn that he had left for it is his again. */
  leftAt: number | undefined = -Infinity;
  /** Whether the menu lies over the page. */
  isCovered = (): boolean => false;
  private readonly _timer = new Timer(LOOK_MS);
  private _waits: readonly Wait[] = [];
  /** From then on the player knows of what waits at the selected table, as he has had it before his eyes. */
  private _seenBy = Infinity;
  /** What was in front at the last look: nothing in the lobby. */
  private _front: HubTable | undefined;
  /** The selected table, in the player's turn. */
  private _turn: HubTable | undefined;
  /** When the player last chose a table himself, unless he has played a turn since. */
  private _chosenAt = -Infinity;

  constructor() {
    super();
    this._timer.addEvent(SimpleCall.TIMER, this.tell, this);
  }

  /** Nothing may come from under the player's finger or keys, or before they have rested for so long, unless a turn would be lost. */
  isBusy(rest = 0): boolean {
    const now = performance.now();
    const hurries = this._waits.some(
      ({ table, due, isNews, isTurn }) => isNews && isTurn && hasLine(table) && due - now < HURRY_MS,
    );
    return now - rest < this.busyUntil && !hurries;
  }

  start(): void {
    this._timer.start();
  }

  tell(): void {
    this.callEvent(SimpleCall.REFRESH, this.look());
  }

  look(): readonly WaitingTable[] {
    const now = performance.now();
    const { selectedTable, tables } = NetworkServices.networks;
    const ends = new Map(tables.map(table => [table, awaitsMeUntil(table)]));
    // Who has played a turn is free for all that he has passed over.
    const isFree = !!this._turn && ends.get(this._turn) === undefined;
    if (isFree) this._chosenAt = -Infinity;
    const atTables = this.leftAt === undefined;
    const isCovered = atTables && this.isCovered();
    const front = atTables ? selectedTable : undefined;
    this.follow(front, !!selectedTable && ends.get(selectedTable) !== undefined, isCovered);
    const waits = [...ends].flatMap(([table, end]) => {
      if (end === undefined) return [];
      const before = this._waits.find(wait => wait.table === table);
      const isTurn = isMyTurn(table) && !isDecided(table);
      const isSame = before && end - before.end < SAME_MS && (before.isTurn || !isTurn);
      const wasLast = !!isSame && before.isLast;
      const isLast = wasLast || (isTurn && end - now <= (atTables ? LAST_CALL_MS : LOBBY_CALL_MS));
      // What he has left sooner, as others end with it, still has its own last seconds.
      const marks: Wait['marks'] = isSame && isLast === wasLast ? before.marks : new Set();
      if (table === front) marks.delete('passed');
      const hasComeForth = marks.has('uncovered') || (marks.has('freed') && table === selectedTable);
      const isWanted = isCovered && hasComeForth && (table !== front || this._seenBy <= now);
      const isLeft = isWanted || (marks.has('passed') && !(atTables && isTurn));
      const isKnown = !!before?.isKnown && !isFree && table !== selectedTable;
      return { table, end, isTurn, isLeft, isKnown, isLast, marks, since: before?.since ?? now };
    });
    const rank = ({ isTurn, isLeft }: (typeof waits)[number]) => (isTurn ? Number(isLeft) : 2);
    let turns = 0;
    this._waits = waits
      .toSorted((a, b) => rank(a) - rank(b) || a.end - b.end)
      .map(wait => {
        const { table, end, isTurn, isLeft, isKnown } = wait;
        const due = isTurn ? end - turns * TURN_MS : end;
        if (isTurn && hasLine(table)) turns++;
        const isLate = due - now <= LAST_CALL_MS;
        const stay = Math.min((end - now) * STAY_PART, LONGEST_STAY_MS);
        return { ...wait, due, isNews: now - this._chosenAt >= stay && (!isKnown || isLate) && !isLeft };
      });
    this._turn = selectedTable && isMyTurn(selectedTable) ? selectedTable : undefined;
    return this._waits;
  }

  /** What the player has before his eyes. */
  private follow(front: HubTable | undefined, waits: boolean, isCovered: boolean): void {
    const now = performance.now();
    if (!waits) this._seenBy = Infinity;
    else if (front && front !== this._front) this._seenBy = now + COME_MS;
    else if (isCovered && this._seenBy > now) this._seenBy = Infinity;
    else if (front && !isCovered && this._seenBy === Infinity) this._seenBy = now + NOTICE_MS;
    this._front = front;
  }

  /**
   * To be called just before the player goes to a table that he has chosen himself: he knows which others wait, unless the one
   * that he leaves has only just begun to. `isCalled`: he follows a call, and is led back, as if it had come by itself.
   */
  choose(isCalled = false): void {
    this.look();
    this._chosenAt = performance.now();
    const { selectedTable } = NetworkServices.networks;
    this._waits = this._waits.map(wait => ({
      ...wait,
      isKnown: wait.table !== selectedTable || !isNew(wait),
    }));
    this._turn = undefined;
    if (!isCalled) this.left.clear();
    else if (selectedTable) this.left.add(selectedTable);
  }

  /** It waits for the player, who can't have noticed that yet: what he taps is meant for what was there before. */
  hasJustBegun(table: HubTable): boolean {
    this.look();
    return this._waits.some(wait => wait.table === table && isNew(wait));
  }

  /** The turn in front runs out, and the player didn't know of it by then: who had set out for the lobby doesn't mean to leave it. */
  hasUnseenTurn(time: number): boolean {
    const { selected } = this;
    return !!selected && runsOut(selected) && time < this._seenBy;
  }

  /**
   * The table in front has begun to wait since then, or its turn runs out by now, and the player didn't know of it by then or had
   * more time: who had set out before doesn't leave it knowingly.
   */
  hasTurnSince(time: number): boolean {
    const { selected } = this;
    if (!selected) return false;
    const { end, since } = selected;
    return since > time || (runsOut(selected) && (time < this._seenBy || end - time > LOBBY_CALL_MS));
  }

  private get selected(): Wait | undefined {
    const { selectedTable } = NetworkServices.networks;
    this.look();
    return this._waits.find(({ table }) => table === selectedTable && hasLine(table));
  }

  /**
   * To be called as the player goes to the lobby. From a question, or in a turn's last seconds, he turns away knowingly, unless it had
   * only just come or begun as he set out. `from`: what was in front then, and may have closed since.
   */
  leave(from: HubTable | undefined, setOutAt: number): void {
    this.leftAt = setOutAt;
    this.look();
    const wait = this._waits.find(({ table }) => table === from);
    if (!wait) return;
    const isMeant = wait.isTurn
      ? setOutAt >= this._seenBy && wait.end - setOutAt <= LOBBY_CALL_MS
      : !isNew(wait, setOutAt);
    if (isMeant) wait.marks.add('passed');
  }
}

const isNew = ({ since }: Wait, time = performance.now()) => time - since < NOTICE_MS;
const runsOut = ({ end, isTurn }: WaitingTable) =>
  isTurn && end - performance.now() <= LOBBY_CALL_MS + VISIT_MS;
