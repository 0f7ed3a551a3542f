import type { ServerTask2FA } from '../../net/vocabulary/web/ServerTask2FA';
import type { WebSessionTask } from '../../net/vocabulary/web/WebSessionTask';
import type { ClientUpdateInfo } from '../rest/answers';
import type { WebSessionAction } from './WebSessionAction';

/** The `data` of a result with a task. */
export interface SessionTaskData {
  CHANGE_PASSWORD: { minLength: number | undefined; maxLength: number | undefined };
  CHANGE_NICKNAME: undefined;
  /** Seconds; "{0}" in the message stands for what is left of them. */
  RETRY_LATER: { nextRetry: number | undefined; message: string };
  /** `repeat`: the refused request had an answer already. */
  CAPTCHA: { hash: string; base64: string; repeat: boolean };
  WEB_CAPTCHA: undefined;
  TWO_FA_CODE: ServerTask2FA;
}

/** What every operation of the web session answers, and raises with "action". */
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
  /** Of a log-out: a text for the log, and the error that caused it. */
  reason?: string | undefined;
  serverCode?: string | undefined;
}

/** A refusal of a web service, or a failure that stands for one. */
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
