/** Ids of the processors. Used in `excludeProcessors` of the `text` tag. */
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

/** Types of symbols. A text field has one processor for each type. */
export const SymbolID = {
  CARD: 'card',
  IMAGE: 'image',
  SERVICE: 'service',
  SMILE: 'smile',
  STATUS: 'status',
} as const;
