import type { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyleHelper } from '../markup/TextStyleHelper';

/** The offset of subscript and superscript text is the height of the base line divided by this. */
const SHARE = 2.7;

/** Moves a subscript symbol down and a superscript symbol up. */
export function offsetIndex(location: SymbolLocation, style: TextStyleHelper): void {
  const offset = Math.round(location.fontBaseLine / SHARE);
  if (style.subscript) location.subscriptOffset = offset;
  if (style.superscript) location.superscriptOffset = -offset;
}
