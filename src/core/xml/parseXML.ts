import { SaxesParser } from 'saxes';
import type { INode } from './INode';

/**
 * Parses a text into a node tree. Throws an error if the text is malformed. Returns null if it has no
 * element.
 */
export function parseXML(text: string, keepOrder = false, trimText = false): INode | null {
  if (!/<[^!?]/.test(text)) return null;
  const parser = new SaxesParser();
  const open: INode[] = [];
  const texts: string[] = [];
  let attributes: Record<string, string> | undefined;
  let root: INode | null = null;

  const addText = (piece: string) => {
    if (open.length) texts[open.length - 1] += piece;
  };
  parser.on('text', addText);
  parser.on('cdata', addText);
  parser.on('attribute', ({ name, value }) => ((attributes ??= {})[name] = value));
  parser.on('opentag', ({ name }) => {
    const node: INode = { $INode: true, '#name': name };
    if (attributes) node.$ = attributes;
    attributes = undefined;
    open.push(node);
    texts.push('');
  });
  parser.on('closetag', () => {
    const node = open.pop()!;
    const text = texts.pop()!;
    const trimmed = text && text.trim();
    if (trimmed) node._ = trimText ? trimmed : text;
    const parent = open.at(-1);
    if (parent) addChild(parent, node, keepOrder);
    else root = node;
  });
  parser.write(text).close();
  return root;
}

function addChild(parent: INode, node: INode, keepOrder: boolean): void {
  const name = node['#name']!;
  // "_" is a valid element name, but it is also the key of the text, so skip it.
  if (name === '_') return;
  if (Object.hasOwn(parent, name)) (parent[name] as INode[]).push(node);
  else parent[name] = [node];
  // The ordered list holds the children themselves, so their order is clear.
  if (keepOrder) (parent.$$ ??= []).push(node);
}
