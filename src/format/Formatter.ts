/** Formatter for several format ids. The first argument is the id. */
export interface FormatModule {
  readonly ids: readonly string[];
  format(id: string, ...params: unknown[]): unknown;
}

/** Formatter for one format id. The arguments are only the parameters. */
export interface FormatUnit {
  readonly id: string;
  format(...params: never[]): unknown;
}

export type Formatter = FormatModule | FormatUnit;
