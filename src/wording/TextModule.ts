import type { FormatModule } from '../format/Formatter';

/** A format module whose operations bear the names of the ids that they serve. */
export abstract class TextModule implements FormatModule {
  abstract readonly ids: readonly string[];

  format(id: string, ...params: unknown[]): string {
    if (!this.ids.includes(id)) return '';
    return (this as unknown as Record<string, (...params: unknown[]) => string>)[id]!(...params);
  }
}
