// Additional skins for the menu's screens: wallets, offers, contests, bonuses and the avatar editor.
import { buttonStates, faces, flat, raisedButton, stateIcon } from '../kit/controls.mjs';
import { border, circle, icon, path, rect } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';

/**
 * Builds the skins for the menu's screens in four groups, which the export merges into one object.
 * The helpers build on each other: card makes a framed background, pressable turns pictures into
 * button states, and row combines both. Tabs, emblems and prize icons are likewise drawn by one
 * helper each, so changing a helper changes the skins in several groups.
 */
const NONE = '#ffffff00';
const GOLD = 'linear(#ffe39a, #dc9d2e)';
const CARD = 'linear(#1d2946, #172038)';

/**
 * Passing undefined selects the defaults, which row relies on: row() gives the standard card, and
 * row('$ink2') changes the fill but keeps the '$edge' stroke.
 */
const card = (fill = CARD, stroke = '$edge') => flat(fill, { stroke, height: 132 });
const band = fill => draw(8, 8, rect(0, 0, 8, 8, 0, { fill }), { slice: 3 });
const glyph = (name, size, fill) => draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill }));
/**
 * The disabled state reuses the normal picture, and without a second argument the pressed state
 * does too, so the button then looks the same in all three states.
 */
const pressable = (up, down = up) => buttonStates({ up, down, disabled: up });
/**
 * The pressed look is fixed, so rows with different fills look alike while pressed.
 */
const row = (fill, stroke) => pressable(card(fill, stroke), card('linear(#24325a, #1c2747)', '#3a4e7d'));
const clear = pressable(band(NONE));
/**
 * The margins scale with the size: at 72, the icon is 43.2 units wide and starts at 14.4, which
 * leaves 14.4 on the other side.
 */
const emblem = (name, size, ground, fill) =>
  draw(
    size,
    size,
    rect(0, 0, size, size, size * 0.28, { fill: ground }) +
      icon(`ph:${name}`, size * 0.2, size * 0.2, size * 0.6, { fill }),
  );
/**
 * Draws a star with four points. Each curve bends towards the centre, so the sides are hollow. For
 * (11, 18, 10) the tips are at (11, 8), (21, 18), (11, 28) and (1, 18).
 */
const sparkle = (x, y, r) =>
  path(
    `M${x} ${y - r}Q${x} ${y} ${x + r} ${y}Q${x} ${y} ${x} ${y + r}Q${x} ${y} ${x - r} ${y}Q${x} ${y} ${x} ${y - r}Z`,
    { fill: '#ffe9a8' },
  );

/**
 * The base line is part of every tab, so it continues across neighbouring tabs, and the extra
 * shapes are drawn over it.
 */
const tab = more => draw(64, 80, rect(0, 78, 64, 2, 0, { fill: '$edge' }) + more, { slice: 28 });
/**
 * The gold marker spans 73 to 78, so it sits directly on the base line, which starts at 78.
 */
const chosenTab = tab(path('M8 78a5 5 0 0 1 5-5h38a5 5 0 0 1 5 5Z', { fill: '$gold' }));

/** The button has the full height of its row, but only its middle is visible. */
const joinButton = fill => draw(72, 140, rect(0, 38, 56, 64, 18, { fill }), { slice: { x: [22, 34] } });

/**
 * Index 0 is the gold version, and index 1 is the dim one.
 */
const prizeIcon = name =>
  numbered([emblem(name, 72, '$goldTint', '$gold'), emblem(name, 72, '$panel2', '$dim')]);

const wallets = {
  walletBg: card(),
  walletListCell: clear,
  walletResetButton: pressable(
    flat(NONE, { radius: 16, height: 40 }),
    flat('#ffffff14', { radius: 16, height: 40 }),
  ),
  walletResetIcon: stateIcon('arrow-counter-clockwise-bold', 'square', 36),
  exchangeCellFon: card(),
  exchangeCellIcon: draw(
    64,
    64,
    circle(32, 32, 32, { fill: '$goldTint' }) + icon('ph:coins-fill', 13, 13, 38, { fill: '$gold' }),
  ),
  exchangeCellLight: draw(120, 6, rect(40, 0, 40, 6, 3, { fill: '$gold' }), { slice: { x: [50, 70] } }),
  exchangeCellDisabled: flat('$ink@55'),
};

const bonuses = {
  promoWait: stateIcon('hourglass-medium-fill', 'square', 40),
  promoSuccess: emblem('check-bold', 96, '$mintTint', '$mint'),
  menuNoBonuses: emblem('gift-fill', 128, '$panel', '$dim'),
};

/**
 * In contestMedal, the order of shapes matters: the ribbon comes first so that the disc covers its
 * upper end. The leaderboard header draws a 64-unit rectangle in a 32-unit picture, which cuts off
 * the lower round corners and leaves a straight bottom edge.
 */
const contests = {
  menuTab: buttonStates({
    up: tab(''),
    down: tab(rect(4, 8, 56, 62, 16, { fill: '#ffffff14' })),
    disabled: tab(''),
    selected: chosenTab,
    selectedDown: chosenTab,
  }),
  menuHero: draw(
    284,
    140,
    rect(0, 0, 284, 140, 20, { fill: 'radial(.9 .1 .9, #11544f, #1a2743)' }) +
      border(0, 0, 284, 140, 20, 2, { stroke: '$edge' }),
    { slice: 22 },
  ),
  contestMedal: draw(
    104,
    104,
    path('M40 58h36v42l-18-10-18 10Z', { fill: '$gold2' }) +
      circle(58, 38, 34, { fill: GOLD }) +
      circle(58, 38, 24, { fill: 'none', stroke: '#a8721a', 'stroke-width': 3 }) +
      icon('ph:star-fill', 43, 22, 30, { fill: '#a8721a' }) +
      sparkle(11, 18, 10),
  ),
  cellContestsList: row(),
  cellContestsListActive: row(),
  cellContestsListActiveHighlight: row('$mintTint', '$mint@60'),
  cellContestsListCompleted: row('$ink2'),
  cellContestsListActiveIconPrize: prizeIcon('medal-fill'),
  cellContestsListActiveHighlightIconPrize: prizeIcon('medal-fill'),
  cellContestsListCompletedIconPrize: prizeIcon('flag-checkered-fill'),
  cellContestsListButtonRegistration: pressable(
    joinButton(`linear(${faces.primary.join(', ')})`),
    joinButton('$gold2'),
  ),
  cellContestLeaderboardListHeader: draw(44, 32, rect(0, 0, 44, 64, 18, { fill: '$panel2' }), {
    slice: [20, 20, 4, 20],
  }),
  cellContestLeaderboardListEvenBg: band('$ink2'),
  cellContestLeaderboardListOddBg: band('#18223a'),
  cellContestLeaderboardListMeBg: band('$mintTint'),
};

const avatars = {
  avatarSelectorCombobox: clear,
  avatarSelectorComboboxIconApply: glyph('check-bold', 36, '$mint'),
  avatarSelectorComboboxIconGallery: glyph('image-fill', 36, '$pale'),
  avatarSelectorComboboxIconPhoto: glyph('camera-fill', 36, '$pale'),
  comboBoxListCellEmpty: pressable(flat(NONE, { radius: 14 }), flat('#ffffff14', { radius: 14 })),
  avatarCropperShadow: band('$ink@70'),
  avatarEditorBg: band('$ink'),
  avatarEditorAccept: raisedButton(faces.primary),
  avatarEditorBack: raisedButton(faces.secondary),
};

/**
 * The groups share one set of keys, so a name that is used twice would keep only the later skin.
 */
export const menuScreens = {
  ...wallets,
  ...bonuses,
  ...contests,
  ...avatars,
  myGameCell: row(),
  iconMyTablesBg: band(NONE),
  iconMyTablesPlayers: glyph('users-fill', 28, '$dim'),
  iconMyTablesPlace: glyph('ranking-fill', 28, '$dim'),
};
