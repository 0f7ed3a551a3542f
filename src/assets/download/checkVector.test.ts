// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { checkVector } from './checkVector';

/**
 * The namespace is required. Without it checkVector throws 'Broken' before it counts any cost, and
 * the expected 'Too much' would not match.
 */
const svg = (...content: string[]) => `<svg xmlns="http://www.w3.org/2000/svg">${content.join('')}</svg>`;
const STROKES = '<path d="M0 0h9"/>'.repeat(9);
/** Creates nine levels. Each draws the level below it nine times. */
const levels = (make: (id: string, below: string) => string) =>
  Array.from({ length: 9 }, (_, level) => make(`id="a${level}"`, `#a${level - 1}`)).join('');
/**
 * Patterns cost nothing until something refers to them, so a shape must be filled with the top
 * level, a8, to start the count.
 */
const fill = 'fill="url(#a8)"';

// Each case must pass the limit of 20,000. In the first, the lowest level costs about 11 and each
// further level about nine times more, so the fifth exceeds it. In the case with 300 filters, each
// use costs 101: two steps of 50 and the filter element itself.
test.each([
  ['copies of copies', levels((id, below) => `<g ${id}>${`<use href="${below}"/>`.repeat(9)}</g>`)],
  [
    'nested patterns that a group inherits',
    levels((id, below) => `<pattern ${id}><g fill="url(${below})">${STROKES}</g></pattern>`) +
      `<path ${fill}/>`,
  ],
  [
    'nested clips in a style sheet',
    levels(
      (id, below) =>
        `<style>.${below.slice(1)}{clip-path:url(${below})}</style><clipPath ${id}>${STROKES.replaceAll('d=', `class="${below.slice(1)}" d=`)}</clipPath>`,
    ) + '<path clip-path="url(#a8)"/>',
  ],
  [
    'hundreds of filters',
    '<filter id="f"><feFlood/><feBlend/></filter>' + '<g filter="url(#f)"/>'.repeat(300),
  ],
  ['wide filters', `<filter id="f">${'<feConvolveMatrix/>'.repeat(20)}</filter><g filter="url(#f)"/>`],
  ['blurs', `<filter id="f">${'<feDropShadow/>'.repeat(9)}</filter>${'<g filter="url(#f)"/>'.repeat(9)}`],
  ['many layers', '<g opacity=".9"><path/></g>'.repeat(2000)],
  ['masks in styles', '<g style="mask-image:linear-gradient(red,blue)"/>'.repeat(400)],
  ['filters in styles', '<g filter="blur(9px) blur(9px)"/>'.repeat(300)],
  ['a picture inside a picture', '<image href=" Da&#9;ta:image/SVG+xml,x"/>'],
  ...['%61', 'a;', "a'", 'a b', 'a)', 'a#', 'a&#10;'].map(name => [
    `copies whose ids are written "${name}"`,
    levels((id, below) => {
      // The id must be what the address means after decoding. "%61" stands for "a" only in
      // addresses, and line breaks are dropped from them, so both cases keep ids such as "a3". The
      // name "a;" gives "a;3".
      const written = id.replace('"a', `"${name === '%61' ? 'a' : name.replace('&#10;', '')}`);
      // The space after the address is not part of the id. The check has to drop it to find the
      // element.
      return `<g ${written}>${`<use href="${below.replace('a', name)} "/>`.repeat(9)}</g>`;
    }),
  ]),
  [
    'a long path, drawn many times',
    `<path id="p" d="${'M0 0h9'.repeat(600)}"/>${'<use href="#p"/>'.repeat(2000)}`,
  ],
  [
    'a long text, drawn many times',
    `<text id="p">${'W'.repeat(3600)}</text>${'<use href="#p"/>'.repeat(2000)}`,
  ],
  [
    'curves that cross each other, drawn many times',
    `<path id="p" d="${'C9 0 0 9 9 9'.repeat(90)}"/>${'<use href="#p"/>'.repeat(350)}`,
  ],
  ['tiny dashes', '<circle r="200" stroke-dasharray=".01"/>'],
  ['dashes on a line of unknown length', '<g stroke-dasharray="9"><rect width="100%"/></g>'],
  ['nested variables', '<g style="--a:blur(1px);--b:var(--a) var(--a);filter:var(--b)"/>'],
  ['colours with escapes', '<path fill="u\\72l(\\23 a)"/>'],
])('%s are refused', (_, content) => expect(() => checkVector(svg(content))).toThrow('Too much'));

test('accepts a picture with much detail, and one that refers to itself', () => {
  const paints = Array.from(
    { length: 99 },
    (_, at) => `<linearGradient id="p${at}"><stop/><stop/></linearGradient>`,
  );
  // The nine paths may inherit the colour, so each gradient counts 1 + 9 = 10 times. At a cost of
  // about 3, that adds some 3,000 for all 99 groups, well below the limit.
  const shapes = paints.map((_, at) => `<g style="fill:url(#p${at})">${STROKES}</g>`);
  // The cost of a group is set to 0 while it is being counted, which ends the loop here.
  const own = '<g id="own"><use href="#own"/></g><x xmlns="y"/>';
  // Brackets of a colour don't make a variable a macro. The dashes add up to 13 and the outline
  // counts as 2π · 99 ≈ 622, which gives about 48 dashes.
  const styled = '<style>:root{--a:rgb(9,9,9)}</style><g stroke-dasharray="9 4px"><circle r="99"/></g>';
  expect(checkVector(svg('<defs>', ...paints, '</defs>', ...shapes, own, styled))).toContain(':root{--a');
});

/**
 * As a plain rule at the top level this would be kept. Only what surrounds it in each case gets it
 * removed.
 */
const BLUR = '.k{filter:blur(9px)}';
test.each([
  ['imported rules', `<style>@import url("data:text/css,${BLUR}");</style>`],
  ['rules with conditions', `<style>@media all{${BLUR}} @scope (svg){${BLUR}} @layer a{${BLUR}}</style>`],
  ['nested rules', `<style>svg{fill:red;${BLUR}}</style>`],
  [
    'animated styles',
    '<style>@keyframes m{to{filter:blur(9px)}}</style><set attributeName="filter" to="blur(9px)"/>',
  ],
  [
    'pages and their styles',
    `<foreignObject><p xmlns="http://www.w3.org/1999/xhtml">blur</p></foreignObject><style xmlns="http://www.w3.org/1999/xhtml">${BLUR}</style>`,
  ],
  ['elements of drawing programs', '<x:view xmlns:x="y">blur</x:view>'],
])('removes %s, and draws the rest', (_, content) => {
  // This stands before the root element, and only the root is written to the result.
  const sheet = `<?xml-stylesheet href="data:text/css,${BLUR}"?>`;
  const rest = '<style>.a{fill:red}</style><path class="a k"/>';
  const drawn = checkVector(sheet + svg(content, rest));
  expect(drawn).not.toContain('blur');
  expect(drawn).toMatch(/\.a\s*{\s*fill: ?red;?\s*}.*<path class="a k"/);
});
