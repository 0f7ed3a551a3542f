/*
 * Keeps one running turn per seat, with its start and its timer, and reports when the time is up.
 * A new turn replaces the old one of the seat, and stopping a turn on the time bank deducts the
 * time used. `stop` and `attributes` need a running turn, so callers check with `has` or `seats`
 * first.
 */
import { playerAction } from '../table/changes';
import type { TableState } from '../table/TableState';
import { xml } from '../xml';

interface Clock {
  readonly time: number;
  readonly started: number;
  readonly onBank: boolean;
  readonly stop: () => void;
}

/** Extra time, as a factor. The client normally ends a turn before the server does. */
const GRACE = 1.05;

/** The running turns at an open-face table, by seat. */
export class Clocks {
  private readonly running = new Map<number, Clock>();

  constructor(
    private readonly table: TableState,
    private readonly timeOut: (seat: number) => void,
  ) {}

  get seats(): number[] {
    return [...this.running.keys()];
  }

  has(seat: number): boolean {
    return this.running.has(seat);
  }

  /** Starts a turn. House players have no time limit, because they always answer. */
  start(seat: number, time: number, onBank = false): void {
    // The earlier timer has to be stopped first, or it would still fire during the new turn.
    const { seats, site } = this.table;
    this.running.get(seat)?.stop();
    const stop = seats[seat]!.account ? site.pace.after(time * GRACE, () => this.timeOut(seat)) : () => {};
    this.running.set(seat, { time, started: Date.now(), onBank, stop });
  }

  stop(seat: number): void {
    const { onBank, started, stop } = this.running.get(seat)!;
    // The seat may be empty by now. A bank of 30,000 ms with 12,000 used leaves 18,000; with the
    // grace time more can pass than the bank holds, hence the lower limit of 0.
    const seated = this.table.seats[seat];
    stop();
    this.running.delete(seat);
    if (seated && onBank) seated.bank = Math.max(0, seated.bank - (Date.now() - started));
  }

  useBank(seat: number): void {
    const time = this.table.seats[seat]?.bank;
    // `onBank` is undefined without a turn and true once the bank runs, so the bank starts at most
    // once in a turn.
    if (!time || this.running.get(seat)?.onBank !== false) return;
    this.start(seat, time, true);
    this.table.tell(me => playerAction(seat, me, xml('UseTimeBank', { time, startTime: Date.now() })));
  }

  attributes(seat: number) {
    const { time, started, onBank } = this.running.get(seat)!;
    const timeBank = onBank ? time : this.table.seats[seat]!.bank || undefined;
    return {
      time,
      startTime: started,
      elapsed: Date.now() - started,
      timeBank,
      useTimeBank: onBank || undefined,
    };
  }
}
