export type TimerOwner = 'rebuy' | 'rematch' | 'deal' | 'break';

/** One countdown on the server's clock, and what it is for. */
export class TimeVar {
  stopTime = 0;
  owner: TimerOwner | undefined;

  get active(): boolean {
    return !!this.owner;
  }

  setTo(stopTime: number, owner: TimerOwner): void {
    this.stopTime = stopTime;
    this.owner = owner;
  }

  /** With an owner, only that owner's countdown ends. */
  clear(owner = this.owner): void {
    if (owner === this.owner) this.owner = undefined;
  }
}
