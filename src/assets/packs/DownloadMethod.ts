/** How a file is fetched and what is made of its body. */
export const DownloadMethod = {
  /** A parsed XML document. */
  XML: 'xml',
  JSON: 'json',
  /** The bytes as received. */
  BINARY: 'binary',
  /** An audio element. */
  AUDIO: 'audio',
  TEXT: 'text',
  /** A loaded image element. */
  IMAGE: 'image',
  BLOB: 'blob',
} as const;

export type DownloadMethod = (typeof DownloadMethod)[keyof typeof DownloadMethod];
