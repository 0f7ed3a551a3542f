/** The server's timers. They all stop when the server closes. */
export class Pace {
  /** Skips the pauses that only let people follow the game, such as the thinking time of house players. */
  instant = false;

  private readonly stops = new Set<() => void>();
  private closed = false;

  /**
   * Runs a callback after a time limit of the rules, such as the end of a turn. Returns a function that
   * cancels it.
   */
  after(milliseconds: number, run: () => void): () => void {
    return this.keep(run, done => {
      const timer = setTimeout(done, milliseconds);
      return () => clearTimeout(timer);
    });
  }

  /** Runs a callback after a pause that only lets people follow the game. */
  pause(milliseconds: number, run: () => void): () => void {
    if (!this.instant) return this.after(milliseconds, run);
    return this.keep(run, done => {
      const immediate = setImmediate(done);
      return () => clearImmediate(immediate);
    });
  }

  close(): void {
    this.closed = true;
    for (const stop of this.stops) stop();
    this.stops.clear();
  }

  private keep(run: () => void, start: (done: () => void) => () => void): () => void {
    if (this.closed) return () => {};
    const cancel = start(() => {
      this.stops.delete(stop);
      run();
    });
    const stop = () => {
      this.stops.delete(stop);
      cancel();
    };
    this.stops.add(stop);
    return stop;
  }
}
