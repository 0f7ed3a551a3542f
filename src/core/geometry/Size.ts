import { normalizer } from './normalizer';

/** Width and height. The owner chooses the unit. */
export class Size {
  /** Shared, so never change it. */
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
