/*
 * Tests label expansion from the template to the finished text, together with the formatter
 * registry, modifiers and shortcuts. The tests share one session with a small locale table, a few
 * helper formatters and a silenced error log. That log is also evidence: some tests require it to
 * stay empty, others check its messages.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { QVLog } from '../core/log/QVLog';
import { Screening } from '../core/xml/Screening';
import { DataLabel } from '../display/binding/DataLabel';
import { ComplexFormat } from './ComplexFormat';
import { FormatsCore } from './FormatsCore';
import { FormatService } from './FormatService';
import { FormatUnitHotkey } from './FormatUnitHotkey';
import { openSession } from './testSession';

const errors = vi.spyOn(QVLog, 'error').mockImplementation(() => {});

beforeAll(() => {
  openSession({
    STR_CHIPS: 'chips',
    STR_SEATS: '%s seats',
    STR_SEATS_1: 'one seat',
    STR_AGAIN: 'and {locale|STR_AGAIN} {locale|STR_AGAIN}',
    STR_OUTER: 'Lost: {locale|STR_CHIPS}',
  });
  FormatService.register({ id: 'seen', format: (...params: unknown[]) => JSON.stringify(params) });
  FormatService.register({
    id: 'format',
    // Shows a missing parameter as nothing between two "~", so the label cases reveal the position
    // in which the text format arrives.
    format: (...params: unknown[]) => params.map(param => param ?? '').join('~'),
  });
  FormatService.register({
    id: 'fails',
    format: () => {
      throw new Error('broken');
    },
  });
});

// Clears only the recorded calls and keeps the silent implementation. Otherwise errors of one test
// would break the call checks of the next.
afterEach(() => errors.mockClear());

test.each(FormatsCore.tests)('$format is "$result"', ({ format, result }) => {
  expect(FormatService.format(...(format as [string]))).toBe(result);
  expect(errors).not.toHaveBeenCalled();
});

// Several cases depend on filling the highest marker first. With "a" and "%0", "%1" becomes "%0"
// and then "a". With only two parameters, "%12" is read as "%1" followed by 2, which gives "b2".
// For the seats, a count of 1 finds STR_SEATS_1, while 2 has no key of its own and falls back to
// STR_SEATS.
test.each([
  ['{sum|%0|1} {locale|STR_CHIPS}', [5], '6 chips'],
  ['{locale|{numString|STR_SEATS|%0}|%0}', [1], 'one seat'],
  ['{locale|{numString|STR_SEATS|%0}|%0}', [2], '2 seats'],
  ['%0 %1', ['a'], 'a %1'],
  ['%0 %1 %2', [null, undefined, '$1'], 'null undefined $1'],
  ['%1', ['a', '%0'], 'a'],
  ['%10, %1', 'abcdefghijk'.split(''), 'k, b'],
  ['%12', ['a', 'b'], 'b2'],
  ['%0', ['{locale|STR_CHIPS}'], 'chips'],
  ['{join|-|%0}', ['a|b'], 'a-b'],
  ['{locale|STR_OUTER}', undefined, 'Lost: chips'],
  ['a } b { c', undefined, 'a } b { c'],
  ['{ {locale|STR_CHIPS}', undefined, '{ chips'],
  ['{round|2.5|x}', undefined, '3'],
  ['{format|%0}', ['x'], 'x~~dialogFormats'],
  ['{join|,|{format|a|b|c|d}}', undefined, 'a~b~dialogFormats~d'],
  [`{join|,|${Screening.convertRawString('{a|$b}&lt;')}}`, undefined, '{a|$b}&lt;'],
])('the label %s with %j', (template, params, text) => {
  expect(ComplexFormat.getLabel(template, params, 'dialogFormats')).toBe(text);
});

// The text contains itself twice, so the units double with each pass. Counted from one unit, 13
// passes make 8191 and 14 make 16383, which exceeds MAX_UNITS well before MAX_PASSES.
test('a text that contains itself is limited and logged, and the client continues', () => {
  expect(ComplexFormat.getLabel('{locale|STR_AGAIN}')).toMatch(/^and and/);
  expect(errors.mock.calls[0]![0]).toContain('{locale|STR_AGAIN}');
});

test('a unit that fails is empty, and the rest of the text stays', () => {
  // The empty braces count as a unit with an empty id, so they are logged as well.
  expect(ComplexFormat.getLabel('a{fails|1}{nothing}{}b')).toBe('ab');
  expect(errors.mock.calls.map(call => call[0])).toEqual([
    '[format] Critical formatting error fails(1) Error: broken',
    "[format] Trying to access a non-existent format type 'nothing' ..",
    "[format] Trying to access a non-existent format type '' ..",
  ]);
});

test('reads modifiers', () => {
  const modifiers = ['round=2', 'pocket', '', 'bogus=1', 'round=3', 'a=b=c'];
  const parsed = FormatService.parseModifiers(modifiers, ['round', 'pocket', 'a']);
  // The later "round" replaces the earlier one and stays a text, because no parser is given.
  // Anything after a second "=" is dropped.
  expect(Object.fromEntries(parsed)).toEqual({ round: '3', pocket: true, a: 'b' });
  expect(errors.mock.calls).toEqual([["[format] Modifier 'bogus' doesn't exist.", FormatService]]);
});

test('a shortcut shows its first key, inside the template if there is one', () => {
  FormatUnitHotkey.hotkeys.fill({
    getHotKey: action => (action === 'fold' ? ['F', 'G'] : undefined),
    prettyPrintKey: key => `Ctrl + ${key}`,
  });
  const labels = ['{hotkey|fold| (%key%)}', '{hotkey|fold}', '{hotkey|raise| (%key%)}'];
  expect(labels.map(label => ComplexFormat.getLabel(label))).toEqual([' (Ctrl + F)', 'Ctrl + F', '']);
  // The slot is static, so the names would otherwise remain for the tests that follow.
  FormatUnitHotkey.hotkeys.fill(undefined);
});

// In the last case each join result is the separator of the next join. Ten items give lengths of
// 28, 262 and 2368. The fourth join then cuts its separator to 10,000 / 10 = 1000 characters, so
// the length stays at 10 + 9 * 1000 = 9010.
test.each([
  ['nested braces', `${'{upperFirst|'.repeat(4000)}x${'}'.repeat(4000)}`],
  ['unclosed braces', '{a|'.repeat(20_000)],
  ['joins of joins', `${'{join|'.repeat(7)}--${'|1|2|3|4|5|6|7|8|9|0}'.repeat(7)}`],
])('%s are limited in length and time', (_name, template) => {
  const label = new DataLabel();
  const start = performance.now();
  label.label = template;
  for (const text of [label.value, ComplexFormat.getLabel(template)]) {
    expect(text.length).toBeGreaterThan(0);
    // The margin lies above the 10,000 characters that the separators of one join may add.
    expect(text.length).toBeLessThan(template.length + 11_000);
  }
  expect(performance.now() - start).toBeLessThan(2000);
  expect(errors).toHaveBeenCalled();
});
