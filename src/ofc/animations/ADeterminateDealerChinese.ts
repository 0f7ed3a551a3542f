import { gsap } from 'gsap';
import { CardConstants } from '../../controls/cards/CardConstants';
import type { MobileCard } from '../../controls/cards/MobileCard';
import { ATween } from '../../display/animation/ATween';
import { Resolution } from '../../display/stage/Resolution';
import type { Change } from '../../sessions/table/state/records';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import { AChineseCards } from './AChineseCards';

/** Number of frames for which the cards are visible if there is no animation. */
const INSTANT_FRAMES = 120;
const FADE = 0.05;
const FADE_STEP = 0.07;

/** Shows an open card beside each player's front row. All fade out, the card of the new dealer last. */
export class ADeterminateDealerChinese extends AChineseCards {
  override distribute({ dealer, card: records }: Change<'getDetermineDealer'>, instantly = false): void {
    const { seats, shuffler } = this._elements;
    const moves = records.flatMap(({ seat: index, value }) => {
      const seat = seats[index];
      const [first, second, last] = seat?.frontHits ?? [];
      if (!seat || !first || !second || !last) return [];
      const own = seat.chinaIndex === 0;
      const step = second.x - first.x;
      const spot = {
        // The card is on the left of the row. The player's own row and rows at the table's left edge only
        // have space on the right.
        x: own || first.x < step ? last.x + step : first.x - step,
        y: first.y + seat.y,
        width: first.width,
        height: first.height,
      };
      const size = own ? CardConstants.SIZE_PUPER : CardConstants.SIZE_NORMAL;
      const card = this.launch(value, { size, from: instantly ? spot : shuffler, faceUp: true });
      card.id = index;
      card.smartScale = spot.width / card.width;
      if (instantly) return [];
      return this.moveCard(card, spot, {
        duration: this.timeOf(shuffler, first, DistributorConstants.SPEED_IN_PLAYER),
        onStart: () => this.playSound(),
        onComplete: () => this.report(DistributorActions.PLAYER_CARD_DISTRIBUTE, { card }),
      });
    });
    if (!moves.length) return this.waitFrames(INSTANT_FRAMES, () => this.animationComplete());
    const losers = this._cards.filter(card => card.id !== dealer);
    const winners = this._cards.filter(card => card.id === dealer);
    this.startSimple(
      moves,
      ATween.delayedCall(0.04, () => losers.forEach(card => (card.state = CardConstants.STATE_DISABLE))),
      ATween.delayedCall(1, this.foldCards, [losers], this),
      ATween.delayedCall(1, this.foldCards, [winners], this),
    );
  }

  override animationComplete(): void {
    this.stop();
    for (const seat of this._elements.seats) seat.clear();
    this.report(DistributorActions.DETERMINATE_DEALER);
  }

  private foldCards(cards: readonly MobileCard[]): void {
    for (const card of cards) {
      const delay = FADE_STEP * this._cards.indexOf(card);
      Resolution.registerAnimation(gsap.to(card, { alpha: 0, duration: FADE, delay, ease: 'none' }));
    }
  }
}
