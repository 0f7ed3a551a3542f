import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'vitest';
import { Random } from '../../practice/Random';

/** Set by `npm run soak`. */
const { SOAK_SEED, SOAK_ROUNDS } = process.env;

const DIARIES = `${import.meta.dirname}/../../build/soak`;

/** It may take its time. */
export const isLong = !!SOAK_SEED;

/** What the client says of pictures and frames that took too long to come. */
export const ON_A_SLOW_MACHINE = [/\[(assets|skins|component)\]\[(resource|image)\]|Skip UpdateTimer/];

/** What has happened, for whoever looks for the cause of a fault. */
export type Diary = string[];

/** Tests that take their chances from a seed: always the same few, or as many others as one likes. */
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
          `${String(error)}\nWhat led to it: ${file}\nTo repeat it: npm run soak -- ${walk} --seed ${seed}`,
        );
        throw error;
      }
    });
  }
}
