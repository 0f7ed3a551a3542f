// `npm run soak -- [walk] [--seed n] [--rounds n]`: runs random tests on the client, for any number of
// rounds.
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { root } from './install.mjs';

/** The default number of rounds for fast walks. */
const QUICK = { ways: '1000' };

const { positionals, values } = parseArgs({
  allowPositionals: true,
  options: { seed: { type: 'string' }, rounds: { type: 'string' } },
});
const [walk = ''] = positionals;
const { seed = String(Date.now() % 1_000_000) } = values;
// With a seed, repeat only the failed round.
const { rounds = values.seed ? '1' : (QUICK[walk] ?? '50') } = values;
const { status } = spawnSync(join(root, 'node_modules/.bin/vitest'), ['run', `tests/soak/${walk}`], {
  cwd: root,
  stdio: 'inherit',
  env: { ...process.env, SOAK_SEED: seed, SOAK_ROUNDS: rounds },
});
process.exitCode = status ?? 1;
