// The side menu: its column, its entries with their icons, and the background of its screens.
import { buttonStates, flat, stateIcon } from '../kit/controls.mjs';
import { icon, rect } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

/**
 * Builds the side menu's skins as one object. Each key of ICONS gets the prefix "menu", so Cashier
 * becomes menuCashier, while eye and plain draw pictures for the skins that are written out. Those
 * come after the spread, so an ICONS key such as Eye or Line would be replaced by menuEye or
 * menuLine.
 */
const NONE = '#ffffff00';

const ICONS = {
  Cashier: 'wallet-fill',
  MyTables: 'spade-fill',
  PrivateTable: 'lock-key-fill',
  Contests: 'medal-fill',
  Bonuses: 'gift-fill',
  Exchange: 'arrows-left-right-bold',
  PromoCode: 'ticket-fill',
  Settings: 'gear-fill',
  BuyIn: 'coins-fill',
  Themes: 'palette-fill',
  History: 'clock-counter-clockwise-bold',
  Help: 'question-fill',
  Report: 'flag-fill',
  About: 'info-fill',
  Lobby: 'house-fill',
  Leave: 'sign-out-bold',
};

const eye = (name, fill) => draw(40, 40, icon(`ph:${name}`, 0, 0, 40, { fill }));
/**
 * A slice of 3 on an 8-unit picture leaves 2 units in the middle to stretch, which is enough for a
 * single colour.
 */
const plain = fill => draw(8, 8, rect(0, 0, 8, 8, 0, { fill }), { slice: 3 });

/**
 * The gradient's id in menuGlow must match the url in the rectangle's fill, or the glow is lost.
 */
export const menu = {
  ...Object.fromEntries(
    Object.entries(ICONS).map(([key, name]) => [`menu${key}`, stateIcon(name, 'bare', 40)]),
  ),
  menuEye: buttonStates({
    up: eye('eye-fill', '$dim'),
    down: eye('eye-fill', '$text'),
    disabled: eye('eye-fill', '$dim'),
    selected: eye('eye-slash-fill', '$dim'),
    selectedDown: eye('eye-slash-fill', '$text'),
  }),
  menuEntry: buttonStates({
    up: flat(NONE),
    down: flat('#ffffff14'),
    disabled: flat(NONE),
    selected: flat('$goldTint'),
    selectedDown: flat('$goldTint'),
  }),
  menuColumn: plain('$ink2'),
  menuLine: draw(4, 4, rect(0, 0, 4, 4, 0, { fill: '$edge' })),
  menuShade: plain('#03050ab8'),
  /** The gradient is smooth enough to be stretched. */
  menuGlow: draw(
    140,
    68,
    '<radialGradient id="menuGlow" cx="0" cy="0" r="1"><stop stop-color="#11544f"/><stop offset="1" stop-color="#11544f" stop-opacity="0"/></radialGradient>' +
      rect(0, 0, 140, 68, 0, { fill: 'url(#menuGlow)' }),
  ),
};
