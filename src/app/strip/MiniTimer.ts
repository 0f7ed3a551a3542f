import { Label } from '../../controls/labels/Label';
import { VariableIcon } from '../../controls/states/VariableIcon';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Timer } from '../../core/time/Timer';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';

/** In the order of the background's frames. */
const STATES = ['timeNormal', 'timeLow', 'timeBank', 'timeStatus'] as const;
const TICK_MS = 500;
/** Largest width of the digits, as a part of the round background's width. */
const TEXT_SHARE = 0.72;
/** More than three digits don't fit, even if they are small. */
const MOST_SECONDS = 999;

/** Countdown in seconds. Each kind has its own background. Raises "complete" when the time is over. */
export class MiniTimer extends ComplexQVComponent {
  private readonly _bg = new VariableIcon();
  private readonly _label = new Label();
  private readonly _timer = new Timer(TICK_MS);
  /** In milliseconds, like `performance.now()`. */
  private _stopTime = 0;

  override configurate(): void {
    super.configurate();
    Object.assign(this._label, { name: 'seconds', vAlign: 'center', useCutOff: false, clickable: false });
    this.addChild(this._bg, this._label);
    this._timer.addEvent(SimpleCall.TIMER, () => {
      this.drawTime();
      if (this._stopTime > performance.now()) return;
      this._timer.stop();
      this.callEvent(SimpleCall.COMPLETE);
    });
  }

  override destructor(): void {
    this._timer.destructor();
    super.destructor();
  }

  get skin(): string {
    return this._bg.skin;
  }

  set skin(value: string) {
    this._bg.skin = value;
  }

  get format(): string {
    return this._label.format;
  }

  set format(value: string) {
    this._label.format = value;
  }

  /** Starts a countdown. `clockOffset` says how far the clock of `stopTime` is ahead of the local clock. */
  setDelay(state: (typeof STATES)[number], stopTime: number, clockOffset: number): void {
    this._bg.state = String(STATES.indexOf(state));
    this._stopTime = stopTime - clockOffset;
    this._timer.reset();
    if (this._stopTime > performance.now()) this._timer.start();
    this.drawTime();
  }

  stopDelay(): void {
    this._timer.stop();
  }

  override drawLayout(): void {
    const { width, height } = this;
    this._bg.setSize(width, height);
    // Long numbers become smaller.
    this._label.autoScale = true;
    this._label.maxWidth = width * TEXT_SHARE;
    this._label.setSize(width * TEXT_SHARE, height);
    this._label.x = (width * (1 - TEXT_SHARE)) / 2;
  }

  private drawTime(): void {
    const seconds = Math.round((this._stopTime - performance.now()) / 1000) || 0;
    this._label.label = String(Math.min(Math.max(0, seconds), MOST_SECONDS));
  }
}
