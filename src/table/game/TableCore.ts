import type { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import type { ButtonTimer } from '../../controls/progress/ButtonTimer';
import { Interfaces, type IDestructor } from '../../core/events/Interfaces';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { INode } from '../../core/xml/INode';
import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import type { BaseContainer } from '../../display/renderer/base';
import { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import type { IExternal } from '../../net/dialogs/IExternal';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { ITableSession } from '../../sessions/table/ITableSession';
import { required } from '../../sessions/table/state/records';
import type { TournamentInfo } from '../../sessions/table/state/tournamentRecords';
import type { IActionsManager } from '../contracts/IActionsManager';
import type { IDistributor } from '../contracts/markers';
import type { DealerChipControl } from '../scene/DealerChipControl';
import type { PokerSeatsBuilder } from '../scene/PokerSeatsBuilder';
import type { TableLayout } from '../scene/TableLayout';
import type { TableSeatMobile } from '../seats/TableSeatMobile';
import type * as Elements from './elements';
import { Pacing, type Release } from './Pacing';
import { TableSounds } from './TableSounds';

/** An action that a dialog, a seat or a button reports, with its parameters. */
export interface ActionRecord {
  readonly action: string;
  readonly [field: string]: any;
}

/** Shows one paced change and then calls `release`. If it throws, `TableFeed` releases the change. */
export type ChangeHandler = (change: any, release: Release) => unknown;
export type ChangeMap = Record<string, ChangeHandler>;
export type AnswerMap = Record<string, (answer: any) => unknown>;
export type DialogMap = Record<string, (result: ActionRecord) => unknown>;

export type ChipsOffer = [
  min: number,
  max: number,
  lossAmountLeft: number | undefined,
  time?: number,
  elapsed?: number,
  continueAction?: INode | null,
  wantSitIn?: boolean,
  buyChipsAtThisTable?: boolean,
];

/**
 * Fields and elements of a table's controller, and the hooks that its modules call. `TableGame` implements
 * them.
 */
export abstract class TableCore<Seat extends TableSeatMobile = TableSeatMobile> extends BuilderQVComponent {
  readonly pacing = new Pacing();
  /** Removed by `removeGameEvents`. The listeners run as methods of the controller. */
  readonly gameEvents = new Subscriptions(this);
  /**
   * Listens to the desktop's request to close the window. Only used while the table wants to confirm this.
   */
  readonly closeRequests = new Subscriptions(this);
  /** Listeners that keep the open windfall registration up to date. */
  readonly registration = new Subscriptions(this);
  readonly sounds = new TableSounds();
  /** The handler of each paced change. Filled while the table is built. */
  changes: ChangeMap = {};

  walletDependents: { setMode(mode: string, display?: string): void }[] | undefined;
  walletMode = '';
  walletDisplay = '';
  /** True if the page's buy-chips dialog is open for this table. */
  externalBuyChipsOpened = false;
  /** Mute requests that wait, by player. Only set during the pause after the last request. */
  mutes: Map<string, () => void> | undefined;
  needShowAnonymousMessage = false;
  windfallAutoRegister = false;
  /** True if the buttons of the player's turn are visible. */
  activeActions = false;
  /** True if the table has shown a state since it was bound to the session. */
  stateIsLoaded = false;
  /** True if the table is closed and the page will remove it. */
  closed = false;
  closeFrame: IDestructor | undefined;

  protected _net: ITableSession | undefined;
  protected _external: IExternal | undefined;
  protected _tableLayout: TableLayout | undefined;
  protected _complexManagers: { setSource(key: string, value: unknown): void }[] = [];

  // ---------------------------------------------------------------- hooks

  /** Exists from `initControls` until `destructorTheme`. */
  abstract get actionsManager(): IActionsManager | undefined;
  abstract getThemeExtraId(): string;
  abstract getStackLevelChangeMessage(): string;
  abstract openInGameBuyChips(...offer: ChipsOffer): unknown;

  abstract updateTheme(force?: boolean): void;
  abstract updateTableSkins(): void;
  abstract updateWalletMode(): void;
  abstract clearDistributors(): void;
  abstract fitSeats(): void;
  abstract removeNetworkEvents(): void;
  abstract tableCompleted(): void;
  abstract stateCleaner(): void;
  abstract dataCleaner(): void;
  abstract funcMeToFavoriteSeat(place?: number): void;
  abstract stateTournamentInfo(info?: TournamentInfo | null): void;
  abstract parseAction(action: string, selected?: boolean): void;

  // ---------------------------------------------------------------- session and host

  get net(): ITableSession | undefined {
    return this._net;
  }

  /** The session, for code that only runs while the table has one. */
  get session(): ITableSession {
    return required(this._net, 'table network');
  }

  get initialized(): boolean {
    return this._configured;
  }

  get external(): IExternal | undefined {
    return this._external;
  }

  get audioPlayer(): SimpleSoundPlayer {
    return this.sounds.player;
  }

  get tableLayout(): TableLayout | undefined {
    return this._tableLayout;
  }

  get gameLayoutId(): string {
    return this._tableLayout?.gameId ?? '';
  }

  /** True if the table still shows this session. Check it after an `await`. */
  isShowing(net: ITableSession): boolean {
    return this._net === net && !this.closed;
  }

  /**
   * Ticks until the clock of the player's turn stops. Silent without a connection, because the end of the
   * turn would not arrive.
   */
  runMetronome(): void {
    const { connected, actionTimer } = this.session;
    if (connected && actionTimer.running) this.sounds.runMetronome();
  }

  destroyMetronome(): void {
    this.sounds.stopMetronome();
  }

  /** Releases the current change, if there is one. Called at the end of an animation. */
  releaseQueue(): void {
    this.pacing.release();
  }

  setComplexInfoData(key: string, value: unknown): void {
    for (const manager of this._complexManagers) manager.setSource(key, value);
  }

  // ---------------------------------------------------------------- required elements

  get components(): BaseContainer {
    return this.needed('components');
  }

  get interaction(): InteractionNode {
    return this.needed('interaction');
  }

  get seats(): PokerSeatsBuilder<Seat> {
    return this.needed('seatsBuilder');
  }

  get cardsDistributor(): IDistributor {
    return this.needed('cardsDistributor');
  }

  get chipsDistributor(): IDistributor {
    return this.needed('chipsDistributor');
  }

  get dealerChipControl(): DealerChipControl {
    return this.needed('dealerChipControl');
  }

  // ---------------------------------------------------------------- optional elements

  get bountyDistributor(): IDistributor | undefined {
    return this.optional('bountyDistributor');
  }

  get throwableDistributor(): IDistributor | undefined {
    return this.optional('throwableDistributor');
  }

  get emojisDistributor(): IDistributor | undefined {
    return this.optional('emojisDistributor');
  }

  get blockingDialogs(): BaseContainer | undefined {
    return this.optional('blockingDialogs');
  }

  get historyMask(): BaseContainer | undefined {
    return this.optional('historyMask');
  }

  get chat(): Elements.ChatPanel | undefined {
    return this.optional('chat');
  }

  get gameSettings(): Elements.SettingsPanel | undefined {
    return this.optional('gameSettings');
  }

  get sessionOptions(): Elements.SessionOptionsPanel | undefined {
    const panel = this.optional<Partial<Elements.SessionOptionsPanel>>('gameSettings');
    return this.optional(panel?.refreshSessionOptions ? 'gameSettings' : 'sessionOptions');
  }

  get hudPanel(): Elements.HudPanel | undefined {
    return this.optional('hudPanel');
  }

  get note(): Elements.NotePanel | undefined {
    return this.optional('note');
  }

  get notification(): Elements.NotificationPanel | undefined {
    return this.optional('notification');
  }

  get timeBank(): Elements.TimeBankButton | undefined {
    return this.optional('timeBank');
  }

  get buttonTimer(): ButtonTimer | undefined {
    return this.optional('buttonTimer');
  }

  get buttonBonuses(): Elements.BonusesButton | undefined {
    return this.optional('buttonBonuses');
  }

  get buttonShare(): Elements.Widget | undefined {
    return this.optional('share');
  }

  get buttonRakeStructure(): Elements.Widget | undefined {
    return this.optional('buttonRakeStructure');
  }

  /** Doesn't check the class of the element. */
  optional<T>(name: string): T | undefined {
    return this._elements.get(name) as T | undefined;
  }

  needed<T>(name: string): T {
    return required(this.optional<T>(name), `element '${name}' in the table's build`);
  }

  // ---------------------------------------------------------------- seats

  get ownSeat(): Seat | undefined {
    return this.seats.active[this.session.status.mySeat];
  }

  /** Returns a seat that the server names. Throws if it doesn't exist. */
  seatAt(id: number | undefined): Seat {
    return required(this.seats.active[id ?? -1], `seat ${id}`);
  }

  get buyChipsOpened(): boolean {
    return (
      this.externalBuyChipsOpened ||
      !!this._net?.orders.isOpen('group') ||
      this.interaction.isDialogOpened(InteractionIds.DIALOG_BUY_CHIPS)
    );
  }

  isAnySeatAvailable(): boolean {
    return this.seats.active.some(seat => seat.available);
  }

  getSeatByUUID(uuid: string | undefined): Seat | undefined {
    return uuid ? this.seats.active.find(seat => seat.uuid === uuid) : undefined;
  }

  getSeatByName(nick: string, netIcon: string | undefined): Seat | undefined {
    return this.seats.active.find(seat => seat.nick === nick && seat.netIcon === netIcon);
  }

  /** Updates the buttons that join the table or its waiting lists. */
  refreshWaitingListButtons(thisTableActionsEnabled = true): void {
    // A player with a seat has already bought in.
    if ((this._net?.status.mySeat ?? -1) > -1) this.externalBuyChipsOpened = false;
    this.actionsManager?.setWaitingListButtons(
      this.isAnySeatAvailable(),
      this.buyChipsOpened,
      thisTableActionsEnabled,
    );
  }

  updateSeatPositionDependents(): void {
    for (const element of this._elements.values())
      Interfaces.cast(element, 'ISeatPositionDependent')?.refreshPosition();
  }
}
