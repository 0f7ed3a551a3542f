/*
 * Reads rules from a configuration and applies them whenever a controlling element is selected or
 * deselected. The config has to be set first; setElements then supplies the named elements and
 * reads the rules once. Each rule is stored in a map by the name of its target, and the target's
 * select event leads back to the items listed there. Items changed this way can be targets
 * themselves, so one selection can run through several rules.
 */
import { Interfaces, type Markers } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { Elements, Selectable } from './elementMarkers';

type EnableElement = Markers['IEnableElement'];
type Predicate = (element: EnableElement) => boolean;
/** Items that a target controls, by the name of the target. */
type Rules = Map<string, EnableElement[]>;

/**
 * Enables, disables and selects elements depending on the selection of others, with rules from the
 * configuration.
 */
export class EnableSwitcher extends InteractiveContainer {
  private _config: INode | null = null;
  private _configured = false;
  private _elements: Elements = new Map();
  private readonly _enablers: Rules = new Map();
  private readonly _disablers: Rules = new Map();
  private readonly _deSelectors: Rules = new Map();
  private readonly _antagonistSelectors: Rules = new Map();
  private readonly _enableConditions = new Map<EnableElement, Predicate>();

  private readonly _rules: Readonly<Record<string, Rules>> = {
    enabler: this._enablers,
    disabler: this._disablers,
    deSelector: this._deSelectors,
    antagonist: this._antagonistSelectors,
  };
  private readonly _predicates: Readonly<Record<string, Predicate>> = {
    isDataProviderLengthMoreThan1: element => this.isDataProviderLengthMoreThan1(element),
  };

  constructor() {
    super();
    this.visible = false;
  }

  override destructor(): void {
    for (const rules of Object.values(this._rules)) {
      // Listeners go first, because selectable() needs both the rule keys and the element map that
      // are emptied below.
      for (const target of rules.keys()) {
        this.selectable(target)?.removeEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
      }
      rules.clear();
    }
    this._enableConditions.clear();
    this._elements = new Map();
    super.destructor();
  }

  get config(): INode | null {
    return this._config;
  }

  set config(value: INode | null) {
    this._config = value;
    if (this._configured) throw new Error('Set config before configurate');
  }

  setElements(elements: Elements): void {
    this._elements = elements;
    this.configurate();
  }

  configurate(): void {
    if (this._configured) return;
    this._configured = true;
    const rules = XPath.getChildren(this._config);
    // Conditions are read before the other rules, because readRule applies its rule at once and
    // isEnabled already asks for the conditions then.
    for (const rule of rules) if (XPath.nodeName(rule) === 'enableCondition') this.readCondition(rule);
    for (const rule of rules) this.readRule(rule);
  }

  /** Applies all rules again. */
  redraw(): void {
    for (const rules of Object.values(this._rules)) {
      for (const target of rules.keys()) this.refreshSelected(target);
    }
  }

  isDataProviderLengthMoreThan1(element: object): boolean {
    return ((element as { dataProvider?: { length: number } | null }).dataProvider?.length ?? 0) > 1;
  }

  private readCondition(rule: INode): void {
    const predicate = this._predicates[XPath.string(rule, '@condition')];
    if (!predicate) return;
    for (const item of this.findElements(rule)) this._enableConditions.set(item, predicate);
  }

  private readRule(rule: INode): void {
    const name = XPath.string(rule, '@target');
    const target = this.selectable(name);
    if (!target) return;
    const rules = this._rules[XPath.nodeName(rule)];
    // Several rules of one kind for the same target add up: enablers of "a" with items "c" and
    // then "d" give the list c, d.
    rules?.set(name, [...(rules.get(name) ?? []), ...this.findElements(rule)]);
    target.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    this.refreshSelected(name);
  }

  private selectable(name: string): Selectable | null {
    return Interfaces.cast(this._elements.get(name), 'ISelectable');
  }

  private findElements(rule: INode): EnableElement[] {
    const items = XPath.string(rule, '@items').split('|');
    return items
      .map(name => this._elements.get(name))
      .filter(element => Interfaces.check(element, 'IEnableElement'));
  }

  private refreshSelected(name: string): void {
    const target = this.selectable(name);
    if (!target) return;
    // Enablers come before disablers, so a selected disabler wins if the target has both for one
    // item. Deselecting a disabler doesn't enable its items again; they wait until one of their
    // enablers is refreshed.
    for (const item of this._enablers.get(name) ?? []) item.enabled = this.isEnabled(item);
    if (target.selected) {
      for (const item of this._disablers.get(name) ?? []) item.enabled = false;
      for (const item of this._deSelectors.get(name) ?? []) select(item, false);
    }
    // Works in both directions, unlike a deselector: the item is selected when the target is
    // deselected, and the reverse.
    for (const item of this._antagonistSelectors.get(name) ?? []) select(item, !target.selected);
  }

  /** True if all enablers of the item are selected. */
  private isEnabled(item: EnableElement): boolean {
    // Looks through the enablers of all targets, not just the one that changed. If "a" and "b"
    // both enable "c", selecting "a" alone leaves "c" disabled.
    for (const [name, items] of this._enablers) {
      if (items.includes(item) && !this.selectable(name)?.selected) return false;
    }
    // The condition is asked only after the enablers agree. An item without one is enabled.
    return this._enableConditions.get(item)?.(item) ?? true;
  }

  private eventListenerSelect(_type: string, target: unknown): void {
    // The event brings the element, but the rules are stored by name. The loop doesn't stop at the
    // first match, since one element can have several names.
    for (const [name, element] of this._elements) if (element === target) this.refreshSelected(name);
  }
}

Interfaces.mark(EnableSwitcher, 'IElementsDependent', 'IElementController', 'IQVRender');

function select(item: unknown, selected: boolean): void {
  // The comparison ends chains of events. If "a" and "b" are antagonists of each other, selecting
  // "a" deselects "b", whose event asks for "a" to be selected; it already is, so nothing more
  // happens.
  if (Interfaces.check(item, 'ISelectable') && item.selected !== selected) item.selected = selected;
}
