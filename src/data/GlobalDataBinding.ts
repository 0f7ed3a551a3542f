/** Shares the global branch of the data tree between windows. */
export interface GlobalDataBinding {
  /** True if this window owns the global data. */
  readonly main: boolean;
  getData(path: string): unknown;
  setData(path: string, value: unknown): void;
  changed(path: string): void;
  /** Adds a listener that gets the static path of every change. */
  subscribe(listener: (path: string) => void, context: unknown): void;
  unsubscribe(listener: (path: string) => void, context: unknown): void;
}
