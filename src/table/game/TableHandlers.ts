/*
 * Sorts what reaches a table, from session changes and answers to clicks, hotkeys, timers and
 * dialogs, and hands it to the functions that do the work. Session data and dialog results are
 * looked up in maps that join shared handlers with methods of the instance, while the other events
 * arrive at the listener methods directly. Handlers of paced changes receive a `release` callback
 * and must call it when they are done, so that the queue can go on. Many user actions end in
 * `parseAction`.
 */
import { PokerSounds } from '../../assets/sound/PokerSounds';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import type { DataWatcher } from '../../data/DataWatcher';
import type { HotkeyData } from '../../display/input/Hotkeys';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import type { Change, GameState } from '../../sessions/table/state/records';
import type { TournamentInfo } from '../../sessions/table/state/tournamentRecords';
import type { TableSeatMobile } from '../seats/TableSeatMobile';
import type { Release } from './Pacing';
import { parseAction } from './subjects/actions';
import { BONUS_LISTS, showDialogBonuses } from './subjects/broadcasts';
import { dataCleaner, stateCleaner } from './subjects/closing';
import { pushTableKind, updateWalletMode } from './subjects/dependents';
import { answerQuestion, dialogResults } from './subjects/dialogResults';
import { answerHandlers, changeHandlers } from './subjects/handlers';
import { isOpen } from './subjects/messages';
import { changeChipsRebuy } from './subjects/players';
import { funcMeToFavoriteSeat } from './subjects/preferences';
import { handleHotkey, handleInternalLink } from './subjects/routing';
import { handleSeatAction, redirect } from './subjects/seatActions';
import { stateTournamentInfo } from './subjects/tournament';
import { TableCore, type ActionRecord, type AnswerMap, type ChangeMap, type DialogMap } from './TableCore';

/**
 * Entry points for everything that happens at a table. Kinds of games override these methods. The work is
 * done in `subjects`.
 */
export abstract class TableHandlers<Seat extends TableSeatMobile = TableSeatMobile> extends TableCore<Seat> {
  /**
   * Handlers by dialog id. The map is filled with each build and emptied when the theme is
   * destroyed.
   */
  protected dialogHandlers: DialogMap = {};

  /** Shows the whole state, calls `release` and ends with `tableCompleted`. */
  abstract parseGameState(state: GameState, release: Release): unknown;
  abstract changeTournamentPlayerMerged(
    change: Change<'getTournamentPlayerMerged'>,
    release: Release,
  ): unknown;

  // ---------------------------------------------------------------- handler maps and hooks

  createNetSyncMap(): ChangeMap {
    // The shared handlers come first, so a method named here wins over a shared handler with the
    // same key. The methods are read from the instance, which is how an override in a kind of game
    // gets into the map.
    return {
      ...changeHandlers(this),
      GameState: this.parseGameState,
      ActiveSeats: this.changeActiveSeats,
      ChipsRebuy: this.changeChipsRebuy,
      TournamentPlayerMerged: this.changeTournamentPlayerMerged,
    };
  }

  createNetAsyncMap(): AnswerMap {
    // Answers arrive outside the paced queue, so their handlers get no `release`.
    return { ...answerHandlers(this), TableDetails: this.parseTableDetails };
  }

  createActionsDialogsMap(): DialogMap {
    return { ...dialogResults(this), [InteractionIds.DIALOG_MESSAGE]: this.eventListenerMessage };
  }

  changeActiveSeats({ seat: indexes }: Change<'getActiveSeats'>, release: Release): void {
    // Only enables seats. With the indexes 1 and 4, those two active seats become enabled, while
    // seat 2 keeps the state it had.
    for (const seat of this.seats.active) if (indexes.includes(seat.seatIndex)) seat.disabled = false;
    release();
  }

  changeChipsRebuy(change: Change<'getChipsReBuy'>, release: Release): void {
    changeChipsRebuy(this, change);
    release();
  }

  parseTableDetails(details: Change<'getTableDetails'>): void {
    this.setComplexInfoData('tableDetails', details);
    pushTableKind(this);
  }

  /**
   * The name inside the body refers to the imported function, not to this method, so there is no
   * recursion. The same holds for the other methods here that share their name with an import.
   */
  stateTournamentInfo(info?: TournamentInfo | null): void {
    stateTournamentInfo(this, info);
  }

  updateWalletMode(): void {
    updateWalletMode(this);
  }

  stateCleaner(): void {
    stateCleaner(this);
  }

  dataCleaner(): void {
    dataCleaner(this);
  }

  funcMeToFavoriteSeat(place = -1): void {
    funcMeToFavoriteSeat(this, place);
  }

  parseAction(action: string, selected = false): void {
    parseAction(this, action, selected);
  }

  eventListenerMessage(result: ActionRecord): void {
    answerQuestion(this, result);
  }

  eventListenerSeat(_type: string, target: unknown, record: ActionRecord): void {
    handleSeatAction(this, target, record);
  }

  eventListenerHotkey(_type: string, _target: unknown, hotkey: HotkeyData): void {
    handleHotkey(this, hotkey);
  }

  /**
   * Reacts to two actions of the timer, the others are only logged. The metronome started here is
   * stopped by the table when the timer no longer runs.
   */
  eventListenerActionTimer(_type: string, _target: unknown, { action }: ActionRecord): void {
    QVLog.info(`[action][table] Timer action call « ${action} »`, this);
    if (action === PokerActions.AT_TIME_TICK) this.runMetronome();
    else if (action === PokerActions.AT_TIME_ATTENTION) this.audioPlayer.play(PokerSounds.SOUND_TIME_WARNING);
  }

  /**
   * Does nothing here, as does the next method. Both are already connected to their distributors,
   * so a kind of game only has to override them.
   */
  eventListenerCardDistributor(_type: string, _target: unknown, _report: ActionRecord): void {}

  eventListenerChipDistributor(_type: string, _target: unknown, _report: ActionRecord): void {}

  /**
   * Doesn't look at the report: whatever action the distributor raises, the queue goes on.
   */
  eventListenerChangeDistributor(): void {
    this.releaseQueue();
  }

  // ---------------------------------------------------------------- event handlers

  handleInternalLink(
    id: string,
    _params: unknown,
    _target?: string,
    referrer?: string,
    address?: string,
  ): boolean {
    // Passes on only the id, the referrer and the address. The parameters and the target play no
    // part in the decision.
    return handleInternalLink(this, id, referrer, address);
  }

  override eventWatcherData(watcher: DataWatcher): void {
    // Data under a specific root belongs to the complex info of the table. For the root "*" only
    // the bonus lists matter, and only while their dialog is open. Example: the key "k" is looked
    // up as "*$k".
    if (watcher.root !== '*') this.setComplexInfoData(watcher.key, watcher.release(true));
    else if (BONUS_LISTS.includes(`*$${watcher.key}`) && isOpen(this, InteractionIds.DIALOG_BONUSES))
      showDialogBonuses(this);
  }

  /**
   * The selected state comes from the record, then from the element, then falls back to false.
   * Since `??` skips only null and undefined, an explicit false in the record wins over an element
   * that is selected.
   */
  protected eventListenerTableAction(_type: string, target: unknown, record: ActionRecord): void {
    if (record.action === 'redirect') redirect(record);
    else
      this.parseAction(
        record.action,
        record.selected ?? Interfaces.cast(target, 'ISelectable')?.selected ?? false,
      );
  }

  protected eventListenerInteraction(_type: string, _layer: unknown, record: ActionRecord): void {
    const dialog = Interfaces.cast(record.subTargets?.[0], 'IDialog');
    // Actions that don't come from a dialog are handled like those of a button.
    if (!dialog) return this.parseAction(record.action, false);
    QVLog.info(`[action][table] Dialogs action call from -= ${dialog.id} =- « ${record.action} »`, this);
    // The map holds plain method references, so `call` has to supply the table as `this`. A dialog
    // without an entry is logged and otherwise ignored.
    this.dialogHandlers[dialog.id]?.call(this, record);
  }
}
