/** The colours of notes about players. */
export const HudNoteColors = {
  RED: 'Red',
  BLUE: 'Blue',
  NONE: 'None',
  YELLOW: 'Yellow',
  ORANGE: 'Orange',
  MAGENTA: 'Magenta',
  DARK_BLUE: 'DarkBlue',
  DARK_GREEN: 'DarkGreen',
  LIGHT_GREEN: 'LightGreen',
} as const;

export type HudNoteColor = (typeof HudNoteColors)[keyof typeof HudNoteColors];

/** The colours by the number in a note's mark. */
export const NoteColors: readonly HudNoteColor[] = [
  HudNoteColors.RED,
  HudNoteColors.ORANGE,
  HudNoteColors.YELLOW,
  HudNoteColors.LIGHT_GREEN,
  HudNoteColors.DARK_GREEN,
  HudNoteColors.BLUE,
  HudNoteColors.DARK_BLUE,
  HudNoteColors.MAGENTA,
  HudNoteColors.NONE,
];

/** The mark of a note without a colour. */
export const NoneNoteColorsId = 8;
