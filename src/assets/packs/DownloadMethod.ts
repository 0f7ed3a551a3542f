/** Ways to load a file and convert its content. */
export const DownloadMethod = {
  /** Parsed XML document. */
  XML: 'xml',
  JSON: 'json',
  /** Bytes as received. */
  BINARY: 'binary',
  /** Audio element. */
  AUDIO: 'audio',
  TEXT: 'text',
  /** Loaded image element. */
  IMAGE: 'image',
  BLOB: 'blob',
} as const;

export type DownloadMethod = (typeof DownloadMethod)[keyof typeof DownloadMethod];
