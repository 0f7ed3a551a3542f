// A long session at one table, from the lobby and back.
import { expect } from 'vitest';
import type { Script } from '../../practice/table/Script';
import {
  amountIn,
  atTable,
  BUTTONS,
  holdHands,
  leaveTable,
  playTurn,
  seeStacks,
  serverStacks,
  sitDown,
  tableOf,
} from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';

/**
 * Seat 0 has the aces and the board helps nobody, so the player wins this hand against the kings.
 */
const ACES = { button: 0, cards: { 0: 'ah ad', 1: 'kh kd' }, board: '2c 7d 9s 3h 4c' };
const PRE_CHECK = '#preAction1';

/** How the player plays the first hands. Afterwards, they only check and call. */
const LESSONS: { script: Script; play(player: Player): Promise<unknown> }[] = [
  {
    script: { button: 0 },
    play: async player => expect(await playTurn(player, 'fold')).toBe('<Fold/>'),
  },
  {
    script: { button: 0 },
    // With blinds of $0.10 and $0.20, a call makes the pot $0.50. A raise by that pot on top of
    // the call gives 0.2 + 0.5 = 0.7.
    play: async player => {
      await player.tap('POT');
      expect(await playTurn(player, 'raise')).toBe('<Raise amount="0.7"/>');
    },
  },
  {
    script: { button: 0 },
    play: async player => {
      // The exact amount depends on the drag, so it is read from the button. It must exceed the
      // pot raise of the previous lesson, and the message must carry the same number.
      await player.drag('#thumb', { dx: 190, dy: -290 });
      const shown = amountIn((await player.texts(BUTTONS.raise)).join(''));
      expect(shown).toBeGreaterThan(0.7);
      await player.picture('the dial');
      expect(await playTurn(player, 'raise')).toBe(`<Raise amount="${shown}"/>`);
    },
  },
  {
    script: { ...ACES, cards: { ...ACES.cards, 2: 'qh qd' } },
    play: async player => {
      await player.tap('MAX');
      await playTurn(player, 'raise');
      await player.received('<Winners');
      await player.see('#seatsBuilder Pair');
      await player.picture('all in');
    },
  },
  {
    script: { button: 1, moves: { 1: 'think' } },
    // With the button at seat 1, the player at seat 0 has the big blind and can check if nobody
    // raises. The choice is made while seat 1 still thinks; once that seat folds, the client must
    // send the check without another tap.
    play: async player => {
      await player.tap(PRE_CHECK);
      await player.picture('a pre-action');
      tableOf(player).dealer.decide(1, { name: 'Fold', amount: 0 });
      await player.sent('<Check');
    },
  },
];

journey(
  "a session of twenty hands: every stack is the same as the server's, and the wallet is correct at the end",
  async player => {
    const { dealer } = tableOf(player);
    const { cash } = [...player.practice.world.accounts.all][0]!;
    const wallet = cash['USD']!;
    // Hands are held back before the player sits down, so no hand can start before its script is
    // in the queue.
    let dealOn = holdHands(player);
    await sitDown(player, 'Test', 40);

    for (let hand = 0; hand < 20; hand++) {
      const lesson = LESSONS[hand];
      // Most hands end early, because this journey is about the money and not about the cards.
      dealer.scripts.push(
        lesson?.script ?? { button: hand % 3, moves: hand % 4 ? { 1: 'raise 0.6', 2: 'fold' } : {} },
      );
      // Without this, the <EndHand of the previous hand would end the loop below at once.
      player.wire.clear();
      dealOn();
      await player.received('<NewHand');
      // The next hand is held back as soon as this one has started, so the stacks stand still when
      // they are compared.
      dealOn = holdHands(player);
      await lesson?.play(player);
      const over = () => player.wire.received('<EndHand').length > 0;
      while (!over()) {
        await player.until('the turn or the end', async () => over() || (await player.sees(BUTTONS.call)));
        // The end may have come instead of the turn, so it is checked again before a button is
        // pressed.
        if (!over()) await playTurn(player, hand % 4 && !lesson ? 'fold' : 'call');
      }
      await player.gone('#totalPotLabel');
      await seeStacks(player, serverStacks(player));
    }

    await player.tap('#buttonOpen');
    await player.tap('#gameSettingSitOut');
    await player.sent('<SitOut');
    await player.tap('#buttonOpen');
    await player.see('#seatsBuilder STR_SEAT_OUT');
    await player.picture('sitting out');
    await player.tap('#buttonGameSit');
    await player.sent('<SitIn');
    await seeStacks(player, serverStacks(player));

    // Calculated in cents while the player still has a seat: the wallet, less the $40 brought to
    // the table, plus the current stack.
    const balance = (wallet - 40_00 + tableOf(player).seats[0]!.stack) / 100;
    await leaveTable(player);
    await player.see(balance.toLocaleString('en', { style: 'currency', currency: 'USD' }).replace('.00', ''));
  },
  atTable({ seats: 3, small: 10, big: 20, house: { 1: 20_00, 2: 30_00 } }, 120_000, true),
);
