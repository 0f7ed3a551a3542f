import type { CancelableRequest } from '../rest/CancelableRequest';
import { errorOfCall } from './failures';

const LIMIT_MS = 20_000;

/** The session's pending calls, each with its time limit. */
export class Works {
  private readonly _requests = new Set<CancelableRequest<unknown>>();

  get working(): boolean {
    return this._requests.size > 0;
  }

  /** The answer; fails with a `SessionError`. */
  async start<T>(request: CancelableRequest<T>, limit = LIMIT_MS): Promise<T> {
    this._requests.add(request);
    try {
      return await request.setTimeout(limit);
    } catch (failure) {
      throw errorOfCall(failure);
    } finally {
      this._requests.delete(request);
    }
  }

  cancel(): void {
    for (const request of [...this._requests].toReversed()) request.cancel();
    this._requests.clear();
  }
}
