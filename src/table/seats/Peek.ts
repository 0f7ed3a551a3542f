/*
 * Plays a show animation when the player presses the seat, and the matching hide animation when
 * the pointer is released or leaves the stage. The owner fills the card lists, and sets and lifts
 * the block around a burn.
 */
import { Subscriptions } from '../../core/events/Subscriptions';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import type { CardRecord } from '../../net/parsers/table/GameStateDataParser.actions';
import { CardStackAnimationType } from '../contracts/CardStackAnimationType';
import type { PokerSeatCardStack } from './PokerSeatCardStack';

/** Folded or burned cards of the player. They are visible while the player presses the seat. */
export class Peek {
  folded: readonly CardRecord[] = [];
  burned: readonly CardRecord[] = [];
  /** True while the animation of a burned card is running. */
  blocked = false;
  private shown: 'folded' | 'burned' | undefined;
  private readonly press = new Subscriptions(this);

  get showsFolded(): boolean {
    return this.shown === 'folded';
  }

  start(row: PokerSeatCardStack): void {
    if (this.shown || this.blocked || !(this.burned.length || this.folded.length)) return;
    const { A_SHOW_BURN_CARD, A_HIDE_BURN_CARD, A_SHOW_FOLD_CARDS, A_HIDE_FOLD_CARDS } =
      CardStackAnimationType;
    // Burned cards go first if there are both kinds.
    const isBurned = this.burned.length > 0;
    const cards = isBurned ? this.burned : this.folded;
    this.shown = isBurned ? 'burned' : 'folded';
    row.playAnimation(isBurned ? A_SHOW_BURN_CARD : A_SHOW_FOLD_CARDS, { cards });
    const end = () => {
      // Remove the stage listeners before hiding, so that a release followed by a leave ends the
      // peek only once.
      this.cancel();
      row.playAnimation(isBurned ? A_HIDE_BURN_CARD : A_HIDE_FOLD_CARDS, { cards, instantly: !isBurned });
    };
    this.press.on(Resolution.stage, { [MouseCall.UP]: end, [MouseCall.LEAVE]: end });
  }

  cancel(): void {
    this.shown = undefined;
    this.press.clear();
  }

  clear(): void {
    this.cancel();
    // Assign new lists instead of emptying the old ones, which may belong to the caller.
    this.folded = this.burned = [];
    this.blocked = false;
  }
}
