import Mustache from 'mustache';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

// The templates of descriptions. They are expanded value by value, so that nothing inserted can change the XML around it.

export type Tags = [open: string, close: string];

const BRACES: Tags = ['{{', '}}'];
/** The tags of a collection's item, which is expanded before the params have their turn. */
export const ITEM_TAGS: Tags = ['{:', ':}'];

const NAMING_TOKENS: readonly string[] = ['name', '&', '#', '^'];

/** With `escape`, inserted values can't be taken for markup. */
export function expand(text: string, values: object, escape: boolean, tags = BRACES): string {
  if (!text.includes(tags[0])) return text;
  return Mustache.render(text, values, undefined, escape ? { tags } : { tags, escape: String });
}

/** The names of all variables and sections. */
export function variableNames(text: string): string[] {
  return text.includes(BRACES[0]) ? collect(Mustache.parse(text)) : [];
}

function collect(tokens: Mustache.TemplateSpans): string[] {
  return tokens.flatMap(([kind, name, , , inner]) =>
    NAMING_TOKENS.includes(kind) && name ? [name, ...(Array.isArray(inner) ? collect(inner) : [])] : [],
  );
}

/** Whether the text is one escaped variable and nothing else. */
export function isSingleVariable(text: string): boolean {
  const tokens = Mustache.parse(text);
  return tokens.length === 1 && tokens[0]![0] === 'name';
}

/** The nodes that are known to hold no template, by opening tag. */
const settled = new Map([BRACES, ITEM_TAGS].map(([open]) => [open, new WeakSet<INode>()]));

/** A copy of the node with its attributes and texts expanded; the node itself where there is nothing to expand. */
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
