// The data grid: a card with a header and striped rows.
import { buttonStates, flat } from '../kit/controls.mjs';
import { icon, rect } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

const RADIUS = 18;
const WIDTH = RADIUS * 2 + 8;

const band = fill => draw(8, 8, rect(0, 0, 8, 8, 0, { fill }), { slice: 3 });

const cell = ground =>
  buttonStates({
    up: band(ground),
    down: band('#24325a'),
    disabled: band(ground),
    selected: band('$skyTint'),
    selectedDown: band('#1c3c70'),
    selectedDisabled: band('$skyTint'),
  });

/**
 * Returns a part of the header. At the ends of the row, it follows the card's round corner. The other corners
 * are outside the picture.
 */
function header(left, right) {
  const x = left ? 0 : -RADIUS;
  const width = WIDTH - x + (right ? 0 : RADIUS);
  const face = fill =>
    draw(WIDTH, 32, rect(x, 0, width, 64, RADIUS, { fill }), {
      slice: [RADIUS + 2, RADIUS + 2, 4, RADIUS + 2],
    });
  const up = face('$panel2');
  return buttonStates({ up, down: face('$line'), disabled: up });
}

const arrow = name => draw(20, 20, icon(`ph:caret-${name}-bold`, 0, 0, 20, { fill: '$gold' }));

export const grid = {
  gridBg: flat('$ink2', { stroke: '$edge' }),
  gridHeader: header(false, false),
  gridHeader_left: header(true, false),
  gridHeader_right: header(false, true),
  gridHeader_single: header(true, true),
  gridHeader_sortdown: arrow('down'),
  gridHeader_sortup: arrow('up'),
  // Rows start at 0, so the stripes are on odd rows.
  gridCellEven: cell('#ffffff00'),
  gridCell: cell('#18223a'),
  gridCellOwn: cell('$mintTint'),
};
