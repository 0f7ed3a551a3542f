import { Interfaces } from '../../core/events/Interfaces';
import { Measure } from '../../core/geometry/Measure';
import type { Padding } from '../../core/geometry/Padding';
import type { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { Resolution } from '../../display/stage/Resolution';
import type { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { TreeLayout } from '../layout/TreeLayout';
import './componentMarkers';
import { RedrawnSprite } from './RedrawnSprite';

export interface LayoutElement {
  width: number;
  height: number;
  x: number;
  y: number;
}

let count = 0;

/** Base of components: lays out its parts and reads lengths from its styles. */
export abstract class QVComponent extends RedrawnSprite {
  static readonly DFT_ZERO_PADDING = PixelPadding.ZERO;
  static readonly DFT_ZERO_SIZE = PixelSize.ZERO;
  static readonly DFT_ZERO_POINT = PixelPoint.ZERO;

  protected readonly _componentId = ++count;
  /** Settings of its style. Set when the component reads them. */
  protected _configurator: ControlsConfigurator | undefined;

  override destructor(): void {
    super.destructor();
    this._configurator = undefined;
  }

  override toString(): string {
    const info = Object.entries(this.toStringInfo()).filter(([, value]) => value !== false);
    return ObjectUtils.toStringer(this.toClassName(), Object.fromEntries(info));
  }

  toStringInfo(): Record<string, unknown> {
    return {
      id: this._componentId,
      styles: this._invalidateStyles,
      properties: this._invalidateProperties,
      size: this._invalidateSize,
    };
  }

  /**
   * Raises no "resize" event, because the caller already knows the size. Components that measure themselves
   * raise it.
   */
  override drawSize(_horizontal: boolean, _vertical: boolean): void {
    this.invalidateSize();
  }

  override invalidate(): void {
    if (this._configured) super.invalidate();
  }

  override redraw(): void {
    if (this._configured) super.redraw();
  }

  layoutIt(element: LayoutElement | null | undefined, width: number, height: number): void {
    if (!element) return;
    if (Interfaces.check(element, 'IFastResize')) element.setSize(width, height);
    else {
      element.width = width;
      element.height = height;
    }
  }

  moveIt(element: LayoutElement | null | undefined, x: number, y: number): void {
    if (!element) return;
    if (Interfaces.check(element, 'IFastPosition')) element.setPosition(x, y);
    else {
      element.x = x;
      element.y = y;
    }
  }

  /** For children with a margin outside their size. */
  layoutWithOutside(element: LayoutElement | null | undefined, width: number, height: number): void {
    this.layoutIt(element, width, height);
  }

  /**
   * Returns a style length in whole scene units. "%w" and "%h" are percentages of the component's own size.
   */
  conv(pixel: Pixel | null | undefined): number {
    return Math.round(this.convAbs(pixel));
  }

  convAbs(pixel: Pixel | null | undefined): number {
    if (!pixel) return 0;
    let result = this.convertPixelValue(pixel.value, pixel.valueMeasure);
    if (pixel.min > 0) result = Math.max(result, this.convertPixelValue(pixel.min, pixel.minMeasure));
    if (pixel.max > 0) result = Math.min(result, this.convertPixelValue(pixel.max, pixel.maxMeasure));
    return result;
  }

  /**
   * Returns a padding of the style in scene units. The next call overwrites it, so copy values that you keep.
   */
  protected paddingOf(key = 'padding', byDefault = PixelPadding.ZERO): Padding {
    return this._configurator!.padding(key, byDefault).convert(this.conv, this);
  }

  protected sizeOf(key: string): readonly [width: number, height: number] {
    const { width, height } = this._configurator!.size(key, PixelSize.ZERO);
    return [this.conv(width), this.conv(height)];
  }

  convertPixelValue(value: number, measure: string): number {
    if (measure === `${Measure.PERCENT}w`) return (value * this.width) / 100;
    if (measure === `${Measure.PERCENT}h`) return (value * this.height) / 100;
    return Resolution.convertPixelValue(value, measure);
  }

  /** Replaces the layout with the one of the style. */
  protected takeLayout(configurator: ControlsConfigurator): void {
    this.dropLayout();
    const config = configurator.node('treeLayout');
    if (config) this._layout = new TreeLayout(config, this);
  }
}

Interfaces.mark(QVComponent, 'IQVComponent', 'IQVRender');
