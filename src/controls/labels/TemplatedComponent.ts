/*
 * Holds what a component around one label needs: the text format, the choice between a plain label
 * and a template, and the report of a measured size. Changes of the input invalidate the drawing.
 * A subclass then reads expandedLabel, hands the text to its label with fill, and calls resize
 * once the label is measured.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ComplexFormat } from '../../format/ComplexFormat';
import { autoSizing } from '../../framework/components/autoSizing';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { templated } from '../../framework/components/templated';
import type { Label } from './Label';

/** Component with one inner label. Its text is a plain label or a template. */
export abstract class TemplatedComponent extends templated(autoSizing(ComplexQVComponent)) {
  protected _format = '';

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (value === this._format) return;
    this._format = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    this.invalidateProperties();
    this.invalidateSize();
  }

  protected get expandedLabel(): string {
    return this._labelFormat
      ? ComplexFormat.getLabel(this._labelFormat, this._labelParams, this._format)
      : this._label;
  }

  protected fill(field: Label, text: string): void {
    field.label = text;
    field.shortLabelFormat = this._shortLabelFormat;
    // Without a short format the parameters are cleared, which also removes those of an earlier
    // call.
    field.labelParams = this._shortLabelFormat ? this._labelParams : null;
  }

  /** Sets the measured size. */
  protected resize(width: number, height: number): void {
    // Without this check a layout would raise RESIZE even if the measured size is the same as
    // before.
    if (width === this.width && height === this.height) return;
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(TemplatedComponent, 'IComplexLabel');
