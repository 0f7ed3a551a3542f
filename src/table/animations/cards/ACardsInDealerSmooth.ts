/*
 * Animates board cards from the dealer's point to their slots. Usually each card flies straight to
 * its slot, but for an opening street of several cards only the first one flies, and the others
 * then slide out from its slot. Landed cards wait in a queue until timers hand them over to the
 * dealer's row in order. A spread street therefore passes through animationComplete twice: first
 * with the street, to start the slides, then without it, to finish and report.
 */
import { gsap } from 'gsap';
import type { PointData } from 'pixi.js';
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import type { MobileCard } from '../../../controls/cards/MobileCard';
import { ATween } from '../../../display/animation/ATween';
import type { CardRecord } from '../../../net/parsers/table/GameStateDataParser.actions';
import { TableTags } from '../../../net/vocabulary/tables/TableTags';
import { DistributorActions } from '../../contracts/DistributorActions';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import { ACards } from './ACards';

export interface BoardDeal {
  readonly cards?: readonly CardRecord[] | null;
  readonly board?: number | undefined;
}

/** Cards of one street. Times are in seconds. */
interface Street {
  readonly cards: readonly CardRecord[];
  readonly board: number;
  /** Slot of the first card. */
  readonly first: number;
  readonly duration: number;
  /** Additional time before each card is turned over. */
  readonly suspense: number;
}

/**
 * Deals a street. The cards of a flop arrive together, spread out, and are turned over from left to right.
 */
export class ACardsInDealerSmooth extends ACards {
  /** Cards that are face down, in the order in which they will join the board. */
  private readonly landed: [card: MobileCard, board: number][] = [];

  override stop(): void {
    // Landed cards are also in the base class's list, which destroys them. With the queue empty, a
    // timer that still fires turns over nothing.
    this.landed.length = 0;
    super.stop();
  }

  override distribute(change: BoardDeal, instantly = false): void {
    const { dealerCards, gameDetails } = this._elements;
    const cards = change.cards ?? [];
    // A missing or non-finite board number becomes -1.
    const board = Number.isFinite(change.board) ? change.board! : -1;
    // Without an animation the values go directly to the board, and the end is still reported.
    if (instantly || !cards.length) {
      for (const { value } of cards) dealerCards.pushToBoard(value, board);
      return this.animationComplete();
    }
    // The number of cards already there is the slot of the first new one: with three on the board,
    // the next card goes to slot 3.
    const first = dealerCards.getCards(board).length;
    // Measured between slots 0 and 2 rather than along the real path, so the time doesn't depend
    // on the target slot.
    const duration =
      1.2 * this.timeOf(this.slot(0, board), this.slot(2, board), DistributorConstants.SPEED_IN_DEALER, 100);
    const suspense = gameDetails?.tags?.includes(TableTags.FLIPOUT)
      ? DistributorConstants.TIMEOUT_CARDS_DEAL / 1000
      : 0;
    const street = { cards, board, first, duration, suspense };
    const sweeps = first === 0 || (first === 2 && gameDetails?.gameType === 'REVERSE_HOLDEM');
    if (sweeps && cards.length > 1)
      return this.startExtended([street], [this.fly(street, 0, 2.8 * duration + suspense)]);
    const moves = cards.map((_, index) => this.fly(street, index, suspense));
    // With suspense, the extra call keeps the animation running until the cards have been turned
    // over. Otherwise they are turned right after landing.
    this.startSimple(suspense ? [...moves, ATween.delayedCall(duration + suspense + 0.1)] : moves);
  }

  override animationComplete(swept?: Street): void {
    if (swept) return this.distributeFlop(swept);
    // Hands over cards whose timers haven't fired yet, so the board is complete before the end is
    // reported.
    while (this.landed.length) this.turnOver();
    this.report(DistributorActions.DEALER_CARDS_DISTRIBUTE);
  }

  private distributeFlop(street: Street): void {
    const { cards, board, first, duration, suspense } = street;
    const gap = (4 * DistributorConstants.CARD_IN_DELAY) / 1000 + suspense;
    const size = this._elements.dealerCards.cardSize;
    const slides = cards.slice(1).map(({ value }, index) => {
      const card = this.launch(value, { size, from: this.slot(first, board) });
      // The first card has been dealt already, so the indexes are shifted by one. Each further
      // card stays face down one gap longer than the card to its left.
      return this.move(card, street, index + 1, suspense + gap * (index + 1), { duration: 1.8 * duration });
    });
    // Leaves time for the turns: with a gap of 0.2 and no suspense, three cards give 0.1 + 0.6 =
    // 0.7 seconds.
    this.startSimple(slides, ATween.delayedCall(0.1 + suspense + gap * cards.length));
  }

  private fly(street: Street, index: number, faceDownFor: number): gsap.core.Tween {
    const { cards, duration, suspense } = street;
    const size = this._elements.dealerCards.cardSize;
    const card = this.launch(cards[index]!.value, {
      size,
      from: this.dealerPoint,
      faceUp: cards.length === 1 && !suspense,
    });
    card.alpha = 0;
    const onStart = () => void this.audioPlayer.play(PokerSounds.SOUND_CARDS_DEALT);
    return this.move(card, street, index, faceDownFor, { duration, alpha: 1, onStart });
  }

  private move(
    card: MobileCard,
    { first, board }: Street,
    index: number,
    faceDownFor: number,
    vars: gsap.TweenVars,
  ) {
    const onComplete = () => {
      this.landed.push([card, board]);
      // The timer starts on landing and takes milliseconds. It turns over the head of the queue,
      // not necessarily this card, which keeps the order even if timers overlap.
      this.wait(faceDownFor * 1000, () => this.turnOver());
    };
    return gsap.to(card, { ...this.slot(first + index, board), ...vars, ease: 'none', onComplete });
  }

  private turnOver(): void {
    const [card, board] = this.landed.shift() ?? [];
    // The queue may already have been emptied by animationComplete or stop.
    if (!card) return;
    // Only takes the card off the list of moving cards. Otherwise a later stop would destroy a
    // card that belongs to the board.
    this.destructCard(card);
    this._elements.dealerCards.pushToBoard(card, board);
  }

  private slot(index: number, board: number): PointData {
    const row = this._elements.dealerCards;
    // The row's own position is added because the moving cards lie in the container, not in the
    // row.
    return { x: row.x + row.getBoardsPaddingX(index, board), y: row.y + row.getBoardsPaddingY(index, board) };
  }
}
