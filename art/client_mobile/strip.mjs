// The strip of mini tables and the menu with session options.
import { inks, papers, suitPictures } from '../cards_mobile/faces.mjs';
import { RANKS, base, heightOf, rank } from '../kit/cards.mjs';
import { buttonStates, flat, popout } from '../kit/controls.mjs';
import { border, circle, group, icon, rect, suit } from '../kit/shapes.mjs';
import { draw, matrix, numbered } from '../kit/skins.mjs';
import { choices } from '../system_mobile/choices.mjs';
import { rule } from '../system_mobile/lists.mjs';

/**
 * This must stay a colour of six digits, because the portrait background appends 00 to it for the
 * transparent end of its fade.
 */
const NIGHT = '#070b15';
const RIM = '#22304f';
/**
 * The size of a mini table, shared by the table, its veil for sitting out and the selection ring.
 * The ring is 10 larger, so it stands 5 outside the table on each side, and its radius grows by
 * the same 5.
 */
const [W, H] = [140, 63];
/**
 * The width of a small card. The two empty positions start at 70 - 35 = 35 and 70 + 1 = 71, which
 * leaves a gap of 2 in the middle of the table. A new width keeps that gap, since both offsets are
 * derived from it.
 */
const CARD = 34;

/**
 * The second parameter is a colour, so sign must not be passed to map directly: the index would
 * arrive as the fill.
 */
const sign = (name, fill = '$text') => draw(34, 34, icon(`ph:${name}`, 0, 0, 34, { fill }));
/**
 * The radius of 18.5 plus half the stroke of 3 is exactly 20, so the ring touches the edge of the
 * canvas without being cut. The body is drawn on top. As with sign, passing this directly to map
 * would put the index into the drawing.
 */
const disc = (fill, body = '') =>
  draw(40, 40, circle(20, 20, 18.5, { fill, stroke: NIGHT, 'stroke-width': 3 }) + body);
/**
 * The icon is centred, as 10 + 20 + 10 gives the 40 of the disc.
 */
const status = (name, fill) => disc('$line', icon(`ph:${name}`, 10, 10, 20, { fill }));

/** Small card faces, in the order of the papers. The back comes first and the joker last. */
const back =
  base(CARD) + rect(2.5, 2.5, CARD - 5, heightOf(CARD) - 5, 2, { fill: 'linear(#35569b, #27417a)' });
/**
 * The position in this list is the number of the picture in tablesSelectorCardsBase: the back is 0
 * and the papers start at 1. A new paper also moves the number of the joker.
 */
const bases = [back, ...[...papers, 'linear(#fff3d1, #f3d48a)'].map(fill => base(CARD, fill, '#10182b80'))];

/**
 * The fill colours just the normal state. An option that is already $mint therefore looks the same
 * when it is selected.
 */
const option = (name, fill = '$dim') => {
  const tinted = colour => draw(36, 36, icon(`ph:${name}`, 0, 0, 36, { fill: colour }));
  return buttonStates({
    up: tinted(fill),
    down: tinted('$text'),
    disabled: tinted('$line'),
    selected: tinted('$mint'),
  });
};

/**
 * The portrait background is solid for the first 60% of 84, about 50 pixels, and then fades out.
 * Its slice keeps the upper 88 and the lower 4 fixed, so the stretched part is the empty strip
 * between them and the fade keeps its length. The card signs form a grid with a row for each ink
 * and a column for each rank. The suit pictures choose their colour by index from the same inks,
 * so reordering inks moves the rows and recolours the suits.
 */
export const strip = {
  tablesPageBg: draw(8, 8, rect(0, 0, 8, 8, 0, { fill: NIGHT }), { slice: 2 }),
  // The lowest part is transparent, because the current table shows its name there.
  tablesSelectorBgPortrait: draw(
    8,
    96,
    rect(0, 0, 8, 84, 0, { fill: `linear(${NIGHT}, ${NIGHT} 60%, ${NIGHT}00)` }) +
      rect(0, 0, 8, 2, 0, { fill: RIM }),
    { slice: [88, 2, 4, 2] },
  ),
  tablesSelectorBgLandscape: draw(
    12,
    8,
    rect(0, 0, 12, 8, 0, { fill: NIGHT }) + rect(10, 0, 2, 8, 0, { fill: RIM }),
    {
      slice: [2, 4, 2, 2],
    },
  ),
  tablesSelectorSelection: draw(
    W + 10,
    H + 10,
    border(0, 0, W + 10, H + 10, H / 2 + 5, 3, { stroke: '$gold' }),
  ),

  tablesSelectorTable: numbered([
    draw(
      W,
      H,
      rect(1, 1, W - 2, H - 2, H, { fill: 'radial(.5 .5 .7, #17806e, #0b4a45)' }) +
        border(0, 0, W, H, H / 2, 3, { stroke: '#2f3a55' }) +
        // These two empty card positions are visible while the player only watches.
        [-CARD - 1, 1]
          .map(x => border(W / 2 + x, 8, CARD, heightOf(CARD), 4, 2, { stroke: '#0a3f3d' }))
          .join(''),
    ),
  ]),
  // The border also covers the corners of long rows of cards.
  tablesSelectorSitOut: draw(
    W,
    H,
    rect(1, 1, W - 2, H - 2, H, { fill: '#0d1a21b3' }) + border(0, 0, W, H, H / 2, 3, { stroke: '#2f3a55' }),
  ),
  tablesSelectorState: numbered(
    ['coins-fill', 'hourglass-medium-fill', 'x-bold', 'pause-fill'].map(name => sign(name)),
  ),
  tablesSelectorGameType: numbered([sign('spade-fill'), sign('squares-four-fill')]),
  tablesSelectorTimer: numbered(['$mint', '$coral', '$gold', '$pale'].map(fill => disc(fill))),
  tablesSelectorSessionStatus: numbered([
    status('stop-fill', '$coral'),
    status('coffee-fill', '$text'),
    status('coffee-fill', '$gold'),
  ]),

  tablesSelectorCardsBase: numbered(bases.map(body => draw(CARD, heightOf(CARD), body))),
  // Rank and suit are on the left, so that they stay readable when half of the card is covered.
  tablesSelectorCardsSuit: numbered(
    suitPictures.map(([kind, ink]) =>
      draw(24, 21, suit(kind, 0, 1, 16, { fill: inks[ink] }), { bounds: { l: 4 } }),
    ),
  ),
  tablesSelectorCardsSign: matrix(
    inks.map(fill =>
      RANKS.map(letter =>
        draw(28, 28, group(rank(letter, 18, 19, fill), { transform: 'translate(1 4)' }), {
          bounds: { l: 2 },
        }),
      ),
    ),
  ),

  ...popout('gameSettingsSessionBg', { fill: '#1a2540', stroke: '$line', radius: 28 }),
  gameSettingsSeparatorHorizontal: rule('$line'),
  gameSettingsSessionButton: buttonStates({
    up: flat('#ffffff00', { radius: 16 }),
    down: flat('#ffffff14', { radius: 16 }),
    disabled: flat('#ffffff00', { radius: 16 }),
    selected: flat('$mintTint', { radius: 16, stroke: '$mint' }),
  }),
  gameSettingsSessionIconSitInCash: option('play-fill', '$mint'),
  gameSettingsSessionIconSitInTournaments: option('play-fill', '$mint'),
  gameSettingsSessionIconSitInAll: option('fast-forward-fill', '$mint'),
  gameSettingsSessionIconSitOut: option('coffee-fill'),
  gameSettingsSessionIconStop: option('stop-circle-fill'),
  gameSettingsIconTableAutoSwitchTables: option('arrows-left-right-bold'),
  gameSettingsIconLobby: option('house-fill'),
  gameSettingsIconLeaveTable: option('sign-out-bold', '$coral'),
  gameSettingsSwitcher: flat('#ffffff00'),
  gameSettingsSwitcherOff: choices.switchOff,
  gameSettingsSwitcherOn: choices.switchOn,
  gameSettingsSwitcherThumb: choices.switchThumb,
};
