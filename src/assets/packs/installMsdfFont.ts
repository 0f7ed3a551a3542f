import { BitmapFont, bitmapFontXMLParser, Cache, ImageSource, Texture } from 'pixi.js';
import type { LoadedImage } from './ImageResource';

/** Puts an MSDF font into the renderer's font registry, under the name that its glyph table gives. */
export function installMsdfFont(glyphs: Document, image: LoadedImage): void {
  const data = bitmapFontXMLParser.parse(glyphs);
  const source = new ImageSource({ resource: image, scaleMode: 'linear', autoGenerateMipmaps: false });
  Cache.set(`${data.fontFamily}-bitmap`, new BitmapFont({ data, textures: [new Texture({ source })] }));
}
