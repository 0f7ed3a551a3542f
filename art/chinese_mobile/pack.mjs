// Open-face tables: felt, card positions, clocks, scores and buttons.
import { faces, flat, pill, raisedButton, stateIcon } from '../kit/controls.mjs';
import { atlas, image } from '../kit/packs.mjs';
import { border, circle, icon, rect, suit } from '../kit/shapes.mjs';
import { draw, numbered, states } from '../kit/skins.mjs';
import { tablesOf } from '../table_mobile/felt.mjs';

/** Use a table shape with corners, because it has more space for rows of cards. */
const tables = tablesOf({ Portrait: [716, 932], Landscape: [1272, 604] }, 88);

/**
 * Returns an empty card position of 1.4 times its width, rounded to whole pixels: 95 gives 133,
 * and 61 gives 85. The border is 2 wide unless the caller passes another width.
 */
const spot = (w, fill, stroke, width = 2) => {
  const h = Math.round(w * 1.4);
  return draw(w, h, rect(0, 0, w, h, w * 0.11, { fill }) + border(0, 0, w, h, w * 0.11, width, { stroke }));
};
const crash = flat('#2a0608a6', { stroke: '$coral', radius: 14 });
const white = (name, size = 44) => draw(size, size, icon(`ph:${name}`, 0, 0, size));

/**
 * The stroke is centred on the radius of 36, so its 8 units end exactly at the edge of the
 * picture, at 40.
 */
const ring = (stroke, fill = 'none') => draw(80, 80, circle(40, 40, 36, { fill, stroke, 'stroke-width': 8 }));
/**
 * Returns two records for one clock: a dark disc with a ring for the used part, and a numbered
 * list with a single coloured ring for the active part. Spread the result into an atlas, because
 * the keys already contain the full names.
 */
const clock = (name, colour) => ({
  [`${name}Used`]: ring('#06231f', '$ink'),
  [`${name}Active`]: numbered([ring(colour)]),
});

const tag = fill => flat(fill, { radius: 9, height: 30 });
/**
 * The gradient uses the same colours as the primary buttons, so a change there also changes the
 * bonus tags and the royalty label.
 */
const gold = `linear(${faces.primary.join(', ')})`;
const points = states({ zero: tag('$line'), minus: tag('$coral'), plus: tag('$mint') });
const bonus = states({ zero: tag('$line'), minus: tag('#f0913a'), plus: tag(gold) });
/** The brackets mean that the total next to it already includes this bonus. */
const bracket = (x, out) =>
  `<path d="M${x} 6Q${x + out} 20 ${x} 34" fill="none" stroke="#ffffff" stroke-width="3" stroke-linecap="round"/>`;
/**
 * The tag fills x = 11 to 53. The curves of the brackets reach only half of the way to their
 * control points, to x = 3 and 61, so that their strokes stay inside the width of 64.
 */
const included = fill => draw(64, 40, bracket(8, -10) + rect(11, 0, 42, 40, 9, { fill }) + bracket(56, 10));
const part = states({ zero: included('$line'), minus: included('#f0913a'), plus: included(gold) });
/**
 * Makes a Main and a Royalty entry for each name. Main has the same tags everywhere, but Royalty
 * has brackets only for names that start with "total". A renamed key without that start would lose
 * them.
 */
const scores = Object.fromEntries(
  ['scoreLeft', 'scoreRight', 'totalScoreLeft', 'totalScoreRight'].flatMap(name => [
    [`${name}Main`, points],
    [`${name}Royalty`, name.startsWith('total') ? part : bonus],
  ]),
);

/**
 * The results are taken by position, so the order of the icon names must match byRank and bySuit.
 * Both pictures are used twice below, for the sort button and for the combinations bar.
 */
const [byRank, bySuit] = ['sort-descending-bold', 'spade-fill'].map(name => stateIcon(name, 'square'));
/**
 * The keys are the shapes for suit() and also the ends of the cardTrackerSuit_ names. Each suit
 * has its own colour.
 */
const INKS = { s: '$text', h: '$coral', d: '$sky', c: '$mint' };

/**
 * The small pictures share one atlas, while each table is an image of its own. Tables with "Shine"
 * in their name are stored lossless, so that part of the name matters.
 */
export default {
  com: [
    atlas('Chinese', {
      skinCardSpotMine: spot(95, '#00000018', '#ffffff26'),
      skinCardSpotOther: spot(61, '#00000018', '#ffffff26'),
      skinCardsDragPlace: spot(95, '$gold@30', '$gold', 3),
      skinCrashHandMine: crash,
      skinCrashHandOther: crash,
      ballonButtonApply: raisedButton(['#2fc49c', '#178a70'], { height: 80 }),
      ballonButtonApplyIcon: white('plus-bold'),
      ballonButtonCancel: raisedButton(['#43557f', '#2d3c60'], { height: 80 }),
      ballonButtonCancelIcon: white('arrow-u-down-left-bold'),
      ...clock('skinSeatTimerMeMain', '$mint'),
      ...clock('skinSeatBankMeMain', '$gold'),
      handTimer: pill(36, '$ink', { stroke: '$line' }),
      handTimerActive: pill(36, '$ink', { stroke: '$mint' }),
      handTimerTimebank: pill(36, '$ink', { stroke: '$gold' }),
      capChange: pill(36, '$ink', { stroke: '$gold' }),
      groundLabelRoyalty: pill(26, gold),
      ...scores,
      buttonSort: raisedButton(['#43557f', '#2d3c60'], { height: 104 }),
      buttonSortIconRank: byRank,
      buttonSortIconSuit: bySuit,
      combinationsBar: raisedButton(['#43557f', '#2d3c60'], { height: 96, radius: 16 }),
      combinationsBarIconSortRank: byRank,
      combinationsBarIconSortSuit: bySuit,
      cardTrackerGround: flat('$panel2', { stroke: '$line', radius: 24 }),
      cardTrackerIcon: white('cards-fill', 40),
      ...Object.fromEntries(
        Object.entries(INKS).map(([kind, fill]) => [
          `cardTrackerSuit_${kind}`,
          draw(28, 28, suit(kind, 0, 0, 28, { fill })),
        ]),
      ),
      cardTrackerJoker: draw(28, 28, icon('ph:mask-happy-fill', 0, 0, 28, { fill: '$gold' })),
    }),
  ],
  'move#chinese': Object.entries(tables).map(([name, picture]) =>
    image(name, picture, { ratios: [1.5], lossless: name.includes('Shine') }),
  ),
};
