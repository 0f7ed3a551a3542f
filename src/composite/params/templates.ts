import Mustache from 'mustache';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

// Templates in descriptions. Each value is expanded separately, so that inserted text can't change the XML.

export type Tags = [open: string, close: string];

const BRACES: Tags = ['{{', '}}'];
/** Tags for the item of a collection. They are expanded before the params. */
export const ITEM_TAGS: Tags = ['{:', ':}'];

const NAMING_TOKENS: readonly string[] = ['name', '&', '#', '^'];

/** If `escape` is true, inserted values are escaped, so that they can't contain markup. */
export function expand(text: string, values: object, escape: boolean, tags = BRACES): string {
  if (!text.includes(tags[0])) return text;
  return Mustache.render(text, values, undefined, escape ? { tags } : { tags, escape: String });
}

/** Returns the names of all variables and sections. */
export function variableNames(text: string): string[] {
  return text.includes(BRACES[0]) ? collect(Mustache.parse(text)) : [];
}

function collect(tokens: Mustache.TemplateSpans): string[] {
  return tokens.flatMap(([kind, name, , , inner]) =>
    NAMING_TOKENS.includes(kind) && name ? [name, ...(Array.isArray(inner) ? collect(inner) : [])] : [],
  );
}

/** Returns true if the text consists of a single escaped variable. */
export function isSingleVariable(text: string): boolean {
  const tokens = Mustache.parse(text);
  return tokens.length === 1 && tokens[0]![0] === 'name';
}

/** Nodes without templates, by opening tag. */
const settled = new Map([BRACES, ITEM_TAGS].map(([open]) => [open, new WeakSet<INode>()]));

/**
 * Returns a copy of the node with expanded attributes and texts. Returns the node itself if it has no
 * templates.
 */
export function mustacheNode(node: INode, values: object, tags = BRACES): INode {
  const known = settled.get(tags[0]);
  if (known?.has(node)) return node;
  if (!XPath.toXMLString(node).includes(tags[0])) {
    known?.add(node);
    return node;
  }
  const name = XPath.nodeName(node);
  const copy: INode = { $INode: true, '#name': name };
  for (const [key, text] of Object.entries(XPath.getAttributes(node))) {
    (copy.$ ??= {})[key] = expand(String(text), values, false, tags);
  }
  if (node._) copy._ = expand(node._, values, false, tags);
  for (const child of XPath.getChildren(node)) {
    const expanded = mustacheNode(child, values, tags);
    ((copy[XPath.nodeName(child)] ??= []) as INode[]).push(expanded);
    (copy.$$ ??= []).push(expanded);
  }
  return copy;
}
