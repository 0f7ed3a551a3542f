/*
 * Shows the image whose address is in the notice's data. Setting the data only marks styles and
 * size as outdated; drawStyles() then exchanges the image, and drawLayout() fits it to the
 * component.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SkinType } from '../../display/skins/SkinType';
import { QVComponent } from '../../framework/components/QVComponent';
import type { NoticeDetails } from './INotification';

/** Picture that the operator sent with a notice. */
export class NotificationIcon extends QVComponent {
  id = '';
  private _data: NoticeDetails | null = null;
  private _url = '';
  private _image: SkinObject | undefined;

  get notificationData(): NoticeDetails | null {
    return this._data;
  }

  set notificationData(value: NoticeDetails | null) {
    // Compares the objects themselves, so changing fields of the same object goes unnoticed.
    if (value === this._data) return;
    this._data = value;
    this.id = value?.id ?? '';
    this.invalidateStyles();
    this.invalidateSize();
  }

  override destructor(): void {
    this.take('');
    super.destructor();
  }

  override drawStyles(): void {
    this.take(this._data?.iconUrl ?? '');
  }

  override drawLayout(): void {
    this.layoutIt(this._image, this.width, this.height);
  }

  /**
   * The one place where the image changes. The old skin goes back to the manager before the new
   * one is created, and an empty address just releases it. The same address keeps the loaded
   * image.
   */
  private take(url: string): void {
    if (url === this._url) return;
    SkinsManager.storeSkin(this._image);
    this._url = url;
    this._image = url ? this.addChild(SkinsManager.createSkin(SkinType.IMAGE, url)) : undefined;
  }
}
