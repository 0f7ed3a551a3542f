/** Start of the lines: from the left in device pixels, and from the top. */
export const LINE_X_OFFSETS = 0;
export const LINE_Y_OFFSETS = 0;

/** Maximum size of a field. */
export const TEXT_FIELD_MAX_WIDTH = 9999;
export const TEXT_FIELD_MAX_HEIGHT = 9999;
