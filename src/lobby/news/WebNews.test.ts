/*
 * Runs the polling against a mocked service with fake timers, and records each "refresh" event
 * with its counts and the resulting order of ids.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { holdServices } from '../../services/NetworkServices';
import { NewsService } from '../../services/rest/clientServices';
import { WebNews } from './WebNews';

/**
 * Each letter becomes one entry. The "t" is a TEXT item, which the BANNER filter of the test must
 * keep out.
 */
const entries = (ids: string) => ({
  list: [...ids].map(id => ({ id, format: id === 't' ? 'TEXT' : 'BANNER', type: 'X', time: 0, content: {} })),
});

beforeEach(() => {
  vi.useFakeTimers();
  holdServices({ connection: Object({ url: '' }) });
});
afterEach(() => void vi.useRealTimers());

it('reports the changes of each answer, and ignores errors and late answers', async () => {
  const getNews = vi.spyOn(NewsService, 'getNews').mockResolvedValue(entries('atb'));
  const service = new WebNews('X', 'en', { format: ['BANNER'] });
  const heard: string[] = [];
  service.addEvent('refresh', (_type, _service, { added = [], removed = [], modify = [] }) =>
    heard.push(
      `+${added.length} -${removed.length} ~${modify.length} ${service.news.map(({ id }) => id).join('')}`,
    ),
  );
  service.start(20_000);
  // The first round repeats the answer loaded at the start, so it reports nothing. In "bta" both
  // banners change their priority, hence ~2, and the error leaves "ba" in place.
  for (const answer of [entries('atb'), entries('bta'), new Error('down'), entries('c')]) {
    if (answer instanceof Error) getNews.mockRejectedValue(answer);
    else getNews.mockResolvedValue(answer);
    await vi.advanceTimersByTimeAsync(20_000);
  }
  getNews.mockResolvedValue(entries(''));
  // The service stops while this request is pending, so its empty answer must not remove "c".
  const late = service.refreshNews();
  service.stop();
  await late;
  expect(heard).toEqual(['+2 -0 ~0 ab', '+0 -0 ~2 ba', '+1 -2 ~0 c']);
});
