import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { CAKey } from '../../net/vocabulary/appearance/CAKey';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { NetworkServices } from '../../services/NetworkServices';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import type { IScreensPage } from '../../shell/pages/IScreensPage';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import type { PokerMobileScreen } from '../../shell/pages/PokerMobileScreen';
import { ScreensMap } from '../../shell/pages/ScreensMap';
import type { DialogAction } from '../../shell/pages/ShellView';
import { WaitingType } from '../../shell/pages/WaitingType';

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
const { DIALOG_PASSWORD } = PokerInteraction;

/** How long the input stays locked for an answer. */
const ANSWER_LIMIT = 15_000;

/** Opens what the player taps in a lobby, and keeps the input locked no longer than the answer may take. */
export class EntryOpener {
  /** Handed to the next table that opens. */
  trySitIn = false;
  private _lock: { readonly type: string; readonly limit: Delay } | undefined;

  constructor(
    private readonly _screen: PokerMobileScreen,
    private readonly _page: IScreensPage,
  ) {}

  /** One of the player's own games is only brought to the front. */
  processDefaultAction(entry: LobbyEntry | null | undefined, uiReferrer: string): void {
    if (!entry) return;
    // A tournament gives its seats itself: a table that is opened later is not what the player chose here.
    this.trySitIn = entry.type === TableTypes.SINGLE_TABLE;
    const { networks } = NetworkServices;
    const result = networks.processDefaultActionMobile(entry, uiReferrer);
    if (result?.switchToTables) this.goToTables();
    else if (result?.defaultActionNotWorked && networks.lobby) this.open(networks.lobby, entry, uiReferrer);
  }

  onOpenTable({ id, entryId }: { readonly id: string; readonly entryId?: string }): void {
    const { trySitIn } = this;
    this.trySitIn = false;
    const { interaction } = this._screen;
    if (interaction?.isDialogOpened(DIALOG_PASSWORD)) interaction.hideDialog(DIALOG_PASSWORD);
    const table = NetworkServices.networks.getTable(entryId ? `${id}@${entryId}` : id);
    if (table) table.trySitInWhenTableOpened = trySitIn;
    else QVLog.error('Network should exist', this._screen);
  }

  onPassword(answer: DialogAction): void {
    const text = (name: string) => String(answer[name] ?? '');
    if (answer.action === PokerInteraction.ACTION_CLOSE) {
      this.trySitIn = false;
      this._screen.interaction?.hideDialog(DIALOG_PASSWORD);
    }
    if (answer.action !== PokerInteraction.ACTION_OK) return;
    NetworkServices.networks.lobby?.openTablesGroup(
      text('tableOrGroupId'),
      text('uiReferrer'),
      text('password'),
    );
  }

  /** Nothing will open. */
  unlock(): void {
    if (this._lock) this._page.setWaiting(this._lock.type, false);
    this.handOver();
  }

  /** A switch has begun, and ends the lock itself. */
  handOver(): void {
    this._lock?.limit.destructor();
    this._lock = undefined;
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
    } else if (!lobby.connected)
      QVLog.info('[application] Cancel open table, connection issue..', this._screen);
    else if (!isTable) {
      this.lock(FOR_SCREEN);
      lobby.openTournamentLobby(entry, uiReferrer).catch(() => this.unlock());
    } else {
      this.lock(FOR_TABLE);
      if (entry.isBoost) lobby.observeGame(id, uiReferrer);
      else void lobby.requests.openTable(id, type, null, null, uiReferrer);
    }
  }

  private openGroup(
    lobby: LobbyNetwork,
    { attrs, name, groupId = '' }: LobbyEntry,
    uiReferrer: string,
  ): void {
    if (!attrs.includes(CAKey.PASSWORD)) return lobby.openTablesGroup(groupId, uiReferrer);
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
    this._page[this._page.hasScreen(id) ? 'swap' : 'add'](id, { tournamentName: '', uiReferrer, windfallId });
  }

  /** The player's table is open already, so no other takes the wish. */
  private goToTables(): void {
    this.trySitIn = false;
    this.lock(FOR_TABLE);
    this._screen.goToTables();
  }

  private lock(type: string): void {
    this.unlock();
    this._page.setWaiting(type, true, true);
    const limit = Delay.wait(ANSWER_LIMIT, () => {
      this.unlock();
      this.tell('{locale|STR_LOBBY_NO_ANSWER}');
    });
    this._lock = { type, limit };
  }

  private tell(message: string): void {
    const { MESSAGE_ANY, TIME_SHORT } = PokerInteraction;
    this._screen.interaction?.showSimpleMessage(MESSAGE_ANY, MessageState.WARNING, message, TIME_SHORT);
  }
}
