import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { PokerSettings } from '../../src/core/settings/PokerSettings';

it('ships table settings only under names that the client reads', () => {
  const text = readFileSync(
    new URL('../../resources/configs/com/settingi.table.xml', import.meta.url),
    'utf8',
  );
  const names = [...text.matchAll(/^ {2}<(\w+)>[^<\s]/gm)].map(([, name]) => name);
  const known = new Set<string>(Object.values(PokerSettings));
  expect(names.length).toBeGreaterThan(30);
  expect(names.filter(name => !known.has(name!))).toEqual([]);
});
