// Locks a folder, so that only one process at a time can work in it.
import { linkSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';

/** @param {string} lock */
function isAbandoned(lock) {
  try {
    process.kill(Number(readFileSync(lock, 'utf8')), 0);
    return false;
  } catch (error) {
    return /** @type {NodeJS.ErrnoException} */ (error).code === 'ESRCH';
  }
}

/**
 * Waits for the lock of a folder, and then runs `work`. Takes over the lock of a process that has died.
 * @template T
 * @param {string} folder
 * @param {() => Promise<T>} work
 */
export async function locked(folder, work) {
  const lock = join(folder, 'lock');
  const claim = `${lock}.${process.pid}`;
  mkdirSync(folder, { recursive: true });
  // A link appears with its complete content and never replaces another one.
  writeFileSync(claim, String(process.pid));
  for (;;) {
    try {
      linkSync(claim, lock);
      break;
    } catch (error) {
      if (/** @type {NodeJS.ErrnoException} */ (error).code !== 'EEXIST') throw error;
      if (isAbandoned(lock)) rmSync(lock, { force: true });
      else await pause(50);
    }
  }
  rmSync(claim);
  try {
    return await work();
  } finally {
    rmSync(lock, { force: true });
  }
}
