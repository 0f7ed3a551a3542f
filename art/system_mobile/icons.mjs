// The icons of buttons and texts, by the last part of their skin name.
import { icon } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

export const names = {
  Menu: 'list-bold',
  Back: 'caret-left-bold',
  Up: 'caret-up-bold',
  Down: 'caret-down-bold',
  Close: 'x-bold',
  Plus: 'plus-bold',
  Minus: 'minus-bold',
  Check: 'check-bold',
  Search: 'magnifying-glass-bold',
  Clear: 'x-circle-fill',
  Filter: 'funnel-fill',
  Sort: 'sort-ascending-bold',
  Settings: 'gear-fill',
  Info: 'info-fill',
  Chat: 'chat-circle-dots-fill',
  Users: 'users-three-fill',
  Wallet: 'wallet-fill',
  Gift: 'gift-fill',
  Medal: 'medal-fill',
  Spade: 'spade-fill',
  Clock: 'clock-fill',
  Edit: 'pencil-simple-fill',
  Refresh: 'arrows-clockwise-bold',
  Grid: 'squares-four-fill',
  Key: 'key-fill',
};

/** White icons, which control styles tint: "iconUp" and so on. */
const WHITE = 'Up Down Plus Minus Check Search Clear Filter Info Users Clock Refresh Grid Key';

export const icons = Object.fromEntries(
  WHITE.split(' ').map(key => [
    `icon${key}`,
    draw(48, 48, icon(`ph:${names[key]}`, 0, 0, 48, { fill: '#ffffff' })),
  ]),
);
