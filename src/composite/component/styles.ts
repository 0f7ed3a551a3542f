/*
 * Turns a style node of a description into its value. The element name of the node selects the
 * parser, which receives the node and the theme.
 */
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import * as values from '../../display/style/styleValues';
import { extractData } from '../params/values';

/** Functions that parse styles, by element name. */
const CompositeStyleType = new Map<string, (node: INode, theme: string) => unknown>([
  ['Value', extractData],
  ['Pixel', values.parsePixel],
  ['Point', values.parsePoint],
  ['Size', values.parseSize],
  ['Padding', values.parsePadding],
  ['Shape', values.parseShape],
  ['Over', values.parseOver],
  ['Popout', values.parsePopout],
  ['ImageConfig', values.parseImageConfig],
]);

export function extractStyle(node: INode, theme: string): unknown {
  const type = XPath.nodeName(node);
  const read = CompositeStyleType.get(type);
  // An unknown element name fails here with its XML in the message, instead of giving an undefined
  // style.
  if (!read) throw new Error(`[composite] Unsupported style type '${type}'\n${XPath.toXMLString(node)}`);
  return read(node, theme);
}
