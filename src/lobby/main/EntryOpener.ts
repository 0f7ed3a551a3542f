import { QVLog } from '../../core/log/QVLog';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import type { OpenTable } from '../../net/parsers/lobby/LobbyDataParser.answers';
import { CAKey } from '../../net/vocabulary/appearance/CAKey';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { NetworkServices } from '../../services/NetworkServices';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import { answersSeats } from '../../sessions/PaidOrders';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { ScreensMap } from '../../shell/pages/ScreensMap';
import type { DialogAction } from '../../shell/pages/ShellView';
import { WaitingType } from '../../shell/pages/WaitingType';
import { OpeningLock, ORDER_OPEN } from '../OpeningLock';

/**
 * The fields of a row that are needed to open it. A row is a table, a group of tables, a tournament or a
 * windfall.
 */
export interface LobbyEntry {
  readonly id: string;
  readonly type: string;
  readonly name: string;
  readonly mode: string;
  readonly attrs: readonly string[];
  readonly groupId?: string;
  readonly tournamentId?: string;
  readonly windfallId?: string;
  readonly isTableGroup?: boolean;
  readonly isBoost?: boolean;
}

const { WAITING_TYPE_PAGE_SWITCHING: FOR_TABLE, WAITING_TYPE_SCREEN_SWITCHING: FOR_SCREEN } = WaitingType;
const { DIALOG_PASSWORD } = PokerInteraction;
/** Name of an order for seats at any table. */
const SEATS = 'seats ';

/** Opens the game that the player taps in a lobby. */
export class EntryOpener extends OpeningLock {
  /** True if the player wants a seat at the next table that opens. */
  private _trySitIn = false;

  /** Opens an entry. If it is one of the player's own games, only brings it to the front. */
  processDefaultAction(entry: LobbyEntry | null | undefined, uiReferrer: string): void {
    if (!entry) return;
    const { networks } = NetworkServices;
    const result = networks.processDefaultActionMobile(entry, uiReferrer);
    if (result?.switchToTables) this.goToTables();
    else if (result?.defaultActionNotWorked && networks.lobby) this.open(networks.lobby, entry, uiReferrer);
  }

  /** Asks the server to open something, and locks the input until it answers. */
  ask(lobby: LobbyNetwork, send: () => unknown, type: string = FOR_TABLE): void {
    if (!lobby.connected)
      return QVLog.info('[application] Cancel open table, connection issue..', this._screen);
    // Don't open another table now, because it would count as the answer to the order for seats.
    if (type === FOR_TABLE && NetworkServices.networks.orders.isOpen(SEATS)) return this.tell(ORDER_OPEN);
    this.lock(type);
    // A tournament assigns its seats itself.
    this._trySitIn = type === FOR_TABLE;
    send();
  }

  /** Orders seats with chips. `closeOffer` closes the panel with which the player could order again. */
  orderSeats(lobby: LobbyNetwork, send: () => unknown, closeOffer: () => void): void {
    if (!lobby.connected) return;
    if (!NetworkServices.networks.orders.place(SEATS, lobby, answersSeats())) return this.tell(ORDER_OPEN);
    this.lock(FOR_TABLE, undefined, closeOffer);
    this._trySitIn = true;
    send();
  }

  onOpenTable({ id, entryId, tournamentId, prevId }: OpenTable): void {
    // The player did not ask to open tables of tournaments, or tables to which they are moved.
    if (tournamentId || prevId) return;
    const { _trySitIn: trySitIn } = this;
    this._trySitIn = false;
    this.hidePassword();
    const table = NetworkServices.networks.getTable(entryId ? `${id}@${entryId}` : id);
    if (table) table.trySitInWhenTableOpened = trySitIn;
    else QVLog.error('Network should exist', this._screen);
  }

  onPassword(answer: DialogAction): void {
    const text = (name: string) => String(answer[name] ?? '');
    const { lobby } = NetworkServices.networks;
    if (answer.action === PokerInteraction.ACTION_OK && lobby?.connected)
      this.ask(lobby, () =>
        lobby.openTablesGroup(text('tableOrGroupId'), text('uiReferrer'), text('password')),
      );
    else {
      // Keep the wish for a seat after a wrong password, so drop it only here.
      this._trySitIn = false;
      this.hidePassword();
    }
  }

  /** Close the password dialog, because no answer would close it any more. */
  override unlock(): void {
    if (this.held) this.hidePassword();
    this._trySitIn = false;
    super.unlock();
  }

  private open(lobby: LobbyNetwork, entry: LobbyEntry, uiReferrer: string): void {
    const { networks } = NetworkServices;
    const { id, type, tournamentId } = entry;
    const isTable = type === TableTypes.SINGLE_TABLE;
    if (type === TableTypes.WINDFALL_TOURNAMENT) this.showWindfall(entry, uiReferrer);
    else if (isTable && entry.isTableGroup) this.openGroup(lobby, entry, uiReferrer);
    else if (isTable && networks.getTable(id, tournamentId)) {
      networks.selectTableById(id, tournamentId);
      this.goToTables();
    } else if (!isTable) {
      const open = () => lobby.openTournamentLobby(entry, uiReferrer).catch(() => this.unlock());
      this.ask(lobby, open, FOR_SCREEN);
    } else if (entry.isBoost) this.ask(lobby, () => lobby.observeGame(id, uiReferrer));
    else this.ask(lobby, () => lobby.requests.openTable(id, type, null, null, uiReferrer));
  }

  private openGroup(
    lobby: LobbyNetwork,
    { attrs, name, groupId = '' }: LobbyEntry,
    uiReferrer: string,
  ): void {
    if (!attrs.includes(CAKey.PASSWORD))
      return this.ask(lobby, () => lobby.openTablesGroup(groupId, uiReferrer));
    const { interaction, elements } = this._screen;
    const reason = '{locale|STR_DLG_MESSAGEBOX_ERROR_022}';
    interaction?.showDialog(
      PokerInteraction.password(
        uiReferrer,
        `{format|${name}|name}`,
        reason,
        groupId,
        elements.get('blockingDialogs'),
      ),
    );
  }

  private showWindfall({ windfallId }: LobbyEntry, uiReferrer: string): void {
    const id = MobileScreens.WINDFALL_LOBBY;
    if (!ScreensMap.classes[id]) return this.tell('{locale|STR_LOBBY_CANNOT_OPEN}');
    // Set `openRegister`, because a reused screen may still have `false` from a visit that came from a table.
    const params = { tournamentName: '', uiReferrer, windfallId, openRegister: true };
    this._page[this._page.hasScreen(id) ? 'swap' : 'add'](id, params);
  }

  private goToTables(): void {
    this.lock(FOR_TABLE);
    this._screen.goToTables();
  }

  private hidePassword(): void {
    const { interaction } = this._screen;
    if (interaction?.isDialogOpened(DIALOG_PASSWORD)) interaction.hideDialog(DIALOG_PASSWORD);
  }
}
