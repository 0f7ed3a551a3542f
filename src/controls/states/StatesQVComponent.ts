import { Interfaces } from '../../core/events/Interfaces';
import { skinned } from '../../framework/components/skinned';
import { StyledQVComponent } from '../../framework/components/StyledQVComponent';

/** Styled component with a skin, a text format and a state. Subclasses define how these are shown. */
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

  /** Used if the skin doesn't exist. */
  get defaultSkin(): string {
    return this._defaultSkin;
  }

  set defaultSkin(value: string) {
    if (this._configured) throw new Error('Set default skin before configure component');
    this._defaultSkin = value;
  }

  /** Used if the format doesn't exist. */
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
    // Configurations may pass numbers.
    const state = String(value);
    if (state === this._state) return;
    this._state = state;
    this.invalidateLook();
  }

  /** Also updates the size, because it may depend on the skin or the format. */
  protected invalidateLook(): void {
    this.invalidateStyles();
    this.invalidateSize();
  }
}

Interfaces.mark(StatesQVComponent, 'IFormated');
