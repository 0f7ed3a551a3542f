// Features that only some tables have. Each journey includes a reload.
import { expect } from 'vitest';
import {
  atTable,
  awaitTurn,
  comeTo,
  holdHands,
  playOn,
  reload,
  seeStacks,
  serverStacks,
  takeSeat,
} from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';

/**
 * Plays hands with run-it-twice, insurance, bomb pots and a jackpot, where scripted cards and
 * moves make the outcome predictable. The shared wrapper seats the player with $20, waits for a
 * new hand, runs the journey's own steps, and finally compares the visible stacks with the
 * server's. Two of the journeys share a helper that reloads the page while an offer is open,
 * because the offer has to survive that.
 */
const ACES = 'ah ad';
const KINGS = 'kh kd';

/**
 * Counts the cards within dealerCards only, so hole cards don't change the result.
 */
async function boardCards(player: Player): Promise<number> {
  const seen = await player.page.evaluate(() => globalThis.probe.look());
  return seen.filter(({ type, within }) => type === 'MobileCard' && within.includes('dealerCards')).length;
}

/**
 * The given settings are spread last and replace whole entries. The jackpot's house of { 1: 100_00
 * }, for example, takes the place of { 1: 20_00 }.
 */
function special(
  name: string,
  settings: Parameters<typeof atTable>[0],
  play: (player: Player) => Promise<unknown>,
): void {
  journey(
    name,
    async player => {
      await comeTo(player);
      await takeSeat(player, 20);
      await player.received('<NewHand');
      await play(player);
      await seeStacks(player, serverStacks(player));
    },
    atTable({ seats: 2, small: 10, big: 20, house: { 1: 20_00 }, ...settings }),
  );
}

/** Calls an all-in, and accepts an offer that is still visible after a reload. */
async function acceptAfterReload(player: Player, offer: string): Promise<void> {
  holdHands(player);
  await playOn(player, offer);
  await reload(player);
  await player.see(offer);
  await player.picture('the offer');
  await player.tap(offer);
  await player.received('<EndHand');
}

special(
  'the all-in is run twice',
  {
    boards: 2,
    scripts: [
      {
        button: 1,
        cards: { 0: KINGS, 1: ACES },
        board: '2c 7d 9s 3h 4c kc 8d 5s js 2d',
        moves: { 1: 'all-in, acceptMultiBoards 2' },
      },
    ],
  },
  async player => {
    await acceptAfterReload(player, 'Run it twice');
    await player.picture('two boards');
    expect(player.wire.received('<BoardsNumberChanged')).not.toEqual([]);
    // The kc gives the kings three of a kind on one board, and the aces win the other. So the pot
    // of 40 is split evenly, and the two stacks of 19 show that 2 has left the table.
    expect(Object.values(serverStacks(player))).toEqual([19, 19]);
  },
);

special(
  'the player is paid for insured aces that lose',
  {
    insurance: true,
    scripts: [{ button: 1, cards: { 0: ACES, 1: KINGS }, board: '2c 7d 9s 3h kc', moves: { 1: 'all-in' } }],
  },
  async player => {
    await acceptAfterReload(player, 'Cash out');
    // The kc on the river beats the aces, which costs the whole stack of 20. More than 25 can only
    // come from the insurance.
    expect(serverStacks(player)['player']).toBeGreaterThan(25);
  },
);

special(
  'a bomb pot begins on the flop',
  { bombPots: { period: 1, blinds: 3 }, scripts: [{ button: 1, moves: { 1: 'all-in' } }] },
  async player => {
    holdHands(player);
    for (const again of [false, true]) {
      if (again) await reload(player);
      await awaitTurn(player);
      // Both players pay three big blinds of $0.20, which makes 2 x $0.60.
      await player.see('#totalPotLabel $1.20');
      await player.until('the flop', async () => (await boardCards(player)) === 3);
    }
    await playOn(player);
  },
);

/**
 * Aces full of nines beat kings full of nines. The script is used for two hands, and seat 1 can
 * lose 20 in the first one because it starts with 100.
 */
const BAD_BEAT = { button: 1, cards: { 0: ACES, 1: KINGS }, board: 'kc as 9s 9h 4c', moves: { 1: 'all-in' } };

special(
  'a player wins the jackpot',
  { house: { 1: 100_00 }, jackpotFee: 10, forcedShowdown: true, scripts: [BAD_BEAT, BAD_BEAT] },
  async player => {
    // Searches the stage depth-first for the player's own seat, and reads the padding between its
    // large cards.
    const ownStep = () =>
      player.page.evaluate<number>(
        `(function find(node) { return node.mainSeat && node.cardsLarge ? node : node.children?.map(find).find(Boolean); })(__PIXI_APP__.stage).cardsLarge.paddingRight`,
      );
    await awaitTurn(player);
    const step = await ownStep();
    await playOn(player, /<JackpotPayout/);
    await player.see('You win $31.20 · Thunder Jackpot');
    await player.picture('the jackpot');
    await player.gone('#jackpotImage', 60_000);

    // The next hand begins after the jackpot's animation.
    await awaitTurn(player);
    holdHands(player);
    // The jackpot showed five cards, which were closer together than the two cards of a hand.
    expect(await ownStep()).toBe(step);
    // The first hand has already left a payout in the record, which would end the next wait too
    // early.
    player.wire.clear();
    await playOn(player, /<JackpotPayout/);
    await reload(player);
    expect(await player.sees('#jackpotImage')).toBe(false);
  },
);
