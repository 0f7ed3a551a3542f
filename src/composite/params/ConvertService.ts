import { QVLog } from '../../core/log/QVLog';
import type { Formatter, FormatModule, FormatUnit } from '../../format/Formatter';
import { toText } from '../../format/templateValue';

/**
 * Converters for descriptions, by name. They are the formatters of label templates, but their results can
 * have any type.
 */
export class ConvertService {
  private static readonly _modules = new Map<string, FormatModule>();
  private static readonly _units = new Map<string, FormatUnit>();

  static toString(): string {
    return '[ConvertService]';
  }

  static register(formatter: Formatter): void {
    if ('ids' in formatter) for (const id of formatter.ids) ConvertService._modules.set(id, formatter);
    else ConvertService._units.set(formatter.id, formatter);
  }

  /** Logs errors and returns an empty text instead. */
  static convert(id: string, ...params: unknown[]): unknown {
    const module = ConvertService._modules.get(id);
    const unit = ConvertService._units.get(id);
    try {
      if (module) return module.format(id, ...params);
      if (unit) return unit.format(...(params as never[]));
      QVLog.error(`[format] Trying to access a non-existent convert type '${id}' ..`, ConvertService);
    } catch (error) {
      const texts = params.map(param => (param == null ? '' : toText(param))).join(', ');
      QVLog.error(`[format] Critical converting error ${id}(${texts}) ${toText(error)}`, ConvertService);
    }
    return '';
  }
}
