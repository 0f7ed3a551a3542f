/** What a vector image may come to when it is drawn: elements, counted as often as they are drawn. */
const MOST = 20_000;
/** A mask, or a step of a filter, goes over every pixel; some look at hundreds of others for each. */
const WHOLE_AREA = /^(fe|mask$)/;
const AREA_COST = 50;
/** A blur goes over a larger area, several times. */
const BLUR = /^fe(GaussianBlur|DropShadow)$/;
const BLUR_COST = 500;
const WIDE_AREA = /^fe(Morphology|ConvolveMatrix|Turbulence)$/;
const WIDE_COST = 2000;
/** Of what is drawn apart, and then laid over the rest. */
const LAYER_COST = 12;
/** The look-up of a style rule takes as much of drawing an element, and so does each letter of its points and texts. */
const RULE_COST = 0.005;
const LETTER_COST = 0.04;
/** Curves that cross each other take far longer: one that is drawn over and over has no other purpose. */
const OUTLINE = /^(d|points)$/;
const COPIED_OUTLINE_COST = 0.3;
/** Refers to nothing, and takes its time only once. */
const BITMAP = /^data:image\/(png|jpe?g|gif|webp)[;,]/i;
const SVG = 'http://www.w3.org/2000/svg';
/** Pages within the picture, scripts, and what moves it: it stands still. */
const LEFT_OUT = /^(foreignObject|script|set|animate.*)$/;
/** Selectors that look at other elements beside the one and those around it can take for ever. */
const PLAIN = /^(?::root|[^:~+])+$/;
/** They are drawn only where something refers to them. */
const DEFINITION = /^(defs|symbol|pattern|mask|clipPath|marker|filter|linearGradient|radialGradient)$/;
const LINE = /^(path|circle|ellipse|rect|line|polyline|polygon)$/;
/** What says how often dashes fit into a line, beside the points of a path. */
const LENGTH = /^(r|rx|ry|width|height|[xy][12]|points|pathLength|vector-effect)$/;
/** What may end an id, beside the end of the value. */
const ENDS = ['\n', '"', "'", ')', ';'];
/** Nobody knows what a picture within the picture comes to. */
const NESTED = /data:\s*image\/svg/i;
/** An address that is written with escapes may mean any element. */
const isDisguised = (value: string) =>
  /#[^#\s;,)]*[%\\]/.test(value) || (value.includes('\\') && value.includes('('));

/** A variable that holds more than a word or a colour can double with each that uses it. */
const isMacro = (property: string, value: string) =>
  property.startsWith('--') && value.replace(/(?:rgb|hsl)a?\([^()]*\)/gi, '').includes('(');

/** What an address may refer to whose end isn't known. */
const idsIn = (text: string) => new Set(ENDS.map(end => /[^]*[^ ]/.exec(text.split(end, 1)[0]!)?.[0] ?? ''));

type Declared = readonly [property: string, value: string];

/** What drawing programs add for themselves has no style. */
const declarations = (style: CSSStyleDeclaration | undefined): Declared[] =>
  style ? Array.from(style, name => [name, style.getPropertyValue(name)]) : [];

/**
 * To be asked before a vector image is decoded: a few elements that draw each other can keep a page busy for ever. Answers
 * what is to be drawn: SVG elements, and the plain rules of their styles. What drawing programs add for themselves goes.
 */
export function checkVector(text: string): string {
  const image = new DOMParser().parseFromString(text, 'image/svg+xml');
  const root = image.documentElement;
  // In another encoding it may hold anything.
  if (root.namespaceURI !== SVG || image.querySelector('parsererror')) throw new Error('Broken');
  for (const element of image.querySelectorAll('*'))
    if (element.namespaceURI !== SVG || LEFT_OUT.test(element.localName)) element.remove();
  const rules = Array.from(image.querySelectorAll('style')).flatMap(keepPlainRules);
  const [drawnOnce, copied] = [new Map<Element, number>(), new Map<Element, number>()];

  function costOf(element: Element, costs = drawnOnce): number {
    const known = costs.get(element);
    if (known !== undefined) return known;
    // What refers to itself isn't drawn.
    costs.set(element, 0);
    let cost = 0;
    const add = (more: number) => {
      cost += more;
      if (cost > MOST) throw new Error('Too much to draw');
    };
    add(ownCost(element.localName) + rules.length * RULE_COST);
    for (const node of element.childNodes) if (node instanceof Text) add(node.length * LETTER_COST);
    for (const child of element.children) if (!DEFINITION.test(child.localName)) add(costOf(child, costs));
    for (const [property, written] of declaredBy(element, rules)) {
      if (BITMAP.test(written)) continue;
      // As in all addresses.
      const value = written.replace(/[\t\n\r]/g, '');
      if (NESTED.test(value) || isDisguised(value) || isMacro(property, value)) add(Infinity);
      add(value.length * (costs === copied && OUTLINE.test(property) ? COPIED_OUTLINE_COST : LETTER_COST));
      if (property === 'stroke-dasharray') add(dashesIn(element, value, rules));
      add(styleCost(property, value));
      for (const { index } of value.matchAll(/#/g)) {
        for (const id of idsIn(value.slice(index + 1))) {
          const drawn = image.getElementById(id);
          if (drawn) add(costOf(drawn, copied) * timesOf(element, property));
        }
      }
    }
    costs.set(element, cost);
    return cost;
  }

  costOf(root);
  return new XMLSerializer().serializeToString(root);
}

function ownCost(name: string): number {
  if (WIDE_AREA.test(name)) return WIDE_COST;
  if (BLUR.test(name)) return BLUR_COST;
  return WHOLE_AREA.test(name) ? AREA_COST : 1;
}

function styleCost(property: string, value: string): number {
  // An address is followed.
  if (/^(1|none|normal|url\([^)]*\))$/.test(value)) return 0;
  if (/^(opacity|mix-blend-mode)$/.test(property)) return LAYER_COST;
  if (property.includes('mask')) return AREA_COST * (value.split('(').length - 1);
  return /(filter|shadow)$/.test(property) ? (BLUR_COST / 2) * value.split(/[(,]/).length : 0;
}

const declaredBy = (element: Element, rules: readonly CSSStyleRule[]): Declared[] => [
  // What the attribute "style" says follows in plain form.
  ...Array.from(element.attributes, ({ localName, value }): Declared => [localName, value]).filter(
    ([name]) => name !== 'style',
  ),
  ...[element as SVGElement, ...rules.filter(({ selectorText }) => element.matches(selectorText))].flatMap(
    ({ style }) => declarations(style),
  ),
];

/** The sum of numbers; what depends on anything else may be as much as it likes. */
const sumOf = (text: string): number =>
  /[^\d\s.,e+-]/i.test(text.replaceAll('px', ''))
    ? Infinity
    : (text.match(/\d*\.?\d+(e[+-]?\d+)?/gi) ?? []).reduce((sum, number) => sum + Number(number), 0);

/** Each dash is drawn by itself, and a line may be longer than the picture. Dashes pass to all lines within. */
function dashesIn(element: Element, dashes: string, rules: readonly CSSStyleRule[]): number {
  if (dashes === 'none' || sumOf(dashes) === 0) return 0;
  const within = [element, ...element.querySelectorAll('*')];
  let length = 0;
  for (const line of within) {
    if (/^(use|text)$/.test(line.localName)) return Infinity;
    if (!LINE.test(line.localName)) continue;
    if (line.localName === 'path') length += (line as SVGPathElement).getTotalLength();
    for (const [property, value] of declaredBy(line, rules)) {
      if (LENGTH.test(property)) length += 2 * Math.PI * sumOf(value);
      // The points of a path that a style brings along.
      if (property === 'd' && value.includes('(')) return Infinity;
    }
  }
  return within.length + length / sumOf(dashes);
}

/** Markers stand at every point of a path, and like paints they pass to all elements within. */
function timesOf(element: Element, property: string): number {
  if (property.startsWith('marker')) return element.outerHTML.length;
  return /^(fill|stroke)/.test(property) ? 1 + element.querySelectorAll('*').length : 1;
}

/** Leaves of a style sheet what a drawing needs, and nothing that brings more rules along. */
function keepPlainRules(element: Element): CSSStyleRule[] {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(element.textContent ?? '');
  const rules = Array.from(sheet.cssRules).filter(
    (rule): rule is CSSStyleRule => 'selectorText' in rule && PLAIN.test(String(rule.selectorText)),
  );
  element.textContent = rules.map(({ selectorText, style }) => `${selectorText}{${style.cssText}}`).join('');
  return rules;
}
