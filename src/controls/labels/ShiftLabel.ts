/*
 * Shows one inner label and animates the step between a blank and a non-blank text. drawProperties
 * compares the new text with the last one and either sets it at once or starts a delay; after the
 * delay, showLabel or hideLabel fades the whole component. The first text, a change from one
 * visible text to another and a change during a delay are not animated.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Delay } from '../../core/time/Delay';
import { Label } from './Label';
import { MobileFadeEffect } from './MobileFadeEffect';
import { TemplatedComponent } from './TemplatedComponent';

/**
 * A single space counts as blank, so it hides the component just as an empty text does.
 */
const isBlank = (text: string) => text === '' || text === ' ';

/** Text that fades in when it is set and fades out when it is cleared. */
export class ShiftLabel extends TemplatedComponent {
  /** Both delays are in milliseconds. */
  showDelay = 0;
  hideDelay = 0;
  shiftIn: MobileFadeEffect | null = new MobileFadeEffect(true, 0.22);
  shiftOut: MobileFadeEffect | null = new MobileFadeEffect(false, 0.2);

  private _textEntity: Label | undefined;
  /** The current text, or the one that will be shown after the fade. */
  private _realLabel = '';
  private _firstShown = false;
  private _wait: Delay | undefined;

  override destructor(): void {
    this.interrupt();
    this._wait?.destructor();
    super.destructor();
    this._textEntity = this._wait = undefined;
  }

  override configurate(): void {
    super.configurate();
    this._textEntity = new Label();
    this.addElement(this._textEntity);
    // The start state of a fade-in is hidden. If there is no text yet, drawProperties returns
    // early and the component stays that way.
    this.shiftIn?.applyStartState(this);
    this.drawStyles();
    this.drawLayout();
    this.drawProperties();
    this._textEntity.addEvent(SimpleCall.RESIZE, this.eventLabelResized, this);
  }

  showLabel(): void {
    this.shiftIn?.execute(this);
  }

  hideLabel(): void {
    // The fade can be set to null while the delay runs. The empty text then hides the component at
    // once.
    if (this.shiftOut) this.shiftOut.execute(this);
    else this.setRealText('');
  }

  /** Shows the text immediately. */
  setRealText(text: string): void {
    if (!this._textEntity) return;
    this.fill(this._textEntity, text);
    this._textEntity.redraw();
    this.drawLayout();
    this.visible = !isBlank(text);
  }

  override drawStyles(): void {
    if (this._textEntity) this._textEntity.format = this._format;
  }

  override drawProperties(): void {
    const text = this.expandedLabel;
    const last = this._realLabel;
    // Redrawing the same text must not disturb a delay or a fade that is under way.
    if (!this._textEntity || text === last) return;
    this._realLabel = text;
    const waiting = this._wait?.running;
    this._wait?.destructor();
    const comes = isBlank(last) && !isBlank(text) && this.shiftIn;
    const goes = !isBlank(last) && isBlank(text) && this.shiftOut;
    // If "B" arrives while the removal of "A" still waits, the delay is dropped and "B" appears at
    // full alpha. Without this case the label would fade although it was visible the whole time.
    if (!this.parent || !this._firstShown || waiting || !(comes || goes)) {
      this._firstShown = true;
      this.interrupt();
      this.alpha = 1;
      this.setRealText(text);
    } else if (comes) {
      this.interrupt();
      // The text is set before the delay because MobileFadeEffect skips the fade for a target
      // without width or height. setRealText also makes the component visible, so alpha 0 hides it
      // until the fade starts.
      this.setRealText(text);
      this.alpha = 0;
      this._wait = Delay.wait(this.showDelay, this.showLabel, this);
    } else this._wait = Delay.wait(this.hideDelay, this.hideLabel, this);
  }

  override drawLayout(): void {
    const text = this._textEntity;
    if (!text) return;
    const { isAutoSize, minWidth, maxWidth, minHeight, maxHeight } = this;
    Object.assign(text, { isAutoSize, minWidth, maxWidth, minHeight, maxHeight });
    if (isAutoSize) {
      text.redraw();
      this.resize(text.width, text.height);
    } else text.setSize(this.width, this.height);
  }

  private eventLabelResized(): void {
    if (this.isAutoSize) this.invalidateSize();
  }

  private interrupt(): void {
    this.shiftIn?.interrupt();
    this.shiftOut?.interrupt();
  }
}

Interfaces.mark(ShiftLabel, 'IFormated', 'ILabelElement');
