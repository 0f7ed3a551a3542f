// The controls that every screen uses.
import { buttonStates, faces, flat, pill, popout, raised } from '../kit/controls.mjs';
import { atlas } from '../kit/packs.mjs';
import { border, circle, group, icon, rect } from '../kit/shapes.mjs';
import { draw, states } from '../kit/skins.mjs';
import { components } from './components.mjs';
import { buttons } from './buttons.mjs';
import { choices } from './choices.mjs';
import { frame } from './frame.mjs';
import { fonts } from './fonts.mjs';
import { icons } from './icons.mjs';
import { inputs } from './inputs.mjs';

const deep = { radius: 20, height: 64 };

const thumb = (size, fill = 'linear(#ffffff, #dfe5f2)') =>
  draw(
    size + 12,
    size + 16,
    circle(size / 2 + 6, size / 2 + 4, size / 2, { fill, filter: 'shadow(0 4 7 #0009)' }),
    { bounds: { t: 4, r: 6, b: 12, l: 6 } },
  );

const thumbStates = size =>
  buttonStates({ up: thumb(size), down: thumb(size, '#cfd8ea'), disabled: thumb(size, '#7c89a6') });

const vertical = fill => draw(10, 24, rect(0, 0, 10, 24, 5, { fill }), { slice: { y: [8, 16] } });
const horizontal = fill => draw(24, 10, rect(0, 0, 24, 10, 5, { fill }), { slice: { x: [8, 16] } });

const flatButton = (fill, pressed, options) =>
  buttonStates({
    up: flat(fill, options),
    down: flat(pressed, options),
    disabled: flat(fill.startsWith('$') ? `${fill}@40` : fill, options),
  });

const tip = { fill: '#25334f', stroke: '#3d5280', radius: 16 };

export default {
  com: [
    ...fonts,
    atlas('Icons', icons),
    atlas('Controls', {
      ...components,
      ...buttons,
      ...choices,
      ...frame,
      pill: buttonStates({
        up: pill(56, '$panel'),
        down: pill(56, '$panel2'),
        disabled: pill(56, '$panel@40'),
        selected: pill(56, '$gold'),
        selectedDown: pill(56, '$gold2'),
        selectedDisabled: pill(56, '$gold@40'),
      }),
      segment: buttonStates({
        up: flat('#ffffff00', { radius: 16 }),
        down: flat('#ffffff14', { radius: 16 }),
        disabled: flat('#ffffff00', { radius: 16 }),
        selected: flat('linear(#43557f, #2d3c60)', { radius: 16 }),
        selectedDown: flat('#2d3c60', { radius: 16 }),
        selectedDisabled: flat('#2d3c6066', { radius: 16 }),
      }),
      segmentBg: flat('$deep', { stroke: '#2b3b5f', radius: 20 }),

      ...inputs,

      list: flat('$ink2', { stroke: '#283759' }),
      listCell: buttonStates({
        up: flat('#ffffff00', { radius: 14 }),
        down: flat('#ffffff14', { radius: 14 }),
        disabled: flat('#ffffff00', { radius: 14 }),
        selected: flat('$mint@20', { radius: 14 }),
        selectedDown: flat('$mint@30', { radius: 14 }),
        selectedDisabled: flat('#ffffff0a', { radius: 14 }),
      }),
      separator: draw(4, 2, rect(0, 0, 4, 2, 0, { fill: '#283759' }), { slice: { x: [1, 3] } }),
      row: buttonStates({
        up: flat('linear(#1d2946, #172038)', { stroke: '#283759', height: 132 }),
        down: flat('linear(#24325a, #1c2747)', { stroke: '#3a4e7d', height: 132 }),
        disabled: flat('#17203880', { stroke: '#28375980', height: 132 }),
      }),
      scrollVThumb_client: vertical('#ffffff59'),
      scrollHThumb_client: horizontal('#ffffff59'),
      scroll_V_bg: vertical('#ffffff0f'),
      scroll_V_thumb: buttonStates({
        up: vertical('#ffffff40'),
        down: vertical('#ffffff80'),
        disabled: vertical('#ffffff14'),
      }),
      scroll_H_bg: horizontal('#ffffff0f'),
      scroll_H_thumb: buttonStates({
        up: horizontal('#ffffff40'),
        down: horizontal('#ffffff80'),
        disabled: horizontal('#ffffff14'),
      }),

      ...popout('toolTipBg', tip),
      toolTipSeparator: draw(4, 2, rect(0, 0, 4, 2, 0, { fill: '#3d5280' }), { slice: { x: [1, 3] } }),
      comboBox: flatButton('$deep', '$panel', { ...deep, stroke: '$line' }),
      ...popout('comboBoxList', { fill: '#1b2640', stroke: '#34466d', radius: 20 }),
      comboBoxListCell: buttonStates({
        up: flat('#ffffff00', { radius: 14 }),
        down: flat('#ffffff14', { radius: 14 }),
        disabled: flat('#ffffff00', { radius: 14 }),
        selected: flat('$mint@20', { radius: 14 }),
        selectedDown: flat('$mint@30', { radius: 14 }),
        selectedDisabled: flat('#ffffff0a', { radius: 14 }),
      }),

      plate: raised(faces.action, { radius: 18, height: 78, edge: 0 }),
      plateQuiet: flat('#2d3c60', { radius: 18, height: 78 }),
    }),
  ],
};
