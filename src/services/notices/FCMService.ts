/*
 * Connects the phone container's push manager to the common notification service. Messages go to
 * the inherited eventListenerFCM(), and a refresh is passed on as "complete".
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { phoneContainer } from '../containers';
import { NotificationsService } from './NotificationsService';

/** Push messages and analytics inside the phone container. */
export class FCMService extends NotificationsService {
  /**
   * Looked up once, so the container must be there when the service is built.
   */
  private readonly _manager = phoneContainer()?.firebaseManager;

  constructor() {
    super();
    // Without an available manager no events are subscribed. Without any manager the token is
    // empty and the other calls do nothing.
    if (!this._manager?.isAvailable) return;
    QVLog.info('Initialise FCMService', this);
    this._manager.addEvent(SimpleCall.REFRESH, () => this.callEvent(SimpleCall.COMPLETE));
    this._manager.addEvent(SimpleCall.MESSAGE, this.eventListenerFCM, this);
  }

  override get token(): string {
    return this._manager?.deviceToken ?? '';
  }

  override releaseBackgroundMessages(): void {
    QVLog.info('Release background messages', this);
    this._manager?.releaseBackgroundQueue();
  }

  override logEvent(name: string, parameters?: object): void {
    this._manager?.logEvent(name, parameters);
  }
}
