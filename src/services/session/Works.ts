import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import type { CancelableRequest } from '../rest/CancelableRequest';
import { errorOfCall } from './failures';
import { WebSessionError } from './WebSessionError';

const LIMIT_MS = 20_000;

/** The pending calls of a login or a session, each with a time limit. `end` cancels them all. */
export class Works {
  private readonly _requests = new Set<CancelableRequest<unknown>>();

  get working(): boolean {
    return this._requests.size > 0;
  }

  /** Returns the answer, or fails with a `SessionError`. After `end`, its code is always `OVERTAKEN`. */
  async start<T>(request: CancelableRequest<T>, limit = LIMIT_MS): Promise<T> {
    const { BASE } = CoreRestConfig;
    this._requests.add(request);
    const [outcome] = await Promise.allSettled([request.setTimeout(limit)]);
    if (!this._requests.delete(request)) throw { code: WebSessionError.OVERTAKEN };
    // The client now uses another server, so this answer doesn't count.
    if (BASE !== CoreRestConfig.BASE) throw { code: WebSessionError.CONNECTION, status: 0 };
    if (outcome.status === 'rejected') throw errorOfCall(outcome.reason);
    return outcome.value;
  }

  end(): void {
    const requests = [...this._requests].toReversed();
    this._requests.clear();
    for (const request of requests) request.cancel();
  }
}
