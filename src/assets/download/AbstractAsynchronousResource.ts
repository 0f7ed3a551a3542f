/*
 * Lets callers wait for a resource and informs listeners about the outcome. Subclasses report
 * through `validateComplete` or `validateFailed`; both lead to `settle`, which stores the result,
 * answers the waiters and sends the event. Once `_gone` is set, later results are ignored.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { EventCallModifier } from '../../core/events/EventCallModifier';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { Waiters } from './Waiters';

/** Base of resources that need time to become usable. */
export abstract class AbstractAsynchronousResource extends EventCaller {
  private _valid = false;
  private _gone = false;
  private readonly waiters = new Waiters();

  constructor(readonly id: string) {
    super();
  }

  get valid(): boolean {
    return this._valid;
  }

  /**
   * A subclass that returns true is destroyed even while it is valid.
   */
  get dynamic(): boolean {
    return false;
  }

  override get destroyed(): boolean {
    return this._gone;
  }

  /** Keeps a valid static resource, because others may show it again. */
  override destructor(): void {
    if (this._gone) return;
    if (this._valid && !this.dynamic) {
      QVLog.info(`[skins][resource] Destroyed ${this.id}`, this);
      return;
    }
    // Set before the events, so that a listener that calls the destructor again changes nothing.
    this._gone = true;
    this.callEvent(SimpleCall.DESTROYING + EventCallModifier.ONCE);
    this.waiters.answer(false);
    // Listeners of a valid resource have already had their answer.
    if (!this._valid) this.callEvent(SimpleCall.VALID + EventCallModifier.ONCE, false);
    super.destructor();
    // Stays last, because the check above still needs the old value. From now on `validate`
    // answers false.
    this._valid = false;
  }

  validate(): Promise<boolean> {
    // After a failure neither flag is set, so a new call waits for the next result.
    if (this._valid || this._gone) return Promise.resolve(this._valid);
    return this.waiters.wait();
  }

  protected validateComplete(): void {
    this.settle(true);
  }

  protected validateFailed(reason: string, error?: unknown): void {
    const message = `[skins][resource] ${reason}!..\n${this.id}`;
    if (error === undefined) QVLog.warn(message, this);
    else QVLog.error(`${message}\n${StringUtils.extractError(error)}`, this);
    this.settle(false);
  }

  /** Prepares the resource. Each subclass defines it. */
  protected configurate(): Promise<void> {
    throw new Error('Define configurate function!');
  }

  private settle(valid: boolean): void {
    if (this._gone) return;
    this._valid = valid;
    // The waiters are answered first, but their promise callbacks run after the listeners of the
    // event below.
    this.waiters.answer(valid);
    this.callEvent(SimpleCall.VALID + EventCallModifier.ONCE, valid);
  }
}
