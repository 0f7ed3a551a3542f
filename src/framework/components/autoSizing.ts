import { Interfaces } from '../../core/events/Interfaces';
import type { AutoSized } from '../layout/layoutTypes';

type Abstract<T> = abstract new (...args: any[]) => T;
type Bound = '_minWidth' | '_minHeight' | '_maxWidth' | '_maxHeight';

/** Limits a length. A limit of 0 means no limit. If both limits conflict, the minimum applies. */
export const bounded = (length: number, min: number, max: number): number =>
  Math.max(max ? Math.min(length, max) : length, min);

/** Limits a length that must not exceed its space. If both limits conflict, the maximum applies. */
export const fitted = (length: number, min: number, max: number): number =>
  Math.min(Math.max(length, min), max > 0 ? max : Infinity);

/**
 * Lets an object take the size of its content, within limits. Calls `drawAutoSize` when one of these settings
 * changes.
 */
export function AutoSizeMixin<T extends Abstract<object>>(Base: T) {
  abstract class AutoSizeMixin extends Base implements AutoSized {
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
      this._isAutoSize = value;
      this.drawAutoSize();
    }

    drawAutoSize(): void {}

    private setBound(bound: Bound, value: unknown): void {
      const length = Number(value) || 0;
      if (length === this[bound]) return;
      this[bound] = length;
      this.drawAutoSize();
    }
  }

  Interfaces.mark(AutoSizeMixin, 'IAutoSize');
  return AutoSizeMixin;
}

/** The same for components. They update their layout after each change. */
export function autoSizing<T extends Abstract<{ invalidateSize(): void }>>(Base: T) {
  abstract class AutoSizing extends AutoSizeMixin(Base) {
    override drawAutoSize(): void {
      this.invalidateSize();
    }
  }
  return AutoSizing;
}

/** The same for components without limits. Their limits are always 0 and can't be set. */
export function unboundedAutoSizing<T extends Abstract<{ invalidateSize(): void }>>(Base: T) {
  abstract class UnboundedAutoSizing extends autoSizing(Base) {}
  for (const bound of ['minWidth', 'minHeight', 'maxWidth', 'maxHeight']) {
    Object.defineProperty(UnboundedAutoSizing.prototype, bound, { get: () => 0, set: () => {} });
  }
  return UnboundedAutoSizing;
}
