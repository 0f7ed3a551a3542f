// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { isFramedByStranger } from './framing';

// Vitest doesn't remove stubbed globals by itself by default, so the fake window and document
// would stay for later code.
afterEach(() => vi.unstubAllGlobals());

const OWN = 'https://poker.example';
const NAMED = 'https://partner.example';
const EVIL = 'https://evil.example';

it.each<[string, string[] | undefined, string, boolean]>([
  ['its own site', [OWN], '', false],
  ['a listed site', [NAMED], '', false],
  ['another site', [EVIL], `${NAMED}/`, true],
  ['a listed site, which is itself in a frame of another site', [NAMED, EVIL], '', true],
  ['a listed site, known only from the referrer', undefined, `${NAMED}/a`, false],
  ['another site, known only from the referrer', undefined, `${EVIL}/`, true],
  ['an unknown site', undefined, '', true],
])('the page is in a frame of %s', (_by, ancestorOrigins, referrer, stranger) => {
  // The fresh object in top is never equal to the stubbed window, so no row ends at the check for
  // an unframed page.
  vi.stubGlobal('window', { top: {} });
  vi.stubGlobal('document', { referrer });
  vi.stubGlobal('location', { origin: OWN, ...(ancestorOrigins && { ancestorOrigins }) });
  expect(isFramedByStranger([NAMED])).toBe(stranger);
});
