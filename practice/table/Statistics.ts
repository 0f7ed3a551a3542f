import { type Cents, toAmount } from '../money';
import type { Deed, Player } from '../rules/events';
import type { Hand } from '../rules/Hand';
import { xml } from '../xml';
import type { TableSettings } from './TableSettings';

/** From so many hands on a player has a style. */
const KNOWN = 5;

const percent = (part: number, whole: number) => (whole ? Math.round((part * 1000) / whole) / 10 : 0);

/** What a player has done in a stay at a table: the own summary, and what others may see of it. */
export class Statistics {
  boughtIn: Cents = 0;
  /** Figures that are told in place of the counted ones, by their names on the wire. */
  readonly fixed: Record<string, number> = {};

  private readonly started = Date.now();
  private readonly hands = { total: 0, won: 0, raked: 0 };
  private readonly showdowns = { total: 0, won: 0 };
  private readonly allIns = { total: 0, won: 0 };
  private bets: Cents = 0;
  private wins: Cents = 0;
  /** Hands in which the player paid freely, raised, and raised again, in the first round. */
  private readonly first = { paid: 0, raised: 0, reraised: 0 };
  private readonly thisHand = new Set<keyof Statistics['first']>();
  private readonly moves = { total: 0, raising: 0 };

  /** `raises` counts those of the first round so far, this one included; later it is absent. */
  noteDeed({ name, amount }: Deed, raises: number | undefined): void {
    const raising = name === 'Bet' || name === 'Raise';
    if (raising || name === 'Call' || name === 'Fold') this.moves.total++;
    if (raising) this.moves.raising++;
    if (raises === undefined) return;
    if (amount > 0) this.thisHand.add('paid');
    if (raising) this.thisHand.add('raised');
    if (raising && raises > 1) this.thisHand.add('reraised');
  }

  noteHand(hand: Hand, { spent, folded }: Player, won: Cents, allIn: boolean): void {
    this.bets += spent;
    this.wins += won;
    for (const count of [this.hands, hand.showdown && !folded && this.showdowns, allIn && this.allIns]) {
      if (count) count.total++;
      if (count && won > 0) count.won++;
    }
    if (spent > 0 && hand.rake > 0) this.hands.raked++;
    for (const what of this.thisHand) this.first[what]++;
    this.thisHand.clear();
  }

  /** One game of an open-face round, which is a hand to its players, by what it has brought or cost them. */
  noteGame(cash: Cents, raked: boolean): void {
    this.wins += Math.max(0, cash);
    this.bets += Math.max(0, -cash);
    this.hands.total++;
    if (cash > 0) this.hands.won++;
    if (raked) this.hands.raked++;
  }

  /** For the player alone. */
  sessionXml(): string {
    const [bets, wins, buyIn] = [this.bets, this.wins, this.boughtIn].map(toAmount);
    return xml(
      'SessionStatistics',
      { bets, wins, buyIn, sessionStartTime: this.started },
      xml('Hands', this.hands),
      xml('Showdown', this.showdowns),
      xml('Allin', this.allIns),
    );
  }

  /** For everybody; with a seat as a change. Where nobody bets, there is no style of betting. */
  hudXml({ anonymous, rules }: TableSettings, seat?: number): string {
    if (anonymous) return '';
    const { total, raked } = this.hands;
    const betting = {
      VPIP: percent(this.first.paid, total),
      PFR: percent(this.first.raised, total),
      _3BET_PF: percent(this.first.reraised, total),
      AFQ: percent(this.moves.raising, this.moves.total),
    };
    const money = {
      WON: (this.wins - this.bets) / 100,
      BUYIN: this.boughtIn / 100,
      RAKED_HANDS: raked,
    };
    const figures = {
      ...(!rules.openFace && betting),
      // Nobody buys the chips of a tournament: they are no money.
      ...(this.boughtIn > 0 && money),
      HANDS: total,
      ...this.fixed,
    };
    const { VPIP = 0, AFQ = 0, WON = 0, BUYIN = 0, HANDS } = figures;
    // Places in the lists of the panel's configuration.
    const style = HANDS >= KNOWN &&
      !rules.openFace && {
        gameStyle: VPIP < 15 ? 0 : (VPIP < 40 ? 1 : 3) + Number(AFQ > 25),
        aggression: Number(AFQ > 15) + Number(AFQ > 35),
        luck: Math.abs(WON) < BUYIN / 4 ? 1 : 1 - Math.sign(WON),
      };
    return xml(
      seat === undefined ? 'Hud' : 'HudChange',
      { seat, sessionStartTime: this.started, ...style },
      // Who has played no hand has no figures yet, rather than noughts.
      Object.entries(HANDS ? figures : { HANDS }).map(([type, value]) => xml('HudStats', { type, value })),
    );
  }
}
