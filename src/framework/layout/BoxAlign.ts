const VERTICAL = ['v', 't', 'b'] as const;
const HORIZONTAL = ['h', 'l', 'r'] as const;

/** Alignment of a node in the rectangle from its parent. Read from letters such as "tl" or "a". */
export class BoxAlign {
  horizontal: 'l' | 'r' | 'c' | 'h' | 'maxWidth' = 'c';
  vertical: 't' | 'b' | 'c' | 'v' | 'maxHeight' = 'c';

  constructor(align = '') {
    this.apply(align);
  }

  /** Changes only the axes that the text mentions. */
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
