import { SaxesParser } from 'saxes';

/** An XML element from a client. */
export interface Element {
  name: string;
  attributes: Record<string, string>;
  children: Element[];
  text: string;
}

type Value = string | number | boolean | null | undefined;
type Content = string | false | null | undefined | readonly Content[];

const ESCAPES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&apos;',
  '\n': '&#10;',
  '\r': '&#13;',
  '\t': '&#9;',
};

/** Escapes a text for an element or attribute. Removes characters that XML does not allow. */
export const escape = (text: string): string =>
  // oxlint-disable-next-line no-control-regex
  text.replace(/[\0-\x08\v\f\x0E-\x1F\uFFFE\uFFFF]/g, '').replace(/[&<>"'\n\r\t]/g, sign => ESCAPES[sign]!);

const flatten = (content: Content): string =>
  typeof content === 'string' ? content : Array.isArray(content) ? content.map(flatten).join('') : '';

/** Returns an element as text. Skips attributes without a value. `content` must already be XML. */
export function xml(name: string, attributes: Record<string, Value> = {}, ...content: Content[]): string {
  let text = `<${name}`;
  for (const [key, value] of Object.entries(attributes)) {
    if (value !== undefined && value !== null) text += ` ${key}="${escape(String(value))}"`;
  }
  const inside = flatten(content);
  return inside ? `${text}>${inside}</${name}>` : `${text}/>`;
}

/** Parses one element. Returns `undefined` if the text is not well-formed. */
export function readXml(text: string): Element | undefined {
  const parser = new SaxesParser();
  const open: Element[] = [];
  let root: Element | undefined;
  let broken = false;
  const add = (part: string) => {
    const last = open.at(-1);
    if (last) last.text += part;
  };
  parser.on('error', () => (broken = true));
  parser.on('opentag', tag => {
    const element = { name: tag.name, attributes: tag.attributes, children: [], text: '' };
    open.at(-1)?.children.push(element);
    root ??= element;
    open.push(element);
  });
  parser.on('closetag', () => open.pop());
  parser.on('text', add);
  parser.on('cdata', add);
  parser.write(text).close();
  return broken ? undefined : root;
}

export const child = (element: Element, name: string): Element | undefined =>
  element.children.find(each => each.name === name);
