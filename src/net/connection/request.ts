import { escapeText, writeXML } from '../../core/xml/writeXML';
import type { RequestParams } from './frameTexts';

/**
 * An element that is already written and escaped. Only `element` creates it, so no text can be used as markup by
 * mistake.
 */
export interface RequestElement {
  readonly xml: string;
}

/** The content of an element: raw texts and child elements. False, null and undefined are omitted. */
export type RequestContent =
  string | number | RequestElement | false | null | undefined | readonly RequestContent[];

/**
 * Writes a request for `send` and `sendAsync`. Pass raw values: they are escaped here, exactly once. Attributes that
 * are null or undefined are omitted.
 *
 *     request('Chat', null, typedText)
 *     request('GetTables', { id }, games.map(game => element('Game', { type: game })))
 */
export function request(
  name: string,
  attributes?: RequestParams | null,
  ...content: RequestContent[]
): string {
  const given = Object.entries(attributes ?? {}).filter(([, value]) => value !== null);
  const empty = writeXML({ $: Object.fromEntries(given) }, name);
  const inner = write(content);
  return inner ? `${empty.slice(0, -'/>'.length)}>${inner}</${name}>` : empty;
}

/** Creates a child element of a request. */
export function element(
  name: string,
  attributes?: RequestParams | null,
  ...content: RequestContent[]
): RequestElement {
  return { xml: request(name, attributes, content) };
}

function write(content: RequestContent): string {
  if (content === false || content === null || content === undefined) return '';
  if (typeof content !== 'object') return escapeText(String(content));
  return 'xml' in content ? content.xml : content.map(write).join('');
}

/** Writes a text as character data. A "]]>" in the text is split into two sections. */
export function cdata(text: string): RequestElement {
  const lawful = text.replace(/[^\P{Cc}\t\n\r]|[\ufffe\uffff]/gu, '');
  return { xml: `<![CDATA[${lawful.replaceAll(']]>', ']]]]><![CDATA[>')}]]>` };
}
