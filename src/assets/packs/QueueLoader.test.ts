/*
 * Checks the order of files, retries, failures and size counting of `QueueLoader`, with `fetch`
 * replaced by a function that answers at once. The part of a path before the first hyphen selects
 * a special answer, such as 404 for `bad-0`. Other paths get themselves back as JSON, so the
 * content in a `change` event names its file.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { QueueLoader, type LoadedFile } from './QueueLoader';

const fetched: string[] = [];
const answers: Record<string, () => Response> = {
  bad: () => new Response('', { status: 404 }),
  broken: () => new Response('{'),
};

beforeEach(() => {
  fetched.length = 0;
  // A failed attempt lowers this static limit for all queues, so each test starts from the same
  // value.
  QueueLoader.LOADERS_LIMIT = 35;
  vi.stubGlobal('fetch', async (path: string) => {
    fetched.push(path);
    return answers[path.split('-')[0]!]?.() ?? new Response(`"${path}"`);
  });
});

/** Loads the files and returns the events in order. */
async function load(...paths: string[]): Promise<string[]> {
  const queue = new QueueLoader();
  const events: string[] = [];
  const note = (text: (data: any) => string) => (_type: string, _queue: QueueLoader, data: unknown) => {
    events.push(text(data));
  };
  queue.addEvent(
    'change',
    note(({ content }: LoadedFile) => content),
  );
  queue.addEvent(
    'error',
    note((message: string) => message.slice(0, 18)),
  );
  queue.addEvent(
    'complete',
    note(() => 'complete'),
  );
  for (const path of paths) {
    const loadingInfo = { name: path, type: 'json', size: 10 };
    queue.addInstructionToQueue({ path, downloadMethod: 'json', loadingInfo });
  }
  queue.startLoading();
  // Waits for a fixed time, because `complete` isn't raised when the last file fails.
  await new Promise(resolve => setTimeout(resolve, 30));
  return events;
}

test('starts the latest instruction first, and loads all at the same time', async () => {
  const events = await load('a', 'b', 'c');
  expect(fetched).toEqual(['c', 'b', 'a']);
  expect(events).toEqual(['c', 'b', 'a', 'complete']);
});

test('tries a missing file four times, and continues with the others', async () => {
  const bad = Array.from({ length: 8 }, (_, i) => `bad-${i}`);
  QueueLoader.LOADERS_LIMIT = 7;
  const events = await load('first', 'second', ...bad);
  expect(fetched.filter(path => path === 'bad-0')).toHaveLength(4);
  // The first failed attempt lowered the limit from 7.
  expect(QueueLoader.LOADERS_LIMIT).toBe(6);
  expect(events.filter(event => event === 'Error! No attempts')).toHaveLength(8);
  // The two good files were added first, so they start last, once enough failing ones have been
  // dropped.
  expect(events.slice(-3)).toEqual(['second', 'first', 'complete']);
});

test('does not raise "complete" if the last file fails, and does not load unreadable files again', async () => {
  expect(await load('broken')).toEqual(['Error! SyntaxError']);
  expect(fetched).toEqual(['broken']);
});

test('uses the expected size for files of unknown length, such as compressed ones', async () => {
  const queue = new QueueLoader();
  const loaded: number[] = [];
  queue.addEvent('change', () => loaded.push(queue.loadedSize));
  for (const size of [300, 100]) {
    queue.addInstructionToQueue({
      path: `${size}`,
      downloadMethod: 'json',
      loadingInfo: { name: '', type: 'json', size },
    });
  }
  queue.startLoading();
  // These answers have no `content-length`, so each file adds its expected size: 100 for the one
  // added last, then 300 more.
  await expect.poll(() => loaded).toEqual([100, 400]);
  expect(queue.totalSize).toBe(400);
});
