/*
 * Shows either a required update with its download, or a wait for the network that ends by going
 * back to the container. `start` chooses between them by `launch`, which comes from whoever opens
 * the screen or else from the container. The download works from the same `update` record that
 * supplies the version in the text.
 */
import { Label } from '../../controls/labels/Label';
import { UrlUtils } from '../../core/addresses/UrlUtils';
import { LaunchType } from '../../core/container/CrossData';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { Screening } from '../../core/xml/Screening';
import type { ActionData } from '../../display/objects/ActionSupport';
import { showElements } from '../../framework/components/showElements';
import { phoneContainer, type UpdateRecord } from '../../services/containers';
import { WaitingClip } from '../../shell/notices/WaitingClip';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { PokerMobileScreen } from '../../shell/pages/PokerMobileScreen';

/** Replaces the login form while the container is too old or offline. */
export class UpdateScreen extends PokerMobileScreen {
  /** A `LaunchType`. */
  launch: string | undefined;
  update: UpdateRecord | undefined;

  get id(): string {
    return MobileScreens.LOGIN_UPDATE;
  }

  override start(): void {
    const container = phoneContainer();
    // Values that were passed in win, such as the update that the login form found after a login.
    // Only missing ones come from the container.
    this.launch ??= container?.launch;
    this.update ??= container?.update;
    if (this.launch === LaunchType.CONTAINER_UPDATE) {
      const version = Screening.convertRawString(this.update?.label ?? '');
      this.element('info', Label)!.labelFormat = `{locale|STR_UPDATE_CRITICAL|${version}}`;
      this.drawWaiting(false);
    } else if (this.launch === LaunchType.CONNECTION) {
      this.drawWaiting(true);
      const network = container?.connectionManager;
      // A device that is already online may not report another change, so waiting for one could
      // last forever.
      if (network?.online) container?.backToContainer();
      else this._whileStarted.on(network, { [SimpleCall.CHANGE]: this.eventListenerOnline });
    }
    super.start();
    this.initializeComplete();
  }

  override stop(clean = false): void {
    super.stop(clean);
    // Without this, `??=` in the next `start` would keep the old values and ignore the container's
    // current ones.
    this.launch = this.update = undefined;
    this.progress?.stop();
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    if (data.action.split('|')[0] === 'download') this.download();
  }

  private get progress(): WaitingClip | undefined {
    return this.element('progress', WaitingClip);
  }

  private drawWaiting(waiting: boolean): void {
    // The two groups exclude each other: the update text and button, or the connection message and
    // the progress clip.
    showElements(this, { 'info|buttonUpdate': !waiting, 'messageNoConnection|progress': waiting });
    // The clip only plays while it is shown.
    this.progress?.[waiting ? 'play' : 'stop']();
  }

  private eventListenerOnline(): void {
    const container = phoneContainer();
    // The listener takes no state from the event, so it reads the current one. While the device is
    // offline, the screen goes on waiting.
    if (!container?.connectionManager.online) return;
    QVLog.info('[application] The device went online', this);
    container.backToContainer();
  }

  private download(): void {
    // The empty object lets a missing record take the same path as a record without an address: it
    // is logged and nothing opens.
    const { updateApplicationUrl: path, label = '' } = this.update ?? {};
    if (!path) return QVLog.error('[application] The update names no address', this);
    const server = UrlUtils.cleanupUrl(phoneContainer()?.urlService.validUrl);
    // A complete address is used as it is. A path such as `/files/app` is put behind the server's
    // address, without its leading slashes because the template adds one.
    const whole = path.includes('://') ? path : `${server}/${path.replace(/^\/+/, '')}`;
    // The label is encoded so that a space or `&` in it can't break the query: '1.2 b' becomes
    // '1.2%20b'.
    const address = UrlUtils.packParmsToUrl(whole, { version: encodeURIComponent(label) });
    QVLog.info(`[application] Download update from ${address}`, this);
    // An address that fails this check is only logged, not opened.
    if (UrlUtils.isSafeUrl(address)) window.open(address, '_system');
  }
}
