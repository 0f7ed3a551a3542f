/*
 * Builds the calls of the token service, each of which posts to one path through `callService`.
 * The caller passes a request id, which goes into the query, and its client target and version,
 * which become headers.
 */
import { AuthRestConfig } from '../../net/vocabulary/web/RestConfig';
import { callService } from './callService';

/**
 * A status listed here makes the call fail with an `ApiError` that carries this text.
 */
const errors = {
  400: 'Invalid parameter',
  429: 'Retry later',
  500: 'Unexpected error',
  503: 'Service is not available',
};

/**
 * `T` describes the decoded answer but isn't checked at run time. A 204 answer gives undefined.
 */
const post =
  <T = void>(url: string) =>
  (requestId: string, clientTarget: string, clientVersion: string, body?: object) =>
    callService<T>(AuthRestConfig, {
      method: 'POST',
      url,
      query: { requestId },
      headers: { 'x-client': clientTarget, 'x-client-version': clientVersion },
      body,
      errors,
    });

export interface OneTimeToken {
  readonly accessToken: string;
}

/** The web service for session tokens. */
export const AuthService = {
  createOtp: post<OneTimeToken>('/create-otp'),
  refreshTokens: post<{ tokenRefreshInterval?: number } | undefined>('/refresh-tokens'),
  logout: post('/logout'),
};
