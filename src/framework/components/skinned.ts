import { Interfaces } from '../../core/events/Interfaces';
import './componentMarkers';

type Redrawn = abstract new (...args: any[]) => { invalidateStyles(): void; invalidateSize(): void };

/**
 * Adds a skin to a component. The component is redrawn when the skin changes. The skin may also be the start
 * of several skin names.
 */
export function skinned<T extends Redrawn>(Base: T) {
  abstract class Skinned extends Base {
    protected _skin = '';

    get skin(): string {
      return this._skin;
    }

    set skin(value: string) {
      if (value === this._skin) return;
      this._skin = value;
      this.invalidateStyles();
      this.invalidateSize();
    }
  }
  Interfaces.mark(Skinned, 'ISkinned');
  return Skinned;
}
