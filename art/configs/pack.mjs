// The configuration of the cards: the positions of their pieces. It is created here, because it depends on
// the drawings.
import { parseConfig } from '../../tools/xml.mjs';
import { JOKER, colourIds, faces, placesOf, shadeMargin, widths } from '../cards_mobile/faces.mjs';
import { RANKS, heightOf } from '../kit/cards.mjs';
import { json, part } from '../kit/packs.mjs';
import { chinesePlaces } from './chinesePlaces.mjs';
import { lobbyFilters } from './lobbyFilters.mjs';
import { tablePlaces } from './tablePlaces.mjs';

/**
 * The card sizes that the client uses: the width in layout units, and the atlas with the next larger cards.
 */
const sizes = {
  Micro: [38, 'S'],
  Small: [48, 'S'],
  Mini: [48, 'S'],
  Medium: [74, 'M'],
  Normal: [92, 'M'],
  Big: [110, 'L'],
  Ultra: [140, 'L'],
  ScaledPuper: [92, 'M'],
  Puper: [120, 'L'],
  Giant: [170, 'L'],
  Mega: [280, 'L'],
  // At the poker table: card backs, shown cards, boards with many seats, and the player's own hand.
  Back: [40, 'S'],
  BackMany: [36, 'S'],
  Shown: [68, 'M'],
  Shown4: [60, 'M'],
  Shown5: [58, 'M'],
  Shown6: [56, 'M'],
  Shown7: [52, 'M'],
  BoardTight: [80, 'M'],
  Hand: [116, 'L'],
  Hand4: [104, 'L'],
  Hand5: [96, 'M'],
  Hand6: [88, 'M'],
  Hand7: [76, 'M'],
};

/**
 * Both coordinates are fractions of the card's width, including `y`, so one pair fits every size:
 * [0.72, 0.03] at a width of 100 gives x="72" y="3".
 */
const at = ([x, y], width) => `x="${Math.round(x * width)}" y="${Math.round(y * width)}"`;

/**
 * The keys of `widths` become the element names that `redirectSize` refers to, so each letter in
 * `sizes` needs a key here.
 */
const sheets = Object.entries(widths).map(([size, width]) => {
  // `small` can be missing for a size, and its cards then get no Small element.
  const { rank, small, large } = placesOf(size);
  return `<${size} width="${width}" height="${heightOf(width)}">
    <Shade x="${-shadeMargin(width)}" y="${-shadeMargin(width)}"/>
    <Kind ${at(rank, width)}/>
    ${small ? `<Small ${at(small, width)}/>` : ''}
    <Suit ${at(large, width)}/>
    <Face/>
    <Joker ${at([0.72, 0.03], width)} on="joker"/>
  </${size}>`;
});

/**
 * The scale is relative to the sheet's own width. Ultra (140) and Mega (280) both use L, so Mega's
 * scale is twice Ultra's. A letter without an entry in `widths` would write NaN.
 */
const redirects = Object.entries(sizes).map(
  ([name, [width, sheet]]) =>
    `<${name} width="${width}" height="${heightOf(width)}" redirectSize="${sheet}" redirectScale="${width / widths[sheet]}"/>`,
);

/**
 * The lists are matched by position: `paper`, `ink` and `suit` need one entry per colour, in the
 * order of `colourIds`. The zeros for Shade and Joker follow its length, but BurnCardBase is a
 * fixed list of six. Only Classic also gets the plain `cardFace` style.
 */
const control = ([face, { paper, ink, suit }]) => `
  <control class="PokerCard" style="cardFace_${face}${face === 'Classic' ? '|cardFace' : ''}" atlas="${face}">
    <values map="${RANKS.join('|').toLowerCase()}"><Kind/></values>
    <colors map="${colourIds.join('|')}">
      <Base sekaJokerMiniCardState="${JOKER + 1}">${paper.join('|')}</Base>
      <Shade>${colourIds.map(() => 0).join('|')}</Shade>
      <Kind>${ink.join('|')}</Kind>
      <Suit>${suit.join('|')}</Suit>
      <Small>${suit.join('|')}</Small>
      <Joker>${colourIds.map(() => 0).join('|')}</Joker>
      <BurnCardBase>0|1|0|1|0|1</BurnCardBase>
    </colors>
    <defined>
      <joker0 Shade="0" Base="${JOKER}" Face="0"/>
      <joker1 Shade="0" Base="${JOKER}" Face="1"/>
      <jokerValue Shade="0" Base="${JOKER}"/>
      <seka Shade="0" Base="${JOKER}"/>
    </defined>
    <sizes>${sheets.join('')}${redirects.join('')}</sizes>
  </control>`;

/**
 * Every face repeats the same `sheets` and `redirects`, so a changed size applies to all of them.
 */
const config = `<config><styles>${Object.entries(faces).map(control).join('')}</styles></config>`;

/**
 * Only the card configuration goes through `parseConfig`, which runs when this module loads; the
 * others are passed on as XML text.
 */
export default {
  com: [part('config', lobbyFilters)],
  localCards: [json('config', parseConfig(config))],
  'move#chinese': [part('config', chinesePlaces)],
  'move#poker': [part('config', tablePlaces)],
};
