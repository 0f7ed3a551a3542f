// Lists with their rows and scroll bars, and avatars.
import { buttonStates, flat } from '../kit/controls.mjs';
import { circle, icon, rect } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';

const vertical = fill => draw(6, 24, rect(0, 0, 6, 24, 3, { fill }), { slice: { y: [8, 16] } });
const horizontal = fill => draw(24, 6, rect(0, 0, 24, 6, 3, { fill }), { slice: { x: [8, 16] } });

/**
 * Returns the parts of a desktop scroll bar. It has no arrow buttons, but the control still needs skins for
 * them.
 */
function scrollBar(name, shape) {
  const thumb = buttonStates({
    up: shape('#ffffff40'),
    down: shape('#ffffff80'),
    disabled: shape('#ffffff14'),
  });
  const none = shape('#ffffff00');
  return {
    [`${name}_bg`]: shape('#ffffff0f'),
    [`${name}_thumb`]: thumb,
    [`${name}_back`]: none,
    [`${name}_forward`]: none,
  };
}

export const rule = fill => draw(4, 2, rect(0, 0, 4, 2, 0, { fill }), { slice: { x: [1, 3] } });

/** A row inside a list or a popout. */
export const plainCell = buttonStates({
  up: flat('#ffffff00', { radius: 14 }),
  over: flat('#ffffff0f', { radius: 14 }),
  down: flat('#ffffff14', { radius: 14 }),
  disabled: flat('#ffffff00', { radius: 14 }),
  selected: flat('$mintTint', { radius: 14 }),
  selectedDown: flat('$mint@30', { radius: 14 }),
  selectedDisabled: flat('$mintTint', { radius: 14 }),
});

const card = (fill, stroke) => flat(fill, { stroke, height: 132 });

const AVATAR = 128;
const middle = AVATAR / 2;
const round = body => draw(AVATAR, AVATAR, body);
const disc = radius => circle(middle, middle, radius, { fill: 'linear(#3b4f7d, #22304f)' });
const nobody = round(disc(middle) + icon('ph:user-fill', 30, 30, 68, { fill: '$dim' }));
const ring = stroke => round(circle(middle, middle, middle - 2, { fill: 'none', stroke, 'stroke-width': 4 }));

const badge = (name, fill) =>
  draw(40, 40, circle(20, 20, 20, { fill: '$ink' }) + icon(`ph:${name}-fill`, 1, 1, 38, { fill }));

export const lists = {
  list: flat('$ink2', { stroke: '$edge' }),
  listCell: plainCell,
  separator: rule('$edge'),
  row: buttonStates({
    up: card('linear(#1d2946, #172038)', '$edge'),
    over: card('linear(#202d50, #19233f)', '#31436d'),
    down: card('linear(#24325a, #1c2747)', '#3a4e7d'),
    disabled: card('#17203880', '#28375980'),
    selected: card('$mintTint', '$mint'),
    selectedDown: card('#14474a', '$mint'),
    selectedDisabled: card('$mintTint', '$mint@50'),
  }),

  scrollVThumb_client: vertical('#ffffff59'),
  scrollHThumb_client: horizontal('#ffffff59'),
  ...scrollBar('scroll_V', vertical),
  ...scrollBar('scroll_H', horizontal),
  scrollCapSkin: rule('#ffffff00'),

  avatarRound: nobody,
  avatarRoundBackground: round(disc(middle)),
  avatarRoundOwn: ring('$gold'),
  // In a grid of avatars, each one leaves space for the ring around the selected one.
  avatarChoice: nobody,
  avatarChoiceBackground: round(disc(middle - 8)),
  avatarChoiceChosen: ring('$mint'),
  avatarChoiceStates: numbered([
    badge('clock', '$gold'),
    badge('x-circle', '$coral'),
    // Not a simple tick, because that would mean "selected".
    badge('seal-check', '$sky'),
    badge('arrow-circle-up', '$sky'),
  ]),
};
