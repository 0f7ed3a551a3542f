import type { Pace } from '../Pace';
import type { TournamentSettings } from './TournamentSettings';

/** A level, or a break if there is no number. Times start at the first hand. Stakes are whole chips. */
export interface Level {
  number?: number;
  from: number;
  to: number;
  small: number;
  big: number;
  ante: number;
}

const SMALL_BLINDS = [25, 50, 75, 100, 150, 200, 300, 400, 600, 800].concat(
  [1, 1.5, 2, 3, 4, 6, 8, 10, 15, 20, 30, 50, 80, 120, 200].map(thousands => thousands * 1000),
);
const BREAKS = { every: 5, length: 60_000 };

export function levelsOf({ level, breaks, rebuy, addon, startsIn }: TournamentSettings): Level[] {
  const { every, length } = breaks ?? { ...BREAKS, ...(startsIn === undefined && { every: Infinity }) };
  const levels: Level[] = [];
  let from = 0;
  for (const [at, small] of SMALL_BLINDS.entries()) {
    const number = at + 1;
    const ante = small < 100 ? 0 : Math.floor(small / 100) * 25;
    levels.push({ number, from, to: (from += level), small, big: small * 2, ante });
    const pause = number % every === 0 || (addon && number === rebuy?.levels);
    if (pause && number < SMALL_BLINDS.length)
      levels.push({ from, to: (from += length), small: 0, big: 0, ante: 0 });
  }
  return levels;
}

/** The clock for the levels and breaks of a tournament. The last level has no end. */
export class Clock {
  readonly levels: Level[];
  /** The index of the current level or break, or -1 before the first hand. */
  private at = -1;
  /** The start of the current level or break. Before the first level, the time when it will start. */
  since = 0;
  private stopTimer = () => {};

  constructor(
    private readonly pace: Pace,
    settings: TournamentSettings,
    /** Called at the end of each level or break. */
    private readonly ring: () => void,
  ) {
    this.levels = levelsOf(settings);
  }

  get now(): Level | undefined {
    return this.levels[this.at];
  }

  get onBreak(): boolean {
    return !!this.now && !this.now.number;
  }

  /**
   * The number of the current level. During a break, the number of the last level. 0 before the first level.
   */
  get number(): number {
    return this.now?.number ?? this.levels[this.at - 1]?.number ?? 0;
  }

  get nextLevel(): Level | undefined {
    return this.levels.find((level, at) => at > this.at && level.number);
  }

  get nextBreak(): Level | undefined {
    return this.levels.find((level, at) => at > this.at && !level.number);
  }

  /** Converts a time in the schedule to a timestamp. */
  timeOf(moment: number): number {
    return this.since + moment - (this.now?.from ?? 0);
  }

  /** True if a level has ended. */
  isPast(number: number): boolean {
    return this.number > number || (this.number === number && this.onBreak);
  }

  begin(wait: number): void {
    this.since = Date.now() + wait;
    this.ringIn(wait);
  }

  /** Moves on by this number of levels or breaks. With 0, restarts the current one. */
  advance(steps = 1): void {
    this.at = Math.min(this.at + steps, this.levels.length - 1);
    this.since = Date.now();
    this.ringIn(this.now!.to - this.now!.from);
  }

  stop(): void {
    this.stopTimer();
  }

  private ringIn(time: number): void {
    this.stop();
    this.stopTimer = this.pace.after(time, this.ring);
  }
}
