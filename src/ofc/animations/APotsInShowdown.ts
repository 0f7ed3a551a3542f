/*
 * Animates one payment between two open-face seats and keeps their amounts in step with the moving
 * chips. Chips on the loser's pile are removed at the start, and any part that comes from the cap
 * goes through `charge`, which also shows a label. The winner is credited only when the stack
 * lands. The end is reported as SHOWDOWN_DISTRIBUTE, on which `ChineseGame` releases its queue.
 */
import { gsap } from 'gsap';
import { BigMath } from '../../core/math/BigMath';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import type { Showdown } from '../results/SeatResults';
import { CapChangeLabel } from '../seat/CapChangeLabel';
import type { ChineseSeatMobile } from '../seat/ChineseSeatMobile';
import { AChineseChips, pileOf, plateOf } from './AChineseChips';

const STEP = 0.2;

/**
 * Moves chips from the loser of a comparison to the winner. Takes them from the loser's stack on the table
 * first, then from the cap.
 */
export class APotsInShowdown extends AChineseChips {
  override distribute({ firstSeat, secondSeat, cash }: Showdown): void {
    this.stop();
    const [winner, loser] = [this.seatAt(firstSeat), this.seatAt(secondSeat)];
    // A payment of zero, or NaN, moves nothing but must still be reported, because the queue waits
    // for this action.
    if (!(cash > 0)) return this.animationComplete();
    const [from, to] = [pileOf(loser), pileOf(winner)];
    const held = loser.chips.value;
    const stack = this.createChips(cash, held ? from : plateOf(loser), false);
    const steps: gsap.core.Tween[] = [];
    if (held) {
      // With a cash of 10 and 4 on the pile, the cap pays 6 and the pile loses 4.
      if (held < cash) this.charge(loser, BigMath.sum(cash, -held));
      loser.chips.remove(Math.min(held, cash));
    } else {
      // Without a pile, the stack fades in at the plate and goes to the place of the pile first.
      // The cap is charged when it gets there.
      stack.alpha = 0;
      steps.push(
        gsap.to(stack, { alpha: 1, duration: STEP }),
        gsap.to(stack, {
          ...from,
          duration: STEP,
          delay: STEP * 2,
          onComplete: () => this.charge(loser, cash),
        }),
      );
    }
    const onComplete = () => {
      winner.chips.push(cash);
      this.release(stack);
    };
    const duration = this.timeOf(from, to, DistributorConstants.CHIP_SPEED_CHINESE);
    this.fastStart([...steps, gsap.to(stack, { ...to, duration, delay: held ? 0 : STEP, onComplete })]);
  }

  override animationComplete(): void {
    this.report(DistributorActions.SHOWDOWN_DISTRIBUTE);
  }

  /** Reduces the cap and shows this in a label. The label may stay longer than the payment. */
  private charge(seat: ChineseSeatMobile, amount: number): void {
    const { container, gameDetails } = this._elements;
    const { x, y, width, height } = seat.ballon;
    const label = new CapChangeLabel();
    seat.subtractCap(amount);
    // No field keeps the label, so this callback has to destroy it.
    label.play(container, { x, y: y + seat.y, width, height }, -amount, gameDetails?.playMode ?? '', () => {
      label.stop();
      label.destructor();
    });
  }
}
