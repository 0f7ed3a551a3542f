// Creates the selectors that a configuration defines in addition to the screen's elements.
import { SimpleSwitcher } from '../../controls/selectors/SimpleSwitcher';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { selectorOf, type Elements, type FilterControl } from './filterControls';
import { FilterBySaveWay } from './selectors/FilterBySaveWay';
import { InputSelector } from './selectors/InputSelector';
import { SimpleDataSelector } from './selectors/SimpleDataSelector';
import { SimpleIntervalSelector } from './selectors/SimpleIntervalSelector';

/**
 * The test only has to return something truthy, so `selectorOf`, which returns the selector
 * itself, can serve as one.
 */
type Requirement = readonly [
  attribute: '@item' | '@group',
  fits: (element: unknown) => unknown,
  level: 'warn' | 'error',
  fault: string,
];

const SENDER = '[- FiltersController -]';

const isSelectable = (element: unknown) => Interfaces.check(element, 'ISelectable');
const isMultiSelector = (element: unknown) => Interfaces.check(element, 'IMultiSelector');

/**
 * For each kind: the attribute with the names of its elements, the test for them, and the log message for
 * others.
 */
const REQUIREMENTS: Readonly<Record<string, Requirement>> = {
  switcher: ['@group', isSelectable, 'warn', 'init switchers(ISelectable) missing :'],
  selector: ['@item', isSelectable, 'warn', 'init selectors(ISelectable) missing :'],
  abstractselector: ['@item', selectorOf, 'error', 'init abstract selector(IDataSelector) failure:'],
  multiselector: ['@item', isMultiSelector, 'error', 'init multiSelectors missing :'],
  interval: ['@group', selectorOf, 'error', 'init interval missing :'],
  input: ['@item', Boolean, 'error', 'init input missing :'],
};

/** Returns the elements of a selector. Logs and skips those that are missing or don't fit. */
function elementsOf(node: INode, elements: Elements): unknown[] {
  // A kind without a requirement, such as `bySaveWay`, uses no elements of the screen.
  const requirement = REQUIREMENTS[XPath.nodeName(node)];
  if (!requirement) return [];
  const [attribute, fits, level, fault] = requirement;
  const ids = XPath.string(node, attribute).split('|');
  // Every unsuitable id is logged, but the others are still used in their configured order. For
  // "a|b|c" without a "b", the maker gets a and c.
  for (const id of ids) if (!fits(elements.get(id))) QVLog[level](fault + id, SENDER);
  return ids.map(id => elements.get(id)).filter(fits);
}

/**
 * Changes the given selector and returns the same object. A limit that the configuration doesn't
 * mention keeps the value that the selector already has.
 */
function withLimits<T extends object>(selector: T, node: INode): T {
  if (XPath.exists(node, '@multiSelect'))
    Reflect.set(selector, 'multiSelect', XPath.boolean(node, '@multiSelect'));
  if (XPath.exists(node, '@minSelected'))
    Reflect.set(selector, 'minSelected', XPath.number(node, '@minSelected'));
  return selector;
}

/**
 * Makers get only the elements that passed the test. Those that need one element take the first,
 * and return nothing if there is none. A switcher or an interval is created even from an empty
 * list.
 */
const MAKERS: Readonly<Record<string, (node: INode, elements: any[]) => FilterControl | undefined>> = {
  bySaveWay: node => withLimits(new FilterBySaveWay(), node),
  switcher: (node, items) => withLimits(new SimpleSwitcher(items, 0, true), node),
  selector: (_node, [toggle]) => toggle && new SimpleDataSelector(toggle),
  // This is the screen's own element and not a wrapper, so the name that `createSpecials` assigns
  // replaces the element's earlier name.
  abstractselector: (_node, [selector]) => selector,
  multiselector(node, [selector]) {
    // The default is set only on selectors that support it; the limits below apply to any multiple
    // selector.
    if (Interfaces.check(selector, 'ISelectorWithDefaults') && XPath.exists(node, '@selectByDefault')) {
      selector.selectByDefault = XPath.string(node, '@selectByDefault');
    }
    return selector && withLimits(selector, node);
  },
  interval: (_node, ends) => new SimpleIntervalSelector(ends),
  input: (_node, [input]) => input && new InputSelector(input),
};

/**
 * Creates the selectors in the order of the configuration and returns them by id. If an id occurs
 * twice, the later selector replaces the earlier one in the map. The map of elements itself isn't
 * changed.
 */
export function createSpecials(config: INode | null, elements: Elements): Map<string, FilterControl> {
  const specials = new Map<string, FilterControl>();
  for (const node of XPath.getChildren(config)) {
    const kind = XPath.nodeName(node);
    // The check for an own property keeps a node with a name such as "constructor" from finding an
    // inherited function.
    const special = Object.hasOwn(MAKERS, kind) ? MAKERS[kind]!(node, elementsOf(node, elements)) : undefined;
    // The selector's name and its key in the map must be the same, because a filters screen looks
    // up the setting of a selector by its name.
    if (special) specials.set((special.name = XPath.string(node, '@id')), special);
  }
  return specials;
}
