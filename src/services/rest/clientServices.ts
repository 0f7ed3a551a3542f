// The endpoints under "/client/". The first arguments describe the caller:
// `StartupService.getStartup(...clientCaller(), dt)`.
import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import { Lang } from '../../format/locale/Lang';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import type { IssueReport, LoginRequest, NewsItem, PasswordChange, SessionAnswer } from './answers';
import { callService, type RestRequest } from './callService';

/**
 * The order matters, because `endpoint` takes these four values by position.
 */
export type ClientCaller = [language: string, userAgent: string, clientType: string, clientVersion: string];

/**
 * Read anew for each call, so a change of language shows in the next request.
 */
export const clientCaller = (): ClientCaller => [
  Lang.locale,
  AppInfo.userAgent,
  AppInfo.clientType,
  ClientVersion.version,
];

/**
 * Replaces the general text that `ApiError` has for this status.
 */
const BUSINESS = { 409: 'Business Error' };

/**
 * Creates a function that calls an endpoint. `describe` turns its own arguments into parts of the request.
 */
function endpoint<T = void>(method: RestRequest['method'], url: string) {
  // A separate step, because TypeScript can't infer `A` from `describe` in the same call in which
  // `T` is written out.
  return <A extends unknown[] = []>(describe?: (...args: A) => Partial<RestRequest>) =>
    (...[language, userAgent, clientType, clientVersion, ...args]: [...ClientCaller, ...A]) => {
      // Gets only what follows the four caller values. For `getStartup` with language "en" and a
      // fifth argument "x", the query becomes language=en&dt=x.
      const own = describe?.(...(args as A));
      // `own` is spread first, so it can't replace the method or the address. Its query and
      // headers are merged last, so there an endpoint's own entry wins over a common one with the
      // same name.
      return callService<T>(CoreRestConfig, {
        ...own,
        method,
        url,
        query: { language, ...own?.query },
        headers: {
          'x-user-agent': userAgent,
          'x-client': clientType,
          'x-client-version': clientVersion,
          ...own?.headers,
        },
      });
    };
}

export const StartupService = {
  getStartup: endpoint<SessionAnswer>('GET', '/client/startup')((dt?: string) => ({ query: { dt } })),
};

/**
 * `login` turns an empty hash into undefined, because `callService` drops only null and undefined
 * and would otherwise set an empty cookie. In a page the cookie is written to the document, so it
 * outlasts this call.
 */
export const LoginService = {
  login: endpoint<SessionAnswer>(
    'POST',
    '/client/login',
  )((authHash: string | undefined, body: LoginRequest) => ({
    cookies: { 'auth-hash': authHash || undefined },
    body,
    errors: BUSINESS,
  })),
  getLogin: endpoint<SessionAnswer>(
    'GET',
    '/client/login',
  )((dt?: string) => ({ query: { dt }, errors: BUSINESS })),
};

export const ChangePasswordService = {
  changePassword: endpoint<SessionAnswer>(
    'POST',
    '/client/change-password',
  )((body: PasswordChange) => ({
    body,
    errors: BUSINESS,
  })),
};

export const CaptchaService = {
  /** The image is a PNG in base64. */
  generateCaptchaChallenge: endpoint<{ hash: string; image: string }>(
    'GET',
    '/client/captcha',
  )(() => ({
    errors: BUSINESS,
  })),
};

/**
 * The empty second call is needed: without it, `logout` would be the function that still waits for
 * `describe`.
 */
export const LogoutService = {
  logout: endpoint<{ popUpNews?: unknown } | undefined>('GET', '/client/logout')(),
};

/**
 * A list becomes a repeated parameter: types "a" and "b" are sent as types=a&types=b. Without a
 * limit, 10 is sent; without an offset, none is.
 */
export const NewsService = {
  getNews: endpoint<{ list?: NewsItem[] }>(
    'GET',
    '/client/news',
  )((types?: readonly string[], offset?: number, limit: number = 10) => ({
    query: { types, offset, limit },
  })),
};

export const PushNotificationService = {
  registerPushToken: endpoint('POST', '/client/push-notification')((body: { token: string }) => ({ body })),
};

/**
 * Goes out as a form, not as JSON: the blob and the texts are added unchanged, and an absent
 * recipient is left out.
 */
export const ReportIssueService = {
  uploadReportIssue: endpoint(
    'POST',
    '/client/report-issue',
  )((formData: IssueReport) => ({
    formData,
    errors: BUSINESS,
  })),
};

export const ValidatorService = {
  validateField: endpoint<{ passed: boolean; reason?: string }>(
    'POST',
    '/client/validator',
  )((body: { value: string; field: string }) => ({ body })),
};

/**
 * The answer is typed as unknown, so callers must check its shape before they use it.
 */
export const LicenseService = {
  getLicense: endpoint<unknown>('GET', '/client/license')(),
};

/**
 * The names in braces must match the keys of `path`, since an unmatched one stays in the address
 * as it is. An absent wallet or admin session is not sent.
 */
export const CasinoGameService = {
  startCasinoGame: endpoint<unknown>(
    'GET',
    '/client/casino-game/{gameName}',
  )((gameName: string, wallet?: string) => ({ path: { gameName }, query: { wallet } })),
  getCasinoGameHistory: endpoint<unknown>(
    'GET',
    '/client/history/casino-game/{gameSessionId}',
  )((gameSessionId: string, adminSession?: string) => ({
    path: { gameSessionId },
    headers: { 'x-admin-session': adminSession },
  })),
};
