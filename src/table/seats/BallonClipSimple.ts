import type { Container } from 'pixi.js';
import { Delay } from '../../core/time/Delay';

const SHOW_TIME = 2000;

/** Shows a text at a seat for a short time. */
export class BallonClipSimple {
  /** Only set while a text is visible. */
  private onStop: (() => void) | undefined;
  private wait: Delay | undefined;

  destructor(): void {
    this.onStop = undefined;
    this.hide();
  }

  show(fields: readonly Container[], onStart: () => void, onStop: () => void, context?: unknown): void {
    this.hide();
    onStart.call(context);
    this.onStop = onStop.bind(context);
    this.play(fields);
  }

  hide(): void {
    const { onStop } = this;
    this.wait?.destructor();
    this.wait = this.onStop = undefined;
    onStop?.();
  }

  protected play(_fields: readonly Container[]): void {
    this.wait = Delay.wait(SHOW_TIME, this.hide, this);
  }
}
