/*
 * Gives chip animations the table coordinates of seats and the chip stacks that they move.
 * `createChips` records each new stack in `stacks`, and `release` takes it out again and destroys
 * it. That record lets `stop` clear away the stacks that are still on the table.
 */
import type { PointData } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { required } from '../../sessions/table/state/records';
import { AChips } from '../../table/animations/chips/AChips';
import { ChipStack } from '../../table/pieces/ChipStack';
import type { ChineseSeatMobile } from '../seat/ChineseSeatMobile';

/** The player's own seat has an offset. Add it to get table coordinates. */
export const pileOf = ({ chips, y }: ChineseSeatMobile): PointData => ({ x: chips.x, y: chips.y + y });

/**
 * The centre of `ballon` in table coordinates: x 10 and width 40 give 30.
 */
export const plateOf = ({ ballon, y }: ChineseSeatMobile): PointData => ({
  x: ballon.x + ballon.width / 2,
  y: ballon.y + ballon.height / 2 + y,
});

/** Base class for chip animations at an open-face table, where chips move between seats. */
export abstract class AChineseChips extends AChips {
  private readonly stacks = new Set<ChipStack>();

  override stop(): void {
    super.stop();
    // `release` deletes from the set during the loop, which a Set allows without skipping entries.
    for (const stack of this.stacks) this.release(stack);
  }

  protected seatAt(index: number): ChineseSeatMobile {
    return required(Interfaces.cast(this._elements.seats[index], 'IChineseSeat'), `seat ${index}`);
  }

  protected createChips(amount: number, { x, y }: PointData, labelled: boolean): ChipStack {
    const stack = new ChipStack();
    stack.hideLabel = !labelled;
    stack.setMode(this._elements.gameDetails?.playMode ?? '');
    stack.setPosition(x, y);
    stack.push(amount);
    // `addChild` returns the stack, so it is shown and recorded in one step. A stack that isn't
    // recorded would outlive `stop`.
    this.stacks.add(this._elements.container.addChild(stack));
    return stack;
  }

  protected release(stack: ChipStack): void {
    this.stacks.delete(stack);
    stack.destructor();
    stack.removeFromParent();
  }
}
