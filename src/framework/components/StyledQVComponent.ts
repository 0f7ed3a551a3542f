/*
 * Links a component to the control style found for its class name, style name and theme, and takes
 * its tree layout from there. Linking starts at configuration, so a style or theme set earlier is
 * just remembered. Later changes link again.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { SkinnableQVComponent } from './SkinnableQVComponent';

/** Component with skins. Its settings and its tree layout come from its control style. */
export abstract class StyledQVComponent extends SkinnableQVComponent {
  private _style = '';

  override configurate(): void {
    this.updateConfigurator();
  }

  updateConfigurator(): void {
    this._configurator = this.getConfigurator();
    this.takeLayout(this._configurator);
  }

  getConfigurator(): ControlsConfigurator {
    return ControlsConfigurator.link(this.toClassName(), this._style, this.theme);
  }

  get style(): string {
    return this._style;
  }

  set style(value: string) {
    if (value === this._style) return;
    this._style = value;
    if (this._configurator) this.updateConfigurator();
    this.invalidateSize();
  }

  override get theme(): string {
    return super.theme;
  }

  override set theme(value: string) {
    if (value === super.theme) return;
    // Skins go back while the old theme is still set, and are restored once the new settings are
    // in place.
    if (this._configured) this.store();
    super.theme = value;
    if (this._configurator) this.updateConfigurator();
    if (this._configured) this.restore();
  }
}

Interfaces.mark(StyledQVComponent, 'IStyled');
