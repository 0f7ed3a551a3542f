/*
 * Holds the tables of one clan and decides which of them are visible. The filters controller
 * produces separate requests for the server and for local filtering, the merger combines them, and
 * the collection applies the resulting function to its rows. `show` must run for a clan before its
 * request is used. Each change of the rows calls `drawBlank`, which picks the note for an empty
 * list from the loading state and the filters.
 */
import { TButton } from '../../controls/buttons/TButton';
import { List } from '../../controls/lists/List';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { InGameSettings } from '../../core/settings/InGameSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { showElements } from '../../framework/components/showElements';
import { FiltersController } from '../../lobby/filters/FiltersController';
import { FiltersRequestMerger } from '../../lobby/filters/FiltersRequestMerger';
import { ListSort } from '../../lobby/main/ListSort';
import { NetworkDataParser } from '../../net/parsers/records/NetworkDataParser';
import { LobbyMode } from '../../net/vocabulary/lobby/LobbyMode';
import { PokerProtocol } from '../../net/vocabulary/protocol/PokerProtocol';

const FILTRATION = InGameSettings.CLAN_FILTERS;
const SORT_ID = 'clans';

/** The tables in a clan's lobby, with the player's filters and sort order for that clan. */
export class ClanTables {
  readonly filters = new FiltersController();
  readonly sort: ListSort;
  private readonly _merger = Object.assign(new FiltersRequestMerger(), { localFiltrationEnabled: true });
  private readonly _rows = new ArrayCollection();
  private _clanId = '';
  /** True after the list was cleared, until the next answer. */
  private _loading = true;

  constructor(private readonly _screen: BuilderQVComponent) {
    // The sorter works directly on the shared rows, so a new order appears in the grid without a
    // copy.
    this.sort = new ListSort(_screen, 'tablesSort', this._rows);
    this._rows.addEvent(SimpleCall.CHANGE, this.drawBlank, this);
  }

  destructor(): void {
    for (const part of [this.filters, this._merger, this._rows]) part.destructor();
  }

  get grid(): List | undefined {
    return this._screen.element('tablesList', List);
  }

  /** Filters for the server. */
  get request(): INode | undefined {
    return this._merger.getRequest('server');
  }

  /** True if the list is empty until the server answers. */
  get loading(): boolean {
    return this._loading;
  }

  /** Loads the stored filters of a clan, because the screen of filters may have changed them. */
  show(clanId: string): void {
    // The rows of another clan must not be seen here. For the same clan they are kept, which
    // allows the screen to return without a new request.
    if (clanId !== this._clanId) this.clear();
    this._clanId = clanId;
    if (this.grid) this.grid.dataProvider = this._rows;
    // The path must be set before the tree is refreshed, and the filters taken after it. Otherwise
    // the request would be built from the filters of the previous clan.
    this.filters.saveRoot = `${FILTRATION}${clanId}/`;
    this.filters.refreshTree();
    this.takeFilters();
    this.sort.offer(SORT_ID, clanId);
  }

  takeFilters(): void {
    const { filters, _merger: merger } = this;
    // The three kinds stay apart under one source name. `request` later reads the `server` kind,
    // while the filter function comes from the merger after all of them are set.
    merger.setRequest(FILTRATION, 'server', filters.request);
    merger.setRequest(FILTRATION, 'pseudo', filters.requestPseudo);
    merger.setRequest(FILTRATION, 'local', filters.requestLocal);
    merger.setLocalActivity(FILTRATION, filters.localFiltrationIsActive);
    this._rows.filterFunction = merger.getFilterFunction();
    // Applies the new function to the rows that are already loaded.
    this._rows.refresh();
    this.drawBlank();
    const button = this._screen.element('buttonFilters', TButton);
    if (button) button.selected = filters.anyFiltrationIsActive;
  }

  clear(): void {
    // Set before the rows are removed, because their change event draws the note at once and
    // should find the loading state.
    this._loading = true;
    this._rows.removeAll();
    this.scrollToTop();
    this.drawBlank();
  }

  /** "SingleTables" replaces the rows, "NewTables" adds to them. */
  fill(answer: INode, runtimeOffset: number): void {
    const rows = new ArrayCollection();
    NetworkDataParser.tables(answer, rows, LobbyMode.MODE_SINGLE, runtimeOffset);
    // Rows are taken from the source and not from the visible list, so tables hidden by a filter
    // are kept too. With 3 old rows and 2 in `NewTables` the source has 5, the new ones last. With
    // `SingleTables` it has just the 2.
    const kept = XPath.nodeName(answer) === PokerProtocol.AD_NEW_TABLES ? this._rows.source : null;
    // Must precede the new source for the same reason as in `clear`: the change event would
    // otherwise show the loading note for an empty answer.
    this._loading = false;
    this._rows.source = [...(kept ?? []), ...rows.toArray()];
  }

  scrollToTop(): void {
    if (this.grid?.scroller) this.grid.scroller.vPosition = 0;
  }

  /**
   * At most one of the three notes is visible. If 8 tables are loaded and the filters hide them
   * all, the length is 0 but the source isn't empty, so `listNarrowed` appears. With no tables, no
   * filters and an answer received, it is `listEmpty`.
   */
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
