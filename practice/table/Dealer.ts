import { decide } from '../house/decide';
import { toAmount } from '../money';
import { Random } from '../Random';
import { Refusal } from '../Refusal';
import { shuffledDeck } from '../rules/cards';
import { createHand } from '../rules/createHand';
import type { Answer, Choice, Decision, HandEvent } from '../rules/events';
import type { Hand } from '../rules/Hand';
import type { Lineup, Positions } from '../rules/positions';
import { xml } from '../xml';
import { activeSeats, deed, handChange, placedXml, playerAction, turnsChange } from './changes';
import { determineDealer, nextLineUp, noteBlinds, postOf, postsBlinds } from './lineUps';
import { BETWEEN_HANDS, DETERMINING, pauseAfter, thinking } from './pauses';
import { cardsOf, Moves, type Script } from './Script';
import type { Seated } from './Seated';
import type { Change, DealerState, TableState, Turn } from './TableState';

/** Something to be told beside the events of a hand, and how long it is looked at. */
export interface News {
  kind: 'news';
  change: Change;
  pause: number;
}

/** What a dealer needs of its table, be it one for cash or one of a tournament. Stakes are read anew for each hand. */
export interface DealtTable extends TableState {
  /** Frames that the slowest viewer has not got yet, in bytes. */
  readonly backlog: number;
  /** Puts the table in order before a hand, and tells whether one is to be dealt. */
  prepare(): boolean;
  afterAct(seat: number): void;
  /** What follows from a hand once the pots are won. */
  afterWin(hand: Hand): Iterable<News>;
  /** The hand is over, and the stacks are the seats' again. */
  afterHand(hand: Hand): void;
  setOut(seat: number): void;
  /** Collects changes for one message, or sends them. */
  gather(gathering: boolean): void;
}

type Run<Result> = Generator<HandEvent | News, Result, Answer | undefined>;

/** To say whether cards are shown. */
const SHOWING_TIME = 5000;
/** A client ends its turns itself, and gets a moment for it. */
const GRACE = 1.05;

/** Runs the hands of a table, one after another, and keeps the clocks of those who are asked. */
export class Dealer implements DealerState {
  hand: Hand | undefined;
  readonly turns = new Map<number, Turn & { stop: () => void }>();
  result: DealerState['result'];
  positions: Positions | undefined;
  number = 0;
  lastNumber = 0;
  readonly lastActions = new Map<number, string>();
  /** For the next hands that a guest plays. */
  readonly scripts: Script[] = [];

  private run: Run<boolean> | undefined;
  /** Until when clients show what was told last. */
  private showing = 0;
  private random = new Random('');
  private script: Script = {};
  private moves: Moves | undefined;
  private together = false;
  /** Answers that the hand has not taken yet, and whether it waits for one. */
  private readonly answers: Answer[] = [];
  private listening = false;
  /** The raises of the first betting round, while that lasts. */
  private raises: number | undefined;

  constructor(private readonly table: DealtTable) {}

  get historyId(): string {
    return `${this.table.settings.id}-${this.number}`;
  }

  get turn(): Turn | undefined {
    return this.together ? undefined : [...this.turns.values()][0];
  }

  /** When clients will show what is told now: chips fly and cards turn over first. */
  get toldBy(): number {
    return Math.max(Date.now(), this.showing);
  }

  /** Begins to deal, unless that is under way. */
  wake(): void {
    if (this.run) return;
    this.run = this.deal();
    this.table.site.pace.pause(this.table.settings.fastFold ? 0 : BETWEEN_HANDS, () => this.begin());
  }

  /** Takes the decision of a player whose turn it is. One that comes too late is passed over. */
  decide(seat: number, decision: Decision): void {
    const choices = this.turns.get(seat)?.choices;
    if (!choices) return;
    const choice = choices.find(({ name }) => name === decision.name);
    const { amount, min = amount, max = amount } = choice ?? {};
    const priced = amount !== undefined && decision.accept === undefined;
    if (choice && (!(priced || 'min' in choice) || (decision.amount >= min! && decision.amount <= max!))) {
      return this.answer(seat, decision);
    }
    this.table.tellOne(seat, turnsChange(this.table, seat));
    throw new Refusal('003', `"${decision.name}" with ${toAmount(decision.amount)} is not possible now.`);
  }

  /** The player's time is over. Who has let a bet or a blind go by sits out. */
  timeOut(seat: number): void {
    const turn = this.turns.get(seat);
    if (!turn) return;
    if (/^(Fold|Pack|SitOut)$/.test(turn.choices[0]!.name)) {
      this.table.setOut(seat);
      this.table.seats[seat]!.timedOut = true;
      // Comes last, or clients would take it for the player's own wish to sit out.
      this.table.tell(me => playerAction(seat, me, xml('TimedOut', { sitOut: true })));
    }
    this.answer(seat);
  }

  /** The player won't answer: checks, folds or declines. */
  pass(seat: number): void {
    if (this.turns.has(seat)) this.answer(seat);
  }

  useBank(seat: number): void {
    const turn = this.turns.get(seat);
    const time = this.table.seats[seat]?.bank;
    if (!turn || turn.onBank || !time) return;
    const startTime = Date.now();
    this.startTurn({ ...turn, time, started: startTime, onBank: true });
    this.table.tell(me => playerAction(seat, me, xml('UseTimeBank', { time, startTime })));
  }

  /** A player who plays blind looks at the cards, at any time; in the own turn that changes the prices. */
  look(seat: number): void {
    const { hand, table } = this;
    if (!hand?.look(seat)) return;
    const turn = this.turns.get(seat);
    if (turn) turn.choices = hand.choices(seat);
    table.tell(me => handChange(table, { kind: 'look', seat }, me) + (turn ? turnsChange(table, me) : ''));
  }

  /** Ends the hand where it stands: what lies in the pots is nobody's at this table. */
  abandon(): void {
    for (const { stop } of this.turns.values()) stop();
    this.turns.clear();
    this.answers.length = 0;
    this.listening = false;
    this.run = undefined;
    this.finish(this.hand!);
    this.wake();
  }

  // The run of a hand

  /** Goes on after a pause, unless the hand has been abandoned by then. */
  private later(pause: number, goOn: () => void): void {
    const { run } = this;
    this.table.site.pace.pause(pause, () => this.run === run && goOn());
  }

  private begin(): void {
    if (this.table.backlog > 1_000_000) this.table.site.pace.after(20, () => this.begin());
    else this.step();
  }

  /** Tells whether there was a hand. */
  private *deal(): Run<boolean> {
    const { table } = this;
    const lineup = table.prepare() && (yield* this.lineUp());
    if (!lineup) return false;
    const { settings, seats, site } = table;
    this.random = new Random(`${site.seed}/${settings.id}/${++this.number}`);
    const script = lineup.dealt.some(({ seat }) => seats[seat]!.account) ? this.scripts.shift() : undefined;
    const { cards, board, moves, button, atOnce } = (this.script = { ...script });
    this.moves = script && new Moves(moves);
    const drawsForButton = !this.positions && button === undefined && !settings.fastFold;
    noteBlinds(table, lineup);
    this.positions = lineup;
    const { bombPots } = settings;
    const hand = (this.hand = createHand({
      ...settings,
      entries: lineup.dealt.map(posting => {
        const { seat } = posting;
        const { stack, account } = seats[seat]!;
        const post = postOf(settings, posting);
        return { seat, stack, asksToShow: !!account, cards: cardsOf(cards?.[seat]), ...(post && { post }) };
      }),
      button: lineup.button,
      bigBlindSeat: lineup.big,
      bigBlind: settings.big,
      deck: shuffledDeck(this.random, settings.rules.deck),
      coming: cardsOf(board),
      tellsOdds: true,
      ...(bombPots && this.number % bombPots.period === 0 && { bombPot: bombPots.blinds }),
    }));
    table.gather(!!atOnce);
    const change =
      xml('NewHand', { number: this.number, dealer: lineup.button, startTime: Date.now() }) +
      xml('HistoryIdChange', { historyId: this.historyId }) +
      activeSeats(hand) +
      (drawsForButton ? determineDealer(lineup, this.random) : '') +
      xml('Dealer', { number: lineup.button });
    yield { kind: 'news', change, pause: drawsForButton ? DETERMINING : 0 };
    yield* hand.play();
    yield* table.afterWin(hand);
    this.finish(hand);
    return true;
  }

  /** Who plays. Each who sits out on a blind, or declines it, changes who pays what. */
  private *lineUp(): Run<Lineup | undefined> {
    const { table } = this;
    const { settings, seats } = table;
    const willing = new Set<Seated | undefined>();
    for (;;) {
      const guest = seats.some(seated => seated?.account && !seated.out && seated.stack > 0);
      const next = nextLineUp(table, guest ? this.scripts[0]?.button : undefined);
      if (!next || !postsBlinds(settings)) return next;
      // Whoever comes back owes it wherever the seat is.
      const leaving = next.dealt.find(({ seat, blind }) => blind === 'big' && seats[seat]!.outOnBigBlind);
      if (leaving) {
        table.setOut(leaving.seat);
        continue;
      }
      const posting = next.dealt.find(
        ({ seat, blind }) => blind && seats[seat]!.account && !willing.has(seats[seat]),
      );
      if (!posting) return next;
      const { seat } = posting;
      const seated = seats[seat]!;
      const post = postOf(settings, posting)!;
      const mayWait = seat !== next.big && seat !== next.small && !seated.waits;
      if (!settings.offersBlinds) {
        const pause = mayWait ? seated.choosesUntil - Date.now() : 0;
        if (pause > 0) yield { kind: 'news', change: '', pause };
        willing.add(seated);
        continue;
      }
      const choices = [{ name: 'SitOut' }, ...(mayWait ? [{ name: 'WaitForBigBlind' }] : []), post];
      const answer = yield { kind: 'turn', seat, choices };
      if (answer?.name === post.name) willing.add(seated);
      else if (seats[seat] === seated && !seated.out && !(mayWait && seated.waits)) table.setOut(seat);
    }
  }

  /** Lets the hand go on to its next event. */
  private step(answer?: Answer): void {
    const { table } = this;
    const { value: event, done } = this.run!.next(answer);
    if (done) {
      this.run = undefined;
      if (event) this.wake();
    } else if (event.kind === 'turn') this.ask(new Map([[event.seat, event.choices]]), false);
    else if (event.kind === 'turns') this.ask(event.asked, true);
    else if (event.kind === 'next') this.listen();
    else {
      if (event.kind !== 'news') this.note(event);
      table.tell(event.kind === 'news' ? event.change : me => handChange(table, event, me));
      if (event.kind === 'act') table.afterAct(event.seat);
      const { atOnce } = this.script;
      const pause = atOnce ? 0 : event.kind === 'news' ? event.pause : pauseAfter(event, this.hand!);
      this.showing = Date.now() + pause;
      this.later(pause, () => this.step());
    }
  }

  private note(event: HandEvent): void {
    const { kind } = event;
    if (kind === 'win') this.result = event;
    if (kind === 'cards') this.raises = 0;
    if (kind === 'pots') this.raises = undefined;
    if (kind === 'show' || kind === 'muck') this.lastActions.delete(event.seat);
    if (kind === 'post' || kind === 'act') this.lastActions.set(event.seat, deed(event));
    if (kind === 'discard')
      this.lastActions.set(event.seat, xml(event.name, {}, placedXml(event.cards, false)));
    if (kind !== 'act') return;
    if (event.name === 'Raise' && this.raises !== undefined) this.raises++;
    this.table.seats[event.seat]!.stats.noteDeed(event, this.raises);
  }

  private finish(hand: Hand): void {
    const { table } = this;
    for (const player of hand.players) {
      const seated = table.seats[player.seat]!;
      const stack = player.stack + player.aside;
      const won = stack - seated.stack + player.spent;
      seated.stats.noteHand(hand, player, won, !player.folded && player.spent === seated.stack);
      seated.gain = stack - seated.stack;
      seated.stack = stack;
    }
    this.lastNumber = this.number;
    this.hand = this.result = undefined;
    this.lastActions.clear();
    table.afterHand(hand);
    table.gather(false);
    const notes = hand.players.map(({ seat }) => {
      const { out, stats } = table.seats[seat]!;
      // What a player who sits out did last stays on the seat, and that should not be the fold that was made for them.
      const last = out ? xml('LastActionChange', { seat }, xml('SitOut')) : '';
      return last + stats.hudXml(table.settings, seat);
    });
    const end = notes.join('') + xml('EndHand', { lastHand: this.number });
    table.tell(me => end + (table.seats[me]?.stats.sessionXml() ?? ''));
  }

  // Turns

  private ask(asked: ReadonlyMap<number, Choice[]>, together: boolean): void {
    const { table, script } = this;
    this.together = together;
    for (const [seat, choices] of asked) {
      const seated = table.seats[seat]!;
      const standing = seated.standingAnswer(choices);
      if (standing) {
        this.answers.push({ ...standing, seat });
        continue;
      }
      const time = Math.min(table.turnTime, choices[0]!.name === 'Muck' ? SHOWING_TIME : Infinity);
      const late = (seated.account && script.late) || 0;
      if (late) script.late = 0;
      this.startTurn({ seat, choices, time, started: Date.now() - late, onBank: false });
    }
    table.tell(me => turnsChange(table, me));
    table.gather((script.atOnce = false));
    for (const seat of this.turns.keys()) this.think(seat);
    this.listen();
  }

  /** Lets a house player answer. */
  private think(seat: number): void {
    const { character } = this.table.seats[seat]!;
    const { choices } = this.turns.get(seat)!;
    if (!character) return;
    const decision = this.moves
      ? this.moves.next(seat, choices)
      : decide(this.hand!, seat, choices, character, this.random);
    if (!decision) return;
    this.later(thinking(decision), () => {
      if (decision.name !== 'SeeCards') return this.answer(seat, decision);
      this.look(seat);
      this.think(seat);
    });
  }

  private startTurn(turn: Turn): void {
    const { seat, time, started } = turn;
    this.turns.get(seat)?.stop();
    // House players always answer.
    const stop = this.table.seats[seat]!.character
      ? () => {}
      : this.table.site.pace.after(started + time * GRACE - Date.now(), () => this.timeOut(seat));
    this.turns.set(seat, { ...turn, stop });
  }

  private answer(seat: number, decision?: Decision): void {
    const { onBank, started, stop } = this.turns.get(seat)!;
    stop();
    this.turns.delete(seat);
    const seated = this.table.seats[seat];
    if (seated && onBank) seated.bank = Math.max(0, seated.bank - (Date.now() - started));
    const odd = (decision?.amount ?? 0) % (this.table.settings.chip ?? 1) || 0;
    this.answers.push({ ...decision, ...(odd > 0 && { amount: decision!.amount - odd }), seat });
    if (this.listening) this.listen();
  }

  private listen(): void {
    const answer = this.answers.shift();
    this.listening = !answer;
    if (answer) this.step(answer);
  }
}
