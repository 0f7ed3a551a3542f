// The log-in's further steps: their emblems, the number pad, and what is said of a new password.
import { buttonStates, flat, stateIcon } from '../kit/controls.mjs';
import { icon, rect } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';

const glyph = (name, size, fill) => draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill }));

/** Four bars, of which the first `count` are lit. */
const strength = (fill, count) =>
  draw(
    360,
    12,
    [0, 1, 2, 3].map(at => rect(at * 92, 0, 84, 12, 6, { fill: at < count ? fill : '$line' })).join(''),
  );

export const login = {
  loginShield: glyph('shield-check-fill', 64, '$mint'),
  loginUser: glyph('user-fill', 64, '$mint'),
  loginKeyring: glyph('key-fill', 64, '$mint'),
  loginInstall: stateIcon('download-simple-bold', 'square'),
  loginBackspace: stateIcon('backspace-fill', 'bare'),
  loginKey: buttonStates({ up: flat('$panel'), down: flat('$line'), disabled: flat('$panel@40') }),
  loginVerdict: numbered([
    glyph('lock-simple-fill', 44, '$dim'),
    glyph('check-circle-fill', 44, '$mint'),
    glyph('warning-circle-fill', 44, '$coral'),
  ]),
  loginStrength: numbered(['$line', '$coral', '$gold', '$mint', '$mint'].map(strength)),
};
