/*
 * Checks a layout tree from its root down and reports unknown attributes, invalid values,
 * undefined constants and missing targets to the shared `Content`. The caller describes the
 * surroundings in a `LayoutScope`, because only it knows which elements exist and which theme
 * applies. The checker keeps no state about a layout, so one instance serves builds, controls and
 * components.
 */
import type { Content } from './Content';
import type { Attribute, Tag } from './Tag';

export interface LayoutScope {
  theme: string;
  /** True if an element with this name exists. */
  hasElement(name: string): boolean;
  /** The object that should have the element, for error messages. */
  owner: string;
  /** Additional attributes that the root may have. */
  rootWords?: readonly string[];
}

/**
 * Adds the limits of a length: `pTop` gives `pTop`, `minPTop` and `maxPTop`. The name must not be
 * empty.
 */
const withBounds = (name: string) => {
  const rest = name[0]!.toUpperCase() + name.slice(1);
  return [name, `min${rest}`, `max${rest}`];
};
const SIDES = ['Top', 'Left', 'Right', 'Bottom'];
const LENGTHS = new Set([
  ...[
    'width',
    'height',
    'padding',
    'margin',
    'mGap',
    ...SIDES.flatMap(side => [`p${side}`, `m${side}`]),
  ].flatMap(withBounds),
  'pivot',
  'pivotX',
  'pivotY',
]);
const DATA_LENGTHS = new Set([
  'hGap',
  'vGap',
  'blockMaxWidth',
  'minBlockWidth',
  'maxBlockWidth',
  'minBlockHeight',
  'maxBlockHeight',
]);

const ANY = /(?:)/;
const BOOLEAN = /^(true|false)$/;
/** Attributes that are not lengths, with their valid values. */
const WORDS: Record<string, RegExp> = {
  id: ANY,
  target: ANY,
  enabler: ANY,
  listenVars: ANY,
  relative: BOOLEAN,
  enabled: BOOLEAN,
  type: /^(simple|h|v|grid|mason|hc|vc)$/,
  box: /^(simple|cs|o|as|s|tl)$/,
  align: /^(a|(maxWidth|maxHeight|[vtbhlrc]|[ ,|])+)$/,
  ignore: /^(x|y|width|height|[ ,|])+$/,
};
const DATA_WORDS: Record<string, RegExp> = {
  id: ANY,
  path: ANY,
  required: BOOLEAN,
  // A layout's requirements for the pots of a table.
  boards: /^[23]$/,
  // A layout's requirements for a seat.
  mainSeat: BOOLEAN,
  avatar: BOOLEAN,
  tableIndex: /^\d+$/,
  rows: /^\d+$/,
  columns: /^\d+$/,
  hTiles: BOOLEAN,
  vTiles: BOOLEAN,
};

/**
 * A number, then an optional unit, then an optional suffix. `50%w` and `-.5sp+r` match, but `50px`
 * doesn't.
 */
const LENGTH = /^[-+]?(\d+\.?\d*|\.\d+)(%[wh]?|hl|space|sp)?(\+r|\+c|-r)?$/;
/**
 * Names after `#` that are accepted without a constant of that name.
 */
const OWN_VALUES = ['coreWidth', 'coreHeight', 'rDefaultWidth', 'rDefaultHeight'];

/** Checks the attributes, lengths, constants and targets of layouts. */
export class LayoutChecker {
  /** Variables that the client sets at runtime. */
  private readonly variables: ReadonlySet<string>;

  constructor(private readonly content: Content) {
    // Finds names in code such as `VAR_TOP = 'ScreenTop'` and `setVar('ScreenTop'`.
    this.variables = content.code.values(/(?:\bVAR_\w+ =|setVar\()\s*'([\w.]+)'/g);
  }

  check(tag: Tag, scope: LayoutScope, isRoot = true): void {
    const [lengths, words] = tag.name === 'data' ? [DATA_LENGTHS, DATA_WORDS] : [LENGTHS, WORDS];
    for (const attribute of tag.attributes) {
      const { name, value } = attribute;
      // `Object.hasOwn` keeps inherited names such as `constructor` from counting as known
      // attributes.
      const isKnown = lengths.has(name) || Object.hasOwn(words, name);
      if (!isKnown && !(isRoot && scope.rootWords?.includes(name)))
        this.content.report(attribute, `layouts have no attribute "${name}"`);
      // A value with `{{` is a template that is filled in later, so it can't be judged here. Root
      // words also stop here, so only their names are checked.
      if (!isKnown || !value || value.includes('{{')) continue;
      // Lengths must be handled first, because `words` has no pattern for them.
      if (lengths.has(name)) this.checkLength(attribute, scope.theme);
      else if (!words[name]!.test(value))
        this.content.report(attribute, `"${value}" is no ${name} of a layout`);
      else if (name === 'target' || name === 'enabler') this.checkPaths(attribute, scope);
    }
    // The owner of the layout reads the contents of `data`, so skip them.
    if (tag.name !== 'data') for (const child of tag.children) this.check(child, scope, false);
  }

  private checkLength(attribute: Attribute, theme: string): void {
    const { value } = attribute;
    if (!value.startsWith('#')) {
      if (!LENGTH.test(value)) this.content.report(attribute, `"${value}" is no length`);
      return;
    }
    if (OWN_VALUES.includes(value.slice(1))) return;
    // `#calc(gap*2+ScreenTop)` splits into `gap`, `2`, `ScreenTop` and empty strings at the ends.
    // Outside `#calc` there is one name, as in `#gap` or `#-gap`.
    const operands = value.startsWith('#calc')
      ? value.replaceAll('#calc', '').split(/[-#@+*/()\s]+/)
      : [value.replace(/^#~?-?/, '')];
    for (const name of operands) {
      // Skips numbers, the empty strings from the split and variables, which leaves `gap` to be
      // looked up as a constant.
      if (/^(\d|$)/.test(name) || this.variables.has(name)) continue;
      this.content.require('constant', theme, name, attribute);
    }
  }

  /**
   * Takes `hasElement` out of the scope and calls it alone, so an implementation must not use
   * `this`.
   */
  private checkPaths(attribute: Attribute, { hasElement, owner }: LayoutScope): void {
    for (const path of attribute.value.replace(/^\{|\}$/g, '').split(/[|&]/)) {
      // Every part of the pattern may be empty, so it matches any path. `!#count` gives the mark
      // `#` and the name `count`, and anything after a dot is ignored.
      const [, mark, name = ''] = /^!?([#>@]?)([^.]*)/.exec(path)!;
      // A mark refers to an element. Without one, the name must be `this` or a word in the code.
      const isThere = mark ? hasElement(name) : name === 'this' || this.content.code.words.has(name);
      if (!isThere)
        this.content.report(attribute, `no ${attribute.name} "${path}" in ${mark ? owner : 'the code'}`);
    }
  }
}
