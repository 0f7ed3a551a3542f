/*
 * Draws the same labels with three rendering strategies, one block below the other, without a text
 * field around them. The fonts must be loaded and registered first; then each label is split into
 * symbols, the symbols are placed on one line, and the strategy draws that line into a container.
 * At the end, a text with a shadow is replaced by a picture of itself, taken during a frame.
 */
import { Container, ImageSource, type Renderer } from 'pixi.js';
import { DropShadowFilter } from 'pixi-filters';
import { BitmapFonts } from '../../src/assets/fonts/BitmapFonts';
import { TextStyleConstant } from '../../src/assets/fonts/TextStyleConstant';
import { ResourceManager } from '../../src/assets/packs/ResourceManager';
import { CacheContainer } from '../../src/display/objects/CacheContainer';
import type { StageRenderer } from '../../src/display/renderer/createRenderer';
import { LineOfSymbols } from '../../src/text/layout/LineOfSymbols';
import { GraphemeSplitterSmart } from '../../src/text/markup/GraphemeSplitterSmart';
import type { TextStyle } from '../../src/text/markup/TextStyle';
import type { TextSymbol } from '../../src/text/markup/TextSymbol';
import { BitmapRenderStrategy } from '../../src/text/render/BitmapRenderStrategy';
import type { ITextFieldRenderStrategy } from '../../src/text/render/ITextFieldRenderStrategy';
import { MixedRenderStrategy } from '../../src/text/render/MixedRenderStrategy';
import { MsdfRenderStrategy } from '../../src/text/render/MsdfRenderStrategy';
import type { GalleryEntry } from '../GalleryEntry';
import { loadPacks } from '../loadPacks';

const FONT = 'Roboto Condensed';
const LABELS: readonly [string, number][] = [
  ['Tournament registration AVATo, Ty. 1,234.50 $', 20],
  ['Tournament registration AVATo, Ty. 1,234.50 $', 31],
  ['Table 1,000 / 2,000', 51],
  [
    '<u>under<font color="#f5c451">lined</font> gjpq</u>, <s>struck</s>, <b>bold</b>, <i>slanted</i>, x<sub>2</sub>, y<sup>3</sup>',
    27,
  ],
  [
    '\u0420\u0435\u0433\u0438\u0441\u0442\u0440\u0430\u0446\u0438\u044f \u{1f600} \u{1f44d}\u{1f3fd} \u{1f1ea}\u{1f1f8} \u20ac',
    25,
  ],
];

function registerBitmapFont(): void {
  // The registration outlives the scene, so a second visit finds the font and leaves it alone.
  if (BitmapFonts.hasFont(FONT)) return;
  // The callback's second parameter is the index in the array: 0 for regular and 1 for bold. The
  // result is a flat list with all sizes of regular first, then all sizes of bold.
  const sheets = ['regular', 'bold'].flatMap((style, constant) =>
    BitmapFonts.fontSizes.map(size => ({
      size,
      style: constant ? TextStyleConstant.BOLD : TextStyleConstant.REGULAR,
      image: ResourceManager.getImage('com', `robotoCondensed_${style}_${size}`)!,
    })),
  );
  // registerFonts takes parallel lists: the entries at one index describe one sheet. Mapping the
  // same array four times keeps them in step.
  BitmapFonts.registerFonts(
    FONT,
    sheets.map(({ size }) => size),
    sheets.map(({ style }) => style),
    sheets.map(({ image }) => new ImageSource({ resource: image.source! })),
    sheets.map(({ image }) => image.xmlFontData!),
  );
}

/** Draws a line of text like a text field. */
function draw(strategy: ITextFieldRenderStrategy, label: string, style: TextStyle): Container {
  // splitSmart returns its result by filling this array.
  const symbols: TextSymbol[] = [];
  const parameters = { textWithoutFormatting: [], linksDestination: [] };
  GraphemeSplitterSmart.splitSmart(label, symbols, style, undefined, parameters);
  const line = new LineOfSymbols();
  for (const symbol of symbols) {
    // The previous location goes both to the strategy and to the line. A symbol without a location
    // is skipped, so the next one follows the last symbol that was really added.
    const previous = line.symbols.at(-1);
    const location = strategy.getSymbolLocation(symbol, previous);
    if (location) line.addSymbol(location, previous);
  }
  const container = new Container();
  strategy.drawSymbols([line], container);
  return container;
}

/** The same labels in the three rendering modes of text fields. */
export default {
  group: 'texts',
  title: 'Text rendering modes',
  async show({ root }) {
    await loadPacks();
    registerBitmapFont();
    const strategies = [new MixedRenderStrategy(), new BitmapRenderStrategy(), new MsdfRenderStrategy()];
    let y = 20;
    for (const strategy of strategies) {
      for (const [label, size] of LABELS) {
        const text = draw(strategy, label, { fontName: FONT, size, color: 0xffffff });
        text.position.set(20, y);
        root.addChild(text);
        // The step grows with the font size: size 20 moves down by 32 and size 51 by 81.6. The
        // five labels take 246.4 in all, and the extra 30 separates the strategies.
        y += size * 1.6;
      }
      y += 30;
    }

    // A picture of a text with a filter, created while the scene is drawn.
    const filtered = draw(strategies[0]!, 'Picture', { fontName: FONT, size: 51, color: 0xffffff });
    const shadow = new DropShadowFilter({ offset: { x: 0, y: 50 }, blur: 0, color: 0xff0000, alpha: 1 });
    // The shadow falls 50 below the text, outside its bounds. A padding of 60 leaves enough room,
    // or the filter would cut the shadow off.
    shadow.padding = 60;
    filtered.filters = [shadow];
    const field = new Container({ position: { x: 20, y } });
    field.addChild(filtered);
    // The picture needs the renderer that is at work, which Pixi hands to this callback while it
    // draws the frame.
    field.onRender = (renderer: Renderer) => {
      // Remove the callback first, so that the picture is taken once and not in every frame.
      field.onRender = null!;
      const picture = CacheContainer.getScreenshot(filtered, renderer as unknown as StageRenderer);
      // Hide the original only after the screenshot; from then on only the picture is seen.
      filtered.visible = false;
      field.addChild(picture!);
    };
    root.addChild(field);
    return () => {
      // The picture is child 1 because filtered was added first. It owns a texture, which the
      // plain destroy in the loop below would leave behind, so it goes first.
      field.children[1]!.destroy({ texture: true, textureSource: true });
      // Destroying a child takes it out of root.children, so the loop runs over a copy.
      for (const text of root.children.slice()) text.destroy({ children: true });
    };
  },
} satisfies GalleryEntry;
