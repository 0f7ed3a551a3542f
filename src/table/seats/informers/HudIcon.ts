/*
 * Looks up a picture and a tint in the shared HUD configuration. The style value selects the
 * picture and the aggression selects the colour; a change of either one, or of the configuration,
 * draws both again. The watcher for the configuration exists only while the icon is in use:
 * `configurate` and `restore` start it, `store` and `destructor` end it.
 */
import { ServerImage } from '../../../controls/images/ServerImage';
import { AppInfo } from '../../../core/environment/AppInfo';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { QVLog } from '../../../core/log/QVLog';
import { DataService } from '../../../data/DataService';
import type { DataWatcher } from '../../../data/DataWatcher';
import { DataKeyGlobal } from '../../../net/vocabulary/keys/DataKeyGlobal';

type HudConfig = Readonly<Record<string, { iconId?: string; color?: number | null } | undefined>>;

/** Icon for a player's style of play. Its colour shows the aggression. */
export class HudIcon extends ServerImage {
  private _value: string | undefined;
  private _aggression: string | undefined;
  private watcher: DataWatcher | undefined;

  override destructor(): void {
    this.unwatch();
    super.destructor();
  }

  override configurate(): void {
    // This also draws the icon, so the image address is set before the base class configures
    // itself.
    this.watch();
    super.configurate();
  }

  override store(): void {
    this.unwatch();
    super.store();
  }

  override restore(): void {
    super.restore();
    this.watch();
  }

  get value(): string | undefined {
    return this._value;
  }

  set value(value: string | undefined) {
    if (value === this._value) return;
    this._value = value;
    this.drawIcon();
  }

  get aggression(): string | undefined {
    return this._aggression;
  }

  set aggression(value: string | undefined) {
    if (value === this._aggression) return;
    this._aggression = value;
    this.drawIcon();
  }

  override formImageConfig() {
    const isMultiScaleImage = this._configurator?.boolean('imageResize', !AppInfo.mobile) ?? !AppInfo.mobile;
    return Object.assign({}, super.formImageConfig(), { isMultiScaleImage });
  }

  private watch(): void {
    // Keeps a second call from registering another watcher whose reference would replace the
    // first.
    if (this.watcher) return;
    this.watcher = DataService.watchData(DataKeyGlobal.HUD_CONFIG);
    this.watcher.addEvent(SimpleCall.CHANGE, this.drawIcon, this);
    // The configuration may have changed while nobody was watching.
    this.drawIcon();
  }

  private unwatch(): void {
    if (this.watcher) DataService.clearWatcher(this.watcher);
    this.watcher = undefined;
  }

  private drawIcon(): void {
    const config: HudConfig | undefined = DataService.getData(DataKeyGlobal.HUD_CONFIG);
    const value = this._value ?? '';
    if (value && !config) QVLog.error('[data] Empty hud config?', this);
    this.imageUrl = config?.[value]?.iconId ?? '';
    // Without an aggression, the entry of the style gives the colour. A missing entry, null and 0
    // all lead to white, which leaves the picture as it is.
    if (config) this.tint = config[this._aggression ?? value]?.color || 0xffffff;
  }
}
