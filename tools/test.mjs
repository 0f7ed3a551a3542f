// `npm test`: installs missing packages and the browser, then runs all builds, checks and tests.
import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { installBrowser, installPackages, root } from './install.mjs';

installPackages();
installBrowser();

/** @type {[name: string, command: string, args: string[]][]} */
const checks = [
  // Skips the compressed files of `npm run build`, because no test needs them.
  ['build', 'vite', ['build']],
  ['build of the gallery', 'vite', ['build', '--mode', 'gallery', '--logLevel', 'error']],
  ['types', 'tsc', []],
  ['types of the tools', 'tsc', ['-p', 'tools/tsconfig.scripts.json']],
  ['lint', 'oxlint', []],
  ['layers', process.execPath, ['tools/layers.mjs']],
  ['content', 'tsx', ['tools/content/check.ts']],
  ['format', 'prettier', ['--check', '--log-level=warn', '.']],
];
/** @type {string[]} */
const failed = [];

/**
 * @param {string} name
 * @param {string} command
 * @param {string[]} args
 * @param {NodeJS.ProcessEnv} [env] Additional variables. If given, the output is shown while the command runs.
 */
async function run(name, command, args, env) {
  const start = Date.now();
  const local = command === process.execPath ? command : join(root, 'node_modules/.bin', command);
  if (env) console.log(`\n— ${name}`);
  const child = spawn(local, args, {
    cwd: root,
    stdio: ['ignore', env ? 'inherit' : 'pipe', env ? 'inherit' : 'pipe'],
    env: { ...process.env, ...env },
  });
  const ended = new Promise(resolve => child.once('close', resolve).once('error', resolve));
  const said = await Promise.all([child.stdout, child.stderr].map(stream => stream && text(stream)));
  const isDone = (await ended) === 0;
  if (!env) console.log(`\n— ${name}\n${said.join('')}`.trimEnd());
  console.log(`  ${isDone ? 'done' : 'FAILED'} in ${((Date.now() - start) / 1000).toFixed(1)} s`);
  if (!isDone) failed.push(name);
}

await Promise.all(checks.map(check => run(...check)));

const count = { passed: 0, failed: 0, skipped: 0 };
if (!failed.some(name => name.startsWith('build'))) {
  const reports = mkdtempSync(join(tmpdir(), 'tests-'));
  const report = join(reports, 'report.json');
  const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${report}`];
  await run('tests', 'vitest', ['run', ...reporters, '--silent=passed-only'], {
    BUILT_CLIENT: join(root, 'dist/client'),
    BUILT_GALLERY: join(root, 'dist/gallery'),
  });
  try {
    const result = JSON.parse(readFileSync(report, 'utf8'));
    count.passed = result.numPassedTests;
    count.failed = result.numFailedTests;
    count.skipped = result.numPendingTests + result.numTodoTests;
  } catch {
    failed.push('the tests wrote no report');
  }
  rmSync(reports, { recursive: true, force: true });
}

console.log(failed.length ? `\nFailed: ${failed.join(', ')}` : '\nAll checks passed.');
console.log(`${count.passed} passed, ${count.failed} failed, ${count.skipped} skipped`);
process.exitCode = failed.length ? 1 : 0;
