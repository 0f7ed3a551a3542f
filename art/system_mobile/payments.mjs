// Payment methods in the dialogs for entries and rebuys.
import { buttonStates, faces, flat } from '../kit/controls.mjs';
import { choices } from './choices.mjs';
import { lists, rule } from './lists.mjs';

/**
 * Builds the skins for payment choices, partly by reusing those of lists and choices, so a change
 * to the row or radio skin also shows here. Selected tabs look the same while pressed.
 */
const none = flat('#ffffff00', { radius: 15 });
const chosen = flat(`linear(${faces.secondary.join(', ')})`, { radius: 15, height: 68 });

export const payments = {
  registerListCell: lists.row,
  registerListIcon: choices.radio,
  registerSeparator: rule('#ffffff00'),
  paymentWell: flat('$deep'),
  rebuyTab: buttonStates({
    up: none,
    down: flat('#ffffff14', { radius: 15 }),
    disabled: none,
    selected: chosen,
    selectedDown: chosen,
  }),
};
