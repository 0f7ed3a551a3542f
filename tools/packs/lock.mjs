// Lets one process at a time work in a folder.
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
 * Does some work once nobody else holds the folder. The lock of a process that has died is taken over.
 * @template T
 * @param {string} folder
 * @param {() => Promise<T>} work
 */
export async function locked(folder, work) {
  const lock = join(folder, 'lock');
  const claim = `${lock}.${process.pid}`;
  mkdirSync(folder, { recursive: true });
  // A link appears with its content or not at all, and never replaces another.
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
