// Elements above every page: notices, the loading screen, and the hint for full-screen mode.
import { buttonStates, flat, popout } from '../kit/controls.mjs';
import { circle, icon, path, rect } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';

/** In the order of the notices' states. */
const statuses = [
  ['clock-fill', 'gold'],
  ['download-simple-bold', 'sky'],
  ['prohibit-bold', 'coral'],
  ['warning-circle-fill', 'coral'],
  ['trophy-fill', 'gold'],
  ['info-fill', 'sky'],
  ['envelope-simple-fill', 'sky'],
  ['target-bold', 'mint'],
];

/**
 * Only the left corners are round, with a radius of 20, and the slice of 22 lies just beyond them.
 * The colour comes without its dollar sign, because "gold" is used here as "$goldTint" and for the
 * icon as "$gold". A new colour in the list needs both.
 */
const statusColumn = colour =>
  draw(48, 48, path('M20 0H48V48H20A20 20 0 0 1 0 28V20A20 20 0 0 1 20 0Z', { fill: `$${colour}Tint` }), {
    slice: 22,
  });

/**
 * A disabled glyph looks the same as a resting one, and only a press makes a difference.
 */
const glyph = (name, size) => {
  const tinted = fill => draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill }));
  return buttonStates({ up: tinted('$pale'), down: tinted('$text'), disabled: tinted('$pale') });
};

/**
 * With zero alpha, the close and link buttons have no visible face until they are pressed.
 */
const clear = flat('#00000000');

/** Returns a dot of the loading ring. */
const dot = (angle, radius, fill) =>
  circle(48 + 36 * Math.sin(angle), 48 - 36 * Math.cos(angle), radius, { fill });
/**
 * Each of the 12 frames holds a single dot, 30 degrees further clockwise than the one before,
 * starting at the top. Frame 3 has the angle of a quarter turn, so its dot is at (84, 48). Both
 * rings use the same positions, so their frames match by index.
 */
const ring = (radius, fill) =>
  numbered(Array.from({ length: 12 }, (_, index) => draw(96, 96, dot((index * Math.PI) / 6, radius, fill))));

/**
 * The bounds of the notice's background are the margins around its 64-unit card: 112 - 16 - 64
 * leaves 32 below, more than the 16 above, because the shadow falls downwards. Each slice is its
 * margin plus 24, which keeps the corners of radius 20 whole. The status backgrounds and icons are
 * numbered from the same list, so their frames belong together.
 */
export const shell = {
  notificationMainFon: draw(
    112,
    112,
    rect(24, 16, 64, 64, 20, { fill: '$panel2', filter: 'shadow(0 8 10 #0008)' }),
    {
      slice: [40, 48, 56, 48],
      bounds: { t: 16, r: 24, b: 32, l: 24 },
    },
  ),
  notificationStatusFon: numbered(statuses.map(([, colour]) => statusColumn(colour))),
  notificationStatusIcon: numbered(
    statuses.map(([name, colour]) => draw(48, 48, icon(`ph:${name}`, 0, 0, 48, { fill: `$${colour}` }))),
  ),
  notificationButtonClose: buttonStates({ up: clear, down: flat('#ffffff14'), disabled: clear }),
  notificationIconClose: glyph('x-bold', 32),
  notificationIconSwitchExpand: glyph('caret-down-bold', 28),
  notificationIconSwitchCollapse: glyph('caret-up-bold', 28),
  notificationButtonLink: buttonStates({ up: clear, down: flat('#ffffff14'), disabled: clear }),
  notificationIconBg: flat('$skyTint', { radius: 12 }),
  notificationIconMission: draw(48, 48, icon('ph:target-bold', 0, 0, 48, { fill: '$mint' })),
  notificationIconRedirect: glyph('arrow-square-out-bold', 28),
  notificationIconTournament: glyph('trophy-fill', 28),
  ...popout('uiNotificationBg', { fill: '$panel2', stroke: '$line' }),
  waitingBase: ring(6, '$mint'),
  waitingHighlight: ring(7, '#b6f5e3'),
  webOverlayButton: buttonStates({
    up: flat('$ink@85', { stroke: '$line', radius: 24 }),
    down: flat('$panel2', { stroke: '$line', radius: 24 }),
    disabled: flat('$ink@50', { radius: 24 }),
  }),
  webOverlayIconBack: glyph('caret-left-bold', 36),
  webOverlayIconClose: glyph('x-bold', 36),
  fullScreenHand: draw(160, 160, icon('ph:hand-pointing-fill', 0, 0, 160, { fill: '$text' })),
};
