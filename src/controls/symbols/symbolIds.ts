/** Name the processors themselves; `excludeProcessors` of the `text` tag lists them. */
export const ProcessorID = {
  CARD: 'card',
  IMAGE: 'image',
  SERVICE: 'service',
  SERVICE_BMP: 'serviceBMP',
  SMILE: 'smile',
  SMILE_BMP: 'smileBMP',
  STATUS_BMP: 'statusBMP',
  TEXT_CARD: 'textCard',
} as const;

/** The kinds of symbols; a field holds one processor for each. */
export const SymbolID = {
  CARD: 'card',
  IMAGE: 'image',
  SERVICE: 'service',
  SMILE: 'smile',
  STATUS: 'status',
} as const;
