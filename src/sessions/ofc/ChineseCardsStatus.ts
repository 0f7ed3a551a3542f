/*
 * Tracks which cards have been seen in a hand and derives the unseen ones for each suit. Card
 * names from deals, layouts or a whole state pass through `mark`, which adds them to the set of
 * seen cards and raises one "change" for the batch. `cardsState` is computed on demand from that
 * set and cached until the next change. Counting adds to the set, while `restoreState` and `clear`
 * empty it first. Calling `deactivateCard` directly updates the set without raising the event.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import type { HandRecord } from '../../net/parsers/table/GameStateDataParser.actions';
import type { ITableSession } from '../table/ITableSession';
import type { Change, GameState } from '../table/state/records';

export interface SuitEntry {
  readonly suit: string;
  /** The number of unseen cards. */
  readonly total: number;
  readonly cards: readonly {
    readonly value: string;
    readonly jokerValue?: string;
    readonly active: boolean;
  }[];
  /** True if the game has jokers. */
  readonly isJoker: boolean;
}

/**
 * Ten is "10" here but "T" in card names. `deactivateCard` translates it.
 */
const RANKS = 'A K Q J 10 9 8 7 6 5 4 3 2'.split(' ');
const JOKERS = ['Joker0', 'Joker1'];

/** The cards of the deck that are still unseen in this hand. Raises "change". */
export class ChineseCardsStatus extends EventCaller {
  /**
   * Jokers must stay first: `cardsState` treats index 0 as the joker entry.
   */
  static readonly SUITS = ['Joker', 's', 'h', 'd', 'c'];
  static readonly MAX_CARDS_COUNT = RANKS.length;
  static readonly MAX_JOKER_CARDS_COUNT = JOKERS.length;
  static readonly CARD_BACK = 'xx';
  static readonly JOKER = 'JOKER';

  private readonly _isJokerGame: boolean;
  /** Rank and suit, or the name of a joker. */
  private readonly _seen = new Set<string>();
  private _state: readonly SuitEntry[] | undefined;

  constructor({ details }: Pick<ITableSession, 'details'>) {
    super();
    this._isJokerGame = details.gameType.includes(ChineseCardsStatus.JOKER);
  }

  /** Returns new records after each change, so that views notice it. */
  get cardsState(): readonly SuitEntry[] {
    return (this._state ??= ChineseCardsStatus.SUITS.map((suit, index) => {
      // Once "Ts" has been seen, the entry for s has its 10 inactive and a total of 12.
      const cards = index
        ? RANKS.map(value => ({ value, active: !this._seen.has(value + suit) }))
        : JOKERS.map(jokerValue => ({ value: '🃏', jokerValue, active: !this._seen.has(jokerValue) }));
      // The joker entry is present in games without jokers too, so views need `isJoker` to tell.
      return { suit, cards, total: cards.filter(card => card.active).length, isJoker: this._isJokerGame };
    }));
  }

  countDealingCards({ moves }: Pick<Change<'getDealingCards'>, 'moves'>): void {
    const names = moves.move.map(({ name }) => name);
    // A single card back skips the whole deal, and no "change" is raised.
    if (!names.includes(ChineseCardsStatus.CARD_BACK)) this.mark(names);
  }

  countLayoutCards(hands: readonly HandRecord[] = []): void {
    this.mark(valuesOf(hands));
  }

  /** Marks only the cards of this state as seen. It may belong to a later hand, or to an earlier step of a replay. */
  restoreState({ seats }: GameState): void {
    this._seen.clear();
    // Takes dealt and laid out cards from all seats, but discards from the player's own seat
    // alone.
    this.mark(
      seats.seat.flatMap(({ id, moves, layOut }) => [
        ...(moves?.move.map(({ name }) => name) ?? []),
        ...valuesOf(layOut?.hands ?? []),
        ...((id === seats.me && layOut?.discarded?.map(({ value }) => value)) || []),
      ]),
    );
  }

  clear(): void {
    this._seen.clear();
    // Marks nothing, but drops the cached state and raises "change".
    this.mark([]);
  }

  deactivateCard(name: string): void {
    if (this._isJokerGame && name.startsWith('Joker')) return this.deactivateJokerCard(name);
    const [letter = '', suit = ''] = name;
    // Card backs end here: "xx" has the suit "x", which isn't listed. So does a joker name in a
    // game without jokers, as its second letter is "o".
    if (!ChineseCardsStatus.SUITS.includes(suit)) return;
    const rank = letter === 'T' ? '10' : letter;
    // "Ts" becomes "10s", the form used in the set. A known suit with an unknown rank is logged
    // and not added.
    if (RANKS.includes(rank)) this.see(rank + suit);
    else QVLog.error(`Card "${rank}" not found in suit "${suit}"!`, this);
  }

  deactivateJokerCard(name: string): void {
    // Matches by prefix, so a name with something after "Joker0" still counts as that joker.
    const joker = JOKERS.find(each => name.startsWith(each));
    if (joker) this.see(joker);
    else QVLog.error(`Joker card "${name}" not found!`, this);
  }

  private see(card: string): void {
    this._seen.add(card);
    // Without this, `cardsState` would keep returning the old records.
    this._state = undefined;
  }

  private mark(names: readonly string[]): void {
    this._state = undefined;
    for (const name of names) this.deactivateCard(name);
    // Raised after the loop, so listeners see the whole batch at once.
    this.callEvent(SimpleCall.CHANGE);
  }
}

Interfaces.mark(ChineseCardsStatus, 'IComplexData');

/**
 * Hands without cards add nothing.
 */
const valuesOf = (hands: readonly HandRecord[]) =>
  hands.flatMap(({ cards }) => cards?.map(({ value }) => value) ?? []);
