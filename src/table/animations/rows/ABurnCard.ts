/*
 * Takes discarded cards out of a seat's row and burns each inside its own Spine clip, while a
 * timeline moves the remaining cards together. The map of burning clips links the two ends: ignite
 * adds an entry, putOut removes it and gives back both card and clip. BURN_CARD_COMPLETE is raised
 * when the map is empty again, or when the animation is stopped.
 */
import type { SpineClip } from '../../../assets/clips/SpineClip';
import { SkinsManager } from '../../../assets/skins/SkinsManager';
import { CardConstants } from '../../../controls/cards/CardConstants';
import { CardsPool } from '../../../controls/cards/CardsPool';
import type { MobileCard } from '../../../controls/cards/MobileCard';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Direction } from '../../../core/geometry/Direction';
import { MathQV } from '../../../core/utils/MathQV';
import { Resolution } from '../../../display/stage/Resolution';
import { Themes } from '../../../display/style/Themes';
import { SeatCardStackActions } from '../../contracts/SeatCardStackActions';
import type { PokerSeatCardStack, RowPlay } from '../../seats/PokerSeatCardStack';
import { ARow, slotX } from './ARow';

const SKIN = 'burnCard';
const SLOT = 'slot_for_card';
const ANIMATION = 'Burning';

/** Burns discarded cards. The other cards close the gap. */
export class ABurnCard extends ARow {
  /**
   * Owns the cards while they burn, because they are no longer in `row.cards`.
   */
  private readonly burning = new Map<SpineClip, MobileCard>();

  play({ owner: row, cards = [], mainSeat }: RowPlay): void {
    // Start from the right, so that the indexes of the remaining cards don't change.
    for (const { id, value } of cards.toSorted((one, other) => other.id - one.id)) {
      // A negative id, or one past the end of the row, gives no card and is skipped.
      const [card] = id >= 0 ? row.cards.splice(id, 1) : [];
      // Card backs at other seats are small.
      const size = mainSeat ? 1.3 : 1.4 * (value === CardConstants.BACK ? 0.6 : 1);
      // With a constrainScale of 1, the flames get 0.65 at the main seat, 0.7 for an open card
      // elsewhere and 0.42 for a card back.
      if (card) this.ignite(row, card, 0.5 * Resolution.constrainScale * size);
    }
    const timeline = this.startTimeline({ defaults: { duration: 0.15, ease: 'sine.out' } });
    row.cards.forEach((card, slot) =>
      timeline.to(card, { x: slotX(row, card, slot, row.cards.length) }, 0.18),
    );
    // If no card was found, no clip will ever complete, so the end has to be reported here.
    if (!this.burning.size) this.report();
  }

  override stop(): void {
    super.stop();
    // putOut deletes entries during this loop, which a Map iterator allows.
    for (const clip of this.burning.keys()) this.putOut(clip);
    this.report();
  }

  private ignite(row: PokerSeatCardStack, card: MobileCard, scale: number): void {
    const clip = SkinsManager.getSkin(Themes.COMMON, SKIN) as SpineClip;
    clip.clickable = false;
    clip.scaleX = clip.scaleY = scale;
    clip.setPosition(Math.floor(card.x + card.width / 2), Math.floor(card.y + card.height / 2));
    // The clip takes the card's place in the drawing order, so the index must be read before the
    // card leaves the row.
    row.addChildAt(clip, row.getChildIndex(card));
    card.removeFromParent();
    clip.addEvent(SimpleCall.COMPLETE, () => {
      this.putOut(clip);
      if (!this.burning.size) this.report();
    });
    clip.addEvent(
      SimpleCall.SOUND,
      (_type: string, _clip: unknown, { name, volume }: { name: string; volume: number }) => {
        const player = row.getSoundPlayer();
        // A missing player counts as volume 0, and then nothing is played.
        const loudness = MathQV.round((player?.volume ?? 0) * volume, 2);
        if (loudness) player?.play(`sound-${SKIN}-${name}`, 0, loudness);
      },
    );
    clip.injectElement(SLOT, card, null, Direction.CENTER, false, true);
    // Undo the scale of the flames, so that the card keeps its size.
    card.parent!.scale.set(1 / scale);
    // The entry must exist before the clip can complete, because putOut looks up the card by its
    // clip.
    this.burning.set(clip, card);
    clip.play(ANIMATION);
  }

  private putOut(clip: SpineClip): void {
    CardsPool.destruct(this.burning.get(clip)!);
    this.burning.delete(clip);
    // Handlers are removed before the clip stops, so that stopping can't lead to a second putOut,
    // when the map no longer has the card.
    clip.removeEvents();
    clip.stop();
    SkinsManager.storeSkin(clip);
  }

  private report(): void {
    this.callEvent(SimpleCall.ACTION, { action: SeatCardStackActions.BURN_CARD_COMPLETE });
  }
}
