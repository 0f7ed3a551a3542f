// @vitest-environment happy-dom
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { XPath } from '../../core/xml/XPath';
import { DataSprite } from '../../display/binding/DataSprite';
import { ClientPermissions } from '../../data/ClientPermissions';
import { ObjectBuilder } from './ObjectBuilder';

/**
 * The tests share this record and compare it with the expected order of events. It is emptied in
 * place between tests, because the classes below write to this same array.
 */
const log: string[] = [];

/** Logs everything that happens to it, in order. */
class Panel extends DataSprite {
  theme = 'com';
  title: unknown = 'old';
  count = 1;
  made: unknown = null;
  private _mode: unknown;

  constructor(...values: unknown[]) {
    super();
    // Panels made without constructor values stay silent here, so the expected logs are not filled
    // with creations. The type is logged before the value to show which conversion took place.
    if (values.length) log.push(`new ${values.map(value => `${typeof value} ${String(value)}`).join(', ')}`);
  }

  get mode(): unknown {
    return this._mode;
  }

  set mode(value: unknown) {
    // Gives the last test a setter that fails, to show how the builder wraps the error.
    if (value === 'wrong') throw new Error('no such mode');
    this._mode = value;
    log.push(`${this.name}: ${typeof value} ${value instanceof Panel ? value.name : String(value)}`);
  }

  call(...values: unknown[]): void {
    // An argument with attributes or children arrives as the node itself, so it is logged as
    // 'node' instead of its content.
    const texts = values.map(value =>
      Interfaces.check(value, '$INode') ? 'node' : `${typeof value} ${value}`,
    );
    log.push(`${this.name}(${texts.join(', ')})`);
  }

  override addElement(element: Panel): void {
    super.addElement(element);
    log.push(`${this.name} + ${element.name}`);
    // Starts a second build while the outer one is still adding its objects. The test of build ids
    // depends on this.
    if (element.name === 'dialog') ObjectBuilder.build(element, 'com', 'inner');
  }
}
// Without this mark the check for 'IQVThemeComponent' fails, and components built inside a Panel
// get no theme in their data.
Interfaces.mark(Panel, 'IQVThemeComponent');

/** Replaces composite components, which the builder only constructs. */
class Component extends DataSprite {
  args: any[] = [];

  construct(...args: unknown[]): void {
    this.args = args;
    this.name = 'component';
  }
}
/**
 * The name matters: the mixin check compares the names of ancestor classes. Button passes because
 * it extends this class, while Component has no such ancestor and fails.
 */
class MouseStateMixin extends Component {}
class Button extends MouseStateMixin {}

const xml = (text: string) => XPath.XMLStringToJSON(text, true)!;
/**
 * Replaces the configurations of the theme and then builds 'main', so the given text must contain
 * a build with that id.
 */
const build = (text: string, theme = 'com', name = 'root') => {
  ObjectBuilder.initConfigs(theme, XPath.list(xml(`<config>${text}</config>`), 'build'));
  const root = new Panel();
  root.name = name;
  ObjectBuilder.build(root, theme, 'main');
  return root;
};

beforeAll(() => {
  const inner = () => new Panel();
  // Has to run before initComponents, since the builder throws this error only until its factory
  // exists.
  expect(() => ObjectBuilder.build(inner(), 'com', 'main')).toThrow('Initialize object builder');
  const components = xml(`<components>
    <c id="button" class="Button"><params><old type="string"/></params></c>
    <c id="plain" class="Component"/>
  </components>`);
  ObjectBuilder.initComponents({ Panel, Component, Button }, components);
  // A repeated call is ignored. If it replaced the library, the tests below would no longer find
  // Panel.
  ObjectBuilder.initComponents({}, null);
});

afterEach(() => {
  log.length = 0;
  vi.restoreAllMocks();
});

test('applies attributes, then children, then added objects, and completes each before it is added', () => {
  const root = build(`<build id="main" mode="false">
    <set new="Panel" name="A" theme="nova">
      <set new="Panel" name="B" mode="7"/>
      <call a="true" b="100" c="x"><b/><d e="1"/></call>
    </set>
    <mode new="Panel" name="M" mode=""/>
    <get new="Panel" name="G" mode="a 1"/>
    <title>text</title><count>5</count><made new="Panel" name="N"/>
  </build>`);
  // M gets its own mode before root receives M. The call takes its arguments in attribute order:
  // the empty child b replaces "100" with undefined but keeps second place, and d has an
  // attribute, so it arrives as a node. The set elements come last although A is written first,
  // and B is added to A before A is added to root.
  expect(log).toEqual([
    'root: boolean false',
    'M: string ',
    'root: object M',
    'G: string a 1',
    'A(boolean true, undefined undefined, string x, node)',
    'B: number 7',
    'A + B',
    'root + A',
  ]);
  // The count was the number 1, so the text "5" becomes the number 5. N is assigned to a property
  // and does not become a child.
  expect([root.title, root.count, (root.made as Panel).name]).toEqual(['text', 5, 'N']);
  expect(root.children).toHaveLength(1);
  // A ends with the theme of its container, although its element asks for 'nova'.
  expect((root.children[0] as Panel).theme).toBe('com');
});

test('applies bases of the theme or the common theme first, one level deep', () => {
  ObjectBuilder.initConfigs('com', [
    xml('<build id="A" base="none" mode="a"/>'),
    xml('<build id="B" mode="b"/>'),
    xml('<build id="main" mode="common"/>'),
  ]);
  ObjectBuilder.initConfigs('nova', [
    xml('<build id="B" mode="nova b"/>'),
    xml('<build id="main" base="A.B" mode="nova"/>'),
  ]);
  const dialog = new Panel();
  dialog.name = 'D';
  ObjectBuilder.build(dialog, 'nova', 'main');
  // A exists only in the common theme, B is taken from 'nova' before the common one, and the build
  // itself comes last, so its values win. The base "none" of A is not followed; looking it up
  // would throw.
  expect(log).toEqual(['D: string a', 'D: string nova b', 'D: string nova']);
  // The theme 'other' has no configurations, so the search falls back to the common theme.
  expect(ObjectBuilder.hasBuild('other', 'A')).toBe(true);
  expect(() => ObjectBuilder.build(dialog, 'other', 'C')).toThrow(
    "[ObjectBuilder] Fail to build by id='C', theme='other'",
  );
});

test('a build inside another one does not change the id of the outer build', () => {
  const root = build(`<build id="main">
      <set new="Panel" name="before"/><set new="Panel" name="dialog"/><set new="Panel" name="after"/>
    </build>
    <build id="inner"><set new="Panel" name="part"/></build>`);
  const [before, dialog, after] = root.children as Panel[];
  expect(root.buildId).toMatch(/^[\da-f]{6}$/);
  // The panel added after the dialog proves that the outer id is restored when the inner build
  // ends.
  expect([before!.buildId, after!.buildId]).toEqual([root.buildId, root.buildId]);
  // The inner build has the dialog as its context, so the dialog takes the inner id together with
  // its new child.
  expect(dialog!.buildId).toBe((dialog!.children[0] as Panel).buildId);
  expect(dialog!.buildId).not.toBe(root.buildId);
});

test('leaves out elements without permission, together with their content', () => {
  const config = `<build id="main">
    <set new="Panel" name="A" permissions="[!]PLAY_MONEY_ONLY"><set new="Panel" name="B"/></set>
    <set new="Panel" name="C" permissions=""/>
  </build>`;
  // The prefix [!] inverts the permission: without the feature both A and C are added, and with it
  // A is left out. The empty permissions of C demand nothing.
  ClientPermissions.instance.parse({ webFeatures: [] });
  expect(build(config).children).toHaveLength(2);
  ClientPermissions.instance.parse({ webFeatures: ['PLAY_MONEY_ONLY'] });
  // The first build has already written to the log, so it is emptied to leave only the entries of
  // the second.
  log.length = 0;
  build(config);
  expect(log).toEqual(['root + C']);
});

test('components get their element as data, with the theme and the data root of their container', () => {
  const root = new Panel();
  root.setDataRoot('T1');
  ObjectBuilder.initConfigs('com', [
    xml(`<build id="main" theme="nova">
      <set component="button" name="buy" wide="true" clampTime="500" mixins="ClampClick,Foo"><item id="1"/></set>
      <set component="plain" mixins="ClampClick"/>
    </build>`),
  ]);
  // Records the two expected mixin errors, which are logged without ending the build.
  const errors = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
  ObjectBuilder.build(root, 'com', 'main');
  const [button, plain] = root.children as unknown as Component[];
  const [description, data] = button!.args;
  // Data values are converted only to booleans, so wide becomes true while clampTime stays the
  // text '500'. The theme 'nova' comes from root, whose attributes are applied before its
  // components are created.
  expect(data).toMatchObject({ name: 'buy', wide: true, clampTime: '500', theme: 'nova', dataRoot: 'T1' });
  expect([data.item.$, 'mixins' in data, 'component' in data]).toEqual([{ id: '1' }, false, false]);
  const names = (node: any) => XPath.getChildren(XPath.node(node, 'params')).map(XPath.nodeName);
  expect(names(description)).toEqual(['old', 'clampAction', 'clampTime']);
  // The mixin params go into a copy of the description. The shared one must keep its single param,
  // or the next button would inherit the additions.
  expect(names(ObjectBuilder.getComponent('button'))).toEqual(['old']);
  // An unknown mixin is skipped and the valid one still applies. The plain component fails the
  // requirement and keeps its class.
  expect([button, plain].map(component => component!.constructor.name)).toEqual([
    'ClampClickMixin',
    'Component',
  ]);
  expect(errors.mock.calls.map(([text]) => text)).toEqual([
    "[composite] Undefined mixin='Foo' for component='button'",
    "[composite] Failed requires='MouseStateMixin' of mixin='ClampClick' for component='plain'",
  ]);
});

test('constructor values are texts and booleans, eight at most', () => {
  // Only the first constructor element is read, so c is not passed. The value "5" stays a text
  // because constructor values have no target type.
  build('<build id="main"><get new="Panel"><constructor a="5" b="true"/><constructor c="1"/></get></build>');
  expect(log).toEqual(['new string 5, boolean true']);
  const numbers = Array.from({ length: 9 }, (_, index) => index);
  // Eight values are still accepted; the ninth in the next call exceeds the limit.
  expect(ObjectBuilder.createClass('Panel', ...numbers.slice(1))).toBeInstanceOf(Panel);
  expect(() => ObjectBuilder.createClass('Panel', ...numbers)).toThrow(/Too many .* Panel: 9/);
});

// Every row holds one faulty element and a part of the expected message. The last one names
// neither a class nor a component, so there is no object to add.
test.each([
  ['<set new="Nobody"/>', "[Builder][ObjectHandler] Class definition missed 'Nobody'"],
  ['<set component="none"/>', "[Builder][ObjectHandler] Component config missed 'none'"],
  ['<mode>wrong</mode>', '[Builder][SetterHandler] Can not execute method in context of [- Panel: root -]'],
  ['<nothing/>', '[BuilderFactory] No handler exists  in context of [- Panel: root -] for node:\nnothing'],
  ['<set name="x"/>', '[Builder][SetNodeHandler] Can not add display child'],
])('%s ends the build', (content, reason) => {
  expect(() => build(`<build id="main">${content}</build>`)).toThrow(reason);
});
