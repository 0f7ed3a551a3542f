import type { Texture, TextureSourceOptions } from 'pixi.js';
import { AtlasName } from '../../display/skins/AtlasName';
import type { AtlasImage, AtlasSource } from '../../assets/atlas/AtlasImage';
import { DynamicAtlasVector } from '../../assets/atlas/DynamicAtlasVector';
import { CanvasUtils } from '../../assets/images/CanvasUtils';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCallPriority } from '../../core/events/EventCallPriority';
import { QVLog } from '../../core/log/QVLog';
import { MathQV } from '../../core/utils/MathQV';
import { StringUtils } from '../../core/utils/StringUtils';
import { repackTextures } from '../../display/renderer/repackTextures';
import { Resolution } from '../../display/stage/Resolution';
import { devicePixelRatio } from '../layout/devicePixelRatio';
import type { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyleHelper } from '../markup/TextStyleHelper';
import type { TextSymbol } from '../markup/TextSymbol';

/** A drawn glyph of one font in one colour. */
export interface GlyphData {
  readonly grapheme: string;
  readonly fontDescription: string;
  /** Device pixels from the top of the picture down to the base line. */
  ascent?: number;
  texture?: Texture | undefined;
  /** How far the font goes on after the glyph. */
  advance?: number;
  /** Corrections after each previous grapheme of the same font, filled as they are needed. */
  readonly kernings: Map<string, number>;
}

/** Measures of a font, in device pixels. */
export interface FontMeasurement {
  readonly ascent: number;
  readonly descent: number;
  /** The line height. */
  readonly symbolHeight: number;
  /** As far as ink really reaches. */
  readonly realMaxAscent: number;
  readonly realMaxDescent: number;
  readonly realMaxHeight: number;
}

interface InkRect {
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

type FontStyle = Readonly<{
  fontName?: string | undefined;
  bold?: boolean | undefined;
  italic?: boolean | undefined;
}>;

type Ink = Pick<TextStyleHelper, 'realSize' | 'color'>;

/**
 * Amounts and actions. Of a font and colour that has shown so many of a kind, the others are soon needed, too. Small
 * letters stand in texts that seldom change, and would take too much of the atlas.
 */
const KINDS = ['0123456789', 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'] as const;
const ENOUGH = 3;
/** A glyph is drawn ahead where a frame has that much time left. */
const SPARE_MS = 4;

/** High and deep letters, to find out how far ink reaches. */
const SAMPLE = '|M\u00c9q\u0901';
/** Some systems report ascents that are too small: then the ink of a digit tells, and this share above it. */
const ASCENT_OF_INK = 1.25;

/** The atlas of glyphs that the canvas draws: each font, colour and grapheme once. */
export class DynamicAtlasFont extends DynamicAtlasVector {
  static readonly FONT_MEASUREMENT_CACHE = new Map<string, FontMeasurement>();
  /** By font and text. */
  private static readonly WIDTHS = new Map<string, Map<string, number>>();
  /** Where texts are measured and glyphs are drawn. */
  private static METRICS_CANVAS: HTMLCanvasElement | undefined;
  private static _context: CanvasRenderingContext2D;

  private readonly _fontFamilyCache = new Map<string, Map<string, GlyphData>>();
  /** The font that was asked for last: most texts ask for one again and again. */
  private _last = { fontName: '', size: 0, bold: false, italic: false, color: -1, description: '' };
  private _lastGlyphs: Map<string, GlyphData> | undefined;
  /** Each draws a glyph that nobody has asked for yet. */
  private readonly _ahead: (() => void)[] = [];
  private _waitsForTime = false;

  constructor() {
    super(AtlasName.FONTS);
  }

  protected override get options(): Partial<TextureSourceOptions> {
    return { ...super.options, autoGenerateMipmaps: false };
  }

  /** One glyph is shown by thousands of sprites: they can't all listen to it. */
  protected override get dynamicTextures(): boolean {
    return false;
  }

  protected override drawObjects(images: readonly AtlasImage[], changed: boolean): void {
    super.drawObjects(images, changed);
    if (changed) repackTextures(Resolution.stage);
  }

  // Before any text draws itself again.
  protected override get dpiChangedPriority(): string {
    return EventCallPriority.FIRST_CALL;
  }

  protected override get contextPriority(): string {
    return EventCallPriority.FIRST_CALL;
  }

  override tryInit(): boolean {
    if (!super.tryInit()) return false;
    if (!DynamicAtlasFont.METRICS_CANVAS) {
      const canvas = this.createCanvas(1, 1, { willReadFrequently: true });
      DynamicAtlasFont.METRICS_CANVAS = canvas;
      DynamicAtlasFont._context = canvas.getContext('2d')!;
    }
    return true;
  }

  override clear(): void {
    super.clear();
    DynamicAtlasFont.METRICS_CANVAS?.remove();
    DynamicAtlasFont.METRICS_CANVAS = undefined;
    DynamicAtlasFont.FONT_MEASUREMENT_CACHE.clear();
    DynamicAtlasFont.WIDTHS.clear();
    this._fontFamilyCache.clear();
    this._lastGlyphs = undefined;
    this._ahead.length = 0;
  }

  override debug(): void {
    super.debug();
    if (DynamicAtlasFont.METRICS_CANVAS) document.body.prepend(DynamicAtlasFont.METRICS_CANVAS);
  }

  /** The glyph of a symbol, drawn when it is asked for the first time; nothing while there is no atlas yet. */
  registerSymbol(symbol: TextSymbol, style: TextStyleHelper): GlyphData | undefined {
    if (!this.started && !this.tryInit()) return undefined;
    const glyphs = this.glyphsOf(style);
    let glyph = glyphs.get(symbol.grapheme);
    if (!glyph) {
      glyph = this.generateCharData(symbol, style, this._last.description);
      glyphs.set(symbol.grapheme, glyph);
      this.planOthers(symbol.grapheme, glyphs, style);
      this.drawAhead();
    }
    return glyph;
  }

  /** A new glyph takes a good part of a frame: the next amount or action must not wait for its own. */
  private planOthers(grapheme: string, glyphs: Map<string, GlyphData>, { realSize, color }: Ink): void {
    const kind = KINDS.find(characters => characters.includes(grapheme));
    const missing = Array.from(kind ?? '').filter(character => !glyphs.has(character));
    if (!kind || kind.length - missing.length !== ENOUGH) return;
    const { description } = this._last;
    for (const character of missing) {
      this._ahead.push(() => {
        if (glyphs.has(character)) return;
        const symbol = { grapheme: character };
        glyphs.set(character, this.generateCharData(symbol, { realSize, color }, description));
      });
    }
  }

  /** Goes on until the atlas is nearly full: growing for glyphs that nobody may need costs time and memory. */
  private drawAhead(): void {
    if (this._waitsForTime || !this._ahead.length || !('requestIdleCallback' in globalThis)) return;
    this._waitsForTime = true;
    requestIdleCallback(idle => {
      this._waitsForTime = false;
      if (!this.roomy) return;
      if (idle.timeRemaining() > SPARE_MS) this._ahead.shift()?.();
      this.drawAhead();
    });
  }

  generateCharData(
    { grapheme }: Pick<TextSymbol, 'grapheme'>,
    style: Ink,
    fontDescription: string,
  ): GlyphData {
    const { realSize, color } = style;
    const glyph: GlyphData = { grapheme, fontDescription, kernings: new Map() };
    if (!grapheme || /[\r\n]/.test(grapheme)) return glyph;

    const ratio = devicePixelRatio();
    const { realMaxAscent, realMaxHeight } = DynamicAtlasFont.measureFont(fontDescription, realSize, color);
    glyph.advance = DynamicAtlasFont.widthOf(grapheme, fontDescription);
    const ink = DynamicAtlasFont.getSymbolRect(
      grapheme,
      realMaxAscent / ratio,
      Math.ceil((glyph.advance + 2) * ratio),
      realMaxHeight,
      fontDescription,
      color,
    );
    if (ink.width && ink.height) {
      glyph.ascent = realMaxAscent - ink.y;
      const picture = DynamicAtlasFont.cutOut(ink);
      const id = `${fontDescription}${color.toString(16)}|${grapheme}`;
      glyph.texture = this.getOrCreateImage(id, picture);
    }
    return glyph;
  }

  static measureFont(fontDescription: string, fontSize: number, color: number): FontMeasurement {
    const known = this.FONT_MEASUREMENT_CACHE.get(fontDescription);
    if (known) return known;

    const ratio = devicePixelRatio();
    const context = this._context;
    context.font = fontDescription;
    const digit = context.measureText('0');
    const inkAscent = Math.floor(digit.actualBoundingBoxAscent * ASCENT_OF_INK);
    let fontAscent = digit.fontBoundingBoxAscent || inkAscent;
    if (AppInfo.desktop && AppInfo.browser.safari) fontAscent = Math.min(fontAscent, inkAscent);
    if (AppInfo.mobile && !AppInfo.os('ios')) fontAscent -= Math.floor(fontSize * 0.1);
    let ascent = Math.ceil(fontAscent * ratio) || 0;
    let descent = Math.ceil(digit.fontBoundingBoxDescent * ratio) || 0;

    const baseLine = Math.ceil(2 * fontSize);
    const baseRow = Math.ceil(baseLine * ratio);
    const width = Math.ceil((context.measureText(SAMPLE).width + 2) * ratio);
    const ink = this.getSymbolRect(SAMPLE, baseLine, width, baseRow * 2, fontDescription, color);
    const realMaxAscent = Math.max(baseRow - ink.y, ascent);
    const realMaxDescent = Math.max(ink.y + ink.height - baseRow + 1, descent);
    const warn = (measure: string, instead: number) => {
      const message = `Font BoundingBox ${measure} error ${fontDescription}, use ${instead} instead`;
      QVLog.warn(`[font][measure] ${message}`, this);
      return instead;
    };
    ascent ||= warn('ascent', realMaxAscent);
    descent ||= warn('descent', realMaxDescent);

    const measurement = {
      ascent,
      descent,
      symbolHeight: ascent + descent,
      realMaxAscent,
      realMaxDescent,
      realMaxHeight: realMaxAscent + realMaxDescent,
    };
    if (measurement.symbolHeight > 0) this.FONT_MEASUREMENT_CACHE.set(fontDescription, measurement);
    return measurement;
  }

  /** Draws a text at the left edge of the metrics canvas and answers where it has ink, from that edge on. */
  static getSymbolRect(
    text: string,
    baseLine: number,
    canvasWidth: number,
    canvasHeight: number,
    fontDescription: string,
    color: number,
  ): InkRect {
    const context = this._context;
    this.resizeAndClearCanvas(canvasWidth, canvasHeight);
    context.font = fontDescription;
    context.fillStyle = StringUtils.colorToHex(color);
    context.fillText(text, 0, baseLine);

    if (!CanvasUtils.readable) return measureInk(context.measureText(text), baseLine);
    let data: Uint8ClampedArray;
    try {
      ({ data } = context.getImageData(0, 0, canvasWidth, canvasHeight));
    } catch (error) {
      const details = [text, fontDescription, canvasWidth, canvasHeight, StringUtils.extractError(error)];
      QVLog.error(`[font][measure] Error while receiving imageData: ${details.join(' | ')}`, this);
      return { y: 0, width: canvasWidth || 10, height: canvasHeight || 15 };
    }
    return findInk(data, canvasWidth);
  }

  private static cutOut({ y, width, height }: InkRect): AtlasSource {
    if (CanvasUtils.readable) return this._context.getImageData(0, y, width, height);
    const canvas = CanvasUtils.createCanvas(width, height);
    CanvasUtils.getContext(canvas).drawImage(this.METRICS_CANVAS!, 0, -y);
    return canvas;
  }

  /** How far a glyph moves from the right edge of the glyph before it to where the canvas puts it in the pair. */
  static calculateKerning(glyph: GlyphData, previous: SymbolLocation): number {
    const { grapheme, fontDescription } = glyph;
    const pair = this.widthOf(previous.symbol.grapheme + grapheme, fontDescription);
    return pair - this.widthOf(grapheme, fontDescription) - previous.width;
  }

  /** Glyphs of one font in many colours are as wide: it is measured once. */
  private static widthOf(text: string, fontDescription: string): number {
    let widths = this.WIDTHS.get(fontDescription);
    if (!widths) this.WIDTHS.set(fontDescription, (widths = new Map()));
    let width = widths.get(text);
    if (width === undefined) {
      this._context.font = fontDescription;
      width = this._context.measureText(text).width;
      widths.set(text, width);
    }
    return width;
  }

  /** The font as the canvas wants it: bold, slanted or light. */
  static createFontDescription({ bold, italic, fontName }: FontStyle, realFontSize: number): string {
    const weight = `${bold ? 'bold ' : ''}${italic ? 'italic ' : ''}` || '300 ';
    // Without a name the canvas would go on in the font it had.
    return `${weight}${MathQV.round(realFontSize)}px ${fontName || 'sans-serif'}`;
  }

  /** Empties the metrics canvas and has it reach so many device pixels; it is drawn on in units of the layout. */
  private static resizeAndClearCanvas(width: number, height: number): void {
    const canvas = this.METRICS_CANVAS!;
    const context = this._context;
    const ratio = devicePixelRatio();
    // A new size takes long: it only grows.
    if (width > canvas.width || height > canvas.height) {
      canvas.width = Math.max(width, canvas.width);
      canvas.height = Math.max(height, canvas.height);
    } else {
      context.resetTransform();
      context.clearRect(0, 0, canvas.width, canvas.height);
    }
    context.setTransform(ratio, 0, 0, ratio, 0, 0);
    context.textBaseline = 'alphabetic';
    context.imageSmoothingQuality = 'high';
  }

  private glyphsOf(style: TextStyleHelper): Map<string, GlyphData> {
    const { fontName, realSize: size, bold, italic, color } = style;
    const last = this._last;
    if (
      this._lastGlyphs &&
      last.size === size &&
      last.color === color &&
      last.bold === bold &&
      last.italic === italic &&
      last.fontName === fontName
    ) {
      return this._lastGlyphs;
    }
    const description = DynamicAtlasFont.createFontDescription(style, size);
    const key = description + color.toString(16);
    let glyphs = this._fontFamilyCache.get(key);
    if (!glyphs) this._fontFamilyCache.set(key, (glyphs = new Map()));
    this._last = { fontName, size, bold, italic, color, description };
    this._lastGlyphs = glyphs;
    return glyphs;
  }
}

/** What the font says of its ink, where nobody may look. */
function measureInk(text: TextMetrics, baseLine: number): InkRect {
  const ratio = devicePixelRatio();
  const y = Math.floor((baseLine - text.actualBoundingBoxAscent) * ratio);
  const bottom = Math.ceil((baseLine + text.actualBoundingBoxDescent) * ratio);
  return { y, width: Math.ceil(text.actualBoundingBoxRight * ratio), height: bottom - y };
}

/** The rows and columns with ink; on the left everything from the edge on counts. */
function findInk(data: Uint8ClampedArray, width: number): InkRect {
  let first = 3;
  while (first < data.length && !data[first]) first += 4;
  if (first >= data.length) return { y: 0, width: 0, height: 0 };
  let last = data.length - 1;
  while (!data[last]) last -= 4;
  const stride = width * 4;
  const top = Math.floor(first / stride);
  const bottom = Math.floor(last / stride);

  let right = width - 1;
  const hasInk = (column: number) => {
    for (let i = top * stride + column * 4 + 3; i <= last; i += stride) if (data[i]) return true;
    return false;
  };
  while (!hasInk(right)) right--;

  const ratio = devicePixelRatio();
  const ink = { y: top, width: right + 1, height: Math.max(Math.round(ratio), bottom - top + 1) };
  if (!AppInfo.desktop || Number.isInteger(ratio)) return ink;
  // Between device pixels edges are soft on both sides.
  return { y: ink.y - 1, width: ink.width + 1, height: ink.height + 1 };
}
