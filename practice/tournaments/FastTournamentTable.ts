import type { Account } from '../accounts/Account';
import type { Viewer } from '../table/BaseTable';
import { foldFast } from '../table/FastTable';
import type { Change } from '../table/TableState';
import type { Entry } from './Entry';
import { TournamentTable } from './TournamentTable';

/** A table of a fast-fold tournament: who folds is in the next hand at once, and each hand brings other players. */
export class FastTournamentTable extends TournamentTable {
  override readonly requests = {
    FastFold: ({ account }: Viewer) =>
      foldFast(this, account, hand => {
        // The others play it out among themselves. Who has put in most can win it all.
        const [winner, ...losers] = hand.players
          .filter(({ folded }) => !folded)
          .toSorted((a, b) => b.spent - a.spent);
        winner!.aside += hand.potSize;
        for (const { seat } of losers) this.seats[seat]!.beatenBy = [this.seats[winner!.seat]!];
      }),
  };

  /** Who is out sees no more hands: clients would close the result with each new one. */
  private readonly gone = new Set<Account>();

  constructor(...order: ConstructorParameters<typeof TournamentTable>) {
    super(...order);
    this.settings.fastFold = 1;
  }

  override remove(entry: Entry): void {
    super.remove(entry);
    if (entry.account) this.gone.add(entry.account);
  }

  override watch(viewer: Viewer): void {
    this.gone.delete(viewer.account);
    super.watch(viewer);
  }

  override tell(change: Change): void {
    super.tell((me, viewer) => {
      if (this.gone.has(viewer)) return '';
      return typeof change === 'string' ? change : change(me, viewer);
    });
  }

  /** Clients clear a fast-fold table after each hand. */
  override prepare(): boolean {
    const deals = super.prepare();
    if (deals) for (const viewer of this.viewers) if (!this.gone.has(viewer.account)) this.watch(viewer);
    return deals;
  }
}
