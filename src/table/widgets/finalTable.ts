import { Texture } from 'pixi.js';
import { SkinsResources } from '../../assets/atlas/SkinsResources';
import { CanvasUtils, type DrawableImage } from '../../assets/images/CanvasUtils';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { QVLog } from '../../core/log/QVLog';

export const APPEND_FINAL_TABLE = 'TypeFinal';
export const ORIENTATIONS = ['Portrait', 'Landscape'] as const;

/** Returns the skin of a final table, with its light effect. It is created once for each orientation. */
export function composeFinalTable(theme: string, skin: string): string {
  const name = skin + APPEND_FINAL_TABLE;
  for (const side of ORIENTATIONS) {
    if (SkinsManager.hasSource(theme, name + side)) continue;
    SkinsResources.registerClientAtlas(theme, name + side, compose(theme, skin, side));
  }
  return name;
}

/**
 * Uses a 2D canvas. With the graphics processor, uploading the layers and reading back the image would block
 * the page.
 */
function compose(theme: string, skin: string, side: string): Texture {
  const [table, light, shine] = [skin, 'skinTableLight', 'skinTableShine'].map(layer => {
    const name = layer + side;
    if (!SkinsManager.hasSource(theme, name)) return undefined;
    return SkinsResources.getClientAtlas(theme, name)?.getData(name)?.info.frame?.texture;
  });
  if (!light || !shine)
    QVLog.warn(`Warning!!! Some of final table skins are not found! Theme: ${theme}`, 'finalTable');
  const { width, height } = table?.frame ?? { width: 1, height: 1 };
  const canvas = CanvasUtils.createPageCanvas(width, height);
  const context = CanvasUtils.getContext(canvas, true);
  for (const layer of [table, light, shine]) {
    if (!layer) continue;
    const { frame, source } = layer;
    const image = source.resource as DrawableImage;
    context.globalCompositeOperation = layer === shine ? 'overlay' : 'source-over';
    context.drawImage(image, frame.x, frame.y, frame.width, frame.height, 0, 0, width, height);
  }
  return Texture.from(canvas);
}
