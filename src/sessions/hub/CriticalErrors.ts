import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import { DateUtils } from '../../core/log/DateUtils';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { Slot } from '../../core/Slot';
import { Delay } from '../../core/time/Delay';
import { QVTicker } from '../../core/time/QVTicker';
import { StringUtils } from '../../core/utils/StringUtils';
import { Lang } from '../../format/locale/Lang';
import { ServerError } from '../../net/vocabulary/errors/ServerError';
import { NetworkServices } from '../../services/NetworkServices';
import type { SessionService } from '../../services/session/SessionService';
import { SupportService } from '../../services/support/SupportService';

export const ERROR_800_REPORT_TIMEOUT = 600_000;
export const ERROR_800_SETTINGS_PREFIX = 'ERROR_LOG_800_LAST_SEND_TIME_';

const RECIPIENT_SETTING = 'support/@errorRecipient';
const KEY = 'STR_DLG_MESSAGEBOX_ERROR_';
const REPEAT_MS = 1000;
/** After these errors, the server has no session to close. */
const SESSION_GONE: readonly string[] = [ServerError.ERROR_002, ServerError.ERROR_012, ServerError.ERROR_047];
const UNREACHABLE: readonly string[] = [ServerError.ERROR_8001, ServerError.ERROR_8006];

/** Returns a label template. It is empty if there is no text for a server's code. */
export function getInternalErrorMessage(code: string): string {
  if (Lang.exist(KEY + code)) return `{locale|${KEY}${code}|${code}}`;
  return Number(code) >= 8000
    ? `{locale|STR_DLG_MESSAGEBOX_ERROR_8000|${code}}\n${DateUtils.getDateTimeStamp()}`
    : '';
}

/**
 * Handles errors that the client can't recover from: it tells the player, sends the logs to support, and ends the
 * session.
 */
export class CriticalErrors {
  /** Resolves when the frame rate has settled. */
  static readonly settledFrame = new Slot<() => Promise<void>>('settled frames');

  /** The types of senders whose report waits. */
  private readonly _postponed = new Set<string>();
  private _last = 0;

  constructor(
    private readonly _session: SessionService,
    private readonly _notify: (code: string) => void,
  ) {}

  async handle(
    code: string,
    description: string | undefined,
    target: unknown,
    isLobby: boolean,
  ): Promise<void> {
    const { now } = QVTicker;
    if (code === ServerError.ERROR_8003) {
      QVLog.warn(`[networks] 8003 is not critical error! ${description}`, this);
      return;
    }
    if (code.startsWith('800')) {
      QVLog.error(
        `[networks][socket] Handle internal critical error ${code}\n\n${description || 'empty'}\n`,
        this,
      );
      this.report(StringUtils.extractClassName(target), QVLog.convertTarget(target), code, now);
    }
    const repeated = now - this._last < REPEAT_MS;
    this._last = now;
    await CriticalErrors.settledFrame.optional?.();
    if (!repeated) this._notify(code);
    // The other connections still work if one table can't be reached.
    if (UNREACHABLE.includes(code) && !isLobby) return;
    QVLog.info(`[networks] Fatal error from networks, code:${code}.`, this);
    await this._session.logout(
      !SESSION_GONE.includes(code),
      getInternalErrorMessage(code),
      `Critical error: ${description}`,
      code,
    );
  }

  sendErrorToSupport(senderType: string, sender: string, code: string): void {
    this._postponed.delete(senderType);
    if (AppInfo.debugLaunch) return;
    const form = {
      DESCRIPTION: `ERROR ${code} by ${sender}`,
      VERSION: ClientVersion.version,
      SMTP_RECIPIENT: AppSettings.getSetting(RECIPIENT_SETTING),
    };
    void NetworkServices.support.send(form, SupportService.ITSELF);
    AppSettings.setRecord(ERROR_800_SETTINGS_PREFIX + senderType, Date.now());
  }

  /** Sends a report, but at most one in ten minutes for each type of sender, even after a restart. */
  private report(senderType: string, sender: string, code: string, now: number): void {
    const key = ERROR_800_SETTINGS_PREFIX + senderType;
    const wait = Math.round(ERROR_800_REPORT_TIMEOUT - (now - (AppSettings.number(key) || 0)));
    // A longer wait is only possible if the clock was set back.
    if (wait <= 0 || wait > ERROR_800_REPORT_TIMEOUT) this.sendErrorToSupport(senderType, sender, code);
    else if (this._postponed.has(senderType)) {
      QVLog.warn(`[networks] Critical error repeat call, logs will send in ${wait} ms`, this);
    } else {
      QVLog.warn(`[networks] Critical error call, logs will send in ${wait} ms`, this);
      AppSettings.setRecord(key, now);
      this._postponed.add(senderType);
      Delay.wait(wait, this.sendErrorToSupport, this, [senderType, sender, code]);
    }
  }
}
