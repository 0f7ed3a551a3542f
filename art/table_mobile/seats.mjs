// A seat: the player's avatar, the plate with name and stack, the clock around it, and additional icons.
import { buttonStates, faces, flat, pill, popout, raisedButton } from '../kit/controls.mjs';
import { border, circle, icon, rect } from '../kit/shapes.mjs';
import { clip, draw, numbered, rig, sizes, skeleton } from '../kit/skins.mjs';

const AVATAR = 96;
const middle = AVATAR / 2;

const disc = more => draw(AVATAR, AVATAR, circle(middle, middle, middle - 1, more));
const ring = (stroke, width, more = {}) =>
  draw(
    AVATAR,
    AVATAR,
    circle(middle, middle, middle - width / 2, { fill: 'none', stroke, 'stroke-width': width, ...more }),
  );
const freeSeat = (stroke, fill) => ring(stroke, 3, { 'stroke-dasharray': '8.6 6', fill });

const plate = (stroke, fill = 'linear(#24314f, #151e34)') => flat(fill, { stroke, radius: 16, height: 64 });

/** The clock is 4 units wider than the plate on each side, and needs extra space for its glow. */
const GLOW = 14;
const clock = body => draw(156 + GLOW * 2, 72 + GLOW * 2, body);
const clockFace = more => rect(GLOW, GLOW, 156, 72, 20, more);
const glowing = fill => clock(clockFace({ fill, filter: 'blur(6)', opacity: 0.75 }) + clockFace({ fill }));

const nothing = draw(8, 8, rect(0, 0, 8, 8, 0, { fill: '#00000001' }));
const flash = fill => flat(fill, { radius: 11, height: 28 });
const goldFace = `linear(${faces.primary.join(', ')})`;

/** Returns a pill with a crosshair at its start. */
const bounty = (fill, ink) =>
  draw(52, 28, rect(0, 0, 52, 28, 14, { fill }) + icon('ph:crosshair-bold', 7, 5, 18, { fill: ink }), {
    slice: [30, 14],
  });

const seatIcon = (name, fill = '$dim') => draw(40, 40, icon(`ph:${name}`, 0, 0, 40, { fill }));

/** The marks of player notes, in the colours of the note editor. */
export const notes = [
  '#ff6f61',
  '#f0913a',
  '#f5c451',
  '#8fdc6a',
  '#1b9e82',
  '#5aa9ff',
  '#4f63e8',
  '#d06be0',
  '#f3f6fc',
];
const note = fill =>
  draw(
    26,
    26,
    circle(13, 13, 12, { fill, stroke: '#0b1120', 'stroke-width': 2 }) +
      icon('ph:note-fill', 6.5, 6.5, 13, { fill: '#0b1120' }),
  );

/** An animation with only one frame, because constant movement next to a seat would distract players. */
const luck = (name, fill) =>
  clip(32, 32, [
    draw(
      32,
      32,
      circle(16, 16, 15, { fill: '$ink2', stroke: '$line', 'stroke-width': 2 }) +
        icon(`ph:${name}`, 6, 6, 20, { fill }),
    ),
  ]);

const fade = (...keys) => ({ rgba: keys.map(([time, alpha]) => ({ time, color: `ffffff${alpha}` })) });

/** A flame appears around a card. The card shrinks, and the flame rises above the other cards. */
const burnCard = skeleton(
  240,
  280,
  { flame: draw(240, 280, icon('noto:fire', 0, 20, 240)) },
  rig(
    240,
    280,
    { slot_for_card: [140, 196, 0, 0, 'place'], flame: [240, 280] },
    {
      Burning: {
        bones: {
          slot_for_card: sizes([0, 1], [0.25, 1], [0.6, 0.01]),
          flame: {
            ...sizes([0, 0.2], [0.25, 1], [0.45, 1.08], [0.8, 0.5]),
            translate: [
              { time: 0, x: 0, y: 0 },
              { time: 0.8, x: 0, y: 130 },
            ],
          },
        },
        slots: { flame: fade([0, '00'], [0.15, 'ff'], [0.55, 'ff'], [0.8, '00']) },
        events: [{ time: 0.02, name: 'start' }],
      },
    },
    { start: { audio: 'start', volume: 1, balance: 0 } },
  ),
);

export const seats = {
  skinSeatBallon: plate('#3a4d78'),
  skinSeatBallonDisable: plate('#26344f', 'linear(#18213a, #121a2d)'),
  skinSeatBallonMe: plate('$gold'),
  skinSeatAvatar: ring('#2c3c60', 4),
  ballonAvatarBackground: disc({ fill: 'linear(#3b4f7d, #22304f)' }),
  // The client shows this with half its opacity.
  ballonAvatarDisabled: disc({ fill: '#05080f' }),

  skinSeatTimerUsed: clock(clockFace({ fill: '$ink' })),
  // The frames: turn, time bank, sitting out and empty seat. Then the first three again for the player's own
  // seat.
  skinSeatTimerActive: numbered(['$mint', '$gold', '$dim', '$line', '$mint', '$gold', '$dim'].map(glowing)),

  ballonGroundNick: nothing,
  ballonGroundBalanceNormal: nothing,
  ballonGroundBalanceStateBg: nothing,
  ballonGroundBalanceNormalPositive: flash('$mint'),
  ballonGroundBalanceNormalNegative: flash('$coral'),
  ballonGroundBalanceNormalNeutral: flash('$line'),
  groundLabelCombination: pill(30, '$ink', { stroke: '$line', width: 1.5 }),
  groundLabelWinner: pill(30, goldFace),
  handStrengthBg: pill(34, '$ink', { stroke: '$line', width: 1.5 }),
  chipLabelGround: pill(32, '#06231fb8'),
  chipLabelWin: pill(40, goldFace),
  bgTableKnockoutStatic: bounty('linear(#e2564b, #b5352f)', '$text'),
  bgTableKnockoutAdd: bounty(goldFace, '$onGold'),
  ...popout('skinSeatChatPopoutBg', { fill: '$text', stroke: '#cfd8ea', radius: 10 }),
  ...popout('skinSeatStraddlePopoutBg', { fill: '$panel2', stroke: '$gold', radius: 12 }),

  buttonTakeSeat: buttonStates({
    up: freeSeat('#5d739f', '#0e1628e6'),
    down: freeSeat('$mint', '$ink'),
    disabled: freeSeat('$line', '#0e1628b0'),
  }),
  ballonIconTakeSeat: seatIcon('plus-bold', '$pale'),
  ballonIconOpenSeat: seatIcon('armchair-fill', '#5d739f'),
  ballonIconReserved: seatIcon('hourglass-medium-fill'),
  buttonSeeCards: raisedButton(faces.action, { height: 80 }),

  iconNoteBallon: numbered(notes.map(note)),
  iconHudLuck: luck('clover-fill', '$mint'),
  iconHudUnluck: luck('cloud-rain-fill', '$sky'),
  throwableTargetBg: draw(
    160,
    164,
    rect(0, 0, 160, 164, 32, { fill: '$coral@22' }) +
      border(0, 0, 160, 164, 32, 4, { stroke: '$coral', 'stroke-dasharray': '14 9.3' }),
  ),
  burnCard,
};
