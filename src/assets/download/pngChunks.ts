const SIGNATURE = 8;
/** Number of bytes around the data of a chunk: length, type and checksum. */
const FRAME = 12;

export interface PngChunk {
  readonly type: string;
  /** The whole chunk. Its data start after the first 8 bytes. */
  readonly bytes: DataView<ArrayBuffer>;
}

/** Returns the chunks of a PNG file. Throws an error if a chunk goes beyond the end of the file. */
export function* pngChunks(source: ArrayBuffer): Generator<PngChunk> {
  const file = new DataView(source);
  for (let offset = SIGNATURE; offset < source.byteLength;) {
    const bytes = new DataView(source, offset, FRAME + file.getUint32(offset));
    const type = String.fromCharCode(...new Uint8Array(source, offset + 4, 4));
    yield { type, bytes };
    // Some programs add their own bytes after the end.
    if (type === 'IEND') return;
    offset += bytes.byteLength;
  }
}
