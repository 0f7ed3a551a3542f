import { QVLog } from '../../core/log/QVLog';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { CAKey } from '../../net/vocabulary/appearance/CAKey';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { TIME_LONG } from '../../net/vocabulary/views/toastTimes';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import { baseId } from '../../sessions/games/tableIds';
import { isTournamentTable } from '../../sessions/lobby/games/MyPokerGames';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { ScreensMap } from '../../shell/pages/ScreensMap';
import type { DialogAction } from '../../shell/pages/ShellView';
import { WaitingType } from '../../shell/pages/WaitingType';
import { OpeningLock, type Order } from '../OpeningLock';

/** What opening reads of a row: a table, a group of tables, a tournament or a windfall. */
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
const { DIALOG_PASSWORD, MESSAGE_FIND } = PokerInteraction;

const cashTables = ({ userTables }: LobbyNetwork) =>
  userTables.toArray().filter(row => !isTournamentTable(row));

/** Opens what the player taps in a lobby. */
export class EntryOpener extends OpeningLock {
  /** Handed to the next table that opens. */
  private _trySitIn = false;
  /** The player's tables as an order was given whose answer went with the line. */
  private _tablesBefore: ReadonlySet<string | undefined> | undefined;

  /** One of the player's own games is only brought to the front. */
  processDefaultAction(entry: LobbyEntry | null | undefined, uiReferrer: string): void {
    if (!entry) return;
    const { networks } = NetworkServices;
    const result = networks.processDefaultActionMobile(entry, uiReferrer);
    if (result?.switchToTables) this.goToTables();
    else if (result?.defaultActionNotWorked && networks.lobby) this.open(networks.lobby, entry, uiReferrer);
  }

  /** Has the server open something. The input is locked, so that no second tap asks, and pays, once more. */
  ask(lobby: LobbyNetwork, send: () => unknown, type: string = FOR_TABLE, order?: Order): void {
    if (!lobby.connected)
      return QVLog.info('[application] Cancel open table, connection issue..', this._screen);
    this.lock(type, undefined, order);
    // A tournament gives its seats itself.
    this._trySitIn = type === FOR_TABLE;
    send();
  }

  onOpenTable({ id, entryId }: { readonly id: string; readonly entryId?: string }): void {
    const { _trySitIn: trySitIn } = this;
    this._trySitIn = false;
    this.settle();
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
      // After a wrong password the wish is still there.
      this._trySitIn = false;
      this.hidePassword();
    }
  }

  /** A dialog that waits for the answer would wait for ever. */
  override unlock(): void {
    if (this.held) this.hidePassword();
    this._trySitIn = false;
    super.unlock();
  }

  override handOver(): void {
    // Among other tables the answer would be taken for one about those.
    this._tablesBefore = undefined;
    super.handOver();
  }

  /** With the player's tables, the new line has brought what became of an order for seats. */
  regainLine(lobby: LobbyNetwork): void {
    const before = this._tablesBefore;
    this._tablesBefore = undefined;
    if (!before) return;
    const found = cashTables(lobby).find(({ id }) => !before.has(id));
    if (!found) return this.tell('{locale|STR_TLOBBY_ORDER_LOST}', TIME_LONG, MESSAGE_FIND);
    const { networks } = NetworkServices;
    if (networks.processDefaultActionMobile(found, UiReferrer.QUICK_SEAT_BLOCK)?.switchToTables)
      this.goToTables();
  }

  /** The list of the player's tables may be older than a seat that was just taken. */
  protected override loseAnswer(): void {
    const { lobby, tables } = NetworkServices.networks;
    const seated = tables.filter(({ status }) => status.mySeat >= 0).map(({ tableId }) => baseId(tableId));
    this._tablesBefore = new Set<string | undefined>([
      ...seated,
      ...(lobby ? cashTables(lobby) : []).map(({ id }) => id),
    ]);
    this.tell('{locale|STR_TLOBBY_ORDER_UNKNOWN}', TIME_LONG, MESSAGE_FIND);
  }

  private open(lobby: LobbyNetwork, entry: LobbyEntry, uiReferrer: string): void {
    const { networks, waitingTables } = NetworkServices;
    const { id, type, tournamentId } = entry;
    const isTable = type === TableTypes.SINGLE_TABLE;
    if (type === TableTypes.WINDFALL_TOURNAMENT) this.showWindfall(entry, uiReferrer);
    else if (isTable && entry.isTableGroup) this.openGroup(lobby, entry, uiReferrer);
    else if (isTable && networks.getTable(id, tournamentId)) {
      waitingTables.choose();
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
    // A screen that is used again would keep the "no" of whoever came from a table.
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
