import type { Account } from '../accounts/Account';
import { PEOPLE } from '../house/people';
import { Random } from '../Random';
import type { Hand } from '../rules/Hand';
import { payHouse, type Site } from '../Site';
import { xml } from '../xml';
import type { BaseTable } from './BaseTable';
import { playerAction } from './changes';
import { Seated } from './Seated';
import { Table } from './Table';
import type { TableSettings } from './TableSettings';

/**
 * Folds and leaves the hand. Does nothing if the player is all-in, has won, or has no cards yet. `settle`
 * distributes the pots.
 */
export function foldFast(table: BaseTable, account: Account, settle: (hand: Hand) => void): void {
  const seat = table.seatOf(account);
  const { hand } = table.dealer;
  const player = hand?.player(seat);
  if (!hand || !player || !(player.folded || (hand.betting && player.stack > 0 && hand.alive.length > 1)))
    return;
  if (!player.folded) table.tell(me => playerAction(seat, me, xml('Fold')));
  player.folded = true;
  settle(hand);
  table.dealer.abandon();
}

/**
 * One entry's table in a fast-fold pool. Each hand has other house players, and a player who folds is
 * immediately in the next hand. There is also a table without an entry, for viewers.
 */
export class FastTable extends Table {
  constructor(
    site: Site,
    settings: TableSettings,
    override readonly entryId?: string,
  ) {
    // The entry's id is part of the seed, so that each entry gets different cards.
    super({ ...site, seed: `${site.seed}/${entryId ?? ''}` }, settings);
  }

  /** Viewers always see a full number of players in the pool. */
  override get playerCount(): number {
    return this.entryId ? super.playerCount : PEOPLE.length;
  }

  foldFast(account: Account): void {
    // The other players finish the hand without being shown, so the house takes the pots.
    foldFast(this, account, hand => payHouse(this.site, this.settings.wallet, hand.potSize));
  }

  override prepare(): boolean {
    const { seats, settings, site, dealer } = this;
    seats.forEach((seated, seat) => {
      if (!seated?.character) return;
      payHouse(site, settings.wallet, seated.stack);
      seats[seat] = undefined;
    });
    const watched = super.prepare();
    const guest = seats.find(seated => seated?.account);
    if (!watched || (guest && (guest.out || guest.stack === 0))) return false;
    const random = new Random(`${site.seed}/${settings.id}/${dealer.number}/company`);
    for (const [seat, person] of random.some(PEOPLE, seats.length).entries()) {
      const seated = (seats[seat] ??= new Seated(person, 0, undefined, person));
      seated.owes = { big: false, small: false };
      if (seated.account) continue;
      seated.stack = settings.big * random.between(50, 150);
      payHouse(site, settings.wallet, -seated.stack);
    }
    for (const viewer of this.viewers) this.watch(viewer);
    return true;
  }
}
