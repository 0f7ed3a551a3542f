import { setTimeout as pause } from 'node:timers/promises';
import type { CDPSession } from 'playwright-core';

export interface Point {
  x: number;
  y: number;
}

const STEPS = 12;

/** Sends real touches. The browser decides what they hit: a canvas, a field or a web page. */
export class Finger {
  constructor(private readonly session: CDPSession) {}

  async press(at: Point, ms: number): Promise<void> {
    // Sends both events together. Otherwise, a busy page could see a long press instead of a tap.
    const down = this.send('touchStart', at);
    await pause(ms);
    await Promise.all([down, this.send('touchEnd')]);
  }

  /** Holds the finger down until `meanwhile` has finished. */
  async pressDuring(at: Point, meanwhile: () => Promise<unknown>): Promise<void> {
    await this.send('touchStart', at);
    await meanwhile();
    await this.send('touchEnd');
  }

  /**
   * Slides the finger and stops before it lifts. With `fling`, it lifts without stopping. With a function, it
   * stays down until the function has finished.
   */
  async slide(from: Point, to: Point, fling: boolean | (() => Promise<unknown>)): Promise<void> {
    await this.send('touchStart', from);
    for (let step = 1; step <= STEPS; step++) {
      const part = step / STEPS;
      await this.send('touchMove', {
        x: from.x + (to.x - from.x) * part,
        y: from.y + (to.y - from.y) * part,
      });
    }
    if (typeof fling === 'function') await fling();
    else if (!fling) await pause(300);
    await this.send('touchEnd');
  }

  private send(type: 'touchStart' | 'touchMove' | 'touchEnd', at?: Point): Promise<unknown> {
    return this.session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: at ? [{ x: at.x, y: at.y }] : [],
    });
  }
}
