// Emojis and items that players can send or throw.
import { flat, stateIcon } from '../kit/controls.mjs';
import { atlas, sound } from '../kit/packs.mjs';
import { circle, icon, rect } from '../kit/shapes.mjs';
import { draw, rig, sizes, skeleton } from '../kit/skins.mjs';
import { smilePictures, smileSkeletons, smileSounds } from './smiles.mjs';
import { throwPath, throwPictures, throwSkeletons, throwSounds } from './throws.mjs';

/** Returns a cell for a picture. While pressed, the picture grows and a plate appears behind it. */
function cell(size, slot) {
  // The plate exceeds the picture by 20 units in both directions, while the skeleton below keeps
  // the plain `size`.
  const side = size + 20;
  const parts = { plate: [side, side], [slot]: [size, size, 0, 0, 'place'] };
  // Takes the plate's keys as one list and the picture's keys as the remaining arguments. Each key
  // is a time and a size.
  const both = (plate, ...picture) => ({ bones: { plate: sizes(...plate), [slot]: sizes(...picture) } });
  const none = [[0, 0]];
  // Animations join without a jump because one ends at the sizes where the next begins: `over`
  // ends with the picture at 1.15 and the plate at 1, `loop` starts and ends there, and `click`
  // and `out` lead from there back to the sizes of `idle`. Change 1.15 in all of them together.
  const animations = {
    idle: both(none, [0, 1]),
    over: both(
      [
        [0, 0.6],
        [0.12, 1],
      ],
      [0, 1],
      [0.15, 1.15],
    ),
    loop: both([[0, 1]], [0, 1.15], [0.3, 1.05], [0.6, 1.15]),
    click: both(
      [
        [0, 1],
        [0.2, 0],
      ],
      [0, 1.15],
      [0.1, 0.9],
      [0.2, 1],
    ),
    out: both(
      [
        [0, 1],
        [0.15, 0],
      ],
      [0, 1.15],
      [0.15, 1],
    ),
    show: both(none, [0, 0], [0.2, 0], [0.35, 1.15], [0.45, 1]),
    hide: both(none, [0, 1], [0.15, 0]),
  };
  const plate = draw(side, side, rect(0, 0, side, side, 22, { fill: '#ffffff1f' }));
  // Only the plate gets a picture here; the bone named by `slot` is marked as a place and stays
  // without one.
  return skeleton(size, size, { plate }, rig(size, size, parts, animations));
}

const panel = flat('#1a2540', { stroke: '$line', radius: 28, height: 96 });
const shade = flat('$ink@80', { radius: 24 });

/**
 * Spread entries with equal names replace earlier ones, so picture, skeleton and control names
 * must differ within an atlas, and sound ids must differ between smiles and throws.
 */
export default {
  com: [
    atlas('Smiles', { ...smilePictures, ...smileSkeletons, emoji_item: cell(76, 'Smiles') }),
    atlas('Throwables', {
      ...throwPictures,
      ...throwSkeletons,
      throwable_path: throwPath,
      throwable_item: cell(80, 'Items'),
      throwable_button: cell(56, 'Items'),
      buttonIconPrev: draw(56, 56, icon('ph:caret-left-bold', 0, 0, 56)),
      buttonIconNext: draw(56, 56, icon('ph:caret-right-bold', 0, 0, 56)),
      throwableItemsPanel: panel,
      throwableItemsPanelBg: shade,
      emojisPanel: panel,
      emojisItemsPanelBg: shade,
      iconEmojis: stateIcon('smiley-fill', 'square', 40),
      iconThrowables: stateIcon('bomb-fill', 'square', 40),
      coolDownBg: draw(48, 48, circle(24, 24, 23, { fill: '$deep', stroke: '$gold', 'stroke-width': 2 })),
    }),
    ...Object.entries({ ...smileSounds, ...throwSounds }).map(([id, score]) => sound(id, score)),
  ],
};
