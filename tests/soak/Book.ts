import { vi } from 'vitest';
import type { Tournament } from '../../practice/tournaments/Tournament';
import { BigMath } from '../../src/core/math/BigMath';
import type { RankedRecord } from '../../src/net/parsers/table/GameStateDataParser.tournament';
import { NetworkServices } from '../../src/services/NetworkServices';
import { PokerNetworks } from '../../src/sessions/hub/PokerNetworks';
import { LobbyOpenings } from '../../src/sessions/lobby/games/LobbyOpenings';
import type { Phone } from './Phone';

/** The currency of the tournaments. The cash tables use another one. */
const WALLET = 'USD';
/** Time in which the result of a tournament may still arrive. */
const NEWS_MS = 1000;

/** Records what the tournaments cost, and what the client reports as winnings. */
export class Book {
  private readonly start: number;
  /** By tournament and place, because the client reports each entry of a player separately. */
  private readonly told = new Map<string, Map<number, number>>();

  constructor(private readonly phone: Phone) {
    this.start = this.cash;
    const note = (ranked: RankedRecord) => this.note(ranked);
    const { tellResult } = LobbyOpenings.prototype;
    // No table shows its results here. The lobby reports them when the table closes.
    vi.spyOn(LobbyOpenings.prototype, 'tellResult').mockImplementation(function (
      this: LobbyOpenings,
      ranked,
    ) {
      note(ranked);
      tellResult.call(this, ranked);
    });
    const { stopAllNetworks } = PokerNetworks.prototype;
    vi.spyOn(PokerNetworks.prototype, 'stopAllNetworks').mockImplementation(function (this: PokerNetworks) {
      for (const { unseenResult } of this.tables) if (unseenResult) note(unseenResult);
      stopAllNetworks.call(this);
    });
  }

  /** Checks the account, and that the player knows all winnings of a tournament after its end. */
  check(): void {
    let cash = this.start;
    for (const tournament of this.phone.practice.world.tournaments) {
      const entries = tournament.field.of(this.phone.account);
      const won = entries.reduce(
        (sum, { prize, bountiesWon, jackpotWon }) => sum + (prize?.cash ?? 0) + bountiesWon + jackpotWon,
        0,
      );
      cash += won - entries.reduce((sum, { spent }) => sum + spent, 0);
      if (tournament.end && Date.now() - tournament.end > NEWS_MS && entries.length)
        this.checkTold(tournament, won);
    }
    if (cash !== this.cash) this.phone.fault(`${this.cash - cash} cents too much are in the account`);
  }

  private checkTold({ settings: { id, name }, tables }: Tournament, won: number): void {
    const open = NetworkServices.networks.tables.find(table => table.tournamentId === id);
    if (open?.unseenResult) this.note(open.unseenResult);
    else if (open && tables.some(({ busy }) => busy)) return;
    const places = this.told.get(id);
    const told = [...(places?.values() ?? [])].reduce((sum, prize) => sum + prize, 0);
    if (!places) this.phone.fault(`Nothing was told of the end of ${name} (${id})`);
    else if (told !== won) this.phone.fault(`${name} (${id}) has paid ${won} cents, and ${told} were told`);
  }

  private note({ tournamentId, placeFrom, cashPayout, knockoutBounty, bountyJackpot }: RankedRecord): void {
    const id = String(tournamentId);
    const places = this.told.get(id) ?? new Map<number, number>();
    this.told.set(id, places);
    places.set(placeFrom, Math.round(BigMath.sum(cashPayout, knockoutBounty, bountyJackpot) * 100));
  }

  private get cash(): number {
    return this.phone.account.cash[WALLET]!;
  }
}
