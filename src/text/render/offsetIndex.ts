import type { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyleHelper } from '../markup/TextStyleHelper';

/** How much of the base line's height small text is lowered or raised by. */
const SHARE = 2.7;

/** Lowers a subscript and raises a superscript symbol. */
export function offsetIndex(location: SymbolLocation, style: TextStyleHelper): void {
  const offset = Math.round(location.fontBaseLine / SHARE);
  if (style.subscript) location.subscriptOffset = offset;
  if (style.superscript) location.superscriptOffset = -offset;
}
