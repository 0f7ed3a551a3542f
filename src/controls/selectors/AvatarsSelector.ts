/*
 * Shows one icon for each avatar in a list and keeps the icons by avatar id. When the data is
 * replaced or changes, the icons are created and laid out first, and then the avatar marked as
 * selected determines the selected index. Independently of that, the avatar service reports
 * changes of single avatars, which update the picture and status of the existing icon without a
 * rebuild.
 */
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { Interfaces, type IEventCaller } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Slot } from '../../core/Slot';
import type { RootContainer } from '../../display/objects/RootContainer';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import type { AvatarData } from '../../net/vocabulary/players/AvatarData';
import { LobbyAvatarIcon } from '../images/LobbyAvatarIcon';
import { SettingsIconSelector } from './SettingsIconSelector';

/** Raises "change" with an avatar whose picture or status has changed. */
interface Avatars extends Pick<IEventCaller, 'addEvent' | 'removeEvent'> {
  /** The id of the operator's default picture for players without an avatar. */
  getDefaultAvatar(): string;
}

type Icon = RootContainer & { imageUrl: string };

/** Selector for the player's avatar. The avatar that is marked as selected is selected first. */
export class AvatarsSelector extends SettingsIconSelector {
  static readonly service = new Slot<() => Avatars | undefined>('avatars');

  /** Both apply only to icons that are created later. */
  defaultSkin = 'iconAvatarDialogs';
  borderSkin = '';

  protected override _hoverAnimation = false;
  /**
   * Read once for each selector. If no service is registered at that time, the selector works
   * without default pictures and updates.
   */
  private readonly _avatars = AvatarsSelector.service.optional?.();
  private readonly _iconsById = new Map<string, Icon>();
  private _iconClass: (new () => Icon) | undefined;

  constructor() {
    super();
    this._avatars?.addEvent(SimpleCall.CHANGE, this.eventListenerAvatarChanged, this);
  }

  override destructor(): void {
    this._avatars?.removeEvent(SimpleCall.CHANGE, this.eventListenerAvatarChanged, this);
    super.destructor();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._iconClass = ObjectBuilder.getClass(this._configurator!.string('iconRenderer'));
  }

  protected override dataReplaced(): void {
    this.eventListenerChange();
  }

  protected override eventListenerChange(): void {
    this._lastIndex = -1;
    this.createIcons();
    this.drawLayout();
    const avatars: AvatarData[] = this.dataProvider?.toArray() ?? [];
    // If there is no data or no avatar is marked, the index is -1.
    this.selectedIndex = avatars.findIndex(avatar => avatar.selected);
    this.drawProperties();
  }

  protected override destructorIcons(): void {
    // Without this, `getIcon` would go on returning the icons that are being discarded.
    this._iconsById.clear();
    super.destructorIcons();
  }

  protected override getIcon(avatar: AvatarData): Icon {
    const { id } = avatar;
    const known = this._iconsById.get(id);
    // A known icon is returned unchanged, even if the avatar's data differs by now. Avatars with
    // the same id share one icon.
    if (known) return known;
    const icon = new this._iconClass!();
    if (Interfaces.check(icon, 'IStyled')) icon.style = this.style;
    const maskConfig = this._configurator!.string('iconMaskConfig');
    Object.assign(icon, {
      maskConfig,
      name: id,
      id,
      theme: this.theme,
      skin: this.defaultSkin,
      borderSkin: this.borderSkin,
    });
    this.setIconSkin(icon, avatar);
    this._iconsById.set(id, icon);
    return icon;
  }

  /**
   * `imageId` has priority and is loaded from the server storage. Next comes `localData`, which is
   * used directly as the URL. The default picture is only requested if the avatar has neither.
   */
  protected setIconSkin(icon: Icon, { imageId, localData, status }: AvatarData): void {
    const stored = imageId || (localData ? '' : this._avatars?.getDefaultAvatar());
    icon.imageUrl = stored ? UrlNavigator.getServerStorageUrl(stored) : (localData ?? '');
    if (icon instanceof LobbyAvatarIcon) icon.state = status;
  }

  protected eventListenerAvatarChanged(_type: string, _service: unknown, avatar: AvatarData): void {
    // The service may report avatars that have no icon here. These are ignored.
    const icon = this._iconsById.get(avatar.id);
    if (icon) this.setIconSkin(icon, avatar);
  }
}
