/** The names that a rule for one direction needs, so that it is written once for both. */
export const VERTICAL = {
  at: 'y',
  length: 'height',
  start: 'top',
  end: 'bottom',
  position: 'vPosition',
  letter: 'V',
} as const;

export const HORIZONTAL = {
  at: 'x',
  length: 'width',
  start: 'left',
  end: 'right',
  position: 'hPosition',
  letter: 'H',
} as const;

export type Axis = typeof VERTICAL | typeof HORIZONTAL;

export const across = (axis: Axis): Axis => (axis === VERTICAL ? HORIZONTAL : VERTICAL);

/** The offset at which the end of a content meets the end of its box; 0 for one that fits. */
export const endOffset = (box: number, content: number): number => Math.min(0, box - content);

export const clampOffset = (offset: number, box: number, content: number): number =>
  Math.min(0, Math.max(offset, endOffset(box, content)));

/** Whole pixels, and never the negative zero. */
export const wholeOffset = (offset: number): number => Math.round(offset) || 0;
