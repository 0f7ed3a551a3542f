// Windfalls and fast-fold tables.
import { isDeepStrictEqual } from 'node:util';
import type { Download } from 'playwright-core';
import sharp from 'sharp';
import { expect } from 'vitest';
import { customTable } from '../../practice/lobby/games';
import { DRAWS } from '../../practice/tournaments/kinds';
import { awaitTurn, playTurn, readSeats } from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { FOR_EVER, inTournament, register } from './inTournament';

/**
 * Amounts are in cents: 4_65 plus a fee of 35 makes a price of $5.00, so a draw of 25 times the
 * price pays $125.
 */
const WINDFALL = { seats: 3, buyIn: 4_65, fee: 35, draws: DRAWS };
/** 25 times the price. */
const DRAWN = DRAWS[1]!;

/** Waits at the table of a windfall until it starts. */
async function awaitDraw(player: Player) {
  const game = await register(player);
  await player.see('#windfallScreen');
  await player.sent('type="WINDFALL_TOURNAMENT"');
  await player.received('<WindfallTournament');
  await player.gone('#homeCash');
  // The prize has to be fixed before begin(), so that the reel has a known end to compare with.
  game.field.drawn = DRAWN;
  game.begin();
  return game;
}

journey(
  'the reel of a windfall stops on the drawn prize, which the result divides',
  async player => {
    const game = await awaitDraw(player);
    await player.see('#Values');
    // What lies in the window in the reel's last frame.
    const last = player.page.evaluate(
      () =>
        new Promise<string | undefined>(done => {
          // The promise is not awaited yet, so this loop runs in the page while the test goes on
          // and takes its picture. It looks once per animation frame and keeps the first text
          // found from 'Values' onwards; a frame without text keeps the previous one. Once
          // 'Values' is gone after a text was seen, that last text is the result.
          let shown: string | undefined;
          const look = () => {
            const seen = globalThis.probe.look();
            const at = seen.findIndex(({ name }) => name === 'Values');
            if (at < 0 && shown) return done(shown);
            shown = (at >= 0 && seen.slice(at).find(({ text }) => text)?.text) || shown;
            requestAnimationFrame(look);
          };
          look();
        }),
    );
    await player.picture('reel');
    expect(await last).toMatch(/^\$125\s+\$/);
    await player.gone('#windfallScreen');

    const cards = { 0: 'ah ad', 1: 'kh kd', 2: 'qh qd' };
    // Both opponents go all-in, and the board improves nobody's pair, so the aces of seat 0 win
    // everything with a single call and the tournament ends.
    game.scripts.push({ button: 1, cards, board: '2c 7d 9s 3h 4c', moves: { 1: 'all-in', 2: 'all-in' } });
    game.nextLevel();
    await playTurn(player, 'call');
    await player.see('#totalWinValue $100', 60_000);
    await player.see('#windfallPlayers $15');
    await player.picture('windfall-result');

    // This browser has no share sheet: the picture of the dialog is saved.
    const files: Download[] = [];
    // The listener must exist before the tap, or a quick download would pass unheard.
    player.page.on('download', file => void files.push(file));
    await player.tap('#buttonShare');
    const file = await player.until('the picture', () => files[0]);
    // path() resolves when the download has finished, so sharp reads a complete picture.
    const { width, height } = await sharp(await file.path()).metadata();
    expect(file.suggestedFilename()).toMatch(/ \d{4}-\d\d-\d\d \d\d-\d\d\.png$/);
    expect(Math.min(width, height)).toBeGreaterThan(300);
  },
  inTournament(WINDFALL, true),
);

journey(
  'a reload during the reel leaves a table to play at',
  async player => {
    const game = await awaitDraw(player);
    await player.see('#Values');
    // The page is loaded anew, but `game` lives in the test's process and goes on, so the client
    // has to find its way back to a running tournament.
    await player.open();
    await player.tap('STR_OPEN_ACTIVE_TABLES');
    await player.see('#tournamentStatus');
    await player.gone('#windfallScreen', 30_000);
    // With three seats, the button speaks first before the flop, so the player at seat 0 gets the
    // turn at once.
    game.scripts.push({ button: 0, moves: {} });
    game.nextLevel();
    expect(await playTurn(player, 'call')).toContain('<Call');
  },
  inTournament(WINDFALL, true),
);

/** Each takes seconds. For a long run: `FOLDS=50`. */
const FOLDS = Number(process.env['FOLDS'] ?? 6);
/**
 * The position of a rank is also its number in the names of the card faces. Six folds need seven
 * hands, from 2h 2d to 8h 8d, because the last fold brings a hand too.
 */
const RANKS = '23456789tjqka';
/** The hand that is played up to its flop, so that a board could be left over too. */
const WITH_FLOP = 2;
/** By turns the player speaks first, and folds ahead while another thinks. Each hand brings the next pair. */
const HANDS = Array.from({ length: FOLDS + 1 }, (_, at) => ({
  button: at % 2 ? 5 : 3,
  cards: { 0: `${RANKS[at % 13]}h ${RANKS[at % 13]}d` },
  moves: at === WITH_FLOP ? { 4: 'call, bet 1' } : { 2: 'think' },
}));

/** The cards on the screen: the open ones by suit and rank, the number of the others, and the pictures of a swap. */
async function readCards(player: Player) {
  // One look serves all three results, so they describe the same moment. The open cards are
  // sorted, so the drawing order doesn't matter.
  const seen = await player.page.evaluate(() => globalThis.probe.look());
  const open = seen.flatMap(({ name }) => /cardFace_Kind\.(\w+)/.exec(name)?.[1] ?? []).toSorted();
  const closed = seen.filter(({ type }) => type === 'MobileCard').length - open.length;
  return { open, closed, pictures: seen.filter(({ name }) => name === 'boostPicture').length };
}

journey(
  'fast folds in a row, each into a new hand with other players',
  async player => {
    const { world } = player.practice;
    await player.tap('#homeCash');
    await player.tap('Test');
    await player.tap('#buttonAccept');
    const table = await player.until('an entry', () => world.tables.find(({ entryId }) => entryId));
    await player.sent('entryId="1"');
    world.pace.instant = true;

    for (let folds = 0; folds < FOLDS; folds++) {
      // Sets ignore the order of the seats. A name left over from the previous hand or one that is
      // still missing keeps the wait going.
      await player.until('the players of this hand, and no others', async () =>
        isDeepStrictEqual(
          new Set(Object.keys(await readSeats(player))),
          new Set(table.seats.map(seated => seated?.profile.nickname)),
        ),
      );
      await player.see('#buttonGameLeft');
      // In hand 0 the player holds 2h 2d, which are the faces 1x0 and 3x0. Each other seat has two
      // closed cards, so six seats would make 2 * 5 = 10.
      const dealt = {
        open: [`1x${folds % 13}`, `3x${folds % 13}`],
        closed: 2 * (table.seats.length - 1),
        pictures: 0,
      };
      // After a timeout, the same comparison runs once more through expect, which shows the
      // difference. If the cards have become right by then, the original error is thrown.
      await player
        .until('the cards of this hand, and no others', async () =>
          isDeepStrictEqual(await readCards(player), dealt),
        )
        .catch(async error => {
          expect(await readCards(player)).toEqual(dealt);
          throw error;
        });
      // This hand goes on to the flop: two own cards and three on the board make five open ones.
      // The fold must then wait for the bet and the next turn.
      if (folds === WITH_FLOP) {
        await playTurn(player, 'call');
        await player.until('the flop', async () => (await readCards(player)).open.length === 5);
        await player.received('<Bet ');
        await awaitTurn(player);
      }
      // The number is read before the fold, because afterwards the dealer may already be at the
      // next hand.
      const { number } = table.dealer;
      if (folds === 0) await player.picture('fast-fold');
      await player.tap('#buttonGameLeft');
      await player.until('the next hand', () => table.dealer.number > number);
      // Exactly one hand further and one message per fold: a skipped hand or a repeated <FastFold
      // would fail here.
      expect([table.dealer.number, player.wire.sent('<FastFold').length]).toEqual([number + 1, folds + 1]);
    }
  },
  {
    loggedIn: true,
    practice: { tables: [customTable({ fastFold: 4, scripts: HANDS })], times: { turn: FOR_EVER } },
  },
);
