// The frame and shadow of dialogs, and the toasts. They are in this pack because the start-up also shows
// messages.
import { buttonStates, flat } from '../kit/controls.mjs';
import { border, icon, rect } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';

/** Returns a framed surface with a shadow. The shadow is outside the layout size. */
function floating(fill, stroke, { radius, height, drop, blur }) {
  const [side, top, bottom] = [blur * 2, Math.max(blur * 2 - drop, 0), blur * 2 + drop];
  const corner = Math.max(radius + 2, blur * 2);
  const w = corner * 2 + 8;
  return draw(
    w + side * 2,
    height + top + bottom,
    rect(side, top + drop, w, height, radius, { fill: '#000000a0', filter: `blur(${blur * 0.8})` }) +
      rect(side, top, w, height, radius, { fill }) +
      border(side, top, w, height, radius, 2, { stroke }),
    {
      slice: [top + radius + 2, side + corner, bottom + radius + 2, side + corner],
      bounds: { t: top, r: side, b: bottom, l: side },
    },
  );
}

const glyph = (name, fill, size = 40) => draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill }));

/** The icon, colour and border for "info", "warning", "error", "success" and "time". */
const TOASTS = [
  ['info-fill', '$sky', '#457ab9'],
  ['warning-fill', '$gold', '#a28a50'],
  ['warning-circle-fill', '$coral', '#a8575a'],
  ['check-circle-fill', '$mint', '#2f9183'],
  ['clock-fill', '#c9d6f2', '#8795b1'],
];

const emblem = (name, colour, tint) =>
  draw(80, 80, rect(0, 0, 80, 80, 24, { fill: tint }) + icon(`ph:${name}`, 16, 16, 48, { fill: colour }));

export const dialogs = {
  dialogBg: floating('linear(#202c4a, #151e34)', '$line', { radius: 28, height: 160, drop: 16, blur: 20 }),
  dialogClose: buttonStates({
    up: flat('#ffffff00', { radius: 24 }),
    down: flat('#ffffff14', { radius: 24 }),
    disabled: flat('#ffffff00', { radius: 24 }),
  }),
  dialogCloseIcon: glyph('x-bold', '$dim', 36),
  // In the order "none|info|warning|error|question|update".
  dialogLevel: numbered([
    draw(80, 80, ''),
    emblem('info-fill', '$sky', '#152e56'),
    emblem('warning-fill', '$gold', '#3b2b12'),
    emblem('warning-circle-fill', '$coral', '#3f1d26'),
    emblem('question-fill', '$sky', '#152e56'),
    emblem('arrow-circle-up-fill', '$mint', '#103538'),
  ]),
  // The client multiplies the captcha picture with this background.
  captchaPaper: flat('$text'),
  captchaRefreshIcon: buttonStates({
    up: glyph('arrows-clockwise-bold', '$text'),
    down: glyph('arrows-clockwise-bold', '$text'),
    disabled: glyph('arrows-clockwise-bold', '$dim@50'),
  }),
  shade: draw(8, 8, rect(0, 0, 8, 8, 0, { fill: '#03050a' }), { slice: 3 }),
  message: numbered(
    TOASTS.map(([, , stroke]) => floating('$panel2', stroke, { radius: 24, height: 64, drop: 8, blur: 10 })),
  ),
  messageIcon: numbered(TOASTS.map(([name, colour]) => glyph(name, colour))),
};
