// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { AppSettings } from '../../core/settings/AppSettings';
import { DataService } from '../../data/DataService';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { CompositeComponent } from '../component/CompositeComponent';
import { describeComponents, heard, make, part, useScene } from '../testComposite';
import { ConvertService } from './ConvertService';
import { DataMethod } from './DataMethod';
import { asPlainData } from './vocabulary';

/**
 * Arguments of all calls of double, in order. Tests use it to see whether a binding is still
 * active.
 */
const calls: unknown[] = [];

class Counting extends CompositeComponent {
  double(value = 0): number {
    calls.push(value);
    return value * 2;
  }
}

/**
 * All descriptions use Counting, so bindings and modifiers can call double.
 */
const described = (id: string, body: string) =>
  `<c id="${id}" class="Counting">${body}<layout empty="true"/></c>`;

// The descriptions build on each other: pair contains branch and leaf, and branch contains another
// leaf. Only params with property="true" can be read and set on the component itself, which is why
// fixed can't follow a change.
describeComponents(
  [
    described('leaf', '<params><value type="string" property="true" optional="true"/></params>'),
    described('fixed', '<params><value type="string"/></params>'),
    described(
      'branch',
      '<params><value type="string" property="true"/></params><build><leaf name="leaf" value="$value"/></build>',
    ),
    described(
      'pair',
      '<params><value type="string"/></params><build><branch name="a" value="$value"/><leaf name="b" value="{{value}}"/></build>',
    ),
    described('unheard', '<params><value type="string"/></params><build><fixed value="$value"/></build>'),
    described(
      'relay',
      `<params><nick type="string"/><secret type="string" default="hidden"/><record type="object"/><rows type="array"/></params>
      <build>
        <leaf name="reference" value="$nick"/><leaf name="variable" value="{{nick}}"/><leaf name="raw" value="{{{nick}}}"/>
        <leaf name="written" write...="$record"/><leaf name="mixed" value="/{{nick}}"/><leaf name="bound" value="#s->$test.word"/>
        <Collection name="rows" source="$rows"><leaf value="#value"/></Collection>
      </build>`,
    ),
    described(
      'typed',
      `<data><count type="number" value="5"/><numbers type="array.number" value="1,2,x"/><rows type="list"><r a="1"/><r a="2"/></rows></data>
      <params>
        <count type="number"/><numbers type="array.number"/><rows type="list"/><names type="array" default="a|b"/>
        <copy type="number" default="{{count}}"/><flag type="boolean" optional="true"/><record type="object" optional="true"/>
        <twice type="number" property="true" default="2"><modify method="double({{it}})"/></twice>
      </params>`,
    ),
    described(
      'bound',
      `<data>
        <path type="source" value="$$a"/><denied type="source" value="!$$a"/><large type="condition" value="$$a[more]2"/>
        <text type="label" value="a is {$$a}"/><call type="method" value="double($$a)"/><setting type="setting" value="volume"/>
      </data>
      <params>
        <path type="number"/><denied type="boolean"/><large type="boolean"/><text type="string"/><call type="number"/>
        <setting type="number" default="1"/><needed type="string"/>
      </params>`,
    ),
  ].join(''),
  { Counting },
);

let errors: string[];
// The data is set again for each test, because some tests change it. The calls are emptied last,
// so that each test starts without any.
beforeEach(() => {
  ({ errors } = useScene());
  DataService.setData('test.a', 1);
  DataService.setData('test.word', 'bound');
  calls.length = 0;
});

describe('a change of a param', () => {
  it('is passed on to all nested components first, and then reported by the owner and the nested components', () => {
    const pair = make('pair', { value: 'old' });
    const [a, b] = [part(pair, 'a'), part(pair, 'b')];
    const leaf = part(a, 'leaf');
    const trace: string[] = [];
    // Each listener records the values of all three nested components at the moment of its event,
    // not only its own.
    for (const [name, component] of Object.entries({ pair, a, leaf, b })) {
      component.params.addEvent('change', (_type: string, _target: unknown, keys: Set<string>) =>
        trace.push(`${name} ${[...keys].join()}: ${a.value} ${leaf.value} ${b.value}`),
      );
    }
    pair.params.value = 'new';
    // Every line shows "new" three times, so no listener can see a half updated tree. The inner
    // leaf reports before its owner a.
    expect(trace).toEqual(['pair', 'leaf', 'a', 'b'].map(name => `${name} value: new new new`));
  });

  it('is not reported while the params are locked, and changes by a listener are reported separately', () => {
    const { params } = make('typed');
    const changes = heard(params, 'change');
    // Two changes under one lock give a single event with both names, and only after unlock.
    params.lock();
    params.count = 6;
    params.flag = true;
    expect(changes).toEqual([]);
    params.unlock();
    // The listener also runs for its own change of copy. It then sets 9 again, which is equal, so
    // the events end there.
    params.addEvent('change', () => (params.copy = 9));
    params.count = 7;
    expect(changes.map(keys => [...keys].join())).toEqual(['count,flag', 'count', 'copy']);
  });

  it('is not reported for an equal value, but is reported if the content of a list changes', () => {
    const { params } = make('typed', { record: { a: 1 } });
    const changes = heard(params, 'change');
    // The text "5" is converted to the type of the param before it is compared, so it equals the
    // current 5.
    params.count = '5';
    // Objects are compared by content, and 1 and "1" count as equal.
    params.record = { a: '1' };
    const old = params.rows;
    // Of the three steps with lists, the first two are reported: the added item and the new list.
    // The last one changes the old list, which the params no longer follow.
    old.addItem({});
    params.rows = new ArrayCollection();
    old.addItem({});
    expect(changes.map(keys => [...keys].join())).toEqual(['rows', 'rows']);
  });

  it('is still reported after an error in a listener', () => {
    const { params } = make('typed');
    // Only the first call throws. If the failed report left the params locked, the second change
    // would not reach the listener.
    const listener = vi.fn().mockImplementationOnce(() => {
      throw new Error('once');
    });
    params.addEvent('change', listener);
    expect(() => (params.count = 1)).toThrow('once');
    params.count = 2;
    expect(listener).toHaveBeenCalledTimes(2);
  });

  it('is logged if the nested param is not a property', () => {
    // Creating the component with "a" logs nothing. The single error comes from the change to "b".
    make('unheard', { value: 'a' }).params.value = 'b';
    expect(errors).toEqual([expect.stringContaining('Missed assign prototype')]);
  });
});

describe('a text from outside', () => {
  // Each text looks like something the descriptions understand: a method call, a data path, a
  // setting, a reference, a variable or markup. "$secret" names a real param, so evaluating it
  // would show "hidden".
  it.each(['#m->destructor()', '#s->x', '#st->volume', '$secret', '{{secret}}', `a/b"><c d='&`])(
    '%s stays a text, at creation and after a change',
    nick => {
      // The field of record and the row contain the text from the start, while nick receives it as
      // a change in the next line.
      const relay = make('relay', { nick: 'x', record: { value: nick }, rows: [{ value: nick }] });
      relay.params.nick = nick;
      // The second component gets the same text at creation, marked as plain, so both ways are
      // compared with the same expectations.
      const plain = ObjectBuilder.createComponent('relay', asPlainData({ ...relay.params.ownerData, nick }));
      for (const owner of [relay, plain]) {
        // These elements receive the text by reference, by variable, from a field of an object and
        // from an item of a collection.
        const names = ['reference', 'variable', 'raw', 'written', 'rows+0'];
        expect(names.map(name => part(owner, name).value)).toEqual(names.map(() => nick));
        expect(part(owner, 'mixed').value).toBe(`/${nick}`);
        // This binding is written in the description itself, so it must still be evaluated.
        expect(part(owner, 'bound').value).toBe('bound');
      }
      expect(errors).toEqual([]);
    },
  );
});

describe('creation', () => {
  it('reads data entries, default values and modifiers with their types', () => {
    // The count passed here is 0, but the entry in the data block of the description wins with 5.
    // The default of copy is computed from that 5.
    const { params, twice } = make('typed', { count: 0 });
    const { count, numbers, names, copy, flag, record } = params;
    // An invalid number in a list becomes NaN and keeps its place. Without a value, an optional
    // boolean is false and an optional object undefined. The default 2 of twice goes through the
    // modifier double and gives 4.
    expect({ count, numbers, names, copy, flag, record, twice }).toEqual({
      count: 5,
      numbers: [1, 2, NaN],
      names: ['a', 'b'],
      copy: 5,
      flag: false,
      record: undefined,
      twice: 4,
    });
    // Attributes of list entries have no declared type, so they stay texts.
    expect(params.rows.toArray()).toEqual([{ a: '1' }, { a: '2' }]);
  });

  it.each([
    ['fixed', {}, "Missed data for param='value'"],
    ['typed', { record: 'text' }, "Param='record' type 'object' conflict"],
    ['fixed', { value: '#s->nowhere' }, "Data scheme must start with '$'"],
  ])('of %s with %j fails', (id, data, message) => {
    // The error is logged and not thrown. The component exists, but has no params.
    expect(make(id, data).params).toBeUndefined();
    expect(errors.join()).toContain(message);
  });

  it('leaves no bindings after an error', () => {
    // The required param needed is missing and comes last in the description, after the params
    // with bindings.
    make('bound', { dataRoot: 'test' });
    // Removes calls made during creation. After that, a binding left behind would record the 8.
    calls.length = 0;
    DataService.setData('test.a', 8);
    expect(calls).toEqual([]);
  });

  it('can be repeated with new data, which updates all elements and reports the change once', () => {
    const pair = make('pair', { value: 'old' });
    const changes = heard(pair.params, 'change');
    // The new value has to reach the nested leaf, and the change must arrive as one event.
    pair.params.overrideParams({ value: 'new' }, new Map());
    expect([part(pair, 'b').value, changes]).toEqual(['new', [new Set(['value'])]]);
  });
});

it('bound params follow the data tree, its root and the settings until the component is destroyed', () => {
  const component = make('bound', { dataRoot: 'test', needed: 'x' });
  const values = () =>
    ['path', 'denied', 'large', 'text', 'call', 'setting'].map(name => component.params[name]);
  // With the value 1, the negated source is false, the condition for more than 2 is false and
  // double gives 2. The setting falls back to its default 1.
  expect(values()).toEqual([1, false, false, 'a is 1', 2, 1]);
  DataService.setData('test.a', 3);
  // Only the next read of a setting returns "0.5". The refresh event triggers that read, and the
  // type of the param turns the text into a number.
  vi.spyOn(AppSettings, 'string').mockReturnValueOnce('0.5');
  AppSettings.status.callEvent('refresh', ['volume']);
  expect(values()).toEqual([3, false, true, 'a is 3', 6, 0.5]);
  DataService.setData('other.a', 0);
  // "$$a" now refers to other.a, so everything that uses it is computed again with 0. The setting
  // doesn't depend on the root and keeps 0.5.
  component.setDataRoot('other');
  expect(values()).toEqual([0, true, false, 'a is 0', 0, 0.5]);
  // Must be read before the component is destroyed. It is used below to check that the component's
  // own data is gone too.
  const root = component.getDataRoot('~');
  component.destructor();
  calls.length = 0;
  DataService.setData('other.a', 4);
  expect([calls, DataService.getData(root), errors]).toEqual([[], undefined, []]);
});

// The rows cover a variable next to a number, an empty list of arguments with a truthy and a falsy
// value, and constants next to a data path. With the root "test", "$$a" reads test.a and gives 1.
// An unknown converter gives an empty text.
it.each([
  ['@all({{it}}, 2)', 'v', ['v', 2]],
  ['@all()', 'v', ['v']],
  ['@all()', 0, []],
  ["@all('a b',true,a1,$$a)", 0, ['a b', true, NaN, 1]],
  ['@nobody()', 0, ''],
])('the call %s with %j returns %j', (source, value, result) => {
  // This converter returns its arguments as a list, so the results show exactly what was passed
  // and with which types.
  ConvertService.register({ id: 'all', format: (...values: unknown[]) => values });
  expect(DataMethod.calculate(source, {}, { $: 'test' }, value)).toEqual(result);
});
