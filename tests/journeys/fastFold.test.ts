import { isDeepStrictEqual } from 'node:util';
import { expect } from 'vitest';
import { customTable } from '../../practice/lobby/games';
import { awaitTurn, playTurn, readSeats } from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { FOR_EVER } from './inTournament';

const FOLDS = 50;
const RANKS = '23456789tjqka';
/** This hand is played until the flop, so that the test also checks if a board is left over. */
const WITH_FLOP = 2;
/** The player is alternately first to act, or folds while another player thinks. Each hand has the next pair. */
const HANDS = Array.from({ length: FOLDS + 1 }, (_, at) => ({
  button: at % 2 ? 5 : 3,
  cards: { 0: `${RANKS[at % 13]}h ${RANKS[at % 13]}d` },
  moves: at === WITH_FLOP ? { 4: 'call, bet 1' } : { 2: 'think' },
}));

/**
 * Returns the cards on the screen: the open ones by suit and rank, the number of the others, and the pictures
 * of a swap.
 */
async function readCards(player: Player) {
  const seen = await player.page.evaluate(() => globalThis.probe.look());
  const open = seen.flatMap(({ name }) => /cardFace_Kind\.(\w+)/.exec(name)?.[1] ?? []).toSorted();
  const closed = seen.filter(({ type }) => type === 'MobileCard').length - open.length;
  return { open, closed, pictures: seen.filter(({ name }) => name === 'boostPicture').length };
}

journey(
  'fifty fast folds each lead to a new hand with other players',
  async player => {
    const { world } = player.practice;
    await player.tap('#homeCash');
    await player.tap('Test');
    await player.tap('#buttonAccept');
    const table = await player.until('an entry', () => world.tables.find(({ entryId }) => entryId));
    await player.sent('entryId="1"');
    world.pace.instant = true;

    for (let folds = 0; folds < FOLDS; folds++) {
      await player.until('the players of this hand, and no others', async () =>
        isDeepStrictEqual(
          new Set(Object.keys(await readSeats(player))),
          new Set(table.seats.map(seated => seated?.profile.nickname)),
        ),
      );
      await player.see('#buttonGameLeft');
      const dealt = {
        open: [`1x${folds % 13}`, `3x${folds % 13}`],
        closed: 2 * (table.seats.length - 1),
        pictures: 0,
      };
      await player
        .until('the cards of this hand, and no others', async () =>
          isDeepStrictEqual(await readCards(player), dealt),
        )
        .catch(async error => {
          expect(await readCards(player)).toEqual(dealt);
          throw error;
        });
      if (folds === WITH_FLOP) {
        await playTurn(player, 'call');
        await player.until('the flop', async () => (await readCards(player)).open.length === 5);
        await player.received('<Bet ');
        await awaitTurn(player);
      }
      const { number } = table.dealer;
      if (folds === 0) await player.picture('fast-fold');
      await player.tap('#buttonGameLeft');
      await player.until('the next hand', () => table.dealer.number > number);
      expect([table.dealer.number, player.wire.sent('<FastFold').length]).toEqual([number + 1, folds + 1]);
    }
  },
  {
    loggedIn: true,
    practice: { tables: [customTable({ fastFold: 4, scripts: HANDS })], times: { turn: FOR_EVER } },
  },
);
