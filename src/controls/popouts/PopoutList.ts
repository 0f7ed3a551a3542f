/*
 * Sizes a list to its rows for use in a popout. Changes to the data, the row limits or the static
 * width invalidate the size, and drawLayout then works out both dimensions and reports a real
 * change with a resize event. With the autoSize style, a hidden cell is bound to each item in turn
 * to find the widest row. The direction of the popout goes to the background, whose pointer size
 * returns through getPadding into the measured width.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Padding } from '../../core/geometry/Padding';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import type { IPopoutComponent, PopoutPlace } from '../../display/popout/PopoutLayouter';
import type { IListCell } from '../contracts/listMarkers';
import { Style } from '../contracts/Style';
import { List } from '../lists/List';
import { PopoutBackground } from './PopoutBackground';
import { withPointer } from './popoutSides';

/** List in the popout of a combo box. It fits the height of its rows. The width is set or fits the rows. */
export class PopoutList extends List implements IPopoutComponent {
  private _minSize = 0;
  private _maxSize = 0;
  private _staticWidth = 0;
  private _popout: PopoutPlace | undefined;
  /** Invisible cell that measures the rows. */
  private _demoAutoCell: IListCell | undefined;

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._padding = this._configurator!.padding('insidePadding', this._padding);
  }

  /** The minimum number of rows in the height of the list. Only used with `maxSize`. */
  get minSize(): number {
    return this._minSize;
  }

  set minSize(value: number) {
    if (value === this._minSize) return;
    this._minSize = value;
    this.invalidateSize();
  }

  /** The maximum number of rows in the height of the list. 0 means all rows. */
  get maxSize(): number {
    return this._maxSize;
  }

  set maxSize(value: number) {
    if (value === this._maxSize) return;
    this._maxSize = value;
    this.invalidateSize();
  }

  /**
   * The outer width when autoSize is off or the list is empty. Otherwise the measured width
   * replaces it.
   */
  get staticWidth(): number {
    return this._staticWidth;
  }

  set staticWidth(value: number) {
    if (value === this._staticWidth) return;
    this._staticWidth = value;
    this.invalidateSize();
  }

  override get isAutoSize(): boolean {
    return true;
  }

  override set isAutoSize(_value: boolean) {}

  /**
   * Ignores sizes from outside, because drawLayout sets the size through renderSize.
   */
  override setSize(): void {}

  getOutsidePadding(): PixelPadding {
    return this._configurator?.padding(Style.OUTSIDE_PADDING) ?? PixelPadding.ZERO;
  }

  setPopoutDirection(place: PopoutPlace): void {
    // The place is stored and the background drawn before the layout, because getPadding needs
    // both the side and the pointer size of the current skin.
    this._popout = place;
    this.background?.setPopoutDirection(place);
    this.drawLayout();
  }

  override eventListenerDataChange(): void {
    super.eventListenerDataChange();
    this.invalidateSize();
  }

  override drawLayout(): void {
    if (!this._scroller) return;
    const { width, height, length } = this;
    // With minSize 3 and maxSize 8, 2 items give 3 rows, 5 give 5 and 20 give 8. If minSize is
    // larger than maxSize, maxSize wins.
    const rows = this._maxSize ? Math.min(this._maxSize, Math.max(length, this._minSize)) : length;
    // Without a data provider the height is that of 0 rows, whatever minSize is.
    this.renderSize(this.measureWidth(), this.getAutoHeight(this._dataProvider ? rows : 0));
    super.drawLayout();
    // Compares with the size read before renderSize, so a layout that changes nothing raises no
    // event.
    if (width !== this.width || height !== this.height) this.callEvent(SimpleCall.RESIZE);
  }

  protected override configurateContent(): void {
    super.configurateContent();
    if (!this._configurator!.boolean('autoSize')) return;
    // Create the cell now, while the list is on the stage. Otherwise the cell couldn't read its style.
    const cell = (this._demoAutoCell = this.createCell());
    if (Interfaces.check(cell, 'IAutoSize')) cell.isAutoSize = true;
    cell.visible = false;
    this._content!.addChild(cell);
  }

  protected override createBackground(): PopoutBackground {
    return new PopoutBackground();
  }

  protected override getPadding(): Padding {
    const padding = super.getPadding();
    const pointer = this.background?.getPointerSize();
    return pointer ? withPointer(padding, this._popout, pointer) : padding;
  }

  private get background(): PopoutBackground | undefined {
    return this._background as PopoutBackground | undefined;
  }

  private measureWidth(): number {
    const { _demoAutoCell: cell, _configurator: style } = this;
    if (!cell || !style || !this.length) return this._staticWidth;
    this.drawCellStyle(cell);
    let widest = 0;
    for (const item of this._dataProvider!.toArray()) {
      this.bindCell(cell, item);
      // Redraws at once, because the width is read on the next line and would otherwise belong to
      // the previous item.
      if (Interfaces.check(cell, 'IQVRender')) cell.redraw();
      widest = Math.max(widest, Math.ceil(cell.width));
    }
    const { left, right } = this.getPadding();
    const width = Math.max(widest + left + right, this.conv(style.pixel('minWidth')));
    // The maximum is applied last, so it beats minWidth. A row of 180 with padding 10 and 10 gives
    // 200, minWidth 240 raises it to 240, and maxWidth 220 cuts it to 220. A maxWidth of 0 means
    // no limit.
    return Math.min(width, this.conv(style.pixel('maxWidth')) || Infinity);
  }
}

Interfaces.mark(PopoutList, 'IPopoutComponent');
