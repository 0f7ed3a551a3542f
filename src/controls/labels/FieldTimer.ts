import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Timer } from '../../core/time/Timer';
import { ComplexFormat } from '../../format/ComplexFormat';
import { Label } from './Label';

const TICK = 100;
const HOUR = 3_600_000;
const LONG_FORM = 'timeFull';
const SHORT_FORM = 'timeShortSeconds';

/**
 * Countdown that raises "complete". In its template, "%0" is the id of a date format and "%1" is the time
 * left.
 */
export class FieldTimer extends Label {
  private readonly _ticker = new Timer(TICK);
  /** The end, in the time of the page. */
  private _maximum = 0;

  constructor() {
    super();
    this._ticker.addEvent(SimpleCall.TIMER, this.eventListenerTimer, this);
  }

  override destructor(): void {
    this._ticker.destructor();
    super.destructor();
  }

  override get labelFormat(): string {
    return super.labelFormat;
  }

  override set labelFormat(value: string | null | undefined) {
    this.labelParams ??= [SHORT_FORM, '0'];
    super.labelFormat = value;
  }

  /**
   * Starts the countdown. Both times are server times. If the delay or the start is 0, the countdown ends
   * immediately.
   */
  setDelay(delay: number, startTime: number, serverTime: number): void {
    const runs = delay > 0 && startTime > 0;
    this._maximum = runs ? performance.now() - (serverTime - startTime) + delay : 0;
    this._ticker.reset();
    this._ticker.start();
    this.visible = true;
    this.refresh();
  }

  stopDelay(): void {
    this.visible = false;
    this._ticker.stop();
  }

  eventListenerTimer(): void {
    this.refresh();
  }

  refresh(): void {
    const left = Math.max(this._maximum - performance.now(), 0);
    const shown = Math.round(left / 1000) * 1000;
    const form = shown >= HOUR ? LONG_FORM : SHORT_FORM;
    if (this.labelFormat) this.labelParams = [form, String(shown)];
    else this.label = ComplexFormat.getLabel(`{time|DF_${form}|${shown}}`);
    if (!(left > 0)) this.onTimeOut();
  }

  onTimeOut(): void {
    this._ticker.stop();
    this.callEvent(SimpleCall.COMPLETE);
  }
}

Interfaces.mark(FieldTimer, 'ITimer');
