import { Interfaces } from '../../core/events/Interfaces';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';

/**
 * Base class of the statistics panel and its blocks. The prefixes of skins and formats can't change after
 * configuration.
 */
export abstract class HudPart extends ComplexQVComponent {
  private _skin = '';
  private _format = '';

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    this.refuseLateChange();
    this._skin = value;
  }

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    this.refuseLateChange();
    this._format = value;
  }

  private refuseLateChange(): void {
    if (this._configured) throw new Error('This cannot change once the part is configured');
  }
}

Interfaces.mark(HudPart, 'ISkinned', 'IFormated');
