/** The server's timers. All stop with it. */
export class Pace {
  /** Nothing waits that waits only so that people can follow: pauses in a hand, the thinking of house players. */
  instant = false;

  private readonly stops = new Set<() => void>();
  private closed = false;

  /** Runs something after a time that belongs to the rules, such as the end of a turn. Answers how to call it off. */
  after(milliseconds: number, run: () => void): () => void {
    return this.keep(run, done => {
      const timer = setTimeout(done, milliseconds);
      return () => clearTimeout(timer);
    });
  }

  /** Runs something after a pause that only makes the game pleasant to follow. */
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
