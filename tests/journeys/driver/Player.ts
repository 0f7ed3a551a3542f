import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import type { Practice } from '../../../practice/startPractice';
import { setDrawing } from '../../browser/drawing';
import { faultsOf, textFaultsOf } from '../../browser/faults';
import type { Box, Found } from '../../browser/probe';
import { Eyes, type Target } from './Eyes';
import type { Finger, Point } from './Finger';
import { Wire } from './Wire';

const PATIENCE_MS = 30_000;
/** Time to wait for a covered element, in ms. Then the player touches it anyway, and hits what covers it. */
const COVERED_MS = 3000;
/** Minimum number of checks before that, because animations are slower on a busy computer. */
const COVERED_LOOKS = 15;

/** A position in an element's box, from 0 to 1 in both directions. */
type Share = Partial<Point>;

const pointIn = (box: Box, { x = 0.5, y = 0.5 }: Share = {}): Point => ({
  x: box.x + box.width * x,
  y: box.y + box.height * y,
});
/** True if the element doesn't move, grow or fade in. Until then, it ignores touches. */
const isStill = ({ box, alpha }: Found, last: Found) =>
  Math.abs(box.x - last.box.x) + Math.abs(box.y - last.box.y) < 2 &&
  Math.abs(box.width - last.box.width) + Math.abs(box.height - last.box.height) < 2 &&
  alpha <= last.alpha;

/** Lists texts that are cut off or overlap. Not all of them are errors. */
function flawsIn(found: Found[]): string[] {
  const seen = found.filter(({ covered, alpha, type }) => !covered && alpha > 0.5 && type !== 'HTML');
  const area = ({ width, height }: Box) => Math.max(0, width) * Math.max(0, height);
  const shared = (a: Box, b: Box) =>
    area({
      x: 0,
      y: 0,
      width: Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x),
      height: Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y),
    });
  const place = ({ text, within, name }: Found) =>
    `"${text}" in ${[...within, name].filter(Boolean).slice(-3).join(' ')}`;
  return [
    ...seen.filter(({ cutOff }) => cutOff).map(one => `cut off: ${place(one)}`),
    ...seen.flatMap((one, index) =>
      seen
        .slice(index + 1)
        .filter(({ box }) => shared(one.box, box) > 0.15 * Math.min(area(one.box), area(box)))
        .map(other => `overlap: ${place(one)} and ${place(other)}`),
    ),
  ];
}

export interface PlayerSettings {
  locale: string;
  /** The folder for pictures. */
  pictures: string;
  /** True if `picture` takes pictures. */
  takesPictures: boolean;
  invite(name: string): Promise<Player>;
}

/** A player at the client, who sees the screen and touches it. */
export class Player {
  readonly wire: Wire;
  private readonly eyes: Eyes;
  private readonly faults: string[];
  private readonly expected: (string | RegExp)[] = [];
  private pictureCount = 0;

  constructor(
    readonly name: string,
    readonly page: Page,
    readonly practice: Practice,
    private readonly finger: Finger,
    private readonly settings: PlayerSettings,
  ) {
    this.wire = new Wire(page);
    this.eyes = new Eyes(page, settings.locale);
    this.faults = faultsOf(page);
  }

  /** Opens or reloads the client, and waits until it shows something. */
  async open(path = ''): Promise<void> {
    await this.page.goto('about:blank');
    await this.page.goto(this.practice.url + path);
    await this.until('the stage', async () => (await this.eyes.look()).length > 0);
  }

  /**
   * Returns another player on the same server. They are logged in, in their own browser window, and their
   * lobby is opening.
   */
  second(name = 'second'): Promise<Player> {
    return this.settings.invite(name);
  }

  // Looking

  /** Waits until something is visible, and returns the best match. */
  see(target: Target, ms?: number): Promise<Found> {
    return this.until(String(target), async () => (await this.eyes.find(target))[0], ms);
  }

  async gone(target: Target, ms?: number): Promise<void> {
    await this.until(`${target} to go`, async () => !(await this.sees(target)), ms);
  }

  /** True if something is visible now. */
  async sees(target: Target): Promise<boolean> {
    return (await this.all(target)).length > 0;
  }

  all(target: Target): Promise<Found[]> {
    return this.eyes.find(target);
  }

  /** Returns the texts on the screen, or only those in an element, "#name". */
  async texts(within?: string): Promise<string[]> {
    if (!within) return this.eyes.texts();
    const [name, seen] = [within.slice(1), await this.eyes.look()];
    return seen
      .filter(one => one.name === name || one.within.includes(name))
      .flatMap(({ text }) => text ?? []);
  }

  /** Returns the visible elements as an indented list, with positions in layout units. */
  async tree(): Promise<string> {
    const scale = await this.page.evaluate(() => globalThis.probe.scale());
    const lines = (await this.eyes.look()).map(({ depth, type, name, text, skin, box }) => {
      const [x, y, width, height] = [box.x, box.y, box.width, box.height].map(value =>
        Math.round(value / scale),
      );
      const title = [type, name && name !== type && `#${name}`, text && `"${text}"`, skin && `(${skin})`]
        .filter(Boolean)
        .join(' ');
      return `${' '.repeat(depth)}${title} ${x},${y} ${width}x${height}`;
    });
    return lines.join('\n');
  }

  /** Waits for a message to the server, and returns the last one. Messages since `wire.clear()` count, too. */
  sent(part: string | RegExp, ms?: number): Promise<string> {
    return this.until(`${part} to be sent`, () => this.wire.sent(part).at(-1), ms);
  }

  received(part: string | RegExp, ms?: number): Promise<string> {
    return this.until(`${part} to be received`, () => this.wire.received(part).at(-1), ms);
  }

  /**
   * Calls `ask` until it returns something, and returns that. Fails if the client reports an error in the
   * meantime.
   */
  async until<T>(what: string, ask: () => T | Promise<T>, ms = PATIENCE_MS): Promise<NonNullable<T>> {
    for (const end = Date.now() + ms; ; await pause(80)) {
      const answer = await ask();
      if (answer) return answer;
      await this.check();
      if (Date.now() < end) continue;
      throw new Error(`Timed out waiting for ${what}. The screen shows: ${(await this.texts()).join(' | ')}`);
    }
  }

  // Doing

  async tap(target: Target | Point, at?: Share): Promise<void> {
    await this.finger.press(await this.aim(target, at), 30);
    await this.frames();
  }

  /** The second tap follows immediately, whatever the first one does. */
  async tapTwice(target: Target | Point, at?: Share): Promise<void> {
    const spot = await this.aim(target, at);
    for (let tap = 0; tap < 2; tap++) await this.finger.press(spot, 30);
    await this.frames();
  }

  async hold(target: Target | Point, ms = 900): Promise<void> {
    await this.finger.press(await this.aim(target), ms);
    await this.frames();
  }

  /** Holds a finger on something until `meanwhile` has finished. */
  async holdDuring(target: Target | Point, meanwhile: () => Promise<unknown>): Promise<void> {
    await this.finger.pressDuring(await this.aim(target), meanwhile);
    await this.frames();
  }

  /** Drags something to another element, or by a distance in layout units. */
  async drag(
    target: Target | Point,
    to: Target | { dx?: number; dy?: number },
    fling: boolean | (() => Promise<unknown>) = false,
  ): Promise<void> {
    const from = await this.aim(target);
    const scale = await this.page.evaluate(() => globalThis.probe.scale());
    const end =
      typeof to === 'string' || to instanceof RegExp
        ? pointIn((await this.see(to)).box)
        : { x: from.x + (to.dx ?? 0) * scale, y: from.y + (to.dy ?? 0) * scale };
    await this.finger.slide(from, end, fling);
    await this.frames();
  }

  /** Taps a field and replaces its text. */
  async type(field: Target, text: string): Promise<void> {
    await this.tap(field);
    const hasKeyboard = () => document.activeElement?.matches('input, textarea, iframe, [contenteditable]');
    await this.until(`${field} to take the keyboard`, () => this.page.evaluate(hasKeyboard), 5000);
    await this.page.keyboard.press('ControlOrMeta+A');
    await (text ? this.page.keyboard.type(text) : this.page.keyboard.press('Backspace'));
    await this.frames();
  }

  /** Presses a key: "Enter", "Escape". */
  async press(key: string): Promise<void> {
    await this.page.keyboard.press(key);
    await this.frames();
  }

  /** Rotates the device by 90 degrees. */
  async turn(): Promise<void> {
    const { width, height } = this.page.viewportSize()!;
    await this.page.setViewportSize({ width: height, height: width });
    await this.rest();
  }

  /** Takes a picture for the tour or a script, and returns its file. Normal test runs skip this to save time. */
  async picture(name: string): Promise<string> {
    if (!this.settings.takesPictures) return '';
    await this.rest();
    const path = await this.shoot(`${String(++this.pictureCount).padStart(2, '0')} ${name}`);
    const flaws = flawsIn(await this.eyes.find(/./));
    if (flaws.length > 0) writeFileSync(path.replace(/png$/, 'txt'), flaws.join('\n'));
    return path;
  }

  /** Takes a picture immediately, in every run. */
  async shoot(name: string): Promise<string> {
    const path = join(this.settings.pictures, `${name.replace(/[^\w.-]+/g, '-')}.png`);
    mkdirSync(this.settings.pictures, { recursive: true });
    await setDrawing(this.page, true);
    await this.page.evaluate(() => {
      globalThis.probe.drawNow();
      globalThis.drawing = false;
    });
    await this.page.screenshot({ path, timeout: 120_000 });
    return path;
  }

  // Errors

  /** Ignores log lines, page errors or texts that would otherwise fail the journey. */
  expectFault(...parts: (string | RegExp)[]): void {
    this.expected.push(...parts);
  }

  /** Fails if the client has reported errors since the last check. */
  async check(): Promise<void> {
    const faults = [...(await textFaultsOf(this.page)), ...this.faults.splice(0)].filter(
      fault =>
        !this.expected.some(part => (typeof part === 'string' ? fault.includes(part) : part.test(fault))),
    );
    if (faults.length > 0) this.onFaults([...new Set(faults)]);
  }

  /** Scripts can replace this, for example to print the errors and continue. */
  onFaults = (faults: string[]): void => {
    throw new Error(`The client reported errors:\n${faults.join('\n')}`);
  };

  /** Returns the point to touch. Waits until the element is still and the page accepts touches. */
  private async aim(target: Target | Point, at?: Share): Promise<Point> {
    if (typeof target === 'object' && 'x' in target) return target;
    let last = await this.see(target);
    let [end, looks] = [Date.now() + COVERED_MS, 0];
    for (;;) {
      await this.frames();
      let now = await this.see(target);
      if (now.locked) {
        const free = async () => (await this.all(target)).find(({ locked }) => !locked);
        now = await this.until(`${target} to take touches`, free);
        [end, looks] = [Date.now() + COVERED_MS, 0];
      } else if ((isStill(now, last) && !now.covered) || (++looks > COVERED_LOOKS && Date.now() > end))
        return pointIn(now.box, at);
      last = now;
    }
  }

  /** Waits until nothing moves, but at most two seconds, because some animations never end. */
  private async rest(): Promise<void> {
    let last = '';
    for (let round = 0; round < 5; round++) {
      await pause(400);
      const now = JSON.stringify((await this.eyes.look()).map(({ box }) => box));
      if (now === last) return;
      last = now;
    }
  }

  private async frames(): Promise<void> {
    await this.page.evaluate(async () => {
      for (let count = 0; count < 4; count++) await new Promise(requestAnimationFrame);
    });
  }
}
