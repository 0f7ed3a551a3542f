/*
 * Builds a mixin that gives a component class a plain label, two label templates and the
 * parameters for them. The setters compare a new value with the stored one and, if it differs, ask
 * the component to build its text again. The mixin only holds the values; drawing them is left to
 * the component.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { Screening } from '../../core/xml/Screening';
import './componentMarkers';
import type { QVComponent } from './QVComponent';

type Template = '_label' | '_labelFormat' | '_shortLabelFormat';

/** Adds a text to a component: a plain label or a label template. The template has priority. */
export function templated<T extends abstract new (...args: any[]) => QVComponent>(Base: T) {
  abstract class Templated extends Base {
    protected _label = '';
    protected _labelFormat = '';
    protected _shortLabelFormat = '';
    protected _labelParams: readonly unknown[] | null = null;

    override get label(): string {
      return this._label;
    }

    override set label(value: string | number | null | undefined) {
      this.change('_label', Screening.convertToRawString(value ?? ''));
    }

    get labelFormat(): string {
      return this._labelFormat;
    }

    set labelFormat(value: string | null | undefined) {
      this.change('_labelFormat', value);
    }

    /** Shown if there is not enough space for the full text. */
    get shortLabelFormat(): string {
      return this._shortLabelFormat;
    }

    set shortLabelFormat(value: string | null | undefined) {
      this.change('_shortLabelFormat', value);
    }

    get labelParams(): readonly unknown[] | null {
      return this._labelParams;
    }

    set labelParams(value: readonly unknown[] | null | undefined) {
      // Compares by reference, so changing entries of the same array goes unnoticed; pass a new
      // array instead. Null and undefined count as equal.
      if ((value ?? null) === this._labelParams) return;
      this._labelParams = value ?? null;
      this.rebuild();
    }

    private change(key: Template, value: string | null | undefined): void {
      const text = String(value ?? '');
      if (text === this[key]) return;
      this[key] = text;
      this.rebuild();
    }

    private rebuild(): void {
      // The finished class needs the IComplexLabel marker, which this mixin doesn't add.
      Interfaces.cast(this, 'IComplexLabel')!.invalidateComplexLabel();
    }
  }
  return Templated;
}
