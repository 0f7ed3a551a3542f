// Popouts of controls: the tooltip, and the combo box with its list.
import { buttonStates, flat, popout } from '../kit/controls.mjs';
import { icon } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';
import { plainCell, rule } from './lists.mjs';

/**
 * The size is both the picture's side and the icon's, so the icon fills its picture without a
 * margin.
 */
const mark = (name, fill) => draw(30, 30, icon(`ph:${name}-bold`, 0, 0, 30, { fill }));
/**
 * White with zero alpha makes this check mark invisible, while its picture stays 30 by 30 like the
 * visible one, so a list row gets the same icon size whether it is chosen or not.
 */
const noMark = mark('check', '#ffffff00');

/**
 * In the combo box, the caret turns upwards in the selected states. The list's check mark also has
 * a selectedDisabled state, so a chosen row keeps its check when it is disabled.
 */
export const popouts = {
  ...popout('toolTipBg', { fill: '$panel2', stroke: '#3d5280', radius: 16 }),
  toolTipSeparator: rule('#3d5280'),

  comboBox: buttonStates({
    up: flat('$deep', { stroke: '$line' }),
    down: flat('$panel', { stroke: '$line' }),
    disabled: flat('$deep@40', { stroke: '$edge' }),
    selected: flat('$deep', { stroke: '$mint' }),
    selectedDown: flat('$panel', { stroke: '$mint' }),
  }),
  comboBoxIcon: buttonStates({
    up: mark('caret-down', '$dim'),
    down: mark('caret-down', '$text'),
    disabled: mark('caret-down', '#55668a'),
    selected: mark('caret-up', '$dim'),
    selectedDown: mark('caret-up', '$text'),
  }),
  ...popout('comboBoxList', { fill: '$panel', stroke: '$line', radius: 20 }),
  comboBoxListCell: plainCell,
  comboBoxListCellIcon: buttonStates({
    up: noMark,
    down: noMark,
    disabled: noMark,
    selected: mark('check', '$mint'),
    selectedDown: mark('check', '$mint'),
    selectedDisabled: mark('check', '$mint'),
  }),
};
