import { decide } from '../house/decide';
import { toAmount } from '../money';
import { Random } from '../Random';
import { Refusal } from '../Refusal';
import { shuffledDeck } from '../rules/cards';
import { type Decision, type HandEvent, PokerHand, type Win } from '../rules/PokerHand';
import { lineUp, type Lineup, missedBlinds, type Positions } from '../rules/positions';
import { xml } from '../xml';
import { deed, flags, handChange, playerAction, sessionStatistics } from './messages';
import type { Table } from './Table';

export interface Turn {
  seat: number;
  /** How long the player may think, in milliseconds. */
  time: number;
  started: number;
  onBank: boolean;
}

/** How long the people at the table look at something before the game goes on, in milliseconds. */
const PAUSES: Partial<Record<HandEvent['kind'], number>> = {
  post: 150,
  cards: 1500,
  uncalled: 300,
  pots: 500,
  board: 900,
  show: 700,
  muck: 200,
  rake: 300,
  win: 4200,
};
const BETWEEN_HANDS = 900;

/** Runs the hands of a table, one after another, as long as somebody watches. */
export class Dealer {
  hand: PokerHand | undefined;
  turn: Turn | undefined;
  wins: Win[] | undefined;
  positions: Positions | undefined;
  /** Of the hand that is played, or of the last one. */
  number = 0;
  lastNumber = 0;
  /** What each seat did last in this hand. */
  readonly lastActions = new Map<number, string>();

  private run: Generator<HandEvent, void, Decision | undefined> | undefined;
  private random = new Random('');
  private asleep = true;
  private endTurn: (() => void) | undefined;

  constructor(private readonly table: Table) {}

  get historyId(): string {
    return `${this.table.settings.id}-${this.number}`;
  }

  /** Begins to deal, unless that is under way. */
  wake(): void {
    if (!this.asleep) return;
    this.asleep = false;
    this.table.world.pace.pause(BETWEEN_HANDS, () => this.begin());
  }

  /** Takes the decision of a player whose turn it is. One that comes too late is passed over. */
  decide(seat: number, { name, amount }: Decision): void {
    if (this.turn?.seat !== seat) return;
    const choice = this.hand!.choices(seat).find(each => each.name === name);
    const [min, max] =
      choice && 'min' in choice
        ? [choice.min, choice.max]
        : choice && 'amount' in choice
          ? [choice.amount, choice.amount]
          : [0, 0];
    if (!choice || amount < min || amount > max) {
      this.table.tellOne(seat, handChange(this.table, { kind: 'turn', seat }, seat));
      throw new Refusal('003', `"${name}" with ${toAmount(amount)} is not possible now.`);
    }
    this.answer({ name, amount });
  }

  /** The player's time is over: sits the player out, and checks or folds. */
  timeOut(seat: number): void {
    if (this.turn?.seat !== seat) return;
    this.table.setOut(seat);
    this.table.seats[seat]!.timedOut = true;
    // Comes last, or clients would take it for the player's own wish to sit out.
    this.table.tell(me => playerAction(seat, me, xml('TimedOut', { sitOut: true })));
    this.answer(undefined);
  }

  /** The player is gone: checks or folds. */
  pass(seat: number): void {
    if (this.turn?.seat === seat) this.answer(undefined);
  }

  useBank(seat: number): void {
    const seated = this.table.seats[seat];
    if (this.turn?.seat !== seat || this.turn.onBank || !seated?.bank) return;
    this.startTurn(seat, seated.bank, true);
    const { time, started } = this.turn;
    this.table.tell(me => playerAction(seat, me, xml('UseTimeBank', { time, startTime: started })));
  }

  private begin(): void {
    const { table } = this;
    if (table.backlog > 1_000_000) return void table.world.pace.after(20, () => this.begin());
    table.tidy();
    const lineup = table.viewers.size > 0 ? this.lineUp() : undefined;
    if (!lineup) {
      this.asleep = true;
      return;
    }
    this.number++;
    this.random = new Random(`${table.world.seed}/${table.settings.id}/${this.number}`);
    const { rules, big, small, rake } = table.settings;
    this.hand = new PokerHand({
      rules,
      entries: lineup.dealt.map(({ seat, blind, dead }) => ({
        seat,
        stack: table.seats[seat]!.stack,
        ...(blind && {
          post:
            blind === 'big'
              ? { name: 'PostBigBlind', amount: big, dead: dead ? small : 0 }
              : { name: 'PostSmallBlind', amount: small },
        }),
      })),
      button: lineup.button,
      bigBlindSeat: lineup.big,
      bigBlind: big,
      deck: shuffledDeck(this.random),
      rake,
    });
    this.run = this.hand.play();
    table.tell(
      xml('NewHand', { number: this.number, dealer: lineup.button, startTime: Date.now() }) +
        xml('HistoryIdChange', { historyId: this.historyId }) +
        xml(
          'ActiveSeats',
          {},
          lineup.dealt.map(({ seat }) => xml('Seat', { id: seat })),
        ) +
        xml('Dealer', { number: lineup.button }),
    );
    this.step();
  }

  /** Who plays and pays; who wants to sit out on the big blind does so when it comes. */
  private lineUp(): Lineup | undefined {
    const { seats } = this.table;
    for (;;) {
      const ready = seats.flatMap((seated, seat) =>
        seated && !seated.out && seated.stack > 0 ? [{ seat, owes: seated.owes, waits: seated.waits }] : [],
      );
      const next = lineUp(this.positions, ready);
      const goes = next && seats[next.big]!.outOnBigBlind;
      if (goes) this.table.setOut(next.big);
      else {
        if (next) this.noteBlinds(next);
        return next;
      }
    }
  }

  private noteBlinds(next: Lineup): void {
    this.table.seats.forEach((seated, seat) => {
      if (!seated) return;
      if (next.dealt.some(each => each.seat === seat)) {
        seated.owes = { big: false, small: false };
        seated.missed = 0;
        if (seated.waits) {
          seated.waits = false;
          this.table.tellOne(seat, xml('GameFlagsChange', { flags: flags(seated) }));
        }
      } else {
        const { big, small } = missedBlinds(seat, this.positions, next);
        // A newcomer who waits owes the big blind only.
        seated.owes = { big: seated.owes.big || big, small: seated.owes.small || (small && seated.out) };
        seated.missed++;
      }
    });
    this.positions = { button: next.button, small: next.small, big: next.big };
  }

  /** Lets the hand go on to its next event. */
  private step(decision?: Decision): void {
    const { value: event, done } = this.run!.next(decision);
    if (done) return this.finish();
    if (event.kind === 'turn') return this.ask(event.seat);
    if (event.kind === 'win') this.wins = event.wins;
    if (event.kind === 'post' || event.kind === 'act') this.lastActions.set(event.seat, deed(event));
    if (event.kind === 'show' || event.kind === 'muck') this.lastActions.delete(event.seat);
    this.table.tell(me => handChange(this.table, event, me));
    this.table.world.pace.pause(PAUSES[event.kind] ?? 0, () => this.step());
  }

  private ask(seat: number): void {
    const { table } = this;
    const seated = table.seats[seat]!;
    if (seated.out) return this.step();
    this.startTurn(seat, table.world.times.turn, false);
    table.tell(me => handChange(table, { kind: 'turn', seat }, me));
    if (!seated.character) return;
    const { character } = seated;
    const decision = decide(this.hand!, seat, character, this.random);
    const easy = decision.name === 'Fold' || decision.name === 'Check';
    const thinking = (easy ? 500 : 800) + Math.random() * (easy ? 700 : 1200);
    table.world.pace.pause(thinking, () => this.answer(decision));
  }

  private startTurn(seat: number, time: number, onBank: boolean): void {
    this.endTurn?.();
    this.turn = { seat, time, started: Date.now(), onBank };
    // House players always answer.
    this.endTurn = this.table.seats[seat]!.character
      ? undefined
      : this.table.world.pace.after(time, () => this.timeOut(seat));
  }

  private answer(decision: Decision | undefined): void {
    const { seat, onBank, started } = this.turn!;
    this.endTurn?.();
    this.endTurn = undefined;
    this.turn = undefined;
    const seated = this.table.seats[seat]!;
    if (onBank) seated.bank = Math.max(0, seated.bank - (Date.now() - started));
    this.step(decision);
  }

  private finish(): void {
    const { table, hand, wins = [] } = this;
    const pot = wins.reduce((sum, win) => sum + win.amount, 0);
    table.notePot(pot);
    for (const { seat, stack, spent, shown, folded } of hand!.players) {
      const seated = table.seats[seat]!;
      seated.stack = stack;
      const won = wins.filter(win => win.seat === seat).reduce((sum, win) => sum + win.amount, 0);
      const { stats } = seated;
      stats.hands++;
      stats.bets += spent;
      stats.wins += won;
      if (won > 0) stats.won++;
      if (spent > 0 && hand!.rake > 0) stats.raked++;
      if (hand!.showdown && !folded) stats.showdowns++;
      if (shown && won > 0) stats.showdownsWon++;
    }
    // What a player who sits out did last stays on the seat, and that should not be the fold that was made for them.
    const absent = hand!.players.filter(({ seat }) => table.seats[seat]!.out);
    table.tell(absent.map(({ seat }) => xml('LastActionChange', { seat }, xml('SitOut'))).join(''));
    table.takeRake(hand!.rake);
    this.lastNumber = this.number;
    this.hand = undefined;
    this.run = undefined;
    this.wins = undefined;
    this.lastActions.clear();
    table.tell(me => {
      const seated = table.seats[me];
      return xml('EndHand', { lastHand: this.number }) + (seated ? sessionStatistics(seated) : '');
    });
    table.world.pace.pause(BETWEEN_HANDS, () => this.begin());
  }
}
