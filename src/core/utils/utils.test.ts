/*
 * Runs the helpers for texts, records, numbers and lists on small inputs and compares what they
 * return with literal results. Each row of an it.each table is a test of its own, with the
 * expected result in the last column. The id counter in StringUtils and the log in QVLog outlive a
 * single test, so counted ids are matched by a pattern and the log is cleared before it is used.
 * The hook after each test puts back the real clock and the console.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { QVLog } from '../log/QVLog';
import { ArrayUnique } from './ArrayUnique';
import { MathQV } from './MathQV';
import { ObjectUtils } from './ObjectUtils';
import { StringUtils } from './StringUtils';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('StringUtils', () => {
  // Only numbers have an order, so '10' > '9a' is false: '9a' makes it a comparison of texts.
  // 'null' and undefined are written as an empty text. An empty text is no number, so '' and 0
  // compare as '' and '0'. An unknown operator gives false.
  it.each([
    ['10', 'more', '9', true],
    ['10', '>', '9a', false],
    ['2', '<=', 2, true],
    ['null', '==', '', true],
    [undefined, '!=', 'a', true],
    ['', '==', 0, false],
    [1, '~', 1, false],
  ])('compares %j %s %j', (a, operator, b, result) => {
    expect(StringUtils.compare(a, operator, b)).toBe(result);
  });

  it('removes comments and line breaks from texts of XML files', () => {
    expect(StringUtils.cutHtmlComments('a<!-- x -->b<!-- y\n-->')).toBe('ab<!-- y\n-->');
    // The only '-->' of this line stands before 200,000 unclosed comments. The outer pattern ends
    // there, so the inner one sees three characters; searching from each '<!--' to the end of the
    // line would take quadratic time.
    const open = 'a<!--'.repeat(200_000);
    expect(StringUtils.cutHtmlComments(`-->${open}\nb<!---->`)).toBe(`-->${open}\nb`);
    expect(StringUtils.replaceHtmlBrTag('a<br>b<br/>')).toBe('a\nb<br/>');
  });

  it('builds ids from the requested parts, without changing the parameters', () => {
    vi.useFakeTimers({ now: 1000 });
    // Frozen, so that a write to the parameters would throw. Without an index the shared counter
    // gives the number, so two ids differ even while the clock stands at 1000, which is 3e8 in
    // hexadecimal.
    const parameters = Object.freeze({ prefix: 'table', indexDigits: 4, dateMark: true });
    const [first, second] = [1, 2].map(() => StringUtils.generateStringId(parameters));
    expect(first).toMatch(/^table-I\d{4}-D3e8$/);
    expect(second).not.toBe(first);
    expect(StringUtils.generateStringId({ indexDigits: 4, index: 12345 })).toBe('I2345');
    const bare = {
      indexDigits: 4,
      index: 7,
      removePartPrefixes: true,
      removeDelimiter: true,
      randomDigits: 3,
    };
    expect(StringUtils.generateStringId(bare)).toMatch(/^0007[0-9a-f]{3}$/);
  });

  it('writes records for the log', () => {
    expect(StringUtils.objectToPrettyString({ b: 1, a: 'x', c: { d: 2 } })).toBe(
      '{\n  a: "x",\n  b: 1,\n  c: { d: 2 }\n}',
    );
    expect(StringUtils.objectToInfoBlock({ zero: 0 }, '', 'head')).toBe('head: ');
    expect(StringUtils.objectToInfoBlock({ a: 1, token: 2, list: [3] }, ' ', 'head', ['tok'])).toBe(
      'head: \n a=1\n list=[3]',
    );
    // The head has 6 + 70 + 3 = 79 characters before padding, so a single '=' fills it to 80.
    expect(StringUtils.blockComments('t'.repeat(70), 'body')).toBe(
      `\n=== [ ${'t'.repeat(70)} ] =\nbody\n${'='.repeat(80)}\n`,
    );
    expect(StringUtils.simplifyLargeXML(`<list>${'<a/>'.repeat(7)}</list>`, ['x', 'list'])).toBe(
      `<list>${'<a/>'.repeat(5)}\n\t...\n</list>`,
    );
  });

  it('finds overlapping occurrences', () => {
    expect([1, 2, 3].map(count => StringUtils.indexOfCount('aaa', 'aa', count))).toEqual([0, 1, -1]);
  });
});

describe('ObjectUtils', () => {
  const inner = { x: 1 };
  const day = new Date(5);
  // Two records with the same inner are equal, but a new { x: 1 } is another instance. With deep,
  // '5' and 5 differ, while 0 and '' still match, as do null and undefined.
  it.each([
    ['5', 5, false, true],
    ['5', 5, true, false],
    [0, '', true, true],
    [{ a: 1 }, { a: 1 }, false, true],
    [{ a: inner }, { a: inner }, false, true],
    [{ a: inner }, { a: { x: 1 } }, false, false],
    [{ a: 1 }, { a: 1, b: 2 }, false, false],
    [[1, 2], [1, 2], false, true],
    [[1, 2], [2, 1], false, false],
    [day, new Date(5), false, true],
    [day, new Date(6), false, false],
    [null, undefined, true, true],
    [NaN, NaN, false, false],
    [{}, 5, true, false],
    [5, true, true, false],
    [{}, [], true, false],
    [day, {}, true, false],
  ])('isEqual %j %j (deep %s)', (a, b, deep, result) => {
    expect(ObjectUtils.isEqual(a, b, deep)).toBe(result);
  });

  it('copies deeply: keeps cycles, separates shared records, keeps exact dates in trueDeepCloneObject', () => {
    // The same inner under two keys must become two copies, while the cycle through self must lead
    // back to the copy itself.
    const source: Record<string, any> = { one: inner, two: inner, at: new Date(1234), list: [inner] };
    source.self = source;
    const copy = ObjectUtils.deepCloneObject(source);
    expect(copy.self).toBe(copy);
    expect(copy.one).toEqual(inner);
    expect(copy.one).not.toBe(copy.two);
    expect(copy.at.getTime()).toBe(1000);
    const exact = ObjectUtils.trueDeepCloneObject({ at: source.at, list: source.list });
    expect(exact.at.getTime()).toBe(1234);
    expect(exact.list[0]).not.toBe(inner);
  });

  it('sets only declared properties, with converted texts', () => {
    class Target {
      own: unknown = 1;
      got: unknown;
      set accessor(value: unknown) {
        this.got = value;
      }
    }
    const target = new Target();
    ObjectUtils.applyPropertyToObject(target, 'own', '007');
    ObjectUtils.applyPropertyToObject(target, 'accessor', 'true');
    ObjectUtils.applyPropertyToObject(target, 'other', 'x');
    ObjectUtils.applyPropertyToObject(target, '__proto__', {});
    // toEqual ignores the class, so the instance check after it shows that '__proto__' has not
    // replaced the prototype.
    expect(target).toEqual(Object.assign(new Target(), { own: 7, got: true }));
    expect(target).toBeInstanceOf(Target);
  });

  it('merges without changing the source', () => {
    const source = { a: 1, b: { c: 2 } };
    const over = { a: 3, d: inner, e: 5 };
    expect(ObjectUtils.mergeObjects(source, over, true, ['e'])).toEqual({ a: 3, b: { c: 2 }, d: inner });
    expect(source).toEqual({ a: 1, b: { c: 2 } });
    expect(ObjectUtils.mergeObjects(source, over, false)).toBe(source);
    expect(ObjectUtils.mergeObjects(null, undefined)).toBeUndefined();
  });

  it.each([
    ['red', 0xff0000],
    ['#0f8', 0x00ff88],
    ['rgb(1, 2, 3)', 0x010203],
    ['0x10', 16],
    ['nonsense', 0],
    ['rgba(1, 2, 3, 0.5)', NaN],
  ])('reads the colour %s', (text, color) => {
    expect(ObjectUtils.color(text)).toBe(color);
  });

  it('sorts missing values last', () => {
    expect([null, 'b', 'A', 'a'].toSorted((a, b) => ObjectUtils.stringCompare(a, b, true))).toEqual([
      'A',
      'a',
      'b',
      null,
    ]);
    expect([NaN, 2, 1].toSorted(ObjectUtils.numericCompare)).toEqual([1, 2, NaN]);
    expect(ObjectUtils.dateCompare(new Date(NaN), day)).toBe(1);
  });

  it('writes debug texts', () => {
    expect(ObjectUtils.toStringer('A', { b: 1, c: { d: 2 }, e: '' }, true)).toBe('[A: b="1" c: [ d="2"]]');
  });
});

it('MathQV rounds as the layout and the amounts need it', () => {
  // 0.29 * 100 is slightly below 29, so a plain floor would give 0.28. 1.005 * 100 is slightly
  // below 100.5 and rounds down. Math.round takes halves upwards, so -2.5 gives -2.
  expect([MathQV.floor(0.29, 2), MathQV.round(1.005, 2), MathQV.round(-2.5)]).toEqual([0.29, 1, -2]);
  expect([MathQV.truncate(-1.25, 1), MathQV.positiveMod(-1, 5), MathQV.sign(0)]).toEqual([-1.2, 4, 1]);
  expect([MathQV.arrayFromTo(0, 5, 2, true), MathQV.arrayFromTo(5, 0)]).toEqual([[4, 2, 0], []]);
  expect(ObjectUtils.NOD(12, -18)).toBe(6);
});

it('ArrayUnique refuses an element that it already has', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  QVLog.clearLogs();
  const list = new ArrayUnique<unknown>();
  // Identity decides: the separate record { a: 1 } is kept, while the second item and the second 2
  // are refused.
  const item = { a: 1 };
  list.push(item, { a: 1 }, item, 2, 2);
  expect([...list]).toEqual([item, { a: 1 }, 2]);
  expect(QVLog.getLog('com')).toContain('Trying to store twice {"a":1}');
});
