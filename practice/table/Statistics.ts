import { type Cents, toAmount } from '../money';
import type { Deed, Player } from '../rules/events';
import type { Hand } from '../rules/Hand';
import { xml } from '../xml';
import type { TableSettings } from './TableSettings';

/** The number of hands after which a player's style is shown. */
const KNOWN = 5;

const percent = (part: number, whole: number) => (whole ? Math.round((part * 1000) / whole) / 10 : 0);

/** Statistics of a player at a table: their own summary, and the figures that others may see. */
export class Statistics {
  boughtIn: Cents = 0;
  /** Fixed figures for tests, by their names in the protocol. They replace the counted ones. */
  readonly fixed: Record<string, number> = {};

  private readonly started = Date.now();
  private readonly hands = { total: 0, won: 0, raked: 0 };
  private readonly showdowns = { total: 0, won: 0 };
  private readonly allIns = { total: 0, won: 0 };
  private bets: Cents = 0;
  private wins: Cents = 0;
  /** Hands in which the player paid voluntarily, raised or re-raised in the first betting round. */
  private readonly first = { paid: 0, raised: 0, reraised: 0 };
  private readonly thisHand = new Set<keyof Statistics['first']>();
  private readonly moves = { total: 0, raising: 0 };

  /**
   * Counts an action. `raises` is the number of raises in the first round, including this one. It is
   * `undefined` in later rounds.
   */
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

  /** Counts one game of an open-face round as a hand. `cash` is the amount won or lost. */
  noteGame(cash: Cents, raked: boolean): void {
    this.wins += Math.max(0, cash);
    this.bets += Math.max(0, -cash);
    this.hands.total++;
    if (cash > 0) this.hands.won++;
    if (raked) this.hands.raked++;
  }

  /** Returns the summary that only the player receives. */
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

  /**
   * Returns the figures that everybody receives. With a seat, it is a change. Open-face has no betting
   * figures.
   */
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
      // Tournament chips are not bought and have no cash value.
      ...(this.boughtIn > 0 && money),
      HANDS: total,
      ...this.fixed,
    };
    const { VPIP = 0, AFQ = 0, WON = 0, BUYIN = 0, HANDS } = figures;
    // These values are indexes into the lists in the panel's configuration.
    const style = HANDS >= KNOWN &&
      !rules.openFace && {
        gameStyle: VPIP < 15 ? 0 : (VPIP < 40 ? 1 : 3) + Number(AFQ > 25),
        aggression: Number(AFQ > 15) + Number(AFQ > 35),
        luck: Math.abs(WON) < BUYIN / 4 ? 1 : 1 - Math.sign(WON),
      };
    return xml(
      seat === undefined ? 'Hud' : 'HudChange',
      { seat, sessionStartTime: this.started, ...style },
      // Players without a hand have no figures yet. Do not send zeros.
      Object.entries(HANDS ? figures : { HANDS }).map(([type, value]) => xml('HudStats', { type, value })),
    );
  }
}
