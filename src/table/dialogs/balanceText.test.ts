/*
 * Checks that a balance without a source shows the bare amount even when bm is set, and that a
 * conversion adds its cash and the bm part in brackets.
 */
import { beforeEach, expect, it } from 'vitest';
import { openSession } from '../../format/testSession';
import { balanceText } from './balanceText';

beforeEach(() => openSession());

it('shows details in brackets only if the balance contains a conversion', () => {
  const plain = { total: 100, wallet: 'USD', source: undefined, bm: 0 };
  expect(balanceText(plain)).toBe('$100');
  expect(balanceText({ ...plain, bm: 5 })).toBe('$100');
  expect(balanceText({ ...plain, bm: 5, source: { cash: 90, wallet: 'EUR' } })).toMatch(
    / \(90.€ \+ .*BM}\)$/,
  );
});
