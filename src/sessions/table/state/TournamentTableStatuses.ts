/*
 * Decides which notices a tournament table shows, and when each begins and ends. An update cancels
 * the pending timers, then marks the kinds that no longer apply and shows or schedules the others.
 * Showing a kind removes its mark, and the kinds still marked at the end are dropped. The notices
 * themselves survive from one update to the next, so an unchanged one raises no event. While there
 * are notices, a repeating timer removes those whose end time has passed.
 */
import { EventsController } from '../../../core/events/EventsController';
import { Interfaces, type IEventCaller } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Delay } from '../../../core/time/Delay';
import { UpdateTimer } from '../../../core/time/UpdateTimer';
import { NetworkCall } from '../../../net/connection/NetworkCall';
import type { ServerTime } from '../../../net/connection/ServerTime';
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { TournamentTableWarningStatus as Kind } from '../../../net/vocabulary/tournaments/TournamentTableWarningStatus';
import { InteractionIds } from '../../../net/vocabulary/views/InteractionIds';
import { TIME_SHORT } from '../../../net/vocabulary/views/toastTimes';
import type { GameDetails } from './GameDetails';
import type { GameStatus } from './GameStatus';

export interface TournamentNotice {
  readonly status: Kind;
  readonly label: string;
  readonly icon: string;
  /** On the server's clock. */
  readonly expired: number;
}

interface Owner extends IEventCaller {
  readonly details: GameDetails;
  readonly status: GameStatus;
  readonly serverTime: ServerTime;
}

/**
 * The icon also shapes the label: getStatus puts its lower-case name at the head and gives the
 * 'Break' kinds a text of their own.
 */
const ICONS: Readonly<Record<Kind, string>> = {
  REBUY_OVER_DURING_HAND: 'Rebuy',
  REBUY_OVER: 'Rebuy',
  WAIT_FOR_ADDON: 'Addon',
  WAIT_FOR_BREAK: 'Break',
  BREAK_DURING_HAND: 'Break',
};

/**
 * An end time that the server's clock doesn't reach, for notices that stay until an update drops
 * them.
 */
const ENDLESS = Number.MAX_VALUE;
const FIVE_MINUTES_MS = 300_000;
const EVERY_SECOND = '%DU%1000%';
/**
 * Names tiBreak and isHandInAction inside a string, so the compiler won't notice if one of them is
 * renamed.
 */
const BREAK_START =
  '{tourneyBreakValue|$$details.tiBreak|$$time|{zeroHide|handInAction|$$status.isHandInAction}}';

/** The notices of a tournament table about breaks, rebuys and add-ons. Each has its own start and end time. */
export class TournamentTableStatuses extends EventsController {
  readonly statuses = new Map<Kind, TournamentNotice>();

  /** The notices that end with this update, unless it shows them again. */
  private readonly _marked = new Set<Kind>();
  /**
   * The delayed starts, at most one for each kind.
   */
  private readonly _shows = new Map<Kind, Delay>();
  /**
   * The next message about the end of the final level. It is separate from the notices, as it goes
   * to the owner as a network call.
   */
  private _timeLimit: Delay | undefined;
  private readonly _expiry = new UpdateTimer(500, 0, this.dropExpired, this);

  constructor(private readonly _owner: Owner) {
    super();
  }

  /** Updates all notices from the latest information. */
  process(): void {
    const { details, status } = this._owner;
    const { current, paused } = details.tiStatus;
    // A replay or a paused tournament shows nothing, and clear() also cancels what was scheduled.
    if (details.isHistory || paused) return this.clear();
    // Marks and timers of the last update must go before plan() adds new ones. Otherwise an
    // outdated timer could bring back a notice that no longer applies.
    this._marked.clear();
    this.cancelTimers();
    const { RUNNING, LATE_REG, DEALING } = TournamentStatus;
    const going = current === RUNNING || current === LATE_REG || current === DEALING;
    if (going) this.plan();
    // While the status is DEALING and no hand is in action, visible notices are dropped, but the
    // delayed starts from plan() remain.
    const silent = !going || (current === DEALING && !status.isHandInAction);
    // Must follow plan(), because a notice shown there has lost its mark and stays.
    this.dropNotices(({ status: kind }) => silent || this._marked.has(kind));
  }

  /**
   * Shows a notice now, or after a positive delay. A new call replaces the pending start of the
   * same kind. Callers may pass a negative delay, which means that the moment has passed and the
   * notice is due at once.
   */
  showStatusLabelInTime(kind: Kind, delay = 0, stopTime = ENDLESS): void {
    this._shows.get(kind)?.destructor();
    this._shows.delete(kind);
    if (delay > 0) {
      // The mark is kept during the wait. An older notice of this kind can thus end with the
      // update and return when the delay is over.
      this._shows.set(kind, Delay.wait(delay, this.showStatusLabelInTime, this, [kind, 0, stopTime]));
      return;
    }
    this._marked.delete(kind);
    const before = this.statuses.get(kind);
    const notice = this.getStatus(kind, stopTime);
    if (notice) this.statuses.set(kind, notice);
    else this.statuses.delete(kind);
    // An update that leads to the same label and end time stays silent, so listeners don't redraw
    // for nothing.
    if (notice?.label !== before?.label || notice?.expired !== before?.expired) this.changed();
  }

  getStatus(kind: Kind, stopTime: number): TournamentNotice | undefined {
    const { serverTime, details } = this._owner;
    // An end time up to 999 ms ago is still accepted. Beyond that there is no notice, and the
    // caller removes the old one.
    if (serverTime.getInterval(stopTime) < -999) return undefined;
    const icon = ICONS[kind];
    // The brace stays open here, so that the text for a break can add its duration as an argument.
    // The next line closes it for the other kinds.
    const head = `(${icon.toLowerCase()}) {locale|STR_TOURNAMENT_STATUS_${kind}`;
    let label = `${head}}`;
    if (icon === 'Break') {
      label = `${EVERY_SECOND}${head}|{timeInterval|${details.tiBreak?.duration ?? 0}|0|simplify}} ${BREAK_START}`;
    } else if (stopTime !== ENDLESS) {
      label = `${EVERY_SECOND}${label} {timeLeft|${stopTime}|${serverTime.runtimeOffset}|simplify|usePrefix}`;
    }
    return { status: kind, label, icon, expired: stopTime };
  }

  /**
   * Runs twice if it first comes early. With 59,500 ms left it sends the "less than a minute"
   * message and waits for the rest, then sends the "time out" message. At 5000 ms or less only the
   * latter is sent.
   */
  showTimeLimitCutMessage(): void {
    this._timeLimit?.destructor();
    const left = this.timeToFinish();
    const early = left > 5000;
    this._timeLimit = early ? Delay.wait(left, this.showTimeLimitCutMessage, this) : undefined;
    this._owner.callEvent(NetworkCall.MESSAGE, {
      id: InteractionIds.MESSAGE_ANY,
      state: 'info',
      message: `{locale|STR_TABLE_INFO_TOURNAMENT_FINAL_LEVEL_${early ? 'LESS_THAN_MINUTE' : 'TIME_OUT'}}`,
      time: TIME_SHORT,
    });
  }

  clear(): void {
    this.cancelTimers();
    this.dropNotices(() => true);
  }

  override destructor(): void {
    // Must come before the timer is destroyed, because dropping the notices stops that timer
    // through changed().
    this.clear();
    this._expiry.destructor();
    super.destructor();
  }

  /**
   * Marks what is over and schedules what comes next. The marks come first, since a later call
   * that shows the same kind takes its mark away.
   */
  private plan(): void {
    const { details, status, serverTime } = this._owner;
    const { tiStatus, tiBreak, tiCurrentLevel: level } = details;
    if (!details.tiRebuy?.count) this.mark(Kind.REBUY_OVER_DURING_HAND, Kind.REBUY_OVER);
    if (!details.tiAddon?.count) this.mark(Kind.WAIT_FOR_ADDON);
    // During a break the announcements of it end. The notice about a break that waits for the hand
    // stays until the hand is over. Nothing further is scheduled.
    if (tiBreak?.active) {
      this.mark(Kind.WAIT_FOR_BREAK, Kind.REBUY_OVER_DURING_HAND, Kind.WAIT_FOR_ADDON);
      if (!status.isHandInAction) this.mark(Kind.BREAK_DURING_HAND);
      return;
    }
    if (level && level.number === tiStatus.finishing?.number) {
      const left = this.timeToFinish();
      // With 90,000 ms left, the wait is 30,500 ms, so the first message comes 59,500 ms before
      // the end. With 60,000 ms or less, the wait lasts to the end, so updates in the last minute
      // don't repeat the early message.
      if (left <= 0) this.showTimeLimitCutMessage();
      else
        this._timeLimit = Delay.wait(
          left > 60_000 ? left - 59_500 : left,
          this.showTimeLimitCutMessage,
          this,
        );
    }
    if (tiStatus.rebuy?.justOver) this.mark(Kind.REBUY_OVER_DURING_HAND, Kind.REBUY_OVER);

    const start = tiBreak?.periodFrom ?? 0;
    // The time until the break, or 0 if it is due, if none is planned or if there is no current
    // level.
    const toBreak = start > 0 && level ? Math.max(0, serverTime.getInterval(start)) : 0;
    if (start > 0 && level) this.showStatusLabelInTime(Kind.BREAK_DURING_HAND, toBreak);
    // The announcement starts five minutes ahead. A break in 420,000 ms is announced after 120,000
    // ms, and one in 180,000 ms at once.
    if (toBreak) this.showStatusLabelInTime(Kind.WAIT_FOR_BREAK, toBreak - FIVE_MINUTES_MS, start);
    if (tiStatus.rebuy?.enabled) this.planRebuys(start, toBreak);
  }

  /**
   * A positive number of levels names the last level with rebuys, and a negative one lets them run
   * until the break. With 6 levels, level 6 announces the end and level 7 shows that it has
   * passed. With 0, only the mark below takes effect.
   */
  private planRebuys(breakStart: number, toBreak: number): void {
    const { details, serverTime } = this._owner;
    const levels = details.tiRebuy?.levels ?? 0;
    const number = details.tiCurrentLevel?.number ?? -1;
    const nextStart = details.tiNextLevel?.periodFrom;
    // Without a next level this is false, as no start is earlier than 0.
    const breakFirst = breakStart > 0 && breakStart < (nextStart ?? 0);
    const addons = !!details.tiAddon?.count;
    this.mark(Kind.REBUY_OVER_DURING_HAND);
    if (levels > 0 && number > levels) this.showStatusLabelInTime(Kind.REBUY_OVER_DURING_HAND);
    else if (levels > 0 && number === levels) {
      // The notice ends at the break or at the next level, whichever comes first. If the next
      // level has no start, undefined selects the default ENDLESS.
      this.showStatusLabelInTime(Kind.REBUY_OVER, 0, breakFirst ? breakStart : nextStart);
      if (addons) this.showStatusLabelInTime(Kind.WAIT_FOR_ADDON);
      const toNextLevel = nextStart ? serverTime.getInterval(nextStart) : 0;
      this.showStatusLabelInTime(Kind.REBUY_OVER_DURING_HAND, breakStart > 0 ? toBreak : toNextLevel);
    } else if (levels < 0 && breakStart > 0) {
      const ahead = serverTime.getInterval(breakStart);
      if (ahead > 0) this.showStatusLabelInTime(Kind.REBUY_OVER, ahead - FIVE_MINUTES_MS, breakStart);
      this.showStatusLabelInTime(Kind.REBUY_OVER_DURING_HAND, toBreak);
      if (addons && breakFirst) this.showStatusLabelInTime(Kind.WAIT_FOR_ADDON);
    }
  }

  private timeToFinish(): number {
    return this._owner.serverTime.getInterval(this._owner.details.tiStatus.finishing?.periodTo ?? 0);
  }

  private mark(...kinds: Kind[]): void {
    for (const kind of kinds) this._marked.add(kind);
  }

  private dropExpired(): void {
    this.dropNotices(({ expired }) => expired < this._owner.serverTime.time);
  }

  private dropNotices(isOver: (notice: TournamentNotice) => boolean): void {
    const count = this.statuses.size;
    // A Map allows the current entry to be deleted during iteration. However many notices go,
    // there is one event.
    for (const [kind, notice] of this.statuses) if (isOver(notice)) this.statuses.delete(kind);
    if (this.statuses.size !== count) this.changed();
  }

  private cancelTimers(): void {
    this._timeLimit?.destructor();
    this._timeLimit = undefined;
    for (const show of this._shows.values()) show.destructor();
    this._shows.clear();
  }

  /**
   * The expiry timer runs only while there is a notice that it could remove.
   */
  private changed(): void {
    if (this.statuses.size) this._expiry.start();
    else this._expiry.stop();
    this.callEvent(SimpleCall.CHANGE, this);
  }
}

// Interfaces don't exist at run time, so the class is marked with the name as a string.
Interfaces.mark(TournamentTableStatuses, 'IComplexData');
