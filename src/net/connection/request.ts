import { escapeText, writeXML } from '../../core/xml/writeXML';
import type { RequestParams } from './frameTexts';

/** An element that is written and escaped already. Only `element` makes one, so no text can pass for markup. */
export interface RequestElement {
  readonly xml: string;
}

/** What stands inside an element: raw texts and child elements. Nothing is written for false, null and undefined. */
export type RequestContent =
  string | number | RequestElement | false | null | undefined | readonly RequestContent[];

/**
 * Writes a request for `send` and `sendAsync`. Every value is handed over raw and escaped here, exactly once;
 * attributes that are null or undefined are left out.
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

/** A child element of a request. */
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

/** A text that travels as character data; what would end the section is split over two. */
export function cdata(text: string): RequestElement {
  const lawful = text.replace(/[^\P{Cc}\t\n\r]|[\ufffe\uffff]/gu, '');
  return { xml: `<![CDATA[${lawful.replaceAll(']]>', ']]]]><![CDATA[>')}]]>` };
}
