/*
 * Turns font settings into bitmap fonts, using sheets that ResourceManager has already loaded.
 * Each node leads to a set of sheet names built from id, style and size, and findSheet looks these
 * up in the common theme. A missing sheet is logged and left out, so the rest of the font can
 * still be registered. Emoticons take their sizes from BitmapFonts and are registered at most once
 * per call.
 */
import { TextureSource } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Themes } from '../../display/style/Themes';
import { BitmapFonts } from '../fonts/BitmapFonts';
import { TextStyleConstant } from '../fonts/TextStyleConstant';
import type { ImageResource } from '../packs/ImageResource';
import { ResourceManager } from '../packs/ResourceManager';
import { SENDER } from './TextureRegistry';

/**
 * Any other style, such as 'thin', is registered as REGULAR, but its own word stays in the sheet
 * name.
 */
const STYLES: Partial<Record<string, TextStyleConstant>> = {
  bold: TextStyleConstant.BOLD,
  italic: TextStyleConstant.ITALIC,
  boldItalic: TextStyleConstant.BOLD_ITALIC,
};
const EMOTICONS = 'emoticons';

/** Registers the loaded font sheets that the settings name. */
export function registerBitmapFonts(nodes: readonly INode[]): void {
  // Sheet names of emoticons don't depend on the node's id, so a second node would register the
  // same sheets again.
  let emoticonsDone = false;
  for (const node of nodes) {
    // The part after a hyphen is dropped, so 'f-1' and 'f' use the same sheets under different
    // font names.
    const id = XPath.string(node, '@id').split('-')[0]!;
    if (!id.includes(EMOTICONS)) registerFont(id, node);
    else if (!emoticonsDone && BitmapFonts.emoticonSizes.length) {
      emoticonsDone = true;
      registerEmoticons(id);
    }
  }
}

function registerFont(id: string, node: INode): void {
  const name = XPath.string(node, '@name');
  const sizes = sizesOf(node, name);
  const sheets = XPath.string(node, '@style')
    .split('|')
    .flatMap(style =>
      sizes.flatMap(size => {
        // For example, id 'f', style 'bold' and size 20 give 'f_bold_20'.
        const image = `${id}_${style}_${size}`;
        const sheet = findSheet(image, `Font ${image}`);
        return sheet ? { ...sheet, size, style: STYLES[style] ?? TextStyleConstant.REGULAR } : [];
      }),
    );
  // Until a font is registered, the canvas draws all texts.
  if (!sheets.length) return;
  // The four lists are parallel: the same index in each describes one sheet.
  BitmapFonts.registerFonts(
    name,
    sheets.map(({ size }) => size),
    sheets.map(({ style }) => style),
    sheets.map(({ texture }) => texture),
    sheets.map(({ xml }) => xml),
    XPath.boolean(node, '@simple'),
  );
}

function registerEmoticons(id: string): void {
  // The id appears only in the error message.
  const sheets = BitmapFonts.emoticonSizes.flatMap(size => {
    const sheet = findSheet(`${EMOTICONS}_${size}`, `Emoticons ${id}_${size}`);
    return sheet ? { ...sheet, size } : [];
  });
  BitmapFonts.registerEmoticons(
    sheets.map(({ size }) => size),
    sheets.map(({ texture }) => texture),
    sheets.map(({ xml }) => xml),
  );
}

function sizesOf(node: INode, name: string): readonly number[] {
  if (!XPath.exists(node, '@fontSizes')) return BitmapFonts.fontSizes;
  const parts = XPath.string(node, '@fontSizes').split('|');
  // An empty part, as in '30||22' or an empty attribute, rejects the whole list, not just that
  // part.
  if (parts.every(Boolean)) return parts.map(part => Number.parseInt(part, 10));
  const message = `Error in custom font sizes for '${name}' font. Default font sizes will be used instead.`;
  QVLog.error(`[skins][core] ${message}`, SENDER);
  return BitmapFonts.fontSizes;
}

function findSheet(image: string, title: string): { texture: TextureSource; xml: Document } | undefined {
  const resource = ResourceManager.getImage(Themes.COMMON, image) as ImageResource | undefined;
  // A sheet needs both its picture and its font data, so an image without xmlFontData counts as
  // not found.
  if (resource?.source && resource.xmlFontData) {
    return { texture: TextureSource.from(resource.source), xml: resource.xmlFontData };
  }
  QVLog.error(`[skins][core] ${title} not found!`, SENDER);
  return undefined;
}
