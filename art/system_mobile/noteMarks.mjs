// The marks for notes about players. The last one means "no mark".
import { buttonStates } from '../kit/controls.mjs';
import { circle, icon } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';
import { notes } from '../table_mobile/seats.mjs';

/**
 * Builds the ring around a note mark and the marks themselves, which take their colours from the
 * table's notes. The ring is transparent when idle, so the picture keeps its size in all states.
 */
const ring = stroke => draw(66, 80, circle(33, 40, 29, { fill: 'none', stroke, 'stroke-width': 4 }));
const mark = body => {
  const picture = draw(44, 44, body);
  return buttonStates({ up: picture, down: picture, disabled: picture });
};
/**
 * The icon replaces the last colour, so each index still matches its position in notes.
 */
const marks = [
  ...notes.slice(0, -1).map(fill => circle(22, 22, 22, { fill })),
  icon('ph:prohibit-bold', 0, 0, 44, { fill: '$dim' }),
];

export const noteMarks = {
  noteMarks: buttonStates({
    up: ring('#ffffff00'),
    down: ring('$line'),
    disabled: ring('#ffffff00'),
    selected: ring('$text'),
    selectedDown: ring('$text'),
  }),
  ...Object.fromEntries(marks.map((body, index) => [`noteMark${index}`, mark(body)])),
};
