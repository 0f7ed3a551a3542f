// Installs everything that the other tools need. Uses only Node's own modules.
import { execFileSync, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

const stamp = join(root, 'node_modules/.installed');
/**
 * Hashes the lock file anew at each call, because the stamp must describe the file as it is at
 * that moment.
 */
const lockHash = () =>
  createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex');

export function installPackages() {
  // The stamp lies inside node_modules, so deleting that folder forces a new installation, just as
  // a changed lock file does.
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lockHash()) return;
  console.log('Installing packages …');
  const done = spawnSync('npm', ['ci', '--no-fund', '--no-audit', '--loglevel=error'], {
    cwd: root,
    stdio: 'inherit',
  });
  // The status is null if npm could not start or a signal ended it; that counts as failure 1.
  // Leaving here keeps the new stamp unwritten, so the next run tries again.
  if (done.status !== 0) process.exit(done.status ?? 1);
  mkdirSync(join(root, 'node_modules'), { recursive: true });
  writeFileSync(stamp, lockHash());
}

/** @type {(names: string[]) => string | undefined} */
const findProgram = names =>
  (process.env['PATH'] ?? '')
    .split(delimiter)
    .flatMap(folder => names.map(name => join(folder, name)))
    .find(existsSync);

/**
 * The variable wins over the search. In the search, the order of the folders in PATH counts before
 * the order of the names.
 */
export const findChromium = () =>
  process.env['CHROMIUM'] ||
  findProgram(['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']);

/** Finds the headless version of the browser, which starts much faster. */
export const findShell = () => process.env['CHROMIUM'] || findProgram(['chromium-headless-shell']);

const hasEmojiFont = () => {
  // A missing fc-list gives a null status, and a list without matches is empty, so both checks are
  // needed.
  const list = spawnSync('fc-list', [':lang=und-zsye', 'family'], { encoding: 'utf8' });
  return list.status === 0 && list.stdout.trim() !== '';
};

/** Installs a browser and an emoji font for the tests. If that is not possible, prints what to install. */
export function installBrowser() {
  if (findChromium() && findShell() && hasEmojiFont()) return;
  // Windows has no getuid, hence the optional call. Without root rights or apt-get, nothing is
  // installed and the check below decides.
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium and an emoji font …');
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    execFileSync('apt-get', ['update', '-qq'], { env, stdio: 'inherit' });
    const packages = ['chromium', 'chromium-headless-shell', 'fonts-noto-color-emoji', 'fontconfig'];
    // Hides the normal output but shows errors. A failing command throws, which ends the
    // installation.
    execFileSync('apt-get', ['install', '-y', '-qq', ...packages], {
      env,
      stdio: ['ignore', 'ignore', 'inherit'],
    });
  }
  // Chromium alone is required at this point; a missing headless shell or emoji font does not stop
  // the caller.
  if (findChromium()) return;
  console.error('The tests need Chromium. Install it, or set the variable CHROMIUM to its path.');
  process.exit(1);
}
