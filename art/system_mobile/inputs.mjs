// Text inputs with their icons, the clipboard bar, and sliders.
import { balloon, buttonStates, flat } from '../kit/controls.mjs';
import { circle, icon, rect } from '../kit/shapes.mjs';
import { draw, numbered, states } from '../kit/skins.mjs';

const CLEAR = '#ffffff00';

const field = (stroke, fill = '$deep') => flat(fill, { stroke });
const glyph = (name, fill = '$dim') => draw(40, 40, icon(`ph:${name}`, 0, 0, 40, { fill }));
/** Returns an icon for an empty input and a brighter one for an input with text. */
const leading = name => numbered([glyph(name), glyph(name, '$text')]);

const quietButton = (fill, pressed, radius) =>
  buttonStates({
    up: flat(fill, { radius }),
    down: flat(pressed, { radius }),
    disabled: flat(CLEAR, { radius }),
  });

const track = fill => draw(96, 12, rect(0, 0, 96, 12, 6, { fill }), { slice: [6, 6] });
/** The visible part is 56 units wide, and the touch area is 80. */
const thumb = (fill, radius = 28) =>
  draw(80, 88, circle(40, 40, radius, { fill, filter: 'shadow(0 4 5 #000a)' }), { bounds: { b: 8 } });

const bar = { fill: '$panel2', stroke: '#3d5280', radius: 16 };

export const inputs = {
  input: states({
    edit: field('$line'),
    over: field('#4a5f8c'),
    focused: field('$mint'),
    success: field('$mint2'),
    error: field('$coral'),
    'disabled locked': field('$line@38', '$deep@50'),
  }),
  inputClear: quietButton(CLEAR, '#ffffff14', 16),
  inputClearIcon: glyph('x-circle-fill'),
  inputEnter: quietButton(CLEAR, '#ffffff14', 20),
  inputEnterIcon: glyph('paper-plane-right-fill', '$mint'),
  inputSearch: leading('magnifying-glass-bold'),
  inputUser: leading('user-fill'),
  inputLock: leading('lock-simple-fill'),
  inputChips: leading('poker-chip-fill'),

  clipboardBgUpSide: balloon('bottom', bar, true),
  clipboardBgDownSide: balloon('top', bar, true),
  clipboardButton: quietButton(CLEAR, '#ffffff1f', 14),

  sliderRailLineUsed: track('$line'),
  sliderRailLineActive: track('linear(90, $gold2, $gold)'),
  sliderRailThumb: buttonStates({
    up: thumb('linear(#ffffff, #dfe5f2)'),
    down: thumb('#ffffff', 31),
    disabled: thumb('#7c89a6'),
  }),
  // The number above the slider. It has a frame only if players can type into it.
  sliderInput: states({
    'edit over success disabled locked': flat(CLEAR, { radius: 12, height: 32 }),
    focused: flat('$deep', { stroke: '$mint', radius: 12, height: 32 }),
    error: flat('$deep', { stroke: '$coral', radius: 12, height: 32 }),
  }),
};
