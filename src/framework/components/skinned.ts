import { Interfaces } from '../../core/events/Interfaces';
import './componentMarkers';

type Redrawn = abstract new (...args: any[]) => { invalidateStyles(): void; invalidateSize(): void };

/** For components that show a skin, or parts whose skins begin with one name: a change of it draws them anew. */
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
