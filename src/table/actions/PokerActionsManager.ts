/*
 * Turns the server's offer into the buttons, slider and clock of a turn, and shows the pre-actions
 * and hand strength between turns. `setButtons` and `setQuickButtons` remember the list they were
 * given and compare it by identity: a new array resets the display, the same array only refreshes
 * labels. Slider changes go into `net.gameBets` first, and the labels are then made from there. A
 * selected pre-action lives in `net.quickAction`, so it outlasts the hiding of its button. Each
 * redraw checks it against the new offer.
 */
import { Button } from '../../controls/buttons/Button';
import type { ButtonTimerParams } from '../../controls/progress/ButtonTimer';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';
import { AppSettings } from '../../core/settings/AppSettings';
import { OnServerSettings } from '../../core/settings/OnServerSettings';
import { PokerConfigs } from '../../core/settings/PokerConfigs';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { Screening } from '../../core/xml/Screening';
import { letsTapPass, letTapPass } from '../../display/input/letTapPass';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ComplexFormat } from '../../format/ComplexFormat';
import { PokerActions as A } from '../../net/vocabulary/views/PokerActions';
import { ActionsConstants as C } from '../../sessions/table/state/ActionsConstants';
import type { IGameSlider, IQuickActions } from '../contracts/actionMarkers';
import { SeatConstants } from '../contracts/SeatConstants';
import { ActionsInfo, allInAmount, findAction, type GameButtonInfo } from './ActionsInfo';
import { hideBy, showBy, type ActionsOwner, type OfferedAction } from './ActionsOwner';
import { autoBetValue, betRange, betStep, chooseAmount, shownBet, type PokerSliderOptions } from './betRange';
import { foldsAtOnce, QB_ACTIONS, rowForPhone } from './quickLayouts';
import { TableActionsManager } from './TableActionsManager';

/**
 * The arguments of `setButtons` without the timer parameters. `invalidateComplexLabel` passes them
 * on as they are, so a redraw has no new delay and the clock keeps its time.
 */
type Offer = [actions: OfferedAction[], balance: number, totalPot: number, maxBet: number, cap: number];

/** Default actions after a timeout. The timer is on one of these buttons, otherwise on the first button. */
const AT_DFT_BUTTONS: readonly string[] = [A.AB_CHECK, A.AB_REJECT_MULTI_BOARDS];
const FOLDS: readonly string[] = [A.AB_FOLD, A.AB_CHECK_FOLD];
const PHONE_BUTTONS = 3;
const PHONE_EXTRAS: readonly string[] = [A.AB_PAROLE, A.AB_OPEN];
const HAND_STRENGTH = 'handStrengthLabel';
const SLIDER_CLOSED = -1;
const SLIDER_TICKS = 10;

/** The slots for each hotkey, by their position from the left. Only one slot of each position is visible. */
const KEYS: readonly (readonly string[])[] = [
  ['Left', 'Group'],
  ['Mid'],
  ['Right', 'Sit', 'Discard'],
  ['Left4', 'Right4'],
];

const slotName = (position: number) => C.GAME_BUTTON + C.GB_MAP[position];

/** Buttons and slider of a poker turn, pre-actions, and the strength of the hand. */
export class PokerActionsManager extends TableActionsManager {
  /**
   * The first entry is compared by identity with the next list, so it must be the array that was
   * passed in and not a copy.
   */
  private _offer: Offer | undefined;
  private _quickList: readonly OfferedAction[] | undefined;
  /** Texts of the visible pre-actions. */
  private _quickTexts = '';
  /**
   * Set while a turn has a bet range. Without it, changes of the slider are ignored.
   */
  private _sliderOptions: PokerSliderOptions | undefined;
  /** Action of the visible fast-fold button. */
  private _boostAction = '';
  private _handStrength = '';

  /**
   * `renew` is called after `super`, because the fields of this class only get their initial
   * values then.
   */
  constructor(owner: ActionsOwner) {
    super(owner);
    this.renew();
    this.quickActions?.addEvent(SimpleCall.ACTION, this.eventListenerQuick, this);
  }

  override destructor(): void {
    this._offer = this._quickList = this._sliderOptions = undefined;
    this.quickActions?.removeEvent(SimpleCall.ACTION, this.eventListenerQuick, this);
    super.destructor();
  }

  override renew(): void {
    this.drawHandStrength();
    super.renew();
  }

  /**
   * Draws everything again from the remembered lists, for example after a change of the wallet
   * mode. "Discard" comes last: `setButtons` draws it as disabled, and only the last step looks at
   * the selected cards.
   */
  override invalidateComplexLabel(): void {
    if (this._boostAction) this.setBoostButtons(this._boostAction === A.AB_FAST_FOLD);
    if (this._quickList) this.setQuickButtons(this._quickList);
    if (!this._offer) return;
    this.setButtons(...this._offer);
    this.renewButtonDiscardState();
  }

  /**
   * When the player's actions end, the buttons are hidden here. The check for active actions
   * avoids hiding again, which would also drop the list of pre-actions.
   */
  override eventListenerActionsChanged(type: string, target: unknown, data: ActionData): void {
    super.eventListenerActionsChanged(type, target, data);
    if (data.action !== A.AS_PLAYER_ACTIONS_STATE) return;
    this.drawHandStrength();
    if (!this.net.actionsStates.playerActionsActive && this._activeActions.length) this.hideButtons();
  }

  getHandStrength(): string {
    return this._handStrength;
  }

  /** Shows the strength of the hand. With `hidden`, the player's settings can hide it. */
  setHandStrength(value = '', hidden = true): void {
    // The real text is kept even if the label hides it, because `getHandStrength` returns it and
    // `drawHandStrength` uses it to decide whether there is anything to show.
    this._handStrength = StringUtils.upperFirst(value);
    const secret =
      !AppSettings.boolean(PokerSettings.TABLE_HANDS_STRENGTH) ||
      AppSettings.boolean(PokerSettings.TABLE_HIDE_POCKET_CARDS);
    const label = Interfaces.cast(this.getButton(HAND_STRENGTH), 'IComplexLabel');
    if (!label) return;
    label.labelFormat =
      hidden && secret
        ? '{locale|STR_CTRL_GAMESETTINGS_VIEWHANDSTRENGTH_HAND_STRENGTH_HIDDEN}'
        : this._handStrength;
    this.drawHandStrength();
  }

  // ---------------------------------------------------------------- turn of the player

  /** Returns the action for a hotkey. Undefined if the button is hidden, disabled or ignores taps. */
  getGameAction(position: number): string | undefined {
    // A hotkey must wait like a tap while the buttons have just changed. Otherwise it could press
    // an action that the player has not seen yet.
    if (this.controlsArea && letsTapPass(this.controlsArea)) return undefined;
    const button = KEYS[position]
      ?.map(slot => this.getButton(C.GAME_BUTTON + slot))
      .filter(found => found instanceof Button)
      .find(({ visible }) => visible);
    return button?.enabled ? button.action : undefined;
  }

  /** Shows the buttons for a turn. For the same list of actions, only updates the labels. */
  setButtons(
    actions?: OfferedAction[] | null,
    balance = -1,
    totalPot = 0,
    maxBet = 0,
    cap = -1,
    timerParams?: ButtonTimerParams | null,
  ): void {
    // A new array counts as a new offer even if its actions are equal, and stops the clock and
    // closes the slider. Null hides the buttons too.
    if (!actions || actions !== this._offer?.[0]) this.hideButtons();
    this._activeActions = [];
    const { details, gameBets: bets } = this.net;
    if (details.isHistory) return;
    // The balance and the cap must be stored before the labels are made, because the all-in check
    // reads them from the bets. A cap of -1 keeps the previous one.
    bets.balance = balance;
    if (cap !== -1) bets.cap = cap;
    if (!actions) return;
    this._offer = [actions, balance, totalPot, maxBet, cap];

    const positions = this.owner.config?.node(PokerConfigs.UI_GAME_BUTTON_POSITIONS);
    const taken = new Set<number>();
    let timed: unknown;
    // The index counts "None" as well, so an empty entry moves the following buttons one slot on.
    for (const [index, entry] of this.actionFormat(actions).entries()) {
      if (entry.name === 'None') continue;
      // This ends the loop instead of skipping one entry. With Fold, Call, Raise, SitOut, Parole,
      // it stops at SitOut, and Parole is not shown either.
      if (AppInfo.mobile && index >= PHONE_BUTTONS && !PHONE_EXTRAS.includes(entry.name)) break;
      const info = this.getInfo(entry, positions);
      // A configured position wins over the index. For Fold, Bet, Open with Bet at position 2,
      // Open has index 2 as well, finds it taken and gets slot 1.
      let position = info.position === -1 ? index : info.position;
      // Two actions must not use the same slot.
      if (taken.has(position)) position = C.GB_MAP.findIndex((_, slot) => !taken.has(slot));
      taken.add(position);
      this._activeActions.push(info.action);
      this.placeButton(position, info);
      // The first entry is the fallback, and a later default action replaces it. For Fold, Check,
      // Bet, the clock starts on Fold here and moves to Check in the next round.
      if (!index || AT_DFT_BUTTONS.includes(info.action)) timed = this.getButton(slotName(position));
      // If several actions have a range, each one sets up the slider again, so the last one owns
      // it.
      if (C.BET_ACTIONS.includes(info.action) || info.action === A.AB_SHOW_SLIDER)
        this.setUpSlider(entry, position, totalPot, maxBet);
    }
    // Only turns have a clock.
    if (timerParams) this.guardControls();
    const timer = Interfaces.cast(this.getButton('buttonTimer'), 'IButtonTimer');
    // If only the labels changed, the clock continues.
    if (!timer || !(timerParams || timer.running) || !(timed instanceof Button)) return;
    if (timed.dataLabel && !timed.dataLabel.includes(Screening.ROOT_ABBREVIATION)) {
      // The timer only works with a fixed text.
      timed.label = ComplexFormat.getLabel(timed.dataLabel);
      // `dataLabel` would take priority over the fixed text, so it has to be emptied.
      timed.dataLabel = '';
    }
    // The button is set in both cases, because its label was just replaced. The delay is only set
    // for a new turn.
    timer.setButton(timed);
    if (timerParams) timer.setDelay(timerParams);
  }

  /** Returns the actions that have buttons. Doesn't change the list, because it is part of the game state. */
  actionFormat(actions: readonly OfferedAction[]): OfferedAction[] {
    // `filter` creates a new array, so the entries can be extended below without changing the
    // offer.
    const entries = actions.filter(({ name }) => name !== A.AB_ALL_IN_CASHOUT && name !== A.AB_FAST_FOLD);
    const cashOut = findAction(actions, A.AB_ALL_IN_CASHOUT);
    if (!cashOut) return entries;
    const { amount = 0, fee = 0 } = cashOut;
    // Either value is enough. If both are 0, the accept button stays visible but disabled, with a
    // hint that explains why. The reject button is still enabled, so the player can answer.
    const enabled = amount > 0 || fee > 0;
    const hint = enabled ? '' : '{locale|STR_CTRL_GAMECONTROL_AB_ALL_IN_CASHOUT_HINT}';
    const accept = { name: A.AB_ACCEPT_ALL_IN_CASHOUT, amount, fee, enabled, hint };
    return [...entries, { name: A.AB_REJECT_ALL_IN_CASHOUT }, accept];
  }

  /** Hides the buttons. Keeps the selected pre-action. */
  hideButtons(saveQuickActions = false, saveGameActions = false): void {
    // The two flags keep one half of the display each. Clearing `_offer` makes the next
    // `setButtons` start from the beginning, even if it gets the same array.
    if (!saveGameActions) {
      Interfaces.cast(this.getButton('buttonTimer'), 'IButtonTimer')?.stopDelay();
      this._boostAction = '';
      this._offer = this._sliderOptions = undefined;
      this._activeActions = [];
      for (const slot of C.GB_MAP) hideBy(this.getButton(C.GAME_BUTTON + slot), 'state');
      hideBy(this.getButton('timeBank'), 'game');
      this.slider?.hide();
    }
    if (saveQuickActions) return;
    this._quickList = undefined;
    this._quickTexts = '';
    hideBy(this.quickActions, 'state');
    // Only the buttons lose their selection. `net.quickAction` keeps the action, and
    // `setQuickButtons` uses it to select the matching button again.
    this.quickActions?.clearSelected();
  }

  /** Shows the fast-fold button before the turn, or the button for the next hand after the fold. */
  setBoostButtons(inGame: boolean): void {
    if (this.net.details.isHistory) return;
    const name = inGame ? A.AB_FAST_FOLD : A.AB_NEW_GAME;
    // Writing the action to the first place makes it count as available, although there is no
    // offer yet. `_boostAction` lets a redraw find out which of the two labels to use.
    this._activeActions[0] = this._boostAction = name;
    this.setTableActionButton(slotName(0), 1, this.getInfo({ name }).name, name, '', '', '');
  }

  renewButtonDiscardState(): void {
    const button = Interfaces.cast(this.getButton(C.GAME_BUTTON + A.AB_DISCARD), 'IButton');
    // No list and an empty list both disable the button, since there is nothing to discard.
    if (button) button.enabled = !!this.net.gameBets.selectedCards?.length;
  }

  // ---------------------------------------------------------------- the slider

  /** Updates the bets and the button after a change of the slider. */
  setSliderChanges(value: number): void {
    const { slider, _sliderOptions: options } = this;
    if (!options || !slider?.opened || value === SLIDER_CLOSED) return;
    // The amount must be stored before `getInfo`, which reads it from the bets. With 20 in, a dial
    // value of 100 stores a raise of 80, and the label adds the 20 again and shows $100.
    chooseAmount(options.actionName, value, this.net.gameBets);
    const info = this.getInfo(options.action);
    slider.betAction = info.action;
    this.setTableActionButton(slotName(options.btnIndex), 1, info.name, info.action, info.clampAction);
  }

  getAutoBetValue(): number {
    const { details, status, gameBets } = this.net;
    const options = this._sliderOptions;
    return options ? autoBetValue(options, details, status.dealingState, gameBets.myBet) : 0;
  }

  // ---------------------------------------------------------------- pre-actions

  /** Shows pre-actions. Without a list, also clears the selected one. */
  setQuickButtons(list?: readonly OfferedAction[] | null): void {
    // Read this first, because `hideButtons` empties it. The comparison at the end would otherwise
    // see a change on every new list, even with equal texts.
    const textsBefore = this._quickTexts;
    // Null and undefined both mean "no list". If there was none before, nothing is hidden, so the
    // buttons of a current turn stay.
    if ((list ?? undefined) !== this._quickList) this.hideButtons();
    this._quickList = list ?? undefined;
    const { details, quickAction: chosen, gameBets, requests } = this.net;
    if (!list) return chosen.clear();
    const code = ActionsInfo.getQBState(list, details);
    const row = QB_ACTIONS[code];
    // No layout matches this offer, so the row stays hidden. The list is remembered all the same,
    // and the selection is not cleared.
    if (!row) return;

    const bet = (findAction(list, A.AB_BET) ?? findAction(list, A.AB_RAISE))?.min ?? 0;
    const call = findAction(list, A.AB_CALL)?.amount ?? findAction(list, A.AB_OPEN)?.min ?? 0;
    // The price of each pre-action that depends on an amount. Other actions are not in this
    // record, and are later compared with their own amount, so they stay selected.
    const amounts: Record<string, number> = { Bet: bet, Raise: bet, Call: call };
    // This layout has no button for "any" amount, so the choice is narrowed to a call at the
    // current price. If the call costs 40, "RaiseAny" becomes a call of 40. The amount must be set
    // too, or the check in the loop would clear it.
    if (code === 3 && (chosen.action === A.AB_CALL_ANY || chosen.action === A.AB_RAISE_ANY))
      Object.assign(chosen, { action: A.AB_CALL, amount: call });
    const fastFold = requests.useFastFold && foldsAtOnce(row);
    // Only look for "Check", because a player who has already acted gets it without "Bet".
    const mayCheck = !fastFold && !!findAction(list, A.AB_CHECK);
    const slots = AppInfo.mobile ? rowForPhone(row, mayCheck) : row;
    // Keep showing a selected fold. If there is no such button, use check/fold, so that the player never
    // folds when they can check.
    if (FOLDS.includes(chosen.action) && !slots.includes(chosen.action))
      chosen.action = slots.includes(A.AB_FOLD) ? A.AB_FOLD : A.AB_CHECK_FOLD;

    showBy(this.quickActions, 'state', true);
    const format =
      this.owner.config?.string(PokerConfigs.UI_QUICK_BUTTONS_VALUES_FORMAT) || this.valuesFormat;
    const boostFolds = fastFold && (!AppInfo.mobile || (details.boostPoker && this.hasTableQuickElements(3)));
    const multiBoards = AppSettings.string(OnServerSettings.TABLE_MULTI_TIME_ASK);
    // Skipped slots leave gaps, which `join` writes as empty texts. A button that moves to another
    // slot therefore changes the joined text too.
    const texts: string[] = [];
    for (const [index, action] of slots.entries()) {
      if (!action || (action === A.AB_FOLD && boostFolds)) continue;
      // The player has only agreed to the previous amount.
      if (chosen.action === action && chosen.amount !== (amounts[action] ?? chosen.amount)) chosen.clear();
      // The player has already answered this question in the settings. The button is shown as
      // selected, but can't be clicked.
      const settled =
        action === A.AB_ACCEPT_MULTI_BOARDS && multiBoards === PokerSettings.TABLE_ALWAYS_ACCEPT;
      const { _walletMode: mode, _walletDisplay: display } = this;
      const label = ActionsInfo.getQBName(format, action, list, mode, display, gameBets.myBet);
      this.setTableQuickElements(index, label, action, settled || chosen.action === action, !settled);
      texts[index] = label[0];
    }
    this._quickTexts = texts.join('|');
    // "Check" may have changed to "Call 9".
    if (this._quickTexts !== textsBefore) this.guardControls();
    // A player who is sitting out has no hand to fold, so there is no fast-fold button.
    const out = this.owner.ownSeat?.state === SeatConstants.STATUS_OUT;
    if (details.boostPoker && fastFold && !out) this.setBoostButtons(true);
  }

  hasTableQuickElements(index: number): boolean {
    return !!this.quickActions?.elements[index];
  }

  setTableQuickElements(
    index: number,
    [label, short]: readonly [label: string, short: string],
    action: string,
    selected: boolean,
    clickable = true,
  ): void {
    const button = this.quickActions?.elements[index];
    if (!button) return;
    // `dataLabel` has priority over `labelFormat`, but has no short form.
    button.dataLabel = short ? '' : label;
    button.labelFormat = short ? label : '';
    // `action` and `selected` are set before the button is shown, so that it does not appear with
    // the state of the previous pre-action.
    Object.assign(button, { shortLabelFormat: short, action, selected, clickable });
    showBy(button, 'state', true);
  }

  eventListenerQuick(): void {
    const action = this.quickActions?.selectedAction ?? '';
    const list = this._quickList ?? [];
    const record = findAction(list, action);
    // The amount is stored with the action, so that `setQuickButtons` can see a changed price
    // later. For a call of 20 without a minimum, it is 20. After a cancelled selection, the action
    // is empty and the amount 0.
    const amount = (action === A.AB_ALL_IN ? allInAmount(list) : record?.min || record?.amount) ?? 0;
    Object.assign(this.net.quickAction, { action, amount });
    QVLog.info(`Quick action call « ${action}, ${amount} »`, this);
  }

  // ---------------------------------------------------------------- helpers

  private get slider(): IGameSlider | null {
    return Interfaces.cast(this.getButton(A.AS_SLIDER), 'IGameSlider');
  }

  private get quickActions(): IQuickActions | null {
    return Interfaces.cast(this.getButton(A.AQ_QUICK), 'IQuickActions');
  }

  private get controlsArea() {
    return Interfaces.cast(this.getButton('controlsArea'), 'IClickable');
  }

  /** Ignores taps for a moment. They were meant for the previous buttons at the same position. */
  private guardControls(): void {
    if (this.controlsArea) letTapPass(this.controlsArea);
  }

  private get valuesFormat(): string {
    return this.owner.config?.string(PokerConfigs.UI_BUTTONS_VALUES_FORMAT) || '%n';
  }

  private getInfo(entry: OfferedAction, positions?: INode | null): GameButtonInfo {
    const { gameBets, details } = this.net;
    const { valuesFormat, _walletMode: mode, _walletDisplay: display } = this;
    return ActionsInfo.getButtonInfo(valuesFormat, entry, mode, display, gameBets, details, positions);
  }

  private placeButton(position: number, { action, name, enabled, selected, hint }: GameButtonInfo): void {
    // At a fast-fold table, a tap moves on to the next table. A long press folds and stays to watch.
    const watchable = action === A.AB_FOLD && !!this.net.details.boostPoker;
    // The explanation and the eye icon are left out on phones, but the long press works there as
    // well.
    const explained = watchable && !AppInfo.mobile;
    if (explained) hint = AppInfo.os('mac') ? 'STR_BOOST_TO_FOLD_INFO_MAC' : 'STR_BOOST_TO_FOLD_INFO';
    const clamp = watchable ? A.AB_CTRL_FOLD : '';
    const icon = explained ? `${C.GAME_BUTTON}IconEye` : '';
    this.setTableActionButton(slotName(position), Number(enabled), name, action, clamp, hint, icon, selected);
  }

  private setUpSlider(action: OfferedAction, btnIndex: number, pot: number, maxBet: number): void {
    const { details, status, actionsStates, gameBets: bets } = this.net;
    const { slider } = this;
    const range = betRange(action, bets, details.gameType);
    // An action without a range, or a table without a slider, leaves the options of the slider
    // unchanged.
    if (!slider || !range) return;
    const { min, max, forbidden, start } = range;
    // A bet of the pot is the call plus the pot after that call. With 200 in the pot and 50 to
    // call, this is 50 + 250 = 300, or 200 plus twice the call.
    const totalPot = BigMath.sum(pot, BigMath.multiply(bets.call, 2));
    const step = betStep(details);
    const actionName = action.name;
    // Stored before the preset is calculated, because `getAutoBetValue` and `setSliderChanges`
    // both need these options.
    this._sliderOptions = { actionName, action, btnIndex, min, max, forbidden, step, totalPot, maxBet };

    // The slider must be open before the preset is applied, as `setSliderChanges` ignores a closed
    // one.
    slider.show();
    Interfaces.cast(slider, 'IGameInfoDependent')?.setGameInfo(details, status, actionsStates);
    const myBet = shownBet(actionName, bets);
    Object.assign(slider, { myBet, balance: bets.balance, forbidden, betAction: actionName });
    Object.assign(slider, { minimum: min, maximum: max, snapInterval: String(step) });
    const preset = AppInfo.mobile ? 0 : this.getAutoBetValue();
    // Updates the bet and the label of the button. The slider itself gets the value below, after
    // its limits are set.
    if (preset) this.setSliderChanges(preset);
    // A range from 100 to 300 gives a mark every 20.
    const tickInterval = BigMath.divide(BigMath.sum(max, -min), SLIDER_TICKS);
    Object.assign(slider, { value: preset || start, totalPot, maxBet, tickInterval });
  }

  /**
   * The two conditions use separate sources, so that a change of one does not overwrite the other.
   * The session is optional here, because the owner may not have one.
   */
  private drawHandStrength(): void {
    const label = this.getButton(HAND_STRENGTH);
    showBy(label, 'value', !!this._handStrength);
    showBy(label, 'player', !!this.owner.net?.actionsStates.playerActionsActive);
  }
}
