import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { serverNow, TimeMeasures } from '../../format/time/TimeMeasures';

/** The server's clock. It uses the page's monotonic clock, so changes of the device's time don't affect it. */
export class ServerTime extends EventCaller {
  private _runtimeOffset: number;
  private _utcOffset = 0;
  private _lastSynchronize = 0;
  private _deviceTime = Date.now();

  /** Returns the server's time for an offset, or the device's time if the offset isn't known. */
  static readonly getTime = serverNow;

  /** Returns the milliseconds until a time. The result is negative if the time has passed. */
  static getInterval(stopTime: number, runtimeOffset: number): number {
    return stopTime - ServerTime.getTime(runtimeOffset);
  }

  constructor(defaultOffset = 0) {
    super();
    this._runtimeOffset = defaultOffset || 0;
  }

  get runtimeOffset(): number {
    return this._runtimeOffset;
  }

  get time(): number {
    return this.getTime();
  }

  /** Milliseconds since the last synchronisation. */
  get lastSynchronize(): number {
    return Math.round(performance.now() - this._lastSynchronize);
  }

  /**
   * How long the clock has stopped since the last synchronisation. The monotonic clock stops while the device sleeps.
   */
  get standstill(): number {
    return Date.now() - this._deviceTime - this.lastSynchronize;
  }

  getTime(): number {
    return ServerTime.getTime(this._runtimeOffset);
  }

  getInterval(stopTime: number): number {
    return ServerTime.getInterval(stopTime, this._runtimeOffset);
  }

  /** Returns a time that shows the server's local time when it is formatted in the device's time zone. */
  getUtcTime(): number {
    const time = this.getTime();
    return time + new Date(time).getTimezoneOffset() * TimeMeasures.MINUTE + this._utcOffset;
  }

  synchronize(serverTime: number, utcOffset = this._utcOffset): void {
    this._lastSynchronize = performance.now();
    this._deviceTime = Date.now();
    const runtimeOffset = serverTime - this._lastSynchronize;
    if (runtimeOffset === this._runtimeOffset && utcOffset === this._utcOffset) return;
    this._runtimeOffset = runtimeOffset;
    this._utcOffset = utcOffset;
    this.callEvent(SimpleCall.CHANGE);
  }
}

Interfaces.mark(ServerTime, 'IComplexData');
