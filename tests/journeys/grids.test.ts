// Journeys with the grid, the selectors and the bonus button on their gallery pages.
import { expect } from 'vitest';
import { journey } from './driver/journey';

journey(
  'a grid scrolls, sorts, and is still sorted after a reload',
  async player => {
    await player.drag('tomsen', { dy: -100 });
    await player.see('player_10');
    await player.drag('player_5', { dy: 200 });
    await player.tap('#players Player');
    await player.see('you_there');
    await player.gone('mara_k');
    await player.tap('#players Player');
    await player.see('a_player_whose');
    await player.tap('Table 2');
    await player.picture('grids');
    await player.page.reload();
    await player.see('player_1000');
    expect(await player.sees('you_there')).toBe(false);
  },
  { gallery: 'grids' },
);

journey(
  'a tap selects an item in every kind of selector',
  async player => {
    await player.tap('#avatar5');
    await player.tap('#cards', { x: 0.08 });
    await player.tap('#suits', { x: 0.6 });
    await player.tap('#next');
    await player.see('2 entries');
    await player.picture('selectors');
  },
  { gallery: 'selectors' },
);

journey(
  'the bonus button shows a new bonus, and returns to its normal state',
  async player => {
    // Checks every frame in the page, because the test could miss a short state from outside.
    const reaches = (name: string, state: string) =>
      player.page.waitForFunction(
        ([label, wanted]) => {
          const find = (node: any): any =>
            node.name === label ? node : node.children.map(find).find(Boolean);
          return find(window.gallery.stage).state === wanted;
        },
        [name, state],
      );
    await player.see('Paid $120');
    // The button's box includes its hidden messages at both sides, but the screen cuts off the last one.
    for (const [name, x] of Object.entries({ common: 0.85, locked: 0.5 })) {
      await Promise.all([reaches(name, 'receive'), player.tap(`#${name}`, { x })]);
      await player.picture(name);
      await reaches(name, 'up');
    }
  },
  { gallery: 'bonuses' },
);
