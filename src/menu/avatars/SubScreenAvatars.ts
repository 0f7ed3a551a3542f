/*
 * Keeps two selectors, one for stock pictures and one for the player's own, in step with the
 * avatar service, and sends the player's choice to the server. The service's events refill both
 * lists. A choice in one selector clears the other and is sent after a short delay, while a newly
 * loaded picture is sent at once. Filling a selector can look like a choice, so _preparing must be
 * set around each such update.
 */
import { AvatarsSelector } from '../../controls/selectors/AvatarsSelector';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Delay } from '../../core/time/Delay';
import type { ActionData } from '../../display/objects/ActionSupport';
import { AvatarData } from '../../net/vocabulary/players/AvatarData';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../services/NetworkServices';
import { SystemSubScreen } from '../SystemSubScreen';

/** If the player quickly selects several pictures, only the last is sent. */
const SEND_MS = 500;

/** Lets the player choose the picture that others see: one of the operator's or their own. */
export class SubScreenAvatars extends SystemSubScreen {
  static readonly CHOOSE_AVATAR = 'chooseAvatar';
  static readonly CHOOSE_CUSTOM_AVATAR = 'chooseCustomAvatar';

  private readonly _stock = new ArrayCollection<AvatarData>([]);
  private readonly _custom = new ArrayCollection<AvatarData>([]);
  /** True during updates of the selectors, which also report changes that the player didn't make. */
  private _preparing = false;
  /**
   * Holds the latest choice until it is sent. Hiding the sub-screen doesn't cancel it, so a choice
   * made just before closing still reaches the server.
   */
  private _sendDelay: Delay | undefined;

  protected override async prepareForShow(): Promise<void> {
    const { avatars } = NetworkServices;
    // Shows the pictures that the service already has, before the request below is answered.
    this.fill();
    this._whileShown.on(avatars, {
      [SimpleCall.REFRESH]: this.fill,
      // Only a change to one of the player's own pictures refills the lists here.
      [SimpleCall.SELECT]: (_type, _avatars, { custom }: AvatarData) => custom && this.fill(),
      [SimpleCall.COMPLETE]: this.upload,
    });
    await avatars.actionGetAvatars(true);
  }

  protected override prepareForHide(): void {
    NetworkServices.avatars.clearLocalAvatar();
    // This notice has its own id, so the general hideNotice, which uses the name of the screen,
    // doesn't remove it.
    this._application.notification.hideNotification(NotificationType.AVATAR_FILE);
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    // The base class may have followed a link and closed the menu. The selectors can't be looked
    // up after that, because element throws without a screen.
    if (this._preparing || !this._active) return;
    const { avatars } = NetworkServices;
    switch (data.action) {
      case SubScreenAvatars.CHOOSE_AVATAR:
        return this.choose(this.stockSelector, this.customSelector);
      case SubScreenAvatars.CHOOSE_CUSTOM_AVATAR:
        return this.choose(this.customSelector, this.stockSelector);
      case PokerActions.UPLOAD:
        return void avatars.startSelectAvatarFile();
      case PokerActions.TAKE_PHOTO:
        return avatars.startTakePhoto();
    }
  }

  private get stockSelector(): AvatarsSelector {
    return this.element('avatarSelector', AvatarsSelector);
  }

  private get customSelector(): AvatarsSelector {
    return this.element('customAvatarSelector', AvatarsSelector);
  }

  private fill(): void {
    this._preparing = true;
    NetworkServices.avatars.updateDataProvider(this._stock, true, true);
    NetworkServices.avatars.updateCustomDataProvider(this._custom);
    this.stockSelector.dataProvider = this._stock;
    this.customSelector.dataProvider = this._custom;
    this._preparing = false;
  }

  private choose(selector: AvatarsSelector, other: AvatarsSelector): void {
    const avatar = selector.selectedItem as AvatarData | undefined;
    if (!avatar) return;
    other.selectedIndex = -1;
    // Restarts the wait. Taps at 0 and 300 ms lead to one request at 800 ms, with the second
    // picture.
    this._sendDelay?.destructor();
    this._sendDelay = Delay.wait(SEND_MS, () => void this.send(avatar.id));
  }

  private upload(): void {
    const { avatars } = NetworkServices;
    this.fill();
    // Needed again, because fill has just reset the flag. Otherwise the two selections below would
    // count as choices of the player and start a delayed request of their own.
    this._preparing = true;
    this.stockSelector.selectedIndex = -1;
    this.customSelector.selectedIndex = 0;
    this._preparing = false;
    // The picture's data is read and passed on before the next line clears the local picture. The
    // order matters.
    void this.send('', this._custom.getItemAt(0).localData);
    avatars.clearLocalAvatar();
  }

  private async send(id: string, dataUrl?: string): Promise<void> {
    const taken = await NetworkServices.avatars.actionSetAvatar(id, dataUrl);
    // After hide there is no screen, and both hideNotice and notify need its name.
    if (!this._active) return;
    // Success also removes the error notice of an earlier attempt.
    if (taken) return this.hideNotice();
    // Show the old picture again, because the other players still see it.
    this.fill();
    this.notify(NotificationState.ERROR, '{locale|STR_NETWORK_ERROR}');
  }
}
