const SIGNATURE = 8;
/** The length, type and checksum around the data of a chunk. */
const FRAME = 12;

export interface PngChunk {
  readonly type: string;
  /** The whole chunk; its data begin behind the first 8 bytes. */
  readonly bytes: DataView<ArrayBuffer>;
}

/** The pieces that a PNG file is made of. Throws at one that doesn't end within the file. */
export function* pngChunks(source: ArrayBuffer): Generator<PngChunk> {
  const file = new DataView(source);
  for (let offset = SIGNATURE; offset < source.byteLength;) {
    const bytes = new DataView(source, offset, FRAME + file.getUint32(offset));
    const type = String.fromCharCode(...new Uint8Array(source, offset + 4, 4));
    yield { type, bytes };
    // Some programs leave bytes of their own behind the end.
    if (type === 'IEND') return;
    offset += bytes.byteLength;
  }
}
