import { UpdateTimer } from '../../core/time/UpdateTimer';
import { SimpleMessageBuilder } from '../../format/SimpleMessageBuilder';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import type { ServerInfo } from '../../net/parsers/lobby/LobbyDataParser.answers';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { notify, type Answers, type Lobby, type Subject } from './Lobby';
import { LobbyNetworkCall } from './LobbyNetworkCall';

const MINUTE = 60_000;
const CHECK_MS = 1000;
/** Minutes before a shutdown: every five on the last day, then three and one. */
const WARNINGS = [...Array.from({ length: 288 }, (_, i) => (288 - i) * 5), 3, 1];

/** Returns the times of the warnings. The last one is the shutdown itself. */
export const shutdownSchedule = (time: number, now: number): number[] => [
  ...WARNINGS.map(minutes => time - minutes * MINUTE).filter(moment => moment > now),
  time,
];

/** Handles the server's status, and warns the player before the server or the session ends. */
export class LobbyShutdown implements Subject {
  readonly answers: Answers = {
    ServerInfo: (info: ServerInfo) => this.responseServerInfo(info),
    SessionWillBeClosed: ({ time }: { time: number }) => {
      if (!(time > 0)) return;
      const left = `{timeLeft|${time}|${this._lobby.serverTime.runtimeOffset}|simplify|zeroWhenAfter}`;
      // A later announcement replaces this notice. It disappears with the session.
      const more = { id: `${NotificationType.WARNING}Session`, time: -1 };
      const message = `{locale|STR_SESSION_WILL_CLOSE|${left}}`;
      notify(this._lobby, NotificationState.CLOSE, NotificationPriority.MEDIUM, message, more);
    },
  };

  /** On the server's clock. 0 if no shutdown is planned. */
  private _time = 0;
  private _schedule: number[] = [];
  /** The shutdown time of the current schedule. */
  private _scheduledTime = 0;
  private readonly _timer = new UpdateTimer(CHECK_MS, 0, this.checkShutDown, this);

  constructor(private readonly _lobby: Lobby) {}

  disconnected(): void {
    this._time = 0;
  }

  destructor(): void {
    this._timer.destructor();
  }

  private responseServerInfo(info: ServerInfo): void {
    const lobby = this._lobby;
    const before = this._time;
    this._time = info.shutdownTime || 0;
    if (this._time !== this._scheduledTime) {
      this._scheduledTime = this._time;
      this._schedule = this._time ? shutdownSchedule(this._time, lobby.serverTime.getTime()) : [];
      if (this._time) this._timer.reset();
      else this._timer.stop();
      lobby.callEvent(NetworkCall.HIDE_NOTIFICATION, { id: NotificationType.SHUTDOWN });
    }
    lobby.assignData(DataKeyLobby.SHUTDOWN_TIME, this._time);
    lobby.assignData(DataKeyLobby.SERVER_INFO, info);
    if (!before && this._time) lobby.callEvent(LobbyNetworkCall.DELAYED_SHUTDOWN, true);
    lobby.checkOpened('ServerInfo');
  }

  private checkShutDown(): void {
    const { serverTime } = this._lobby;
    const now = serverTime.getTime();
    // After a lost connection, wait until the server confirms the time.
    if (!this._time || !this._schedule.length || this._schedule[0]! >= now) return;
    this._schedule = this._schedule.filter(moment => moment >= now);
    const message = SimpleMessageBuilder.getShutDownLabelLobby(this._time, serverTime.runtimeOffset);
    const more = { id: NotificationType.SHUTDOWN, time: -1 };
    notify(this._lobby, NotificationState.CLOSE, NotificationPriority.LOW, message, more);
  }
}
