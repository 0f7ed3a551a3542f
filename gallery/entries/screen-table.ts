/*
 * Sets up a still position on a six-seat table: cards, two seats out of the hand, bets, a note, a
 * pot and labels.
 */
import type { GalleryEntry } from '../GalleryEntry';
import { SampleTable } from '../SampleTable';

/** Six players on the turn card. */
export default {
  group: 'screens',
  title: 'The table',
  async show(scene) {
    const table = await SampleTable.show(scene, 6);
    table.lay('as qh', 'qs jd 4c 7h');
    for (const seat of [table.seats[1]!, table.seats[3]!]) {
      seat.cards.clear();
      seat.disabled = true;
    }
    // Seats 4 and 5 push 12 each, which with the 26 in the main pot makes the 50 written in the
    // label.
    for (const seat of table.seats.slice(4)) seat.chips.push(12);
    table.seats[2]!.noteIcon = '5';
    table.seats[2]!.setDelay(0, 0, 0);
    table.pots.single.main.pushToPot(26);
    table.dealer.refresh(0);
    table.say('totalPotLabel', 'Pot: $50');
    table.say('handStrengthLabel', 'Pair of queens');
  },
} satisfies GalleryEntry;
