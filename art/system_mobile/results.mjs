// The dialogs at the end of a tournament: result, deal and rematch, and their chat.
import { buttonStates, flat, stateIcon } from '../kit/controls.mjs';
import { circle, group, icon, path, rect } from '../kit/shapes.mjs';
import { draw, states } from '../kit/skins.mjs';
import { grid } from './grid.mjs';
import { inputs } from './inputs.mjs';

/**
 * The clip, the background and the centre of the rays depend on this size. The icon is 112 units
 * wide, so subtracting 56 from the centre (296, 80) puts it at (240, 24), with 24 units free above
 * and below.
 */
const [WIDTH, HEIGHT] = [592, 160];

/**
 * The tip of the triangle is the origin, so a rotation turns it around its tip. It is about 10
 * degrees wide, and 18 of them in steps of 20 degrees leave gaps of similar width. With a length
 * of 420 it passes the corners of the header, which are about 307 from the centre, and the clip
 * cuts off the rest.
 */
const ray = turn => path('M0 0L420 -38L420 38Z', { fill: '#ffffff12', transform: `rotate(${turn})` });

/** Returns an icon in front of rays of light. */
const header = (name, from, to) =>
  draw(
    WIDTH,
    HEIGHT,
    `<clipPath id="card">${rect(0, 0, WIDTH, HEIGHT, 20)}</clipPath>` +
      rect(0, 0, WIDTH, HEIGHT, 20, { fill: `linear(${from}, ${to})` }) +
      group(
        group(
          Array.from({ length: 18 }, (_, at) => ray(at * 20)).join('') +
            circle(0, 0, 68, { fill: '#ffffff14' }),
          {
            transform: `translate(${WIDTH / 2} ${HEIGHT / 2})`,
          },
        ),
        { 'clip-path': 'url(#card)' },
      ) +
      icon(`ph:${name}`, WIDTH / 2 - 56, HEIGHT / 2 - 56, 112, { fill: '$gold' }),
  );

const mark = (name, fill, size = 36) => draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill }));
/**
 * The same picture serves all three states, so these icons do not react to a press.
 */
const still = picture => buttonStates({ up: picture, down: picture, disabled: picture });

/** This button opens and closes the chat. While it is open, a cross covers the arrow. */
const opener = fill =>
  draw(80, 80, rect(0, 0, 80, 80, 20, { fill }) + icon('ph:caret-up-bold', 24, 24, 32, { fill: '$pale' }));

/**
 * The grid cells and the chat's input are the same pictures as in grid.mjs and inputs.mjs, so a
 * change there also changes these dialogs. The player and status pictures of a rematch share the
 * keys waiting, accept and reject.
 */
export const results = {
  tournamentResultHeaderDefault: header('trophy-fill', '$felt', '$felt2'),
  tournamentResultHeaderSNG: header('medal-fill', '#2a5aa8', '$skyTint'),
  tournamentResultHeaderWindfall: header('coins-fill', '#8f3bb8', '#5a1f52'),
  tournamentResultPrizes: flat('$deep'),
  tournamentResultShare: stateIcon('share-network-fill', 'square', 32),

  gridCellAccepted: grid.gridCellOwn,
  resultCell: grid.gridCell,
  resultCellEven: grid.gridCellEven,
  iconDealmakingAccepted: still(mark('check-circle-fill', '$mint', 28)),

  rematchPlayer: states({
    waiting: flat('$deep', { stroke: '$edge' }),
    accept: flat('$mintTint', { stroke: '$mint' }),
    reject: flat('$coralTint', { stroke: '$coral' }),
  }),
  rematchStatus: states({
    waiting: mark('hourglass-medium-fill', '$dim'),
    accept: mark('check-circle-fill', '$mint'),
    reject: mark('x-circle-fill', '$coral'),
  }),

  dialogChatBg: flat('$deep', { stroke: '$edge' }),
  dialogChatInput: inputs.input,
  dialogChatButton: buttonStates({
    up: opener('$panel2'),
    down: opener('$line'),
    disabled: opener('$panel2'),
  }),
  dialogChatButtonSend: buttonStates({ up: flat('$panel2'), down: flat('$line'), disabled: flat('$panel2') }),
  dialogChatIconSend: still(mark('paper-plane-right-fill', '$gold')),
  dialogChatIconClose: still(
    draw(
      40,
      40,
      rect(0, 0, 40, 40, 8, { fill: '$panel2' }) + icon('ph:caret-down-bold', 4, 4, 32, { fill: '$pale' }),
    ),
  ),
};
