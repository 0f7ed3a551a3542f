// The cards of the tables. The client puts each card together from these pieces, and art/configs has their
// positions. Each face has an atlas for small, middle and large cards, with twice the pixels.
import { RANKS, base, heightOf, rank } from '../kit/cards.mjs';
import { atlas } from '../kit/packs.mjs';
import { border, circle, group, icon, rect, suit, text } from '../kit/shapes.mjs';
import { draw, matrix, numbered } from '../kit/skins.mjs';
import { backs } from './backs.mjs';
import { faces, inks, papers, placesOf, shadeMargin, suitPictures, widths } from './faces.mjs';

/** Adds a transparent pixel around a picture, so that its edges stay smooth when the card is rotated. */
const smooth = (w, h, body, room = h) =>
  draw(w, room, group(body, { transform: `translate(1 1) scale(${(w - 2) / w} ${(h - 2) / h})` }));

const sheet = (w, body) => smooth(w, heightOf(w), body);

/** Draws a piece of a card in the size of its box. Ranks get extra space below their baseline. */
const picture = ([, , w, h], width, body, below = 0) => {
  const [x, y] = [Math.ceil(w * width), Math.ceil(h * width)];
  return smooth(x, y, body(x, y), y + Math.ceil(y * below));
};

/** Returns the shadow around a card. */
const shade = w => {
  const [h, m] = [heightOf(w), shadeMargin(w)];
  const r = w * 0.1;
  // Leave out the area of the card itself, because the shadow is drawn over it.
  const outline = `M${m + r} ${m}h${w - r * 2}a${r} ${r} 0 0 1 ${r} ${r}v${h - r * 2}a${r} ${r} 0 0 1 ${-r} ${r}h${r * 2 - w}a${r} ${r} 0 0 1 ${-r} ${-r}v${r * 2 - h}a${r} ${r} 0 0 1 ${r} ${-r}Z`;
  const around = `<clipPath id="around"><path clip-rule="evenodd" d="M0 0H${w + m * 2}V${h + m * 2}H0Z${outline}"/></clipPath>`;
  const cast = rect(m, m + w * 0.035, w, h, r, {
    fill: '#000000',
    filter: `blur(${w * 0.035})`,
    opacity: 0.55,
  });
  return draw(w + m * 2, h + m * 2, around + group(cast, { 'clip-path': 'url(#around)' }));
};

function joker(w, fill) {
  const h = heightOf(w);
  const letters = [...'JOKER'].map((letter, index) =>
    text(letter, w * 0.16, w * (0.25 + index * 0.2), w * 0.2, { anchor: 'middle', fill }),
  );
  return draw(w, h, letters.join('') + icon('ph:mask-happy-fill', w * 0.3, h * 0.3, w * 0.62, { fill }));
}

const burnt = ['#1b0d06b3', '#2a0608b3'].map(fill =>
  draw(
    92,
    129,
    rect(0, 0, 92, 129, 9, { fill: `radial(.5 .5 .75, ${fill.slice(0, 7)}40, ${fill} 90%)` }) +
      border(0, 0, 92, 129, 9, 3, { stroke: 'linear($gold, $coral)' }) +
      icon('ph:fire-fill', 26, 44, 40, { fill: '$gold' }),
  ),
);

/**
 * Returns the pictures that a face uses, by index. Unused indexes repeat the first picture, so that they need
 * no space.
 */
const only = (used, pictures) =>
  pictures.map((picture, index) => (used.includes(index) ? picture : pictures[used[0]]));

function cards(face, size) {
  const w = widths[size];
  const h = heightOf(w);
  const { paper, ink, suit: suits, joker: wild } = faces[face];
  const place = placesOf(size);
  const suitsIn = box =>
    numbered(
      only(
        suits,
        suitPictures.map(([kind, colour]) =>
          picture(box, w, x => suit(kind, 0, 0, x, { fill: inks[colour] })),
        ),
      ),
    );
  const ranks = fill => RANKS.map(letter => picture(place.rank, w, (x, y) => rank(letter, x, y, fill), 0.16));
  return atlas(
    `Cards${face}${size}`,
    {
      cardFace_Base: numbered([...only(paper, papers), wild.paper].map(fill => sheet(w, base(w, fill)))),
      cardFace_Shade: numbered([shade(w)]),
      cardFace_Kind: matrix(only(ink, inks).map(ranks)),
      cardFace_Suit: suitsIn(place.large),
      ...(place.small && { cardFace_Small: suitsIn(place.small) }),
      cardFace_Face: numbered(wild.ink.map(fill => joker(w, fill))),
      cardFace_Joker: numbered([
        draw(
          w / 4,
          w / 4,
          circle(w / 8, w / 8, w / 8, { fill: '$gold2' }) + icon('ph:star-fill', w / 16, w / 16, w / 8),
        ),
      ]),
      ...Object.fromEntries(
        Object.entries(backs).map(([name, back]) => [`cardBack_${name}`, sheet(w, back(w))]),
      ),
      shadow: draw(
        w,
        h,
        group(rect(w * 0.08, w * 0.12, w * 0.84, h * 0.86, w * 0.1, { fill: '#000000' }), {
          filter: `blur(${w * 0.04})`,
          opacity: 0.5,
        }),
      ),
    },
    { ratios: [1] },
  );
}

export default {
  localCards: [
    ...Object.keys(faces).flatMap(face => Object.keys(widths).map(size => cards(face, size))),
    atlas('CardsCommon', { burnCardMaskStates: numbered(burnt), burnCardMask: burnt[0] }),
  ],
};
