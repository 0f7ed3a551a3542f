import { expect, inject, test } from 'vitest';
import { journey } from './driver/journey';
import { play } from './driver/play';
import type { Player } from './driver/Player';

journey('the client opens', async player => {
  await player.see('STR_SLOGAN');
  await player.picture('opened');
  await player.turn();
  await player.see('STR_SLOGAN');
});

test.each([
  [
    'a constant of the launcher',
    '**/com/config.json*',
    '"launcherWidth"',
    /Missing layout var .*launcherWidth/,
  ],
  ['a text', '**/com/locale_en.json*', '"STR_SLOGAN"', /STR_SLOGAN/],
])('a journey fails when %s is taken away', async (_what, file, name, complaint) => {
  const before = ({ page }: Player) =>
    page.route(file, async route => {
      const body = await (await route.fetch()).text();
      await route.fulfill({ body: body.replace(name, '"gone"') });
    });
  const walk = play(player => player.see('STR_SLOGAN'), { site: inject('client'), before });
  await expect(walk).rejects.toThrow(complaint);
});
