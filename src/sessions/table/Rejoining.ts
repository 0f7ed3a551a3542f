import { Delay } from '../../core/time/Delay';

/** The pause before each retry. After the last one, the session gives the table up. */
const PAUSES_MS = [0, 1000, 3000, 6000];
const FORGOTTEN_AFTER_MS = 30_000;

/**
 * Asks for a fresh state after a message that could not be applied. Waits longer each time, because the
 * server's state may always fail.
 */
export class Rejoining {
  private _tries = 0;
  private _lastTry = 0;
  private _pause: Delay | undefined;

  constructor(
    private readonly _join: () => void,
    private readonly _giveUp: () => void,
  ) {}

  failed(): void {
    if (this._pause?.running) return;
    const now = performance.now();
    if (now - this._lastTry > FORGOTTEN_AFTER_MS) this._tries = 0;
    this._lastTry = now;
    const pause = PAUSES_MS[this._tries++];
    if (pause === undefined) this._giveUp();
    else this._pause = Delay.wait(pause, this._join);
  }

  /** Resets the retries after a completed hand. */
  recovered(): void {
    if (!this._pause?.running) this._tries = 0;
  }

  cancel(): void {
    this._pause?.destructor();
    this._pause = undefined;
  }
}
