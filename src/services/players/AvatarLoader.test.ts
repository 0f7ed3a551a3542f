// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { AvatarLoader } from './AvatarLoader';
import { AvatarPicker } from './AvatarPicker';

/**
 * Stands in for the real resizer: it decodes the part after the comma of the data address, so
 * "complete" carries the text of the file that was read.
 */
const resize = vi.fn(async (url: string, _size: number) => atob(url.split(',')[1]!));
AvatarPicker.resize.fill(resize);
afterEach(() => void vi.useRealTimers().restoreAllMocks());

/** Chooses a file. Returns the bytes that were read, or "error". */
function choose(converter: () => Promise<Blob>): Promise<string> {
  for (const level of ['log', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  // Replaces the browser's file chooser: a click puts one file on the input and raises "change" at
  // once, as if the player had chosen it.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: [new Blob(['chosen'])] });
    this.dispatchEvent(new Event('change'));
  });
  const loader = new AvatarLoader(converter);
  // The promise resolves on "error" too, with the event's name, so tests compare plain strings for
  // both outcomes.
  return new Promise(end => {
    loader.addEvent('complete', (_type, _loader, picture) => end(picture));
    loader.addEvent('error', type => end(type));
    loader.selectAvatarFile();
  });
}

it('reads the converted file, or the original file if the conversion fails', async () => {
  expect(await choose(() => Promise.resolve(new Blob(['converted'])))).toBe('converted');
  // The rejected conversion doesn't end in "error". The loader goes on with the original file.
  expect(await choose(() => Promise.reject(new Error('not its format')))).toBe('chosen');
});

it.each([
  ['desktop', 8192],
  ['mobile', 4096],
] as const)('on a %s device a picture may have %i pixels a side', async (platform, size) => {
  vi.spyOn(AppInfo, 'platform').mockImplementation(name => name === platform);
  await choose(() => Promise.resolve(new Blob()));
  expect(resize.mock.lastCall![1]).toBe(size);
});

it("fails if the converter doesn't answer within a minute", async () => {
  // Fake timers have to be in place before the file is chosen, because the loader starts its
  // timeout during that click.
  vi.useFakeTimers();
  const ended = vi.fn();
  void choose(() => new Promise(() => {})).then(ended);
  // 59,999 ms is one short of the limit of 60,000. The single millisecond added below reaches it.
  await vi.advanceTimersByTimeAsync(59_999);
  expect(ended).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(ended).toHaveBeenCalledWith('error');
});
