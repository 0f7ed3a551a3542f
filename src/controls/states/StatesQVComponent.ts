import { Interfaces } from '../../core/events/Interfaces';
import { skinned } from '../../framework/components/skinned';
import { StyledQVComponent } from '../../framework/components/StyledQVComponent';

/** A styled component with the names of a skin, a text format and a state; subclasses say what they mean. */
export abstract class StatesQVComponent extends skinned(StyledQVComponent) {
  protected _format = '';
  protected _state = '';
  protected _defaultSkin = '';
  protected _defaultFormat = '';

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (value === this._format) return;
    this._format = value;
    this.invalidateLook();
  }

  /** Stands in for a skin that doesn't exist. */
  get defaultSkin(): string {
    return this._defaultSkin;
  }

  set defaultSkin(value: string) {
    if (this._configured) throw new Error('Set default skin before configure component');
    this._defaultSkin = value;
  }

  /** Stands in for a format that doesn't exist. */
  get defaultFormat(): string {
    return this._defaultFormat;
  }

  set defaultFormat(value: string) {
    if (this._configured) throw new Error('Default format should be set before component configuring.');
    this._defaultFormat = value;
  }

  get state(): string {
    return this._state;
  }

  set state(value: string) {
    // Configurations hand over numbers as numbers.
    const state = String(value);
    if (state === this._state) return;
    this._state = state;
    this.invalidateLook();
  }

  /** Another skin or format has another size, too. */
  protected invalidateLook(): void {
    this.invalidateStyles();
    this.invalidateSize();
  }
}

Interfaces.mark(StatesQVComponent, 'IFormated');
