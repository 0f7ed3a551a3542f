import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ComplexFormat } from '../../format/ComplexFormat';
import { autoSizing } from '../../framework/components/autoSizing';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { Label } from './Label';

/** A component around one inner label, whose text comes from a plain label or a template. */
export abstract class TemplatedComponent extends autoSizing(ComplexQVComponent) {
  protected _format = '';
  protected _label = '';
  protected _labelFormat = '';
  protected _shortLabelFormat = '';
  protected _labelParams: readonly unknown[] | null = null;

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (value === this._format) return;
    this._format = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  override get label(): string {
    return this._label;
  }

  override set label(value: string | number | null | undefined) {
    if (String(value ?? '') === this._label) return;
    this._label = String(value ?? '');
    this.invalidateComplexLabel();
  }

  /** A label template; it goes before the label. */
  get labelFormat(): string {
    return this._labelFormat;
  }

  set labelFormat(value: string | null | undefined) {
    if ((value ?? '') === this._labelFormat) return;
    this._labelFormat = value ?? '';
    this.invalidateComplexLabel();
  }

  /** What is shown where the full text has no room. */
  get shortLabelFormat(): string {
    return this._shortLabelFormat;
  }

  set shortLabelFormat(value: string | null | undefined) {
    if ((value ?? '') === this._shortLabelFormat) return;
    this._shortLabelFormat = value ?? '';
    this.invalidateComplexLabel();
  }

  get labelParams(): readonly unknown[] | null {
    return this._labelParams;
  }

  set labelParams(value: readonly unknown[] | null | undefined) {
    if ((value ?? null) === this._labelParams) return;
    this._labelParams = value ?? null;
    this.invalidateComplexLabel();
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
    field.labelParams = this._shortLabelFormat ? this._labelParams : null;
  }

  /** Takes the size that it has measured. */
  protected resize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(TemplatedComponent, 'IComplexLabel');
