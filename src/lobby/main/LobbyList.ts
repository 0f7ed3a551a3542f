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

/** The entries of a lobby: one list, in the grid of the present mode, with its sort and what shows while it is blank. */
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

  /** Emptied, and no answer since. */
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

  private drawBlank(): void {
    const reason = this._loading ? 'listLoading' : this._narrowed ? 'listNarrowed' : 'listEmpty';
    for (const name of ['listLoading', 'listNarrowed', 'listEmpty']) {
      const element = this._screen.elements.get(name);
      if (element) element.visible = name === reason && !this.entries.length;
    }
  }
}
