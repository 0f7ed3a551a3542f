import type { ServerTask2FA } from '../../net/vocabulary/web/ServerTask2FA';
import type { WebSessionTask } from '../../net/vocabulary/web/WebSessionTask';
import type { ClientUpdateInfo } from '../rest/answers';
import type { WebSessionAction } from './WebSessionAction';

/** The `data` of a result with a task. */
export interface SessionTaskData {
  CHANGE_PASSWORD: { minLength: number | undefined; maxLength: number | undefined };
  CHANGE_NICKNAME: undefined;
  /** `nextRetry` is in seconds. "{0}" in the message is replaced by the time left. */
  RETRY_LATER: { nextRetry: number | undefined; message: string };
  /** `repeat` is true if the player's last answer was wrong. */
  CAPTCHA: { hash: string; base64: string; repeat: boolean };
  WEB_CAPTCHA: undefined;
  TWO_FA_CODE: ServerTask2FA;
}

/** Result of every operation of the web session. Also the data of its "action" event. */
export interface SessionResult {
  action: WebSessionAction;
  /** Label templates. */
  message?: string | undefined;
  title?: string;
  code?: string;
  status?: number | undefined;
  task?: WebSessionTask;
  data?: SessionTaskData[WebSessionTask];
  update?: ClientUpdateInfo & { readonly current: string };
  popUpNews?: unknown;
  /** Only for a logout: a text for the log, and the code of the error that caused it. */
  reason?: string | undefined;
  serverCode?: string | undefined;
}

/** An error from a web service, or a local failure in the same format. */
export interface SessionError {
  readonly code: string;
  readonly status?: number | undefined;
  readonly description?: string | number;
  readonly time?: number | string;
  readonly items?: readonly { readonly description: string }[];
  readonly minLength?: number;
  readonly maxLength?: number;
  readonly nextRetry?: number;
  readonly twoFaType?: ServerTask2FA;
}
