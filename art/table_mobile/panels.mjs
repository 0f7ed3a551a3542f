// The chat, a player's statistics, and the selection of the table's design.
import { balloon, buttonStates, flat, raisedButton, faces, stateIcon } from '../kit/controls.mjs';
import { border, centred, circle, icon, rect } from '../kit/shapes.mjs';
import { draw, numbered, states } from '../kit/skins.mjs';
import { bare } from '../system_mobile/buttons.mjs';
import { inputs } from '../system_mobile/inputs.mjs';
import { cloths, floors } from './felt.mjs';
import { notes } from './seats.mjs';

/**
 * White with zero alpha. Rectangles in this colour give a picture its full area where nothing
 * should be visible.
 */
const CLEAR = '#ffffff00';
const glyph = (name, fill, size = 40) => draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill }));
/**
 * The callback gets a name and its value and returns a new pair, so it can rename the keys as well
 * as change the values. Two equal names would leave only the last entry.
 */
const mapped = (record, make) =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => make(name, value)));

const chatIcon = fill => {
  // The selected icon ignores the given colour, because it appears on the gold plate of the corner
  // button. The normal, player and admin versions therefore look the same while selected.
  const [up, selected] = [glyph('chat-circle-dots-fill', fill), glyph('chat-circle-dots-fill', '$onGold')];
  return buttonStates({ up, down: up, disabled: up, selected, selectedDown: selected });
};
/** Returns the number of unread messages. It is empty for 0, and the last one means "ten or more". */
const unread = count =>
  draw(
    32,
    32,
    count
      ? circle(16, 16, 16, { fill: '$coral' }) +
          centred(count > 9 ? '9+' : String(count), 0, 0, 32, 32, 20, { face: 'bold', fill: '$ink' })
      : rect(0, 0, 32, 32, 0, { fill: CLEAR }),
  );

/**
 * The counter has 11 frames, for 0 to 10. Frame 9 shows "9" and frame 10 shows "9+", so a larger
 * number has to be limited to 10 before it selects a frame.
 */
const chat = {
  iconMenuChatNormal: chatIcon('$pale'),
  iconMenuChatPlayer: chatIcon('$sky'),
  iconMenuChatAdmin: chatIcon('$gold'),
  buttonMenuCount: numbered(Array.from({ length: 11 }, (_, count) => unread(count))),
  chatBg: flat('#1a2540', { stroke: '$line', radius: 28 }),
  chatInput: inputs.input,
  chatButtonSend: raisedButton(faces.primary),
  chatIconSend: stateIcon('paper-plane-right-fill', 'onGold', 40),
};

/**
 * The stroke reaches from radius 53 to 63, one unit inside the edge of the picture.
 */
const ring = stroke => draw(128, 128, circle(64, 64, 58, { fill: 'none', stroke, 'stroke-width': 10 }));
/**
 * The keys become part of the skin names: the empty one gives "hudPanelProgressUsed", and "PFR"
 * gives "hudPanelProgressPFRUsed". The colours apply to the active rings only, as all used rings
 * are dark.
 */
const RINGS = { '': '$mint', PFR: '$sky', '3BETPF': '$gold', AFQ: '$coral' };
/**
 * Each name takes the colour at the same index in "notes" of seats.mjs, so both lists have to keep
 * the same order. "Red" gets the first colour and "Magenta" the eighth; the ninth has no name
 * here.
 */
const MARKS = ['Red', 'Orange', 'Yellow', 'LightGreen', 'DarkGreen', 'Blue', 'DarkBlue', 'Magenta'];
/** The visible part is 44 units wide, and the touch area is 64. */
const mark = body => {
  // The transparent square keeps the touch area in both pictures. The halo is drawn before the
  // body, so it appears behind the mark.
  const [up, down] = ['', circle(32, 32, 31, { fill: '#ffffff1f' })].map(halo =>
    draw(64, 64, rect(0, 0, 64, 64, 0, { fill: CLEAR }) + halo + body),
  );
  return buttonStates({ up, down, disabled: up });
};
const hairline = draw(4, 4, rect(0, 0, 4, 4, 0, { fill: '$edge' }));

/**
 * The thumbs of the note colours append "14" to a colour as its alpha, about 8 percent. This works
 * only while the entries of "notes" are hex colours with six digits.
 */
const statistics = {
  hudPanelBackground: flat('#1a2540', { stroke: '$line', radius: 28 }),
  hudPanelSeparatorHorizontal: hairline,
  hudPanelSeparatorVertical: hairline,
  hudPanelAvatarBg: draw(104, 104, circle(52, 52, 51, { fill: '$panel2' })),
  hudPanelAvatarBorder: draw(
    104,
    104,
    circle(52, 52, 50, { fill: 'none', stroke: '$line', 'stroke-width': 4 }),
  ),
  iconStopwatch: glyph('timer-fill', '$dim', 24),
  ...mapped(RINGS, id => [`hudPanelProgress${id}Used`, ring('$deep')]),
  ...mapped(RINGS, (id, colour) => [`hudPanelProgress${id}Active`, ring(colour)]),

  hudPanelButton: buttonStates({ up: flat('#24314f'), down: flat('$line'), disabled: flat('#24314f80') }),
  hudPanelIconAddBuddy: stateIcon('user-plus-fill', 'square', 40),
  hudPanelIconRemoveBuddy: stateIcon('user-minus-fill', 'square', 40),
  hudPanelIconMute: stateIcon('chat-circle-slash-fill', 'square', 40),
  hudPanelIconUnMute: stateIcon('chat-circle-dots-fill', 'square', 40),

  hudPanelStyleBg: flat('$deep', { stroke: '$edge' }),
  hudPanelStyleIconBg: flat(CLEAR),
  hudPanelStyleIconSwitch: glyph('caret-up-bold', '$dim', 24),
  hudPanelStyleEmptyButton: bare(20),
  hudPanelStyleButtonInfoIcon: stateIcon('info-bold', 'bare', 36),

  hudPanelPlayerNoteTextArea: inputs.input,
  hudPanelPlayerNoteIconNone: mark(icon('ph:prohibit-bold', 8, 8, 48, { fill: '$dim' })),
  ...Object.fromEntries(
    MARKS.flatMap((name, index) => [
      [`hudPanelPlayerNoteIcon${name}`, mark(circle(32, 32, 22, { fill: notes[index] }))],
      [
        `hudPanelPlayerNoteThumb${name}`,
        balloon('bottom', { fill: `${notes[index]}14`, stroke: notes[index], seam: '$deep' }),
      ],
    ]),
  ),
};

export const panels = { ...chat, ...statistics };

/**
 * Takes the same three colours as the cloths and floors, from the bright middle to the dark edge,
 * so the preview resembles the real surface.
 */
const sample = ([light, middle, dark]) =>
  draw(
    80,
    80,
    rect(0, 0, 80, 80, 16, { fill: `radial(.5 .45 .7, ${light}, ${middle} 55%, ${dark})` }) +
      border(0, 0, 80, 80, 16, 2, { stroke: '#ffffff30' }),
  );
/**
 * The state names are the keys of the given record. A cloth or floor added in felt.mjs therefore
 * gets its preview here without another change.
 */
const samples = looks => states(mapped(looks, (name, colours) => [name, sample(colours)]));

export const looks = {
  iconCloth: samples(cloths),
  iconCarpet: samples(floors),
  settingsSelectorsBg: flat(CLEAR),
  separatorThemes: hairline,
};
