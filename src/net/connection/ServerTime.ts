import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { serverNow, TimeMeasures } from '../../format/time/TimeMeasures';

/** The server's clock: follows the page's monotonic one, so that changes of the device's time don't move it. */
export class ServerTime extends EventCaller {
  private _lag = 0;
  private _doubt = Infinity;
  private _runtimeOffset: number;
  private _utcOffset = 0;
  private _lastSynchronize = 0;
  private _deviceTime = Date.now();

  /** The server's time by an offset; the device's own time as long as the offset isn't known. */
  static readonly getTime = serverNow;

  /** Milliseconds until a moment, negative once it has passed. */
  static getInterval(stopTime: number, runtimeOffset: number): number {
    return stopTime - ServerTime.getTime(runtimeOffset);
  }

  constructor(defaultOffset = 0) {
    super();
    this._runtimeOffset = defaultOffset || 0;
  }

  /** How long the line takes there and back. The clock is ahead by it: it shows when an answer given now will arrive. */
  get lag(): number {
    return this._lag;
  }

  set lag(value: number) {
    const change = value - this._lag;
    if (!change) return;
    this._lag = value;
    this._runtimeOffset += change;
    this.callEvent(SimpleCall.CHANGE);
  }

  /** By how much the clock may be behind at most: the quickest answer was so long under way. */
  get doubt(): number {
    return this._doubt;
  }

  get runtimeOffset(): number {
    return this._runtimeOffset;
  }

  get time(): number {
    return this.getTime();
  }

  /** Milliseconds since the clock was last synchronised. */
  get lastSynchronize(): number {
    return Math.round(performance.now() - this._lastSynchronize);
  }

  /** For how long the clock has stood still since then, as the monotonic one does while the device sleeps. */
  get standstill(): number {
    return Date.now() - this._deviceTime - this.lastSynchronize;
  }

  getTime(): number {
    return ServerTime.getTime(this._runtimeOffset);
  }

  getInterval(stopTime: number): number {
    return ServerTime.getInterval(stopTime, this._runtimeOffset);
  }

  /** A moment that reads in local time as the clock on the server's wall does. */
  getUtcTime(): number {
    const time = this.getTime();
    return time + new Date(time).getTimezoneOffset() * TimeMeasures.MINUTE + this._utcOffset;
  }

  /**
   * An answer tells the time at which it left, up to `wait` milliseconds ago. The quickest one counts: another, which was
   * longer under way, doesn't put the clock back, or a turn that is over would seem open.
   */
  synchronize(serverTime: number, utcOffset = 0, wait = 0): void {
    const ahead = this.time - this._lag - serverTime;
    if (this._runtimeOffset > 0 && ahead <= wait && ahead >= -this._doubt) {
      this._doubt = Math.min(this._doubt + Math.min(ahead, 0), wait - Math.max(ahead, 0));
      serverTime += Math.max(ahead, 0);
    } else this._doubt = wait;
    this._lastSynchronize = performance.now();
    this._deviceTime = Date.now();
    this.move(serverTime + this._lag - this._lastSynchronize, utcOffset);
  }

  /** What has begun at a time of the server's shows that it is as late there at least. */
  hasBegun(serverTime: number): void {
    const behind = Math.min(serverTime - this.time + this._lag, this._doubt);
    if (!(this._runtimeOffset > 0 && behind > 0)) return;
    this._doubt -= behind;
    this.move(this._runtimeOffset + behind, this._utcOffset);
  }

  /** Goes by another clock of the same server, if that is the surer one. */
  follow(other: ServerTime): void {
    if (!(other._runtimeOffset > 0 && other._doubt < this._doubt)) return;
    this._doubt = other._doubt;
    this._lastSynchronize = other._lastSynchronize;
    this._deviceTime = other._deviceTime;
    this.move(other._runtimeOffset - other._lag + this._lag, other._utcOffset);
  }

  private move(runtimeOffset: number, utcOffset: number): void {
    if (runtimeOffset === this._runtimeOffset && utcOffset === this._utcOffset) return;
    this._runtimeOffset = runtimeOffset;
    this._utcOffset = utcOffset;
    this.callEvent(SimpleCall.CHANGE);
  }
}

Interfaces.mark(ServerTime, 'IComplexData');
