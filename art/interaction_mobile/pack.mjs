// What players send each other: smiles and things to throw.
import { flat } from '../kit/controls.mjs';
import { atlas } from '../kit/packs.mjs';
import { circle, icon } from '../kit/shapes.mjs';
import { draw, rig, sizes, skeleton } from '../kit/skins.mjs';

const smiles = {
  SlightlySmilingFace: 'slightly-smiling-face',
  Wink: 'winking-face',
  Smiley: 'grinning-face-with-big-eyes',
  Laughing: 'grinning-squinting-face',
  Smile: 'grinning-face-with-smiling-eyes',
  Blush: 'smiling-face-with-smiling-eyes',
  HeartEyes: 'smiling-face-with-heart-eyes',
  Kissing: 'kissing-face',
  StuckOutTongue: 'face-with-tongue',
  Smirk: 'smirking-face',
  Sunglasses: 'smiling-face-with-sunglasses',
  DisguisedFace: 'disguised-face',
  OpenMouth: 'face-with-open-mouth',
  DizzyFace: 'dizzy-face',
  NeutralFace: 'neutral-face',
  Grimacing: 'grimacing-face',
  Worried: 'worried-face',
  FrowningFace: 'frowning-face',
  Cry: 'crying-face',
  Angry: 'angry-face',
};

const throwables = {
  Tomato: 'tomato',
  BaseballBat: 'cricket-game',
  Axe: 'axe',
  ThumbUp: 'thumbs-up',
  Firework: 'firecracker',
  Beer: 'beer-mug',
};

const pictures = (prefix, names, size) =>
  Object.fromEntries(
    Object.entries(names).map(([key, name]) => [
      prefix + key,
      draw(size, size, icon(`noto:${name}`, 0, 0, size)),
    ]),
  );

/** A cell that a picture is put into, and that answers the finger. */
function cell(size, slot, appearance = {}) {
  const ring = Math.round(size * 1.4);
  const parts = { glow: [ring, ring], [slot]: [size, size, 0, 0, 'place'] };
  const both = (...keys) => ({ bones: { glow: sizes(...keys), [slot]: sizes(...keys) } });
  const animations = {
    idle: both([0, 1]),
    over: { bones: { glow: sizes([0, 0.6], [0.15, 1.1]), [slot]: sizes([0, 1], [0.15, 1.25]) } },
    loop: { bones: { glow: sizes([0, 1.1]), [slot]: sizes([0, 1.25], [0.3, 1.15], [0.6, 1.25]) } },
    click: { bones: { glow: sizes([0, 1.1], [0.1, 1.3]), [slot]: sizes([0, 1.25], [0.1, 0.9], [0.2, 1]) } },
    out: { bones: { glow: sizes([0, 1.1], [0.15, 0.6]), [slot]: sizes([0, 1.25], [0.15, 1]) } },
    ...Object.fromEntries(Object.entries(appearance).map(([name, keys]) => [name, both(...keys)])),
  };
  const glow = draw(ring, ring, circle(ring / 2, ring / 2, ring / 2 - 1, { fill: '#ffffff14' }));
  return skeleton(size, size, { glow }, rig(size, size, parts, animations));
}

const appearance = {
  show: [
    [0, 0],
    [0.15, 1.15],
    [0.25, 1],
  ],
  hide: [
    [0, 1],
    [0.15, 0],
  ],
};

const panel = { stroke: '#34466d', radius: 28, height: 96 };

export default {
  com: [
    atlas('Smiles', { ...pictures('smile', smiles, 72), emoji_item: cell(72, 'Smiles') }),
    atlas('Throwables', {
      ...pictures('throwableItem', throwables, 80),
      throwable_item: cell(80, 'Items', appearance),
      throwable_button: cell(56, 'Items', appearance),
      buttonIconPrev: draw(56, 56, icon('ph:caret-left-bold', 0, 0, 56)),
      buttonIconNext: draw(56, 56, icon('ph:caret-right-bold', 0, 0, 56)),
      throwableItemsPanel: flat('#151e34e6', panel),
      emojisPanel: flat('#151e34e6', panel),
      emojisItemsPanelBg: flat('#0b1120cc', { radius: 24 }),
    }),
  ],
};
