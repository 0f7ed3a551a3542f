/** Names of the properties for one direction, so that the same code can handle both. */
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

/** Returns the lowest offset of the content, at which its end is visible. Returns 0 if the content fits. */
export const endOffset = (box: number, content: number): number => Math.min(0, box - content);

export const clampOffset = (offset: number, box: number, content: number): number =>
  Math.min(0, Math.max(offset, endOffset(box, content)));

/** Rounds to whole pixels. `|| 0` avoids negative zero. */
export const wholeOffset = (offset: number): number => Math.round(offset) || 0;
