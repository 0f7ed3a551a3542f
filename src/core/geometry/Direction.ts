/** Directions and alignments, as layouts and styles name them. */
export const Direction = {
  VERTICAL: 'vertical',
  HORIZONTAL: 'horizontal',
  TOP: 'top',
  BOTTOM: 'bottom',
  LEFT: 'left',
  RIGHT: 'right',
  CENTER: 'center',
  /** Centres a popout over its anchor. */
  MIDDLE: 'middle',
  /** Centres a popout in the whole working area. */
  RESOLUTION: 'resolution',
  /** Puts a button's icon behind its text. */
  BEHIND: 'behind',
  /** Puts a popout's pointer at the middle of its side. */
  POINT_MIDDLE: 'pointMiddle',
  /** Puts a popout's pointer near the named side. */
  POINT_SIDE: 'pointSide',
} as const;

export type Direction = (typeof Direction)[keyof typeof Direction];
