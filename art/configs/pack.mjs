// The configuration of the cards: where the pieces of the card atlases go. It follows from the drawings, so it is
// written here and not by hand.
import { parseConfig } from '../../tools/xml.mjs';
import { faces, placesOf, widths } from '../cards_mobile/faces.mjs';
import { RANKS, heightOf } from '../kit/cards.mjs';
import { json } from '../kit/packs.mjs';

/** The sizes that the client asks for: width in scene units, and the atlas that is drawn larger than that. */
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
};

const at = ([x, y], width) => `x="${Math.round(x * width)}" y="${Math.round(y * width)}"`;

const sheets = Object.entries(widths).map(([size, width]) => {
  const { rank, small, large } = placesOf(size);
  return `<${size} width="${width}" height="${heightOf(width)}">
    <Kind ${at(rank, width)}/>
    ${small ? `<Small ${at(small, width)}/>` : ''}
    <Suit ${at(large, width)}/>
    <Face/>
    <Joker ${at([0.72, 0.03], width)} on="joker"/>
  </${size}>`;
});

const redirects = Object.entries(sizes).map(
  ([name, [width, sheet]]) =>
    `<${name} width="${width}" height="${heightOf(width)}" redirectSize="${sheet}" redirectScale="${width / widths[sheet]}"/>`,
);

/** Colour ids with a "c" belong to the four-colour deck; spades and hearts look the same in both. */
const control = ([face, { papers }]) => {
  const jokers = papers.length;
  const paper = papers.length > 1 ? '0|1|0|1|2|3' : '0|0|0|0|0|0';
  return `<control class="PokerCard" style="cardFace_${face}${face === 'Classic' ? '|cardFace' : ''}" atlas="${face}">
    <values map="${RANKS.join('|').toLowerCase()}"><Kind/></values>
    <colors map="s|h|c|d|cc|dc">
      <Base sekaJokerMiniCardState="${jokers + 1}">${paper}</Base>
      <Kind>0|1|0|1|2|3</Kind>
      <Suit>0|1|2|3|4|5</Suit>
      <Small>0|1|2|3|4|5</Small>
      <Joker>0|0|0|0|0|0</Joker>
      <BurnCardBase>0|1|0|1|0|1</BurnCardBase>
    </colors>
    <defined>
      <joker0 Base="${jokers}" Face="0"/>
      <joker1 Base="${jokers}" Face="1"/>
      <jokerValue Base="${jokers}"/>
      <seka Base="${jokers}"/>
    </defined>
    <sizes>${sheets.join('')}${redirects.join('')}</sizes>
  </control>`;
};

const config = `<config><styles>${Object.entries(faces).map(control).join('')}</styles></config>`;

export default { localCards: [json('config', parseConfig(config))] };
