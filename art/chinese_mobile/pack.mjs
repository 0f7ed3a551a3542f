// Open-face tables: the places where cards are laid out.
import { buttonStates, flat, raised } from '../kit/controls.mjs';
import { atlas } from '../kit/packs.mjs';
import { border, icon, rect } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

const spot = (w, fill, stroke, dash) =>
  draw(
    w,
    Math.round(w * 1.4),
    rect(0, 0, w, Math.round(w * 1.4), w * 0.1, { fill }) +
      border(0, 0, w, Math.round(w * 1.4), w * 0.1, 2.5, { stroke, 'stroke-dasharray': dash }),
  );

const crash = flat('#2a0608a6', { stroke: '$coral@60', radius: 14 });

const round = (colours, name) => {
  const face = down => raised(colours, { radius: 20, height: 64, edge: 4, down });
  return {
    skin: buttonStates({
      up: face(false),
      down: face(true),
      disabled: raised(['#2a3550', '#212b44'], { height: 64, edge: 4 }),
    }),
    icon: draw(44, 44, icon(`ph:${name}`, 0, 0, 44)),
  };
};
const apply = round(['#2fc49c', '#178a70'], 'check-bold');
const cancel = round(['#43557f', '#2d3c60'], 'arrow-counter-clockwise-bold');

export default {
  com: [
    atlas('Chinese', {
      skinCardSpotMine: spot(92, '#ffffff0d', '#ffffff33', '9 6.6'),
      skinCardSpotOther: spot(48, '#ffffff0d', '#ffffff33', '5 4'),
      skinCardsDragPlace: spot(92, '$mint@20', '$mint'),
      skinCrashHandMine: crash,
      skinCrashHandOther: crash,
      ballonButtonApply: apply.skin,
      ballonButtonApplyIcon: apply.icon,
      ballonButtonCancel: cancel.skin,
      ballonButtonCancelIcon: cancel.icon,
    }),
  ],
};
