// Skins for the additional steps of the login: icons, the number pad, and the strength of a new password.
import { buttonStates, flat, stateIcon } from '../kit/controls.mjs';
import { icon, path, rect } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';

const glyph = (name, size, fill) => draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill }));

/** The install icon consists of two pictures, so that its arrow can bounce. */
const pen = (outline, stroke) =>
  draw(
    44,
    44,
    path(outline, {
      fill: 'none',
      stroke,
      'stroke-width': 4,
      'stroke-linecap': 'round',
      'stroke-linejoin': 'round',
    }),
  );

/** Returns four bars. The first `count` bars are coloured. */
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
  installTray: pen('M7 28v8h30v-8', '$text'),
  installArrow: pen('M22 8v19m-7-7l7 7l7-7', '$mint'),
  loginBackspace: stateIcon('backspace-fill', 'bare'),
  loginKey: buttonStates({ up: flat('$panel'), down: flat('$line'), disabled: flat('$panel@40') }),
  loginVerdict: numbered([
    glyph('lock-simple-fill', 44, '$dim'),
    glyph('check-circle-fill', 44, '$mint'),
    glyph('warning-circle-fill', 44, '$coral'),
  ]),
  loginStrength: numbered(['$line', '$coral', '$gold', '$mint', '$mint'].map(strength)),
};
