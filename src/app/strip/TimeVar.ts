export type TimerOwner = 'rebuy' | 'rematch' | 'deal' | 'break';

/** Countdown on the server's clock, with its purpose. */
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

  /** Ends the countdown. With `owner`, only a countdown with that purpose ends. */
  clear(owner = this.owner): void {
    if (owner === this.owner) this.owner = undefined;
  }
}
