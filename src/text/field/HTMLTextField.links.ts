import { AppInfo } from '../../core/environment/AppInfo';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { MouseNativeCall } from '../../display/objects/MouseNativeCall';
import type { NativePointerEvent } from '../../display/objects/MouseSupport';
import type { LineOfSymbols } from '../layout/LineOfSymbols';
import type { Link } from '../markup/Link';
import { LinkState } from '../markup/LinkState';
import type { SymbolLocation } from '../markup/SymbolLocation';
import type { HTMLTextField } from './HTMLTextField';

/** Prefix of links that the owner of a text handles itself. */
const EVENT_LINK = 'event:';

const LINK_EVENTS = [
  MouseNativeCall.POINTEROUT,
  MouseNativeCall.POINTERLEAVE,
  MouseNativeCall.POINTERDOWN,
  MouseNativeCall.POINTERTAP,
  MouseNativeCall.POINTERMOVE,
];

/** State of a link after a pointer event. All other events reset it to a plain link. */
const STATES: Partial<Record<string, LinkState>> = {
  [MouseNativeCall.POINTERMOVE]: LinkState.HOVER,
  [MouseNativeCall.POINTERDOWN]: LinkState.ACTIVE,
};

const TAPS: readonly string[] = [MouseNativeCall.CLICK, MouseNativeCall.POINTERTAP];

/** Listens to the pointer only while there are links to click. */
export function refreshLinkEvents(field: HTMLTextField): void {
  const listens = field._links.length > 0 && field.clickable && !field.destroyed;
  if (listens === field._linkEvents) return;
  field._linkEvents = listens;
  for (const event of LINK_EVENTS) {
    if (!listens) field.removeListener(event, field.linkMouseHandler, field);
    else if (event !== MouseNativeCall.POINTERMOVE || !AppInfo.mobile) {
      field.addListener(event, field.linkMouseHandler, field);
    }
  }
}

/** Gives each link a clickable area on every line that it covers. */
export function arrangeLinks(field: HTMLTextField): void {
  const links = field._links;
  for (const link of links) link.resetBoundingRects();
  let tallest: SymbolLocation | undefined;
  for (const line of field._filledLines) {
    let first: SymbolLocation | undefined;
    let last: SymbolLocation | undefined;
    let index = -1;
    const close = () => {
      if (first && links[index]) addLinkBounds(links[index], first, last!, line, tallest);
      first = undefined;
    };
    for (const symbol of line.symbols) {
      const linkIndex = symbol.symbol.customStyle?.linkIndex ?? -1;
      if (linkIndex !== index) close();
      if (linkIndex >= 0) {
        first ??= symbol;
        last = symbol;
        if (symbol.height > (tallest?.height ?? 0)) tallest = symbol;
      }
      index = linkIndex;
    }
    close();
  }
}

/** Adds an area that is one unit larger than the symbols on each side. */
function addLinkBounds(
  link: Link,
  first: SymbolLocation,
  last: SymbolLocation,
  line: LineOfSymbols,
  tallest: SymbolLocation | undefined,
): void {
  const top = line.y + Math.min(...line.symbols.map(({ y }) => y));
  const bottom = line.y + (tallest ? tallest.y + tallest.height : 0);
  const width = last.x + Math.max(last.xAdvance, last.width) - first.x;
  const height = Math.max(line.baseLine, bottom - top);
  link.addBoundingRectangle(first.x + line.x - 1, top - 1, width + 2, height + 2);
}

export function linkMouseHandler(field: HTMLTextField, event: NativePointerEvent): void {
  const point = event.getLocalPosition(field);
  let url: string | undefined;
  let target: string | undefined;
  for (const [index, link] of field._links.entries()) {
    const isHit = link.checkMouseHit(point);
    if (isHit && TAPS.includes(event.type) && event.button !== 2) ({ url, target } = link);
    const state = (isHit && STATES[event.type]) || LinkState.LINK;
    if (state === link.mouseState) continue;
    link.mouseState = state;
    styleLink(field, index);
    field._requiresRedraw = true;
  }
  field.forceRedraw(true);
  // Call this last, because a listener may change the text or destroy the field.
  if (url) follow(field, url, target);
}

/** Applies the style of the link's state to its symbols. */
export function styleLink(field: HTMLTextField, index: number): void {
  const isMain = field._links === field._mainTextLinks;
  const link = field._links[index]!;
  for (const { customStyle } of isMain ? field._parsedText : field._parsedAlternativeTextForCutOff) {
    if (customStyle?.linkIndex === index) link.applyTextStyle(customStyle);
  }
}

function follow(field: HTMLTextField, url: string, target: string | undefined): void {
  const isEvent = url.startsWith(EVENT_LINK);
  const address = isEvent ? url.slice(EVENT_LINK.length) : url;
  if (isEvent && field.dispatchEventWithLinkUrl(address, target)) return;
  void UrlNavigator.open(address, target ? { target } : {});
}
