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

/** What a change takes out of a pot, or puts into it. */
export interface PotChange {
  readonly pot: number;
  readonly change: number;
}

export interface Transfer {
  readonly source: ChipStack;
  readonly target: ChipStack;
  readonly amount: number;
  /** The pot that gives or gets it, where a pile holds pots. */
  readonly pot?: number;
  /** The source has as much afterwards as before: the house pays. */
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

/** The base of the animations of money. An amount leaves its pile at once, flies, and joins the other when it lands. */
export abstract class AChips extends ATween {
  protected _elements!: TableChipElements;
  private readonly flying = new Set<ChipStack>();

  init(elements: TableChipElements): void {
    this._elements = elements;
  }

  /** What is in the air is not delivered. */
  override stop(): void {
    super.stop();
    for (const stack of this.flying) this.destructChips(stack);
  }

  protected get audioPlayer(): SimpleSoundPlayer {
    return this._elements.audioPlayer;
  }

  /** The pile that holds all pots. */
  protected get pots(): PotChipStack {
    return this._elements.pots.single.main;
  }

  /** Seconds. */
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

  /** Plays the moves together; without any, the end comes at once. */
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
