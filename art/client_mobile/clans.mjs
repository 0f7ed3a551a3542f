// The logos of clans and the additional skins of their screens.
import { buttonStates, flat, popout, stateIcon } from '../kit/controls.mjs';
import { border, icon, path, rect } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';
import { buttons, bare } from '../system_mobile/buttons.mjs';
import { popouts } from '../system_mobile/popouts.mjs';

/**
 * The icon is centred, as 27 + 74 + 27 gives the 128 of the canvas. The function adds the suffix
 * "-fill" itself, so pass the plain icon name, such as "bird".
 */
const logo = (name, fill, ground) =>
  draw(128, 128, rect(0, 0, 128, 128, 30, { fill: ground }) + icon(`ph:${name}-fill`, 27, 27, 74, { fill }));

/**
 * Unlike logo, this takes the full icon name with its weight, such as "caret-right-bold", and the
 * icon fills the whole canvas.
 */
const mark = (name, size, fill) => draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill }));

/**
 * The body is drawn over the bottom line, which takes up y 78 to 80. The slice lines at 24 and 40
 * across and at 28 and 52 down keep the rounded corners of the pressed plate, which end at 20 and
 * 44 across and at 24 and 54 down, out of the stretched middle. A body with larger corners would
 * be distorted on wide tabs.
 */
const tab = body =>
  draw(64, 80, rect(0, 78, 64, 2, 0, { fill: '$edge' }) + body, { slice: { x: [24, 40], y: [28, 52] } });
/**
 * The bar is 5 high and ends at y 78, right on top of the line that tab draws. It runs from x 8 to
 * 56, so its straight middle stretches with the tab while its round ends keep their shape.
 */
const UNDERLINE = path('M8 78a5 5 0 0 1 5-5h38a5 5 0 0 1 5 5Z', { fill: '$gold' });

/**
 * Each key becomes part of a skin name, so memberKick gives toolTip_memberKick, and renaming a key
 * renames the skin. The values go to stateIcon unchanged and must include the weight.
 */
const TOOLTIP_ICONS = {
  playerNote: 'note-pencil-bold',
  memberAdd: 'user-plus-fill',
  memberRemove: 'prohibit-bold',
  memberKick: 'user-minus-fill',
  memberSetRole: 'crown-fill',
  memberLeave: 'sign-out-bold',
};

/**
 * The pictures are built once, when the module loads. The sort button and its list cells are the
 * same objects as in buttons and popouts, so a change there also shows here.
 */
export const clans = {
  clanLogoNone: logo('shield-star', '$dim', '$panel2'),
  clanLogoBird: logo('bird', '$gold', '$goldTint'),
  clanLogoAnchor: logo('anchor', '$sky', '$skyTint'),
  clanLogoFire: logo('fire', '$coral', '$coralTint'),
  clanLogoClover: logo('club', '$mint', '$mintTint'),
  clanLogoMoon: logo('moon-stars', '$pale', '$panel2'),
  clanLogoCrown: logo('crown', '$gold', '$goldTint'),

  clanCard: draw(
    672,
    152,
    rect(0, 0, 672, 152, 20, { fill: 'linear(#1d2946, #172038)' }) +
      rect(0, 0, 672, 152, 20, { fill: 'radial(1 0 1, #16806f, #16806f00)' }) +
      border(0, 0, 672, 152, 20, 2, { stroke: '#ffffff14' }),
    { slice: [24, 24, 24, 24] },
  ),
  clanNothing: flat('#ffffff00'),
  clanMembersMark: mark('users-three-fill', 26, '$dim'),
  clanForward: mark('caret-right-bold', 28, '$dim'),
  clanCameraButton: buttonStates({
    up: flat('$line', { radius: 24 }),
    down: flat('$edge', { radius: 24 }),
    disabled: flat('$line@40', { radius: 24 }),
  }),
  clanCamera: mark('camera-fill', 32, '$text'),
  // For members, managers and directors.
  clanTransferStatus0: mark('user-fill', 26, '$dim'),
  clanTransferStatus1: mark('star-fill', 26, '$sky'),
  clanTransferStatus2: mark('crown-fill', 26, '$gold'),
  clanTickOff: draw(
    44,
    44,
    rect(0, 0, 44, 44, 12, { fill: '$deep' }) + border(0, 0, 44, 44, 12, 3, { stroke: '#55668a' }),
  ),
  clanTickOn: draw(
    44,
    44,
    rect(0, 0, 44, 44, 12, { fill: '$mint' }) + icon('ph:check-bold', 8, 8, 28, { fill: '$onMint' }),
  ),

  clanIconSwap: stateIcon('arrows-left-right-bold', 'square'),
  clanIconAdd: stateIcon('plus-bold', 'onGold'),

  clanTab: buttonStates({
    up: tab(''),
    down: tab(rect(4, 8, 56, 62, 16, { fill: '#ffffff14' })),
    disabled: tab(''),
    selected: tab(UNDERLINE),
    selectedDown: tab(UNDERLINE),
  }),

  clanSort: buttons.buttonIcon,
  ...popout('clanSortList', { fill: '$panel', stroke: '$line', radius: 20 }),
  clanSortListCell: popouts.comboBoxListCell,
  clanSortListCellIcon: popouts.comboBoxListCellIcon,

  toolTipMain: flat('$panel2', { stroke: '#3d5280', radius: 16 }),
  toolTipButton: bare(16),
  ...Object.fromEntries(
    Object.entries(TOOLTIP_ICONS).map(([action, name]) => [`toolTip_${action}`, stateIcon(name, 'square')]),
  ),
};
