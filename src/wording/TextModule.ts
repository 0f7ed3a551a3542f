import type { FormatModule } from '../format/Formatter';

/** Format module whose methods have the same names as the format ids. */
export abstract class TextModule implements FormatModule {
  abstract readonly ids: readonly string[];

  format(id: string, ...params: unknown[]): string {
    if (!this.ids.includes(id)) return '';
    return (this as unknown as Record<string, (...params: unknown[]) => string>)[id]!(...params);
  }
}
