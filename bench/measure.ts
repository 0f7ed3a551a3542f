export interface BenchRow {
  readonly name: string;
  ours(): void | Promise<void>;
  theirs(): void | Promise<void>;
  /** The highest allowed ratio of our time to the other one. */
  readonly limit: number;
}

/** A comparison of two values that the row measures itself, for example memory at two times. */
export interface FigureRow {
  readonly name: string;
  readonly unit: string;
  figures(): Promise<readonly [ours: number, theirs: number]>;
  readonly limit: number;
}

export interface BenchModule {
  readonly rows?: readonly BenchRow[];
  readonly figures?: readonly FigureRow[];
  setup?(): Promise<readonly BenchRow[]>;
}

/** Turns off the compilers, because compiled code would increase the memory for minutes. */
export const NO_COMPILERS = '--js-flags=--no-opt --no-sparkplug --no-maglev --no-lazy-feedback-allocation';

/**
 * The length of a round. It is short, so that some rounds are not disturbed on a busy computer. Only the best
 * round counts.
 */
const ROUND_MS = 10;
const LEAST_ROUNDS = 7;
const MEASURE_MS = 2000;

async function timeOf(work: () => void | Promise<void>, calls: number): Promise<number> {
  const start = performance.now();
  for (let i = 0; i < calls; i++) {
    const result = work();
    if (result) await result;
  }
  return (performance.now() - start) / calls;
}

/** Returns a rough time per call, because the first calls also include setup and compiling. */
async function guess(work: () => void | Promise<void>): Promise<number> {
  for (let calls = 1; ; calls *= 4) {
    const time = await timeOf(work, calls);
    if (time * calls >= ROUND_MS / 4) return time;
  }
}

/**
 * Runs the rows of a module. Alternates between both sides, so that they have the same conditions. Returns
 * the number of slow rows.
 */
export async function measureRows(module: BenchModule, print: (line: string) => void): Promise<number> {
  let slow = 0;
  const report = ({ name, limit }: BenchRow | FigureRow, ratio: number, figures: string) => {
    const good = ratio <= limit;
    if (!good) slow++;
    print(`${good ? 'ok  ' : 'SLOW'} ${name}: ${ratio.toFixed(3)} times (limit ${limit}), ${figures}`);
  };
  for (const row of [...(module.rows ?? []), ...((await module.setup?.()) ?? [])]) {
    let ours = await guess(row.ours);
    let theirs = await guess(row.theirs);
    const end = performance.now() + MEASURE_MS;
    for (let round = 0; round < LEAST_ROUNDS || performance.now() < end; round++) {
      ours = Math.min(ours, await timeOf(row.ours, Math.ceil(ROUND_MS / ours)));
      theirs = Math.min(theirs, await timeOf(row.theirs, Math.ceil(ROUND_MS / theirs)));
    }
    const times = `${(ours * 1000).toFixed(2)} µs against ${(theirs * 1000).toFixed(2)} µs`;
    report(row, ours / theirs, times);
  }
  for (const row of module.figures ?? []) {
    const [ours, theirs] = await row.figures();
    report(
      row,
      ours === theirs ? 1 : ours / theirs,
      `${ours.toFixed(2)} ${row.unit} against ${theirs.toFixed(2)} ${row.unit}`,
    );
  }
  return slow;
}
