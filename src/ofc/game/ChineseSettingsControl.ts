/*
 * Adds two entries to the settings map of the base table control: one passes a changed animation
 * speed on, the other only marks the theme as pending.
 */
import { PokerSettings } from '../../core/settings/PokerSettings';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import { TableSettingsControl, type SettingsMap } from '../../table/game/TableSettingsControl';

/** Applies changed settings to an open-face table. */
export class ChineseSettingsControl extends TableSettingsControl {
  protected override createSettingsMap(): SettingsMap {
    return {
      ...super.createSettingsMap(),
      // A value that isn't a number becomes 0.
      [PokerSettings.ANIMATION_SPEED]: speed => DistributorConstants.applyChineseSpeed(Number(speed) || 0),
      [PokerSettings.THEME_CHINESE]: () => (this.pending.theme = true),
    };
  }
}
