import { List } from '../../controls/lists/List';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Sort } from '../../core/lists/Sort';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { NetworkDataParser } from '../../net/parsers/records/NetworkDataParser';
import { LobbyMode } from '../../net/vocabulary/lobby/LobbyMode';
import { chosenItem, fieldOf, selectorOf, type Selector } from '../filters/filterControls';
import type { RowTest } from '../filters/rowTest';
import { SortParser } from './SortParser';

const MAIN_GRID = 'mainGrid';
const TOURNAMENTS_GRID = 'tournamentsGrid';
const WINDFALL_GRID = 'windfallGrid';

const GRID_OF_MODE: Partial<Record<string, string>> = {
  [LobbyMode.MODE_TOURNAMENTS]: TOURNAMENTS_GRID,
  [LobbyMode.MODE_SIT_AND_GO]: TOURNAMENTS_GRID,
  [LobbyMode.MODE_WINDFALL]: WINDFALL_GRID,
};

/** The entries of a lobby: one list, in the grid of the present mode, with its sort and what shows while it is blank. */
export class LobbyList {
  readonly entries = new ArrayCollection();
  readonly grids: readonly List[];
  private readonly _sortSelector: Selector | undefined;
  private _mode = '';
  /** Emptied, and no answer since. */
  private _loading = true;
  private _narrowed = false;

  constructor(private readonly _screen: BuilderQVComponent) {
    this.grids = [MAIN_GRID, TOURNAMENTS_GRID, WINDFALL_GRID].flatMap(
      name => _screen.element(name, List) ?? [],
    );
    this._sortSelector = selectorOf(_screen.elements.get('selectorGridSort'));
    this.entries.addEvent(SimpleCall.CHANGE, this.drawBlank, this);
  }

  destructor(): void {
    this.entries.destructor();
  }

  get mode(): string {
    return this._mode;
  }

  set mode(mode: string) {
    this._mode = mode;
    this.clear();
    this.refreshSortControl();
    for (const grid of this.grids) {
      grid.visible = grid.name === (GRID_OF_MODE[mode] ?? MAIN_GRID);
      grid.dataProvider = grid.visible ? this.entries : null;
    }
  }

  /** Whether filters are set, which an empty list then names as the reason. */
  set narrowed(value: boolean) {
    this._narrowed = value;
    this.drawBlank();
  }

  set landscape(value: boolean) {
    const grid = this._screen.element(WINDFALL_GRID, List);
    if (grid) grid.cellsInRow = value ? 2 : 1;
  }

  filter(test: RowTest | null): void {
    this.entries.filterFunction = test;
    this.entries.refresh();
  }

  clear(): void {
    this._loading = true;
    this.scrollToTop();
    this.entries.removeAll();
    this.drawBlank();
  }

  /** Takes an answer of the server; the view stays where it is. */
  fill(answer: INode, runtimeOffset: number): void {
    const since = performance.now();
    // Sorted once, not row by row.
    const rows = new ArrayCollection();
    NetworkDataParser.tables(answer, rows, this._mode, runtimeOffset);
    this._loading = false;
    this.entries.source = rows.source;
    QVLog.info(
      `[application][lobby] Parse main table: ${Math.round(performance.now() - since)}`,
      this._screen,
    );
  }

  scrollToTop(): void {
    for (const { scroller } of this.grids) if (scroller) scroller.vPosition = 0;
  }

  /** Keeps and applies what the player has chosen. False for the server's own order. */
  takeChosenSort(): boolean {
    AppSettings.setRecord(this.sortRecord, fieldOf(chosenItem(this._sortSelector), 'id'));
    return this.refreshSortType();
  }

  private get sortRecord(): string {
    return `${InGameSettings.LOBBY_SORT_TYPE}/${this._mode}`;
  }

  private refreshSortControl(): void {
    const selector = this._sortSelector;
    const modes = XPath.getChildren(this._screen.config?.node(InGameSettings.SORT_TYPE));
    const node = modes.find(mode => XPath.string(mode, '@id') === this._mode);
    const items = XPath.getChildren(node).map(item => XPath.getAttributes(item));
    if (!selector || !items.length) return;
    selector.dataProvider = new ArrayCollection(items);
    // A sort that is no longer offered gives way to the default; that of another mode must not stay.
    const ids = [AppSettings.string(this.sortRecord), XPath.string(node, '@default')];
    const index = ids.map(id => items.findIndex(item => item['id'] === id)).find(found => found >= 0);
    selector.selectedIndex = index ?? 0;
    if (index !== undefined) this.refreshSortType();
  }

  private refreshSortType(): boolean {
    const field = (name: string) => fieldOf(chosenItem(this._sortSelector), name);
    const sort = field('sortField') ? new Sort() : null;
    if (sort)
      sort.fields = SortParser.parseSortFieldsString(
        field('sortField'),
        field('descending'),
        field('comparator'),
      );
    this.entries.sort = sort;
    this.entries.refresh();
    return !!sort;
  }

  private drawBlank(): void {
    const reason = this._loading ? 'listLoading' : this._narrowed ? 'listNarrowed' : 'listEmpty';
    for (const name of ['listLoading', 'listNarrowed', 'listEmpty']) {
      const element = this._screen.elements.get(name);
      if (element) element.visible = name === reason && !this.entries.length;
    }
  }
}
