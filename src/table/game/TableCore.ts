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

/** What a dialog, a seat or a button reports: an action, and fields of its own. */
export interface ActionRecord {
  readonly action: string;
  readonly [field: string]: any;
}

/** Shows one paced change, and calls `release` when it is shown. Should it throw, the change is released for it. */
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

/** The fields and elements of a table's controller, and the hooks that its modules call. `TableGame` puts them together. */
export abstract class TableCore<Seat extends TableSeatMobile = TableSeatMobile> extends BuilderQVComponent {
  readonly pacing = new Pacing();
  /** Ended by `removeGameEvents`; the listeners run as methods of the controller. */
  readonly gameEvents = new Subscriptions(this);
  /** The desktop's question whether the window may close, for as long as the table wants to be asked. */
  readonly closeRequests = new Subscriptions(this);
  /** What the latest registration for a windfall follows. */
  readonly registration = new Subscriptions(this);
  readonly sounds = new TableSounds();
  /** Who shows each paced change, while the table is built. */
  changes: ChangeMap = {};

  walletDependents: { setMode(mode: string, display?: string): void }[] | undefined;
  walletMode = '';
  walletDisplay = '';
  /** The page's dialog to buy chips is open for this table. */
  externalBuyChipsOpened = false;
  /** What the server is still to hear of each player, as long as it has just heard of a mute. */
  mutes: Map<string, () => void> | undefined;
  needShowAnonymousMessage = false;
  windfallAutoRegister = false;
  /** The buttons of the player's turn are showing. */
  activeActions = false;
  /** A state has been shown since the table was bound. */
  stateIsLoaded = false;
  /** Closed for good: the page removes it. */
  closed = false;
  closeFrame: IDestructor | undefined;

  protected _net: ITableSession | undefined;
  protected _external: IExternal | undefined;
  protected _tableLayout: TableLayout | undefined;
  protected _complexManagers: { setSource(key: string, value: unknown): void }[] = [];

  // ---------------------------------------------------------------- hooks

  /** From `initControls` to `destructorTheme`. */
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

  // ---------------------------------------------------------------- the session and the host

  get net(): ITableSession | undefined {
    return this._net;
  }

  /** The network, for whatever only runs while one is bound. */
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

  /** For whatever has awaited something: whether the table still shows the session that it began with. */
  isShowing(net: ITableSession): boolean {
    return this._net === net && !this.closed;
  }

  /** Ticks until the clock of the player's turn stops. Without a line no end of the turn would be heard of. */
  runMetronome(): void {
    const { connected, actionTimer } = this.session;
    if (connected && actionTimer.running) this.sounds.runMetronome();
  }

  destroyMetronome(): void {
    this.sounds.stopMetronome();
  }

  /** Releases the item in hand, if there is one: for the end of an animation. */
  releaseQueue(): void {
    this.pacing.release();
  }

  setComplexInfoData(key: string, value: unknown): void {
    for (const manager of this._complexManagers) manager.setSource(key, value);
  }

  // ---------------------------------------------------------------- elements that every build has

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

  /** The build is trusted to put the right class behind a name. */
  optional<T>(name: string): T | undefined {
    return this._elements.get(name) as T | undefined;
  }

  needed<T>(name: string): T {
    return required(this.optional<T>(name), `element '${name}' in the table's build`);
  }

  // ---------------------------------------------------------------- seats

  /** The player's own seat. */
  get ownSeat(): Seat | undefined {
    return this.seats.active[this.session.status.mySeat];
  }

  /** For what the server tells of a seat, which can't be shown without it. */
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

  /** Chooses the buttons to join the table or its waiting lists anew. */
  refreshWaitingListButtons(thisTableActionsEnabled = true): void {
    // Whoever has a seat has bought in.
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
