/*
 * Stores four size bounds and a switch, and calls drawAutoSize when one of them changes. That
 * method is empty here, so a class that uses the mixin overrides it to do the resizing. The bounds
 * aren't applied here either; that is the job of the separate function, which applies the maximum
 * last. If the bounds conflict, the maximum therefore wins: length 50 with bounds 100 and 80 gives
 * 80.
 */
import { Interfaces } from '../../core/events/Interfaces';
import type { Constructor } from '../../display/binding/SimpleDataRootMixin';
import type { AutoSized } from '../../framework/layout/layoutTypes';

type Bound = '_minWidth' | '_minHeight' | '_maxWidth' | '_maxHeight';

/** A length within its bounds; a bound of 0 is none. */
export const bounded = (length: number, min: number, max: number): number =>
  Math.min(min > 0 ? Math.max(length, min) : length, max > 0 ? max : Infinity);

/** Lets an object take the size of its content, within bounds. */
export function AutoSizeMixin<T extends Constructor>(Base: T) {
  class AutoSizeMixin extends Base implements AutoSized {
    /**
     * Subclasses can write these fields directly, but then drawAutoSize doesn't run.
     */
    protected _isAutoSize = false;
    protected _minWidth = 0;
    protected _minHeight = 0;
    protected _maxWidth = 0;
    protected _maxHeight = 0;

    get minWidth(): number {
      return this._minWidth;
    }

    set minWidth(value: number) {
      this.setBound('_minWidth', value);
    }

    get minHeight(): number {
      return this._minHeight;
    }

    set minHeight(value: number) {
      this.setBound('_minHeight', value);
    }

    get maxWidth(): number {
      return this._maxWidth;
    }

    set maxWidth(value: number) {
      this.setBound('_maxWidth', value);
    }

    get maxHeight(): number {
      return this._maxHeight;
    }

    set maxHeight(value: number) {
      this.setBound('_maxHeight', value);
    }

    get isAutoSize(): boolean {
      return this._isAutoSize;
    }

    set isAutoSize(value: boolean) {
      if (value === this._isAutoSize) return;
      // Stored before the call, because drawAutoSize must see the new value.
      this._isAutoSize = value;
      this.drawAutoSize();
    }

    /** Runs after every change of a bound or of the switch. */
    drawAutoSize(): void {}

    private setBound(bound: Bound, value: unknown): void {
      // Converts text such as "120" first, so that an equal bound in another type doesn't cause a
      // redraw.
      const length = Number(value);
      if (length === this[bound]) return;
      this[bound] = length;
      this.drawAutoSize();
    }
  }

  Interfaces.mark(AutoSizeMixin, 'IAutoSize');
  return AutoSizeMixin;
}
