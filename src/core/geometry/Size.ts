/** A width and a height, in whatever unit the owner counts. */
export class Size {
  /** 0 x 0, shared by all readers: never change it. */
  static readonly ZERO = new Size();

  constructor(
    public width = 0,
    public height = 0,
  ) {}

  /** The same record, with 0 in place of what is missing or not a number. */
  static normalize<T extends { width?: number; height?: number }>(value: T | null | undefined) {
    if (!value) return undefined;
    value.width ||= 0;
    value.height ||= 0;
    return value as T & { width: number; height: number };
  }

  setTo(width: number, height: number): void {
    this.width = width;
    this.height = height;
  }

  clone(): Size {
    return new Size(this.width, this.height);
  }
}
