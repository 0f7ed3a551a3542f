// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { HTMLTextField } from '../../text/field/HTMLTextField';
import { TestStrategy } from '../../text/field/testFields';
import { describeComponents, heard, make, part, useScene } from '../testComposite';
import { applyModifiers } from './textFormats';

// Descriptions shared by the tests below. Three of them have a mistake on purpose: "needy" lacks a
// required style, "broken" contains an unknown element, and "unplaced" has no layout.
describeComponents(`
  <c id="leaf" class="CompositeComponent">
    <params><value type="number" property="true" default="0"/></params><layout empty="true"/>
  </c>
  <c id="switching" class="CompositeComponent">
    <styles><Value id="wide" type="number" value="70"/></styles>
    <params><side type="string" default="up"/><extra type="boolean" optional="true"/></params>
    <build><Shape name="box" container="row" shapeColor="#00FF00"/><Shape name="extra" permissions="$extra"/></build>
    <layout required="true" switcher="side">
      <layout id="up" redirect="over, down"><node target="#box" width="{{wide}}" height="10"/></layout>
      <layout id="(any)"><node target="#box" width="30" height="20"/></layout>
    </layout>
  </c>
  <c id="through" class="CompositeComponent">
    <formats><format id="text" size="10"/><format id="text-over" size="20"/></formats>
    <build><Text name="text" format="text~uppercase" dataLabel="is &lt;b&gt;{~leaf$value}&lt;/b&gt;"/><leaf name="leaf" value="4"/></build>
    <layout empty="true"/>
  </c>
  <c id="needy" class="CompositeComponent"><styles><Value id="tone" required=""/></styles><layout empty="true"/></c>
  <c id="giving" class="CompositeComponent">
    <styles><Value id="inner-tone" type="string" value="mint"/></styles>
    <build><Component id="needy" name="inner"/></build><layout empty="true"/>
  </c>
  <c id="stack" class="CompositeList">
    <params><rows type="list"/></params>
    <build>
      <Collection name="cells" source="$rows"><leaf height="#height" value="{:index:}"/></Collection>
      <Collection name="separators" source="$rows" range="1"><Shape height="2"/></Collection>
    </build>
    <layout empty="true"/>
  </c>
  <c id="broken" class="CompositeComponent"><build><Shape name="first"/><nobody/></build><layout empty="true"/></c>
  <c id="unplaced" class="CompositeComponent"/>`);

// Replaces the default render strategy for all tests here, so texts are rendered by the test
// strategy.
HTMLTextField.RENDER_STRATEGIES.set(HTMLTextField.getDefaultRenderStrategyId(), new TestStrategy());

let errors: string[];
// The errors are assigned anew before each test, so read them inside a test body, not while the
// tests are being declared.
beforeEach(() => void ({ errors } = useScene()));

it('selects its layout by the switcher, and reports each new size once', () => {
  // The default side "up" already gives 70x10. "down" redirects to the same layout, so nothing
  // changes; "other" falls to "(any)" with 30x20, "another" stays there, and "over" returns to
  // 70x10. That makes two resizes for four switches.
  const component = make('switching', { isAutoSize: true });
  const resizes = heard(component, 'resize');
  const sizes = ['down', 'other', 'another', 'over'].map(side => {
    component.params.side = side;
    return `${component.width}x${component.height}`;
  });
  expect([sizes, resizes.length, errors]).toEqual([['70x10', '30x20', '30x20', '70x10'], 2, []]);
});

it('builds only permitted elements, and destroys the elements in its containers', () => {
  expect([...make('switching', { extra: true }).elements.keys()]).toEqual(['box', 'extra']);
  const component = make('switching');
  const box = part(component, 'box');
  // The box sits in the container "row" instead of directly in the component, so its destruction
  // shows that containers are cleaned up too.
  expect([[...component.elements.keys()], box.parent]).toEqual([['box'], component.containers.get('row')]);
  component.destructor();
  expect(box.destroyed).toBe(true);
});

it('updates a text with the param of a component that is built later, in the format of its state', () => {
  const component = make('through');
  const text = part(component, 'text');
  // The text is built before the leaf it refers to, yet shows its value 4. The modifier changes
  // "is" but leaves the tags alone.
  expect(text.label).toBe('IS <b>4</b>');
  part(component, 'leaf').value = 5;
  // "over" has its own format "text-over" with size 20; "down" has none and gets the plain size
  // 10.
  const sizes = ['over', 'down'].map(state => Object.assign(text, { state }).fontSize);
  expect([text.label, sizes]).toEqual(['IS <b>5</b>', [20, 10]]);
  expect(applyModifiers('one-two (three)', new Set(['capitalizedWords']))).toBe('One-Two (Three)');
});

it('requests a missing style from its owner', () => {
  // The inner component asks for "tone", and the owner answers with its style "inner-tone", which
  // is the element name and the style id joined by "-".
  expect(part(make('giving'), 'inner').getStyle('tone')).toBe('mint');
});

it.each([
  ['needy', "Missed required style='tone'"],
  ['broken', 'Fail to build component elements'],
  ['unplaced', 'Fail to init layout component'],
])('%s is logged, and can still be sized and destroyed', (id, message) => {
  const component = make(id);
  component.setSize(10, 10);
  component.destructor();
  // Exactly one error is expected, so sizing and destroying the faulty component must neither
  // throw nor log anything more.
  expect(errors).toEqual([expect.stringContaining(message)]);
});

it('a list stacks its collections, creates only new items and destroys removed ones', () => {
  const rows = new ArrayCollection([40, 50, 60].map(height => ({ height })));
  const list = make('stack', { rows, minWidth: 300 });
  const places = ['cells+0', 'separators+1', 'cells+1', 'separators+2', 'cells+2'].map(
    name => part(list, name).y,
  );
  // The separators start at index 1, so there are two for three rows: 40 + 2 + 50 + 2 + 60 = 154.
  expect([places, list.width, list.height]).toEqual([[0, 40, 42, 92, 94], 300, 154]);
  const [first, third] = [part(list, 'cells+0'), part(list, 'cells+2')];
  rows.addItem({ height: 10 });
  // The new row adds a separator and a cell: 154 + 2 + 10 = 166. Its value is its index, 3.
  expect([list.height, part(list, 'cells+3').value]).toEqual([166, 3]);
  rows.source = [{ height: 20 }];
  // The first cell is reused for the new row and takes its height of 20; the other cells and all
  // separators are gone.
  expect([list.height, list.children, third.destroyed, errors]).toEqual([20, [first], true, []]);
});
