import { Label } from '../../controls/labels/Label';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';
import { ChipStack } from './ChipStack';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IPotChipStack: PotChipStack;
  }
}

const REFUSAL = 'Use IPotChipStack methods!';

/** Stack with the chips of several pots. Knows the amount of each pot. */
export class PotChipStack extends ChipStack {
  /** Amounts by pot. 0 is the main pot. Empty pots may have no entry. */
  readonly pots: number[] = [];
  /** Board number, starting at 1. -1 for the pots of the whole table. */
  board = -1;
  potLabel = '';

  pushToPot(amount: number, pot = 0): void {
    this.pots[pot] = BigMath.sum(this.pots[pot], amount);
    super.push(amount);
  }

  removeFromPot(amount: number, pot = 0): void {
    const rest = BigMath.sum(this.pots[pot], -amount);
    if (rest < 0) QVLog.error('[table] Stack value less then 0..', this);
    this.pots[pot] = Math.max(rest, 0);
    super.remove(amount);
  }

  override clear(): void {
    super.clear();
    this.pots.length = 0;
  }

  override push(): never {
    throw new Error(REFUSAL);
  }

  override pop(): never {
    throw new Error(REFUSAL);
  }

  override remove(): never {
    throw new Error(REFUSAL);
  }

  protected override configurateField(): Label {
    const field = new Label();
    field.isAutoSize = field.autoScale = true;
    field.format = this._configurator!.string('labelFormat');
    return field;
  }
}

Interfaces.mark(PotChipStack, 'IPotChipStack');
