/*
 * Turns login errors that need another step from the player into `TASK` results. The error's code
 * selects a builder, which receives the error, the login request if there is one, and the pending
 * calls. The captcha builder makes a call of its own, so callers must await the result.
 */
import { ServerTask2FA } from '../../net/vocabulary/web/ServerTask2FA';
import { WebSessionTask } from '../../net/vocabulary/web/WebSessionTask';
import type { LoginRequest } from '../rest/answers';
import { CaptchaService, clientCaller } from '../rest/clientServices';
import { errorOf, failedRequest } from './failures';
import { rememberPlayer, remembersPassword } from './remembered';
import type { SessionError, SessionResult, SessionTaskData } from './SessionResult';
import { WebSessionAction } from './WebSessionAction';
import { WebSessionError } from './WebSessionError';
import type { Works } from './Works';

type TaskBuilder = (
  error: SessionError,
  request: LoginRequest | undefined,
  works: Works,
) => SessionResult | Promise<SessionResult>;

const ask = <T extends WebSessionTask>(task: T, data: SessionTaskData[T]): SessionResult => ({
  action: WebSessionAction.TASK,
  task,
  data,
});

/**
 * A failed call gives an `ERROR` result instead of a rejection, also when `works.end` cancels it.
 */
export async function captchaTask(works: Works, repeat: boolean): Promise<SessionResult> {
  try {
    const { hash, image } = await works.start(CaptchaService.generateCaptchaChallenge(...clientCaller()));
    return ask(WebSessionTask.CAPTCHA, { hash, base64: `data:image/png;base64,${image}`, repeat });
  } catch (error) {
    return failedRequest(errorOf(error));
  }
}

/** Login errors that only ask for a further step. */
export const SESSION_TASKS: ReadonlyMap<string, TaskBuilder> = new Map(
  Object.entries({
    [WebSessionError.C1011]: ({ minLength, maxLength }, request) => {
      // Without the check for the player's choice, `rememberPlayer` would still store the name and
      // remove the saved password.
      if (request && remembersPassword()) rememberPlayer(request.username, request.password);
      return ask(WebSessionTask.CHANGE_PASSWORD, { minLength, maxLength });
    },
    [WebSessionError.C1018]: () => ask(WebSessionTask.CHANGE_NICKNAME, undefined),
    [WebSessionError.C1023]: ({ nextRetry, description }) =>
      ask(WebSessionTask.RETRY_LATER, { nextRetry, message: String(description || '{0}') }),
    // `repeat` is true if the request already carried a captcha and the server still asks for one.
    [WebSessionError.C1025]: (_error, request, works) => captchaTask(works, !!request?.captcha),
    [WebSessionError.C1026]: () => ask(WebSessionTask.WEB_CAPTCHA, undefined),
    // If the server names no type, the player is asked for `ServerTask2FA.CODE`.
    [WebSessionError.C3000]: ({ twoFaType }) =>
      ask(WebSessionTask.TWO_FA_CODE, twoFaType || ServerTask2FA.CODE),
  } satisfies Record<string, TaskBuilder>),
);
