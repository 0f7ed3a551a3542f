/*
 * Posts the player's name and password to the operator's own address and returns the one-time
 * password from the answer. A single time limit covers both the request and the reading of its
 * body. Every failure leaves as a logged record with a code, which the login handles like an error
 * of the server.
 */
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import type { SessionError } from './SessionResult';
import { WebSessionError } from './WebSessionError';

const LIMIT_MS = 10_000;
const TRANSPORT_FAILURE = 8000;

/**
 * Some operators check the password themselves. They return a one-time password, which the login then uses.
 */
export class PreAuthService {
  /** Fails with a `SessionError`. */
  static async process(url: string, login: string, password: string): Promise<string> {
    const requestId = StringUtils.generateUniqId();
    const line = `[web][session] PreAuth request: url=${url}, login=${login}, requestId=${requestId}`;
    QVLog.info(StringUtils.highlightComments(line), PreAuthService);

    const limit = new AbortController();
    const timer = setTimeout(() => limit.abort(), LIMIT_MS);
    let response: Response;
    let body: { OTP?: string } | null;
    try {
      response = await fetch(`${url}?requestId=${requestId}`, {
        method: 'POST',
        credentials: 'include',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ credential: { userId: login, password } }),
        signal: limit.signal,
      });
      // An abort while the body is read must count as a timeout, so it is thrown on. Other
      // unreadable bodies become null, and the checks below decide by status or by the missing
      // password.
      body = await response.json().catch((error: unknown) => {
        if (limit.signal.aborted) throw error;
        return null;
      });
    } catch (error) {
      if (limit.signal.aborted) throw failure('timeout', { code: WebSessionError.C10000 });
      throw failure(`fatal ${String(error)}`, {
        code: WebSessionError.C10002,
        description: TRANSPORT_FAILURE,
      });
    } finally {
      clearTimeout(timer);
    }

    const { ok, status } = response;
    if (!ok) {
      // A status of 403 gives C10002 with the description 403. Status 0 carries no information, so
      // it gives the general code.
      const error = status
        ? { code: WebSessionError.C10002, description: status }
        : { code: WebSessionError.C10000 };
      throw failure(`error ${status}`, error);
    }
    if (!body?.OTP) throw failure('empty data', { code: WebSessionError.C10001 });
    return body.OTP;
  }
}

function failure(note: string, error: SessionError): SessionError {
  QVLog.error(`[web][session] PreAuth ${note}`, PreAuthService);
  return error;
}
