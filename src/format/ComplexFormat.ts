import { QVLog } from '../core/log/QVLog';
import { Screening } from '../core/xml/Screening';
import { FormatIds } from './formatIds';
import { FormatService } from './FormatService';
import { toText } from './templateValue';

/** An innermost unit of a template: braces that hold no other unit. */
export const PARAM_RXP = /\{([^{]*?)\}/g;

/** Nested units need a few passes. More are asked for only by texts that bring themselves in again. */
const MAX_PASSES = 50;
const MAX_UNITS = 10_000;

/** Puts parameters into label templates and expands their units. */
export class ComplexFormat {
  /** Fills the markers "%0", "%1" … The highest goes first, so that "%1" can't take the start of "%10". */
  static placeParams(format: unknown, params?: readonly unknown[] | null): string {
    let text = toText(format);
    if (!params) return text;
    for (let i = params.length - 1; i >= 0; i--) {
      const marker = `%${i}`;
      if (text.includes(marker)) text = text.replaceAll(marker, toText(params[i]).replaceAll('$', '$$$$'));
    }
    return text;
  }

  /** The finished label: units are expanded from the innermost outwards until none is left. */
  static getLabel(format: unknown, params?: readonly unknown[] | null, textFormat = ''): string {
    if (format == null) return '';
    let text = ComplexFormat.placeParams(format, params);
    let units = 0;
    for (let pass = 0; text.includes('{'); pass++) {
      if (pass === MAX_PASSES || units > MAX_UNITS) {
        QVLog.error(`[format] A label expands without end: ${toText(format)}`, ComplexFormat);
        break;
      }
      const before = units;
      text = text.replace(PARAM_RXP, (_, body: string) => {
        units++;
        const parts: unknown[] = body.split('|');
        if (parts[0] === FormatIds.FORMAT) {
          while (parts.length < 3) parts.push(undefined);
          parts[3] = textFormat;
        }
        return FormatService.format(...(parts as [string, ...unknown[]]));
      });
      if (units === before) break;
    }
    return Screening.convertToRawString(text);
  }
}
