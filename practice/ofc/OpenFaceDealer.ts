/*
 * Runs an open-face table as a generator that stops at each `yield` and is resumed by a timer, by
 * the last missing answer, or when slow viewers have caught up. `wake` starts a round: a call for
 * the cap if there is one, then game after game until `playGame` returns false. Answers come in
 * through the public methods and count while the seat's clock runs; stopping the last clock lets
 * the course go on. The round keeps the stacks in play, and they are written back to the seats at
 * its end.
 */
import { type Cents, toAmount } from '../money';
import { Random } from '../Random';
import { Refusal } from '../Refusal';
import { shuffledDeck, type Card } from '../rules/cards';
import type { OpenFaceRules } from '../rules/GameRules';
import { payHouse } from '../Site';
import { playerAction } from '../table/changes';
import { Dealer, type DealtTable } from '../table/Dealer';
import { determineDealer } from '../table/lineUps';
import { BETWEEN_HANDS, DETERMINING } from '../table/pauses';
import { cardsOf, type Script } from '../table/Script';
import type { Seated } from '../table/Seated';
import { xml } from '../xml';
import { Clocks } from './Clocks';
import * as say from './messages';
import { place } from './placing';
import { Round, type Showdown } from './Round';
import { fantasyCards, inOrder, ROW_SIZES } from './scoring';
import { Sheet } from './Sheet';

/**
 * The steps of a round. Each one waits: for a pause in milliseconds, for all answers, or for the slowest
 * viewer.
 */
type Course<Result = void> = Generator<number | 'answers' | 'viewers', Result>;

/**
 * A player outside fantasy gets 5 + 4 × 3 = 17 cards: 13 fill the rows, and one of each later
 * street is discarded.
 */
const STREETS = [5, 3, 3, 3, 3];
/** Time to place cards, as a multiple of the site's time to act. */
const [PLACING, FANTASY_PLACING] = [3, 6];
const OFFER = xml('Actions', {}, xml('LayOut'), xml('MoveCards'));

/** Runs the rounds of an open-face table: asks for the cap, deals each street, and settles each game. */
export class OpenFaceDealer extends Dealer {
  /** The sheets of the current game, starting after the button. */
  sheets: Sheet[] = [];
  /**
   * Kept during the pause after a game, so that `stateXml` can still show the result.
   */
  showdowns: Showdown[] = [];
  street = 0;

  /**
   * Set while a round is running. `wake` does nothing then, so two courses can't run at once.
   */
  private course: Course<boolean> | undefined;
  /**
   * True while the course waits at 'answers'. Without it, an answer given before that point would
   * resume the course too early.
   */
  private awaited = false;
  private round: Round | undefined;
  /**
   * 0 outside a game. This is how the call for the cap is told apart from placing cards, which use
   * the same clocks.
   */
  private gameNumber = 0;
  private gamesCount = 0;
  private chance = new Random('');
  private plan: Script = {};
  /**
   * Number of fantasy cards for the next game, 0 for none. The key is the seated player, not the
   * seat, so a newcomer does not inherit it.
   */
  private readonly fantasies = new WeakMap<Seated, number>();
  private readonly clocks: Clocks;

  constructor(
    private readonly at: DealtTable,
    private readonly rules: OpenFaceRules,
  ) {
    super(at);
    this.clocks = new Clocks(at, seat => this.timeOut(seat));
  }

  override wake(): void {
    if (this.course) return;
    this.course = this.playRound();
    this.goOn();
  }

  isAsked(seat: number): boolean {
    return this.clocks.has(seat);
  }

  /** Posts the cap. First buys the chips that are missing in the stack. */
  postCap(seat: number, buy: (missing: Cents) => void): void {
    const { at } = this;
    if (!this.isAsked(seat) || this.gameNumber) return;
    const [seated, cap] = [at.seats[seat]!, at.settings.cap!];
    // `buy` must raise the stack before it returns, because the next line joins with it. With a
    // cap of 5000 and a stack of 3000, it is asked for 2000.
    if (seated.stack < cap) buy(cap - seated.stack);
    this.round!.join(seat, seated.stack);
    at.tell(me => playerAction(seat, me, xml('PostCap', { amount: toAmount(cap) })));
    this.done(seat);
  }

  /**
   * Moves cards that the player has not confirmed yet. Other players see the positions, but not the cards.
   */
  move(
    seat: number,
    tried: readonly { id: number; row: number | undefined; place: number | undefined }[],
  ): void {
    const sheet = this.placing(seat);
    if (!sheet) return;
    // Changes the held cards themselves, so that `pass` can use the tried layout later. Without a
    // row, a card goes back to the hand. Otherwise its place must lie behind the confirmed cards:
    // a middle row with two of them takes places 2 to 4. Cards that don't fit are skipped, the
    // others still move.
    const moved = tried.flatMap(({ id, row, place: col }) => {
      const held = sheet.hand.find(each => each.id === id);
      const fits = row === undefined || (col! >= sheet.rows[row]!.length && col! < ROW_SIZES[row]!);
      return held && fits ? Object.assign(held, { row, place: col }) : [];
    });
    if (!moved.length) return;
    const action = (mine: boolean) => xml('MoveCards', {}, say.moves(sheet, moved, mine));
    this.at.tell(me => (me === seat || !sheet.hidden ? playerAction(seat, me, action(me === seat)) : ''));
  }

  /**
   * Confirms the player's layout. `rows` has the row of each kept card, by card id. Ignores a layout that
   * arrives too late.
   */
  layOut(seat: number, rows: ReadonlyMap<number, number>): void {
    const sheet = this.placing(seat);
    if (!sheet) return;
    // -1 marks a card without a row. With cards 7, 8 and 9 and rows for 7 and 9, the result may be
    // [2, -1, 0].
    const way = sheet.hand.map(({ id }) => rows.get(id) ?? -1);
    if (sheet.allows(way)) return this.lay(sheet, way);
    // The turn goes on after a refusal, so the player gets the offer again with the time already
    // elapsed.
    this.at.tellOne(seat, xml('ActiveChange', { seat, ...this.clocks.attributes(seat) }, OFFER));
    throw new Refusal('003', "You can't place the cards like that.");
  }

  /** Lets the house place the cards. The player sits out as soon as the table allows it. */
  override timeOut(seat: number): void {
    const { at } = this;
    if (!this.isAsked(seat)) return;
    // In the call for the cap there is no game to sit out from, so `pass` alone handles the
    // timeout.
    if (this.gameNumber) {
      Object.assign(at.seats[seat]!, { timedOut: true, outNextHand: !at.settings.dealsAbsent });
      if (at.settings.dealsAbsent) at.setOut(seat);
      at.tell(me => playerAction(seat, me, xml('TimedOut', { sitOut: true })));
    }
    this.pass(seat);
  }

  override pass(seat: number): void {
    const sheet = this.placing(seat);
    if (sheet) {
      // Use the player's own layout if it is complete and does not foul.
      const tried = sheet.hand.map(({ row }) => row ?? -1);
      return this.lay(sheet, sheet.allows(tried) && !sheet.wouldDie ? tried : this.wayOf(sheet));
    }
    // From here on, the seat is asked for the cap. Passing means sitting out, and the seat does
    // not join the round.
    if (!this.isAsked(seat)) return;
    if (this.at.seats[seat]?.out === false) this.at.setOut(seat);
    this.done(seat);
  }

  override useBank(seat: number): void {
    if (this.placing(seat)) this.clocks.useBank(seat);
  }

  stateXml(me: number): string {
    const { round, gameNumber, gamesCount, showdowns } = this;
    // The state for a viewer who arrives in the middle: the open call for the cap, or else the
    // running turns with any showdowns and the results so far.
    if (!round) return '';
    if (!gameNumber) return this.callXml(me);
    const scores = showdowns.length > 0 ? xml('Showdowns', {}, showdowns.map(say.showdown)) : '';
    return this.turnsXml(me, true) + scores + say.gameResult(round.results, gameNumber, gamesCount);
  }

  seatXml(seat: number, me: number): string {
    const sheet = this.sheets.find(each => each.seat === seat);
    if (!sheet) return '';
    const laid = say.layOut(sheet, [...sheet.rows, sheet.discarded], seat === me, true);
    return sheet.hand.length > 0 ? laid + say.moves(sheet, sheet.hand, seat === me) : laid;
  }

  private callXml(me: number): string {
    const { seats } = this.clocks;
    if (!seats.length) return '';
    const asked = xml(
      'Seats',
      {},
      seats.map(id => xml('Seat', { id })),
    );
    const offer = seats.includes(me) && xml('Actions', {}, xml('PostCap'), xml('SitOut'));
    const info = xml('RoundInfo', { timeBank: this.at.seats[me]?.bank });
    // The clocks of all asked seats start together, so the first one can speak for all.
    return info + xml('MutualActions', this.clocks.attributes(seats[0]!), asked, offer);
  }

  private turnsXml(me: number, whole = false): string {
    const { clocks } = this;
    const turn = (name: string, seat: number, inside: boolean) =>
      xml(name, { seat, ...clocks.attributes(seat) }, inside && seat === me && OFFER);
    const turns = clocks.seats.map(seat => turn('ActiveChange', seat, true));
    const [seat] = clocks.seats;
    if (seat === undefined) return '';
    // Several turns, or a game where all place together, are wrapped in one element. A single turn
    // is sent as a change, or as `Active` with the offer beside it if the whole state is asked
    // for.
    if (this.rules.together || turns.length > 1) return xml('SynchronousActions', {}, turns);
    return whole ? turn('Active', seat, false) + (seat === me ? OFFER : '') : turns.join('');
  }

  /**
   * Runs the course up to its next `yield` and arranges how it continues. After a round that took
   * place, the next one starts at once; `course` must be cleared first, or `wake` would return.
   * After false, the table rests until `wake` is called from outside.
   */
  private goOn(): void {
    const { pace } = this.at.site;
    const { value, done } = this.course!.next();
    if (done) {
      this.course = undefined;
      if (value) this.wake();
    } else if (value === 'answers') {
      this.awaited = true;
      this.checkAnswers();
    } else if (value === 'viewers') this.whenHeard();
    else pace.pause(value, () => this.goOn());
  }

  private whenHeard(): void {
    // Looks again every 20 ms until the backlog is small enough, so messages don't pile up without
    // limit for a slow viewer.
    if (this.at.backlog > 1_000_000) this.at.site.pace.after(20, () => this.whenHeard());
    else this.goOn();
  }

  private done(seat: number): void {
    this.clocks.stop(seat);
    this.checkAnswers();
  }

  /**
   * Called after each answer and also when the wait begins, because an absent player's cards may
   * be placed before the course gets to its `yield`. Clearing `awaited` ensures that the course is
   * resumed once.
   */
  private checkAnswers(): void {
    if (!this.awaited || this.clocks.seats.length) return;
    this.awaited = false;
    this.at.site.pace.pause(0, () => this.goOn());
  }

  /** Plays one round. Returns false if there was none. */
  private *playRound(): Course<boolean> {
    const { at } = this;
    const { settings, seats } = at;
    // The seats are read after both waits, so players who come, leave or sit out in the meantime
    // are counted correctly.
    yield BETWEEN_HANDS;
    yield 'viewers';
    if (!at.prepare()) return false;
    const ready = [...seats.keys()].filter(seat => {
      const seated = seats[seat];
      return seated && seated.stack > 0 && (!seated.out || settings.dealsAbsent);
    });
    if (!this.makeGame(ready)) return false;
    const round = (this.hand = this.round = new Round(settings));
    if (settings.cap) yield* this.callForCap(ready);
    else for (const seat of ready) round.join(seat, seats[seat]!.stack);

    // Players may have left or passed during the call for the cap, so the number of players is
    // checked again. If too few remain, no game is played, but the stacks are still written back
    // below.
    this.release(round);
    const played = this.makeGame(round.solvent);
    this.gamesCount = settings.cap ? this.rules.games : 1;
    if (played) while (yield* this.playGame(round));
    // A player who came with 10,000 and ends with a stack of 9,000 and a bet of 2,500 gets 11,500
    // back, a gain of 1,500. The gain is computed before `Object.assign` overwrites the old stack.
    for (const { seat, stack, bet } of round.players) {
      const seated = seats[seat]!;
      Object.assign(seated, { gain: stack + bet - seated.stack, stack: stack + bet });
    }
    this.hand = this.round = undefined;
    this.gameNumber = 0;
    at.afterHand(round);
    at.tell(xml('EndHand', { lastHand: this.lastNumber, endRound: true }));
    return true;
  }

  /** True if these seats can play. Fixed house players play only with a guest. */
  private makeGame(seats: readonly number[]): boolean {
    return seats.length > 1 && (!this.at.settings.house || seats.some(seat => this.at.seats[seat]!.account));
  }

  private *callForCap(ready: readonly number[]): Course {
    const { at } = this;
    // The clocks must run before the message goes out, since `callXml` lists the seats with a
    // running clock.
    for (const seat of ready) this.clocks.start(seat, at.turnTime * 2);
    at.tell(me => this.callXml(me));
    for (const seat of ready.filter(each => at.seats[each]!.character)) {
      // A house player's missing chips are charged to the house, so the total amount of money
      // stays the same.
      const buy = (missing: Cents) => {
        at.seats[seat]!.stack += missing;
        payHouse(at.site, at.settings.wallet, -missing);
        at.tell(xml('ChipsRebuy', { seat, amount: toAmount(missing) }));
      };
      at.site.pace.pause(600, () => this.postCap(seat, buy));
    }
    yield 'answers';
  }

  /** Plays one game. Returns true if the round continues. */
  private *playGame(round: Round): Course<boolean> {
    const { at, rules } = this;
    const { settings, seats, site } = at;
    const playing = round.solvent;
    const hasGuest = playing.some(seat => seats[seat]!.account);
    // Each game has its own random source, made from seed, table and hand number. Changing the
    // order in which it is used changes the cards of a given seed.
    this.chance = new Random(`${site.seed}/${settings.id}/${++this.number}`);
    // A script is used up by a game with a guest; games among house players leave it for later.
    this.plan = (hasGuest && this.scripts.shift()) || {};
    const draws = !this.positions && this.plan.button === undefined;
    // The button moves to the next playing seat: with seats 0, 2 and 4, it goes from 2 to 4, and
    // from 4 back to 0. For the order below, a button at 2 gives 4, 0, 2, so the button comes
    // last.
    const button =
      this.plan.button ?? playing.find(seat => seat > (this.positions?.button ?? -1)) ?? playing[0]!;
    const order = [...playing.filter(seat => seat > button), ...playing.filter(seat => seat <= button)];
    this.positions = { button, small: button, big: button };
    this.gameNumber++;
    // Comes after the increment of `gameNumber`, because `fantasyOf` checks for the first game.
    this.sheets = order.map(seat => new Sheet(seat, this.fantasyOf(seat), rules.royalty));

    const { number, gameNumber, gamesCount, historyId } = this;
    at.tell(
      xml('NewHand', { number, dealer: button, startTime: Date.now(), gameNumber, gamesCount }) +
        xml('HistoryIdChange', { historyId }) +
        xml(
          'ActiveSeats',
          {},
          playing.map(id => xml('Seat', { id })),
        ) +
        (draws ? determineDealer({ button, dealt: playing.map(seat => ({ seat })) }, this.chance) : ''),
    );
    yield draws ? DETERMINING : 500;
    yield* this.playStreets();
    // Fantasy sheets stay hidden until all cards are placed and are then revealed one by one,
    // before the settlement.
    for (const sheet of this.sheets.filter(({ hidden }) => hidden)) {
      sheet.hidden = false;
      this.tellRows(sheet, [0, 1, 2]);
      yield 1200;
    }

    this.showdowns = round.settle(this.sheets);
    const results = round.results.at(-1)!;
    const raked = results.some(({ rake }) => rake > 0);
    for (const { seat, cash } of results) seats[seat]!.stats.noteGame(cash, raked);
    // Must be stored before `toFantasy` is first called, as both the winners' message and `isLast`
    // depend on it.
    for (const { seat, scores, fantasy } of this.sheets)
      this.fantasies.set(seats[seat]!, fantasyCards(scores, rules.fantasy, fantasy > 0));
    const toFantasy = (seat: number) => !!this.fantasies.get(seats[seat]!);
    // A fantasy hand is played in the same round. House players end the round early if a guest is waiting.
    const isLast = () =>
      (gameNumber === gamesCount && !(settings.cap && round.solvent.some(toFantasy))) ||
      round.solvent.length < 2 ||
      this.isAwaited(playing);
    at.tell(this.showdowns.map(say.showdown).join('') + say.winners(results, toFantasy, isLast()));
    yield 4500 + this.showdowns.length * 1400;
    yield 'viewers';
    this.release(round);
    // Asked a second time, because players may have left or come back during the pause, and
    // `release` may have changed who is still in.
    const last = isLast();
    // Adds a game for fantasy: if a player reaches it in game 3 of 3, the round goes on to game 4.
    if (!last && gameNumber === gamesCount) this.gamesCount++;

    this.lastNumber = number;
    this.sheets = [];
    this.showdowns = [];
    this.street = 0;
    const notes = playing.map(seat => seats[seat]?.stats.hudXml(settings, seat) ?? '').join('');
    // After the last game, `playRound` sends its own `EndHand`, which also ends the round.
    const end = last ? '' : xml('EndHand', { lastHand: number });
    at.tell(me => notes + end + (seats[me]?.stats.sessionXml() ?? ''));
    return !last;
  }

  /** Removes players who have left from the round and returns the rest of their cap immediately. */
  private release(round: Round): void {
    const { at } = this;
    // Runs between games, so a player who leaves during a game is still settled in it.
    for (const seat of round.solvent.filter(each => at.seats[each]!.leaving)) {
      round.withdraw(seat);
      at.afterAct(seat);
    }
  }

  /** True if only house players are left, while a guest waits for the next round or for their chips. */
  private isAwaited(playing: readonly number[]): boolean {
    // A guest who leaves after playing fits both conditions: they no longer keep the round going,
    // and they wait for their chips.
    const { seats } = this.at;
    return (
      !playing.some(seat => seats[seat]!.account && !seats[seat]!.leaving) &&
      seats.some(seated => seated?.account && (seated.leaving || (!seated.out && seated.stack > 0)))
    );
  }

  private fantasyOf(seat: number): number {
    const gift = this.rules.generous && this.gameNumber === 1 && this.chance.below(3) > 0;
    const won = this.fantasies.get(this.at.seats[seat]!);
    // A script comes first, even with 0 cards. Then comes a fantasy won earlier, and last the gift
    // in the first game of a round.
    return this.plan.fantasy?.[seat] ?? (won || (gift ? this.chance.between(14, 17) : 0));
  }

  /** Deals and places all streets. Players in fantasy place all cards while the first player places five. */
  private *playStreets(): Course {
    const { at, sheets, plan, rules } = this;
    const given = new Map(sheets.map(({ seat }) => [seat, cardsOf(plan.cards?.[seat])]));
    // Scripted cards are taken out of the deck, so none can be dealt twice. `draw` uses them up
    // first, street by street, and then continues with the deck.
    const fixed = [...given.values()].flat();
    const deck = shuffledDeck(this.chance, at.settings.rules.deck).filter(card => !fixed.includes(card));
    const draw = (seat: number, length: number): Card[] =>
      Array.from({ length }, () => given.get(seat)!.shift() ?? deck.pop()!);
    const plain = sheets.filter(({ fantasy }) => !fantasy);

    for (const [index, count] of STREETS.entries()) {
      // With A and B plain and C in fantasy, the first street asks A and C together, then B; later
      // streets ask A, then B. If all are in fantasy, one empty group is made for them to join,
      // and the later streets are skipped.
      const groups = rules.together || !plain.length ? [[...plain]] : plain.map(sheet => [sheet]);
      if (index === 0) groups[0]!.push(...sheets.filter(({ fantasy }) => fantasy));
      for (const group of groups.filter(({ length }) => length)) {
        this.street = index + 1;
        for (const sheet of group) {
          sheet.take(draw(sheet.seat, sheet.fantasy || count));
          at.tell(me => say.dealing(sheet, this.street, me));
          // The pause grows with the hand: 800 ms for 5 cards, 1430 ms for 14.
          yield 450 + sheet.hand.length * 70;
        }
        this.askToPlace(group);
        yield 'answers';
        yield 700;
      }
    }
  }

  private askToPlace(group: readonly Sheet[]): void {
    const { at } = this;
    for (const { seat, fantasy } of group)
      this.clocks.start(seat, at.turnTime * (fantasy ? FANTASY_PLACING : PLACING));
    at.tell(me => this.turnsXml(me));
    for (const sheet of group) {
      const { seat } = sheet;
      const { account, out, timedOut } = at.seats[seat]!;
      // The cards of a guest who sits out, or who timed out and is still away, are placed without
      // waiting. A guest who timed out but is present gets the full time. A house player scripted
      // to 'think' makes no move here, and its turn stays open.
      if (account && (out || (timedOut && !at.isPresent(account)))) this.pass(seat);
      else if (!account && this.plan.moves?.[seat] !== 'think')
        at.site.pace.pause(700, () => this.tryAndLay(sheet));
    }
  }

  private tryAndLay(sheet: Sheet): void {
    const way = this.wayOf(sheet);
    // The next free place in each row. If the back row holds two cards, two new ones get places 2
    // and 3.
    const filled = sheet.rows.map(({ length }) => length);
    const tried = sheet.hand.flatMap(({ id }, index) => {
      const row = way[index]!;
      return row < 0 ? [] : { id, row, place: filled[row]!++ };
    });
    this.move(sheet.seat, tried);
    // The turn may have ended during the pause, for example through `pass`, so it is checked again
    // before the cards are laid.
    this.at.site.pace.pause(600, () => this.placing(sheet.seat) && this.lay(sheet, way));
  }

  private wayOf(sheet: Sheet): number[] {
    // The house decides with what this seat can see: open rows, its own hand and its own discards.
    // Hidden sheets of others are left out.
    const lying = this.sheets.filter(each => !each.hidden).flatMap(each => each.rows.flat());
    const seen = [...lying, ...sheet.hand, ...sheet.discarded].map(({ card }) => card);
    // A separate random source keeps these decisions from changing the deal. The same seat and
    // street give the same numbers each time.
    const random = new Random(`${this.at.site.seed}/${this.historyId}/${sheet.seat}/${this.street}`);
    return place(
      sheet.cards,
      sheet.hand.map(({ card }) => card),
      seen,
      random,
    );
  }

  private placing(seat: number): Sheet | undefined {
    return this.isAsked(seat) ? this.sheets.find(sheet => sheet.seat === seat) : undefined;
  }

  private lay(sheet: Sheet, way: readonly number[]): void {
    const { seat } = sheet;
    const added = sheet.layOut(way);
    this.at.tell(me => playerAction(seat, me, say.layOut(sheet, added, me === seat)));
    // A full sheet reports all three rows, otherwise just those that received cards and now have a
    // score. Hidden sheets report nothing until they are revealed.
    const finished = [0, 1, 2].filter(row => sheet.isFull || (added[row]!.length && sheet.scoreOf(row)));
    if (finished.length && !sheet.hidden) this.tellRows(sheet, finished);
    this.done(seat);
  }

  private tellRows(sheet: Sheet, rows: readonly number[]): void {
    // The new order is stored in the sheet as well, so later messages show the row in the same
    // order.
    for (const row of rows) sheet.rows[row] = inOrder(sheet.rows[row]!);
    this.at.tell(say.combinationChange(sheet, rows));
  }
}
