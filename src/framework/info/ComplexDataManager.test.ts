// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Interfaces } from '../../core/events/Interfaces';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import { XPath } from '../../core/xml/XPath';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { useTestStage } from '../components/testStage';
import { TreeLayout } from '../layout/TreeLayout';
import { ComplexDataManager } from './ComplexDataManager';

class Text extends InteractiveContainer {
  labelFormat = '';
  labelParams: readonly unknown[] | null = null;
  enabled = false;
  /**
   * Counts the requests to build the text again; the timer test reads it.
   */
  rebuilt = 0;

  invalidateComplexLabel(): void {
    this.rebuilt++;
  }
}
Interfaces.mark(Text, 'IComplexLabel', 'IEnableElement');

class Progress extends InteractiveContainer {
  /**
   * Starts at a value that no test expects, so a later 0 must have been set by the manager.
   */
  value = -1;
}
Interfaces.mark(Progress, 'IProgress');

class Selector extends InteractiveContainer {
  dataProvider = null;
  selectedIndex = -1;
  selectedItem = null;
}
Interfaces.mark(Selector, 'IDataSelector');

let stage: ReturnType<typeof useTestStage>;
let warnings: string[];

beforeEach(() => {
  // Fake timers must be in place before a manager is created, or its refresh would run on the real
  // clock.
  vi.useFakeTimers();
  // A new stage for each test. Its pass() stands for one frame, in which waiting changes are
  // applied.
  stage = useTestStage();
  warnings = [];
  vi.spyOn(QVLog, 'warn').mockImplementation(text => void warnings.push(String(text)));
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function manage(config: string, elements: Record<string, unknown>, layout?: TreeLayout) {
  // Adds the root element, so that tests can give several sections side by side.
  const node = XPath.XMLStringToJSON(`<config>${config}</config>`, true);
  return new ComplexDataManager(new Map(Object.entries(elements)), node, layout);
}

/** Returns true if an item with this rule is visible for this data. */
function isShown(rule: string, data: object): boolean {
  const item = new Text();
  const manager = manage(`<items><item name="a" ${rule}/></items>`, { a: item });
  // An item with a rule is hidden from the start, before there is any data.
  expect(item.visible).toBe(false);
  for (const [key, value] of Object.entries(data)) manager.setSource(key, value);
  // Called directly instead of through a stage pass, so the result is there at once.
  manager.redraw();
  manager.destructor();
  return item.visible;
}

// In hideIfZero each part must hold: "a|!b" needs a value in a and none in b, so 5 and 0 show the
// item, but 5 and 2 hide it. "0.00", an empty list and a path that leads nowhere count as zero,
// while the text "Pot" doesn't. In hideIf, a count of 4 is greater than 3 and hides the item;
// "many" is no number and doesn't. If both rules are given, hideIfZero decides: 5 isn't zero, so
// the item shows although hideIf matches. The prefix [!] reverses a permission.
test.each([
  ['hideIfZero="a|!b"', { a: 5, b: 0 }, true],
  ['hideIfZero="a|!b"', { a: 5, b: 2 }, false],
  ['hideIfZero="a|!b"', { a: 0, b: 0 }, false],
  ['hideIfZero="a"', { a: '0.00' }, false],
  ['hideIfZero="a"', { a: 'Pot' }, true],
  ['hideIfZero="a"', { a: [] }, false],
  ['hideIfZero="a"', { a: new ArrayCollection() }, false],
  ['hideIfZero="a.b.c"', { a: {} }, false],
  ['hideIf="a.count|&gt;|3"', { a: { count: 4 } }, false],
  ['hideIf="a.count|m|3"', { a: { count: 3 } }, true],
  ['hideIf="a.count|&gt;|3"', { a: { count: 'many' } }, true],
  ['hideIf="a|==|"', {}, false],
  ['hideIfZero="a" hideIf="a|==|5"', { a: 5 }, true],
  ['permissions="[!]CLIENT_NONE"', {}, true],
  ['permissions="CLIENT_NONE"', {}, false],
])('an item with %s and %o is visible: %s', (rule, data, expected) => {
  expect(isShown(rule, data)).toBe(expected);
});

test('elements get data in the form that they support, once per pass and only if a rule uses it', () => {
  const label = new Text();
  const linked = new Text();
  const progress = new Progress();
  const selector = new Selector();
  const rows = new ArrayCollection();
  const manager = manage(
    `<formats><blinds value="%0/%1"/></formats>
    <items>
      <item name="label" params="table.low|message.Table/@id|message.@open" complexLabelFormat="%0 at %1"/>
      <item name="linked" params="table.low|permissions.CLIENT_NONE" formatLink="blinds"/>
      <item name="progress" params="table.level"/>
      <item name="selector" params="rows"/>
    </items>`,
    { label, linked, progress, selector },
  );
  // Formats are set on creation, before any data. The linked label gets its format from the entry
  // "blinds", and there is one parameter for each path.
  expect([label.labelFormat, linked.labelFormat, label.labelParams]).toEqual([
    '%0 at %1',
    '%0/%1',
    ['', '', ''],
  ]);
  const redraw = vi.spyOn(manager, 'redraw');
  // No rule reads this key, so the pass must not cause a redraw.
  manager.setSource('unread', 1);
  stage.pass();
  expect(redraw).not.toHaveBeenCalled();
  // Three sources change before one pass, and the manager redraws once for all of them.
  manager.setSource('table', { low: 0.5, level: '7' });
  manager.setSource('rows', rows);
  manager.setSource('message', XPath.XMLStringToJSON('<Message open="true"><Table id="17"/></Message>'));
  stage.pass();
  expect(redraw).toHaveBeenCalledTimes(1);
  // The number stays a number, the id from the XML stays a text, and the attribute "true" becomes
  // a boolean.
  expect(label.labelParams).toEqual([0.5, '17', true]);
  expect(linked.labelParams).toEqual([0.5, false]);
  // The progress bar gets the text "7" as a number. The selector gets the collection itself.
  expect([progress.value, selector.dataProvider]).toEqual([7, rows]);

  // While inactive, the manager keeps its elements as they are: the cleared data doesn't show in
  // the next pass, and the value is still 7.
  manager.isActive = false;
  manager.clear();
  stage.pass();
  expect(progress.value).toBe(7);
  // After activation the waiting change is applied in the next pass: 0 for the progress, null for
  // the selector and undefined for each label parameter.
  manager.isActive = true;
  stage.pass();
  expect([progress.value, selector.dataProvider, label.labelParams]).toEqual([
    0,
    null,
    [undefined, undefined, undefined],
  ]);
});

test('an element is enabled if each entry has an alternative that is true', () => {
  const element = new Text();
  const manager = manage('<items><item name="a" enabledIf="x.a[or]x.b|y"/></items>', { a: element });
  // Both sources are set before the pass, so the result depends on the pair and not on a state in
  // between.
  const enabled = (x: object, y: unknown) => {
    manager.setSource('x', x);
    manager.setSource('y', y);
    stage.pass();
    return element.enabled;
  };
  // "|" separates entries that must all hold, and "[or]" separates alternatives. First, b is the
  // text "true" and y is true, so the element is enabled. Second, y is null. Third, the number 1
  // doesn't count as true, and there is no b.
  expect([
    enabled({ a: false, b: 'true' }, true),
    enabled({ a: true }, null),
    enabled({ a: 1 }, true),
  ]).toEqual([true, false, false]);
});

test('groups show their items and their layout while their value is selected', () => {
  const [ring, tourney, both, hidden] = [new Text(), new Text(), new Text(), new Text()];
  // The rows start differently, one of them enabled, so the test can see that the manager switches
  // both.
  const layout = new TreeLayout(
    XPath.XMLStringToJSON('<l><n id="ringRow" enabled="true"/><n id="tourneyRow"/></l>', true),
    {},
  );
  const manager = manage(
    `<items><item name="hidden" hideIfZero="table.zero"/></items>
    <rules>
      <groups param="table.kind"><old values="all" items="ring" layout="ringRow"/></groups>
      <groups param="table.kind">
        <ring values="ring|2" items="ring|both|hidden" layout="ringRow"/>
        <tourney values="tourney|true" items="tourney|both" layout="tourneyRow"/>
      </groups>
    </rules>`,
    { ring, tourney, both, hidden },
    layout,
  );
  const shown = (kind: unknown) => {
    manager.setSource('table', { kind });
    stage.pass();
    // Lists the enabled rows after the four visibility digits, so one text describes the whole
    // state.
    const nodes = ['ringRow', 'tourneyRow'].filter(id => layout.getLayoutNode(id)!.enabled);
    return [...[ring, tourney, both, hidden].map(({ visible }) => (visible ? 1 : 0)), ...nodes].join(' ');
  };
  // "hidden" stays 0 for "ring" although the group lists it, because its own hideIfZero rule finds
  // no value. The boolean true matches the text "true" among the values, but the number 2 doesn't
  // match "2", so nothing is shown. The first groups entry has the same param and lists "ring"
  // only for "all"; the later entry decides.
  expect(['ring', true, 2].map(shown)).toEqual(['1 0 1 0 ringRow', '0 1 1 0 tourneyRow', '0 0 0 0']);
});

test('labels with a refresh time are rebuilt every second, and missing elements are logged', () => {
  const holder = new InteractiveContainer();
  const clock = new Text();
  clock.name = 'clock';
  holder.addChild(clock);
  const manager = manage(
    '<items><item name="panel.box.@clock" refreshTime="500"/><item name="gone" refreshTime="5000"/></items>',
    { panel: { box: holder } },
  );
  // splice(0) also empties the list, so the next comparison sees only new messages. The 500
  // milliseconds are below the minimum and cause the first one.
  expect(warnings.splice(0)).toEqual([
    'The minimum data update time is 1000 milliseconds!',
    "Missing item 'gone'",
  ]);
  vi.advanceTimersByTime(2000);
  // Two seconds give two rebuilds of the clock. The missing item is looked up again each time and
  // logged twice.
  expect([clock.rebuilt, warnings.splice(0)]).toEqual([2, ["Missing item 'gone'", "Missing item 'gone'"]]);
  // One more second after rebuild() adds one to the count. A timer left over from before would
  // have added two.
  manager.rebuild();
  vi.advanceTimersByTime(1000);
  expect(clock.rebuilt).toBe(3);
  manager.destructor();
  // A second call must do no harm. After it, five more seconds leave the count at 3.
  manager.destructor();
  vi.advanceTimersByTime(5000);
  expect(clock.rebuilt).toBe(3);
  expect(() => manage('<items><item name="panel.@clock"/></items>', { panel: {} })).toThrow(
    'ICrossContainer',
  );
});
