import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { ActionsConstants } from './state/ActionsConstants';
import type { ActionsStates } from './state/ActionsStates';
import type { GameDetails } from './state/GameDetails';
import type { GameStatus } from './state/GameStatus';
import type { GameState } from './state/records';
import type { TableRequests } from './TableRequests';
import type { Wish, Wishes } from './Wishes';

interface OptionsSession {
  readonly tableId: string;
  readonly details: GameDetails;
  readonly status: GameStatus;
  readonly actionsStates: ActionsStates;
  readonly requests: TableRequests;
  readonly wishes: Wishes;
  readonly gameState: GameState | undefined;
}

type Tables = 'all' | 'cash' | 'tournament';

const SIT_IN: Readonly<Record<string, Tables>> = {
  [PokerActions.AB_SESSION_OPTIONS_SIT_IN_ALL]: 'all',
  [PokerActions.AB_SESSION_OPTIONS_SIT_IN_CASH]: 'cash',
  [PokerActions.AB_SESSION_OPTIONS_SIT_IN_TOURN]: 'tournament',
  [PokerActions.AB_SESSION_OPTIONS_RESUME_CASH]: 'cash',
};

const SIT_OUT_NOW: Readonly<Record<string, Tables>> = {
  [PokerActions.AB_SESSION_OPTIONS_SIT_OUT_ALL]: 'all',
  [PokerActions.AB_SESSION_OPTIONS_SIT_OUT_CASH]: 'cash',
  [PokerActions.AB_SESSION_OPTIONS_SIT_OUT_TOURN]: 'tournament',
};

const SIT_OUT_AT_BLIND: Readonly<Record<string, Tables>> = {
  [PokerActions.AB_SESSION_OPTIONS_SIT_OUT_CASH_BB]: 'cash',
  [PokerActions.AB_SESSION_OPTIONS_STOP_CASH]: 'cash',
};

const { GS_SIT_OUT, GS_SIT_OUT_NEXT_BLIND, GS_WAIT_BB, WAIT_BB_STATE } = ActionsConstants;

const covers = (tables: Tables | undefined, { isTournament }: GameDetails) =>
  tables === 'all' || tables === (isTournament ? 'tournament' : 'cash');

/**
 * Applies the player's commands for all tables to one table, and writes the table's settings into a record
 * for the other windows.
 */
export class SessionOptions {
  static readonly KEY = 'SESSION_OPTIONS.';
  static readonly TABLE = 'SESSION_OPTIONS_TABLE.';
  static readonly SIT_IN_CASH = 0;
  static readonly SIT_IN_TOURNAMENT = 1;
  static readonly SIT_IN_ALL = 2;
  static readonly SIT_OUT_CASH = 3;
  static readonly SIT_OUT_CASH_ON_BLINDS = 4;
  static readonly SIT_OUT_TOURNAMENT = 5;
  static readonly SIT_OUT_ALL = 6;
  static readonly STOP_CASH = 7;

  private _stopThisTable = false;
  private _session: OptionsSession | undefined;
  /** The key of the last written record. It changes when the player moves to another table. */
  private _written: string | undefined;

  constructor(session: OptionsSession) {
    this._session = session;
    session.actionsStates.addEvent(SimpleCall.ACTION, this.eventListenerChanged, this);
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
  }

  /** True if the player wants to leave this cash table at the next chance. */
  get stopThisTable(): boolean {
    return this._stopThisTable;
  }

  set stopThisTable(value: boolean) {
    if (value === this._stopThisTable) return;
    this._stopThisTable = value;
    this.writeTableInfo();
    // The server adds chips automatically if the player has chosen that: tell it to stop.
    if (this.seated) this.seated.requests.actionAutoRebuy(this.seated.details);
  }

  /** Sits in. This also cancels the wish to leave the table. */
  checkSitIn(command: string): void {
    if (!this.seated || !covers(SIT_IN[command], this.seated.details)) return;
    this.stopThisTable = false;
    if (this.sits !== 'in') this.sit('in');
  }

  /** Sits out. A later command that only sits out cancels the wish to leave the table. */
  checkSitOut(command: string): void {
    if (!this.seated) return;
    const atBlind = covers(SIT_OUT_AT_BLIND[command], this.seated.details);
    if (!atBlind && !covers(SIT_OUT_NOW[command], this.seated.details)) return;
    this.stopThisTable = command === PokerActions.AB_SESSION_OPTIONS_STOP_CASH;
    if (this.sits !== 'out') this.sit(atBlind ? 'outAtBlind' : 'out');
  }

  /**
   * Applies a fresh state, then repeats choices that the server may not have received. Otherwise a player who
   * has gone would be dealt in, sat out or charged for missed blinds.
   */
  keepThrough(takeState: () => void): void {
    const { sits, waits } = this._session?.wishes.takeAll() ?? {};
    takeState();
    if (this.seated) {
      const { status, actionsStates: states, requests } = this.seated;
      const wish = sits ?? (this.stopThisTable && this.sits === 'in' ? 'outAtBlind' : undefined);
      if (wish && wish !== this.sits && (wish === 'in' || !status.meOut)) this.sit(wish);
      const known = states.getGameSetting(GS_WAIT_BB);
      if (waits !== undefined && known === Number(!waits)) {
        for (const setting of [GS_WAIT_BB, WAIT_BB_STATE]) states.setGameSetting(setting, Number(waits));
        requests.actionWaitForBigBlind(waits);
      }
    }
    // The blind may have come while the connection was down.
    if (!this._session?.status.meInGame) this.checkCloseTable();
  }

  /** Leaves a stopped table if no further blind will come. */
  checkCloseTable(): void {
    if (!this.stopThisTable || !this.seated) return;
    const { details, status, actionsStates, requests, gameState } = this.seated;
    if (!gameState || details.isTournament) return;
    const playing = gameState.seats.seat.filter(seat => seat.playerInfo && seat.status !== SeatState.OUT);
    // A value of 1 may only be a wish to sit out after the hand. At 2, the player has timed out, but that
    // doesn't end an open-face round.
    const out = status.meOut || (!details.isOpenFace && actionsStates.getGameSetting(GS_SIT_OUT) > 1);
    if (out || playing.length === 1) requests.actionLeaveTable();
  }

  shouldSitOutOnBlinds(): boolean {
    if (!this._session || this._session.details.isTournament) return false;
    return AppSettings.boolean(SessionOptions.KEY + SessionOptions.SIT_OUT_CASH_ON_BLINDS);
  }

  destructor(): void {
    AppSettings.status.removeEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
    if (!this._session) return;
    this._session.actionsStates.removeEvent(SimpleCall.ACTION, this.eventListenerChanged, this);
    const key = SessionOptions.TABLE + this._session.tableId;
    this._session = undefined;
    this.write(key, undefined);
  }

  /** The session, if the player has a seat in a live game. */
  private get seated(): OptionsSession | undefined {
    const session = this._session;
    return session && !session.details.isHistory && session.status.mySeat >= 0 ? session : undefined;
  }

  /** The player's choice, as the table's switches show it. */
  private get sits(): Wish['sits'] {
    const states = this._session!.actionsStates;
    if (states.getGameSetting(GS_SIT_OUT) > 0) return 'out';
    return states.getGameSetting(GS_SIT_OUT_NEXT_BLIND) > 0 ? 'outAtBlind' : 'in';
  }

  private sit(wish: Wish['sits']): void {
    const { details, actionsStates: states, requests } = this.seated!;
    const atBlind = wish === 'outAtBlind' && details.isBigBlindGame;
    // Some games have no switch for the next blind: this one then shows the choice, and can cancel it.
    states.setGameSetting(GS_SIT_OUT, Number(wish !== 'in' && !atBlind));
    if (!details.isTournament && details.isBigBlindGame)
      states.setGameSetting(GS_SIT_OUT_NEXT_BLIND, atBlind ? 1 : wish === 'in' ? 0 : -1);
    if (wish === 'in') requests.actionSitIn();
    else requests.actionSitOut(atBlind);
  }

  private eventListenerChanged(_type: string, _target: unknown, { action }: { action: string }): void {
    const [kind] = action.split('|');
    if (kind === PokerActions.AS_GAME_SETTINGS || kind === PokerActions.AS_PLAYER_ACTIONS_STATE) {
      this.writeTableInfo();
    }
  }

  private writeTableInfo(): void {
    if (!this._session || this._session.details.isHistory) return;
    const { details, actionsStates: states, tableId } = this._session;
    const record = {
      sitOut: states.getGameSetting(GS_SIT_OUT) > 0 || states.getGameSetting(GS_SIT_OUT_NEXT_BLIND) === 1,
      tournament: details.isTournament,
      inSitOutBBMap: details.isBigBlindGame || details.gameType === GameTypes.TURKISH,
      stop: this.stopThisTable,
    };
    this.write(
      SessionOptions.TABLE + tableId,
      states.playerActionsActive ? JSON.stringify(record) : undefined,
    );
  }

  private write(key: string, value: string | undefined): void {
    if (this._written && this._written !== key) AppSettings.removeRecord(this._written);
    this._written = key;
    if (value) AppSettings.setRecord(key, value);
    else AppSettings.removeRecord(key);
    AppSettings.save();
  }

  private eventListenerSettings(_type: string, _target: unknown, keys: readonly string[] | null): void {
    const own = SessionOptions.TABLE + this._session?.tableId;
    if (!keys?.some(key => key.startsWith(SessionOptions.TABLE) && key !== own)) return;
    // A command for all tables may not have reached this one yet.
    queueMicrotask(() => this.checkCloseTable());
  }
}
