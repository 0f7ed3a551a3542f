import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { serverNow, TimeMeasures } from '../../format/time/TimeMeasures';

/** The server's clock: follows the page's monotonic one, so that changes of the device's time don't move it. */
export class ServerTime extends EventCaller {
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
