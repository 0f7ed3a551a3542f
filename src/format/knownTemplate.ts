// Fast path for label templates, because labels are expanded again at every change of their data. A template
// is parsed once. After that, its units are called directly. If an expanded value could add template syntax,
// `ComplexFormat` does the work instead.
import { QVLog } from '../core/log/QVLog';
import { CoreFormatIds } from './CoreFormatIds';
import { FormatService } from './FormatService';

export interface Unit {
  /** Id and parameters: plain texts, or lists of parts to join. */
  readonly fields: readonly (string | readonly Part[])[];
}

/** Text, index of a parameter, or unit. */
export type Part = string | number | Unit;

const SYNTAX = /[{|}]/;
const PARAM_SYNTAX = /[{|}%]/;
const MAX_PARAMS = 10;
/** Deeper braces are plain text, because nested units call each other recursively. */
const MAX_DEPTH = 50;
const MAX_TEMPLATES = 2000;

/**
 * Parsed templates by number of parameters. The number matters because markers without a parameter are plain
 * text.
 */
const known: Map<string, readonly Part[] | null>[] = [];

/** Returns the expanded template, or undefined if `ComplexFormat` must expand it. */
export function expandKnown(
  template: string,
  params: readonly string[],
  textFormat: string,
): string | undefined {
  if (params.length > MAX_PARAMS) return undefined;
  for (const param of params) if (PARAM_SYNTAX.test(param)) return undefined;
  const templates = (known[params.length] ??= new Map());
  let parts = templates.get(template);
  if (parts === undefined) {
    if (templates.size >= MAX_TEMPLATES) templates.clear();
    parts = parseTemplate(template, params.length);
    templates.set(template, parts);
  }
  return parts ? render(parts, params, textFormat, false) : undefined;
}

/** Parses a template. Returns null if a brace is never closed, unless `loose` treats such a brace as text. */
export function parseTemplate(template: string, paramCount: number, loose = false): readonly Part[] | null {
  const open: Part[][][] = [[[]]];
  let tooDeep = 0;
  let isCut = false;
  for (const token of template.split(/([{|}]|%\d)/)) {
    const fields = open.at(-1)!;
    const parts = fields.at(-1)!;
    const inUnit = open.length > 1;
    if (tooDeep > 0 || (token === '{' && open.length > MAX_DEPTH)) {
      if (!loose) return null;
      tooDeep += Number(token === '{') - Number(token === '}');
      isCut = true;
      parts.push(typeof parts.at(-1) === 'string' ? `${parts.pop() as string}${token}` : token);
    } else if (token === '{') open.push([[]]);
    else if (token === '|' && inUnit) fields.push([]);
    else if (token === '}' && inUnit) {
      open.pop();
      open
        .at(-1)!
        .at(-1)!
        .push({ fields: fields.map(simplify) });
    } else if (/^%\d$/.test(token) && Number(token[1]) < paramCount) parts.push(Number(token[1]));
    else if (token) parts.push(token);
  }
  if (open.length > 1 && !loose) return null;
  if (isCut) QVLog.error(`[format] A label is nested too deeply: ${template.slice(0, 200)}`, 'format');
  while (open.length > 1) {
    const fields = open.pop()!;
    const parts = open.at(-1)!.at(-1)!;
    for (const part of fields.flatMap((field, index) => [index ? '|' : '{', ...field])) parts.push(part);
  }
  return open[0]![0]!;
}

const simplify = (parts: readonly Part[]): string | readonly Part[] =>
  parts.every(part => typeof part === 'string') ? parts.join('') : parts;

function render(
  parts: readonly Part[],
  params: readonly string[],
  textFormat: string,
  nested: boolean,
): string | undefined {
  let text = '';
  for (const part of parts) {
    if (typeof part === 'string') text += part;
    else if (typeof part === 'number') text += params[part];
    else {
      const fields: (string | undefined)[] = [];
      for (const field of part.fields) {
        const value = typeof field === 'string' ? field : render(field, params, textFormat, true);
        if (value === undefined) return undefined;
        fields.push(value);
      }
      const result = formatUnit(fields, textFormat);
      if (nested && SYNTAX.test(result)) return undefined;
      text += result;
    }
  }
  return text;
}

/**
 * Calls the formatter of a unit. The "format" unit also gets the format of the text field, as its third
 * parameter.
 */
export function formatUnit(fields: (string | undefined)[], textFormat: string): string {
  if (fields[0] === CoreFormatIds.FORMAT) {
    while (fields.length < 3) fields.push(undefined);
    fields[3] = textFormat;
  }
  return FormatService.format(...(fields as [string, ...string[]]));
}
