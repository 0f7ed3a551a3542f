import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Timer } from '../../core/time/Timer';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../hub/connections';
import { awaitsMeUntil, isMyTurn } from './questions';

declare module '../../services/NetworkServices' {
  interface Services {
    waitingTables: WaitingTables;
  }
}

const LOOK_MS = 250;
/** So long it takes to notice that the table in front waits. */
const NOTICE_MS = 700;
/** Who has chosen a table is left there for this part of the time that another has left, to do what he came for. */
const STAY_PART = 1 / 4;
const LONGEST_STAY_MS = 10_000;
/** So much time before an answer is due the player is called again. */
export const LAST_CALL_MS = 6000;

/** A table that waits for the player, and until when, by the local clock. */
export interface WaitingTable {
  readonly table: HubTable;
  readonly end: number;
  /** The player has to be told: he doesn't know it yet, or it will soon be too late. */
  readonly isNews: boolean;
}

interface Wait {
  readonly since: number;
  /** The player has chosen another table although this one waited. */
  readonly isKnown: boolean;
}

/**
 * Tells all who call the player which tables wait for him, the most urgent first. Nothing says when an answer has gone out,
 * or the time for it is over: so this looks again and again, and raises "refresh" each time. "select" tells that the player chooses a table.
 */
export class WaitingTables extends EventCaller {
  private readonly _timer = new Timer(LOOK_MS);
  private _waits: ReadonlyMap<HubTable, Wait> = new Map();
  /** The selected table, in the player's turn. */
  private _turn: HubTable | undefined;
  /** When the player last chose a table himself, unless he has played a turn since. */
  private _chosenAt = -Infinity;

  constructor() {
    super();
    this._timer.addEvent(SimpleCall.TIMER, this.tell, this);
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
    const waits = new Map<HubTable, Wait>();
    const waiting: WaitingTable[] = [];
    for (const [table, end] of ends) {
      if (end === undefined) continue;
      const { since = now, isKnown = false } = this._waits.get(table) ?? {};
      const wait = { since, isKnown: isKnown && !isFree && table !== selectedTable };
      const lastCall = end - LAST_CALL_MS;
      const isLate = this._chosenAt < lastCall && lastCall <= now;
      const stay = Math.min((end - now) * STAY_PART, LONGEST_STAY_MS);
      waits.set(table, wait);
      waiting.push({ table, end, isNews: now - this._chosenAt >= stay && (!wait.isKnown || isLate) });
    }
    this._waits = waits;
    this._turn = selectedTable && isMyTurn(selectedTable) ? selectedTable : undefined;
    return waiting.toSorted((a, b) => a.end - b.end);
  }

  /**
   * To be called just before the player goes to a table that he has chosen himself: he knows which others wait, unless the one
   * that he leaves has only just begun to. `isCalled`: he follows a call.
   */
  choose(isCalled = false): void {
    this.look();
    const now = (this._chosenAt = performance.now());
    const { selectedTable } = NetworkServices.networks;
    const known = [...this._waits].map(([table, { since }]) => {
      return [table, { since, isKnown: table !== selectedTable || now - since >= NOTICE_MS }] as const;
    });
    this._waits = new Map(known);
    this._turn = undefined;
    this.callEvent(SimpleCall.SELECT, isCalled);
  }
}
