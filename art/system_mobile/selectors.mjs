// Selectors for icons, cards and avatars, and a selector that steps through a list.
import { buttonStates, flat, stateIcon } from '../kit/controls.mjs';
import { circle, icon } from '../kit/shapes.mjs';
import { draw, states } from '../kit/skins.mjs';
import { bare } from './buttons.mjs';

/**
 * The check is 22 units wide and starts at 7, so its middle is at 18, the centre of the circle.
 */
const tick = draw(
  36,
  36,
  circle(18, 18, 18, { fill: '$mint' }) + icon('ph:check-bold', 7, 7, 22, { fill: '$onMint' }),
);
const field = flat('$deep', { stroke: '$edge' });
/**
 * The name becomes part of the icon's name, so "spade" draws "ph:spade-fill". The suits in
 * suitSelectorIcon therefore have to be valid icon names as well as state names.
 */
const choice = name => draw(44, 44, icon(`ph:${name}-fill`, 0, 0, 44, { fill: '$pale' }), { scale: 'none' });

/**
 * The ring of the avatar thumb has radius 62 and a stroke of 4, so its outer edge is at 64 and
 * just touches the border of the 128-unit picture.
 */
export const selectors = {
  settingsIconSelectorThumb: flat(undefined, { stroke: '$mint', width: 4 }),
  settingsIconSelectorThumbIcon: tick,
  avatarSelectorThumb: draw(
    128,
    128,
    circle(64, 64, 62, { fill: 'none', stroke: '$mint', 'stroke-width': 4 }),
  ),

  stepperBg: field,
  stepperButton: bare(20),
  stepperIconPrev: stateIcon('caret-left-bold', 'bare', 32),
  stepperIconNext: stateIcon('caret-right-bold', 'bare', 32),

  suitSelectorBg: field,
  suitSelectorThumb: flat('linear(#43557f, #2d3c60)', { radius: 16 }),
  suitSelectorIcon: states(
    Object.fromEntries(['spade', 'heart', 'diamond', 'club'].map(name => [name, choice(name)])),
  ),

  tilesCell: buttonStates({
    up: flat('$panel', { stroke: '$edge' }),
    down: flat('$panel2', { stroke: '$line' }),
    disabled: flat('$panel@40'),
  }),
};
