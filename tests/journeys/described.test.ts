/*
 * Walks one player through a selector, a text field and an amount slider on a gallery page, for
 * which `journey` doesn't pass the built client's site.
 */
import { expect } from 'vitest';
import { journey } from './driver/journey';

journey(
  'a player selects, types and slides in described controls',
  async player => {
    // The selector started with the index 7.
    await player.see('#sort Prize pool');
    await player.tap('#sort');
    await player.see('Buy-in');
    await player.tap('Start time');
    await player.gone('Buy-in');
    expect(await player.texts('#sort')).toEqual(['Start time']);

    await player.type('#nick', 'mara');
    await player.gone('Nickname');
    await player.tap('#nick #clear');
    await player.see('Nickname');

    await player.tap('Min');
    await player.see('#amount $40');
    await player.type('#amount #input', '300');
    await player.press('Enter');
    // The typed 300 doesn't stay: after Enter, the amount shows $200.
    await player.see('#amount $200');
  },
  { gallery: 'described-controls' },
);
