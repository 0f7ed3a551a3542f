/*
 * Sends the status of a message at once if its connection is up, and otherwise keeps it as text in
 * the settings. report() is the way in, and sendPostponed() goes through the kept entries again
 * and writes back those that still can't be sent. Both rely on `_sent`, which stops a second
 * report for the same id.
 */
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { DataService } from '../../data/DataService';
import type { Network } from '../../net/connection/Network';
import { request } from '../../net/connection/request';
import { DataKeyGlobal } from '../../net/vocabulary/keys/DataKeyGlobal';

export const NOTIFICATION_KEY = 'NOTIFICATION_ID_KEYS';

/**
 * An entry is "id,clicked,read": "42,1,0" stands for message 42, clicked but not read, and gives
 * "42" here.
 */
const idOf = (entry: string) => entry.split(',', 1)[0]!;

/**
 * Reports to the server, once for each message, what the player did with it. Reports that can't be sent are
 * kept in the settings, also across restarts.
 */
export class NotificationReports {
  private readonly _sent = new Set<string>();

  /**
   * Called anew for every attempt, so a kept report uses the connection that fits at that moment.
   */
  constructor(private readonly _carrierOf: (id: string) => Network | undefined) {}

  report(id: string, clicked: boolean, read: boolean): void {
    // The attempt to send is the last condition, so it runs only for a new id, and the code below
    // only if it fails.
    if (!id || this.isRepeat(id, clicked, read) || this.send(id, clicked, read)) return;
    const entries = this.postponed;
    // Only the first report counts: a message that the player clicked is reported again when it closes.
    if (!entries.some(entry => idOf(entry) === id))
      entries.push([id, Number(clicked), Number(read)].join(','));
    QVLog.info(
      `Add postponed notification: id=${id} wasClick=${clicked}, wasRead=${read}, all: ${entries.join('|')}`,
      this,
    );
    AppSettings.setRecord(NOTIFICATION_KEY, entries.join('|'));
    this.sendPostponed();
  }

  sendPostponed(): void {
    const entries = this.postponed;
    if (!entries.length) return;
    // The newest entries are tried first. The entries that are left are reversed again before
    // saving, so the stored order stays the same.
    const left = entries.toReversed().filter(entry => {
      const fields = entry.split(',');
      const report = [idOf(entry), fields[1] === '1', fields[2] === '1'] as const;
      if (this.isRepeat(...report)) return false;
      // An entry that isn't sent stays in the list. An entry without exactly three fields is
      // logged and dropped, or it would be read again at every attempt.
      if (fields.length === 3) return !this.send(...report);
      QVLog.warn(`Trash in notifications: ${entries.join(',')}`, this);
      return false;
    });
    if (left.length) QVLog.info(`${left.length} notifications stats wasn't sent`, this);
    AppSettings.setRecord(NOTIFICATION_KEY, left.toReversed().join('|'));
  }

  private get postponed(): string[] {
    // Splitting an empty setting gives one empty string, which the filter removes.
    return AppSettings.string(NOTIFICATION_KEY).split('|').filter(Boolean);
  }

  private isRepeat(id: string, clicked: boolean, read: boolean): boolean {
    // The set starts empty in each new instance, so it knows only the ids sent since then.
    if (!this._sent.has(id)) return false;
    QVLog.warn(
      `Repeat attempt to send stats for notification: ${id} wasClick:${clicked} wasRead:${read}`,
      this,
    );
    return true;
  }

  private send(messageId: string, wasClick: boolean, wasRead: boolean): boolean {
    const network = this._carrierOf(messageId);
    if (!network?.opened || !network.connected) return false;
    if (!network.send(request('SetMessageStatus', { messageId, wasRead, wasClick }))) return false;
    // The id is added only after the request has gone out, so a failed attempt can be repeated.
    DataService.setData(DataKeyGlobal.SENT_STATS_NOTIFICATION_IDS, this._sent.add(messageId));
    return true;
  }
}
