// The selectors that a configuration asks for beside the screen's own elements.
import { SimpleSwitcher } from '../../controls/selectors/SimpleSwitcher';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { selectorOf, type Elements, type FilterControl } from './filterControls';
import { FilterBySaveWay } from './selectors/FilterBySaveWay';
import { InputSelector, type FilterInput } from './selectors/InputSelector';
import { SimpleDataSelector, type Toggle } from './selectors/SimpleDataSelector';
import { SimpleIntervalSelector } from './selectors/SimpleIntervalSelector';

type Maker = (node: INode, elements: Elements) => FilterControl | undefined;
type SwitcherItem = ConstructorParameters<typeof SimpleSwitcher>[0][number];

const SENDER = '[- FiltersController -]';

/** The elements that an attribute names; those that are missing or unfit are reported and left out. */
function named<T>(
  node: INode,
  attribute: string,
  elements: Elements,
  fits: (element: unknown) => boolean,
  level: 'warn' | 'error',
  fault: string,
): T[] {
  return XPath.string(node, attribute)
    .split('|')
    .flatMap(id => {
      const element = elements.get(id);
      if (fits(element)) return [element as T];
      QVLog[level](fault + id, SENDER);
      return [];
    });
}

const selectable = (element: unknown) => Interfaces.check(element, 'ISelectable');

function withLimits<T extends object>(selector: T, node: INode): T {
  if (XPath.exists(node, '@multiSelect'))
    Reflect.set(selector, 'multiSelect', XPath.boolean(node, '@multiSelect'));
  if (XPath.exists(node, '@minSelected'))
    Reflect.set(selector, 'minSelected', XPath.number(node, '@minSelected'));
  return selector;
}

const MAKERS: Readonly<Record<string, Maker>> = {
  bySaveWay: node => withLimits(new FilterBySaveWay(), node),

  switcher(node, elements) {
    const items = named<SwitcherItem>(
      node,
      '@group',
      elements,
      selectable,
      'warn',
      'init switchers(ISelectable) missing :',
    );
    return withLimits(new SimpleSwitcher(items, 0, true), node);
  },

  selector(node, elements) {
    const [toggle] = named<Toggle>(
      node,
      '@item',
      elements,
      selectable,
      'warn',
      'init selectors(ISelectable) missing :',
    );
    return toggle && new SimpleDataSelector(toggle);
  },

  abstractselector: (node, elements) =>
    named<FilterControl>(
      node,
      '@item',
      elements,
      element => !!selectorOf(element),
      'error',
      'init abstract selector(IDataSelector) failure:',
    )[0],

  multiselector(node, elements) {
    const fits = (element: unknown) => Interfaces.check(element, 'IMultiSelector');
    const [selector] = named<FilterControl>(
      node,
      '@item',
      elements,
      fits,
      'error',
      'init multiSelectors missing :',
    );
    if (Interfaces.check(selector, 'ISelectorWithDefaults') && XPath.exists(node, '@selectByDefault')) {
      selector.selectByDefault = XPath.string(node, '@selectByDefault');
    }
    return selector && withLimits(selector, node);
  },

  interval(node, elements) {
    const fits = (element: unknown) => !!selectorOf(element);
    const ends = named<NonNullable<ReturnType<typeof selectorOf>>>(
      node,
      '@group',
      elements,
      fits,
      'error',
      'init interval missing :',
    );
    return new SimpleIntervalSelector(
      ends,
      ends.map(() => 0),
    );
  },

  input(node, elements) {
    const [input] = named<FilterInput>(node, '@item', elements, Boolean, 'error', 'init input missing :');
    return input && new InputSelector(input);
  },
};

export function createSpecials(config: INode | null, elements: Elements): Map<string, FilterControl> {
  const specials = new Map<string, FilterControl>();
  for (const node of XPath.getChildren(config)) {
    const kind = XPath.nodeName(node);
    const special = Object.hasOwn(MAKERS, kind) ? MAKERS[kind]!(node, elements) : undefined;
    if (special) specials.set((special.name = XPath.string(node, '@id')), special);
  }
  return specials;
}
