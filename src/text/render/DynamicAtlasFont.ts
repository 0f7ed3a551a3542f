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

/** Glyph of one font in one colour. */
export interface GlyphData {
  readonly grapheme: string;
  readonly fontDescription: string;
  /** Device pixels from the top of the picture to the base line. */
  ascent?: number;
  texture?: Texture | undefined;
  /** Width that the glyph takes in its font. */
  advance?: number;
  /** Offsets after other graphemes of the same font, calculated when they are needed. */
  readonly kernings: Map<string, number>;
}

/** Measurements of a font, in device pixels. */
export interface FontMeasurement {
  readonly ascent: number;
  readonly descent: number;
  /** Line height. */
  readonly symbolHeight: number;
  /** Measured from the drawn pixels. */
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
 * Characters of amounts and actions. If a font and colour has used a few of a group, the others are probably
 * needed soon, so they are drawn early. Lower-case letters are in texts that rarely change, and would fill
 * the atlas.
 */
const KINDS = ['0123456789', 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'] as const;
const ENOUGH = 3;
/** Free time in a frame that is needed to draw a glyph early, in milliseconds. */
const SPARE_MS = 4;

/** Letters that reach far up or down, to measure the height of the font. */
const SAMPLE = '|M\u00c9q\u0901';
/** Some systems report too small ascents. Then the height of a digit, multiplied by this, is used. */
const ASCENT_OF_INK = 1.25;

/** Atlas of the glyphs that the canvas draws. It has one glyph for each font, colour and grapheme. */
export class DynamicAtlasFont extends DynamicAtlasVector {
  static readonly FONT_MEASUREMENT_CACHE = new Map<string, FontMeasurement>();
  /** Widths by font, then by text. */
  private static readonly WIDTHS = new Map<string, Map<string, number>>();
  /** Canvas for measuring texts and drawing glyphs. */
  private static METRICS_CANVAS: HTMLCanvasElement | undefined;
  private static _context: CanvasRenderingContext2D;

  private readonly _fontFamilyCache = new Map<string, Map<string, GlyphData>>();
  /** The last requested font. Cached because most texts request the same font repeatedly. */
  private _last = { fontName: '', size: 0, bold: false, italic: false, color: -1, description: '' };
  private _lastGlyphs: Map<string, GlyphData> | undefined;
  /** Functions that draw glyphs before they are needed. */
  private readonly _ahead: (() => void)[] = [];
  private _waitsForTime = false;

  constructor() {
    super(AtlasName.FONTS);
  }

  protected override get options(): Partial<TextureSourceOptions> {
    return { ...super.options, autoGenerateMipmaps: false };
  }

  /** False, because thousands of sprites show the same glyph and can't all listen to it. */
  protected override get dynamicTextures(): boolean {
    return false;
  }

  protected override drawObjects(images: readonly AtlasImage[], changed: boolean): void {
    super.drawObjects(images, changed);
    if (changed) repackTextures(Resolution.stage);
  }

  // Clear the atlas before any text is drawn again.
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

  /** Returns the glyph of a symbol. Draws it on the first request. Undefined if the atlas hasn't started. */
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

  /**
   * Plans the other characters of a group. Drawing a glyph takes a large part of a frame, so the next amount
   * or action must not wait for it.
   */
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

  /**
   * Draws planned glyphs until the atlas is nearly full. It must not grow for glyphs that may never be
   * needed.
   */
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

  /**
   * Draws a text at the left edge of the metrics canvas. Returns the area of its visible pixels, measured
   * from that edge.
   */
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

    let data: Uint8ClampedArray;
    try {
      ({ data } = context.getImageData(0, 0, canvasWidth, canvasHeight));
    } catch (error) {
      const details = [text, fontDescription, canvasWidth, canvasHeight, StringUtils.extractError(error)];
      QVLog.error(`[font][measure] Error while receiving imageData: ${details.join(' | ')}`, this);
      return { y: 0, width: canvasWidth || 10, height: canvasHeight || 15 };
    }
    return CanvasUtils.readable
      ? findInk(data, canvasWidth)
      : measureInk(context.measureText(text), baseLine);
  }

  private static cutOut({ y, width, height }: InkRect): AtlasSource {
    try {
      if (CanvasUtils.readable) return this._context.getImageData(0, y, width, height);
    } catch {
      // The browser may refuse this area even if it lets the client read small ones.
    }
    const canvas = CanvasUtils.createCanvas(width, height);
    CanvasUtils.getContext(canvas).drawImage(this.METRICS_CANVAS!, 0, -y);
    return canvas;
  }

  /**
   * Returns the offset of a glyph from the right edge of the glyph before it, so that the pair looks as the
   * canvas would draw it.
   */
  static calculateKerning(glyph: GlyphData, previous: SymbolLocation): number {
    const { grapheme, fontDescription } = glyph;
    const pair = this.widthOf(previous.symbol.grapheme + grapheme, fontDescription);
    return pair - this.widthOf(grapheme, fontDescription) - previous.width;
  }

  /** Returns the width of a text, measured once for each font. The colour doesn't matter. */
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

  /** Returns the font in the canvas format: bold, italic or light. */
  static createFontDescription({ bold, italic, fontName }: FontStyle, realFontSize: number): string {
    const weight = `${bold ? 'bold ' : ''}${italic ? 'italic ' : ''}` || '300 ';
    // Without a font name, the canvas would keep its last font.
    return `${weight}${MathQV.round(realFontSize)}px ${fontName || 'sans-serif'}`;
  }

  /**
   * Clears the metrics canvas and gives it at least this size in device pixels. Drawing uses layout units.
   */
  private static resizeAndClearCanvas(width: number, height: number): void {
    const canvas = this.METRICS_CANVAS!;
    const context = this._context;
    const ratio = devicePixelRatio();
    // Changing the size is slow, so the canvas only grows.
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

/** Returns the area as the font reports it, for browsers that don't let the client read pixels. */
function measureInk(text: TextMetrics, baseLine: number): InkRect {
  const ratio = devicePixelRatio();
  const y = Math.floor((baseLine - text.actualBoundingBoxAscent) * ratio);
  const bottom = Math.ceil((baseLine + text.actualBoundingBoxDescent) * ratio);
  return { y, width: Math.ceil(text.actualBoundingBoxRight * ratio), height: bottom - y };
}

/** Returns the area of the visible pixels. On the left, it always starts at the edge. */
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
  // Add a pixel on each side, because edges between device pixels are soft.
  return { y: ink.y - 1, width: ink.width + 1, height: ink.height + 1 };
}
