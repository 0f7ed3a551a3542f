/*
 * Sets up the end of a hand in the order of a real one: board, open hands, winners, pots, and then
 * the chips that go to the winners.
 */
import type { GalleryEntry } from '../GalleryEntry';
import { cardsOf, SampleTable } from '../SampleTable';

/** A showdown with nine seats, in which two players win two pots. */
export default {
  group: 'screens',
  title: 'The table: a showdown',
  async show(scene) {
    const table = await SampleTable.show(scene, 9);
    const { seats } = table;
    for (const { value } of cardsOf('kh 9s 9d 4c 2h')) table.board.pushToBoard(value);
    // Seats 0, 2 and 8 stay enabled because they show cards below; the others are disabled.
    for (const seat of seats) seat.disabled = ![0, 2, 8].includes(seat.seatIndex);
    seats[5]!.state = 'out';
    seats[0]!.openCards(cardsOf('ac 9c'), 'three of a kind');
    seats[2]!.openCards(cardsOf('ks kd'), 'full house');
    seats[8]!.openCards(cardsOf('qs qh'), 'two pair');
    seats[0]!.setWinner(true);
    seats[2]!.setWinner(true);
    table.dealer.refresh(4);
    table.pots.single.main.pushToPot(189);
    // The second argument is the pot's index. It matches pot: 1 in the winners list, where seat 0
    // takes the same 240.
    table.pots.single.main.pushToPot(240, 1);
    const winners = [
      { seat: 2, amount: 189, card: cardsOf('ks kd kh 9s 9d') },
      { seat: 0, amount: 240, pot: 1, card: cardsOf('ac 9c kh 9s 9d') },
    ];
    table.chips.distribute('winsDistribute', { winners }, true);
  },
} satisfies GalleryEntry;
