import { SaxesParser } from 'saxes';
import type { INode, NodeEntry } from './INode';

/** Parses a text into a node tree. Throws when the text is malformed; nothing when it holds no element. */
export function parseXML(text: string, keepOrder = false, trimText = false): INode | null {
  if (!/<[^!?]/.test(text)) return null;
  const parser = new SaxesParser();
  const open: INode[] = [];
  const texts: string[] = [];
  let root: INode | null = null;

  const addText = (piece: string) => {
    if (open.length) texts[open.length - 1] += piece;
  };
  parser.on('text', addText);
  parser.on('cdata', addText);
  parser.on('opentag', ({ name, attributes }) => {
    const node: INode = { $INode: true, '#name': name };
    for (const _ in attributes) {
      node.$ = { ...attributes };
      break;
    }
    open.push(node);
    texts[open.length - 1] = '';
  });
  parser.on('closetag', ({ name }) => {
    const node = open.pop()!;
    const text = texts[open.length]!;
    const trimmed = text.trim();
    if (trimmed) node._ = trimText ? trimmed : text;
    const parent = open.at(-1);
    if (parent) addChild(parent, name, node, keepOrder);
    else root = node;
  });
  parser.write(text).close();
  return root;
}

function addChild(parent: INode, name: string, node: INode, keepOrder: boolean): void {
  // "_" is a lawful element name, but the key of the text.
  if (name === '_') return;
  let bare = true;
  for (const key in node) bare &&= key === '$INode' || key === '#name' || key === '_';
  const entry: NodeEntry = bare ? (node._ ?? '') : node;
  if (Object.hasOwn(parent, name)) (parent[name] as NodeEntry[]).push(entry);
  else parent[name] = [entry];
  if (keepOrder) (parent.$$ ??= []).push(bare ? node : { ...node });
}
