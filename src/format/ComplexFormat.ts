import { QVLog } from '../core/log/QVLog';
import { Screening } from '../core/xml/Screening';
import { expandKnown, formatUnit } from './knownTemplate';
import { toText } from './templateValue';

/** Innermost unit of a template: braces without other braces inside. */
export const PARAM_RXP = /\{([^{}]*)\}/g;

/** Nested units need a few passes. Only texts that contain themselves would need more. */
const MAX_PASSES = 50;
const MAX_UNITS = 10_000;

/** Fills parameters into label templates and expands their units. */
export class ComplexFormat {
  /**
   * Fills the markers "%0", "%1" and so on. Starts with the highest, because "%1" is also the start of "%10".
   */
  static placeParams(format: unknown, params?: readonly unknown[] | null): string {
    let text = toText(format);
    if (!params) return text;
    for (let i = params.length - 1; i >= 0; i--) {
      const marker = `%${i}`;
      if (text.includes(marker)) text = text.replaceAll(marker, () => toText(params[i]));
    }
    return text;
  }

  /** Returns the finished label. Expands all units, innermost first. */
  static getLabel(format: unknown, params?: readonly unknown[] | null, textFormat = ''): string {
    if (format == null) return '';
    const template = toText(format);
    const text =
      expandKnown(template, params?.map(toText) ?? [], textFormat) ??
      ComplexFormat.placeParams(template, params);
    return Screening.convertToRawString(text.includes('{') ? expand(text, textFormat) : text);
  }
}

function expand(source: string, textFormat: string): string {
  let text = source;
  let units = 0;
  for (let pass = 0; pass < MAX_PASSES; pass++) {
    const before = units;
    text = text.replace(PARAM_RXP, (_, body: string) => {
      units++;
      return formatUnit(body.split('|'), textFormat);
    });
    if (units === before) return text;
    if (units > MAX_UNITS) break;
  }
  QVLog.error(`[format] A label expands without end: ${source}`, ComplexFormat);
  return text;
}
