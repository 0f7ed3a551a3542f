/** Names of directions and alignments, as layouts and styles write them. */
export const Direction = {
  VERTICAL: 'vertical',
  HORIZONTAL: 'horizontal',
  TOP: 'top',
  BOTTOM: 'bottom',
  LEFT: 'left',
  RIGHT: 'right',
  CENTER: 'center',
  /** A popout centred over its anchor. */
  MIDDLE: 'middle',
  /** A popout centred in the whole working area. */
  RESOLUTION: 'resolution',
  /** A button's icon placed behind its text. */
  BEHIND: 'behind',
  /** A popout's pointer at the middle of its side. */
  POINT_MIDDLE: 'pointMiddle',
  /** A popout's pointer towards the named side. */
  POINT_SIDE: 'pointSide',
} as const;

export type Direction = (typeof Direction)[keyof typeof Direction];
