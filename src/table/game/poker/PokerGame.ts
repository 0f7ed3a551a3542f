/*
 * Joins the general table code to the poker modules and holds what those modules share: the
 * elements, the action manager, the swap animation and the total pot. Net changes arrive through
 * the map from createNetSyncMap, and the methods forward them to the seating, turns and restore
 * modules with this table as first argument. A change that gets a release callback holds the queue
 * until that callback is called or an animation ends. Player input goes the other way, through
 * parseAction and the listeners into dispatch. The action manager exists from initControls until
 * destructorTheme, so code that can run outside that span has to test for it.
 */
import type { GroundLabel } from '../../../framework/components/GroundLabel';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Slot } from '../../../core/Slot';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { ThemesTable } from '../../../core/settings/ThemesTable';
import type { HotkeyData } from '../../../display/input/Hotkeys';
import type { ActionData } from '../../../display/objects/ActionSupport';
import { TableTags } from '../../../net/vocabulary/tables/TableTags';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import { required } from '../../../sessions/table/state/records';
import type { Change, GameState, Seats, TableAction, Turn } from '../../../sessions/table/state/records';
import type { IGameSlider } from '../../contracts/actionMarkers';
import { PokerActionsManager } from '../../actions/PokerActionsManager';
import type { IDistributor } from '../../contracts/markers';
import type { BoardCardStack } from '../../pieces/BoardCardStack';
import type { ChipStack } from '../../pieces/ChipStack';
import type { PokerCardStack } from '../../pieces/PokerCardStack';
import { PokerLayout } from '../../scene/PokerLayout';
import type { PokerPotsBuilder } from '../../scene/PokerPotsBuilder';
import type { PokerSeatMobile } from '../../seats/PokerSeatMobile';
import type { Release } from '../Pacing';
import { openBuyChips } from '../subjects/seating';
import type { ActionRecord, ChangeMap, ChipsOffer } from '../TableCore';
import { TableGame } from '../TableGame';
import { bindChanges, POKER_CHANGES } from './changes';
import * as dispatch from './dispatch';
import { cardsMoved, chipsMoved } from './hands';
import { PokerSettingsControl } from './PokerSettingsControl';
import type { JackpotIndicator, PokerTable, SwapAnimation } from './PokerTable';
import { clearMiddle, refreshRakeButtonState, refreshTotalPot } from './readouts';
import * as restore from './restore';
import * as seating from './seating';
import { getStackLevelChangeMessage } from './texts';
import * as turns from './turns';

/**
 * Both ends of the swap have to be listed, because eventListenerBoost releases the queue for these
 * two actions and ignores others.
 */
const SWAP_ENDS: readonly string[] = ['boostOpened', 'boostClosed'];

/**
 * Controller of a table with betting rounds. Provides the elements. The modules of this folder do the work.
 */
export class PokerGame extends TableGame<PokerSeatMobile> implements PokerTable {
  /** If empty, the opponents at a fast-fold table change without an animation. */
  static readonly swapAnimation = new Slot<(game: PokerTable) => SwapAnimation>('fast-fold animation');

  totalPot = 0;
  lastHandStrength = '';
  /**
   * Stays undefined unless the table is a fast-fold table and the swapAnimation slot is filled, so
   * users of this field need a check.
   */
  boostAnimation: SwapAnimation | undefined;
  private _actionsManager: PokerActionsManager | undefined;

  // ---------------------------------------------------------------- elements

  get actionsManager(): PokerActionsManager | undefined {
    return this._actionsManager;
  }

  get buttons(): PokerActionsManager {
    return required(this._actionsManager, 'actions manager');
  }

  /**
   * Elements read through needed have a return type without undefined, and callers use them
   * unchecked. Those read through optional may be missing from a layout, and callers have to test
   * them.
   */
  get pots(): PokerPotsBuilder {
    return this.needed('pots');
  }

  get dealerCards(): BoardCardStack {
    return this.needed('dealerCards');
  }

  get dealerChipsStack(): ChipStack {
    return this.needed('dealerChipsStack');
  }

  get jackpotChipsStack(): ChipStack | undefined {
    return this.optional('jackpotChipsStack');
  }

  get foldCards(): PokerCardStack | undefined {
    return this.optional('foldCards');
  }

  get bombingPots(): IDistributor | undefined {
    return this.optional('bombingPots');
  }

  get jackpotIndicator(): JackpotIndicator | undefined {
    return this.optional('jackpot');
  }

  get betSlider(): IGameSlider | undefined {
    return this.optional('betSlider');
  }

  get handStrengthLabel(): GroundLabel | undefined {
    return this.optional('handStrengthLabel');
  }

  get totalPotLabel(): GroundLabel | undefined {
    return this.optional('totalPotLabel');
  }

  get runTimesTableInfo(): GroundLabel | undefined {
    return this.optional('runTimesTableInfo');
  }

  // ---------------------------------------------------------------- building and clearing

  getThemeSettingId(): string {
    // PokerSettingsControl maps the same key to a pending theme change, so the two have to stay in
    // step.
    return PokerSettings.THEME_POKER;
  }

  getThemeExtraId(): string {
    return ThemesTable.MOD_POKER;
  }

  getBuildId(): string {
    return 'TableBuild';
  }

  getTableLayout(): PokerLayout {
    return new PokerLayout(this);
  }

  getSettingsControl(): PokerSettingsControl {
    return new PokerSettingsControl(this);
  }

  /**
   * The base controls come first, since the slider and the manager build on them. The manager gets
   * the wallet mode right here because updateWalletMode passes it on only after a change, so a new
   * manager would otherwise miss the current mode.
   */
  override initControls(): void {
    super.initControls();
    const { isTournament, boostPoker } = this.session.details;
    if (isTournament && this.betSlider) this.betSlider.roundDigit = 0;
    this._actionsManager = new PokerActionsManager(this);
    this._actionsManager.setMode(this.walletMode, this.walletDisplay);
    if (boostPoker) this.boostAnimation = PokerGame.swapAnimation.optional?.(this);
  }

  /**
   * Has to run after initControls. The boost animation is read at this moment, and one created
   * later would have no listener to release the queue when a swap ends.
   */
  override addGameEvents(): void {
    super.addGameEvents();
    this.gameEvents.on(this.boostAnimation, { [SimpleCall.ACTION]: this.eventListenerBoost });
    this.gameEvents.on(this.bombingPots, { [SimpleCall.ACTION]: this.eventListenerChangeDistributor });
  }

  /**
   * Clearing the fields matters as much as destroying the objects: from then on the buttons getter
   * throws, while parseAction and takeHotkey in dispatch see the missing manager and return.
   */
  override destructorTheme(): void {
    super.destructorTheme();
    this._actionsManager?.destructor();
    this.boostAnimation?.destructor();
    this._actionsManager = this.boostAnimation = undefined;
  }

  override clearDistributors(): void {
    super.clearDistributors();
    if (!this.boostAnimation) return;
    this.boostAnimation.reset();
    // Set after the reset, so that a swap cut short does not leave the animation waiting for a
    // close.
    this.boostAnimation.waitForClose = false;
  }

  override stateCleaner(): void {
    super.stateCleaner();
    clearMiddle(this);
  }

  override updateWalletMode(): void {
    // The old values are copied before the base method runs, because it may change the fields. The
    // comparison below then stops the redraw when both the mode and the display came out the same.
    const { walletMode, walletDisplay } = this;
    super.updateWalletMode();
    if (!this.net || !this.walletDependents) return;
    if (walletMode === this.walletMode && walletDisplay === this.walletDisplay) return;
    refreshRakeButtonState(this);
    refreshTotalPot(this);
    this._actionsManager?.setMode(this.walletMode, this.walletDisplay);
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    this._actionsManager?.invalidateComplexLabel();
  }

  override updateTableSkins(): void {
    super.updateTableSkins();
    // Reads the pots through optional instead of the pots getter, so a skin update on a table
    // without this element does nothing here.
    this.optional<PokerPotsBuilder>('pots')?.updateLabelFormat();
  }

  // ---------------------------------------------------------------- states and changes

  override createNetSyncMap(): ChangeMap {
    // With equal names the later spread wins, so a poker handler replaces the general one. A
    // subclass can replace poker handlers in the same way.
    return { ...super.createNetSyncMap(), ...bindChanges<PokerTable>(this, POKER_CHANGES) };
  }

  /**
   * The release callback is handed on, so the restore module decides when the next change may
   * come. It must not be called here too.
   */
  parseGameState(state: GameState, release: Release): void {
    restore.parseGameState(this, state, release);
  }

  stateSeat(seats: Seats): void {
    restore.stateSeat(this, seats);
  }

  stateActive(active: Turn | undefined, actions: TableAction[] | null | undefined): void {
    turns.stateActive(this, active, actions);
  }

  changeActiveChange(turn: Turn): void {
    turns.changeActiveChange(this, turn);
  }

  changeSynchronousActions(all: readonly Turn[]): void {
    turns.changeSynchronousActions(this, all);
  }

  /**
   * Replaces the base handling without calling it, so the release has to happen here. Without it
   * the queue would stay blocked.
   */
  override changeActiveSeats(change: Change<'getActiveSeats'>, release: Release): void {
    seating.changeActiveSeats(this, change);
    release();
  }

  /**
   * The poker part runs first and does not get the callback. The base method receives it and is
   * the one place responsible for the release.
   */
  override changeChipsRebuy(change: Change<'getChipsReBuy'>, release: Release): void {
    seating.changeChipsRebuy(this, change);
    super.changeChipsRebuy(change, release);
  }

  changeTournamentPlayerMerged(change: Change<'getTournamentPlayerMerged'>, release: Release): void {
    seating.changeTournamentPlayerMerged(this, change);
    release();
  }

  getStackLevelChangeMessage(): string {
    return getStackLevelChangeMessage(this.session.details);
  }

  /**
   * The base listener is not called, so chipsMoved has to deal with each action of the distributor
   * that matters here. The card listener below works the same way.
   */
  override eventListenerChipDistributor(_type: string, _target: unknown, { action }: ActionData): void {
    chipsMoved(this, action);
  }

  override eventListenerCardDistributor(_type: string, _target: unknown, { action }: ActionData): void {
    cardsMoved(this, action);
  }

  /**
   * Lets the queue continue once the opponents have left or the new ones have arrived. The change
   * that started the swap is held until then.
   */
  private eventListenerBoost(_type: string, _target: unknown, { action }: ActionData): void {
    if (SWAP_ENDS.includes(action)) this.releaseQueue();
  }

  // ---------------------------------------------------------------- the player

  override parseAction(action: string, selected = false): void {
    // The base class sees the action first and may close the table while handling it, which is why
    // dispatch looks at the session again before it sends anything.
    super.parseAction(action, selected);
    dispatch.parseAction(this, action, selected);
  }

  /**
   * Answers to other questions also pass through here. The dispatch function picks out the fold
   * question by its name and ignores the rest.
   */
  override eventListenerMessage(answer: ActionRecord): void {
    super.eventListenerMessage(answer);
    dispatch.answerFoldQuestion(this, answer);
  }

  override eventListenerHotkey(type: string, target: unknown, hotkey: HotkeyData): void {
    super.eventListenerHotkey(type, target, hotkey);
    dispatch.takeHotkey(this, hotkey);
  }

  /**
   * The base class handles the timer event first. The time bank is offered only for its own
   * action, not for other events of the timer.
   */
  override eventListenerActionTimer(type: string, target: unknown, data: ActionData): void {
    super.eventListenerActionTimer(type, target, data);
    if (data.action === PokerActions.AT_TIME_BANK) turns.offerTimeBank(this);
  }

  openInGameBuyChips(...offer: ChipsOffer): void {
    const { details } = this.session;
    // For a table tagged as private the number of entries is left undefined, otherwise it is the
    // maximum from the details. The preferred value is looked up under the key that the details
    // name.
    openBuyChips(this, offer, {
      entries: details.hasTag(TableTags.PRIVATE) ? undefined : details.maxAvailableTables,
      preferredValue: AppSettings.number(details.preferredKey, 0),
    });
  }
}
