// Everything that is visible before the other packs are loaded: colours, logo, progress and messages.
import { faces, raisedButton, flat, buttonStates } from '../kit/controls.mjs';
import { atlas, image } from '../kit/packs.mjs';
import { palette } from '../kit/palette.mjs';
import { circle, rect } from '../kit/shapes.mjs';
import { draw, swatch } from '../kit/skins.mjs';
import { dialogs } from './dialogs.mjs';
import { fan, wordmark } from './logo.mjs';
import { messageButtons } from './messageButtons.mjs';

const swatches = Object.fromEntries(Object.keys(palette).map(name => [name, swatch(`$${name}`)]));

/** A ring of twelve dots, brightest at the top. The client rotates it. */
const waiting = draw(
  96,
  96,
  Array.from({ length: 12 }, (_, dot) => {
    // Steps of 30° run clockwise from the top, because y grows downwards: dot 0 is at (48, 12) and
    // dot 3 at (84, 48).
    const angle = (dot * Math.PI) / 6;
    // The age counts backwards from the top dot: dot 0 has 0, dot 11 has 1 and dot 1 has 11. The
    // tail therefore fades anticlockwise.
    const age = (12 - dot) % 12;
    const [x, y] = [48 + 36 * Math.sin(angle), 48 - 36 * Math.cos(angle)];
    // The radius shrinks from 7 to 3.7. The opacity would reach 0.11 at age 8 and then go below
    // zero, so the four oldest dots stay at 0.12.
    return circle(x, y, 7 - age * 0.3, { fill: '$mint', opacity: Math.max(0.12, 1 - age / 9) });
  }).join(''),
);

const backdrop = draw(
  180,
  390,
  rect(0, 0, 180, 390, 0, { fill: '#0a0f1c' }) +
    rect(0, 0, 180, 390, 0, { fill: 'radial(.5 .38 .7, #1a2643, #0f1729 55%, #0a0f1c)' }),
);

/** This glow fades before its edges, so that it can be anywhere on the screen. */
const glow = draw(160, 160, circle(80, 80, 80, { fill: 'radial(.5 .5 .5, #1f9a8455, #1f9a8400)' }));

/**
 * Both progress surfaces need the same radius and height to lie exactly on each other. With radius
 * 11, `flat` raises their height from 24 to 30, its minimum of twice the radius plus 8.
 * `buttonPlain` names no selected pictures, so `buttonStates` reuses the normal ones for them.
 */
export default {
  com: [
    atlas('Launcher', {
      ...swatches,
      ...dialogs,
      ...messageButtons,
      logo: wordmark,
      logoCards: fan,
      waiting,
      launcherProgressUsed: flat('$deep', { stroke: '#2b3b5f', radius: 11, height: 24 }),
      launcherProgressActive: flat('linear($gold, $gold2)', { radius: 11, height: 24 }),
      buttonPrimary: raisedButton(faces.primary),
      buttonAccept: raisedButton(faces.action),
      buttonNeutral: raisedButton(faces.secondary),
      buttonDanger: raisedButton(faces.danger),
      buttonPlain: buttonStates({
        up: flat('$panel', { stroke: '$line' }),
        over: flat('$panel2', { stroke: '$line' }),
        down: flat('$deep', { stroke: '$line' }),
        disabled: flat('$panel@50', { stroke: '$line@50' }),
      }),
      panel: flat('linear(#1d2946, #172038)', { stroke: '#283759', height: 132 }),
      panelDialog: flat('linear(#202c4a, #151e34)', { stroke: '#34466d', radius: 28, height: 160 }),
    }),
    image('appBackdrop', backdrop, { ratios: [2], lossless: true }),
    image('appGlow', glow, { ratios: [2], lossless: true }),
  ],
};
