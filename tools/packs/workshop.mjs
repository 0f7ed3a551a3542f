// Makes the entries of packs in several processes, one per processor. Each process stays small, because the
// glyph generator is started hundreds of times, and that is slow if its parent process uses much memory.
import { fork } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';

/**
 * @typedef {{ entry: import('./sources.mjs').Entry, theme: string, folder: string }} Job
 * @typedef {{ job: Job, resolve: (done: void) => void, reject: (error: Error) => void }} Order
 */

/** The slowest kinds of entries, which must start first. */
const SLOW = ['msdfFont', 'atlas', 'image'];
const rank = ({ job }) => (SLOW.indexOf(job.entry.kind) + 1 || SLOW.length + 1) - 1;

/** @type {Order[]} */
const waiting = [];
/** @type {Set<Order>} */
const inHand = new Set();
/** @type {import('node:child_process').ChildProcess[]} */
const idle = [];
let started = 0;

/** Tells the parent process which entries are being made and how many are left. */
const tell = () =>
  process.send?.({
    left: waiting.length + inHand.size,
    now: [...inHand].map(({ job }) => job.entry.id),
  });

/**
 * Settings for the C library on Linux: keep memory for the next picture. This saves up to a quarter of the
 * time.
 */
const KEEP_MEMORY = {
  MALLOC_ARENA_MAX: '2',
  MALLOC_MMAP_THRESHOLD_: String(2 ** 25),
  MALLOC_TRIM_THRESHOLD_: String(2 ** 32),
};

function start() {
  started++;
  const script = fileURLToPath(new URL('maker.mjs', import.meta.url));
  const env = { ...KEEP_MEMORY, ...process.env };
  return fork(script, { serialization: 'advanced', execArgv: [], env });
}

function next() {
  while (waiting.length > 0 && (idle.length > 0 || started < availableParallelism())) {
    const maker = idle.pop() ?? start();
    const order = /** @type {Order} */ (waiting.shift());
    inHand.add(order);
    maker.ref();
    maker.channel?.ref();
    /** @param {{ error?: Error }} answer */
    const onAnswer = ({ error }) => {
      maker.off('exit', onExit);
      // Idle workers must not keep this process alive.
      maker.unref();
      maker.channel?.unref();
      idle.push(maker);
      settle(error);
    };
    const onExit = () => {
      maker.off('message', onAnswer);
      started--;
      settle(new Error(`The process that made ${order.job.entry.id} has ended`));
    };
    /** @param {Error} [error] */
    const settle = error => {
      inHand.delete(order);
      if (error) order.reject(error);
      else order.resolve();
      next();
    };
    maker.once('message', onAnswer);
    maker.once('exit', onExit);
    maker.send(order.job);
  }
  tell();
}

/** @type {(job: Job) => Promise<void>} */
export const make = job =>
  new Promise((resolve, reject) => {
    waiting.push({ job, resolve, reject });
    // Wait until all orders of this moment are in the list, so that they can be sorted.
    queueMicrotask(() => {
      waiting.sort((a, b) => rank(a) - rank(b));
      next();
    });
  });
