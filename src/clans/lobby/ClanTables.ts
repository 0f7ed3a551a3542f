import { TButton } from '../../controls/buttons/TButton';
import { List } from '../../controls/lists/List';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Sort } from '../../core/lists/Sort';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { chosenItem, fieldOf, selectorOf } from '../../lobby/filters/filterControls';
import { FiltersController } from '../../lobby/filters/FiltersController';
import { FiltersRequestMerger } from '../../lobby/filters/FiltersRequestMerger';
import { SortParser } from '../../lobby/main/SortParser';
import { NetworkDataParser } from '../../net/parsers/records/NetworkDataParser';
import { LobbyMode } from '../../net/vocabulary/lobby/LobbyMode';
import { PokerProtocol } from '../../net/vocabulary/protocol/PokerProtocol';
import { showElements } from '../parts';

const FILTRATION = InGameSettings.CLAN_FILTERS;
const SORT_ID = 'clans';

/** The tables of a clan's lobby, filtered and sorted as the player has chosen for that clan. */
export class ClanTables {
  readonly filters = new FiltersController();
  private readonly _merger = Object.assign(new FiltersRequestMerger(), { localFiltrationEnabled: true });
  private readonly _rows = new ArrayCollection();
  private _clanId = '';
  /** Emptied, and no answer since. */
  private _loading = true;

  constructor(private readonly _screen: BuilderQVComponent) {
    this._rows.addEvent(SimpleCall.CHANGE, this.drawBlank, this);
  }

  destructor(): void {
    for (const part of [this.filters, this._merger, this._rows]) part.destructor();
  }

  get grid(): List | undefined {
    return this._screen.element('tablesList', List);
  }

  /** What the server is to filter by. */
  get request(): INode | undefined {
    return this._merger.getRequest('server');
  }

  /** Takes what is stored for a clan: the screen of filters may have changed it. */
  show(clanId: string): void {
    if (clanId !== this._clanId) this.clear();
    this._clanId = clanId;
    if (this.grid) this.grid.dataProvider = this._rows;
    this.filters.saveRoot = `${FILTRATION}${clanId}/`;
    this.filters.refreshTree();
    this.takeFilters();
    this.refreshSortControl();
  }

  takeFilters(): void {
    const { filters, _merger: merger } = this;
    merger.setRequest(FILTRATION, 'server', filters.request);
    merger.setRequest(FILTRATION, 'pseudo', filters.requestPseudo);
    merger.setRequest(FILTRATION, 'local', filters.requestLocal);
    merger.setLocalActivity(FILTRATION, filters.localFiltrationIsActive);
    this._rows.filterFunction = merger.getFilterFunction();
    this._rows.refresh();
    this.drawBlank();
    const button = this._screen.element('buttonFilters', TButton);
    if (button) button.selected = filters.anyFiltrationIsActive;
  }

  clear(): void {
    this._loading = true;
    this._rows.removeAll();
    this.scrollToTop();
    this.drawBlank();
  }

  /** "SingleTables" replaces the rows, "NewTables" adds to them. */
  fill(answer: INode, runtimeOffset: number): void {
    const rows = new ArrayCollection();
    NetworkDataParser.tables(answer, rows, LobbyMode.MODE_SINGLE, runtimeOffset);
    const kept = XPath.nodeName(answer) === PokerProtocol.AD_NEW_TABLES ? this._rows.source : null;
    this._loading = false;
    this._rows.source = [...(kept ?? []), ...rows.toArray()];
  }

  scrollToTop(): void {
    if (this.grid?.scroller) this.grid.scroller.vPosition = 0;
  }

  takeChosenSort(): void {
    AppSettings.setRecord(this.sortRecord, fieldOf(chosenItem(this.sortSelector), 'id'));
    this.sortBy(chosenItem(this.sortSelector));
  }

  private get sortSelector() {
    return selectorOf(this._screen.elements.get('tablesSort'));
  }

  private get sortRecord(): string {
    return `${InGameSettings.LOBBY_SORT_TYPE}/${this._clanId}`;
  }

  private refreshSortControl(): void {
    const selector = this.sortSelector;
    const modes = XPath.getChildren(this._screen.config?.node(InGameSettings.SORT_TYPE));
    const mode = modes.find(node => XPath.string(node, '@id') === SORT_ID);
    const items = XPath.getChildren(mode).map(item => XPath.getAttributes(item));
    if (!selector || !items.length) return;
    selector.dataProvider = new ArrayCollection(items);
    const id = AppSettings.string(this.sortRecord) || XPath.string(mode, '@default');
    const index = items.findIndex(item => item['id'] === id);
    selector.selectedIndex = id ? index : 0;
    this.sortBy(items[index]);
  }

  private sortBy(item: Parameters<typeof fieldOf>[0]): void {
    const field = (name: string) => fieldOf(item, name);
    const sort = field('sortField') ? new Sort() : null;
    if (sort)
      sort.fields = SortParser.parseSortFieldsString(
        field('sortField'),
        field('descending'),
        field('comparator'),
      );
    this._rows.sort = sort;
    this._rows.refresh();
  }

  private drawBlank(): void {
    const blank = !this._rows.length && !this._loading;
    const narrowed = this.filters.anyFiltrationIsActive || !!this._rows.source?.length;
    showElements(this._screen, {
      listLoading: !this._rows.length && this._loading,
      listNarrowed: blank && narrowed,
      listEmpty: blank && !narrowed,
    });
  }
}
