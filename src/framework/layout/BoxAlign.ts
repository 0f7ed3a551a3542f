const VERTICAL = ['v', 't', 'b'] as const;
const HORIZONTAL = ['h', 'l', 'r'] as const;

/** Where a node lies in the rectangle that its parent gives it, read from letters such as "tl" or "a". */
export class BoxAlign {
  horizontal: 'l' | 'r' | 'c' | 'h' | 'maxWidth' = 'c';
  vertical: 't' | 'b' | 'c' | 'v' | 'maxHeight' = 'c';

  constructor(align = '') {
    this.apply(align);
  }

  /** Axes that the text does not mention stay. */
  apply(align: string): void {
    if (!align) return;
    if (align === 'a') {
      this.vertical = 'v';
      this.horizontal = 'h';
      return;
    }
    if (align.includes('maxWidth')) this.horizontal = 'maxWidth';
    if (align.includes('maxHeight')) this.vertical = 'maxHeight';
    const letters = align.replace('maxWidth', '').replace('maxHeight', '');
    this.vertical = VERTICAL.find(letter => letters.includes(letter)) ?? this.vertical;
    this.horizontal = HORIZONTAL.find(letter => letters.includes(letter)) ?? this.horizontal;
  }

  clear(): void {
    this.horizontal = 'c';
    this.vertical = 'c';
  }

  toString(): string {
    return this.horizontal + this.vertical;
  }
}
