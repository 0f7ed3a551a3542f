/*
 * Keeps the elements of a component in step with a list in its params. The constructor subscribes
 * to changes of the params and draws at once. On each redraw, elements that have lost their entry
 * are removed through the owner. Each remaining entry is stored in the params under its own key,
 * and its element is built if it is missing and then gets the data.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { RootContainer } from '../../display/objects/RootContainer';
import type { CollectionItem } from '../../framework/layout/layoutTypes';
import { ITEM_TAGS, mustacheNode } from '../params/templates';
import { CompositeKeys, CompositeLocalVar } from '../params/vocabulary';
import type { ElementOwner } from './ElementOwner';

export type CollectionElement = RootContainer & CollectionItem;

/**
 * An empty list and a value that isn't a list differ: the first makes `redraw` remove all
 * elements, the second gives undefined and leaves them as they are.
 */
function entriesOf(list: unknown): readonly unknown[] | undefined {
  if (Interfaces.check(list, 'IList'))
    return Array.from({ length: list.length }, (_, index) => list.getItemAt(index));
  return Array.isArray(list) ? list : undefined;
}

/**
 * Element "Collection". Its owner builds one element for each entry of a list in the params. Existing
 * elements only get new data. Raises "change" when the number of elements has changed.
 */
export class CompositeCollection extends EventCaller {
  /** "from" or "from:to". Only `from` limits the items. */
  readonly range: string;

  private readonly _items: (CollectionElement | undefined)[] = [];
  private readonly _source: string;
  private readonly _template: INode;
  private readonly _container: string;
  private _from: number;

  constructor(
    config: INode,
    private readonly _owner: ElementOwner,
  ) {
    super();
    const source = XPath.string(config, '@source');
    if (!source.startsWith(CompositeLocalVar)) {
      throw new Error("[composite] Collection attribute @source should start with '$'..");
    }
    // Must be set before the first redraw below, because `drawItem` builds the element names from
    // it.
    this.name = XPath.string(config, CompositeKeys.NAME);
    this._source = source.slice(1);
    this._template = XPath.firstChildNode(config) ?? {};
    this._container = XPath.string(config, CompositeKeys.CONTAINER);
    this.range = XPath.string(config, '@range');
    // "2:5" gives 2. Text without a number gives 0.
    this._from = Number(this.range.split(':')[0]) || 0;
    _owner.params.addEvent(SimpleCall.CHANGE, this.eventListenerParamsChange, this);
    this.redraw();
  }

  /** Doesn't destroy the items, because they belong to the owner. */
  override destructor(): void {
    this._owner.params.removeEvent(SimpleCall.CHANGE, this.eventListenerParamsChange, this);
    this._items.length = 0;
    super.destructor();
  }

  /** By index. Items before the range are missing. */
  get items(): readonly (CollectionElement | undefined)[] {
    return this._items;
  }

  redraw(from = this._from): void {
    this._from = from;
    const { _items: items, _owner: owner } = this;
    const entries = entriesOf(owner.params.extractLocalData(this._source));
    if (!entries) return;
    const slots = items.length;
    // With 5 slots, 4 entries and a new `from` of 2, this empties slots 4, 1 and 0, while 2 and 3
    // keep their elements.
    for (let index = slots - 1; index >= 0; index--) {
      if (index >= from && index < entries.length) continue;
      const item = items[index];
      items[index] = undefined;
      if (item) owner.removeComponent(item);
    }
    items.length = Math.min(slots, entries.length);
    for (let index = from; index < entries.length && !this.destroyed; index++)
      this.drawItem(index, entries[index]);
    if (items.length !== slots) this.callEvent(SimpleCall.CHANGE);
  }

  private drawItem(index: number, data: unknown): void {
    const owner = this._owner;
    // A dot would split the key into a path, so entry 2 of "room.players" gets "room+players+2".
    // This also differs from "room", the name that the change listener looks for.
    const key = `${this._source.replaceAll('.', '+')}+${index}`;
    // Comes before the building, because the template receives the key and can refer to the entry
    // by it.
    owner.params.assignData(key, data, typeof data);
    let item = this._items[index];
    if (!item) {
      item = owner.createComponent(
        mustacheNode(this._template, { key, index }, ITEM_TAGS),
        key,
      ) as CollectionElement;
      this._items[index] = item;
      owner.addComponent(item, `${this.name}+${index}`, this._container);
    }
    if (Interfaces.check(item, 'IDataElement')) item.data = data;
  }

  private eventListenerParamsChange(_type: string, _target: unknown, keys: ReadonlySet<string>): void {
    // A list at "room.players" is redrawn when "room" changes, whichever part of it is new.
    if (keys.has(this._source.split('.', 1)[0]!)) this.redraw();
  }
}

Interfaces.mark(CompositeCollection, 'ICollection');
