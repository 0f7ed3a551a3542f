/*
 * Turns font sheets (XML and a texture) into glyphs and hands them out for a requested font, style
 * and size. Registration fills one record for each style, with a descriptor for each loaded size;
 * emoticons share a single record of the same form. A lookup first picks the record, falling back
 * to other styles or the first font, then picks the nearest loaded size, and scales its descriptor
 * once and caches it by requested size. All state is static, so fonts must be registered before
 * text is measured or drawn; until then measures are 0 and glyphs are empty.
 */
import { BufferImageSource, Rectangle, Texture, type TextureSource } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import type { TextStyleHelper } from '../../text/markup/TextStyleHelper';
import type { TextSymbol } from '../../text/markup/TextSymbol';
import { BitmapChar } from './BitmapChar';
import { BitmapFontDescriptor } from './BitmapFontDescriptor';
import { BitmapFontLineHeightList } from './BitmapFontLineHeightList';
import { TextStyleConstant } from './TextStyleConstant';

/** One style of a font, or all emoticons. */
interface FontStyle {
  /**
   * Key for `_simple` and `_redirectMap`. It is the font name, so the styles of one font share
   * their redirects.
   */
  readonly name: string;
  /** Sizes with a font sheet. */
  readonly sizes: Map<number, BitmapFontDescriptor>;
  /** Descriptors by requested size. */
  readonly requested: Map<number, BitmapFontDescriptor>;
}

type FontStyles = Map<TextStyleConstant, FontStyle>;

const { REGULAR, BOLD, ITALIC, BOLD_ITALIC } = TextStyleConstant;

/** Styles that replace a missing one, in order. If none exists, any style of the font is used. */
const FALLBACKS: Record<TextStyleConstant, readonly TextStyleConstant[]> = {
  [REGULAR]: [REGULAR],
  [BOLD]: [BOLD, REGULAR],
  [ITALIC]: [ITALIC, REGULAR],
  [BOLD_ITALIC]: [BOLD_ITALIC, BOLD, ITALIC, REGULAR],
};

/**
 * Corrections for fonts that are drawn too low. Each entry has the last size and its correction. The first
 * entry starts at size 10.
 */
const VERTICAL_CORRECTIONS: Partial<Record<string, readonly (readonly [number, number])[]>> = {
  'Arial Unicode MS': [
    [14, -1],
    [24, -2],
    [31, -3],
    [37, -4],
    [48, -5],
    [57, -6],
    [59, -7],
    [65, -8],
    [73, -9],
    [81, -10],
    [90, -11],
    [93, -12],
    [96, -13],
    [100, -14],
  ],
};

/** If the scale differs from 1 by less than this, the glyphs are not scaled. */
const SAME_SCALE = 0.001;

/** Glyphs of bitmap fonts and emoticons in any size, scaled from the few sizes that are loaded. */
export class BitmapFonts {
  static readonly MIN_FONT_SIZE = 10;
  static readonly MAX_FONT_SIZE = 200;
  /** Code of a box character. */
  static readonly PLACEHOLDER_CHAR_ID = '9109';
  static readonly SPACE_CHAR_ID = '32';
  static readonly PLACEHOLDER_EMOTICON_ID = 'system_noEmoticon';

  /**
   * The order of insertion matters: the first key is the font that replaces unknown ones.
   */
  private static readonly _fonts = new Map<string, FontStyles>();
  private static readonly _emoticons: FontStyle = { name: 'emo', sizes: new Map(), requested: new Map() };
  /** Fonts that scale by their size. The others scale by their line height. */
  private static readonly _simple = new Set<string>();
  private static _fontSizes: readonly number[] = [];
  private static _emoticonSizes: readonly number[] = [];
  /**
   * Factor between a requested size and the size of the sheet to look for. With 2, text of size 15
   * in a simple font looks for a sheet of size 30.
   */
  private static _redirectScaleRatio = 1;
  /** Registered size for each requested size. It is the same for all styles of a font. */
  private static readonly _redirectMap = new Map<string, Map<number, number>>();
  private static lineFragment: Texture | undefined;
  private static emptyChar: BitmapChar | undefined;

  static get fonts(): ReadonlyMap<string, FontStyles> {
    return BitmapFonts._fonts;
  }

  static get fontSizes(): readonly number[] {
    return BitmapFonts._fontSizes;
  }

  static get emoticonSizes(): readonly number[] {
    return BitmapFonts._emoticonSizes;
  }

  /** Chooses the font sheets to load. Call this before any pack is loaded. */
  static registerDefaultSizes(
    defaultFontSizes: readonly number[],
    emoticonSizes: readonly number[],
    scaleRatio = 1,
  ): void {
    const nearest = defaultFontSizes.map(size =>
      BitmapFontLineHeightList.getNearestFontSize(size, scaleRatio),
    );
    // Several wanted sizes can map to the same nearest size. The set removes such duplicates and
    // keeps the order.
    BitmapFonts._fontSizes = [...new Set(nearest)];
    BitmapFonts._emoticonSizes = emoticonSizes;
    // Sizes that were already resolved stay in `_redirectMap` and in the `requested` maps, so a
    // new ratio affects just the sizes that are requested for the first time.
    BitmapFonts._redirectScaleRatio = scaleRatio;
    QVLog.info(`Font sizes to load: ${BitmapFonts._fontSizes} [ ratio: ${scaleRatio}]`, BitmapFonts);
  }

  /** Registers a font. The lists have one entry for each font sheet. */
  static registerFonts(
    fontName: string,
    fontSizes: readonly number[],
    fontStyles: readonly TextStyleConstant[],
    fontTextures: readonly TextureSource[],
    fontXmls: readonly Document[],
    simple = false,
  ): void {
    let name = fontName;
    if (!name) {
      // The name is taken from the first sheet alone. If that has no `face` either, the font is
      // registered under an empty name.
      name = fontXmls[0]?.getElementsByTagName('info')[0]?.getAttribute('face') ?? '';
      QVLog.warn(`Font name wasn't specified, using '${name}' instead.`, BitmapFonts);
    }
    // The first registration wins as a whole. Styles or sizes can't be added to a font by a second
    // call.
    if (BitmapFonts._fonts.has(name)) {
      QVLog.warn(`Font '${name}' has already been registered`, BitmapFonts);
      return;
    }
    const styles: FontStyles = new Map();
    BitmapFonts._fonts.set(name, styles);
    if (simple) BitmapFonts._simple.add(name);
    fontSizes.forEach((size, i) => {
      BitmapFonts.addSheet(name, styles, size, fontStyles[i]!, fontTextures[i]!, fontXmls[i]!);
    });
    // Created with the first font and then kept, so the hairline is read once.
    BitmapFonts.lineFragment ??= createLineFragment();
  }

  static registerEmoticons(
    emoticonSizes: readonly number[],
    emoticonTextures: readonly TextureSource[],
    emoticonXmls: readonly Document[],
  ): void {
    emoticonSizes.forEach((size, i) => {
      const xml = emoticonXmls[i]!;
      const descriptor = new BitmapFontDescriptor();
      const info = xml.getElementsByTagName('info')[0];
      // The line height must be set before `addGlyphs`, which raises it if a glyph reaches lower.
      descriptor.lineHeight = read(info, 'lineHeight');
      descriptor.base = read(info, 'base');
      const symbols = xml.getElementsByTagName('symbols')[0]?.getElementsByTagName('symbol') ?? [];
      addGlyphs(descriptor, symbols, emoticonTextures[i]!, 0);
      descriptor.placeholderSymbolID = BitmapFonts.PLACEHOLDER_EMOTICON_ID;
      BitmapFonts._emoticons.sizes.set(size, descriptor);
    });
  }

  /**
   * Returns the glyph to draw. If the font doesn't have it, returns a placeholder. Without a font, returns an
   * empty glyph.
   */
  static getChar(symbol: TextSymbol, style: TextStyleHelper): BitmapChar {
    // A `charCode` of -1 means that the symbol is looked up among the emoticons by its `symbolID`.
    // Otherwise the code, as a string, is the ID in the font of the style.
    const { charCode, specialSymbolConfig } = symbol;
    let id = specialSymbolConfig?.symbolID;
    let record: FontStyle | undefined = BitmapFonts._emoticons;
    if (charCode !== -1) {
      id = String(charCode);
      record = BitmapFonts.getFontDataWithStyle(style.fontName, BitmapFonts.getTextStyleConstant(style));
    } else if (!id) QVLog.error(`BitmapChar error ${JSON.stringify(symbol)}`, BitmapFonts);
    // Three steps down: the glyph itself, the placeholder of the same descriptor, then one shared
    // empty glyph. Without an ID or a descriptor the first two are skipped, so callers don't have
    // to handle a missing glyph.
    const descriptor = id ? BitmapFonts.getDescriptor(record, style.realSize) : undefined;
    return (
      descriptor?.getChar(id!) ??
      descriptor?.getChar(descriptor.placeholderSymbolID) ??
      (BitmapFonts.emptyChar ??= new BitmapChar(Texture.EMPTY, 0, 0, 0, 0, 0))
    );
  }

  static getBaseLine(fontName: string, symbol: TextSymbol, style: TextStyleHelper): number {
    return BitmapFonts.getMeasures(fontName, symbol, style)?.base ?? 0;
  }

  static getLineHeight(fontName: string, symbol: TextSymbol, style: TextStyleHelper): number {
    return BitmapFonts.getMeasures(fontName, symbol, style)?.lineHeight ?? 0;
  }

  static getBaseLineForFont(fontName: string, size: number): number {
    const record = BitmapFonts.getFontDataWithStyle(fontName, REGULAR);
    return BitmapFonts.getDescriptor(record, size)?.base ?? 0;
  }

  static getLineHeightForFont(fontName: string, size: number): number {
    const record = BitmapFonts.getFontDataWithStyle(fontName, REGULAR);
    return BitmapFonts.getDescriptor(record, size)?.lineHeight ?? 0;
  }

  /** Returns a white texture for underlines, which can be stretched and coloured. */
  static getAdditionalLineFragmentTexture(): Texture | undefined {
    if (!BitmapFonts.lineFragment) QVLog.warn("Additional line fragment texture doesn't exist.", BitmapFonts);
    return BitmapFonts.lineFragment;
  }

  static hasFont(fontName: string): boolean {
    return BitmapFonts._fonts.has(fontName);
  }

  /** Returns the font that was registered first. It replaces unknown fonts. */
  static getLastRegisteredFontName(): string {
    return BitmapFonts._fonts.keys().next().value ?? '';
  }

  static getTextStyleConstant({ bold, italic }: { bold: boolean; italic: boolean }): TextStyleConstant {
    if (bold) return italic ? BOLD_ITALIC : BOLD;
    return italic ? ITALIC : REGULAR;
  }

  private static getMeasures(fontName: string, symbol: TextSymbol, style: TextStyleHelper) {
    // A special config decides here, not `charCode` as in `getChar`. For an emoticon the font name
    // has no effect on the measures.
    const record = symbol.specialSymbolConfig
      ? BitmapFonts._emoticons
      : BitmapFonts.getFontDataWithStyle(fontName, BitmapFonts.getTextStyleConstant(style));
    return BitmapFonts.getDescriptor(record, style.realSize);
  }

  private static getFontDataWithStyle(fontName: string, style: TextStyleConstant): FontStyle | undefined {
    const styles =
      BitmapFonts._fonts.get(fontName) ?? BitmapFonts._fonts.get(BitmapFonts.getLastRegisteredFontName());
    // For example, bold italic text in a font with italic and regular sheets tries bold italic and
    // bold without success and takes italic.
    for (const fallback of FALLBACKS[style]) {
      const record = styles?.get(fallback);
      if (record) return record;
    }
    // The style whose sheet was registered first, or undefined if there are no styles.
    return styles?.values().next().value;
  }

  private static getDescriptor(
    record: FontStyle | undefined,
    size: number,
  ): BitmapFontDescriptor | undefined {
    if (!record) return undefined;
    // The cached descriptor is returned as the same object, so repeated requests for a size don't
    // scale again.
    let descriptor = record.requested.get(size);
    if (descriptor) return descriptor;
    const simple = BitmapFonts._simple.has(record.name);
    const registered = BitmapFonts.chooseSize(record, size, simple);
    const original = registered === undefined ? undefined : record.sizes.get(registered);
    if (!original) return undefined;
    const { getLineHeight } = BitmapFontLineHeightList;
    // Line heights don't grow exactly with the size, so normal fonts use their ratio. Size 25 from
    // a sheet of size 20 gives 30 / 24 = 1.25. A simple font of size 15 from a sheet of size 30
    // gives 15 / 30 = 0.5.
    const scale = simple ? size / registered! : getLineHeight(size) / getLineHeight(registered!);
    descriptor = Math.abs(scale - 1) < SAME_SCALE ? original : new BitmapFontDescriptor(original, scale);
    // At a scale of about 1 this stores the registered descriptor itself, not a copy, so a change
    // to one is a change to both.
    record.requested.set(size, descriptor);
    return descriptor;
  }

  /** Returns the registered size nearest to the wanted one. If two are equally near, returns the smaller. */
  private static chooseSize(record: FontStyle, size: number, simple: boolean): number | undefined {
    const { _redirectMap, _redirectScaleRatio } = BitmapFonts;
    let redirects = _redirectMap.get(record.name);
    if (!redirects) _redirectMap.set(record.name, (redirects = new Map()));
    const known = redirects.get(size);
    // A style may not have a size that another style of the font has.
    if (known !== undefined && record.sizes.has(known)) return known;
    // The ratio is applied before the search, so the result can be a larger sheet than the
    // requested size. `getDescriptor` then scales it down.
    const aim = simple
      ? Math.round(size * _redirectScaleRatio)
      : BitmapFontLineHeightList.getNearestFontSize(size, _redirectScaleRatio);
    // With sheets of 20 and 30, a target of 25 is 5 away from both, and `a - b` puts 20 first.
    // Without sheets `nearest` is undefined.
    const [nearest] = [...record.sizes.keys()].toSorted(
      (a, b) => Math.abs(a - aim) - Math.abs(b - aim) || a - b,
    );
    // An existing redirect is not replaced. If size 25 is redirected to 20 and this style has just
    // 30, the style uses 30 while the others stay with 20.
    if (known === undefined && nearest !== undefined) redirects.set(size, nearest);
    return nearest;
  }

  private static addSheet(
    name: string,
    styles: FontStyles,
    size: number,
    style: TextStyleConstant,
    texture: TextureSource,
    xml: Document,
  ): void {
    let record = styles.get(style);
    if (!record) styles.set(style, (record = { name, sizes: new Map(), requested: new Map() }));
    // Different sizes can end up at the same key: 8 and 9 are both stored as 10. The second sheet
    // then writes into the descriptor of the first.
    const clamped = clampSize(size);
    let descriptor = record.sizes.get(clamped);
    if (descriptor) {
      QVLog.warn(
        `'${name}' font data with size '${clamped}' will be overridden by the new data.`,
        BitmapFonts,
      );
    } else record.sizes.set(clamped, (descriptor = new BitmapFontDescriptor()));

    // The unclamped size counts here: a sheet of size 8 is stored as 10 but gets no correction.
    const corrections = size < BitmapFonts.MIN_FONT_SIZE ? undefined : VERTICAL_CORRECTIONS[name];
    // The list is in ascending order, so the first entry that is not below the size applies. Size
    // 20 passes 14 and stops at 24, which gives -2. Above the last entry, or for a font without a
    // list, the correction is 0.
    const correction = corrections?.find(([last]) => size <= last)?.[1] ?? 0;
    const common = xml.getElementsByTagName('common')[0];
    descriptor.lineHeight = read(common, 'lineHeight');
    // The base line and the glyph offsets get the same correction, so the glyphs keep their
    // position relative to the base line.
    descriptor.base = read(common, 'base') + correction;
    addGlyphs(descriptor, xml.getElementsByTagName('char'), texture, correction);
    // Kerning comes after the glyphs because it is stored in the second glyph of a pair, under the
    // code of the first. Pairs whose second glyph is not in the sheet are skipped.
    for (const kerning of xml.getElementsByTagName('kerning')) {
      const glyph = descriptor.chars.get(kerning.getAttribute('second') ?? '');
      glyph?.addKerning(read(kerning, 'first'), read(kerning, 'amount'));
    }
    // The box is preferred to the space. If the sheet has neither, the glyph with the highest code
    // is the placeholder.
    const placeholders = [BitmapFonts.PLACEHOLDER_CHAR_ID, BitmapFonts.SPACE_CHAR_ID];
    const { chars } = descriptor;
    descriptor.placeholderSymbolID =
      placeholders.find(id => chars.has(id)) ?? String(Math.max(...[...chars.keys()].map(Number)));
  }
}

function clampSize(size: number): number {
  const { MIN_FONT_SIZE: min, MAX_FONT_SIZE: max } = BitmapFonts;
  // A size from 10 to 200 passes unchanged and without a warning. 7 becomes 10, and 250 becomes
  // 200.
  const [word, bound] = size < min ? ['min', min] : size > max ? ['max', max] : ['', size];
  if (word) {
    const place = word === 'min' ? 'below min' : 'above max';
    const message = `Font size + '${size}' is ${place} font size. Font will be stored as font with ${word} font size.`;
    QVLog.warn(message, BitmapFonts);
  }
  return bound;
}

function read(element: Element | undefined, name: string): number {
  // A missing element, a missing attribute and text that is not a number all give 0.
  return Number(element?.getAttribute(name)) || 0;
}

/** Creates the glyphs of a font sheet, with a margin of one pixel for smooth edges. */
function addGlyphs(
  descriptor: BitmapFontDescriptor,
  elements: Iterable<Element>,
  source: TextureSource,
  correction: number,
): void {
  for (const element of elements) {
    let [x, y, width, height] = ['x', 'y', 'width', 'height'].map(name => read(element, name)) as [
      number,
      number,
      number,
      number,
    ];
    let xOffset = read(element, 'xoffset');
    let yOffset = read(element, 'yoffset') + correction;
    // Glyphs without an area, such as a space, get no margin and keep their empty frame.
    if (width > 0 && height > 0) {
      // At the left or top edge of the sheet there is no pixel to add on that side, so the frame
      // must not start below 0.
      const left = x > 0 ? 1 : 0;
      const top = y > 0 ? 1 : 0;
      x -= left;
      y -= top;
      // The offset moves back with the frame, so the visible part stays in place. With x 5, width
      // 10 and offset 1, the frame starts at 4, is 12 wide and has offset 0.
      xOffset -= left;
      yOffset -= top;
      width += 1 + left;
      height += 1 + top;
    }
    const texture = new Texture({ source, frame: new Rectangle(x, y, width, height) });
    const glyph = new BitmapChar(texture, xOffset, yOffset, read(element, 'xadvance'), width, height);
    descriptor.addChar(element.getAttribute('id') ?? '', glyph);
    // The line is raised to hold the lowest glyph, including its margin. With offset 2 and height
    // 13, a line height of 12 becomes 15, while 24 stays.
    descriptor.lineHeight = Math.max(descriptor.lineHeight, yOffset + height);
  }
}

function createLineFragment(): Texture {
  // At least one pixel, because a hairline below 0.5 would round to 0.
  const height = Math.max(1, Math.round(Resolution.hairline));
  // Four bytes for each pixel. With 255 in all of them the pixels are white and opaque, so a tint
  // shows its exact colour.
  const resource = new Uint8Array(height * 4).fill(255);
  return new Texture({ source: new BufferImageSource({ resource, width: 1, height }) });
}
