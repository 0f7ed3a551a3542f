import { WaitingType } from '../../shell/pages/WaitingType';

/** The reasons why the input is locked. The busy screen is shown if at least one of them wants it. */
export class WaitingReasons {
  private readonly _waiters = new Map<string, boolean>();

  get locked(): boolean {
    return this._waiters.size > 0;
  }

  get busy(): boolean {
    return [...this._waiters.values()].includes(true);
  }

  set(id: string, lock: boolean, waiter: boolean): void {
    if (lock) this._waiters.set(id, waiter);
    else if (id === WaitingType.WAITING_TYPE_ALL) this._waiters.clear();
    else this._waiters.delete(id);
  }
}
