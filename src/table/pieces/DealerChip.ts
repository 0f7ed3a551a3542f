/*
 * Draws the dealer button with a single skin, which depends on whether the app runs on a mobile
 * device. Unlike its base class it needs no value, and its skin size comes from its own entry in
 * the configuration.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { MobileChip } from './MobileChip';

/** Dealer button. A chip without a value that takes no space in layouts. */
export class DealerChip extends MobileChip {
  static readonly SIZE_MOBILE = 'Normal';
  static readonly SIZE_DESKTOP = 'Small';

  override get width(): number {
    return 0;
  }

  override set width(_value: number) {}

  override get height(): number {
    return 0;
  }

  override set height(_value: number) {}

  override drawStyles(): void {
    if (!this._configured) return;
    this.showSkins([`dealerChip${AppInfo.mobile ? DealerChip.SIZE_MOBILE : DealerChip.SIZE_DESKTOP}`]);
  }

  protected override get sizeName(): string {
    return 'Dealer';
  }
}
