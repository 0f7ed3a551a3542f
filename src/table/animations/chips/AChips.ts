import { gsap } from 'gsap';
import type { PointData } from 'pixi.js';
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import type { SimpleSoundPlayer } from '../../../assets/sound/SimpleSoundPlayer';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { ATween } from '../../../display/animation/ATween';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import { ChipStack } from '../../pieces/ChipStack';
import { PotChipStack } from '../../pieces/PotChipStack';
import type { TableChipElements } from '../../scene/TableChipElements';

/** Amount that is added to a pot or taken from it. */
export interface PotChange {
  readonly pot: number;
  readonly change: number;
}

export interface Transfer {
  readonly source: ChipStack;
  readonly target: ChipStack;
  readonly amount: number;
  /** Id of the pot, if the source or the target contains several pots. */
  readonly pot?: number;
  /** True if the amount is not taken from the source, because the house pays. */
  readonly keep?: boolean;
}

function takeOut({ source, amount, pot, keep }: Transfer): void {
  if (source instanceof PotChipStack) source.removeFromPot(amount, pot || 0);
  else if (source.value > 0 && !keep) source.remove(amount);
}

function putIn({ target, amount, pot }: Transfer): void {
  if (target instanceof PotChipStack) target.pushToPot(amount, pot || 0);
  else target.push(amount);
}

/**
 * Base class for chip animations. An amount leaves its stack at the start, and joins the other stack at the
 * end.
 */
export abstract class AChips extends ATween {
  protected _elements!: TableChipElements;
  private readonly flying = new Set<ChipStack>();

  init(elements: TableChipElements): void {
    this._elements = elements;
  }

  /** Removes moving chips without adding them to their target. */
  override stop(): void {
    super.stop();
    for (const stack of this.flying) this.destructChips(stack);
  }

  protected get audioPlayer(): SimpleSoundPlayer {
    return this._elements.audioPlayer;
  }

  /** The stack with all pots. */
  protected get pots(): PotChipStack {
    return this._elements.pots.single.main;
  }

  /** Returns the duration in seconds. */
  protected timeOf(from: PointData, to: PointData, speed = DistributorConstants.CHIP_SPEED): number {
    return DistributorConstants.getTimeByPercentSpeed(from, to, speed, this._elements.container) / 1000;
  }

  protected transferNow(transfer: Transfer): void {
    takeOut(transfer);
    putIn(transfer);
  }

  protected classicTransfer(transfer: Transfer, duration: number): gsap.core.Tween {
    takeOut(transfer);
    return this.fly(transfer.amount, transfer.source, transfer.target, duration, () => putIn(transfer));
  }

  protected fly(amount: number, from: PointData, to: PointData, duration: number, onLanded: () => void) {
    const stack = new ChipStack();
    stack.hideLabel = true;
    stack.setPosition(from.x, from.y);
    stack.push(amount);
    this.flying.add(this._elements.container.addChild(stack));
    const onComplete = () => {
      onLanded();
      this.destructChips(stack);
    };
    return gsap.to(stack, { x: to.x, y: to.y, duration, onComplete });
  }

  /** Plays all moves at the same time. Without moves, ends immediately. */
  protected playAll(moves: readonly gsap.core.Tween[]): void {
    if (moves.length) this.startSimple(moves);
    else this.animationComplete();
  }

  protected report(action: string, sound: string | null = PokerSounds.SOUND_CHIPS_MOVED_TO_POT): void {
    if (sound) this.audioPlayer.play(sound);
    this.callEvent(SimpleCall.ACTION, { action });
  }

  private destructChips(stack: ChipStack): void {
    this.flying.delete(stack);
    stack.destructor();
    stack.removeFromParent();
  }
}
