/** Attributes of an `img` tag. A width or height of 0 means the picture's own size. */
export interface ImageStyles {
  src?: string;
  align?: string;
  width?: number;
  height?: number;
}

/** Data for measuring and drawing a special symbol. */
export interface SpecialSymbolConfig {
  /** `symbolId` of the processor that measures the symbol. */
  processorId: string;
  originalText?: string;
  /** Attributes of a picture's tag, or the size of a card. */
  styles?: ImageStyles | object;
  theme?: string | undefined;
  format?: string | undefined;
  /** Glyph that a processor with a bitmap font has chosen. */
  symbolID?: string;
}

/** True if the symbol is a picture of an `img` tag. */
export function isImageConfig(config: SpecialSymbolConfig | undefined): boolean {
  return !!(config?.styles as ImageStyles | undefined)?.src;
}
