import { SimpleCall } from '../../core/events/SimpleCall';
import { Background } from '../../framework/components/Background';
import { ServerIcon } from './ServerIcon';

const LOADED = 'error';

/**
 * Shows its own skin, or an image from the server across its whole area. Hidden if the image fails to load.
 */
export class ServerBackground extends Background {
  private _imageUrl = '';
  private _serverImage: ServerIcon | undefined;

  override configurate(): void {
    const icon = (this._serverImage = new ServerIcon());
    icon.theme = this.theme;
    icon.style = this.style;
    icon.addEvent(SimpleCall.ERROR, () => this.visibility.process(LOADED, false));
    this.addChild(icon);
    super.configurate();
  }

  override get style(): string {
    return super.style;
  }

  override set style(value: string) {
    super.style = value;
    if (this._serverImage) this._serverImage.style = value;
  }

  get URL(): string {
    return this._imageUrl;
  }

  set URL(value: string | null | undefined) {
    if ((value ?? '') === this._imageUrl) return;
    this._imageUrl = value ?? '';
    this.visibility.process(LOADED, true);
    this.invalidateStyles();
    this.invalidateSize();
  }

  override drawStyles(): void {
    super.drawStyles();
    const icon = this._serverImage!;
    icon.visible = !!this._imageUrl;
    icon.skin = this._imageUrl;
    // Don't change `visible`: the skin would keep it when it returns to its pool.
    if (this._skinEntity) this._skinEntity.alpha = icon.visible ? 0 : 1;
  }

  override drawLayout(): void {
    super.drawLayout();
    const icon = this._serverImage!;
    icon.isAutoSize = false;
    icon.setSize(this.width, this.height);
  }
}
