// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { AvatarLoader } from './AvatarLoader';
import { AvatarPicker } from './AvatarPicker';

AvatarPicker.resize.fill(async url => atob(url.split(',')[1]!));
afterEach(() => void vi.useRealTimers().restoreAllMocks());

/** Chooses a file, and answers how that ends: the bytes that were read, or "error". */
function choose(converter: () => Promise<Blob>): Promise<string> {
  for (const level of ['log', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: [new Blob(['chosen'])] });
    this.dispatchEvent(new Event('change'));
  });
  const loader = new AvatarLoader(converter);
  return new Promise(end => {
    loader.addEvent('complete', (_type, _loader, picture) => end(picture));
    loader.addEvent('error', type => end(type));
    loader.selectAvatarFile();
  });
}

it('reads what the converter makes of a file, or the file itself where that fails', async () => {
  expect(await choose(() => Promise.resolve(new Blob(['converted'])))).toBe('converted');
  expect(await choose(() => Promise.reject(new Error('not its format')))).toBe('chosen');
});

it('gives up a converter that has been silent for a minute', async () => {
  vi.useFakeTimers();
  const ended = vi.fn();
  void choose(() => new Promise(() => {})).then(ended);
  await vi.advanceTimersByTimeAsync(59_999);
  expect(ended).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(ended).toHaveBeenCalledWith('error');
});
