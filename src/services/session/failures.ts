// Converts errors into messages for the player.
import { Screening } from '../../core/xml/Screening';
import { Lang } from '../../format/locale/Lang';
import { ApiError } from '../../net/vocabulary/errors/ApiError';
import { CancelError } from '../../net/vocabulary/errors/CancelError';
import { RefreshTokenReason } from '../../net/vocabulary/web/RefreshTokenReason';
import type { SessionError, SessionResult } from './SessionResult';
import { WebSessionAction } from './WebSessionAction';
import { WebSessionError as Code } from './WebSessionError';

/**
 * Start of a locale key that the error code completes: code 1012 gives
 * `STR_DLG_MESSAGEBOX_ERROR_1012`.
 */
const ERROR = 'STR_DLG_MESSAGEBOX_ERROR_';
const MINUTE = 60_000;
/**
 * Used for failed token refreshes only. `errorOfCall` treats the whole range from 500 to 599 as
 * maintenance.
 */
const OUT_OF_SERVICE = [502, 503, 540];

const screen = (text: unknown) => Screening.convertRawString(text);

/** Message for each code. If a function returns nothing, the general message is used. */
const MESSAGES: Readonly<Record<string, (error: SessionError) => string | number | undefined>> = {
  [Code.C10000]: () => '{locale|STR_ERROR_PREAUTH_CONNECTION}',
  [Code.C10001]: () => '{locale|STR_ERROR_PREAUTH_EMPTY}',
  [Code.C10002]: ({ description }) => `{locale|STR_ERROR_PREAUTH_STATUS|${screen(description)}}`,
  // Only the first invalid field is reported. If `items` is missing or empty, the general message
  // stays.
  [Code.FIELD_VALIDATION]: ({ items }) => items?.[0]?.description,
  // Status 0 comes from a cancelled call, or from `Works.start` when the server changed during the
  // call. Other connection errors keep the general message.
  [Code.CONNECTION]: ({ status }) => (status === 0 ? `{locale|${ERROR}1012}` : undefined),
  [Code.MAINTENANCE]: () => '{locale|STR_SERVICE_ERROR_INFO}',
  [Code.C1008]: ({ description }) => description,
  [Code.C1022]: ({ description }) => description,
  // `time` is a duration in milliseconds: 45000 picks the format `DF_error1014Short`, 60000 picks
  // `DF_error1014`. A missing time becomes NaN, which fails the comparison and gives the text
  // without a time.
  [Code.C1014]: ({ time }) =>
    Number(time) > 0
      ? `{locale|${ERROR}1014_TIME|{time|DF_error1014${Number(time) < MINUTE ? 'Short' : ''}|${Number(time)}}}`
      : `{locale|${ERROR}1014}`,
  [Code.C1015]: ({ time }) =>
    time ? `{locale|${ERROR}1015_TIME|{date|DF_error1015|${screen(time)}}}` : `{locale|${ERROR}1015}`,
};

function messageOf(error: SessionError): string | number | undefined {
  const { code } = error;
  // The code can come from a server, so only own keys count. A code such as `toString` would
  // otherwise find an inherited function.
  if (Object.hasOwn(MESSAGES, code)) return MESSAGES[code]!(error);
  if (Lang.exist(ERROR + code)) return `{locale|${ERROR}${code}}`;
  return `{locale|STR_DLG_LOGIN_FAILED_ERROR_OTHER|${screen(code)}}`;
}

export const networkFailure = (): SessionResult => ({
  action: WebSessionAction.ERROR,
  message: '{locale|STR_NETWORK_ERROR}',
  title: '{locale|STR_ERROR}',
  code: Code.CONNECTION,
});

/**
 * Starts from the general network failure and replaces what the error specifies, so title and
 * message are always set.
 */
export function failedRequest(error: SessionError): SessionResult {
  const result = { ...networkFailure(), code: error.code, status: error.status };
  const message = messageOf(error);
  if (message !== undefined) result.message = String(message);
  if (error.code === Code.MAINTENANCE) result.title = '{locale|STR_SERVICE_ERROR_TITLE}';
  return result;
}

/** Returns the error record of a failed call. Uses the server's own error if it sent one. */
export function errorOfCall(failure: unknown): SessionError {
  // A thrown value that is not an `Error` counts as a finished error record and passes unchanged.
  if (!(failure instanceof Error)) return failure as SessionError;
  if (!(failure instanceof ApiError)) {
    return { code: Code.CONNECTION, status: failure instanceof CancelError ? 0 : undefined };
  }
  const { status } = failure;
  const body = failure.body as Partial<SessionError> | null | undefined;
  // The code becomes a string because `SESSION_TASKS` is a `Map`, where the number 1011 would not
  // match the key '1011'. The HTTP status is not added here.
  if (body?.code) return { ...body, code: String(body.code) };
  // Without a code from the server, the status decides: 503 gives `MAINTENANCE`, 404 gives
  // `CONNECTION`.
  return { code: status >= 500 && status < 600 ? Code.MAINTENANCE : Code.CONNECTION, status };
}

/** Returns the error record of anything that was thrown. */
export function errorOf(thrown: unknown): SessionError {
  // Records thrown by `Works.start` pass unchanged, so only real exceptions become an internal
  // error.
  if (!(thrown instanceof Error)) return thrown as SessionError;
  return { code: Code.INTERNAL_ERROR, description: `Error while login: ${thrown.message}` };
}

/** Returns the message for a player who is logged out because a token refresh failed. */
export function refreshFailureMessage(failure: unknown, reason: RefreshTokenReason): string {
  const general = '{locale|STR_SERVER_CONNECTION_FAILED}';
  if (!(failure instanceof ApiError)) return general;
  const { status, body } = failure;
  if (OUT_OF_SERVICE.includes(status)) return '{locale|STR_SERVICE_ERROR_TITLE}';
  if (Lang.exist(`STR_AUTH_SERVICE_ERROR_${status}`)) return `{locale|STR_AUTH_SERVICE_ERROR_${status}}`;
  // This must follow the two checks above, so that a timer refresh still gets the specific
  // messages and only skips the one with the status and the server's text.
  if (reason === RefreshTokenReason.TIMER) return general;
  // Only a non-empty text body is shown. One that starts with `<`, such as an HTML page, is left
  // out.
  const readable = typeof body === 'string' && body && !body.startsWith('<');
  const details = readable ? `\n${Screening.encodeXMLSymbols(Screening.convertRawString(body, true))}` : '';
  return `{locale|STR_AUTH_SERVICE_ERROR_HTTP|${status}}${details}`;
}
