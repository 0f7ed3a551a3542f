import { List } from '../../controls/lists/List';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import type { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { NetworkDataParser } from '../../net/parsers/records/NetworkDataParser';
import { LobbyMode } from '../../net/vocabulary/lobby/LobbyMode';
import type { RowTest } from '../filters/rowTest';
import { ListSort } from './ListSort';

const MAIN_GRID = 'mainGrid';
const TOURNAMENTS_GRID = 'tournamentsGrid';
const WINDFALL_GRID = 'windfallGrid';

const GRID_OF_MODE: Partial<Record<string, string>> = {
  [LobbyMode.MODE_TOURNAMENTS]: TOURNAMENTS_GRID,
  [LobbyMode.MODE_SIT_AND_GO]: TOURNAMENTS_GRID,
  [LobbyMode.MODE_WINDFALL]: WINDFALL_GRID,
};

/**
 * Entries of a lobby, in the grid for the current mode. It also handles the sort order and the message for an
 * empty list.
 */
export class LobbyList {
  readonly entries = new ArrayCollection();
  readonly grids: readonly List[];
  readonly sort: ListSort;
  private _mode = '';
  private _loading = true;
  private _narrowed = false;

  constructor(private readonly _screen: BuilderQVComponent) {
    this.grids = [MAIN_GRID, TOURNAMENTS_GRID, WINDFALL_GRID].flatMap(
      name => _screen.element(name, List) ?? [],
    );
    this.sort = new ListSort(_screen, 'selectorGridSort', this.entries);
    this.entries.addEvent(SimpleCall.CHANGE, this.drawBlank, this);
  }

  destructor(): void {
    this.entries.destructor();
  }

  /** True after the list was cleared, until the next answer. */
  get loading(): boolean {
    return this._loading;
  }

  get mode(): string {
    return this._mode;
  }

  set mode(mode: string) {
    this._mode = mode;
    this.clear();
    this.sort.offer(mode, mode);
    for (const grid of this.grids) {
      grid.visible = grid.name === (GRID_OF_MODE[mode] ?? MAIN_GRID);
      grid.dataProvider = grid.visible ? this.entries : null;
    }
  }

  /** True if filters are set. The message for an empty list then mentions them. */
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

  /** Shows the entries of an answer. Keeps the scroll position. */
  fill(answer: INode, runtimeOffset: number): void {
    const since = performance.now();
    // Fill a separate list first, so that the entries are sorted only once.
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

  private drawBlank(): void {
    const reason = this._loading ? 'listLoading' : this._narrowed ? 'listNarrowed' : 'listEmpty';
    for (const name of ['listLoading', 'listNarrowed', 'listEmpty']) {
      const element = this._screen.elements.get(name);
      if (element) element.visible = name === reason && !this.entries.length;
    }
  }
}
