// The lobbies of tournaments and windfalls.
import { faces, raisedButton, stateIcon } from '../kit/controls.mjs';
import { border, group, icon, rect } from '../kit/shapes.mjs';
import { draw, rig, sizes, skeleton, states } from '../kit/skins.mjs';
import { lobby } from './lobby.mjs';

/**
 * The keys become parts of skin names, and the values are full icon names with their weight.
 */
const TABS = {
  Description: 'file-text-fill',
  Info: 'info-fill',
  Levels: 'chart-bar-fill',
  Players: 'users-three-fill',
  Tables: 'poker-chip-fill',
  Satellites: 'planet-fill',
};
/**
 * Each tab gives two skins that differ just in size. For Info they are iconTLobbyInfo with 32 and
 * iconTLobbyInfoPortrait with 36.
 */
const tabIcons = Object.entries(TABS).flatMap(([tab, name]) => [
  [`iconTLobby${tab}`, stateIcon(name, 'bare', 32)],
  [`iconTLobby${tab}Portrait`, stateIcon(name, 'bare', 36)],
]);

/**
 * The slice of 24 leaves a middle of 16 to stretch. The pressed plate starts at 4 and has a radius
 * of 16, so its left and upper corners end at 20 and keep their shape.
 */
const tab = body => draw(64, 64, rect(0, 0, 64, 64, 0, { fill: '#ffffff00' }) + body, { slice: 24 });
/**
 * One plain colour can be stretched to any size without a visible change, so a tiny picture is
 * enough.
 */
const band = fill => draw(8, 8, rect(0, 0, 8, 8, 0, { fill }), { slice: 3 });
const glint = (x, y, size) => icon('ph:star-four-fill', x, y, size, { fill: '#ffe9ad' });
const golden = (name, x, y, size) =>
  group(icon(`ph:${name}`, x, y, size, { fill: 'linear(#ffe39a, #d99a2b)' }), {
    filter: 'shadow(0 5 10 #00000080)',
  });

/** Returns a card with a light in one corner. */
const glowing = (ground, light, stroke) =>
  draw(
    336,
    120,
    rect(0, 0, 336, 120, 20, { fill: ground }) +
      rect(0, 0, 336, 120, 20, { fill: light }) +
      border(0, 0, 336, 120, 20, 2, { stroke }),
    { slice: 22 },
  );

/**
 * Each button is built once and used under several skin names, so a change to primary affects the
 * register buttons and the bonus button together.
 */
const [primary, secondary, action] = [faces.primary, faces.secondary, faces.action].map(face =>
  raisedButton(face),
);

/**
 * The side of the square that the rig, the skeleton and the picture share.
 */
const GIFT = 96;
/**
 * The bone sits in the middle, at 48 and -48. The name gift must be the same here, in the
 * animation and in the pictures given to skeleton. In the animation the size goes from 1 to 1.2,
 * then to 0.95 and back to 1, so it ends as it began and can repeat without a jump.
 */
const gift = rig(
  GIFT,
  GIFT,
  { gift: [GIFT, GIFT, GIFT / 2, -GIFT / 2] },
  { unseen: { bones: { gift: sizes([0, 1], [0.15, 1.2], [0.35, 0.95], [0.5, 1]) } } },
);

/**
 * A key of tourneyTab can list several states separated by spaces, which then share one picture.
 * The bonus background is the first picture of the lobby's homePlum banner, so it depends on the
 * order in which buttonStates stores its pictures.
 */
export const tournament = {
  ...Object.fromEntries(tabIcons),
  tourneyTab: states({
    'up over disabled': tab(''),
    down: tab(rect(4, 4, 56, 52, 16, { fill: '#ffffff14' })),
    'selectedUp selectedOver selectedDown selectedDisabled': tab(
      '<path d="M8 62a5 5 0 0 1 5-5h38a5 5 0 0 1 5 5Z" fill="$gold"/>',
    ),
  }),
  tourneyLine: draw(2, 4, rect(0, 0, 2, 4, 0, { fill: '$edge' }), { slice: { y: [1, 3] } }),
  tourneyTabsBand: band('#ffffff00'),
  tourneyOwnRow: band('$mintTint'),
  tourneyHero: glowing('linear(#1d2946, #172038)', 'radial(1 0 .9, #11544f, #11544f00)', '#ffffff14'),
  tourneyTrophy: draw(150, 116, golden('trophy-fill', 28, 0, 112) + glint(4, 12, 20)),
  tourneyJackpot: glowing('#1c1a1e', 'radial(.7 .5 .6, #4a3a18, #4a3a1800)', '#8a7138'),
  tourneyBounty: draw(36, 36, icon('ph:crosshair-fill', 0, 0, 36, { fill: '$gold' })),

  tourneyBarRegister: primary,
  tourneyBarRegisterMiddle: primary,
  tourneyBarUnregister: secondary,
  tourneyBarUnregisterSmall: secondary,
  tourneyBarMyTable: action,
  tourneyBarMyTableSmall: action,
  tourneyBarMyTableIcon: draw(40, 40, icon('ph:spade-fill', 0, 0, 40, { fill: '$text' })),

  randomBonus: lobby.homePlum.skins[0],
  randomBonusIcon: skeleton(GIFT, GIFT, { gift: draw(GIFT, GIFT, golden('gift-fill', 6, 2, 84)) }, gift),
  randomBonusButton: primary,
};
