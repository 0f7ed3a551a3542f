/*
 * Turns the texts and XML nodes of descriptions into typed values, along two paths. A data entry
 * is read by its type attribute: binding kinds become prefixed strings, array types are split into
 * items, and other types go through a table of readers. Values that already exist are converted or
 * checked against a type name instead. Both paths share one table for simple types, so a text such
 * as "true" means the same in each.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { Padding } from '../../core/geometry/Padding';
import { Point } from '../../core/geometry/Point';
import { Rectangle } from '../../core/geometry/Rectangle';
import { Size } from '../../core/geometry/Size';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { NodeUtils } from '../../net/parsers/NodeUtils';
import { CompositeDataPrefix, CompositeKeys, CompositeSimpleTypes, type BindingKind } from './vocabulary';

// Converts texts in descriptions into typed values.

export const ARRAY_OF = 'array.';

const isNode = (value: unknown): value is INode => Interfaces.check(value, '$INode');
const textOf = (node: INode) => XPath.string(node, CompositeKeys.VALUE);
/**
 * Missing attributes count as 0. The names must be in the order of the constructor's parameters,
 * because the results are spread into it.
 */
const numbers = (node: INode, ...names: string[]) => names.map(name => XPath.number(node, `@${name}`, 0));

const SIMPLE = new Map<string, (text: string) => unknown>([
  ['boolean', text => text === 'true'],
  ['number', Number],
  ['string', text => text],
]);

/**
 * The type attribute belongs to the entry, not to its data, so it is left out. The deep clone
 * keeps later changes to the value away from the description.
 */
function withoutType(node: INode): INode {
  return { ...structuredClone(node), $: XPath.getAttributes(node, ['type']) };
}

function colorOf(node: INode, theme: string): string | undefined {
  const style = QVStyleSheet.getColorStyle(theme, textOf(node));
  // A missing style is only logged, and the entry's value is then undefined.
  if (!style) QVLog.error(`[composite] Request empty color style '${textOf(node)}'`, '[CompositeParams]');
  return style?.color;
}

const ENTRIES = new Map<string, (node: INode, theme: string) => unknown>([
  ['string', textOf],
  ['boolean', node => XPath.boolean(node, CompositeKeys.VALUE)],
  ['number', node => XPath.number(node, CompositeKeys.VALUE)],
  ['point', node => new Point(...numbers(node, 'x', 'y'))],
  ['size', node => new Size(...numbers(node, 'width', 'height'))],
  ['padding', node => new Padding(...numbers(node, 'top', 'left', 'right', 'bottom', 'gap'))],
  ['rectangle', node => new Rectangle(...numbers(node, 'x', 'y', 'width', 'height', 'rotation'))],
  ['color', colorOf],
  ['xml', withoutType],
  ['object', node => NodeUtils.nodeToObject(withoutType(node))],
  ['list', node => NodeUtils.nodeToCollection(node)],
]);

/** Returns the value of a data entry, or of a style with the type "Value". */
export function extractData(node: INode, theme: string): unknown {
  const type = XPath.string(node, CompositeKeys.TYPE).toLowerCase();
  // Bindings aren't resolved here. A label with the value "title" becomes "#l->title", which
  // readBinding can split again.
  if (Object.hasOwn(CompositeDataPrefix, type))
    return CompositeDataPrefix[type as BindingKind] + textOf(node);
  if (type.startsWith(ARRAY_OF)) return extractArrayData(textOf(node), type);
  const read = ENTRIES.get(type);
  if (!read) throw new Error(`[composite] Unsupported data type '${type}'\n${XPath.toXMLString(node)}`);
  return read(node, theme);
}

/** Converts a comma-separated list, for a type such as "array.number". */
export function extractArrayData(text: string, type: string): unknown[] {
  const read = SIMPLE.get(type.slice(ARRAY_OF.length));
  if (!read) throw new Error(`[composite] Unsupported array type '${type}'\n${text}`);
  // Splitting an empty text would give one empty item, which Number turns into 0, so it is handled
  // separately. "1,2" as "array.number" gives [1, 2].
  return text ? text.split(',').map(item => read(item)) : [];
}

/** Returns the original value if it can't be converted. */
export function convertTyped(type: string, data: unknown): unknown {
  // Falsy values such as 0, false and an empty text are real values for simple types, but count as
  // missing for others.
  if (data == null || (!data && !CompositeSimpleTypes.includes(type))) return undefined;
  if (typeof data === 'string') {
    if (type === 'xml') return XPath.XMLStringToJSON(data, true) ?? undefined;
    // Here the separator is a vertical bar, not the comma of extractArrayData, and the items stay
    // strings.
    if (type === 'array') return data.split('|');
    // With ?? a converted false, 0 or empty text is kept. Only types without a converter return
    // the text itself.
    return SIMPLE.get(type)?.(data) ?? data;
  }
  if (typeof data !== 'object') {
    if (type === 'boolean') return Boolean(data);
    if (type === 'number') return Number(data);
    return type === 'string' ? String(data) : data;
  }
  if (type !== 'list') return data;
  if (isNode(data)) return NodeUtils.nodeToCollection(data);
  // The first item alone decides whether the array is treated as a list of nodes.
  return Array.isArray(data) && isNode(data[0]) ? NodeUtils.listToCollection(data) : data;
}

export function fitsType(type: string, value: unknown): boolean {
  if (type === 'xml') return isNode(value);
  // The prefix also covers types such as "array.number", but the items aren't checked.
  if (type.startsWith('array')) return Array.isArray(value);
  if (type.startsWith('list')) return value instanceof ArrayCollection || Interfaces.check(value, 'IList');
  // Works for names that typeof returns, so null fits "object".
  return typeof value === type;
}
