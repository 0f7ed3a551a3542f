/*
 * Gives a count button a second badge near its top right corner, at an offset read from the style.
 * The badge of the base class is visible only past half of the progress.
 */
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { CountButton } from './CountButton';
import { CountIcon } from './CountIcon';
import { minimizable } from './minimizable';

/** Count button of a collapsible menu. When it is minimized, the badge is in a corner. */
export class MinimizableCountButton extends minimizable(CountButton) {
  static readonly CS_MINIMIZED_COUNT_OFFSET = 'minimizedCountOffset';

  private readonly _smallBadge = new CountIcon();
  private _smallOffset = PixelPoint.ZERO;

  constructor() {
    super();
    this._badges.push(this._smallBadge);
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const key = MinimizableCountButton.CS_MINIMIZED_COUNT_OFFSET;
    this._smallOffset = this._configurator!.point(key, PixelPoint.ZERO);
  }

  override setProgress(share: number): void {
    const pops = share === 1 && this.count > 0;
    this._smallBadge.reveal(pops, !pops);
    super.setProgress(share);
  }

  refreshMinimizableCounter(instantly: boolean, value: number): void {
    this.refreshBadge(this._smallBadge, instantly, value);
  }

  override drawProperties(): void {
    super.drawProperties();
    this._badge.visible = this._progress > 0.5;
  }

  override drawLayout(): void {
    super.drawLayout();
    const { width, height } = this._countSize.convert(this.conv, this);
    const { x, y } = this._smallOffset.convert(this.conv, this);
    // The x offset counts inwards from the right edge: in a button 100 wide, a badge 20 wide with
    // an offset of 5 is at 75.
    this._smallBadge.place(this.width - width - x, y, width, height);
  }

  protected override takeCount(value: number): void {
    if (this._progress === 0) this.refreshMinimizableCounter(false, value);
    // The main badge gets the new value at any progress, but changes with an animation only at
    // exactly 1.
    this.refreshCounter(this._progress !== 1, value);
  }
}
