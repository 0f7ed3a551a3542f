/*
 * Connects the session of an open-face table with its seats, buttons, dialogs and animations. Most
 * of the open-face work is in functions of the neighbouring modules, which get the game as an
 * argument; the overrides here decide when they run in relation to the base class. A change from
 * the server comes with a `release` callback, and the queue goes on after it is released. For
 * animations, this happens when a distributor reports one of the AWAITED actions.
 */
import { BigMath } from '../../core/math/BigMath';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { ThemesTable } from '../../core/settings/ThemesTable';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { pointScoreText } from '../../sessions/ofc/rows';
import { required, type Change, type GameState } from '../../sessions/table/state/records';
import { DistributorActions as Play } from '../../table/contracts/DistributorActions';
import type { Release } from '../../table/game/Pacing';
import { openBuyChips } from '../../table/game/subjects/seating';
import type { ActionRecord, ChangeMap, ChipsOffer, DialogMap } from '../../table/game/TableCore';
import { TableGame } from '../../table/game/TableGame';
import { ChineseLayout } from '../scene/ChineseLayout';
import type { ChineseSeatMobile } from '../seat/ChineseSeatMobile';
import { CHINESE_CHANGES } from './changes';
import { ChineseActionsManager } from './ChineseActionsManager';
import { ChineseSettingsControl } from './ChineseSettingsControl';
import type { ChineseTable } from './ChineseTable';
import * as dispatch from './dispatch';
import * as restore from './restore';
import * as seating from './seating';
import { offerTimeBank } from './turns';

const DEFAULT_ENTRIES = 10;
/** Animations that release the current change at their end. */
const AWAITED: readonly string[] = [
  Play.PLAYER_CARDS_DISTRIBUTE,
  Play.OTHER_PLAYER_CARDS_MOVE,
  Play.PLAYER_CARDS_LAYOUT,
  Play.DETERMINATE_DEALER,
  Play.SHOWDOWN_DISTRIBUTE,
  Play.WINS_DISTRIBUTE,
];

/**
 * Controller of an open-face table. Shows changes from the server and sends actions of the player. Contains
 * no game rules.
 */
export class ChineseGame extends TableGame<ChineseSeatMobile> implements ChineseTable {
  sendMoveCards = false;
  playFantasySound = false;
  readonly roundInfo: Change<'getRoundInfo'> = {};

  /**
   * Exists from `initControls` to `destructorTheme`, so it is undefined before, after and between
   * two themes.
   */
  private _actionsManager: ChineseActionsManager | undefined;

  get actionsManager(): ChineseActionsManager | undefined {
    return this._actionsManager;
  }

  /**
   * For code that needs the manager. Outside its lifetime, use `actionsManager` and handle
   * undefined.
   */
  get buttons(): ChineseActionsManager {
    return required(this._actionsManager, 'actions manager');
  }

  // ---------------------------------------------------------------- building and clearing

  getThemeSettingId(): string {
    return PokerSettings.THEME_CHINESE;
  }

  getThemeExtraId(): string {
    return ThemesTable.MOD_CHINESE;
  }

  getBuildId(): string {
    return 'ChineseBuild';
  }

  getTableLayout(): ChineseLayout {
    return new ChineseLayout(this);
  }

  getSettingsControl(): ChineseSettingsControl {
    return new ChineseSettingsControl(this);
  }

  override initControls(): void {
    super.initControls();
    this._actionsManager = new ChineseActionsManager(this);
    // A new manager does not know the wallet mode yet. `updateWalletMode` passes on later changes.
    this._actionsManager.setMode(this.walletMode, this.walletDisplay);
  }

  override initData(): void {
    super.initData();
    this.pushRoyalty();
  }

  override destructorTheme(): void {
    super.destructorTheme();
    this._actionsManager?.destructor();
    // Emptied so that a later `updateWalletMode` skips the destroyed manager.
    this._actionsManager = undefined;
  }

  override stateCleaner(): void {
    // Ends the placing of cards before the base class cleans up. `renewLayOutState` then returns
    // at once if an update still arrives.
    for (const seat of this.seats.active) seat.placeCardsActive = false;
    super.stateCleaner();
    this.playFantasySound = this.sendMoveCards = false;
  }

  override updateWalletMode(): void {
    super.updateWalletMode();
    this._actionsManager?.setMode(this.walletMode, this.walletDisplay);
  }

  // ---------------------------------------------------------------- states and changes

  override createNetSyncMap(): ChangeMap {
    const map = super.createNetSyncMap();
    // Added after the entries of the base class, so an open-face handler replaces a general one
    // with the same name. Each handler gets `release` and is responsible for having it called.
    for (const [name, show] of Object.entries(CHINESE_CHANGES))
      map[name] = (change, release) => show(this, change, release);
    return map;
  }

  override parseTableDetails(details: Change<'getTableDetails'>): void {
    super.parseTableDetails(details);
    this.pushRoyalty();
  }

  parseGameState(state: GameState, release: Release): void {
    restore.parseGameState(this, state, release);
  }

  override changeActiveSeats(change: Change<'getActiveSeats'>, release: Release): void {
    // With the active seats 0, 1 and 2 and a change that names 0 and 2, seat 1 is cleared and
    // disabled. This comes before the base class handles the change, while the seats can still be
    // compared with the previous state.
    for (const seat of this.seats.active.filter(({ seatIndex }) => !change.seat.includes(seatIndex))) {
      seat.clear(true);
      seat.disabled = true;
    }
    super.changeActiveSeats(change, release);
  }

  override changeChipsRebuy(change: Change<'getChipsReBuy'>, release: Release): void {
    // Gets no `release`. Only the base method below receives it, so the change is not released
    // twice.
    seating.changeChipsRebuy(this, change);
    super.changeChipsRebuy(change, release);
  }

  /**
   * Adds the bounty and the stack of the merged player to the remaining seat. Missing values count
   * as 0. No animation follows, so the change is released directly.
   */
  changeTournamentPlayerMerged(change: Change<'getTournamentPlayerMerged'>, release: Release): void {
    const { sourceKnockoutBounty: bounty = 0, sourceStack = 0 } = change;
    const seat = this.seatAt(change.seat);
    if (bounty > 0) seat.knockoutValue = BigMath.sum(seat.knockoutValue, bounty);
    seat.addCap(sourceStack);
    release();
  }

  /**
   * The message for a new level gives the point score, in the format of the current play mode.
   */
  getStackLevelChangeMessage(): string {
    const { tiCurrentLevel, playMode } = this.session.details;
    return pointScoreText(tiCurrentLevel?.pointScore, playMode);
  }

  /** Moves the player's seat to the lowest position. Observers see the original positions. */
  override funcMeToFavoriteSeat(): void {
    const { seats, ownSeat } = this;
    // Without a layout the place is -1, and the seats stay where they are.
    const place = this.tableLayout?.positions.defaultSeat ?? -1;
    if (place < 0) return;
    if (ownSeat) seats.sitHere(place, ownSeat.tableIndex);
    else seats.sitHere(0, seats.div);
    // Read only after `sitHere`, which can change the rotation.
    this.session.status.seatDiv = seats.div;
  }

  override eventListenerCardDistributor(_type: string, _target: unknown, { action }: ActionRecord): void {
    // Reports about single cards are not in the list and pass without effect. An awaited animation
    // must report its end even if it had nothing to show, or the queue stops here.
    if (AWAITED.includes(action)) this.releaseQueue();
  }

  override eventListenerChipDistributor(type: string, target: unknown, report: ActionRecord): void {
    // Chips and cards share one list, so both kinds of report release the queue in the same way.
    this.eventListenerCardDistributor(type, target, report);
  }

  // ---------------------------------------------------------------- actions of the player

  override createActionsDialogsMap(): DialogMap {
    return {
      ...super.createActionsDialogsMap(),
      // Comes after the spread, so it takes precedence over an entry of the base class for the
      // same dialog.
      [InteractionIds.DIALOG_NEW_ROUND]: result => dispatch.answerNewRound(this, result),
    };
  }

  override parseAction(action: string, selected = false): void {
    super.parseAction(action, selected);
    // Runs in addition to the base class, which has already handled the same action at this point.
    dispatch.parseAction(this, action);
  }

  override eventListenerMessage(answer: ActionRecord): void {
    super.eventListenerMessage(answer);
    dispatch.answerLayOutQuestion(this, answer);
  }

  override eventListenerSeat(type: string, target: unknown, record: ActionRecord): void {
    super.eventListenerSeat(type, target, record);
    // Handles reports of the seat, such as 'moveCards' with the new placement of the cards.
    dispatch.takeSeatReport(this, record);
  }

  override eventListenerActionTimer(type: string, target: unknown, record: ActionRecord): void {
    super.eventListenerActionTimer(type, target, record);
    // Other reports of the timer are left to the base class.
    if (record.action === PokerActions.AT_TIME_BANK) offerTimeBank(this);
  }

  openInGameBuyChips(...offer: ChipsOffer): void {
    // A limit of 0 or a missing limit is replaced by DEFAULT_ENTRIES.
    openBuyChips(this, offer, { entries: this.session.details.maxEntriesPerPlayer || DEFAULT_ENTRIES });
  }

  private pushRoyalty(): void {
    // Only 'NONE' switches the royalty off. Details without this value count as a table with
    // royalty.
    this.setComplexInfoData('royaltyExist', this.session.details.royalty !== 'NONE');
  }
}
