export interface BenchRow {
  readonly name: string;
  ours(): void | Promise<void>;
  theirs(): void | Promise<void>;
  /** The highest ratio of our time to theirs that is good enough. */
  readonly limit: number;
}

/** Compares two figures that are no times, such as the memory in use at two moments. */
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

const ROUND_MS = 60;
const ROUNDS = 7;

async function timeOf(work: () => void | Promise<void>, calls: number): Promise<number> {
  const start = performance.now();
  for (let i = 0; i < calls; i++) {
    const result = work();
    if (result) await result;
  }
  return (performance.now() - start) / calls;
}

async function callsFor(work: () => void | Promise<void>): Promise<number> {
  let calls = 1;
  for (;;) {
    const time = (await timeOf(work, calls)) * calls;
    if (time >= ROUND_MS / 4) return Math.max(1, Math.round((calls * ROUND_MS) / time));
    calls *= 4;
  }
}

/** Runs the rows of a module, ours and theirs in turn so that both meet the same machine; answers how many are slow. */
export async function measureRows(module: BenchModule, print: (line: string) => void): Promise<number> {
  let slow = 0;
  const report = ({ name, limit }: BenchRow | FigureRow, ratio: number, figures: string) => {
    const good = ratio <= limit;
    if (!good) slow++;
    print(`${good ? 'ok  ' : 'SLOW'} ${name}: ${ratio.toFixed(3)} times (limit ${limit}), ${figures}`);
  };
  for (const row of [...(module.rows ?? []), ...((await module.setup?.()) ?? [])]) {
    const calls = [await callsFor(row.ours), await callsFor(row.theirs)] as const;
    let ours = Infinity;
    let theirs = Infinity;
    for (let round = 0; round < ROUNDS; round++) {
      ours = Math.min(ours, await timeOf(row.ours, calls[0]));
      theirs = Math.min(theirs, await timeOf(row.theirs, calls[1]));
    }
    const times = `${(ours * 1000).toFixed(2)} µs against ${(theirs * 1000).toFixed(2)} µs`;
    report(row, ours / theirs, times);
  }
  for (const row of module.figures ?? []) {
    const [ours, theirs] = await row.figures();
    report(row, ours / theirs, `${ours.toFixed(2)} ${row.unit} against ${theirs.toFixed(2)} ${row.unit}`);
  }
  return slow;
}
