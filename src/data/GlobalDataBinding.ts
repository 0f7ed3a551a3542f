/** Shares the global branch of the data tree between windows. */
export interface GlobalDataBinding {
  /** This window owns the global data. */
  readonly main: boolean;
  getData(path: string): unknown;
  setData(path: string, value: unknown): void;
  changed(path: string): void;
  /** The listener gets every changed static path. */
  subscribe(listener: (path: string) => void, context: unknown): void;
  unsubscribe(listener: (path: string) => void, context: unknown): void;
}
