// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { isFramedByStranger } from './framing';

afterEach(() => vi.unstubAllGlobals());

const OWN = 'https://poker.example';
const NAMED = 'https://partner.example';
const EVIL = 'https://evil.example';

it.each<[string, string[] | undefined, string, boolean]>([
  ['its own site', [OWN], '', false],
  ['a named site', [NAMED], '', false],
  ['another site', [EVIL], `${NAMED}/`, true],
  ['a named site within another', [NAMED, EVIL], '', true],
  ['a named site, which the browser only tells as the one that led here', undefined, `${NAMED}/a`, false],
  ['another site, likewise', undefined, `${EVIL}/`, true],
  ['a site that hides itself', undefined, '', true],
])('framed by %s', (_by, ancestorOrigins, referrer, stranger) => {
  vi.stubGlobal('window', { top: {} });
  vi.stubGlobal('document', { referrer });
  vi.stubGlobal('location', { origin: OWN, ...(ancestorOrigins && { ancestorOrigins }) });
  expect(isFramedByStranger([NAMED])).toBe(stranger);
});
