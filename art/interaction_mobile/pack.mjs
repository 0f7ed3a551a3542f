// What players send each other: smiles and things to throw.
import { flat } from '../kit/controls.mjs';
import { atlas } from '../kit/packs.mjs';
import { icon } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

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

const panel = { stroke: '#34466d', radius: 28, height: 96 };

export default {
  com: [
    atlas('Smiles', pictures('smile', smiles, 72)),
    atlas('Throwables', {
      ...pictures('throwableItem', throwables, 80),
      buttonIconPrev: draw(56, 56, icon('ph:caret-left-bold', 0, 0, 56)),
      buttonIconNext: draw(56, 56, icon('ph:caret-right-bold', 0, 0, 56)),
      throwableItemsPanel: flat('#151e34e6', panel),
      emojisPanel: flat('#151e34e6', panel),
      emojisItemsPanelBg: flat('#0b1120cc', { radius: 24 }),
    }),
  ],
};
