/*
 * Runs a countdown on a button that can be exchanged while the time is running. The delay sets the
 * range of the bar, and two timers then update the bar and the text from the same remaining time.
 * Skin and label of the button are remembered when it is attached, and the displayed ones are
 * built from these, so repeated updates don't pile up suffixes or seconds. Size and state events
 * of the button place the bar again. The visibility of the bar doubles as the flag for a running
 * countdown.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { QVLog } from '../../core/log/QVLog';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { Screening } from '../../core/xml/Screening';
import { ButtonState } from '../../display/objects/ButtonState';
import { RenderManager } from '../../display/stage/RenderManager';
import { ComplexFormat } from '../../format/ComplexFormat';
import { Lang } from '../../format/locale/Lang';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { QVTextField } from '../../text/field/QVTextField';
import type { Button, StateOffsets } from '../buttons/Button';
import { Style } from '../contracts/Style';
import { ProgressBar } from './ProgressBar';

/** All times are in milliseconds. */
export interface ButtonTimerParams {
  /** Server time. */
  readonly startTime: number;
  /**
   * Counted from the start time, so the countdown ends at startTime + delay.
   */
  readonly delay: number;
  /** Server time minus the time of the page. */
  readonly runtimeOffset: number;
  /** True if the time bank is running. */
  readonly bank: boolean;
}

/**
 * Adds the marker to the shared interface, so a check for it gives callers these four members with
 * their types.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    IButtonTimer: Pick<ButtonTimer, 'running' | 'setButton' | 'setDelay' | 'stopDelay'>;
  }
}

const BREAK = '<br/>';

/** Adds the countdown as the last line of a label. The other lines get smaller to make space. */
function withCountdown(label: string, countdown: string): string {
  // The label is split before its lines are converted, so the breaks in the result are those
  // inserted here. With a second line, the countdown shares the smaller size of that line.
  const [first, second] = label.split(BREAK).map(line => Screening.convertRawString(line, true));
  return ComplexFormat.getLabel(
    second === undefined
      ? `{size|${first}${BREAK}|-7}${countdown}`
      : `{size|${first}|-1}{size|${BREAK}${second}${BREAK}${countdown}|-8}`,
  );
}

/**
 * Shows the time left to act on an action button: a shrinking bar inside the button, and seconds below its
 * text.
 */
export class ButtonTimer extends ComplexQVComponent {
  static readonly DFT_OFFSET = new PixelPoint('0', '0');
  static readonly SKIN_TIMEBANK = 'Timebank';

  /** The skin of the bar. */
  skin = '';
  private readonly _bar = Object.assign(new ProgressBar(), { visible: false });
  /**
   * The seconds change far less often than the bar, so each has its own timer. Both callbacks stop
   * their timer once no time is left.
   */
  private readonly _labelTimer = new UpdateTimer(300, 0, this.updateButtonLabel, this);
  private readonly _progressTimer = new UpdateTimer(16, 0, this.updateTimerProgress, this);
  private _button: Button | undefined;
  private _baseSkin = '';
  private _baseLabel = '';
  private _state: string = ButtonState.UP;
  private _padding = PixelPadding.ZERO;
  private _offsets: StateOffsets = {};
  private _params: ButtonTimerParams | undefined;

  override destructor(): void {
    // Detaching comes first, so the button no longer calls this object or holds the bar when the
    // bar is destroyed.
    this.detach();
    this._bar.destructor();
    this._labelTimer.destructor();
    this._progressTimer.destructor();
    super.destructor();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    Object.assign(this._bar, { theme: this.theme, style: this.style });
    this._padding = this._configurator!.padding(Style.PADDING, PixelPadding.ZERO);
    this._offsets = this.getOffsets(`${Style.OFFSET}_`, ButtonTimer.DFT_OFFSET, ButtonTimer.DFT_OFFSET);
  }

  /**
   * "over" and "disabled" fall back to the offset read for "up", while "down" has its own default.
   * If just "up" is configured, three states share it.
   */
  getOffsets(prefix: string, defaultUp: PixelPoint, defaultDown: PixelPoint): StateOffsets {
    const read = (state: string, byDefault: PixelPoint) =>
      this._configurator!.point(prefix + state, byDefault);
    const up = read('up', defaultUp);
    return { up, over: read('over', up), down: read('down', defaultDown), disabled: read('disabled', up) };
  }

  /** True while the countdown is visible. */
  get running(): boolean {
    return this._bar.visible;
  }

  /**
   * Moves the timer to another button. The previous button gets its skin back and keeps its text. A running
   * countdown continues on the new button.
   */
  setButton(button?: Button | null): void {
    // Has to run before detaching, which clears the button. It also ensures that the skin
    // remembered below has no suffix when the same button is set again.
    if (this._button) this._button.skin = this._baseSkin;
    this.detach();
    if (!button) return;
    this._button = button;
    this._baseSkin = button.skin;
    this._baseLabel = button.label;
    // The listener reports later changes only, so the current state is taken over here.
    this._state = button.state;
    button.addEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
    button.addEvent(SimpleCall.STATE, this.eventListenerState, this);
    // Above the skin and below the text.
    const container = button.getElementAt(0);
    // An empty container or one that starts with the text takes the bar at index 0. Otherwise the
    // first child stays below it.
    const first = container.children[0];
    container.addChildAt(this._bar, !first || first instanceof QVTextField ? 0 : 1);
    this.drawLayoutTimer();
    // Without a countdown, the new button keeps its own label and skin.
    if (!this.running) return;
    this.updateButtonLabel();
    this.updateSkin();
  }

  setDelay(params: ButtonTimerParams): void {
    // Stored first because the label, the skin and the progress below are all worked out from
    // these values.
    this._params = params;
    this._bar.minimum = params.startTime;
    this._bar.maximum = params.startTime + params.delay;
    // The resets precede the updates, so that an update can stop its timer if the delay is already
    // over.
    this._labelTimer.reset();
    this._progressTimer.reset();
    this.updateButtonLabel();
    this.updateSkin();
    this.updateTimerProgress();
    this._bar.visible = true;
  }

  /** Ends the countdown. The button keeps its text and its skin. */
  stopDelay(): void {
    this._labelTimer.stop();
    this._progressTimer.stop();
    this._bar.visible = false;
  }

  override drawLayout(): void {
    super.drawLayout();
    this.drawLayoutTimer();
  }

  drawLayoutTimer(): void {
    if (!this._button) return;
    const { top, left, right, bottom } = this._padding.convert(this.conv, this);
    // States without an offset of their own use the one for "up".
    const offset = this._offsets[this._state] ?? this._offsets[ButtonState.UP];
    this._bar.setSize(this._button.width - left - right, this._button.height - top - bottom);
    this._bar.setPosition(left + this.conv(offset?.x), top + this.conv(offset?.y));
  }

  eventListenerResize(): void {
    this.drawLayoutTimer();
  }

  eventListenerState(_type: string, _button: unknown, state: string): void {
    this._state = state;
    this.drawLayoutTimer();
  }

  updateTimerProgress(): void {
    const left = this.timeLeft();
    if (!left) this._progressTimer.stop();
    // With a start of 1000 and a delay of 5000, the range is 1000 to 6000. If 2000 are left, the
    // value is 4000, which is 60 percent. The remaining time is never negative, so the value stays
    // at or below the maximum.
    this._bar.value = this._bar.maximum - left;
    this._bar.redraw();
    // Otherwise the bar would always be waiting for a render pass.
    RenderManager.cancel(this._bar);
  }

  updateButtonLabel(): void {
    const left = this.timeLeft();
    // Comes before the check for a button, so the timer also ends while none is attached. A button
    // without a label gets no countdown text.
    if (!left) this._labelTimer.stop();
    if (!this._button || !this._baseLabel) return;
    // Rounds to the nearest second: 1500 left gives 2, and less than 500 gives 0.
    this._button.label = withCountdown(
      this._baseLabel,
      Math.round(left / 1000) + Lang.lang('STR_SECONDS_SHORT'),
    );
  }

  /**
   * Button and bar get the same suffix, added to their base skins, so switching the time bank off
   * brings the plain skins back.
   */
  updateSkin(): void {
    const bank = !!this._params?.bank;
    const suffix = bank ? ButtonTimer.SKIN_TIMEBANK : '';
    QVLog.info(`timebank ${bank ? 'active' : 'inactive'} base:${this._baseSkin} skin ${this.skin}`, this);
    if (this._button) this._button.skin = this._baseSkin + suffix;
    this._bar.skin = this.skin + suffix;
  }

  private timeLeft(): number {
    if (!this._params) return 0;
    const { startTime, delay, runtimeOffset } = this._params;
    // The offset turns the time of the page into server time, in which the start is given. Zero
    // stands for a finished countdown and for one that was never set.
    return Math.max(startTime + delay - (performance.now() + runtimeOffset), 0);
  }

  private detach(): void {
    this._button?.removeEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
    this._button?.removeEvent(SimpleCall.STATE, this.eventListenerState, this);
    this._button = undefined;
    this._bar.removeFromParent();
  }
}

Interfaces.mark(ButtonTimer, 'ISkinned', 'IButtonTimer');
