/*
 * Takes a picked picture from the avatar service through the editor and back. The service's
 * PREPARE shows the waiting screen, OPEN puts the editor on the stage and loads the picture, and
 * the waiting screen goes away when that has succeeded or failed. The editor then reports COMPLETE
 * or CANCEL, which closes it, and only COMPLETE hands the picture back to the service. An error at
 * either stage closes the editor and shows a notification.
 */
import { ContainerCall } from '../../core/container/ContainerCall';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { NetworkServices } from '../../services/NetworkServices';
import type { WaitingScreen } from '../../shell/notices/WaitingScreen';
import type { IApplication, IAvatarEditor } from '../../shell/pages/IApplication';

const { PREPARE, CANCEL, ERROR, OPEN, COMPLETE } = SimpleCall;
const { AVATAR_FILE } = NotificationType;

/** Opens the picture that the player picked in the editor, and passes the result to the avatar service. */
export class AvatarPictures {
  /**
   * Holds the editor's listeners for one picture only. closeEditor() clears them, so they don't
   * add up over several pictures.
   */
  private readonly _editing = new Subscriptions(this);

  constructor(
    private readonly _application: IApplication,
    private readonly _waiter: WaitingScreen,
    private readonly _editor: IAvatarEditor | undefined,
  ) {
    for (const type of [PREPARE, CANCEL, ERROR, OPEN])
      NetworkServices.avatars.addEvent(type, this.picking, this);
  }

  /**
   * May be called at any time, also if the editor isn't on the stage or doesn't exist.
   */
  closeEditor(): void {
    this._editing.clear();
    this._editor?.parent?.removeChild(this._editor);
    this._editor?.reset();
  }

  private async picking(type: string, _target: unknown, picture: string): Promise<void> {
    QVLog.info(`[application] Listen avatar manager ${type}`, this._application);
    // Returns early so that the waiting screen stays up until a later event of the service hides
    // it.
    if (type === PREPARE) {
      this._application.notification.hideNotification(AVATAR_FILE);
      this._waiter.show();
      return this._editor?.reset();
    }
    // PREPARE has returned above, so this runs for OPEN and ERROR.
    if (type !== CANCEL && AppInfo.isContainer3D && AppInfo.os('ios')) {
      QVLog.info('[application] Remove status bar', this._application);
      document.dispatchEvent(new Event(ContainerCall.REMOVE_STATUS_BAR));
    }
    // The catch turns a picture that can't be loaded into a refusal. Without it, the rejection
    // would skip the hide() below and the waiting screen would stay.
    if (type === OPEN) await this.edit(picture).catch(() => this.refuse());
    else if (type === ERROR) this.refuse();
    this._waiter.hide();
  }

  private async edit(picture: string): Promise<void> {
    const { _application: application, _editor: editor } = this;
    if (!editor) return;
    this._editing.on(editor, { [COMPLETE]: this.edited, [CANCEL]: this.edited });
    // Takes the notification's place in the child order, so the editor lies directly below it and
    // messages stay visible.
    application.addChildAt(editor, application.getChildIndex(application.notification));
    await editor.cropImage(picture);
  }

  private edited(type: string, _target: unknown, picture: string): void {
    QVLog.info(`[application] Listen avatar editor ${type}`, this._application);
    this.closeEditor();
    // On CANCEL the editor just closes and the avatar stays as it was.
    if (type === COMPLETE) NetworkServices.avatars.setLocalAvatar(picture);
  }

  private refuse(): void {
    this.closeEditor();
    const text = '{locale|STR_ERROR_AVATAR_INVALID_FILE}';
    this._application.notification.showNotification(
      AVATAR_FILE,
      NotificationState.ERROR,
      NotificationPriority.HIGH,
      text,
    );
  }
}
