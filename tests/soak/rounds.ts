import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'vitest';
import { Random } from '../../practice/Random';

/** Set by `npm run soak`. */
const { SOAK_SEED, SOAK_ROUNDS } = process.env;

const DIARIES = `${import.meta.dirname}/../../build/soak`;

/** True if the test may take a long time. */
export const isLong = !!SOAK_SEED;

/** Messages of the client about pictures and frames that were late. */
export const ON_A_SLOW_MACHINE = [/\[(assets|skins|component)\]\[(resource|image)\]|Skip UpdateTimer/];

/** Everything that has happened, to find the cause of an error. */
export type Diary = string[];

/**
 * Tests with random events from a seed. By default, there are a few fixed seeds. `npm run soak` can run as
 * many others as you like.
 */
export function rounds(
  walk: string,
  short: number,
  act: (random: Random, seed: number, diary: Diary) => Promise<void>,
): void {
  const first = Number(SOAK_SEED ?? 1);
  const count = Number(SOAK_ROUNDS ?? short);
  if (!count) test.todo(walk);
  for (let seed = first; seed < first + count; seed++) {
    test(`${walk}, seed ${seed}`, { timeout: isLong ? 3_600_000 : 900_000 }, async () => {
      const diary: Diary = [];
      try {
        await act(new Random(`${walk} ${seed}`), seed, diary);
      } catch (error) {
        const file = join(DIARIES, `${walk}-${seed}.log`);
        mkdirSync(join(file, '..'), { recursive: true });
        writeFileSync(file, diary.join('\n'));
        console.info(
          `${String(error)}\nWhat happened before: ${file}\nRepeat it with: npm run soak -- ${walk} --seed ${seed}`,
        );
        throw error;
      }
    });
  }
}
