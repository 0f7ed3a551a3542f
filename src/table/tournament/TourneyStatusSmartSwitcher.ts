/*
 * Rotates tournament notices on the frames of the shared ticker. `validate` stores a new list and
 * notes why a switch is due; the frame listener acts on that, so several lists within one frame
 * lead to a single switch. Without such a reason, the listener counts `_switcher` down and calls
 * `switch` when it runs out. Listeners of SWITCH read `current`, which is undefined during a
 * pause.
 */
import { EventsController } from '../../core/events/EventsController';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { QVTicker } from '../../core/time/QVTicker';
import type { TournamentNotice } from '../../sessions/table/state/TournamentTableStatuses';

export type Side = 'next' | 'back' | 'front';
export type Notices = ReadonlyMap<string, TournamentNotice>;

/** Reason for the switch in the next frame, for the log. */
type Pending = 'started' | 'stop' | 'removed' | 'added';

/**
 * Selects the visible notice of a tournament. Shows each for a while in the order of priority, followed by a
 * longer pause.
 */
export class TourneyStatusSmartSwitcher extends EventsController {
  static readonly PRIORITY: readonly string[] = [
    'REBUY_OVER_DURING_HAND',
    'REBUY_OVER',
    'BREAK_DURING_HAND',
    'WAIT_FOR_BREAK',
    'WAIT_FOR_ADDON',
  ];
  static readonly STATUS_TIMEOUT_ACTIVE = 5000;
  static readonly STATUS_TIMEOUT_IDLE = 20_000;

  private _statuses: Notices = new Map();
  /** Notices that were already shown in this cycle. */
  private readonly _showed = new Set<string>();
  /**
   * 'empty' is the state before `start` and after `stop`, and 'idle' is the pause. Only 'empty'
   * makes `active` false.
   */
  private _state: 'empty' | 'active' | 'idle' = 'empty';
  /** The time until the next switch. */
  private _switcher = 0;
  /** Elapsed part of the pause in this cycle. */
  private _idle = 0;
  private _current: TournamentNotice | undefined;
  private _validate: Pending | undefined;

  get statuses(): Notices {
    return this._statuses;
  }

  get current(): TournamentNotice | undefined {
    return this._current;
  }

  get active(): boolean {
    return this._state !== 'empty';
  }

  override destructor(): void {
    QVTicker.instance.removeEvent(SimpleCall.FRAME, this.eventListenerFrame, this);
    this._statuses = new Map();
    this._current = undefined;
    super.destructor();
  }

  /** Replaces the list of notices. */
  validate(statuses: Notices = new Map()): void {
    const before = this._statuses;
    this._statuses = structuredClone(statuses);
    // A new list cancels a stop that still waits for the next frame, which then has to switch
    // instead.
    if (statuses.size && this._validate === 'stop') this._validate = 'removed';
    for (const id of statuses.keys()) {
      if (before.has(id)) continue;
      this.log(`Add '${id}'`);
      // Only a pause is interrupted. A notice on display keeps its full time, and the new one
      // waits for its turn.
      if (!this._current && this.active) this._validate = 'added';
    }
    for (const id of before.keys()) {
      if (statuses.has(id)) continue;
      const shown = id === this._current?.status;
      if (shown) this._validate = 'removed';
      this.log(`Removed '${id}' ${shown ? '(was showed)' : ''}`);
    }
    // Comes after the loops, because an empty list must turn 'removed' into 'stop'.
    if (!statuses.size && this.active) this._validate = 'stop';
    if (statuses.size && !this.active) this.start();
  }

  switch(side: Side, reason: string): void {
    if (!this.active) return;
    const { PRIORITY, STATUS_TIMEOUT_ACTIVE, STATUS_TIMEOUT_IDLE } = TourneyStatusSmartSwitcher;
    const candidates = PRIORITY.filter(id => this._statuses.has(id));
    const from = this._current?.status;
    const at = candidates.indexOf(from ?? '');
    // An index of -1 or one past the end gives no candidate, which means the pause. From the
    // pause, `back` takes the last candidate and `front` the first one.
    const position = {
      next: candidates.findIndex(id => !this._showed.has(id)),
      back: (at < 0 ? candidates.length : at) - 1,
      front: at + 1,
    }[side];
    const id = candidates[position];
    this._current = id === undefined ? undefined : this._statuses.get(id);
    this._state = id ? 'active' : 'idle';
    // A notice gets 5000 ms. A pause gets what is left of 20,000 ms, but at least 5000: after 8000
    // ms of pause and one more notice, 12,000 ms remain.
    this._switcher = Math.round(Math.max(id ? 0 : STATUS_TIMEOUT_IDLE - this._idle, STATUS_TIMEOUT_ACTIVE));
    if (id) this._showed.add(id);
    const way = `from '${from ?? 'empty'}' to '${id ? `${id}/${position}` : 'empty'}'`;
    const counts = `${reason}/${this._switcher}, ${this._showed.size}/${candidates.length}`;
    this.log(`Switch ${side}(${this._state}), ${way} (${counts})`);
    this.callEvent(SimpleCall.SWITCH, this, side === 'back' ? 'back' : 'front');
  }

  private start(): void {
    this.log('Start showing');
    this._state = 'active';
    this._validate = 'started';
    QVTicker.instance.addEvent(SimpleCall.FRAME, this.eventListenerFrame, this);
  }

  private stop(): void {
    this.log(`Stop showing (last '${this._current?.status ?? 'empty'}')`);
    this._state = 'empty';
    this._current = undefined;
    QVTicker.instance.removeEvent(SimpleCall.FRAME, this.eventListenerFrame, this);
    this.callEvent(SimpleCall.SWITCH, this, 'front');
  }

  private eventListenerFrame(_type: string, _ticker: unknown, elapsed: number): void {
    const pending = this._validate;
    // Cleared before the switch, because a listener of SWITCH may call `validate` and set a new
    // reason.
    this._validate = undefined;
    if (this._state === 'idle') this._idle += elapsed;
    if (pending === 'stop') return this.stop();
    if (pending) return this.switch('next', pending);
    this._switcher -= elapsed;
    if (this._switcher >= 0) return;
    // Only a pause that runs out begins a new cycle. `_showed` must be empty before `switch`, or
    // 'next' would find nothing and pause again.
    if (this._state === 'idle') {
      this._showed.clear();
      this._idle = 0;
    }
    this.switch('next', 'timeout');
  }

  private log(line: string): void {
    QVLog.info(`[data][tourney-status] ${line}`, this);
  }
}
