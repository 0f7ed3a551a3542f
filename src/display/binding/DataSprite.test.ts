// @vitest-environment happy-dom
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { Screening } from '../../core/xml/Screening';
import { ComplexFormat } from '../../format/ComplexFormat';
import { FormatService } from '../../format/FormatService';
import { DataService } from '../../data/DataService';
import { DataWatcher } from '../../data/DataWatcher';
import { ComponentsPool } from './ComponentsPool';
import { DataCondition } from './DataCondition';
import { DataLabel } from './DataLabel';
import { DataLabelMixin } from './DataLabelMixin';
import { DataSource } from './DataSource';
import { DataSprite } from './DataSprite';

/**
 * Component that records what the bindings do to it. The initial title shows whether a source has
 * written to it, and the list of texts shows how often the label was drawn.
 */
class Sprite extends DataLabelMixin(DataSprite) {
  title: unknown = 'none';
  isOpen: unknown;
  texts: string[] = [];

  override getDataLabelFormatStyle(): string {
    return 'table';
  }

  override drawDataLabel(): void {
    this.texts.push(this._dataLabel?.value ?? '-');
  }

  /**
   * Removes the source while its values are still being assigned.
   */
  set closing(_value: unknown) {
    this.dataSource = '';
  }

  set broken(value: unknown) {
    throw new Error(`refused ${String(value)}`);
  }
}

let sprite: Sprite;
let errors: string[];

// The separators "," and "/" show which parameters reach a formatter, and in which order.
beforeAll(() => {
  FormatService.register({ id: 'list', format: (...params: unknown[]) => params.map(String).join(',') });
  FormatService.register({ id: 'format', format: (...params: unknown[]) => params.map(String).join('/') });
});

beforeEach(() => {
  // Comes before the component is created, so any timer started by a label is a fake one.
  vi.useFakeTimers();
  errors = [];
  vi.spyOn(QVLog, 'error').mockImplementation(text => void errors.push(String(text)));
  sprite = new Sprite();
  sprite.setDataRoot('T1');
});

afterEach(() => {
  // The component goes first, so its bindings don't react to the clearing of the data.
  sprite.destructor();
  for (const root of ['T1', 'T2', 'global']) DataService.clearData(root);
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test('a condition shows and hides the object, follows its data root, and does not change other visibility sources', () => {
  DataService.setData('T1.details', { isTournament: true });
  DataService.setData('T2.blinds', 5);
  // T1 has a tournament, so the first half is false. After the change both halves hold, although
  // T1 has no blinds. Below T2 the missing details negate to true and 5 is less than 10, until
  // blinds becomes 10.
  sprite.dataVisible = '!$$details.isTournament[and]$$blinds[<]10';
  expect(sprite.visible).toBe(false);
  DataService.setData('T1.details', { isTournament: false });
  expect(sprite.visible).toBe(true);
  sprite.setDataRoot('T2');
  expect(sprite.visible).toBe(true);
  DataService.setData('T2.blinds', 10);
  expect(sprite.visible).toBe(false);
  sprite.dataVisible = '';
  expect([sprite.visible, sprite.dataVisible]).toEqual([true, '']);
  // Hidden by the component itself. The path $$blinds is 10 and thus true, but the condition can't
  // override the other source of visibility.
  sprite.visible = false;
  sprite.dataVisible = '$$blinds';
  expect(sprite.visible).toBe(false);
});

test('a condition that fails keeps its value, and affects neither the writer of the data nor other watchers', () => {
  DataService.setData('T1.sum', 1);
  sprite.dataVisible = '$$sum[+]1[==]2';
  const other = DataService.watchData('T1.sum');
  const seen = vi.fn();
  other.addEvent('change', seen);
  // With 1 the sum was 2 and the condition true. The text "many" makes the calculation fail: one
  // error is logged, the object stays visible, and the other watcher still gets its event. With 2
  // the sum is 3, so the object is hidden.
  DataService.setData('T1.sum', 'many');
  expect([sprite.visible, seen.mock.calls.length, errors.length]).toEqual([true, 1, 1]);
  DataService.setData('T1.sum', 2);
  expect(sprite.visible).toBe(false);
  DataService.clearWatcher(other);
});

// The labels are read with cash = 5 and name = "Ann". A unit with one parameter shows that
// parameter, and with more the first one names the formatter. The unit "format" is cut to three
// values, then the style "table" follows, which gives "id/5/table". An encoded separator doesn't
// split the unit and is shown as "|".
test.each([
  ['no units', 'no units'],
  ['{plain}, {$$cash}, {$$none}, {!$$none}', 'plain, 5, null, true'],
  ['#{list|$$cash|a-b|!$$cash}!', '#5,a-b,false!'],
  ['{list|{list|$$cash|x}|-{$$cash}-|{$$name}}', '5,x,-5-,Ann'],
  ['{list|}', ''],
  ['{format|id|$$cash|dropped|too}', 'id/5/table'],
  ['a}b{c|{$$cash}', 'a}b{c|5'],
  [`{list|a${Screening.encoded('[sep]')}b|c}`, 'a|b,c'],
])('the label %s reads %s', (label, text) => {
  DataService.setData('T1.cash', 5);
  DataService.setData('T1.name', 'Ann');
  sprite.dataLabel = label;
  // Exactly one entry: creating a label draws it once.
  expect(sprite.texts).toEqual([text]);
});

test('names with template characters are shown unchanged in both types of templates', () => {
  const signs = ['|', '{', '}', '$$cash', '%DU%1000%', '%0', '{list|a}', '$&', 'é', '👩‍👩‍👧', '[sep]', ' '];
  sprite.dataLabel = '<{list|$$name|{$$name}}>';
  for (let seed = 1; seed < 200; seed++) {
    // Writes the number in base 12, one sign for each digit, so a failing name can be repeated.
    // Seed 1 gives 7919 with the digits 11, 11, 6 and 4, lowest first: two spaces, "{list|a}" and
    // "%DU%1000%".
    let rest = seed * 7919;
    let name = '';
    for (; rest; rest = Math.floor(rest / signs.length)) name += signs[rest % signs.length]!;
    DataService.setData('T1.name', name);
    expect(sprite.texts.at(-1)).toBe(`<${name},${name}>`);
    // ComplexFormat gets the name as a screened parameter, while the label above reads it raw from
    // the data tree.
    const screened = Screening.convertRawString(name);
    expect(ComplexFormat.getLabel('<{list|%0|{list|%0}}>', [screened])).toBe(`<${name},${name}>`);
  }
});

test('labels with a refresh period share one timer, which only runs while there are such labels', () => {
  const first = ComponentsPool.get(DataLabel);
  const count = { a: 0, b: 0 };
  FormatService.register({ id: 'countA', format: () => String(++count.a) });
  FormatService.register({ id: 'countB', format: () => String(++count.b) });
  first.label = '%DU%2500%{countA|}';
  sprite.dataLabel = '%DU%1000%{countB|}';
  // The timer ticks each 1000 ms. The counter of the first label goes from 2500 to 1500, 500 and
  // -500, so it is redrawn at the third tick only. The second label is redrawn at each tick, which
  // makes four texts with the initial one.
  vi.advanceTimersByTime(3000);
  expect([first.value, sprite.texts]).toEqual(['2', ['1', '2', '3', '4']]);
  sprite.dataLabel = 'quiet';
  // Stores the last label with a period, which also ends the timer.
  ComponentsPool.store(first);
  expect(vi.getTimerCount()).toBe(0);
  // A period below 1000 is refused with an error, and the marker stays in the text.
  sprite.dataLabel = '%DU%500%soon';
  expect(sprite.texts.at(-1)).toBe('%DU%500%soon');
  expect([errors.length, vi.getTimerCount()]).toEqual([1, 0]);
});

test('a source sets all existing values, and later all changes', () => {
  DataService.setData('T1.name', 'Ann');
  // The title has no data and keeps its default, while the negated path gives true at once. The
  // wrong path is logged first, because all paths are bound before any property is set.
  sprite.dataSource = "{'title': '$$title', 'isOpen': '!$$closed', 'broken': '$$name', 'x': 'nowhere'}";
  expect([sprite.title, sprite.isOpen]).toEqual(['none', true]);
  expect(errors.map(text => text.split('\n')[0])).toEqual([
    `[data] Data scheme must start with '$', "nowhere"`,
    "[data] Error while trying to set 'broken':",
  ]);
  DataService.setData('T1.title', 'Main');
  expect(sprite.title).toBe('Main');
  // The title has had a value by now, so the loss of its data is passed on as undefined.
  DataService.clearData('T1.title');
  expect(sprite.title).toBeUndefined();
  const source = ComponentsPool.get(DataSource);
  const changes: unknown[] = [];
  source.addEvent('change', (_type, _target, names) => changes.push([...names]));
  source.setDataRoot('T1');
  source.source = "{'a': '$$name', 'b': '$$name'}";
  // Both properties share one watcher, so it must survive for "b". The next event names only "b".
  source.removeScheme('a');
  DataService.setData('T1.name', 'Bob');
  expect([changes, source.value.get('b')]).toEqual([[['a', 'b'], ['b']], 'Bob']);
  sprite.title = 'kept';
  // The first property closes the source during the assignment. Storing it empties its values, so
  // the title is skipped.
  sprite.dataSource = "{'closing': '$$name', 'title': '$$name'}";
  expect([sprite.title, sprite.dataSource]).toEqual(['kept', '']);
  source.source = '{';
  expect(errors.at(-1)).toContain('[data] Malformed JSON = {\n');
  ComponentsPool.store(source);
});

test('bound values return to the pool empty, even if they are destroyed', () => {
  const clear = vi.spyOn(DataService, 'clearWatcher');
  sprite.dataVisible = '$$cash';
  sprite.dataLabel = '{$$cash}';
  sprite.destructor();
  // The watchers are cleared by a forEach that passes more than one argument. The first must be
  // the watcher.
  expect(clear.mock.calls.every(([watcher]) => watcher instanceof DataWatcher)).toBe(true);
  const condition = ComponentsPool.get(DataCondition);
  // A condition from the pool has no source and no roots, and its value is true.
  expect([condition.source, condition.value, condition.getDataRoot()]).toEqual(['', true, '']);
  condition.source = '0';
  condition.destructor();
  // Destroying a condition puts it back into the pool, so the same object is handed out again.
  expect(ComponentsPool.get(DataCondition)).toBe(condition);
  expect(condition.value).toBe(true);
  ComponentsPool.store(condition);
});
