// The controls that every screen uses.
import { balloon, buttonStates, flat, pill, popout, raised } from '../kit/controls.mjs';
import { atlas } from '../kit/packs.mjs';
import { border, circle, group, icon, rect } from '../kit/shapes.mjs';
import { draw, numbered, states } from '../kit/skins.mjs';
import { fonts } from './fonts.mjs';
import { icons } from './icons.mjs';

const deep = { radius: 20, height: 64 };

const input = states({
  'edit over up': flat('$deep', { ...deep, stroke: '$line' }),
  focused: flat('$deep', { ...deep, stroke: '$mint' }),
  success: flat('$deep', { ...deep, stroke: '$mint2' }),
  error: flat('$deep', { ...deep, stroke: '$coral' }),
  disabled: flat('$deep@50', { ...deep, stroke: '$line@50' }),
});

const white = name => icon(`ph:${name}`, 0, 0, 40, { fill: '$dim' });

/** The states of a box that is ticked or not: how it looks, and paler while it is disabled. */
const ticked = (size, off, on) => {
  const pale = body => group(body, { opacity: 0.4 });
  const pressed = body => group(body, { opacity: 0.75 });
  return buttonStates({
    up: draw(size, size, off),
    down: draw(size, size, pressed(off)),
    disabled: draw(size, size, pale(off)),
    selected: draw(size, size, on),
    selectedDown: draw(size, size, pressed(on)),
    selectedDisabled: draw(size, size, pale(on)),
  });
};

const frame = rect(0, 0, 44, 44, 12, { fill: '$deep' }) + border(0, 0, 44, 44, 12, 3, { stroke: '$line' });
const tick = rect(0, 0, 44, 44, 12, { fill: '$mint' }) + icon('ph:check-bold', 7, 7, 30, { fill: '$onMint' });
const ring = (stroke, fill) => circle(22, 22, 20.5, { fill, stroke, 'stroke-width': 3 });

const thumb = (size, fill = 'linear(#ffffff, #dfe5f2)') =>
  draw(
    size + 12,
    size + 16,
    circle(size / 2 + 6, size / 2 + 4, size / 2, { fill, filter: 'shadow(0 4 7 #0009)' }),
    { bounds: { t: 4, r: 6, b: 12, l: 6 } },
  );

const thumbStates = size =>
  buttonStates({ up: thumb(size), down: thumb(size, '#cfd8ea'), disabled: thumb(size, '#7c89a6') });
const trackStates = (fill, stroke) =>
  states({
    'up over': pill(52, fill, { stroke }),
    down: pill(52, fill, { stroke }),
    disabled: pill(52, '$panel', { stroke: '$line' }),
  });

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
      // Buttons beside the ones of the launcher.
      buttonIcon: flatButton('$panel', '$panel2', { radius: 24 }),
      buttonText: buttonStates({
        up: flat('#ffffff00'),
        down: flat('#ffffff14'),
        disabled: flat('#ffffff00'),
      }),
      buttonSmall: buttonStates({
        up: raised(['#2fc49c', '#178a70'], { radius: 18, height: 78, edge: 0 }),
        down: raised(['#2fc49c', '#178a70'], { radius: 18, height: 78, edge: 0, down: true }),
        disabled: flat('#2d3c60', { radius: 18, height: 78 }),
      }),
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

      input,
      inputClear: flatButton('#ffffff00', '#ffffff14', { radius: 16 }),
      inputClearIcon: draw(40, 40, white('x-circle-fill')),
      inputEnter: flatButton('$panel', '$panel2', { radius: 16 }),
      inputEnterIcon: draw(40, 40, white('arrow-right-bold')),
      inputSearch: numbered([
        draw(40, 40, white('magnifying-glass-bold')),
        draw(40, 40, icon('ph:magnifying-glass-bold', 0, 0, 40)),
      ]),

      checkbox: ticked(44, frame, tick),
      radio: ticked(
        44,
        ring('$line', '$deep'),
        ring('$mint', '$deep') + circle(22, 22, 11, { fill: '$mint' }),
      ),

      switchOff: trackStates('$deep', '$line'),
      switchOn: trackStates('linear($mint, $mint2)'),
      switchThumb: thumbStates(44),

      sliderBg: pill(84, '$deep', { stroke: '#2b3b5f' }),
      sliderRailLineUsed: pill(84, '#ffffff00'),
      sliderRailLineActive: pill(84, 'linear($gold, $gold2)', { inset: 8 }),
      sliderRailThumb: thumbStates(74),

      progressUsed: pill(16, '$deep', { stroke: '#2b3b5f' }),
      progressActive: pill(16, 'linear($mint, $mint2)'),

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
      clipboardBgUpSide: balloon('bottom', tip),
      clipboardBgDownSide: balloon('top', tip),
      clipboardButton: flatButton('#ffffff00', '#ffffff1f', { radius: 10 }),

      plate: raised(['#2fc49c', '#178a70'], { radius: 18, height: 78, edge: 0 }),
      plateQuiet: flat('#2d3c60', { radius: 18, height: 78 }),
      badge: pill(36, '$coral'),
      shade: draw(8, 8, rect(0, 0, 8, 8, 0, { fill: '#05070dcc' })),
    }),
  ],
};
