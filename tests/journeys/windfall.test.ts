/*
 * Plays a three-player windfall, a tournament whose prize is drawn by a reel at the start.
 * awaitDraw registers, waits for the announcement, fixes the draw and begins. The journeys then
 * script a hand, go to the next level and let the player act. One follows the reel to the shared
 * prize and the saved picture, the other reloads in the middle of it.
 */
import type { Download } from 'playwright-core';
import sharp from 'sharp';
import { expect } from 'vitest';
import { DRAWS } from '../../practice/tournaments/kinds';
import { playTurn, reload } from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { inTournament, register } from './inTournament';

const WINDFALL = { seats: 3, buyIn: 4_65, fee: 35, draws: DRAWS };
/** The prize is 25 times the buy-in. */
const DRAWN = DRAWS[1]!;

/** Waits at the table of a windfall until it starts. */
async function awaitDraw(player: Player) {
  const game = await register(player);
  await player.see('#windfallScreen');
  await player.sent('type="WINDFALL_TOURNAMENT"');
  await player.received('<WindfallTournament');
  await player.gone('#homeCash');
  // The draw is fixed before the game begins, so that the reel has a known result.
  game.field.drawn = DRAWN;
  game.begin();
  return game;
}

journey(
  'the reel of a windfall stops at the drawn prize, which the players share',
  async player => {
    const game = await awaitDraw(player);
    await player.see('#Values');
    // Reads the window of the reel in its last frame.
    const last = player.page.evaluate(
      () =>
        new Promise<string | undefined>(done => {
          let shown: string | undefined;
          const look = () => {
            const seen = globalThis.probe.look();
            const at = seen.findIndex(({ name }) => name === 'Values');
            // The reel is gone after it was seen, so the last text is the result. Before it first
            // appears, the loop just goes on.
            if (at < 0 && shown) return done(shown);
            // Takes the first text at or after the reel in the list, and keeps the previous one if
            // this frame has none.
            shown = (at >= 0 && seen.slice(at).find(({ text }) => text)?.text) || shown;
            requestAnimationFrame(look);
          };
          look();
        }),
    );
    await player.picture('reel');
    // The buy-in of $4.65 and the fee of $0.35 make $5, and 25 times that is $125.
    expect(await last).toMatch(/^\$125\s+\$/);
    await player.gone('#windfallScreen');

    const cards = { 0: 'ah ad', 1: 'kh kd', 2: 'qh qd' };
    // The player in seat 0 holds aces, and the board helps nobody. So kings and queens both lose
    // their whole stacks in this one hand.
    game.scripts.push({ button: 1, cards, board: '2c 7d 9s 3h 4c', moves: { 1: 'all-in', 2: 'all-in' } });
    game.nextLevel();
    await playTurn(player, 'call');
    // The winner's $100 and twice $12.50 for the shared places 2 and 3 add up to the $125.
    await player.see('#totalWinValue $100', 60_000);
    // Both players were out in the same hand with equal stacks.
    await player.see('#windfallPlayers 2-3');
    await player.see('#windfallPlayers $12.50');
    await player.picture('windfall-result');

    // This browser can't share files, so the client saves the picture of the dialog.
    const files: Download[] = [];
    // The listener has to be there before the tap, or the download could be missed.
    player.page.on('download', file => void files.push(file));
    await player.tap('#buttonShare');
    const file = await player.until('the picture', () => files[0]);
    // Reading the size also proves that the file is a picture that can be decoded.
    const { width, height } = await sharp(await file.path()).metadata();
    expect(file.suggestedFilename()).toMatch(/ \d{4}-\d\d-\d\d \d\d-\d\d\.png$/);
    expect(Math.min(width, height)).toBeGreaterThan(300);
  },
  inTournament(WINDFALL, true),
);

journey(
  'after a reload during the reel, the table can be played',
  async player => {
    const game = await awaitDraw(player);
    await player.see('#Values');
    await reload(player);
    await player.see('#tournamentStatus');
    // The reel may still run after the reload, so this wait gets more time.
    await player.gone('#windfallScreen', 30_000);
    game.scripts.push({ button: 0, moves: {} });
    game.nextLevel();
    expect(await playTurn(player, 'call')).toContain('<Call');
  },
  inTournament(WINDFALL, true),
);
