// The buttons in the upper corners of a table, and the menu of the right one.
import { buttonStates, faces, flat, pill, stateIcon } from '../kit/controls.mjs';
import { circle, group, icon, rect } from '../kit/shapes.mjs';
import { draw, rig, sizes, skeleton } from '../kit/skins.mjs';
import { bare, buttons } from '../system_mobile/buttons.mjs';
import { choices } from '../system_mobile/choices.mjs';

/** The visible part is 72 units wide, and the touch area is 80. */
const plate = fill => draw(80, 80, rect(4, 4, 72, 72, 20, { fill }));
/**
 * The chat, settings and system icons that go on such plates have to stay readable on two grounds:
 * the dark plate, and the bright gradient of the selected state.
 */
const corner = buttonStates({
  up: plate('#1f2b48'),
  down: plate('$line'),
  disabled: plate('#1f2b4880'),
  selected: plate(`linear(${faces.primary.join(', ')})`),
  selectedDown: plate('$gold2'),
});

/** Returns the menu's icon. A dot shows that a setting needs the player's attention. */
const sliders = dot => {
  // The dot touches the upper and right edges of the picture, because its centre (33, 7) is 7
  // units from both. It keeps its own colour in every state, even when the sliders are dimmed.
  // Without a dot, an empty string is added instead of "undefined".
  const picture = fill =>
    draw(
      40,
      40,
      icon('ph:sliders-horizontal-bold', 0, 0, 40, { fill }) + (dot ? circle(33, 7, 7, { fill: dot }) : ''),
    );
  const [up, selected] = [picture('$pale'), picture('$onGold')];
  return buttonStates({ up, down: up, disabled: picture('#55668a'), selected, selectedDown: selected });
};

const tinted = (name, fill, size = 40) => draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill }));
/**
 * A second icon turns the tile into a switch. Its resting icon is then dim, and the selected state
 * shows the other icon in mint, as for the volume, where the crossed-out speaker changes to a
 * sounding one. With one name, "on" equals "name" and the resting icon has the normal text colour.
 */
const tileIcon = (name, on = name) =>
  buttonStates({
    up: tinted(name, on === name ? '$text' : '$dim'),
    down: tinted(name, '$text'),
    disabled: tinted(name, '#55668a'),
    selected: tinted(on, '$mint'),
    selectedDown: tinted(on, '$mint'),
  });
const still = picture => buttonStates({ up: picture, down: picture, disabled: picture });

/** A message that appears below the button for a while. Its "text" is the message. */
const NOTE = [280, 56, 106, -76];
/**
 * The plate and its text get the same keys, so they grow and shrink together.
 */
const popping = (...keys) => ({ bones: { note: sizes(...keys), text: sizes(...keys) } });
/**
 * The note pops up slightly too large, at 1.08, and settles at full size. The idle animation
 * begins at that size, so it can follow without a jump; it holds the note until 2.6 and shrinks it
 * to nothing by 2.8. The text has no picture here, only a place with the same position as the
 * plate.
 */
const bonusNote = skeleton(
  2,
  2,
  { note: draw(280, 56, group(rect(0, 0, 280, 56, 28, { fill: `linear(${faces.primary.join(', ')})` }))) },
  rig(
    2,
    2,
    { note: NOTE, text: [...NOTE, 'place'] },
    { receive: popping([0, 0], [0.18, 1.08], [0.28, 1], [1, 1]), idle: popping([0, 1], [2.6, 1], [2.8, 0]) },
  ),
);

/**
 * Both corner buttons share one set of plates, and both counters share the badge's number style.
 * The checkboxes and the thumb of the buttons bar come from choices.mjs, so changes there also
 * reach this menu.
 */
export const corners = {
  buttonMenu: corner,
  iconBuyChips: stateIcon('coins-fill', 'square', 40),
  iconMenuGameSettingsNormal: sliders(),
  iconMenuGameSettingsActive: sliders('$mint'),
  iconMenuGameSettingsAttention: sliders('$coral'),

  tableMenuButton: corner,
  tableMenuIconSystem: stateIcon('list-bold', 'square', 40),
  tableMenuCountUnseenFon: pill(32, '$coral'),
  tableMenuCountRandomFon: pill(32, '$gold'),
  tableMenuCountUnseenNum: buttons.badgeNumber,
  tableMenuCountRandomNum: buttons.badgeNumber,
  tableMenuAnimation: bonusNote,

  gameSettingsBgMain: flat('#1a2540', { stroke: '$line', radius: 28 }),
  gameSettingsMenuSmall: buttonStates({
    up: flat('#24314f'),
    down: flat('$line'),
    disabled: flat('#24314f80'),
  }),
  gameSettingsIconLastHand: tileIcon('clock-counter-clockwise-bold'),
  gameSettingsIconAddTable: tileIcon('plus-square-bold'),
  gameSettingsIconAddEntry: tileIcon('user-plus-bold'),
  gameSettingsIconManageTable: tileIcon('wrench-bold'),
  gameSettingsIconToTLobby: tileIcon('trophy-bold'),
  gameSettingsIconVolumeMute: tileIcon('speaker-slash-fill', 'speaker-high-fill'),
  gameSettingsIconRake: tileIcon('percent-bold'),
  gameSettingsRakeArrives: draw(
    80,
    80,
    circle(40, 40, 26, { fill: '#1f2b48' }) + icon('ph:percent-bold', 24, 24, 32, { fill: '$gold' }),
  ),

  gameSettingsCheckboxMain: choices.checkboxBg,
  gameSettingsCheckboxIcon: choices.checkbox,
  gameSettingsButtonsBarBg: flat('$deep'),
  gameSettingsButtonsBar: flat('#ffffff00'),
  gameSettingsButtonsBarThumb: choices.segmentsThumb,
  gameSettingsButtonsBarIcon: still(tinted('push-pin-fill', '$gold', 22)),
  gameSettingsButtonSettings: bare(16),
  gameSettingsIconSettings: still(tinted('gear-six-fill', '$sky', 36)),
};
