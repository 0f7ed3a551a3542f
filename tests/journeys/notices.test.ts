/*
 * Taps buttons of the notices gallery, each of which brings up something that covers a page, and
 * checks what becomes visible. The first journey measures how stacked notices are shifted and
 * faded, and the second opens the other kinds of cover one after the other.
 */
import { expect } from 'vitest';
import { journey } from './driver/journey';

journey(
  'notices cover each other, and only the front one can be dismissed',
  async player => {
    for (let count = 1; count <= 4; count++) await player.tap('Plain');
    const scale = await player.page.evaluate(() => globalThis.probe.scale());
    // Positions are relative to notice 4, the front one, and divided by the scale so that they
    // don't depend on the screen size. A notice that isn't found stays undefined.
    const tops = async () => {
      const texts = await Promise.all([4, 3, 2, 1].map(count => player.all(`Notice ${count}`)));
      return texts.map(([found]) => found && Math.round((found.box.y - texts[0]![0]!.box.y) / scale));
    };
    // The fourth notice waits outside the screen.
    await expect.poll(tops).toEqual([0, -15, -30, undefined]);
    const icons = [...(await player.tree()).matchAll(/NotificationIcon \d+,(\d+)/g)];
    expect(icons.map(([, y]) => Number(y) - Number(icons[0]![1]))).toEqual([0, 15, 30]);
    // Index 0 is notice 4 with full opacity, and index 2 is notice 2 with half of it.
    for (const [index, alpha] of [1, 0.75, 0.5].entries())
      expect((await player.see(`Notice ${4 - index}`)).alpha).toBeCloseTo(alpha);
    await player.picture('four notices');
    await player.tap('Notice 4', { x: 6.5 });
    await player.gone('Notice 4');
    // Dismissing the front notice makes room for the one that waited.
    await player.see('Notice 1');

    await player.tap('Countdown');
    // The pattern fits "minute" as well as "minuto", so the journey doesn't depend on one
    // language.
    await player.see(/1 minut[eo] \d+ se/);
    await player.page.waitForTimeout(600);
    await player.tap('Open the lobby');
    await player.gone('Open the lobby');
  },
  { gallery: 'notices' },
);

journey(
  'everything that can cover a page is visible',
  async player => {
    await player.tap('Desktop');
    await player.see('A mission is done');
    await player.tap('Hint');
    await player.see('STR_MOBILE_INSTALL_INSTRUCTION');
    await player.tap('Connection');
    await player.see('STR_CONNECTION_RESTORING');
    await player.picture('hints');
    await player.tap('STR_CONNECTION_GIVE_UP');
    await player.gone('STR_CONNECTION_RESTORING');
    await player.tap('Server');
    await player.type('#input', 'https://play.example');
    await player.picture('another server');
    await player.tap('#buttonAccept');
    await player.gone('#buttonAccept');
    await player.tap('Full screen');
    await player.see('STR_FULL_SCREEN_HINT');
    await player.picture('full screen');
  },
  { gallery: 'notices' },
);
