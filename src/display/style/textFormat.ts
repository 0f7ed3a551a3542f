/*
 * Builds a format object from an XML element and an optional linked format. parseFormat first
 * reads the attributes in the FIELDS table, with linked values as fallbacks, and then lets the
 * `field` child overwrite some results. Resize rules and, on request, filters come last. The order
 * matters, because later steps replace what earlier ones wrote.
 */
import { Direction } from '../../core/geometry/Direction';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { parseFilters, type FilterStyle } from '../filters/filterStyles';
import { LinearLink } from './LinearLink';
import { TextResizeType } from './TextResizeType';

export interface TextResizeRule {
  type: string;
  /** The format field that the rule changes. */
  propertyToChange: string;
  min?: number;
  max?: number;
  coef?: number;
  links?: LinearLink[];
}

/** Text format. Only contains the fields that the configuration sets. */
export interface TextFormat {
  fontName?: string;
  size?: number;
  color?: number;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
  alpha?: number;
  align?: string;
  lineSpacing?: number;
  letterSpacing?: number;
  selectable?: boolean;
  wordWrap?: boolean;
  resizeConfig?: TextResizeRule[];
  filtersConfig?: FilterStyle[];
}

/**
 * Typing the default as `never` lets parsers with different default types share one table, so the
 * call in parseFormat needs a cast.
 */
type Read = (node: INode, path: string, byDefault: never) => unknown;

/** Field, attribute, parser, and default for an empty linked value. */
const FIELDS: [keyof TextFormat, string, Read, unknown][] = [
  ['fontName', 'font', XPath.string, undefined],
  ['size', 'size', XPath.number, 0],
  ['color', 'color', XPath.color, 0],
  ['bold', 'bold', XPath.boolean, false],
  ['italic', 'italic', XPath.boolean, false],
  ['underline', 'underline', XPath.boolean, false],
  ['alpha', 'alpha', XPath.number, 1],
  ['align', 'align', XPath.string, Direction.LEFT],
  ['lineSpacing', 'lineSpacing', XPath.number, 0],
  ['letterSpacing', 'letterSpacing', XPath.number, 0],
];

/** Parses a format. Its own fields have priority over linked ones. */
export function parseFormat(element: INode, withFilters: boolean, linked: TextFormat = {}): TextFormat {
  const format: Record<string, unknown> = {};
  for (const [field, attribute, read, byDefault] of FIELDS) {
    const path = `@${attribute}`;
    if (!(field in linked) && !XPath.exists(element, path)) continue;
    const value = read(element, path, (linked[field] || byDefault) as never);
    // A key that holds undefined would still pass the `in` checks above if this format later
    // serves as `linked`.
    if (value !== undefined) format[field] = value;
  }
  for (const flag of ['selectable', 'wordWrap'] as const) if (flag in linked) format[flag] = linked[flag];

  const field = XPath.node(element, 'field');
  for (const flag of ['selectable', 'wordWrap']) {
    // Runs after the linked flags are copied, so an attribute of the `field` child wins, even with
    // the value false.
    if (XPath.exists(field, `@${flag}`)) format[flag] = XPath.boolean(field, `@${flag}`);
  }
  if (XPath.exists(field, '@alpha')) format['alpha'] = XPath.number(field, '@alpha');

  // Own rules come before linked ones: two own and one linked give three. The new array leaves the
  // linked one unchanged.
  const rules = [...XPath.list(element, 'resize/*').map(parseRule), ...(linked.resizeConfig ?? [])];
  if (rules.length) format['resizeConfig'] = rules;

  if (withFilters) {
    // With at least one linked filter, the element's `filter` children are not read. The copy
    // avoids sharing the array.
    const filters = linked.filtersConfig?.length
      ? [...linked.filtersConfig]
      : parseFilters(XPath.list(element, 'filter'));
    if (filters.length) format['filtersConfig'] = filters;
  }
  return format;
}

function parseRule(node: INode): TextResizeRule {
  const rule = { type: XPath.string(node, '@type'), propertyToChange: XPath.string(node, '@property') };
  if (rule.type === TextResizeType.BY_COEF) {
    return {
      ...rule,
      min: XPath.number(node, '@min', Number.MIN_VALUE),
      max: XPath.number(node, '@max', Number.MAX_VALUE),
      coef: XPath.number(node, '@coef', 1),
    };
  }
  const line = XPath.string(node, '@line');
  const links: LinearLink[] = [];
  // Splitting an empty text would give one empty piece, and so one link.
  for (const text of line ? line.split('|') : []) {
    // Each link after the first receives the `max` of the link before it, so the pieces must keep
    // their written order.
    links.push(new LinearLink(text, links.at(-1)?.max ?? Number.MIN_VALUE));
  }
  return links.length ? { ...rule, links } : rule;
}
