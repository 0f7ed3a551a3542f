/*
 * Checks the positions and sizes that layout XML yields in rows, columns, layers, grids and mason
 * stacks. Static cases hand XML and a root size to rects and compare one string per target, made
 * of x, y, width and height. Cases that need the layout or its elements afterwards build them with
 * layoutOf, call setSize and read the result through rectsOf. The tests share one fake stage, so
 * its scale is reset before each of them.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { layoutOf, rects, rectsOf, TestElement, TestText } from './testLayout';

/**
 * Vitest moves vi.mock above the imports, so its factory can only use a variable that vi.hoisted
 * creates just as early.
 */
const stage = vi.hoisted(() => ({ constrainScale: 1, hairline: 1 }));
vi.mock('../../display/stage/Resolution', () => ({ Resolution: stage }));

beforeEach(() => {
  stage.constrainScale = 1;
});

describe('rows and columns', () => {
  it('share the free length, and the last child gets the rounding difference', () => {
    // The margins leave 280 of 300, and a third of that is 93.33. The first two children get 93
    // and the last takes the remaining 94, so the row ends exactly at 290.
    const row =
      '<l type="h" mLeft="10" mRight="10"><n target="a" align="a"/><n target="b" align="a"/><n target="c" align="a"/></l>';
    expect(rects(row, 300, 50)).toEqual({ a: '10 0 93 50', b: '103 0 93 50', c: '196 0 94 50' });
    const column = row.replace('"h"', '"v"').replaceAll('mLeft', 'mTop').replaceAll('mRight', 'mBottom');
    expect(rects(column, 50, 300)).toEqual({ a: '0 10 50 93', b: '0 103 50 93', c: '0 196 50 94' });
    // After the fixed 50, 151 remain for two children: 75.5 rounds up to 76, and the last child
    // gets 75.
    const mixed =
      '<l type="h"><n target="a" width="50"/><n target="b" align="h"/><n target="c" align="h"/></l>';
    expect(rects(mixed, 201, 0)).toEqual({ a: '0 0 50 0', b: '50 0 76 0', c: '126 0 75 0' });
  });

  it('leave nothing for stretched children if fixed ones are too long', () => {
    // The fixed children need 160 of 100. So b gets 0 instead of a negative width, and c keeps its
    // 80 and runs past the edge.
    const row =
      '<l type="h"><n target="a" width="80"/><n target="b" align="h"/><n target="c" width="80"/></l>';
    expect(rects(row, 100, 0)).toEqual({ a: '0 0 80 0', b: '80 0 0 0', c: '80 0 80 0' });
  });

  it('give space to aspect ratios and shares of free space before stretched children', () => {
    // The fixed child takes 25 plus 5 of padding on both sides, and the card takes 30, because its
    // ratio of 30 to 40 meets a height of 40. Of the 235 left, "half" takes 117.5, rounded to 118,
    // and "rest" gets 117.
    const row = `<l type="h"><n target="half" width="50space" height="10"/><n target="card" box="s" width="30" height="40"/>
      <n target="rest" align="h"/><n target="fixed" width="25" height="10" align="b" padding="5"/></l>`;
    expect(rects(row, 300, 40)).toEqual({
      half: '0 15 118 10',
      card: '118 0 30 40',
      rest: '148 20 117 0',
      fixed: '270 25 25 10',
    });
  });

  it('measure themselves, with a minimum length', () => {
    // The outer layer gets the size from the test, while the row inside is sized by its content.
    // The row's own rectangle therefore shows what it has measured.
    const row = (attributes: string, children: string) =>
      `<l><n target="row" type="h" box="cs" align="tl" ${attributes}>${children}</n></l>`;
    const open = row(
      '',
      '<n target="a" width="40" height="20"/><n target="b" width="30" height="10" align="b" pLeft="5"/>',
    );
    expect(rects(open, 500, 100)).toEqual({ row: '0 0 75 20', a: '0 0 40 20', b: '45 10 30 10' });
    // A share of free space needs a known length, here the minimum of 200. Two shares of 60
    // percent are 120 each, which stretches the row to 240.
    const least = row('minWidth="200"', '<n target="a" width="60space"/><n target="b" width="60space"/>');
    expect(rects(least, 500, 100)).toEqual({ row: '0 0 240 0', a: '0 0 120 0', b: '120 0 120 0' });
  });

  it('give children a common breadth, which shrinks with the broadest child', () => {
    const b = new TestElement(30, 40);
    const elements = { row: new TestElement(), a: new TestElement(), b };
    const layout = layoutOf(
      `<l><n target="row" type="h" box="cs" align="tl"><n target="a" width="10" height="20" align="maxHeight"/>
      <n target="b" box="o"/></n></l>`,
      elements,
    );
    layout.setSize(100, 100);
    expect(rectsOf(elements)).toEqual({ row: '0 0 40 40', a: '0 0 10 40', b: '10 0 30 40' });
    // Resizing the element alone must trigger the new layout. The height of a has to fall from 40
    // to 25, so the old common height must not feed into the new measurement.
    b.resize(30, 25);
    expect(rectsOf(elements)).toEqual({ row: '0 0 40 25', a: '0 0 10 25', b: '10 0 30 25' });

    const column = `<l><n type="v" box="cs" align="tl"><n target="a" width="10" height="20" align="maxWidth"/>
      <n target="b" width="30" height="5"/></n></l>`;
    expect(rects(column, 100, 100)).toEqual({ a: '0 0 30 20', b: '0 20 30 5' });
  });

  it.each(['h', 'v', 'simple'])('give a child that measures itself (%s) the common height', type => {
    // The content of a is only 20 high, yet a must accept 40 from its neighbour b. Its width stays
    // 10, and the child inside keeps its own height at the top.
    const row = `<l><n type="h" box="cs" align="tl"><n target="a" type="${type}" box="cs" align="maxHeight">
      <n target="in" width="10" height="20" align="tl"/></n><n target="b" width="30" height="40"/></n></l>`;
    expect(rects(row, 100, 100)).toEqual({ a: '0 0 10 40', in: '0 0 10 20', b: '10 0 30 40' });
  });

  // Each pair holds a layout and a part of the expected message, since toThrow with a string looks
  // for a substring. The callback only calls layoutOf, so the error must come before the test sets
  // a size.
  it.each([
    ['<l type="h"><n width="10"/></l>', 'HorizontalContainer needs a child'],
    [
      '<l type="v"><n align="v"/><n align="maxWidth" minWidth="5" box="cs"><n/></n></l>',
      'cannot have a minWidth',
    ],
    ['<l><n box="cs" type="h"><n align="h"/></n></l>', 'without a minimum width'],
    ['<l><n box="cs"/></l>', 'needs a container with children'],
    ['<l><n box="s" width="10%" height="5"/></l>', 'a height in pixels'],
    ['<l type="grid"><n box="cs"><n/></n></l>', 'box="as|simple"'],
    ['<l type="v"><n align="v"/><n box="tl"><data/></n></l>', 'only stand in a SimpleContainer'],
    ['<l box="as"/>', 'AutoSizeBox'],
  ])('refuse %s', (xml, message) => {
    expect(() => layoutOf(xml)).toThrow(message);
  });
});

describe('layers', () => {
  it('place each child by its own alignment and lengths', () => {
    // Percentages refer to the full 320, not to the 300 between the margins: the corner is 160
    // wide and, with 20%w, 64 high. Its x is 320 - 160 - 10 - 5 = 145. The card grows at a ratio
    // of 2 to 1 until it meets the height of 100.
    const layers = `<l margin="10"><n target="all" align="a"/><n target="corner" align="br" width="50%" height="20%w" pRight="5"/>
      <n target="centre" width="31" height="10" minHeight="12"/><n target="card" box="s" width="100" height="50" align="t"/>
      <n target="inner" align="b" height="30" width="100"><n target="dot" width="4" height="4" align="tl" pLeft="1hl"/></n></l>`;
    expect(rects(layers, 320, 120)).toEqual({
      all: '10 10 300 100',
      corner: '145 46 160 64',
      centre: '145 54 31 12',
      card: '60 10 200 100',
      inner: '110 80 100 30',
      dot: '111 80 4 4',
    });
  });

  it('measure from their own corner if targets are inside the target', () => {
    // The panel's left edge is at 101 - 50 = 51, and the pivot of 25 moves its position to 76. The
    // dot counts from the panel's corner, so its x is (50 - 10) / 2 = 20 without the 51.
    const panel = `<l><n target="panel" align="r" width="50" height="50" relative="true" pivot="50%">
      <n target="dot" align="b" width="10" height="10"/></n></l>`;
    const elements = { panel: new TestElement() as TestElement & { pivot?: object }, dot: new TestElement() };
    layoutOf(panel, elements).setSize(101, 50);
    expect(rectsOf(elements)).toEqual({ panel: '76 25 50 50', dot: '20 40 10 10' });
    expect(elements.panel.pivot).toEqual({ x: 25, y: 25 });
  });

  it('round halves of positions up, and skip ignored properties', () => {
    // Centring b gives (21 - 26) / 2 = -2.5, which rounds up to -2. For a, x and width stay as the
    // element had them, while y and height are still set.
    const layers =
      '<l><n target="a" width="20" height="11" ignore="x|width"/><n target="b" width="26" height="11"/></l>';
    expect(rects(layers, 21, 10, { a: new TestElement(7) })).toEqual({ a: '0 0 7 11', b: '-2 0 26 11' });
  });

  it('update "sp" lengths when the scale of the stage changes', () => {
    const elements = { a: new TestElement() };
    const layout = layoutOf(
      '<l><n align="a"><n target="a" width="10sp" height="4" align="tl"/></n></l>',
      elements,
    );
    layout.setSize(100, 100);
    // The root size stays the same and the redraw is not forced, so the changed scale alone must
    // turn 10sp into 15.
    stage.constrainScale = 1.5;
    layout.redraw();
    expect(rectsOf(elements)).toEqual({ a: '0 0 15 4' });
  });
});

describe('texts and other elements with a size of their own', () => {
  it('wrap into the width that the node sets or limits', () => {
    // Text that is 300 long needs two lines at a width of 200 and three at 100, the 50 percent
    // limit. The short text is widened to its minimum of 50, and the free one keeps its 70.
    const texts = {
      fixed: new TestText(300),
      least: new TestText(30),
      most: new TestText(300),
      free: new TestText(70),
    };
    const column = `<l type="v"><n target="fixed" box="as" width="200"/><n target="least" box="as" minWidth="50"/>
      <n target="most" box="as" maxWidth="50%"/><n target="free" box="as" align="r"/><n align="v"/></l>`;
    expect(rects(column, 200, 200, texts)).toEqual({
      fixed: '0 0 200 20',
      least: '75 20 50 10',
      most: '50 30 100 30',
      free: '130 60 70 10',
    });
  });

  it('move their neighbours when they change, and get their old settings back at the end', () => {
    const text = new TestText(40);
    const elements = { text, icon: new TestElement(10, 10), rest: new TestElement() };
    const layout = layoutOf(
      '<l type="h"><n target="text" box="as"/><n target="icon" box="o"/><n target="rest" align="h"/></l>',
      elements,
    );
    layout.setSize(100, 20);
    text.write(60);
    elements.icon.resize(15, 12);
    expect(rectsOf(elements)).toEqual({ text: '0 5 60 10', icon: '60 4 15 12', rest: '75 10 25 0' });
    // The layout borrows the elements, so afterwards the text must be back to its old auto size
    // setting and no resize listener may remain.
    layout.destructor();
    expect(text.isAutoSize).toBe(false);
    expect(text.hasEvents('resize') || elements.icon.hasEvents('resize')).toBe(false);
  });
});

describe('a grid', () => {
  const cells = (count: number) =>
    Array.from(
      { length: count },
      (_, i) => `<n target="${'abcdefg'[i]}" width="${10 + i}" height="${5 + i}"/>`,
    ).join('');

  it('shares widths and heights', () => {
    // Without a column count, the four cells stand in one row and take the height of the tallest,
    // 8.
    expect(rects(`<l type="grid"><data/>${cells(4)}</l>`, 100, 50)).toEqual({
      a: '0 0 10 8',
      b: '10 0 11 8',
      c: '21 0 12 8',
      d: '33 0 13 8',
    });
    // With hTiles, the cells' own widths give way to equal ones: 100 less 4 of margins and 6 of
    // gaps is 90, so 30 each. Rows still differ in height, 7 and 9.
    const tiled = `<l type="grid" margin="2"><data columns="3" hGap="3" vGap="1" hTiles="true"/>${cells(5)}</l>`;
    expect(rects(tiled, 100, 50)).toEqual({
      a: '2 2 30 7',
      b: '35 2 30 7',
      c: '68 2 30 7',
      d: '2 10 30 9',
      e: '35 10 30 9',
    });
  });

  it('measures itself with all its rows, and with all its columns even if a row is short', () => {
    const grid = (children: string) =>
      `<l><n target="grid" type="grid" box="cs" align="tl" margin="2"><data columns="3" hGap="4" vGap="1"/>${children}</n></l>`;
    expect(rects(grid(cells(7)), 100, 100)['grid']).toBe(
      `0 0 ${2 + 16 + 14 + 15 + 8 + 2} ${2 + 7 + 10 + 11 + 2 + 2}`,
    );
    // Two cells still reserve three columns of 11 with two gaps of 4, plus the margins, which
    // makes 45.
    expect(rects(grid(cells(2)), 100, 100)['grid']).toBe(`0 0 ${2 + 3 * (11 + 4) + 2 - 4} 10`);
    expect(rects('<l type="grid" mLeft="5"><n target="a"/></l>', 100, 50)).toEqual({ a: '5 0 95 0' });
  });

  it('gives its cells to texts, which can still grow', () => {
    const texts = { a: new TestText(30), b: new TestText(40) };
    const layout = layoutOf(
      '<l type="grid"><n target="a" box="as" align="a"/><n target="b" box="as" align="a"/></l>',
      texts,
    );
    layout.setSize(100, 50);
    // The text grows without a call to the layout, and b must then start at 50, where a now ends.
    texts.a.write(50);
    expect(rectsOf(texts)).toEqual({ a: '0 0 50 10', b: '50 0 40 10' });
  });
});

it('stacks mason blocks in pairs, each as high as its taller block', () => {
  const blocks = (heights: number[]) =>
    heights.map((height, i) => `<n target="${'abcde'[i]}" height="${height}"/>`).join('');
  const mason = (heights: number[]) =>
    rects(
      `<l type="mason" mTop="1"><data hGap="10" vGap="2" blockMaxWidth="100"/>${blocks(heights)}</l>`,
      120,
      99,
    );
  // Five blocks give one full block and two pairs. A pair splits 100 less the gap into 45 each,
  // and the next row starts below the taller block: 13 + 30 + 2 = 45.
  expect(mason([10, 30, 20, 5, 6])).toEqual({
    a: '10 1 100 10',
    b: '10 13 45 30',
    c: '65 13 45 20',
    d: '10 45 45 5',
    e: '65 45 45 6',
  });
  // With four blocks, the first two stand alone and only the last two form a pair.
  expect(mason([10, 20, 5, 6])).toEqual({
    a: '10 1 100 10',
    b: '10 13 100 20',
    c: '10 35 45 5',
    d: '65 35 45 6',
  });
  const own = '<l type="mason"><n target="a" box="o"/><n target="b" height="5"/></l>';
  expect(rects(own, 100, 50, { a: new TestElement(20, 10) })['b']).toBe('0 10 100 5');
});
