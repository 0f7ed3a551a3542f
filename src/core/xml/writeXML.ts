/*
 * Turns a node tree back into XML text by recursion. An element without content closes itself, and
 * the text of a node comes before its children.
 */
import { childLists, type INode, type NodeEntry } from './INode';

const ESCAPES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  '\t': '&#x9;',
  '\n': '&#xa;',
  '\r': '&#xd;',
};

/** Escapes a text and removes control characters that XML doesn't allow. */
export const escapeText = (text: string) =>
  text.replace(/[&<>\p{Cc}\ufffe\uffff]/gu, c => (c === '\n' || c === '\t' ? c : (ESCAPES[c] ?? '')));
/**
 * Parsers turn raw tabs and line breaks in attributes into spaces, so they are written as
 * references. `escapeText` must run first, or it would escape the "&" of these references.
 */
const escapeAttribute = (text: string) => escapeText(text).replace(/["\t\n]/g, c => ESCAPES[c]!);

/** Returns the node as XML text, with its children grouped by name. */
export function writeXML(entry: NodeEntry, name: string): string {
  if (typeof entry !== 'object') return element(name, '', escapeText(String(entry)));
  let attributes = '';
  for (const [key, value] of Object.entries(entry.$ ?? {})) {
    // An undefined attribute is left out, but null gives an empty one.
    if (value !== undefined) attributes += ` ${key}="${escapeAttribute(String(value ?? ''))}"`;
  }
  let content = escapeText(String(entry._ ?? ''));
  for (const [child, list] of childLists(entry as INode)) {
    for (const item of list) content += writeXML(item, child);
  }
  return element(name, attributes, content);
}

const element = (name: string, attributes: string, content: string) =>
  content ? `<${name}${attributes}>${content}</${name}>` : `<${name}${attributes}/>`;
