// Buttons that are not in the launcher's pack, with their icons and badges.
import { buttonStates, faces, flat, pill, stateIcon } from '../kit/controls.mjs';
import { centred } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';
import { names } from './icons.mjs';

/**
 * Builds the skins for icon and text buttons, badges, a tag and progress bars as one object keyed
 * by skin name. The toned helper looks up each icon in names and returns pairs of name and skin,
 * which Object.fromEntries turns into keys beside the fixed ones, so a key listed there needs an
 * entry in names. NONE is white with zero alpha, for states that show no background.
 */
const NONE = '#ffffff00';
const gradient = colours => `linear(${colours.join(', ')})`;

/** Returns a button background that is visible only while pressed. */
export const bare = radius =>
  buttonStates({
    up: flat(NONE, { radius }),
    down: flat('#ffffff14', { radius }),
    disabled: flat(NONE, { radius }),
  });

const square = fill => flat(fill, { radius: 24 });

/** Returns button icons, such as "squareBack" for `buttonIcon` and "bareBack" for `buttonBare`. */
const toned = (tone, keys) => keys.split(' ').map(key => [tone + key, stateIcon(names[key], tone)]);

/**
 * Three characters get the smaller font size to fit the 32-unit picture: 99 is drawn as "99" at
 * 20, and 100 as "99+" at 16.
 */
const count = (number, fill) => {
  const words = number > 99 ? '99+' : String(number);
  return draw(32, 32, centred(words, 0, 0, 32, 32, words.length > 2 ? 16 : 20, { face: 'bold', fill }));
};

/**
 * The number badges hold 101 pictures each, so the index equals the number, and index 100 shows
 * "99+".
 */
export const buttons = {
  buttonIcon: buttonStates({
    up: square('$panel'),
    over: square('$panel2'),
    down: square('$line'),
    disabled: square('$panel@40'),
    selected: square(gradient(faces.primary)),
    selectedDown: square('$gold2'),
    selectedDisabled: square('$gold@40'),
  }),
  buttonBare: bare(24),
  buttonText: bare(20),
  ...Object.fromEntries([
    ...toned('square', 'Back Close Menu Refresh Filter Sort Settings Plus Chat Edit Info'),
    ...toned('bare', 'Back Close Menu Spade Medal Gift Wallet Refresh'),
  ]),

  badge: pill(32, '$coral'),
  badgeCalm: pill(32, '$line'),
  badgeNumber: numbered(Array.from({ length: 101 }, (_, number) => count(number, '$ink'))),
  badgeCalmNumber: numbered(Array.from({ length: 101 }, (_, number) => count(number, '$text'))),
  tag: flat('#2d3c60', { radius: 10, height: 36 }),

  progressUsed: pill(16, '$deep', { stroke: '$edge' }),
  progressActive: pill(16, 'linear($mint, $mint2)'),
  progressGoldUsed: pill(16, '$deep', { stroke: '$edge' }),
  progressGoldActive: pill(16, 'linear($gold, $gold2)'),
};
