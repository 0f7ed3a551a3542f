import type { Container } from 'pixi.js';
import { Delay } from '../../core/time/Delay';

const SHOW_TIME = 2000;

/** Times a text that shows on a seat for a moment. */
export class BallonClipSimple {
  /** Set while a show runs. */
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
