/*
 * Shows a time bank as a button whose label and remaining seconds stand side by side, and counts
 * those seconds down. startTimeBank() turns the server times into a local deadline and resets the
 * timer. The timer runs refresh(), which rewrites the seconds and calls stop() when none are left.
 * The deadline is the shared state: while it is undefined, refreshing leaves the text alone. The
 * skin can only be set before the button is configured.
 */
import { TButton } from '../../controls/buttons/TButton';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { QVTextField } from '../../text/field/QVTextField';
import type { ITimeBank } from '../contracts/actionMarkers';

const REFRESH_INTERVAL = 100;

/** Time bank button with a text and the remaining seconds. Always has the size of its content. */
export class TimeBankMobile extends TButton implements ITimeBank {
  private readonly _timeField = new QVTextField();
  private readonly _timer = new UpdateTimer(REFRESH_INTERVAL, 0, this.refresh, this);
  private _baseSkin = '';
  /** End time, as in `performance.now()`. Only set while the time bank runs. */
  private _deadline: number | undefined;

  override destructor(): void {
    this._timer.destructor();
    this._deadline = undefined;
    super.destructor();
  }

  override configurate(): void {
    const { theme, name, labelRenderStrategyId: renderStrategyId } = this;
    const plain = { isAutoSize: true, useTextHint: false, clickable: false, wordWrap: false };
    Object.assign(
      this._timeField,
      { theme, name: `${name}Time` },
      plain,
      renderStrategyId && { renderStrategyId },
    );
    super.configurate();
    this._container.addElement(this._timeField);
    this.drawLayout();
  }

  /** Prefix of the skins and the text format. */
  override get skin(): string {
    return this._baseSkin;
  }

  override set skin(value: string) {
    if (this._configured) throw new Error('You cannot change the skin on the go for TimeBankMobile!');
    this._baseSkin = value;
    this._skin = `${value}Label`;
    this._icon = `${value}Time`;
    this._format = `${value}Text`;
  }

  override get isAutoSize(): boolean {
    return true;
  }

  /**
   * Overriding the getter alone would make assignments throw, so this setter accepts a value and
   * drops it.
   */
  override set isAutoSize(_value: boolean) {}

  get active(): boolean {
    return this.enabled;
  }

  set active(value: boolean) {
    this.enabled = value;
  }

  setTimeLabel(seconds: number): void {
    this._timeField.label = String(seconds);
  }

  /** Times are in milliseconds. `startTime` and `currentTime` are server times. */
  startTimeBank(time: number, startTime: number, currentTime: number): void {
    // The two server times only give the time already used, so the client's clock needn't match
    // the server's. With time 15000, startTime 1000 and currentTime 4000, 12000 ms remain from
    // now.
    this._deadline = performance.now() + time - (currentTime - startTime);
    this.enabled = false;
    // Before refresh(), because a time bank that has already run out makes refresh() stop the
    // timer at once.
    this._timer.reset();
    this.refresh();
  }

  /** Stops and disables the button. It is enabled again when the player can request the time bank. */
  stop(): void {
    this.enabled = false;
    // Must run before the deadline is cleared; without one, showTimeLeft() returns 0 and leaves
    // the text as it was.
    this.showTimeLeft();
    this._deadline = undefined;
    this._timer.stop();
  }

  refresh(): void {
    if (!this.showTimeLeft()) this.stop();
  }

  override updateEntityTextFormat(): void {
    if (this._textEntity) this._textEntity.format = `${this._format}.${this._state}Label`;
    this._timeField.format = `${this._format}.${this._state}Time`;
  }

  override drawLayout(): void {
    const { _textEntity: text, _iconEntity: timeArea, _timeField: time, width, height } = this;
    if (!this._skinEntity || !text || !timeArea) return;
    const { left, top, right, bottom } = this._padding.convert(this.conv, this);
    const timeWidth = this.conv(this._configurator?.pixel('timeSize'));
    // Room left for the label: a maxWidth of 200 with a timeWidth of 40 and paddings of 10 gives
    // 140. Without a maxWidth, 0 is passed.
    const maxWidth = this.maxWidth ? this.maxWidth - timeWidth - left - right : 0;
    Object.assign(text, { minHeight: 0, maxHeight: 0, minWidth: 0, maxWidth, wordWrap: false });
    text.setPosition(left, top);
    text.redraw();
    const labelWidth = left + text.width + right;
    this.renderSize(labelWidth + timeWidth, top + text.height + bottom);
    this.drawLayoutSkins();
    this.layoutIt(this._skinEntity, labelWidth, this.height);
    timeArea.setPosition(labelWidth, 0);
    this.layoutIt(timeArea, timeWidth, this.height);
    Object.assign(time, { minWidth: timeWidth, maxWidth: timeWidth });
    time.setPosition(labelWidth, top);
    time.redraw();
    if (width !== this.width || height !== this.height) this.callEvent(SimpleCall.RESIZE);
  }

  private showTimeLeft(): number {
    if (this._deadline === undefined) return 0;
    const left = Math.max(this._deadline - performance.now(), 0);
    // Rounded for display only: with 400 ms left the text is 0, but the return value keeps the
    // time bank running.
    this.setTimeLabel(Math.round(left / 1000));
    return left;
  }
}

Interfaces.mark(TimeBankMobile, 'ITimeBank');
