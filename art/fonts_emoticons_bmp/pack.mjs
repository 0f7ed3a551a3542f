// The distance field font, and the small pictures inside texts.
import { RANKS, base, colours, heightOf, rank } from '../kit/cards.mjs';
import { characters } from '../kit/fonts.mjs';
import { emoticons, json, msdfFont } from '../kit/packs.mjs';
import { circle, group, icon, rect, suit } from '../kit/shapes.mjs';

/**
 * Equals the height of the card pictures below, Math.round(24 * 1.4) = 34; the icon pictures are
 * 30 high.
 */
const SIZE = 34;

const picture = (name, fill) => ({ w: 30, h: 30, body: icon(`ph:${name}`, 0, 0, 30, { fill }) });
const place = (number, fill) => ({
  w: 30,
  h: 30,
  body:
    icon('ph:trophy-fill', 0, 0, 30, { fill }) + icon(`ph:number-${number}-bold`, 8, 4, 14, { fill: '$ink' }),
});

/**
 * `letter` is one of RANKS and `kind` a key of `colours`. The box sizes are written out here
 * because `places` in the card kit also fits a second, small suit, which this card leaves out.
 */
function miniCard(letter, kind) {
  const w = 24;
  const fill = colours[kind];
  // `rank` fills its box of 18 by 15 in height and squeezes a wide text to at most 18 * 0.9 =
  // 16.2, so "10" stays inside the card's 24.
  const body =
    base(w) +
    group(rank(letter, 18, 15, fill), { transform: 'translate(3.5 3)' }) +
    suit(kind, 9, 19, 12, { fill });
  return { w, h: heightOf(w), body };
}

const joker = fill => ({
  w: 24,
  h: 34,
  body: base(24, 'linear(#fff3d1, #f3d48a)') + icon('ph:mask-happy-fill', 3, 8, 18, { fill }),
});

/** Codes in texts, with the pictures that replace them. The codes of cards are added below. */
const codes = {
  '(place)': picture('ranking-fill', '$gold'),
  '(time)': picture('clock-fill', '$dim'),
  '(latereg)': picture('hourglass-medium-fill', '$mint'),
  '(person)': picture('user-fill', '$dim'),
  '(prize)': picture('trophy-fill', '$gold'),
  '(rebuy)': picture('arrows-clockwise-bold', '$mint'),
  '(addon)': picture('plus-circle-fill', '$mint'),
  '(break)': picture('coffee-fill', '$dim'),
  '(firstplace)': place('one', '$gold'),
  '(secondplace)': place('two', '#cfd8ea'),
  '(thirdplace)': place('three', '#d39060'),
  '(mark)': picture('check-circle-fill', '$mint'),
  '(balance)': picture('wallet-fill', '$gold'),
  ...Object.fromEntries(
    Object.keys(colours).flatMap(kind => RANKS.map(letter => [letter + kind, miniCard(letter, kind)])),
  ),
  Joker: joker('$suitBlack'),
  Joker0: joker('$suitRed'),
  Joker1: joker('$suitBlack'),
  seka9c: miniCard('9', 'c'),
};

/**
 * Drops everything but letters, digits and underscores: "(place)" becomes "code_place". Two codes
 * that differ only in punctuation would share an id, and the later drawing would replace the
 * earlier one.
 */
const idOf = code => `code_${code.replace(/\W/g, '')}`;
const missing = {
  w: 30,
  h: 30,
  body:
    rect(3, 3, 24, 24, 6, { fill: 'none', stroke: '$dim', 'stroke-width': 2 }) +
    circle(15, 15, 2, { fill: '$dim' }),
};

/**
 * Drawings and bindings both come from `codes` through `idOf`, so a new entry there reaches both.
 * `system_noEmoticon` has a drawing but no binding.
 */
export default {
  com: [
    msdfFont('Arial-Unicode-Regular', 'plain', Object.values(characters).join('')),
    emoticons(SIZE, {
      system_noEmoticon: missing,
      ...Object.fromEntries(Object.entries(codes).map(([code, drawing]) => [idOf(code), drawing])),
    }),
    json('emoticon_bindings', {
      bindings: {
        emoticon: Object.keys(codes).map(code => ({ _appearance: code, _id: idOf(code), _colorize: false })),
      },
    }),
  ],
};
