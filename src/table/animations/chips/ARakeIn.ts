import type { PointData } from 'pixi.js';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { DistributorActions } from '../../contracts/DistributorActions';
import { AChips, type PotChange } from './AChips';

/** Moves the rake from the pots to the button of the table's menu, which then shows the amount. */
export class ARakeIn extends AChips {
  override distribute({ rake }: { rake: readonly PotChange[] }, instantly = false): void {
    this.stop();
    const { pots } = this;
    const target =
      instantly || ClientPermissions.checkPermission(Permissions.HIDE_RAKE_ON_TABLE)
        ? undefined
        : this.target;
    const moves = rake.flatMap(({ pot, change }) => {
      if (!(change > 0)) return [];
      pots.removeFromPot(change, pot || 0);
      const show = () => this._elements.gameSettingsPanelMobile?.rakeAnimation(change);
      return target ? this.fly(change, pots, target, this.timeOf(pots, target), show) : [];
    });
    this.playAll(moves);
  }

  override animationComplete(): void {
    this.report(DistributorActions.RAKE_DISTRIBUTE);
  }

  /** Centre of the button, which is outside the scene and has another scale. */
  private get target(): PointData | undefined {
    const button = this._elements.gameSettingsPanelMobile?.buttonOpen;
    return button && this._elements.container.toLocal({ x: button.width / 2, y: button.width / 2 }, button);
  }
}
