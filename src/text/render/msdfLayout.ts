import type { AbstractBitmapFont, CharData } from 'pixi.js';

/** Part of a font that the layout uses. */
export type MsdfFont = Pick<AbstractBitmapFont<never>, 'lineHeight' | 'baseMeasurementFontSize'> & {
  readonly chars: Readonly<Record<string, MsdfChar>>;
};
export type MsdfChar = Omit<CharData, 'texture'> & {
  readonly texture?: { readonly frame: { x: number; y: number; width: number; height: number } } | undefined;
};

export interface MsdfLayoutOptions {
  readonly fontSize: number;
  readonly kerning: boolean;
  /** Moves each line up. In units of the font, like the next two. */
  readonly baselineOffset: number;
  readonly letterSpacing: number;
  readonly lineSpacing: number;
  /** 0 means no wrapping. */
  readonly maxWidth: number;
}

export interface MsdfLayout {
  readonly width: number;
  readonly height: number;
  /** Corners of each character: top left, bottom left, bottom right, top right. */
  readonly positions: number[];
  /** The same corners on the font's page, in pixels. */
  readonly pagePositions: number[];
}

/** Characters at which a line can break. They are removed there. */
const SPACES = '\t\v\f ';

const pushCorners = (list: number[], x: number, y: number, width: number, height: number): void => {
  list.push(x, y, x, y + height, x + width, y + height, x + width, y);
};

/** Lays out a text from the left, line by line. Characters that the font doesn't have take no space. */
export function layoutMsdf(text: string, font: MsdfFont, options: MsdfLayoutOptions): MsdfLayout {
  const { kerning, letterSpacing, maxWidth } = options;
  const scale = options.fontSize / font.baseMeasurementFontSize;
  const positions: number[] = [];
  const pagePositions: number[] = [];
  let x = 0;
  let y = -options.baselineOffset * scale;
  let width = 0;
  let height = 0;
  let previous = '';
  /** Last position for a line break: character index, number of coordinates so far, and x position. */
  let space: { index: number; length: number; x: number } | undefined;

  const breakLine = (lineWidth: number) => {
    width = Math.max(width, lineWidth);
    x = 0;
    y += (font.lineHeight + options.lineSpacing) * scale;
    previous = '';
    space = undefined;
  };

  for (let i = 0; i < text.length; i++) {
    const letter = text[i]!;
    if (letter === '\r' || letter === '\n') {
      if (letter === '\r' && text[i + 1] === '\n') i++;
      breakLine(x - letterSpacing);
      continue;
    }
    const char = font.chars[letter];
    if (!char) continue;
    if (SPACES.includes(letter)) space = { index: i, length: positions.length, x };
    if (kerning && previous) x += (char.kerning[previous] ?? 0) * scale;
    const page = char.texture?.frame;
    if (page) {
      const left = x + char.xOffset * scale;
      pushCorners(positions, left, y + char.yOffset * scale, page.width * scale, page.height * scale);
      pushCorners(pagePositions, page.x, page.y, page.width, page.height);
    }
    x += (char.xAdvance + letterSpacing) * scale;
    height = Math.max(height, y + font.lineHeight * scale);
    previous = letter;

    if (maxWidth > 0 && x > maxWidth && space && space.index < i) {
      positions.length = pagePositions.length = space.length;
      i = space.index;
      breakLine(space.x);
    }
  }
  return { width: Math.max(width, x), height, positions, pagePositions };
}
