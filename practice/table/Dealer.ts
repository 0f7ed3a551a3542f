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

/** A message between the events of a hand, with the time that viewers need to see it. */
export interface News {
  kind: 'news';
  change: Change;
  pause: number;
}

/** The interface that a dealer needs from any table. The settings are read again for each hand. */
export interface DealtTable extends TableState {
  /** Bytes that the slowest viewer has not received yet. */
  readonly backlog: number;
  /** Prepares the table for a hand. Returns true if a hand can be dealt. */
  prepare(): boolean;
  afterAct(seat: number): void;
  /** Returns messages that follow after the pots are won. */
  afterWin(hand: Hand): Iterable<News>;
  /** Called at the end of a hand, when the seats have their new stacks. */
  afterHand(hand: Hand): void;
  setOut(seat: number): void;
  /** With `true`, starts to collect changes. With `false`, sends them as one message. */
  gather(gathering: boolean): void;
}

type Run<Result> = Generator<HandEvent | News, Result, Answer | undefined>;

/** The time to choose whether to show cards, in milliseconds. */
const SHOWING_TIME = 5000;
/** Extra time, as a factor. The client normally ends a turn before the server does. */
const GRACE = 1.05;

/** Runs the hands of a table and the clocks of the players who have to act. */
export class Dealer implements DealerState {
  hand: Hand | undefined;
  readonly turns = new Map<number, Turn & { stop: () => void }>();
  result: DealerState['result'];
  positions: Positions | undefined;
  number = 0;
  lastNumber = 0;
  readonly lastActions = new Map<number, string>();
  /** Scripts for the next hands with a guest. */
  readonly scripts: Script[] = [];

  private run: Run<boolean> | undefined;
  /** The time until which clients show the last message. */
  private showing = 0;
  private random = new Random('');
  private script: Script = {};
  private moves: Moves | undefined;
  private together = false;
  /** The players' answers that the hand has not processed yet. */
  private readonly answers: Answer[] = [];
  /** True while the hand waits for an answer. */
  private listening = false;
  /** The number of raises in the first betting round. `undefined` in later rounds. */
  private raises: number | undefined;

  constructor(private readonly table: DealtTable) {}

  get historyId(): string {
    return `${this.table.settings.id}-${this.number}`;
  }

  get turn(): Turn | undefined {
    return this.together ? undefined : [...this.turns.values()][0];
  }

  /**
   * Returns the time when clients will show a message that is sent now. They first finish their animations.
   */
  get toldBy(): number {
    return Math.max(Date.now(), this.showing);
  }

  /** Starts to deal, if the dealer is idle. */
  wake(): void {
    if (this.run) return;
    this.run = this.deal();
    this.table.site.pace.pause(this.table.settings.fastFold ? 0 : BETWEEN_HANDS, () => this.begin());
  }

  /** Handles the decision of a player. Ignores it if their turn has ended. */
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

  /**
   * Ends the turn of a player who has run out of time. A player who would have to fold or post a blind sits
   * out.
   */
  timeOut(seat: number): void {
    const turn = this.turns.get(seat);
    if (!turn) return;
    if (/^(Fold|Pack|SitOut)$/.test(turn.choices[0]!.name)) {
      this.table.setOut(seat);
      this.table.seats[seat]!.timedOut = true;
      // Must come last. Otherwise, clients would assume that the player chose to sit out.
      this.table.tell(me => playerAction(seat, me, xml('TimedOut', { sitOut: true })));
    }
    this.answer(seat);
  }

  /** Ends a player's turn without an answer: the player checks, folds or declines. */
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

  /**
   * Shows their cards to a player who plays blind. During the player's turn, this also changes the prices.
   */
  look(seat: number): void {
    const { hand, table } = this;
    if (!hand?.look(seat)) return;
    const turn = this.turns.get(seat);
    if (turn) turn.choices = hand.choices(seat);
    table.tell(me => handChange(table, { kind: 'look', seat }, me) + (turn ? turnsChange(table, me) : ''));
  }

  /** Stops the hand immediately. The pots are not paid out at this table. */
  abandon(): void {
    for (const { stop } of this.turns.values()) stop();
    this.turns.clear();
    this.answers.length = 0;
    this.listening = false;
    this.run = undefined;
    this.finish(this.hand!);
    this.wake();
  }

  /** Continues after a pause, unless the hand has been stopped in the meantime. */
  private later(pause: number, goOn: () => void): void {
    const { run } = this;
    this.table.site.pace.pause(pause, () => this.run === run && goOn());
  }

  private begin(): void {
    if (this.table.backlog > 1_000_000) this.table.site.pace.after(20, () => this.begin());
    else this.step();
  }

  /** Plays one hand. Returns false if no hand could be dealt. */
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
      (drawsForButton ? determineDealer(lineup, this.random, settings.rules.deck) : '') +
      xml('Dealer', { number: lineup.button });
    yield { kind: 'news', change, pause: drawsForButton ? DETERMINING : 0 };
    yield* hand.play();
    yield* table.afterWin(hand);
    this.finish(hand);
    return true;
  }

  /**
   * Returns the players of the next hand. The positions are calculated again whenever a player declines a
   * blind or sits out.
   */
  private *lineUp(): Run<Lineup | undefined> {
    const { table } = this;
    const { settings, seats } = table;
    const willing = new Set<Seated | undefined>();
    for (;;) {
      const guest = seats.some(seated => seated?.account && !seated.out && seated.stack > 0);
      const next = nextLineUp(table, guest ? this.scripts[0]?.button : undefined);
      if (!next || !postsBlinds(settings)) return next;
      // A player who sits out on the big blind owes it when they return.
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

  /** Continues to the next event of the hand. */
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
      // Viewers see the last action of a player who sits out. Replace the automatic fold with "sits out".
      const last = out ? xml('LastActionChange', { seat }, xml('SitOut')) : '';
      return last + stats.hudXml(table.settings, seat);
    });
    const end = notes.join('') + xml('EndHand', { lastHand: this.number });
    table.tell(me => end + (table.seats[me]?.stats.sessionXml() ?? ''));
  }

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

  /** Lets a house player act after a pause. */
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
    // House players always answer, so they need no time limit.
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
