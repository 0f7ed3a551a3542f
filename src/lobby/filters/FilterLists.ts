import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { DataService } from '../../data/DataService';
import { ClientCurrency } from '../../format/money/ClientCurrency';
import { Filtration } from '../../sessions/games/Filtration';
import { itemsOf, type FilterItem } from '../../sessions/games/Filtration.providers';
import { OTHER_FORMAT_ITEM, OTHER_FORMAT_POSTFIX } from './rowTest';

function readList(node: INode): ArrayCollection {
  const auto = XPath.string(node, '@auto');
  const type = XPath.string(node, '@type');
  const addAll = XPath.string(node, '@addAll') === 'true';
  if (auto === Filtration.MODES)
    return Filtration.generateFiltersWallets(ClientCurrency.instance.wallets, type, addAll);
  if (auto === Filtration.GAMES) return Filtration.generateGames(type, addAll);
  return new ArrayCollection(
    XPath.getChildren(node).map(child => {
      const fields = { ...XPath.getAttributes(child) };
      return (!Object.keys(fields).length && XPath.string(child)) || fields;
    }),
  );
}

/** Lists of values for the filters, by id. */
export class FilterLists {
  private readonly _lists = new Map<string, ArrayCollection | null>();
  private readonly _defaults = new Map<string, string>();
  /** All items that the client knows. The server offers a part of them. */
  private readonly _originals = new Map<string, readonly FilterItem[]>();
  /** Configurations of the lists of games. */
  private readonly _games = new Map<string, INode>();
  /** Path in the data tree with the items that the server offers, for each list. */
  private readonly _offers = new Map<string, string>();

  constructor(data: INode | null = null) {
    for (const node of XPath.getChildren(data)) {
      const id = XPath.string(node, '@id');
      const list = readList(node);
      Filtration.validateProviderModeCash(list, ClientCurrency.instance.wallets);
      this.set(id, list, XPath.string(node, '@selectByDefault'));
      if (XPath.string(node, '@auto') === Filtration.GAMES) this._games.set(id, node);
      if (XPath.string(node, '@storeOriginal') === 'true') this._originals.set(id, list.toArray());
      if (XPath.exists(node, '@offered')) this._offers.set(id, XPath.string(node, '@offered'));
    }
    this.refresh();
  }

  /** Paths in the data tree with the items that the server offers. */
  get offers(): string[] {
    return [...this._offers.values()];
  }

  has(id: string): boolean {
    return this._lists.has(id);
  }

  get(id: string): ArrayCollection | null {
    return this._lists.get(id) ?? null;
  }

  defaultsOf(id: string): string {
    return this._defaults.get(id) ?? '';
  }

  set(id: string, list: ArrayCollection | null, selectByDefault = ''): void {
    Filtration.checkProviderForKeys(list, id);
    this._lists.set(id, list);
    if (selectByDefault) this._defaults.set(id, selectByDefault);
  }

  /**
   * Updates the lists with the games and formats that the server offers. It sends these only after the lobby
   * has opened.
   */
  refresh(): void {
    for (const [id, node] of this._games) this.replace(id, readList(node));
    for (const [id, path] of this._offers) {
      const formats = this.formats(id, itemsOf(DataService.getData(path)) as { name: string }[]);
      const all = this._originals.get(id)?.find(({ special }) => special === Filtration.ALL);
      if (all && formats.length) formats.addItemAt(all, 0);
      this.replace(id, formats);
    }
  }

  /**
   * Returns the items for the server's formats, in the server's order. The last item is for all other
   * formats.
   */
  formats(id: string, offered: readonly { readonly name: string }[]): ArrayCollection<FilterItem> {
    const known = this._originals.get(id);
    if (!known) {
      QVLog.warn(`The filter ${id} has no original: call storeOriginal first`, this);
      return new ArrayCollection();
    }
    const items = offered.flatMap(({ name }): FilterItem[] => {
      const item = known.find(({ value }) => value === name);
      if (!item) QVLog.error(`${name} came from the server, but this is not the case in local formats`, this);
      return item ? [item] : [];
    });
    const other = known.find(item => item['data'] === OTHER_FORMAT_ITEM);
    const rest = known.filter(item => item !== other && item.value && !items.includes(item));
    if (other && rest.length) {
      if (!other['configured']) other.value = rest.map(({ value }) => value + OTHER_FORMAT_POSTFIX).join('|');
      other['configured'] = true;
      items.push(other);
    }
    return new ArrayCollection(items);
  }

  /** Replaces a list only if it has changed, so that controls keep their selection. */
  private replace(id: string, list: ArrayCollection): void {
    if (!ObjectUtils.isEqual(list.source, this._lists.get(id)?.source)) this._lists.set(id, list);
  }
}
