/*
 * Builds a column of chip pictures from a text of denominations, again at each change of size. The
 * size of a chip and the index of its picture come from the configuration of the chips.
 */
import { InteractiveContainer } from '../src/display/objects/InteractiveContainer';
import { ControlsConfigurator } from '../src/display/style/ControlsConfigurator';
import { StatePicture } from './StatePicture';

/** How much higher each chip lies. */
const STEP = 6;

/** Chips on top of each other, the lowest first. */
export class ChipColumn extends InteractiveContainer {
  /** Denominations, "25|5|5". */
  values = '';

  override drawSize(horizontal: boolean, vertical: boolean): void {
    super.drawSize(horizontal, vertical);
    for (const child of this.removeChildren()) child.destroy();
    const config = ControlsConfigurator.link('PokerChip', '', 'com');
    const known = config.array('values') ?? [];
    const { width, height } = config.node('sizes/Normal')!.$ as { width: string; height: string };
    this.values.split('|').forEach((value, index) => {
      const chip = new StatePicture();
      chip.skin = 'chipFaceNormal';
      chip.state = String(known.indexOf(value));
      this.addChild(chip);
      chip.setSize(Number(width), Number(height));
      // Counts up from the lower edge: in a column 100 high, chips of height 40 lie at 60, 54 and
      // 48.
      chip.setPosition(0, this.height - Number(height) - index * STEP);
    });
  }
}
