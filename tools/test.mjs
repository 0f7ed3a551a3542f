// `npm test`: installs what is missing, then checks, builds and runs everything there is.
import { spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { installBrowser, installPackages, root } from './install.mjs';

installPackages();
installBrowser();

const reports = mkdtempSync(join(tmpdir(), 'tests-'));
const report = name => join(reports, `${name}.json`);
/** @type {(name: string) => [string, string[]]} */
const vitest = name => [
  'vitest',
  [
    'run',
    '--project',
    name,
    '--reporter=default',
    '--reporter=json',
    '--silent=passed-only',
    `--outputFile.json=${report(name)}`,
  ],
];

/** @type {[name: string, command: string, args: string[]][]} */
const steps = [
  ['types', 'tsc', []],
  ['types of the tools', 'tsc', ['-p', 'tools/tsconfig.scripts.json']],
  ['lint', 'oxlint', []],
  ['floors', process.execPath, ['tools/floors.mjs']],
  ['content', 'tsx', ['tools/content/check.ts']],
  ['format', 'prettier', ['--check', '--log-level=warn', '.']],
  ['unit tests', ...vitest('unit')],
  // Without the smaller forms of its files, which nothing here asks for.
  ['build', 'vite', ['build']],
  ['build of the gallery', 'vite', ['build', '--mode', 'gallery', '--logLevel', 'error']],
  ['browser tests', ...vitest('browser')],
  ['journeys', ...vitest('journeys')],
];

const built = {
  ...process.env,
  BUILT_CLIENT: join(root, 'dist/client'),
  BUILT_GALLERY: join(root, 'dist/gallery'),
};

let failed = '';
for (const [name, command, args] of steps) {
  const start = Date.now();
  console.log(`\n— ${name}`);
  const bin = join(root, 'node_modules/.bin', command);
  const local = command === 'npm' || command === process.execPath ? command : bin;
  const done = spawnSync(local, args, {
    cwd: root,
    stdio: 'inherit',
    env: command === 'vitest' && name !== 'unit tests' ? built : process.env,
  });
  console.log(`  ${done.status === 0 ? 'done' : 'FAILED'} in ${((Date.now() - start) / 1000).toFixed(1)} s`);
  if (done.status !== 0) failed += `${failed && ', '}${name}`;
  if (failed && name === 'build of the gallery') break;
}

const count = { passed: 0, failed: 0, skipped: 0 };
for (const name of ['unit', 'browser', 'journeys']) {
  try {
    const result = JSON.parse(readFileSync(report(name), 'utf8'));
    count.passed += result.numPassedTests;
    count.failed += result.numFailedTests;
    count.skipped += result.numPendingTests + result.numTodoTests;
  } catch {
    if (!failed) failed = `${name} tests left no report`;
  }
}
rmSync(reports, { recursive: true, force: true });

console.log(failed ? `\nFailed: ${failed}` : '\nEverything holds.');
console.log(`${count.passed} passed, ${count.failed} failed, ${count.skipped} skipped`);
process.exitCode = failed ? 1 : 0;
