import { Container, RenderTexture, Texture } from 'pixi.js';
import { SkinsResources } from '../../assets/atlas/SkinsResources';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { QVLog } from '../../core/log/QVLog';
import { drawToTexture } from '../../display/renderer/drawToTexture';
import { Resolution } from '../../display/stage/Resolution';

export const APPEND_FINAL_TABLE = 'TypeFinal';
export const ORIENTATIONS = ['Portrait', 'Landscape'] as const;

/** Answers the skin of the table with the light of a final on it, which is composed once for each orientation. */
export function composeFinalTable(theme: string, skin: string): string {
  const name = skin + APPEND_FINAL_TABLE;
  for (const side of ORIENTATIONS) {
    if (SkinsManager.hasSource(theme, name + side)) continue;
    SkinsResources.registerClientAtlas(theme, name + side, compose(theme, skin, side));
  }
  return name;
}

function compose(theme: string, skin: string, side: string): Texture {
  const [table, light, shine] = [skin, 'skinTableLight', 'skinTableShine'].map(layer =>
    SkinsManager.hasSource(theme, layer + side) ? SkinsManager.getSkin(theme, layer + side) : undefined,
  );
  if (!light || !shine)
    QVLog.warn(`Warning!!! Some of final table skins are not found! Theme: ${theme}`, 'finalTable');
  if (shine) shine.blendMode = 'overlay';
  const { width, height } = table?.getCoreSize() ?? { width: 1, height: 1 };
  const layers = [table, light, shine].filter(layer => !!layer);
  const holder = new Container({ isRenderGroup: true });
  for (const layer of layers) {
    layer.setSize(width, height);
    holder.addChild(layer).position.set(0, 0);
  }
  const { renderer } = Resolution.stage;
  const target = RenderTexture.create({ width, height, resolution: 1.5 });
  drawToTexture(renderer, holder, target);
  // A picture in memory outlives a lost context, and every layer's renderer can draw it.
  const picture = Texture.from(renderer.extract.canvas(target) as HTMLCanvasElement);
  holder.removeChildren();
  holder.destroy();
  target.destroy(true);
  for (const layer of layers) SkinsManager.storeSkin(layer);
  return picture;
}
