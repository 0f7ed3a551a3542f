/*
 * Checks on generated layout trees that a layout which follows changes of its elements ends with
 * the same rectangles as one built anew. The tree generator writes the XML and fills a shared
 * record with the elements it names, and the old and the new layout both place these same
 * elements. Each step changes at most one element, reads the rectangles and then rebuilds, in this
 * order, because the new layout writes over them.
 */
import { expect, it, vi } from 'vitest';
import { layoutOf, rectsOf, TestElement, TestText } from './testLayout';

vi.mock('../../display/stage/Resolution', () => ({ Resolution: { constrainScale: 1, hairline: 1 } }));

const TREES = 400;

function randomNumbers(seed: number) {
  // The seed must not be 0 or a multiple of the modulus, because it would then stay 0. Seed 7919
  // becomes 382258049, which gives 0.178, so `below(40)` returns 7.
  const next = () => (seed = (seed * 48271) % 2147483647) / 2147483647;
  const below = (end: number) => Math.floor(next() * end);
  // A repeated value is a weight: `pick(0, 0, 3, 5)` returns 0 in about half of the calls.
  const pick = <T>(...values: T[]) => values[below(values.length)]!;
  return { below, pick };
}

type Random = ReturnType<typeof randomNumbers>;
type Elements = Record<string, TestElement>;

/** Creates a node with up to three levels of children, their elements, and enablers for some of them. */
function randomNode({ below, pick }: Random, elements: Elements, depth: number, isMeasured: boolean): string {
  const add = (prefix: string, element = new TestElement()) => {
    const name = prefix + Object.keys(elements).length;
    elements[name] = element;
    return name;
  };
  const padding = `padding="${pick(0, 0, 3, 5)}"`;
  const align = `align="${pick('', 't', 'bl', 'r')}"`;
  const switched = pick(true, false, false, false) ? `enabler="${add('switch')}"` : '';
  if (!depth || pick(true, false, false)) {
    // A child of a `box="cs"` node gets a fixed size here, because that parent is written without
    // a width and height to stretch to.
    const leaf = pick('object', 'text', 'fixed', isMeasured ? 'fixed' : 'stretched');
    if (leaf === 'object') {
      return `<n target="${add('object', new TestElement(below(40), below(40)))}" box="o" ${align} ${padding} ${switched}/>`;
    }
    if (leaf === 'text') {
      return `<n target="${add('text', new TestText(below(80)))}" box="as" ${align} ${padding} ${switched}/>`;
    }
    const size = leaf === 'fixed' ? `width="${below(50)}" height="${below(50)}" ${align}` : 'align="a"';
    return `<n target="${add('plain')}" ${size} ${padding} ${switched}/>`;
  }
  const isOpen = pick(true, false);
  const count = 1 + below(3);
  const children = Array.from({ length: count }, () =>
    randomNode({ below, pick }, elements, depth - 1, isOpen),
  );
  if (!isOpen) children.push(`<n target="${add('filler')}" align="a"/>`);
  const type = `type="${pick('h', 'v', 'simple')}"`;
  if (!isOpen && pick(true, false, false, false)) {
    const text = add('text', new TestText(40 + below(80), 30));
    return `<n target="${text}" ${type} box="as" ${padding}>${children.join('')}</n>`;
  }
  const size = isOpen ? 'box="cs"' : isMeasured || pick(true, false) ? 'width="90" height="80"' : 'align="a"';
  return `<n target="${add('group')}" ${type} ${size} ${padding}>${children.join('')}</n>`;
}

it('gives the same rectangles after an update as after a new layout', () => {
  for (let seed = 1; seed <= TREES; seed++) {
    // The factor spreads the first draws. Plain seeds up to 400 would all start below 0.01, so the
    // first `pick` would choose 'h' for every tree.
    const random = randomNumbers(seed * 7919);
    const { below, pick } = random;
    const elements: Elements = { back: new TestElement() };
    const xml = `<l type="${pick('h', 'v', 'simple')}"><n align="a" target="back"/>${randomNode(random, elements, 3, false)}</l>`;
    const isAutoSize = pick(true, false, false);
    const build = () => {
      const layout = layoutOf(xml, elements);
      if (isAutoSize) layout.isAutoSize = true;
      else layout.setSize(300, 200);
      return layout;
    };
    let layout = build();
    for (let step = 0; step < 4; step++) {
      // Names such as "back" or "plain" match no branch below, so that step compares an unchanged
      // layout.
      const name = pick(...Object.keys(elements));
      const element = elements[name]!;
      if (element instanceof TestText) element.write(below(80));
      else if (name.startsWith('switch')) element.visible = !element.visible;
      else if (name.startsWith('object')) element.resize(below(40), pick(element.height, below(40)));
      const followed = rectsOf(elements);
      layout.destructor();
      layout = build();
      // The XML and the name are equal on both sides and only serve to show the failing tree in
      // the message.
      expect({ xml, name, rects: followed }).toEqual({ xml, name, rects: rectsOf(elements) });
    }
  }
});
