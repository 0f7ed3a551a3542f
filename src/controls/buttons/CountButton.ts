/*
 * Shows a number in a badge next to the text and reserves room for it in the layout. A new value
 * of `data` goes through takeCount and refreshCounter, which animates the badge and sets the
 * count. The count decides whether the layout keeps space free, so it drops to 0 only when the
 * badge has gone.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { Direction } from '../../core/geometry/Direction';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import { CountIcon } from './CountIcon';
import { TButton } from './TButton';

/**
 * Button with a count badge. The badge appears when `data` changes from 0 and disappears when `data` is 0
 * again.
 */
export class CountButton extends TButton {
  static readonly CS_COUNT_SIZE = 'countSize';
  static readonly CS_COUNT_OFFSET = 'countOffset';
  static readonly CS_COUNT_DIRECTION = 'countDirection';

  protected readonly _badge = new CountIcon();
  /** All badges that show the count. */
  protected readonly _badges = [this._badge];
  protected _countSize = PixelSize.ZERO;
  private _countOffset = PixelPoint.ZERO;
  private _countDirection = '';

  override destructor(): void {
    for (const badge of this._badges) badge.destructor();
    super.destructor();
  }

  override configurate(): void {
    for (const badge of this._badges) {
      badge.theme = this.theme;
      this.addElement(badge);
    }
    super.configurate();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    this._countSize = configurator.size(CountButton.CS_COUNT_SIZE, PixelSize.ZERO);
    this._countOffset = configurator.point(CountButton.CS_COUNT_OFFSET, PixelPoint.ZERO);
    this._countDirection = configurator.string(CountButton.CS_COUNT_DIRECTION);
  }

  get skinCountFon(): string {
    return this._badge.skinFon;
  }

  set skinCountFon(value: string) {
    for (const badge of this._badges) badge.skinFon = value;
  }

  get skinCountNum(): string {
    return this._badge.skinNum;
  }

  set skinCountNum(value: string) {
    for (const badge of this._badges) badge.skinNum = value;
  }

  /** The number on the badge. To show or hide the badge, set `data`. */
  get count(): number {
    return this._badge.count;
  }

  set count(value: number) {
    for (const badge of this._badges) badge.count = value;
    // The layout depends on whether the count is above 0, so the text may have to move.
    if (this._configured) this.drawLayout();
  }

  get data(): number {
    return this.count;
  }

  set data(value: unknown) {
    // Rounds down and turns what isn't a number into 0: "3.7" gives 3, and "abc" gives 0.
    this.takeCount(Math.floor(Number(value)) || 0);
  }

  refreshCounter(instantly: boolean, value: number): void {
    this.refreshBadge(this._badge, instantly, value);
    // A 0 that isn't instant is left to the callback in refreshBadge, so the old number stays
    // readable during the animation.
    if (value || instantly) this.count = value;
  }

  applyPrizes(value: number): void {
    this.count = value;
  }

  override drawLayout(): void {
    const padding = this._padding;
    const { top, left, right, bottom, gap } = padding.convert(this.conv, this);
    const { width, height } = this._countSize.convert(this.conv, this);
    const onLeft = this._countDirection === Direction.LEFT;
    const onRight = this._countDirection === Direction.RIGHT;
    // Widens the padding on the badge's side for this layout only. With a width of 100, a right
    // padding of 10 and a badge 20 wide on the right, the text ends at 70, where the badge starts.
    if (this.count > 0 && (onLeft || onRight)) {
      const sides = [top, left + (onLeft ? width : 0), right + (onRight ? width : 0), bottom, gap];
      this._padding = new PixelPadding(...sides.map(String));
    }
    super.drawLayout();
    // Without this, each layout would add the badge's width again: 10, 30, 50.
    this._padding = padding;
    const offset = this._countOffset.convert(this.conv, this);
    const x = onLeft ? left : onRight ? this.width - width - right : (this.width - width) / 2;
    this._badge.place(x + offset.x, (this.height - height) / 2 + offset.y, width, height);
  }

  protected takeCount(value: number): void {
    this.refreshCounter(false, value);
  }

  /** Shows or hides a badge. A badge keeps its old number while it disappears. */
  protected refreshBadge(badge: CountIcon, instantly: boolean, value: number): void {
    // Settled means that the badge already has its final alpha and nothing is moving, so a change
    // from 3 to 4 doesn't replay the appearance.
    const settled = badge.alpha === (value ? 1 : 0) && !badge.animating;
    if (!settled) badge.reveal(value !== 0, instantly, value ? undefined : () => this.applyPrizes(0));
    else if (!value) this.applyPrizes(0);
  }
}

Interfaces.mark(CountButton, 'IDataElement');
