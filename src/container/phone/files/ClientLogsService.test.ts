/*
 * Tests the log service on an imitated phone: what a cleanup keeps, how an old folder is packed,
 * the order of lines around a pack, and failing files. `start` gives each test its own disk and a
 * service with the id 999, which sorts after all other names used here. The tests then compare the
 * names on the disk, the entries of archives and the shell's log.
 */
import { BlobReader, ZipReader } from '@zip.js/zip.js';
import { expect, test, vi } from 'vitest';
import { testPhone } from '../testPhone';
import { ClientLogsService } from './ClientLogsService';
import { SimpleFileService } from './SimpleFileService';

const ROOT = 'file://data/logs';

/** Creates the service with archives from earlier starts. `sizes` begins with the oldest. */
function start(sizes: number[] = []) {
  const { phone, disk, log } = testPhone();
  disk.set(ROOT, null);
  // Names count up from 100, so their text order is their age: the first size belongs to
  // "100.zip", the oldest. In the disk's map, null stands for a folder.
  sizes.forEach((size, at) => disk.set(`${ROOT}/${100 + at}.zip`, new Blob([new Uint8Array(size)])));
  const logs = new ClientLogsService('file://data/', '999', new SimpleFileService());
  const names = async () =>
    (await logs.flush(), await phone.files.list(ROOT)).map(({ name }) => name).toSorted();
  return { phone, disk, log, logs, names };
}

/**
 * A zip file lists its names unencrypted, so this also works for a pack with a password.
 */
const entriesOf = async (archive: Blob) =>
  (await new ZipReader(new BlobReader(archive)).getEntries()).map(({ filename }) => filename);

// The newest archive stays even above the limit, because one is always kept; the next then exceeds
// the limit and goes with all older ones. Two archives of 3,000,000 bytes reach the limit exactly
// and stay, and one more byte is too much. Of 32 archives, 131 down to 102 make 30, so 101 and 100
// go.
test.each([
  ['nothing', [], '', [], '[size=0, count=0]'],
  ['a huge newest archive', [1, 1, 6_000_001], '', [102], '[size=6000001, count=1]'],
  ['archives up to the limit', [1, 3_000_000, 3_000_000], '', [101, 102], '[size=6000000, count=2]'],
  ['32 archives', Array(32).fill(1), '', Array.from(Array(30).keys(), at => 102 + at), '[size=30, count=30]'],
  ['logs that were sent', [1, 1], 'old', [], '[remove]'],
])('a cleanup of %s', async (_name, sizes, mode, kept, summary) => {
  const { logs, names, log } = start(sizes);
  await logs.cleanup(mode);
  expect(await names()).toEqual([...kept.map(name => `${name}.zip`), '999']);
  expect(log()).toContain(`Logs cleanup complete ${summary}`);
});

test('the log folder of an earlier start becomes an archive', async () => {
  const { logs, disk, names } = start();
  disk.set(`${ROOT}/500`, null).set(`${ROOT}/500/my com.txt`, new Blob(['line']));
  await logs.cleanup();
  expect(await names()).toEqual(['500.zip', '999']);
  expect(await entriesOf(disk.get(`${ROOT}/500.zip`)!)).toEqual(['my com.txt']);
});

test('log lines keep their order, and lines that arrive during packing are written after it', async () => {
  const { logs, disk } = start([1]);
  for (const line of ['a', 'b']) logs.putLog(line, 'com');
  // The call runs up to its first wait before it returns, so "c" and "d" already find the waiting
  // list and are appended when the pack is done.
  const pack = logs.generateLogsPack();
  for (const line of ['c', 'd']) logs.putLog(line, 'com');
  expect(await entriesOf(await pack)).toEqual(['100.zip', '999.zip']);
  await logs.flush();
  expect(await disk.get(`${ROOT}/999/com.txt`)!.text()).toBe('a\nb\nc\nd\n');
});

test('file errors create no new log lines, and a pack is still created', async () => {
  const { logs, phone, log } = start();
  // A failed write is itself logged. If that line went to the files too, `append` would be called
  // again.
  const append = vi.spyOn(phone.files, 'append').mockRejectedValue({ code: 10 });
  logs.putLog('a', 'com');
  await logs.flush();
  expect(append).toHaveBeenCalledOnce();
  expect(log()).toContain(`Fail to write file data to '${ROOT}/999/com.txt'`);
  vi.spyOn(phone.files, 'list').mockRejectedValue({ code: 2 });
  expect(await entriesOf(await logs.generateLogsPack('site'))).toEqual(['container.txt']);
  expect(log()).toContain('"security [2]"');
});
