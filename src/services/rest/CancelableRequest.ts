import { CancelError } from '../../net/vocabulary/errors/CancelError';

/** The time limit runs down in steps. If the page freezes with an unread answer, only one step is lost. */
const STEP_MS = 500;

/** Call to a web service. It can be awaited and cancelled, and can have a time limit. */
export class CancelableRequest<T> implements PromiseLike<T> {
  private readonly _abort = new AbortController();
  private readonly _result: Promise<T>;
  private _timer: ReturnType<typeof setTimeout> | undefined;
  private _ended = false;

  constructor(run: (signal: AbortSignal) => Promise<T>) {
    const { signal } = this._abort;
    this._result = new Promise<T>((resolve, reject) => {
      signal.addEventListener('abort', () => reject(new CancelError()));
      run(signal).then(resolve, reject);
    }).finally(() => {
      this._ended = true;
      clearTimeout(this._timer);
    });
  }

  cancel(): void {
    if (!this._ended) this._abort.abort();
  }

  setTimeout(milliseconds: number): this {
    clearTimeout(this._timer);
    const step = Math.min(milliseconds, STEP_MS);
    const next = () => (milliseconds > step ? this.setTimeout(milliseconds - step) : this.cancel());
    if (!this._ended) this._timer = setTimeout(next, step);
    return this;
  }

  // oxlint-disable-next-line unicorn/no-thenable
  then<A = T, B = never>(
    onAnswer?: ((value: T) => A | PromiseLike<A>) | null,
    onFailure?: ((reason: unknown) => B | PromiseLike<B>) | null,
  ): Promise<A | B> {
    return this._result.then(onAnswer, onFailure);
  }

  catch<B = never>(onFailure: (reason: unknown) => B | PromiseLike<B>): Promise<T | B> {
    return this._result.catch(onFailure);
  }
}
