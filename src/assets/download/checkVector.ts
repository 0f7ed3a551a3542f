/** What a vector image may come to when it is drawn: elements, counted as often as they are drawn. */
const MOST = 20_000;
/** A mask, or a step of a filter, goes over every pixel. */
const WHOLE_AREA = /^(fe|mask$)/;
const AREA_COST = 50;
/** The look-up of a style rule takes as much of drawing an element. */
const RULE_COST = 0.001;
/** They are drawn only where something refers to them. */
const DEFINITION = /^(defs|symbol|pattern|mask|clipPath|marker|filter|linearGradient|radialGradient)$/;
const REFERENCE = /#([^"')\s;]+)/g;

type Declared = readonly [property: string, value: string];

/** What drawing programs add for themselves has no style. */
const declarations = (style: CSSStyleDeclaration | undefined): Declared[] =>
  style ? Array.from(style, name => [name, style.getPropertyValue(name)]) : [];

/** To be asked before a vector image is decoded: a few elements that draw each other can keep a page busy for ever. */
export function checkVector(text: string): void {
  const image = new DOMParser().parseFromString(text, 'image/svg+xml');
  // In another encoding it may hold anything.
  if (image.querySelector('parsererror')) throw new Error('Broken');
  const rules = Array.from(image.styleSheets).flatMap(sheet => styleRules(sheet.cssRules));
  const costs = new Map<Element, number>();

  function costOf(element: Element): number {
    let cost = costs.get(element);
    if (cost !== undefined) return cost;
    // What refers to itself isn't drawn.
    costs.set(element, 0);
    cost = (WHOLE_AREA.test(element.localName) ? AREA_COST : 1) + rules.length * RULE_COST;
    for (const child of element.children) if (!DEFINITION.test(child.localName)) cost += costOf(child);
    for (const [property, value] of declaredBy(element, rules)) {
      // Nobody knows what a picture within the picture comes to.
      if (value.includes('data:image/svg')) cost = Infinity;
      for (const [, id = ''] of value.matchAll(REFERENCE)) {
        const drawn = image.getElementById(id);
        if (drawn) cost += costOf(drawn) * timesOf(element, property);
      }
    }
    if (cost > MOST) throw new Error('Too much to draw');
    costs.set(element, cost);
    return cost;
  }

  costOf(image.documentElement);
}

const declaredBy = (element: Element, rules: readonly CSSStyleRule[]): Declared[] => [
  ...Array.from(element.attributes, ({ localName, value }): Declared => [localName, value]),
  ...[element as SVGElement, ...rules.filter(({ selectorText }) => element.matches(selectorText))].flatMap(
    ({ style }) => declarations(style),
  ),
];

/** Markers stand at every point of a path, and like paints and variables they pass to all elements within. */
function timesOf(element: Element, property: string): number {
  if (/^(marker|--)/.test(property)) return element.outerHTML.length;
  return /^(fill|stroke)/.test(property) ? 1 + element.querySelectorAll('*').length : 1;
}

const styleRules = (rules: CSSRuleList): CSSStyleRule[] =>
  Array.from(rules).flatMap(rule => [
    ...('selectorText' in rule ? [rule as CSSStyleRule] : []),
    ...('cssRules' in rule ? styleRules((rule as CSSGroupingRule).cssRules) : []),
  ]);
