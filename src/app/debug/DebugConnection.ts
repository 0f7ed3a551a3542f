/*
 * Replays a recorded table log through the DATA event of ConnectionCall. The constructor parses
 * the text into records; startReLog keeps those of type 'data' and subscribes to the stage's
 * frames. Each frame advances a log clock by the elapsed time multiplied by the speed, and hands
 * the records that are due to feed, which raises the event. At speed 0 the clock stands still, and
 * moving pauseIndex forward steps through the log. Playback ends when currentIndex passes the last
 * record or the connection is destroyed.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Subscriptions } from '../../core/events/Subscriptions';
import { DateUtils } from '../../core/log/DateUtils';
import { MathQV } from '../../core/utils/MathQV';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import type { IConnection } from '../../net/connection/Connection';
import { ConnectionCall } from '../../net/connection/ConnectionCall';
import { convertTimeToMs, readTableLog, type LogRecord } from './tableLog';

const PING = '<Ping/>';
const NEW_STATE = '<NewGameState/>';
const STOP_REWIND = '<Message><Changes><StopRewind/></Changes></Message>';
const MINUTE = 60_000;

/** Replaces a table's connection. It plays the messages from a log, at any speed. */
export class DebugConnection extends EventCaller implements IConnection {
  static readonly DEBUG_DATA = 'debugData';
  static readonly POST_CURRENT_STATE = 'postCurrentState';
  static readonly RECORD_CHANGES = 'recordChanges';
  static readonly convertTimeToMs = convertTimeToMs;

  readonly available = false;
  readonly requestId = '';
  readonly sessionId: string;
  readonly tournamentId: string;
  readonly tableId: string;
  readonly initDetails: INode | null;
  /** After the start, this contains only messages from the server. */
  logMessages: readonly LogRecord[];
  /** Index of the next record to play. */
  currentIndex = 0;

  private readonly whilePlaying = new Subscriptions(this);
  private speed = 1;
  private _pauseIndex = 0;
  /**
   * Position in the log, in milliseconds since its first record. A record is due once its own time
   * is not later than this.
   */
  private time = 0;
  private lastFrame = 0;
  private endTime = 0;
  private recording = false;
  /**
   * Set when feed has added StartRewind, so that later states in the same playback don't get a
   * second one.
   */
  private rewinding = false;
  /**
   * Set when pauseIndex is moved by hand. From then on, feed sends no StopRewind.
   */
  private stepped = false;

  /**
   * An empty log is reported but still parsed. It gives no records, so startReLog returns before
   * it subscribes to frames.
   */
  constructor(log: string) {
    super();
    if (!log) console.error('ERROR LOG IS EMPTY!');
    const { enter, details, records } = readTableLog(log);
    const attribute = (name: string) => XPath.string(enter, `@${name}`);
    // A random id never matches a real one.
    const id = (name: string) => attribute(name) || String(Math.random());
    this.sessionId = id('sessionId');
    this.tournamentId = id('tournamentId');
    // With tableId "12" and entryId "3" this is "12@3"; without an entryId it is just "12".
    this.tableId = [id('tableId'), attribute('entryId')].filter(Boolean).join('@');
    this.initDetails = details;
    this.logMessages = records;
  }

  override destructor(): void {
    this.whilePlaying.clear();
    super.destructor();
  }

  override toString(): string {
    return '[DebugConnection]';
  }

  open(): void {}

  close(): void {}

  send(request: string): void {
    // There is no server behind this connection: a ping is answered with itself, and other
    // requests are dropped.
    if (request === PING) this.callEvent(ConnectionCall.DATA, PING);
  }

  /** Plays the records before `index` immediately, without animations. */
  startReLog(_owner: object, speed: number, index = 0): void {
    this.stepped = this.rewinding = false;
    this.speed = speed;
    this._pauseIndex = index;
    const last = this.logMessages.at(-1);
    if (!last) return;
    // Taken before the filter below, so the length of the log counts records of every type.
    this.endTime = last.time;
    const minutes = MathQV.round(last.time / MINUTE / speed, 2);
    console.log(
      StringUtils.evolvedComments(`Log playback starts, will play for ${minutes} minutes, speed x${speed}!`),
    );
    // From here on, `index`, pauseIndex and currentIndex count 'data' records only.
    this.logMessages = this.logMessages.filter(({ type }) => type === 'data');
    const first = this.logMessages[index];
    if (!first) return;
    // The clock jumps to the chosen record, but currentIndex stays where it is. With index 40 in a
    // new connection and rising times, the first frame finds records 0 to 40 due and plays them in
    // one go.
    this.time = first.time;
    this.lastFrame = performance.now();
    this.postState(0);
    // A second start must not leave two frame listeners, which would both advance the clock.
    this.whilePlaying.clear();
    this.whilePlaying.on(Resolution.stage, { [ResolutionCall.ENTER_FRAME]: this.eventListenerFrame });
  }

  setSpeed(speed: number): void {
    this.speed = speed;
  }

  setRecording(isRecording: boolean): void {
    this.recording = isRecording;
  }

  /** The record where playback waits at speed 0. Can only be changed at that speed. */
  get pauseIndex(): number {
    return this._pauseIndex;
  }

  set pauseIndex(index: number) {
    if (this.speed !== 0) return;
    this.stepped = true;
    this._pauseIndex = index;
    // An index outside the log leaves the clock where it is.
    this.time = this.logMessages[index]?.time ?? this.time;
  }

  /** Returns the records after `left`, up to `right`, as a log that begins now. */
  getLogMessagesInterval(left: number, right: number): string {
    // The left end is exclusive: left 2 and right 5 give records 3, 4 and 5, and record 3 gets the
    // offset 0.
    const stretch = this.logMessages.slice(left + 1, right + 1);
    return stretch
      .map(({ time, data }) => this.entry(this.getDebugDateTimeStamp(time - stretch[0]!.time), data))
      .join('');
  }

  getDebugDateTimeStamp(offset: number): string {
    return DateUtils.getDateTimeStamp(new Date(Date.now() + offset));
  }

  private eventListenerFrame(): void {
    const now = performance.now();
    // A frame of 16 ms at speed 10 moves the log on by 160 ms.
    this.time += (now - this.lastFrame) * this.speed;
    this.lastFrame = now;
    let [recorded, stamp] = ['', ''];
    // due() is asked again after each record, because a listener of the DATA event may change the
    // speed or destroy the connection.
    for (let record; (record = this.due()); this.currentIndex++) {
      const payload = this.feed(record.data);
      // The stamp is made at the first recorded message, and the other messages of the same frame
      // share it.
      if (this.recording) recorded += this.entry((stamp ||= this.getDebugDateTimeStamp(0)), payload);
    }
    this.callEvent(DebugConnection.RECORD_CHANGES, recorded);
    if (this.currentIndex < this.logMessages.length) return;
    console.log(StringUtils.evolvedComments('Log playing is complete!'));
    this.whilePlaying.clear();
  }

  private due(): LogRecord | undefined {
    const record = this.logMessages[this.currentIndex];
    // At speed 0 the record at pauseIndex itself still plays; the one after it waits.
    const held = this.destroyed || (this.speed === 0 && this.currentIndex > this._pauseIndex);
    return record && record.time <= this.time && !held ? record : undefined;
  }

  private feed(payload: string): string {
    const { currentIndex, _pauseIndex: pauseIndex } = this;
    if (pauseIndex && !this.rewinding && payload.includes(NEW_STATE)) {
      this.rewinding = true;
      payload = payload.replace(NEW_STATE, `${NEW_STATE}<StartRewind/>`);
    }
    // StopRewind goes out before the record at pauseIndex, so that this record is the first one
    // outside the rewind.
    if (pauseIndex && currentIndex === pauseIndex && !this.stepped)
      this.callEvent(ConnectionCall.DATA, STOP_REWIND);
    this.callEvent(ConnectionCall.DATA, payload);
    const minutesLeft = MathQV.round((this.endTime - this.time) / this.speed / MINUTE, 2);
    console.log(StringUtils.highlightComments(`Pushed the data ${payload}[${minutesLeft}]`));
    this.postState(currentIndex);
    return payload;
  }

  private postState(currentIndex: number): void {
    const data = { currentIndex, logMessages: this.logMessages };
    this.callEvent(DebugConnection.DEBUG_DATA, { event: DebugConnection.POST_CURRENT_STATE, data });
  }

  private entry(stamp: string, payload: string): string {
    return `[INFO] ${stamp} ${this} ${StringUtils.blockComments('Data', `${payload}\n`)}`;
  }
}
