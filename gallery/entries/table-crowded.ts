import type { GalleryEntry } from '../GalleryEntry';
import { SampleTable } from '../SampleTable';

/**
 * A table with the least space: every seat has four cards, a bet and all icons. "?seats=7" changes the number
 * of seats.
 */
export default {
  group: 'screens',
  title: 'The table: ten seats',
  async show(scene) {
    const seats = Number(new URLSearchParams(location.search).get('seats') ?? 10);
    const table = await SampleTable.show(scene, seats, { gameType: 'OMAHA' });
    table.lay('ah kd qc th', 'ks 9h 8h 2c 2d');
    for (const seat of table.seats) {
      seat.chips.push(seat.seatIndex % 3 ? 18 : 1250.5);
      seat.knockoutValue = seat.seatIndex % 2 ? 5 : 0;
      seat.noteIcon = seat.seatIndex % 4 === 2 ? '3' : '';
    }
    table.seats[1]!.setTimeBank(600_000, 1, 200_000);
    table.pots.single.main.pushToPot(812);
    table.dealer.refresh(1);
    table.say('totalPotLabel', 'Pot: $5,922');
  },
} satisfies GalleryEntry;
