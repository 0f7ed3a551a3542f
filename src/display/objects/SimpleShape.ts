/*
 * Draws one filled shape from a `ShapeStyle` and draws it again when its size or style changes.
 * The setters for single style values all go through `change`, which writes into the style object
 * and then redraws. `drawGraphics` clears the old drawing, lets `drawFigure` build the path from
 * the figure text, and fills it. The class doesn't listen to the style, so a value written
 * directly into a style object appears only with the next redraw.
 */
import { FigureType } from '../../core/geometry/FigureType';
import { ShapeStyle, type ShapeParams } from '../../core/geometry/ShapeStyle';
import { Resolution } from '../stage/Resolution';
import { RootGraphics } from './RootGraphics';
import { drawCorners, readFigure, type Corners } from './shapeFigure';

/** Filled shape that always fills its size. See `readFigure` for the available shapes. */
export class SimpleShape extends RootGraphics {
  private _shapeStyle: ShapeStyle | undefined;

  /** A given `ShapeStyle` is used directly, not copied. */
  constructor(style?: ShapeStyle | ShapeParams | string | null) {
    super();
    if (style instanceof ShapeStyle) this._shapeStyle = style;
    else this._shapeStyle = new ShapeStyle(style ?? { figure: FigureType.RECTANGLE, color: 0, alpha: 1 });
  }

  override destructor(): void {
    // Without a style, `change` returns early, so late calls of the setters have no effect.
    this._shapeStyle = undefined;
    super.destructor();
  }

  get shapeStyle(): ShapeStyle | undefined {
    return this._shapeStyle;
  }

  set shapeStyle(value: ShapeStyle | undefined) {
    // Compares the object, not its content. Assigning the same style again after editing it
    // doesn't redraw.
    if (value === this._shapeStyle) return;
    this._shapeStyle = value;
    this.drawGraphics();
  }

  get config(): string {
    return this._shapeStyle?.config ?? '';
  }

  set config(value: string) {
    this.change('config', value);
  }

  get shapeFigure(): string {
    return this._shapeStyle?.figure || FigureType.RECTANGLE;
  }

  set shapeFigure(value: string) {
    this.change('figure', value);
  }

  get shapeColor(): number {
    return this._shapeStyle?.color || 0;
  }

  set shapeColor(value: number) {
    this.change('color', value);
  }

  get shapeAlpha(): number {
    return this._shapeStyle?.alpha || 1;
  }

  set shapeAlpha(value: number) {
    this.change('alpha', value);
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    // `setSize` has already stored the new size here, so the drawing uses the new values.
    this.drawGraphics();
    super.drawSize(horizontal, vertical);
  }

  /** If there is no size, the last drawing stays. */
  drawGraphics(): void {
    if (this.destroyed || !this.width || !this.height) return;
    // NaN stands for a missing alpha. A missing style or a NaN alpha draws opaque, while 0 is
    // kept.
    const alpha = this._shapeStyle?.alpha ?? NaN;
    this.clear();
    this.drawFigure(this.shapeFigure);
    this.fill({ color: this._shapeStyle?.color || 0, alpha: Number.isNaN(alpha) ? 1 : alpha });
  }

  /** Draws the path of a figure text. */
  drawFigure(figureConfig: string): void {
    const figure = readFigure(figureConfig, this.width, this.height, Resolution.convertStringValue);
    if (figure.kind === 'ellipse') this.ellipse(figure.x, figure.y, figure.radiusX, figure.radiusY);
    else if (figure.kind === 'corners') this.drawCustomRoundedRect(figure.radii, figure.padding);
    else if (figure.radius) {
      this.roundRect(figure.x, figure.y, figure.width, figure.height, figure.radius);
    } else this.rect(figure.x, figure.y, figure.width, figure.height);
  }

  drawCustomRoundedRect(radii: Corners, padding: number): void {
    // The edges are coordinates, not lengths. With a width of 100 and a padding of 2 the path runs
    // from 2 to 98.
    drawCorners(this, radii, padding, Math.round(this.width - padding), Math.round(this.height - padding));
    // The last curve ends on the left side above the bottom corner. Closing the path adds the left
    // edge.
    this.closePath();
  }

  private change<K extends 'config' | 'figure' | 'color' | 'alpha'>(key: K, value: ShapeStyle[K]): void {
    if (!this._shapeStyle || this._shapeStyle[key] === value) return;
    this._shapeStyle[key] = value;
    this.drawGraphics();
  }
}
