import { Interfaces, type IDestructor } from '../events/Interfaces';
import { QVLog } from '../log/QVLog';

/** Delayed call of a function. Its owner can trigger it early or cancel it. */
export interface IDelay extends IDestructor {
  readonly running: boolean;
  stop(): void;
}

declare module '../events/Interfaces' {
  interface Markers {
    IDelay: IDelay;
  }
}

/**
 * Base of the delays for a time, for a number of frames and for a stable frame rate.
 * Owners keep their delays in a list. The owner adds a delay to the list, and the delay removes itself when
 * it ends.
 */
export abstract class DeferredCall implements IDelay {
  private _func: ((...args: any[]) => unknown) | undefined;
  private _context: unknown;
  private _args: readonly unknown[] | null | undefined;
  private _delays: IDelay[] | null | undefined;

  constructor(
    func: (...args: any[]) => unknown,
    context?: unknown,
    args?: readonly unknown[] | null,
    delays?: IDelay[] | null,
  ) {
    this._func = func;
    this._context = context;
    this._args = args;
    this._delays = delays;
  }

  abstract get running(): boolean;

  abstract stop(): void;

  /** Cancels the call. */
  destructor(): void {
    this._func = this._context = this._args = undefined;
    const index = this._delays?.indexOf(this) ?? -1;
    if (index >= 0) this._delays!.splice(index, 1);
    this._delays = undefined;
  }

  protected get destroyed(): boolean {
    return !this._func;
  }

  protected get argsText(): string {
    return String(this._args ?? '');
  }

  /** Calls the function and ends the delay. `running` must be false by now. */
  protected complete(): void {
    try {
      this._func?.apply(this._context, [...(this._args ?? [])]);
    } catch (error) {
      QVLog.error((error as Error | undefined)?.stack ?? error, this);
    }
    this.destructor();
  }
}

Interfaces.mark(DeferredCall, 'IDelay', 'IDestructor');
