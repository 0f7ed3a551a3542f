/** A loaded file that needs no preparation: configuration, a sound, an archive. */
export class SimpleResource {
  /** The file's name without its extension. */
  readonly name: string;
  readonly extension: string;

  /**
   * @param path the address the file came from, with its query
   * @param source the delivered content
   */
  constructor(
    readonly path: string,
    readonly source: unknown,
    readonly type: string,
  ) {
    [this.name = '', this.extension = ''] = fileNameParts(path);
  }
}

/** The file name of an address, split at its points; the query belongs to the last pieces. */
export function fileNameParts(path: string): string[] {
  return path.slice(path.lastIndexOf('/') + 1).split('.');
}
