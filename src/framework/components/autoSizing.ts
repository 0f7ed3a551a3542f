import { Interfaces } from '../../core/events/Interfaces';
import '../layout/layoutTypes';

/** For components that can take the size of their content. Bounds of 0 are none. */
export function autoSizing<T extends abstract new (...args: any[]) => { invalidateSize(): void }>(Base: T) {
  abstract class AutoSizing extends Base {
    private _isAutoSize = false;
    private _minWidth = 0;
    private _minHeight = 0;
    private _maxWidth = 0;
    private _maxHeight = 0;

    get isAutoSize(): boolean {
      return this._isAutoSize;
    }

    set isAutoSize(value: boolean) {
      if (value === this._isAutoSize) return;
      this._isAutoSize = value;
      this.invalidateSize();
    }

    get minWidth(): number {
      return this._minWidth;
    }

    set minWidth(value: number) {
      if (value === this._minWidth) return;
      this._minWidth = value;
      this.invalidateSize();
    }

    get minHeight(): number {
      return this._minHeight;
    }

    set minHeight(value: number) {
      if (value === this._minHeight) return;
      this._minHeight = value;
      this.invalidateSize();
    }

    get maxWidth(): number {
      return this._maxWidth;
    }

    set maxWidth(value: number) {
      if (value === this._maxWidth) return;
      this._maxWidth = value;
      this.invalidateSize();
    }

    get maxHeight(): number {
      return this._maxHeight;
    }

    set maxHeight(value: number) {
      if (value === this._maxHeight) return;
      this._maxHeight = value;
      this.invalidateSize();
    }
  }

  Interfaces.mark(AutoSizing, 'IAutoSize');
  return AutoSizing;
}

/** For components that can take the size of their content and know no bounds: those read 0, whatever is written. */
export function unboundedAutoSizing<T extends abstract new (...args: any[]) => { invalidateSize(): void }>(
  Base: T,
) {
  abstract class UnboundedAutoSizing extends autoSizing(Base) {}
  for (const bound of ['minWidth', 'minHeight', 'maxWidth', 'maxHeight']) {
    Object.defineProperty(UnboundedAutoSizing.prototype, bound, { get: () => 0, set: () => {} });
  }
  return UnboundedAutoSizing;
}
