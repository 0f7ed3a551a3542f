import { QVLog } from '../core/log/QVLog';
import type { Formatter, FormatModule, FormatUnit } from './Formatter';
import { toText } from './templateValue';

export type ModifierParser = (value: string | undefined) => unknown;

/** Registry of named formatters. `format` creates all formatted values. */
export class FormatService {
  private static readonly _modules = new Map<string, FormatModule>();
  private static readonly _units = new Map<string, FormatUnit>();

  static register(formatter: Formatter): void {
    if ('ids' in formatter) for (const id of formatter.ids) FormatService._modules.set(id, formatter);
    else FormatService._units.set(formatter.id, formatter);
  }

  /**
   * Returns the text of a formatted value. If a formatter fails, logs the error and returns an empty text, so
   * that the rest of the label stays.
   */
  static format(id: string, ...params: unknown[]): string {
    const module = FormatService._modules.get(id);
    const unit = module ? undefined : FormatService._units.get(id);
    if (!module && !unit) {
      QVLog.error(`[format] Trying to access a non-existent format type '${toText(id)}' ..`, FormatService);
      return '';
    }
    try {
      const result = module ? module.format(id, ...params) : unit!.format(...(params as never[]));
      return result == null ? '' : toText(result);
    } catch (error) {
      const texts = params.map(param => (param == null ? '' : toText(param))).join(', ');
      QVLog.error(`[format] Critical formatting error ${id}(${texts}) ${toText(error)}`, FormatService);
      return '';
    }
  }

  /** Reads modifiers into a map by name. A modifier is "name=value" or only a name, which gives true. */
  static parseModifiers(
    modifiers: readonly unknown[] = [],
    modifiersKeys: readonly string[] = [],
    parseFunctionsMap: Readonly<Record<string, ModifierParser>> = {},
  ): Map<string, unknown> {
    const result = new Map<string, unknown>();
    for (const modifier of modifiers) {
      if (!modifier) continue;
      const [name, raw] = toText(modifier).split('=', 2) as [string, string | undefined];
      if (!modifiersKeys.includes(name)) {
        QVLog.error(`[format] Modifier '${name}' doesn't exist.`, FormatService);
        continue;
      }
      let value: unknown = raw;
      if (Object.hasOwn(parseFunctionsMap, name)) {
        try {
          value = parseFunctionsMap[name]!(raw);
        } catch (error) {
          const reason = `modifier - ${name} cannot convert. ${toText(error)}`;
          QVLog.error(`[format] Currency formatting error: ${reason}`, FormatService);
        }
      }
      result.set(name, value ?? true);
    }
    return result;
  }
}
