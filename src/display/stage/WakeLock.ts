/*
 * Requests a screen wake lock and tries again at the next touch after each refusal. A release only
 * clears the held state, so a caller has to invoke request again to get the lock back.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';

/** Keeps the screen of a phone on while the page is visible. */
export class WakeLock {
  readonly supported =
    Boolean((navigator as Partial<Navigator>).wakeLock) && AppInfo.handheld && !AppInfo.isContainer3D;
  private _held = false;
  /**
   * One stable function per instance, so that several failures before a touch register a single
   * listener. It passes true, which keeps repeated failures out of the log.
   */
  private readonly requestAtTouch = () => void this.request(true);

  constructor() {
    if (!AppInfo.isContainer3D) {
      QVLog.info(`[window] Wake Lock is ${this.supported ? '' : 'not '}supported!`, WakeLock);
    }
  }

  async request(touched = false): Promise<void> {
    if (!this.supported || this._held) return;
    try {
      const lock = await navigator.wakeLock.request('screen');
      this._held = true;
      QVLog.info('[window] Wake Lock is active!', WakeLock);
      lock.addEventListener('release', () => {
        this._held = false;
        QVLog.info('[window] Wake Lock is disable!', WakeLock);
      });
    } catch (error) {
      if (!touched) QVLog.info(`[window] Fail to wake lock\n${String(error)}`, WakeLock);
      // Safari allows the first request only during a touch.
      document.addEventListener('touchend', this.requestAtTouch, { once: true, capture: true });
    }
  }
}
