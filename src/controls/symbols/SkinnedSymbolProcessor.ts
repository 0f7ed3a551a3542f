/*
 * Measures the skin that replaces a code. The subclass gives its name, and the location filled
 * here tells the text to draw it with `SymbolIcon`. A code without an existing skin gives null.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Resolution } from '../../display/stage/Resolution';
import type { SymbolLocation } from '../../text/markup/SymbolLocation';
import { centredBox, CodeProcessor } from './CodeProcessor';
import { SymbolIcon } from './SymbolIcon';

/** Shows codes as skins of the common theme, in their natural size. */
export abstract class SkinnedSymbolProcessor extends CodeProcessor {
  abstract getSkin(code: string): string | null;

  protected override measure(location: SymbolLocation, code: string): SymbolLocation | null {
    const skin = this.getSkin(code);
    const picture =
      skin && SkinsManager.hasSource('com', skin) ? SkinsManager.getSkin('com', skin) : undefined;
    if (!picture) return null;
    const { width = 0, height = 0 } = picture.getCoreSize(Resolution.constrainScale) ?? {};
    // This object was needed just for its size; `SymbolIcon` fetches one of its own for drawing.
    SkinsManager.storeSkin(picture);
    const box = centredBox(Math.round(width), Math.round(height), 2 * Resolution.stage.devicePixelRatio);
    return Object.assign(location, box, { skin, renderer: SymbolIcon });
  }
}
