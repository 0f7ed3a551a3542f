/*
 * Shows the lobby's own collections of the player's tables and tournaments, and opens the row that
 * was tapped. Showing the screen binds both lists, starts a refresh and draws what is already
 * there; later changes redraw the lists and their empty labels. A tap arrives as an action whose
 * name tells which kind of row was selected. The network services then do the opening, and the
 * screen leaves for a page or hides.
 */
import { List } from '../../controls/lists/List';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ActionData } from '../../display/objects/ActionSupport';
import type { TournamentRow } from '../../net/parsers/records/NetworkDataParser.tournaments';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import { MobilePages } from '../../shell/pages/MobilePages';
import { SystemSubScreen } from '../SystemSubScreen';

/** For each list: the lobby's data, and the label for an empty list. */
const LISTS = [
  ['myTables', 'userTables', 'labelTablesEmpty'],
  ['myTournaments', 'userTournaments', 'labelTournamentsEmpty'],
] as const;

/** The player's tables and tournaments. A tap opens one. */
export class SubScreenMyTables extends SystemSubScreen {
  static readonly ACTION_TABLES = 'tables';
  static readonly ACTION_TOURNAMENTS = 'tournaments';

  protected override prepareForShow(): void {
    for (const [name, source] of LISTS) {
      this.element(name, List).dataProvider = this._lobby[source];
      this._whileShown.on(this._lobby[source], { [SimpleCall.CHANGE]: () => this.drawTables() });
    }
    // Not awaited: the present data is drawn at once, and new data arrives through the change
    // events above.
    void this._lobby.refreshMyGames();
    this.drawTables();
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    // The row has no checked type. The action name alone decides the cast, so each list must send
    // its own action.
    const row: unknown = Interfaces.cast(element, 'IDataSelector')?.selectedItem;
    if (!row) return;
    if (data.action === SubScreenMyTables.ACTION_TABLES) this.openTable(row as TableOfMine);
    if (data.action === SubScreenMyTables.ACTION_TOURNAMENTS) this.openTournament(row as TournamentRow);
  }

  /**
   * For each list, exactly one of the list and its empty label is visible.
   */
  private drawTables(): void {
    for (const [name, source, label] of LISTS) {
      this.setVisible(this._lobby[source].length > 0, name);
      this.setVisible(!this._lobby[source].length, label);
    }
  }

  private openTable({ id, entriesId, tournamentId, windfallId, isBoost }: TableOfMine): void {
    const { networks } = NetworkServices;
    // A table with entries is asked for by its first entry: id 12 with entries 3 and 4 gives
    // "12@3".
    const asked = entriesId?.[0] ? `${id}@${entriesId[0]}` : id;
    const open = networks.getTable(asked, tournamentId);
    // If that table is already open with an entry, its own id is used, so that opening and
    // selecting address the same table.
    const tableId = open?.entryId ? open.tableId : asked;
    networks.openTable(tableId, UiReferrer.MY_GAMES, tournamentId, windfallId);
    networks.selectTableById(tableId, tournamentId, isBoost, true);
    this.leaveFor({ page: MobilePages.TABLES });
  }

  private openTournament(row: TournamentRow): void {
    const { id: tournamentId, windfallId } = row;
    const result = NetworkServices.networks.processDefaultActionMobile(row, UiReferrer.MY_TOURNAMENTS);
    // Switching to the tables comes first. If the default action didn't work, the lobby page gets
    // the tournament to show instead. Any other result, or none, just hides the owner.
    if (result?.switchToTables) this.leaveFor({ page: MobilePages.TABLES });
    else if (result?.defaultActionNotWorked)
      this.leaveFor({
        page: MobilePages.LOBBY,
        tourney: { tournamentId, ...(windfallId && { windfallId }) },
      });
    else this._owner?.hide(true);
  }
}

interface TableOfMine {
  readonly id: string;
  readonly entriesId?: readonly string[];
  readonly tournamentId?: string;
  readonly windfallId?: string;
  readonly isBoost?: boolean;
}
