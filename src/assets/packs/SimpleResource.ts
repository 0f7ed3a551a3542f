/** Loaded file that needs no preparation, such as a configuration, a sound or an archive. */
export class SimpleResource {
  /** File name without its extension. */
  readonly name: string;
  readonly extension: string;

  /**
   * @param path address of the file, with its query
   * @param source content of the file
   */
  constructor(
    readonly path: string,
    readonly source: unknown,
    readonly type: string,
  ) {
    [this.name = '', this.extension = ''] = fileNameParts(path);
  }
}

/** Splits the file name of an address at its dots. The query stays in the last parts. */
export function fileNameParts(path: string): string[] {
  return path.slice(path.lastIndexOf('/') + 1).split('.');
}
