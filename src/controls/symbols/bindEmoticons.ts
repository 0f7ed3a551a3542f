/*
 * Passes one resource with glyph bindings to the shared instances of the three font processors,
 * and does nothing if the resource is missing.
 */
import { ResourceManager } from '../../assets/packs/ResourceManager';
import { BitmapFontServiceSymbolProcessor } from './BitmapFontServiceSymbolProcessor';
import { BitmapFontSmilesSymbolProcessor } from './BitmapFontSmilesSymbolProcessor';
import { BitmapFontStatusSymbolProcessor } from './BitmapFontStatusSymbolProcessor';
import type { EmoticonBindings } from './BitmapFontSymbolProcessor';

/** Sets the glyphs for all codes. Must be called after the packs are loaded. */
export function bindEmoticons(): void {
  const bindings = ResourceManager.getJson<EmoticonBindings>('com', 'emoticon_bindings');
  if (!bindings) return;
  // Each processor keeps just the bindings that its own checkers match, so all three can receive
  // the whole list.
  BitmapFontStatusSymbolProcessor.instance.setConfig(bindings);
  BitmapFontSmilesSymbolProcessor.instance.setConfig(bindings);
  BitmapFontServiceSymbolProcessor.instance.setConfig(bindings);
}
