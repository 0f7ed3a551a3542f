/** What the `img` tag says about its picture; a width or height of 0 is the picture's own. */
export interface ImageStyles {
  src?: string;
  align?: string;
  width?: number;
  height?: number;
}

/** What a symbol that stands for more than a character needs to be measured and drawn. */
export interface SpecialSymbolConfig {
  /** The `symbolId` of the processor that measures the symbol. */
  processorId: string;
  originalText?: string;
  /** Of a picture what its tag says; of a card the size the field wants. */
  styles?: ImageStyles | object;
  theme?: string | undefined;
  format?: string | undefined;
  /** The glyph that a processor with a bitmap font chose. */
  symbolID?: string;
}

/** Whether the symbol is a picture of the `img` tag. */
export function isImageConfig(config: SpecialSymbolConfig | undefined): boolean {
  return !!(config?.styles as ImageStyles | undefined)?.src;
}
