import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Delay } from '../../core/time/Delay';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { ComplexFormat } from '../../format/ComplexFormat';
import { MessageLabel } from './MessageLabel';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IMessage: Message;
  }
}

const TIME_MARK = '%time%';
const DEFAULT_TIME_FORMAT = `{timeInterval|${TIME_MARK}|0|true|true|true}`;
const DOTS = ['.  ', '.. ', '...'];
const MIN_TIME = 500;
const FAINT = 0.1;
/** In seconds. */
const FADE_IN = 0.3;
const FADE_OUT = 0.15;

/** Throws an error if the time is too short to read a toast. */
export function checkToastTime(time: number): void {
  if (time > 0 && time < MIN_TIME) throw new Error(`Minimum timeout ${MIN_TIME} ms!`);
}

/**
 * A toast: a text that fades in and out, with animated dots or a countdown. Raises "open", "timeOut" and
 * "close".
 */
export class Message extends MessageLabel {
  id = '';

  private _opened = false;
  private _messageActive = '';
  private _messageComplete = '';
  /** On the server's clock. 0 if there is no countdown. */
  private _stopTime = 0;
  private _runtimeOffset = 0;
  private _timeFormat = '';
  private _tick = 0;
  private readonly _updater = new UpdateTimer(1000, 0, this.invalidateProperties, this);
  private _delay: Delay | undefined;
  private _tween: gsap.core.Tween | undefined;

  constructor() {
    super();
    this.alpha = FAINT;
  }

  override destructor(): void {
    super.destructor();
    this._updater.destructor();
  }

  override store(): void {
    super.store();
    this._tween?.kill();
    this.destroyDelay();
    this._opened = false;
    this.alpha = 0;
  }

  /** True while the toast is shown or fades in. */
  get opened(): boolean {
    return this._opened;
  }

  /**
   * Shows a text for `time` milliseconds. With 0 it stays until it is hidden, and below 0 it also has
   * animated dots.
   */
  showSimple(message: string, time: number): void {
    checkToastTime(time);
    this.destroyDelay();
    this._messageActive = message;
    this._stopTime = 0;
    if (time < 0) this._updater.reset();
    else if (time > 0) this._delay = Delay.wait(time, () => this.callEvent(SimpleCall.TIME_OUT));
    this.show();
  }

  showTimed(
    timeMessage: string,
    afterMessage: string,
    stopTime: number,
    runtimeOffset: number,
    timeFormat = '',
  ) {
    this.destroyDelay();
    this._messageActive = timeMessage;
    this._messageComplete = afterMessage;
    this._stopTime = stopTime;
    this._runtimeOffset = runtimeOffset;
    this._timeFormat = timeFormat;
    this._updater.reset();
    this.show();
  }

  /** Draws immediately, so that the layer can measure the toast. */
  show(): void {
    this.invalidateProperties();
    this.invalidateSize();
    this.redraw();
    if (this._opened) return;
    this._opened = true;
    this.fade(1, FADE_IN, SimpleCall.OPEN);
  }

  hide(): void {
    if (!this._opened) return;
    this._opened = false;
    this.destroyDelay();
    gsap.killTweensOf(this);
    this.fade(FAINT, FADE_OUT, SimpleCall.CLOSE);
  }

  override drawProperties(): void {
    if (!this._textEntity) return;
    this._textEntity.label = this._label = this.currentText();
    this.invalidateSize();
  }

  private currentText(): string {
    const expand = (template: string) => ComplexFormat.getLabel(template, null, this._format);
    const text = expand(this._messageActive);
    if (!this._updater.running) return text;
    if (!(this._stopTime > 0)) return `${text} ${DOTS[this._tick++ % DOTS.length]}`;
    const remaining = Math.round(this._stopTime - (performance.now() + this._runtimeOffset));
    if (remaining < 0) {
      this._updater.stop();
      // Keep the last text for all later redraws, too.
      this._messageActive = this._messageComplete;
      return expand(this._messageActive);
    }
    const time = expand((this._timeFormat || DEFAULT_TIME_FORMAT).replace(TIME_MARK, String(remaining)));
    return text.includes(TIME_MARK) ? text.replace(TIME_MARK, () => time) : `${text} ${time}`;
  }

  private destroyDelay(): void {
    this._delay?.destructor();
    this._delay = undefined;
    this._updater.stop();
  }

  private fade(alpha: number, duration: number, event: string): void {
    this._tween?.kill();
    this._tween = gsap.to(this, { alpha, duration, ease: 'none', onComplete: () => this.callEvent(event) });
  }
}

Interfaces.mark(Message, 'IMessage', 'IStateElement');
