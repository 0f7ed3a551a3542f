/*
 * Packs the client's logs into a zip, uploads it as an issue report and tells listeners how that
 * ended. `send` runs the whole sequence: it logs a header, packs, and hands the report to
 * `upload`, which retries and stores the time of the last success in the settings. `canSendLogs`
 * reads that time back to space out the sends. Sends started by the client itself take the same
 * path, but raise no event and don't count as waiting.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import { Screening } from '../../core/xml/Screening';
import { ApiError } from '../../net/vocabulary/errors/ApiError';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import type { LogsService } from '../containers';
import type { IssueReport } from '../rest/answers';
import { clientCaller, ReportIssueService } from '../rest/clientServices';
import type { SessionError } from '../session/SessionResult';

declare module '../NetworkServices' {
  interface Services {
    support: SupportService;
  }
}

export interface SupportForm {
  readonly DESCRIPTION: string;
  readonly VERSION: string;
  readonly SMTP_RECIPIENT?: string | undefined;
}

/**
 * Settings key for the time of the last successful upload, in wall clock milliseconds, so that it
 * can be compared with `Date.now()`.
 */
const LAST_LOGS_SENDING = 'lastLogsSending';
const LOGS_RESEND_INTERVAL = 60_000;
const PASSWORD_SETTING = 'support/@archivePassword';
const TRIES = 3;
const RETRY_MS = 1000;
/** Long enough for some megabytes over a slow connection. */
const LIMIT_MS = 120_000;

/**
 * Sends the client's logs to the operator's support. Raises "complete", or "cancel" with a message for the
 * player.
 */
export class SupportService extends EventCaller {
  static readonly LAST_LOGS_SENDING = LAST_LOGS_SENDING;
  static readonly LOGS_RESEND_INTERVAL = LOGS_RESEND_INTERVAL;

  /** Sender of logs that the client sends automatically after an error. The player doesn't wait for these. */
  static readonly ITSELF = 'Error';

  /**
   * Number of sends that a player waits for. It is a counter and not a flag, because `send`
   * doesn't stop a second call while the first is under way.
   */
  private _uploads = 0;

  constructor(private readonly _logsService: LogsService) {
    super();
  }

  /** Screens must check this before they call `send`, because `send` doesn't. */
  get canSendLogs(): boolean {
    // Example: after a success at 100,000 the next send is due at 160,000. At 130,000 the wait is
    // 30,000, so the answer is false; at 160,000 it is 0, so true. With the clock set back to
    // 50,000 the wait would be 110,000, which is over the interval, so true again.
    const wait = this.nextSendTime - Date.now();
    // If the wait is longer than the interval, the computer's clock was set back.
    return wait <= 0 || wait > LOGS_RESEND_INTERVAL;
  }

  get nextSendTime(): number {
    // Without a stored time this gives 60,000, a moment long past, so the first send is allowed at
    // once.
    return (AppSettings.number(LAST_LOGS_SENDING) || 0) + LOGS_RESEND_INTERVAL;
  }

  get isWaitingForLogSending(): boolean {
    return this._uploads > 0;
  }

  generateLogsPack(): ReturnType<LogsService['generateLogsPack']> {
    return this._logsService.generateLogsPack('');
  }

  cleanup(mode: 'old' | 'full'): unknown {
    return this._logsService.cleanup(mode);
  }

  async send(form: SupportForm, initiator: string): Promise<void> {
    const lines = [
      `USER_AGENT: ${AppInfo.userAgent}`,
      `CLIENT: ${AppInfo.clientType}`,
      `SMTP_RECIPIENT: ${form.SMTP_RECIPIENT || 'default'}`,
      `VERSION: ${form.VERSION}`,
      `HOST: ${CoreRestConfig.BASE}`,
    ];
    QVLog.info(
      StringUtils.blockComments(`[web][logs] Start send logs from '${initiator}'`, lines.join('\n')),
      this,
    );
    const password =
      AppInfo.debugDomain || AppInfo.debugLaunch ? '' : AppSettings.getSetting(PASSWORD_SETTING);
    // Stays undefined on success. An empty string is a failure without a text from the server, so
    // test it against undefined and not for truthiness.
    let failure: string | undefined;
    const awaited = initiator !== SupportService.ITSELF;
    if (awaited) this._uploads++;
    try {
      // Containers replace the page's `File` with a type of their own.
      const report = new (globalThis.WebFile ?? File)(
        [await this._logsService.generateLogsPack(password)],
        'logs.zip',
        {
          type: 'application/zip',
        },
      );
      const smtpRecipient = form.SMTP_RECIPIENT || undefined;
      failure = await this.upload({
        report,
        description: form.DESCRIPTION,
        version: form.VERSION,
        smtpRecipient,
      });
    } catch (error) {
      QVLog.error(`[web][logs] Fail to pack: ${String(error)}`, this);
      failure = '';
    }
    // Automatic sends end here without an event, so a screen that listens for the result of the
    // player's own send isn't misled by them.
    if (!awaited) return;
    // Lowered before the events are raised, so that a listener that reads `isWaitingForLogSending`
    // no longer finds this send counted.
    this._uploads--;
    if (failure === undefined) this.callEvent(SimpleCall.COMPLETE);
    else
      this.callEvent(
        SimpleCall.CANCEL,
        `{locale|STR_LOGS_SENDING_ERROR}${Screening.convertRawString(failure, true)}`,
      );
  }

  /** Returns nothing on success, otherwise the server's error text. */
  private async upload(report: IssueReport, attempt = 1): Promise<string | undefined> {
    QVLog.info(`[web][logs] Send logs.zip try #${attempt}`, this);
    const start = performance.now();
    try {
      // The limit holds for one attempt. Three attempts that all run into it, with the two pauses
      // between them, take about 362 seconds.
      await ReportIssueService.uploadReportIssue(...clientCaller(), report).setTimeout(LIMIT_MS);
    } catch (error) {
      const details = detailsOf(error);
      QVLog.error(`[web][logs] Fail to send: ${details || `\n${String(error)}`}`, this);
      // The last attempt returns the error text instead of throwing. It may be empty, which `send`
      // still treats as a failure.
      if (attempt === TRIES) return details;
      await Delay.stop(RETRY_MS);
      return this.upload(report, attempt + 1);
    }
    QVLog.info(`[web][logs] Success in ${Math.round(performance.now() - start)}ms`, this);
    // The logs have arrived by now. An error of the cleanup is caught here, because it would
    // otherwise reach `send` and be shown to the player as a failed upload.
    try {
      await this.cleanup('old');
    } catch (error) {
      QVLog.error(`[web][logs] Fail to clean up: ${String(error)}`, this);
    }
    // Reached by automatic sends too, so they also postpone the player's next one.
    AppSettings.setRecord(LAST_LOGS_SENDING, Date.now());
    return undefined;
  }
}

/**
 * Builds the text with a line break before each entry, so it can be appended to a message. Items
 * described as "A" and "B" give "\nA\nB"; without items, the code "X" gives "\nX"; any other kind
 * of error gives an empty string.
 */
function detailsOf(error: unknown): string {
  if (!(error instanceof ApiError) || typeof error.body !== 'object' || !error.body) return '';
  const { items, code } = error.body as Partial<SessionError>;
  const lines = items?.length ? items.map(({ description }) => description) : [code];
  return lines.map(line => (line ? `\n${line}` : '')).join('');
}
