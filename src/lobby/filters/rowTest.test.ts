/*
 * Tests how rows are compared with requests and how the requests of several owners are combined.
 * The first group runs a table of single rows through `doFiltration`. The second gives a merger
 * requests by owner and kind, then checks the filter function or the merged request that it
 * returns. The rows are plain objects with just the fields that a case needs.
 */
import { describe, expect, it, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { Screening } from '../../core/xml/Screening';
import { XPath } from '../../core/xml/XPath';
import { FiltersRequestMerger } from './FiltersRequestMerger';
import type { FilteredRow, RequestMap } from './rowTest';

describe('the row test', () => {
  // Each case has a name, a row, a request and the expected result. In the gap case, the bounds
  // form the ranges 0 to 10 and 20 to 30, and 15 is in neither. In the case about alternatives,
  // "ignoreCase" belongs only to "ABC", so "def" doesn't match "DEF" and the row isn't excluded.
  it.each<[string, FilteredRow, RequestMap, boolean]>([
    ['a number by its text', { seats: 6 }, { seats: '2|6' }, true],
    ['another spelling of a number', { seats: 6 }, { seats: '6.0' }, false],
    ['the ends of an interval', { seats: 6 }, { seats: 'interval|2|6' }, true],
    ['the gap between intervals', { stake: 15 }, { stake: 'intervals|0|10|20|30' }, false],
    ['a part of a name', { name: 'Big Dipper' }, { nameRegex: 'zz|DIP' }, true],
    ['an escaped name', { name: Screening.convertRawString('$5 &amp; up') }, { nameRegex: '$5 & u' }, true],
    ['one of several formats', { formats: 'CAP|BOOST' }, { formats: 'BOOST' }, true],
    ['a pattern without case', { tags: ['x', 'abc'] }, { tags: 'ignoreCase:ABC' }, true],
    [
      'case for the next alternative',
      { tagsForExclusion: ['def'] },
      { tagsForExclusion: 'ignoreCase:ABC|DEF' },
      true,
    ],
    ['an exclusion', { tagsForExclusion: ['DEF'], seats: 2 }, { tagsForExclusion: 'DEF', seats: '2' }, false],
    [
      'never-hide over exclusion',
      { tagsNeverHide: ['a'], tagsForExclusion: ['a'] },
      { tagsNeverHide: 'a', tagsForExclusion: 'a' },
      true,
    ],
    ['a hard pin', { pinType: 'HARD_PIN', seats: 9 }, { seats: '2' }, true],
    ['a search over a hard pin', { pinType: 'HARD_PIN', name: 'Lyra' }, { nameRegex: 'vega' }, false],
    ['a format that the server does not list', { f: 'X', otherFormats: 'X' }, { f: 'X' }, false],
    [
      'the same as another format',
      { f: 'X', otherFormats: 'X', isOtherFormatTable: true },
      { f: 'X_otherTableFormatPostfix' },
      true,
    ],
  ])('handles %s', (_name, row, request, passes) => {
    expect(FiltersRequestMerger.doFiltration(row, request, true)).toBe(passes);
  });
});

describe('the merger', () => {
  it('is strict with pseudo requests, and lenient with local ones if these are enabled', () => {
    const merger = new FiltersRequestMerger();
    merger.setRequest('a', 'local', { seats: '2' });
    // A local request alone gives no filter function until local filtration is enabled.
    expect(merger.getFilterFunction()).toBeNull();
    merger.localFiltrationEnabled = true;
    // The empty row passes because a missing field is accepted here, while 6 isn't among the
    // accepted seats.
    expect([{}, { seats: 6 }].map(merger.getFilterFunction()!)).toEqual([true, false]);
    merger.setRequest('a', 'pseudo', { game: 'OMAHA' });
    // The empty row now fails because the pseudo request needs a game. The other row has no seats,
    // which the local request still accepts.
    expect([{}, { game: 'OMAHA' }].map(merger.getFilterFunction()!)).toEqual([false, true]);
  });

  it('merges the requests of all owners and keeps pairs of ranges, without changing the original requests', () => {
    const merger = new FiltersRequestMerger();
    // Kept in a variable so that the test can check below that merging hasn't added anything to
    // it.
    const first = XPath.packData('GetSingleTables', { games: 'a|b' });
    merger.setRequest('a', 'server', first);
    // The merged element keeps the name from the first owner, so "Other" doesn't appear in the
    // result.
    merger.setRequest('b', 'server', XPath.packData('Other', { games: 'b|c', seats: '2' }));
    merger.setRequest('a', 'local', { stake: 'intervals|0|10' });
    merger.setRequest('b', 'local', { stake: 'intervals|10|20|0|10' });
    expect(XPath.toXMLString(merger.getRequest('server')!)).toBe(
      '<GetSingleTables games="a|b|c" seats="2"/>',
    );
    expect(XPath.getAttributes(first)).toEqual({ games: 'a|b' });
    // The second owner repeats the range 0 to 10, which is kept once. The bound 10 stays twice
    // because it belongs to two ranges.
    expect(merger.getRequest('local')).toEqual({ stake: 'intervals|0|10|10|20' });
  });

  it('logs an invalid range once, and keeps the rows', () => {
    // The replacement keeps the expected error out of the log and counts the calls.
    const error = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
    const merger = new FiltersRequestMerger();
    // Three bounds can't form pairs. Both rows meet the same fault, but only one message is
    // expected, and neither row is hidden.
    merger.setRequest('a', 'pseudo', { stake: 'intervals|0|10|20' });
    expect([{ stake: 1 }, { stake: 50 }].filter(merger.getFilterFunction()!)).toHaveLength(2);
    expect(error).toHaveBeenCalledOnce();
    error.mockRestore();
  });
});
