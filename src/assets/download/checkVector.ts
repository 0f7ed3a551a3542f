/** Maximum cost of drawing a vector image. One element costs 1 each time it is drawn. */
const MOST = 20_000;
/** A mask or a filter step works on every pixel, and some steps read hundreds of other pixels for each. */
const WHOLE_AREA = /^(fe|mask$)/;
const AREA_COST = 50;
/** A blur works on a larger area, several times. */
const BLUR = /^fe(GaussianBlur|DropShadow)$/;
const BLUR_COST = 500;
const WIDE_AREA = /^fe(Morphology|ConvolveMatrix|Turbulence)$/;
const WIDE_COST = 2000;
/** Cost of an element that is drawn separately and then put on top of the rest. */
const LAYER_COST = 12;
/**
 * Costs of checking one style rule, and of one letter in points or texts, compared with drawing an element.
 */
const RULE_COST = 0.005;
const LETTER_COST = 0.04;
/** Curves that cross each other are much slower. No normal picture draws one many times. */
const OUTLINE = /^(d|points)$/;
const COPIED_OUTLINE_COST = 0.3;
/** Bitmaps can't refer to other elements, and are decoded only once. */
const BITMAP = /^data:image\/(png|jpe?g|gif|webp)[;,]/i;
const SVG = 'http://www.w3.org/2000/svg';
/** Elements that are removed: embedded pages, scripts and animations. */
const LEFT_OUT = /^(foreignObject|script|set|animate.*)$/;
/**
 * Matches simple selectors. Selectors that check other elements than the element itself and its ancestors can
 * be extremely slow.
 */
const PLAIN = /^(?::root|[^:~+])+$/;
/** Elements that are drawn only if another element refers to them. */
const DEFINITION = /^(defs|symbol|pattern|mask|clipPath|marker|filter|linearGradient|radialGradient)$/;
const LINE = /^(path|circle|ellipse|rect|line|polyline|polygon)$/;
/** Attributes other than the path that change how many dashes a line has. */
const LENGTH = /^(r|rx|ry|width|height|[xy][12]|points|pathLength|vector-effect)$/;
/** Characters that can end an id, in addition to the end of the value. */
const ENDS = ['\n', '"', "'", ')', ';'];
/** Pictures inside the picture are refused, because their cost is unknown. */
const NESTED = /data:\s*image\/svg/i;
/** True if an address contains escapes, because it may refer to any element. */
const isDisguised = (value: string) =>
  /#[^#\s;,)]*[%\\]/.test(value) || (value.includes('\\') && value.includes('('));

/**
 * True if a variable contains more than a word or a colour. The length of such variables can double with each
 * use.
 */
const isMacro = (property: string, value: string) =>
  property.startsWith('--') && value.replace(/(?:rgb|hsl)a?\([^()]*\)/gi, '').includes('(');

/** Returns all ids that an address may refer to, because its end is not clear. */
const idsIn = (text: string) => new Set(ENDS.map(end => /[^]*[^ ]/.exec(text.split(end, 1)[0]!)?.[0] ?? ''));

type Declared = readonly [property: string, value: string];

/** Elements of drawing programs have no style. */
const declarations = (style: CSSStyleDeclaration | undefined): Declared[] =>
  style ? Array.from(style, name => [name, style.getPropertyValue(name)]) : [];

/**
 * Checks a vector image. Call it before decoding, because a few elements that draw each other can block the
 * page forever.
 * Returns the image to draw: only SVG elements and simple style rules. Throws an error if it costs too much.
 */
export function checkVector(text: string): string {
  const image = new DOMParser().parseFromString(text, 'image/svg+xml');
  const root = image.documentElement;
  // A text in another encoding could contain anything.
  if (root.namespaceURI !== SVG || image.querySelector('parsererror')) throw new Error('Broken');
  for (const element of image.querySelectorAll('*'))
    if (element.namespaceURI !== SVG || LEFT_OUT.test(element.localName)) element.remove();
  const rules = Array.from(image.querySelectorAll('style')).flatMap(keepPlainRules);
  const [drawnOnce, copied] = [new Map<Element, number>(), new Map<Element, number>()];

  function costOf(element: Element, costs = drawnOnce): number {
    const known = costs.get(element);
    if (known !== undefined) return known;
    // An element that refers to itself isn't drawn.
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
      // Browsers ignore these characters in addresses.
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
  // References are counted separately.
  if (/^(1|none|normal|url\([^)]*\))$/.test(value)) return 0;
  if (/^(opacity|mix-blend-mode)$/.test(property)) return LAYER_COST;
  if (property.includes('mask')) return AREA_COST * (value.split('(').length - 1);
  return /(filter|shadow)$/.test(property) ? (BLUR_COST / 2) * value.split(/[(,]/).length : 0;
}

const declaredBy = (element: Element, rules: readonly CSSStyleRule[]): Declared[] => [
  // The "style" attribute is skipped here, because its declarations follow below.
  ...Array.from(element.attributes, ({ localName, value }): Declared => [localName, value]).filter(
    ([name]) => name !== 'style',
  ),
  ...[element as SVGElement, ...rules.filter(({ selectorText }) => element.matches(selectorText))].flatMap(
    ({ style }) => declarations(style),
  ),
];

/**
 * Returns the sum of the numbers in a text. If the text has anything else, the value is unknown and counts as
 * infinite.
 */
const sumOf = (text: string): number =>
  /[^\d\s.,e+-]/i.test(text.replaceAll('px', ''))
    ? Infinity
    : (text.match(/\d*\.?\d+(e[+-]?\d+)?/gi) ?? []).reduce((sum, number) => sum + Number(number), 0);

/**
 * Returns the number of dashes, because each is drawn separately. A line may be longer than the picture. All
 * lines inside the element inherit its dashes.
 */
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
      // A style can also set the points of a path.
      if (property === 'd' && value.includes('(')) return Infinity;
    }
  }
  return within.length + length / sumOf(dashes);
}

/**
 * Returns how many times a reference is drawn. Markers are drawn at each point of a path. All elements inside
 * inherit markers and colours.
 */
function timesOf(element: Element, property: string): number {
  if (property.startsWith('marker')) return element.outerHTML.length;
  return /^(fill|stroke)/.test(property) ? 1 + element.querySelectorAll('*').length : 1;
}

/** Keeps only the simple rules of a style sheet, and no rules that load or contain others. */
function keepPlainRules(element: Element): CSSStyleRule[] {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(element.textContent ?? '');
  const rules = Array.from(sheet.cssRules).filter(
    (rule): rule is CSSStyleRule => 'selectorText' in rule && PLAIN.test(String(rule.selectorText)),
  );
  element.textContent = rules.map(({ selectorText, style }) => `${selectorText}{${style.cssText}}`).join('');
  return rules;
}
