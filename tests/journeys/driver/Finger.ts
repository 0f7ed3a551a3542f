import { setTimeout as pause } from 'node:timers/promises';
import type { CDPSession } from 'playwright-core';

export interface Point {
  x: number;
  y: number;
}

const STEPS = 12;

/** Touches the screen as the system does: the browser decides what is hit, be it a canvas, a field or a web page. */
export class Finger {
  constructor(private readonly session: CDPSession) {}

  async press(at: Point, ms: number): Promise<void> {
    // Sent together, so that a busy page doesn't take a tap for a long press.
    const down = this.send('touchStart', at);
    await pause(ms);
    await Promise.all([down, this.send('touchEnd')]);
  }

  /** Stays down for as long as something else takes. */
  async pressDuring(at: Point, meanwhile: () => Promise<unknown>): Promise<void> {
    await this.send('touchStart', at);
    await meanwhile();
    await this.send('touchEnd');
  }

  /** Comes to rest before it lets go, unless it flings; or stays there for as long as something else takes. */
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
