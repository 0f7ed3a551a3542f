/*
 * Keeps a queue of the tables that wait for the player, fed by records that windows write into the
 * shared settings. A refresh of the settings brings the changed keys; each timer record is parsed,
 * its game type replaced by a group, and its clock aligned with this window. `update` then
 * inserts, replaces or removes the entry, and the head of the queue becomes the active table.
 * Nothing here runs on a timer, so an expired entry stays until a later record or a closed table
 * removes it.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';

declare module '../NetworkServices' {
  interface Services {
    actionTimerService: ActionTimerService;
  }
}

const TIMER_KEY = 'ACTION_TIMER.';
const OPTIONS_KEY = 'SESSION_OPTIONS_TABLE.';
const POKER_GROUP = 'poker';
const CHINESE_GROUP = 'chinese';
const UNGROUPED: readonly string[] = [GameTypes.OMAHA7CARD, GameTypes.OMAHA7CARD_HIGH_LOW, GameTypes.SEKA21];

/**
 * Record that a table's turn timer writes into the settings. Times are from the monotonic clock of the window
 * that wrote it.
 */
interface TurnRecord {
  readonly tableId: string;
  readonly windowId: string;
  readonly gameType: string;
  readonly active: boolean;
  readonly running: boolean;
  readonly stopTime: number;
  readonly performance: number;
}

interface Turn extends TurnRecord {
  /** Difference between the writer's clock and the clock of this window. */
  readonly deltaPerformance: number;
}

/**
 * Example: a window writes `stopTime` 50,000 when its clock shows 40,000, and this window reads
 * that at 5,000. The difference is -35,000, so 50,000 - 5,000 - 35,000 leaves 10,000. Four seconds
 * later it leaves 6,000. It is never negative.
 */
const timeLeft = (turn: Turn) => Math.max(0, turn.stopTime - performance.now() + turn.deltaPerformance);

/**
 * The tables at which it is the player's turn, the most urgent first. Raises "switch" when another table
 * becomes the first.
 */
export class ActionTimerService extends EventCaller {
  static readonly POKER_GROUP = POKER_GROUP;
  static readonly CHINESE_GROUP = CHINESE_GROUP;

  private _actionQueue: Turn[] = [];
  private _activeId = '';

  /** Returns the group of a game. Tables are sorted only within their group. */
  static getCurrentGameGroup(gameType: string): string {
    if (GameTypes.CHINESE_GAMES.includes(gameType)) return CHINESE_GROUP;
    // A type that `GameTypes` doesn't list gets the empty group as well. Such entries count as one
    // group of their own when sorted.
    return Object.values(GameTypes).some(id => id === gameType) && !UNGROUPED.includes(gameType)
      ? POKER_GROUP
      : '';
  }

  constructor() {
    super();
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
  }

  get activeId(): string {
    return this._activeId;
  }

  checkActiveTable(windowId: string): boolean {
    // The time must be checked, because the queue can still hold turns that have run out.
    return this._actionQueue.some(turn => turn.windowId === windowId && timeLeft(turn) > 0);
  }

  override destructor(): void {
    AppSettings.status.removeEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
    this._actionQueue = [];
    super.destructor();
  }

  private eventListenerSettings(_type: string, _target: unknown, keys: readonly string[]): void {
    for (const key of keys) {
      if (key.includes(TIMER_KEY)) {
        const text = AppSettings.string(key);
        if (text && !this.takeRecord(text)) return;
      } else if (key.includes(OPTIONS_KEY) && !AppSettings.string(key)) {
        // The table id is what follows the first dot: "SESSION_OPTIONS_TABLE.12" gives "12". An
        // emptied options entry takes its table out of the queue.
        const tableId = key.slice(key.indexOf('.') + 1);
        this._actionQueue = this._actionQueue.filter(turn => turn.tableId !== tableId);
      }
    }
  }

  /** Returns false if the text is not valid JSON. */
  private takeRecord(text: string): boolean {
    let record: TurnRecord | null;
    try {
      record = JSON.parse(text) as TurnRecord | null;
    } catch (error) {
      QVLog.error(`[table][active] Error: ${String(error)}, Original: ${text}`, this);
      return false;
    }
    // Valid JSON such as `null` or a number holds no turn. It is skipped, and true lets the loop
    // go on with the other keys.
    if (typeof record !== 'object' || !record) return true;
    this.update({
      ...record,
      gameType: ActionTimerService.getCurrentGameGroup(record.gameType),
      deltaPerformance: performance.now() - record.performance,
    });
    const id = this._actionQueue[0]?.tableId ?? '';
    // The active id follows the queue even if automatic switching is off, so turning it on later
    // raises nothing for a table that is already first. An empty queue resets the id without an
    // event.
    if (id !== this._activeId) {
      this._activeId = id;
      if (id && AppSettings.boolean(PokerSettings.TABLE_AUTO_SWITCH_TABLES))
        this.callEvent(SimpleCall.SWITCH, id);
    }
    return true;
  }

  private update(turn: Turn): void {
    const index = this._actionQueue.findIndex(({ tableId }) => tableId === turn.tableId);
    if (index >= 0) {
      // A known table needs `active` and time left to keep its place, but not `running`. A stopped
      // turn may therefore stay until a table that isn't in the queue reports.
      if (turn.active && timeLeft(turn) > 0) {
        this._actionQueue[index] = turn;
        this.sortRun(index);
      } else this._actionQueue.splice(index, 1);
      return;
    }
    const queue = (this._actionQueue = this._actionQueue.filter(({ running }) => running));
    if (!turn.tableId || !turn.running) return;
    // The new turn goes behind the last entry that is more urgent or of another group. With 5 s
    // and 12 s of the same group queued, 8 s lands between them. With poker at 5 s and then
    // chinese at 20 s, poker at 3 s goes to the end, as groups aren't compared. If nothing
    // matches, -1 + 1 puts it first.
    const before = queue.findLastIndex(
      other => other.gameType !== turn.gameType || timeLeft(other) < timeLeft(turn),
    );
    queue.splice(before + 1, 0, turn);
  }

  /** Sorts an entry together with its neighbours of the same group. */
  private sortRun(index: number): void {
    const queue = this._actionQueue;
    const { gameType } = queue[index]!;
    let [start, end] = [index, index + 1];
    // Beyond either end of the queue the lookup gives undefined, which equals no group, so both
    // loops stop there.
    while (queue[start - 1]?.gameType === gameType) start--;
    while (queue[end]?.gameType === gameType) end++;
    queue.splice(
      start,
      end - start,
      ...queue.slice(start, end).toSorted((a, b) => timeLeft(a) - timeLeft(b)),
    );
  }
}
