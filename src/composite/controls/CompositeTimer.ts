import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Timer } from '../../core/time/Timer';
import { CompositeComponent } from '../component/CompositeComponent';

const TICK = 100;
const SECOND = 1000;
const HOUR = 3600 * SECOND;

/**
 * Countdown. The param "value" contains the remaining time in milliseconds, rounded to seconds. Raises
 * "complete".
 */
export class CompositeTimer extends CompositeComponent {
  private readonly _ticker = new Timer(TICK);

  override destructor(): void {
    this._ticker.destructor();
    super.destructor();
  }

  /**
   * Starts the countdown. `start` is its beginning and `current` the current time, both from the same clock.
   */
  setDelay(delay: number, start = 0, current = 0): void {
    const { params, _ticker: ticker } = this;
    params.minimum = performance.now() - (current - start);
    params.maximum = params.minimum + delay;
    ticker.reset();
    if (delay > 0) {
      ticker.addEvent(SimpleCall.TIMER, this.refresh, this);
      ticker.start();
    }
    this.refresh();
  }

  stopDelay(): void {
    this._ticker.stop();
  }

  refresh(): void {
    const { params } = this;
    const now = performance.now();
    const remains = params.maximum > params.minimum ? Math.max(params.maximum - now, 0) : 0;
    params.now = now;
    params.value = Math.round(remains / SECOND) * SECOND;
    params.hours = params.value >= HOUR;
    if (remains > 0) return;
    this._ticker.stop();
    this.callEvent(SimpleCall.COMPLETE);
  }
}

Interfaces.mark(CompositeTimer, 'ITimer');
