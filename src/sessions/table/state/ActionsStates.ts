/*
 * Holds the current values of one table's settings and menu buttons and tells listeners about
 * changes. The defaults come from ActionsConstants through initialize, which has to run before the
 * getters return anything useful. After that, writes pass through the setters, which drop equal
 * values, store the new one and then raise the event, so a handler already reads the new state. In
 * a replayed hand most writes are ignored.
 */
import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import { ActionsConstants } from './ActionsConstants';

/**
 * The settings and menu buttons of one table. Each change raises "action" with its kind, and then with the bar and
 * the id.
 */
export class ActionsStates extends EventCaller {
  private _settings = new Map<string, number>();
  private _buttons = new Map<string, number>();
  private _locales = new Map<string, string>();
  private _isHistory = false;
  private _isTournament = false;
  private _isForcedShowdown = false;
  private _playerActionsActive = false;
  private _rebuysCount: number | undefined;

  get isHistory(): boolean {
    return this._isHistory;
  }

  get isTournament(): boolean {
    return this._isTournament;
  }

  get isForcedShowdown(): boolean {
    return this._isForcedShowdown;
  }

  /** True if the player has a seat in play at this table. */
  get playerActionsActive(): boolean {
    return this._playerActionsActive;
  }

  /**
   * Raises two events for one change: the action for listeners of the table's actions, then a
   * change with the name of the property. Replays never become active through this setter.
   */
  set playerActionsActive(value: boolean) {
    if (this._isHistory || value === this._playerActionsActive) return;
    this._playerActionsActive = value;
    this.raise(PokerActions.AS_PLAYER_ACTIONS_STATE);
    this.callEvent(SimpleCall.CHANGE, 'playerActionsActive');
  }

  get rebuysCount(): number | undefined {
    return this._rebuysCount;
  }

  set rebuysCount(value: number | undefined) {
    if (value === this._rebuysCount) return;
    this._rebuysCount = value;
    this.raise(PokerActions.AS_REBUY_COUNT_CHANGE);
  }

  /**
   * Resets everything to the defaults of such a table, without events. Throws if the client doesn't know the game.
   */
  initialize(
    gameType: string,
    tournament: boolean,
    history: boolean,
    boost = false,
    isPrivate = false,
    straddle = false,
    multiBoard = false,
    allInCashout = false,
    forcedShowdown = false,
  ): void {
    // The two builders called first take history before tournament, while this method receives
    // tournament before history, so the arguments below are deliberately in another order.
    const { getDefaultMenuButtons, getDefaultGameSettings, getDefaultLocales } = ActionsConstants;
    this._isHistory = history;
    this._isTournament = tournament;
    this._buttons = getDefaultMenuButtons(gameType, history, tournament, boost, isPrivate);
    this._settings = getDefaultGameSettings(
      gameType,
      history,
      tournament,
      straddle,
      multiBoard,
      allInCashout,
    );
    this._locales = getDefaultLocales(gameType, tournament);
    this._isForcedShowdown = forcedShowdown;
  }

  getGameSettings(): string[] {
    return [...this._settings.keys()];
  }

  getGameSetting(id: string): number {
    // An unknown id counts as not offered, so callers needn't check whether the table has the
    // setting.
    return this._settings.get(id) ?? -1;
  }

  /** Returns the key of the chosen option, for a setting that has several. */
  getGameSettingValue(id: string): string | undefined {
    // With -1 the list has no such element, and an id without a list stops at the first step; both
    // give undefined.
    return ActionsConstants.GS_PROVIDER_MAP[id]?.[this.getGameSetting(id)]?.key;
  }

  setGameSetting(id: string, value: number): void {
    // The display in big blinds only affects how amounts are shown, so it stays changeable in a
    // replay.
    if (this._isHistory && id !== ActionsConstants.GS_DISPLAY_BB) return;
    this.store(this._settings, PokerActions.AS_GAME_SETTINGS, id, value);
  }

  getMenuButtons(): string[] {
    return [...this._buttons.keys()];
  }

  getMenuButton(id: string): number {
    return this._buttons.get(id) ?? -1;
  }

  setMenuButton(id: string, value: number): void {
    if (!this._isHistory) this.store(this._buttons, PokerActions.AS_MENU_BUTTONS, id, value);
  }

  getLabelFormat(id: string): string {
    const key = this._locales.get(id);
    // Ids without a text give an empty format instead of a locale reference with no key.
    return key ? `{locale|${key}}` : '';
  }

  historyElementsChanged(): void {
    this.raise(PokerActions.AS_HISTORY_ELEMENTS);
  }

  historyStatesChanged(): void {
    this.raise(PokerActions.AS_HISTORY_STATES);
  }

  dealMakingChanged(): void {
    this.raise(PokerActions.AS_DEALMAKING_STATES);
  }

  /**
   * An id that isn't in the map yet counts as changed even for -1, because undefined differs from
   * -1. Ids preset to -1 therefore stay silent when they are set to -1 again.
   */
  private store(values: Map<string, number>, kind: string, id: string, value: number): void {
    if (values.get(id) === value) return;
    values.set(id, value);
    this.raise(`${kind}|${id}`);
  }

  private raise(action: string): void {
    this.callEvent(SimpleCall.ACTION, { action });
  }
}

Interfaces.mark(ActionsStates, 'IComplexData');
