import type { Account } from '../accounts/Account';
import type { Viewer } from '../table/BaseTable';
import { foldFast } from '../table/FastTable';
import type { Change } from '../table/TableState';
import type { Entry } from './Entry';
import { TournamentTable } from './TournamentTable';

/**
 * A table in a fast-fold tournament. A player who folds is immediately in the next hand, and each hand has
 * other opponents.
 */
export class FastTournamentTable extends TournamentTable {
  override readonly requests = {
    FastFold: ({ account }: Viewer) =>
      foldFast(this, account, hand => {
        // The other players finish the hand without being shown. The one who has paid most wins.
        const [winner, ...losers] = hand.players
          .filter(({ folded }) => !folded)
          .toSorted((a, b) => b.spent - a.spent);
        winner!.aside += hand.potSize;
        for (const { seat } of losers) this.seats[seat]!.beatenBy = [this.seats[winner!.seat]!];
      }),
  };

  /**
   * Eliminated players. They receive no new hands, because each one would close the result in their client.
   */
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

  /** Sends the full state before each hand, because clients clear a fast-fold table after it. */
  override prepare(): boolean {
    const deals = super.prepare();
    if (deals) for (const viewer of this.viewers) if (!this.gone.has(viewer.account)) this.watch(viewer);
    return deals;
  }
}
