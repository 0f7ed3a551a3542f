import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import type { Card, TableAction, Turn } from './records';

/** The amounts, with their values while no turn is open. */
class Amounts extends EventCaller {
  bet = 0;
  doubleBet = 0;
  raise = 0;
  doubleRaise = 0;
  call = 0;
  bringin = 0;
  post = 0;
  dead = 0;
  ante = 0;
  straddle = 0;
  skipStraddle = 0;
  skipDead = 0;
  open = 0;
  blind = 0;
  chaal = 0;
  sideShow = 0;
  seat = 0;
  show = 0;
  buyInsurance = 0;
  seka = 0;
  myBet = 0;
  balance = 0;
  cap = 0;
}

const NOTHING = Object.fromEntries(Object.entries(new Amounts()));

export type BetField = Exclude<keyof Amounts, keyof EventCaller>;

/** The source of an amount. "least" is the minimum, or the amount if there is no minimum. */
type Source = 'least' | 'amount' | 'dead' | 'ante' | 'seat';
type Filling = Partial<Record<BetField, Source>>;

const BIG_BLIND: Filling = { post: 'amount', dead: 'dead', ante: 'ante' };
const SMALL_BLIND: Filling = { post: 'amount', ante: 'ante' };
const STRADDLE: Filling = { straddle: 'amount', dead: 'dead' };
const NO_STRADDLE: Filling = { skipStraddle: 'amount', skipDead: 'dead' };

/** The amounts that each offered action sets. */
const FILLINGS: Readonly<Record<string, Filling>> = {
  Bet: { bet: 'least' },
  DoubleBet: { doubleBet: 'amount' },
  Raise: { raise: 'least' },
  DoubleRaise: { doubleRaise: 'amount' },
  Call: { call: 'amount' },
  PostBigBlind: BIG_BLIND,
  PostOverBlind: BIG_BLIND,
  PostStraddle: STRADDLE,
  PostRestraddle: STRADDLE,
  SkipStraddle: NO_STRADDLE,
  SkipRestraddle: NO_STRADDLE,
  PostBlind: SMALL_BLIND,
  PostSmallBlind: SMALL_BLIND,
  PostAnte: SMALL_BLIND,
  PostBombPotAnte: SMALL_BLIND,
  BringIn: { bringin: 'least' },
  Open: { open: 'least' },
  Blind: { blind: 'least' },
  Chaal: { chaal: 'least' },
  SideShow: { sideShow: 'least', seat: 'seat' },
  SideShowAccept: { seat: 'seat' },
  SideShowReject: { seat: 'seat' },
  Show: { show: 'least' },
  BuyInsurance: { buyInsurance: 'amount' },
  AcceptSeka: { seka: 'amount' },
};

/** The maximum delay of the server when it starts the time bank. */
const BANK_DELAY_MS = 500;

/**
 * True if both records belong to the same turn. The time bank gives a turn a new start time, at the latest when the
 * turn's own time is over.
 */
const isSameTurn = (held: Turn, turn: Turn): boolean =>
  turn.startTime === held.startTime ||
  (!!turn.useTimeBank && !held.useTimeBank && turn.startTime < held.startTime + held.time + BANK_DELAY_MS);

/** The amounts of the player's turn. Buttons, slider and requests share them. */
export class PokerBets extends Amounts {
  private _selectedCards: readonly Card[] | undefined;
  private _turn: Turn | undefined;

  get selectedCards(): readonly Card[] | undefined {
    return this._selectedCards;
  }

  set selectedCards(cards: readonly Card[] | undefined) {
    this._selectedCards = cards;
    this.callEvent(SimpleCall.CHANGE);
  }

  /**
   * Reads the offered actions. If the same turn is offered again, for example after a lost connection, the chosen
   * amount is kept.
   */
  parse(actions: readonly TableAction[] | null | undefined, turn?: Turn): void {
    if (!actions) return;
    const chosen = this._turn && turn && isSameTurn(this._turn, turn) ? { ...this } : undefined;
    this.clear();
    this._turn = turn;
    for (const action of actions) {
      for (const [name, source] of Object.entries(FILLINGS[action.name] ?? {})) {
        const field = name as BetField;
        const value = (source === 'least' ? action.min || action.amount : action[source]) || 0;
        if (value || (source !== 'dead' && source !== 'ante')) this[field] = value;
        if (chosen && source === 'least' && action.max)
          this[field] = Math.max(Math.min(chosen[field], action.max), value);
      }
    }
    this.callEvent(SimpleCall.CHANGE);
  }

  clear(): void {
    Object.assign(this, NOTHING);
    this._turn = undefined;
  }
}

Interfaces.mark(PokerBets, 'IComplexData');
