/*
 * Plays the same scripted hand on a three-seat table without end, moving the dealer one seat on
 * each time. Every step awaits the one before it, either a thinking pause or an animation, so
 * cards, bets and pots appear in order.
 */
import { Delay } from '../../src/core/time/Delay';
import { DistributorActions as Actions } from '../../src/table/contracts/DistributorActions';
import type { GalleryEntry } from '../GalleryEntry';
import { cardsOf, SampleTable } from '../SampleTable';

const THINKING = 900;

async function playHand(table: SampleTable, dealer: number): Promise<void> {
  const { seats, cards, chips } = table;
  // Runs one player's turn: the delay starts, the pause passes, and then the amount moves from the
  // balance to the bet. Fold and check use the default amount of 0.
  const act = async (index: number, name: string, amount = 0) => {
    const seat = seats[index]!;
    seat.setDelay(15_000, 1, 1);
    await Delay.stop(THINKING);
    // A removed table never reports the end of an animation, so the hand must stop here.
    if (table.destroyed) await new Promise(() => {});
    seat.stopDelay();
    seat.subtractBalance(amount);
    seat.bet(amount);
    seat.lastAction = { name, amount };
    if (name === 'Fold') seat.foldCards();
    seat.disabled = name === 'Fold';
  };

  table.dealer.animation = true;
  table.dealer.newPosition(dealer);
  // Only seat 0 has an id that counts as false, so it gets the known cards and the others get xx
  // xx.
  const seat = seats.map((_, id) => ({ id, cards: cardsOf(id ? 'xx xx' : 'as qh') }));
  await table.play(cards, Actions.PLAYER_CARDS_DISTRIBUTE, { seats: { seat }, mySeat: 0 });
  await act(1, 'Raise', 6);
  seats[1]!.showBallonToolTip('gl all');
  await act(2, 'Fold');
  await act(0, 'Call', 6);
  // Seats 0 and 1 each move their 6 into pot 0, which makes the 12 that is won below.
  await table.play(chips, Actions.POTS_DISTRIBUTE, {
    pots: [0, 1].map(id => ({ seat: id, pot: 0, change: 6 })),
  });
  for (const street of ['qs jd 4c', '7h', '2s']) {
    await table.play(cards, Actions.DEALER_CARDS_DISTRIBUTE, { cards: cardsOf(street) });
    await act(1, 'Check');
  }
  seats[1]!.openCards(cardsOf('kd jc'), 'pair of jacks');
  seats[0]!.setCombination('pair of queens');
  seats[0]!.setWinner(true);
  await table.play(chips, Actions.WINS_DISTRIBUTE, {
    winners: [{ seat: 0, amount: 12, card: cardsOf('as qh qs jd 7h') }],
  });
  // Gives back the 6 that each player paid in, so balances do not run down over many hands.
  seats[0]!.addBalance(6);
  seats[1]!.addBalance(6);
  for (const each of seats) each.clear();
  table.board.clear();
  // Not awaited, so this hand's promise can finish instead of waiting on an endless chain. With
  // three seats, dealer 2 is followed by (2 + 1) % 3 = 0.
  void playHand(table, (dealer + 1) % seats.length);
}

/** Hands with animations, one after another. */
export default {
  group: 'screens',
  title: 'The table: a hand is played',
  async show(scene) {
    const table = await SampleTable.show(scene, 3);
    for (const seat of table.seats) seat.animation = true;
    // Started without await, because the hands never end and show has to return.
    void playHand(table, 0);
  },
} satisfies GalleryEntry;
