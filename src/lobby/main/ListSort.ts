import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Sort } from '../../core/lists/Sort';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { XPath } from '../../core/xml/XPath';
import type { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { chosenItem, fieldOf, selectorOf, type Selector } from '../filters/filterControls';
import { SortParser } from './SortParser';

/**
 * Sort order of a list, which the player chooses in a selector. The screen's configuration contains the
 * possible orders.
 */
export class ListSort {
  private _record = '';

  constructor(
    private readonly _screen: BuilderQVComponent,
    private readonly _selector: string,
    private readonly _entries: ArrayCollection,
  ) {}

  /** Offers the sort orders of a list. Applies the player's last choice with this name, or the default. */
  offer(list: string, name: string): void {
    this._record = `${InGameSettings.LOBBY_SORT_TYPE}/${name}`;
    const { selector } = this;
    const lists = XPath.getChildren(this._screen.config?.node(InGameSettings.SORT_TYPE));
    const node = lists.find(each => XPath.string(each, '@id') === list);
    const items = XPath.getChildren(node).map(item => XPath.getAttributes(item));
    if (!selector || !items.length) return;
    selector.dataProvider = new ArrayCollection(items);
    // If the stored order is not available, use the default. The order of the previous list must not stay.
    const ids = [AppSettings.string(this._record), XPath.string(node, '@default')];
    const index = ids.map(id => items.findIndex(item => item['id'] === id)).find(found => found >= 0);
    selector.selectedIndex = index ?? 0;
    if (index !== undefined) this.apply();
  }

  /** Stores and applies the player's choice. Returns false if that is the server's own order. */
  takeChosen(): boolean {
    AppSettings.setRecord(this._record, fieldOf(chosenItem(this.selector), 'id'));
    return this.apply();
  }

  private get selector(): Selector | undefined {
    return selectorOf(this._screen.elements.get(this._selector));
  }

  private apply(): boolean {
    const field = (name: string) => fieldOf(chosenItem(this.selector), name);
    const sort = field('sortField') ? new Sort() : null;
    if (sort)
      sort.fields = SortParser.parseSortFieldsString(
        field('sortField'),
        field('descending'),
        field('comparator'),
      );
    this._entries.sort = sort;
    this._entries.refresh();
    return !!sort;
  }
}
