import { normalizer } from './normalizer';

/** A width and a height, in whatever unit the owner counts. */
export class Size {
  /** 0 x 0, shared by all readers: never change it. */
  static readonly ZERO = new Size();

  constructor(
    public width = 0,
    public height = 0,
  ) {}

  static readonly normalize = normalizer('width', 'height');

  setTo(width: number, height: number): void {
    this.width = width;
    this.height = height;
  }

  clone(): Size {
    return new Size(this.width, this.height);
  }
}
