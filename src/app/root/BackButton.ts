import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { Resolution } from '../../display/stage/Resolution';
import { isPlaying } from '../../sessions/table/isPlaying';
import type { MobileApplication } from './MobileApplication';
import type { PageRouter } from './PageRouter';

/** Three presses within this time (ms) close the client, whatever it shows. A player in a game is asked first. */
const BACK_TO_EXIT_DELAY = 1000;
/** If there is nothing to go back to, a second press within this time (ms) closes the client. */
const EXIT_WARNING = 3000;

/** Handler for the phone's back button. */
export class BackButton {
  private _backLog: number[] = [];
  private _warnedAt = -Infinity;

  constructor(
    private readonly _application: Pick<MobileApplication, 'covered' | 'currentPage'>,
    private readonly _router: Pick<PageRouter, 'askToLogOut' | 'backAction' | 'closeApplication'>,
  ) {}

  press(): void {
    this.log('Native back event');
    const now = performance.now();
    this._backLog = [...this._backLog.slice(-2), now];
    if (this._backLog.length === 3 && now - this._backLog[0]! < BACK_TO_EXIT_DELAY) {
      this.log('Close app from back..');
      if (isPlaying()) this._router.askToLogOut();
      else this._router.closeApplication();
    } else if (!this.close() && this._application.currentPage && !this._router.backAction() && !this.warn()) {
      this._router.closeApplication();
    }
  }

  /** Warns that the next press closes the client. Returns false if the player has just been warned. */
  warn(): boolean {
    const now = performance.now();
    if (now - this._warnedAt < EXIT_WARNING) return false;
    this._warnedAt = now;
    this._application.currentPage?.showLogoutWarning();
    return true;
  }

  /** Closes what was opened last. Returns false if nothing is open. */
  close(): boolean {
    const web = Interfaces.cast(Resolution.web, 'IWebView');
    if (web?.opened) {
      this.log('Close webview from back!');
      web.close();
    } else if (web?.active) {
      this.log('Cancel back on webview loading..');
    } else return !!Resolution.back.back(target => this.reaches(target));
    return true;
  }

  /**
   * True if "back" or a key may close this dialog. Closing it is an answer, so the player must see it: a dialog at
   * another table, on a covered page or on a closed page doesn't count. A dialog that is just opening is still
   * invisible itself.
   */
  reaches(target: object): boolean {
    const object = Interfaces.cast(target, 'IDisplayObject');
    const { covered, currentPage } = this._application;
    if (!object) return true;
    return (
      DisplayUtils.isOnStage(object) &&
      DisplayUtils.isOnVisible(object.parent) &&
      !(covered && DisplayUtils.objectContained(object, currentPage))
    );
  }

  private log(text: string): void {
    QVLog.info(`[application] ${text}`, this);
  }
}
