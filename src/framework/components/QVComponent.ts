import { Interfaces } from '../../core/events/Interfaces';
import { Measure } from '../../core/geometry/Measure';
import type { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { RenderManager } from '../../display/stage/RenderManager';
import { Resolution } from '../../display/stage/Resolution';
import type { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { DataSprite } from '../../display/binding/DataSprite';
import { TreeLayout } from '../layout/TreeLayout';
import './componentMarkers';

export interface LayoutElement {
  width: number;
  height: number;
  x: number;
  y: number;
}

let count = 0;

/**
 * A component that configures itself when it first reaches the stage. From then on a change only raises a flag; the
 * changes are drawn once per pass, always styles first, then properties, then the layout.
 */
export abstract class QVComponent extends DataSprite {
  static readonly DFT_ZERO_PADDING = PixelPadding.ZERO;
  static readonly DFT_ZERO_SIZE = PixelSize.ZERO;
  static readonly DFT_ZERO_POINT = PixelPoint.ZERO;

  protected readonly _componentId = ++count;
  protected _configured = false;
  /** Whether the component waits to be redrawn. */
  protected _invalidate = false;
  protected _invalidateSize = false;
  protected _invalidateStyles = false;
  protected _invalidateProperties = false;
  protected _layout: TreeLayout | undefined;

  override destructor(): void {
    this.dropLayout();
    this._invalidate = this._invalidateSize = this._invalidateStyles = this._invalidateProperties = false;
    super.destructor();
  }

  /** Runs once, on the first arrival on the stage: here components read their styles and draw their first state. */
  configurate(): void {}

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

  override eventListenerAddedToStage(event?: unknown): void {
    super.eventListenerAddedToStage(event);
    // A listener may have closed the component.
    if (this._configured || this.destroyed) return;
    this._configured = true;
    this.configurate();
  }

  /** Whoever sized the component knows its size, so "resize" is left to those that measure themselves. */
  override drawSize(_horizontal: boolean, _vertical: boolean): void {
    this.invalidateSize();
  }

  invalidateSize(): void {
    if (!this._configured || this._invalidateSize) return;
    this._invalidateSize = true;
    this.invalidate();
  }

  invalidateStyles(): void {
    if (!this._configured || this._invalidateStyles) return;
    this._invalidateStyles = true;
    this.invalidate();
  }

  invalidateProperties(): void {
    if (!this._configured || this._invalidateProperties) return;
    this._invalidateProperties = true;
    this.invalidate();
  }

  invalidate(): void {
    if (!this._configured || this._invalidate) return;
    this._invalidate = true;
    RenderManager.render(this);
  }

  /** Draws what changed, now; for callers that need to measure the component. */
  redraw(): void {
    if (!this._configured) return;
    this._invalidate = false;
    if (this.destroyed) return;
    if (this._invalidateStyles) {
      this._invalidateStyles = false;
      this.drawStyles();
    }
    if (this._invalidateProperties) {
      this._invalidateProperties = false;
      this.drawProperties();
    }
    if (this._invalidateSize) {
      this._invalidateSize = false;
      this.drawLayout();
    }
  }

  drawStyles(): void {}

  drawProperties(): void {}

  drawLayout(): void {
    this._layout?.setSize(this.width, this.height);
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

  /** For children that keep a margin outside. */
  layoutWithOutside(element: LayoutElement | null | undefined, width: number, height: number): void {
    this.layoutIt(element, width, height);
  }

  /** A style length in whole scene units; "%w" and "%h" are parts of the component's own size. */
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

  convertPixelValue(value: number, measure: string): number {
    if (measure === `${Measure.PERCENT}w`) return (value * this.width) / 100;
    if (measure === `${Measure.PERCENT}h`) return (value * this.height) / 100;
    return Resolution.convertPixelValue(value, measure);
  }

  /** Takes the layout of a style in place of the one before. */
  protected takeLayout(configurator: ControlsConfigurator): void {
    this.dropLayout();
    const config = configurator.node('treeLayout');
    if (config) this._layout = new TreeLayout(config, this);
  }

  protected dropLayout(): void {
    this._layout?.destructor();
    this._layout = undefined;
  }
}

Interfaces.mark(QVComponent, 'IQVComponent', 'IQVRender');
