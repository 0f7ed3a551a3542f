/*
 * Checks the array helpers and the sorting and searching of `Sort` on small lists. Several cases
 * pair a field with a date, because that forbids the flags of `sortArrayOn` and makes `Sort` use
 * the comparisons of the fields. The two ways order texts differently, so both are covered.
 */
import { describe, expect, it } from 'vitest';
import { ArrayUtils } from './ArrayUtils';
import { Sort } from './Sort';
import { SortField } from './SortField';

/**
 * `Object.assign` calls the `fields` setter, just as a normal assignment would.
 */
const sortOf = (...fields: SortField[]) => Object.assign(new Sort(), { fields });

describe('ArrayUtils', () => {
  it('sorts by several fields, each with its flags, and keeps the order of equal items', () => {
    const { NUMERIC, DESCENDING, CASEINSENSITIVE, RETURNINDEXEDARRAY } = ArrayUtils;
    const list = ['b', 'B', 'a'].map((name, id) => ({ id, in: { name } }));
    const ids = () => list.map(item => item.id).join('');
    ArrayUtils.sortArrayOn(list, 'in.name', CASEINSENSITIVE);
    // Without case, "b" and "B" are equal and stay in the order 0, 1 behind "a".
    expect(ids()).toBe('201');
    ArrayUtils.sortArrayOn(list, ['in.name'], [0]);
    // With case, "B" comes before "a", and "a" before "b".
    expect(ids()).toBe('120');
    const rows = [
      ['9', 1],
      ['10', 1],
      ['100', 2],
      [null, 1],
    ].map(([a, b]) => ({ a, b }));
    const sorted = ArrayUtils.sortArrayOn(
      rows,
      ['b', 'a'],
      [NUMERIC | DESCENDING | RETURNINDEXEDARRAY, NUMERIC],
    );
    // The 2 in `b` comes first because that field descends. The other rows tie on 1 and are
    // ordered by `a` as numbers, with the missing value last.
    expect(sorted!.map(row => row.a)).toEqual(['100', '9', '10', null]);
    // With RETURNINDEXEDARRAY the result is a separate list, and the input keeps its order.
    expect(rows[0]!.a).toBe('9');
  });

  it('converts texts with delimiters into lists and back', () => {
    expect(ArrayUtils.stringToArray('a|true|3', 2)).toEqual(['a', true, '3']);
    expect(ArrayUtils.stringToArray('1:2|3', [2, 3], Number)).toEqual([[1, 2], [3]]);
    expect(ArrayUtils.stringToArray(null, 2)).toBeUndefined();
    const list = [[1, 2], [3]];
    expect(ArrayUtils.arrayToString(list, 2)).toBe('1:2|3');
    expect(list).toEqual([[1, 2], [3]]);
    // The empty text is dropped, and -1.2 becomes -2, so numbers are rounded down and not cut
    // towards zero.
    expect(ArrayUtils.arrayToIntVector(['1.7', '', '-1.2'])).toEqual([1, -2]);
  });
});

describe('Sort', () => {
  it('sorts texts by character codes, or by locale if one of the fields is a date', () => {
    // All dates are equal, so the name still decides when the date is the first field.
    const rows = ['adam', 'Zed', 'Bob', 'carl'].map(name => ({ name, at: new Date(1) }));
    const names = (sort: Sort) => {
      const items = rows.slice();
      sort.sort(items);
      return items.map(row => row.name).join();
    };
    expect(names(sortOf(new SortField('name')))).toBe('Bob,Zed,adam,carl');
    expect(names(sortOf(new SortField('at'), new SortField('name')))).toBe('adam,Bob,carl,Zed');
  });

  it('takes the type of a field from the first item with a value', () => {
    const items = [{ n: null }, { n: 10 }, { n: 9 }];
    sortOf(new SortField('n')).sort(items);
    // As texts, "10" would come before "9". The order shows that the type came from the 10 and not
    // from the null in front.
    expect(items.map(item => item.n)).toEqual([9, 10, null]);
    const dated = [{ n: null }, { n: 10 }, { n: 9 }].map(item => ({ ...item, at: new Date(1) }));
    sortOf(new SortField('at'), new SortField('n', false, true)).sort(dated);
    // Descending reverses the whole comparison, so the missing value moves to the front.
    expect(dated.map(item => item.n)).toEqual([null, 10, 9]);
  });

  // Each row holds the list, the value, the mode, the insertion flag and the expected index. For 4
  // in [1, 3, 5], the search tries 3, then 5, and ends at index 2, before the 5.
  it.each([
    [[1, 2, 2, 2, 3], 2, 'any', false, 2],
    [[1, 2, 2, 2, 3], 2, 'first', false, 1],
    [[1, 2, 2, 2, 3], 2, 'last', false, 3],
    [[1, 3, 5], 4, 'any', false, -1],
    [[1, 3, 5], 0, 'any', true, 0],
    [[1, 3, 5], 4, 'any', true, 2],
    [[1, 3, 5], 6, 'any', true, 3],
    [[], 6, 'any', true, 0],
  ])('in %j finds %d (%s, insertion %s) at %d', (items, value, mode, insertion, index) => {
    expect(new Sort().findItem(items, value, mode, insertion)).toBe(index);
  });

  it('searches by the first fields only, and refuses values of other fields', () => {
    const sort = sortOf(new SortField('a'), new SortField('b'));
    const items = [1, 2, 3].map(n => ({ a: n, b: n }));
    sort.sort(items);
    expect(sort.findItem(items, { a: 2 }, 'any')).toBe(1);
    // The missing `a` leaves a gap before `b`, and the list isn't ordered by `b` alone.
    expect(() => sort.findItem(items, { b: 2 }, 'any')).toThrow('find condition error');
    expect(() => sort.findItem(items, { c: 2 }, 'any')).toThrow('No field to compare');
    expect(() => sort.findItem(null, 2, 'any')).toThrow('No items to sort');
  });
});
