import { BitmapFont, bitmapFontXMLParser, Cache, ImageSource, Texture } from 'pixi.js';
import type { LoadedImage } from './ImageResource';

/** Adds an MSDF font to the renderer, with the name from its glyph table. */
export function installMsdfFont(glyphs: Document, image: LoadedImage): void {
  const data = bitmapFontXMLParser.parse(glyphs);
  const source = new ImageSource({ resource: image, scaleMode: 'linear', autoGenerateMipmaps: false });
  Cache.set(`${data.fontFamily}-bitmap`, new BitmapFont({ data, textures: [new Texture({ source })] }));
}
