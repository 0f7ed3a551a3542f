/** Serves several format ids; called with the id first. */
export interface FormatModule {
  readonly ids: readonly string[];
  format(id: string, ...params: unknown[]): unknown;
}

/** Serves one format id; called with the parameters only. */
export interface FormatUnit {
  readonly id: string;
  format(...params: never[]): unknown;
}

export type Formatter = FormatModule | FormatUnit;
