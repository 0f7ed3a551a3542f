// What lies and stands on a table, besides cards and chips.
import { buttonStates, flat, pill, popout } from '../kit/controls.mjs';
import { atlas, image } from '../kit/packs.mjs';
import { border, circle, icon, rect } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';
import { carpets, tableLogo, tables } from './felt.mjs';

const AVATAR = 104;
const middle = AVATAR / 2;

const disc = (more, size = AVATAR) => draw(size, size, circle(size / 2, size / 2, size / 2, more));
const ring = (stroke, width = 5, more = {}) =>
  draw(
    AVATAR,
    AVATAR,
    circle(middle, middle, middle - width / 2, { fill: 'none', stroke, 'stroke-width': width, ...more }),
  );

const plate = (stroke, fill = 'linear(#202c4a, #151e34)') => flat(fill, { stroke, radius: 18, height: 76 });

/** A place that something may be put on: dashes keep their length only in a picture that does not stretch. */
const dashed = stroke =>
  draw(
    95,
    95,
    rect(0, 0, 95, 95, 16, { fill: '#0b112033' }) +
      border(0, 0, 95, 95, 16, 3, { stroke, 'stroke-dasharray': '9.2 7' }),
  );

const seatIcon = (name, fill = '$dim') => draw(56, 56, icon(`ph:${name}`, 0, 0, 56, { fill }));

/** Marks that a player gives others, in the colours of the note editor. */
const notes = [
  '#93a3c2',
  '#ff6f61',
  '#f0913a',
  '#f5c451',
  '#35d0a5',
  '#5aa9ff',
  '#7a6cf0',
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

const bubble = { fill: '#f3f6fc', stroke: '#cfd8ea', radius: 18 };

export default {
  com: [
    ...Object.entries(tables).map(([name, picture]) =>
      image(name, picture, { ratios: [1.5], lossless: name.includes('Shine') }),
    ),
    ...Object.entries(carpets).map(([name, picture]) =>
      image(name, picture, { ratios: [1], lossless: true }),
    ),
    atlas('Table', {
      skinLogo: tableLogo,

      skinSeatBallon: plate('#34466d'),
      skinSeatBallonDisable: plate('#26344f', 'linear(#18213a, #121a2d)'),
      skinSeatBallonMe: plate('$gold'),
      // One line: the invitation below a free seat.
      skinSeatBallonFree: flat('#1a2440', { stroke: '#34466d', radius: 18, height: 44 }),
      skinSeatAvatar: ring('#2c3c60'),
      ballonAvatarBackground: disc({ fill: 'linear(#3b4f7d, #22304f)' }),
      ballonAvatarDisabled: disc({ fill: '#0b1120a6' }),
      skinSeatTimerUsed: ring('#2c3c60'),
      // Frames: active, limit, out and empty, then the first three once more for the player's own seat.
      skinSeatTimerActive: numbered(
        ['$mint', '$gold', '$dim', '$line', '$mint', '$gold', '$dim'].map(fill => ring(fill, 6)),
      ),
      skinSeatTimerLight: draw(
        28,
        28,
        circle(14, 14, 12, { fill: 'radial(.5 .5 .5, #ffffff, #ffffff00)' }) +
          circle(14, 14, 4.5, { fill: '#ffffff' }),
      ),
      buttonTakeSeat: buttonStates({
        up: ring('$line', 4, { 'stroke-dasharray': '13 8.4', fill: '#0b112066' }),
        down: ring('$mint', 4, { 'stroke-dasharray': '13 8.4', fill: '#0b1120b0' }),
        disabled: ring('$line@50', 4, { 'stroke-dasharray': '13 8.4' }),
      }),
      ballonIconTakeSeat: seatIcon('plus-bold'),
      ballonIconOpenSeat: seatIcon('armchair-fill', '$line'),
      ballonIconReserved: seatIcon('hourglass-medium-fill'),
      iconNoteBallon: numbered(notes.map(note)),
      throwableTargetBg: ring('$coral', 4, { 'stroke-dasharray': '20 12' }),
      bgTableKnockout: pill(40, 'linear($coral, #c9413a)'),
      ...popout('skinSeatChatPopoutBg', bubble),
      ...popout('skinSeatStraddlePopoutBg', { fill: '#25334f', stroke: '$gold', radius: 18 }),

      potBg: pill(56, '#0b1120b8'),
      boardSlot: draw(
        92,
        129,
        border(0, 0, 92, 129, 10, 3, { stroke: '#ffffff2b', 'stroke-dasharray': '9 6.6' }) +
          rect(0, 0, 92, 129, 10, { fill: '#00000014' }),
      ),
      tableBar: draw(
        4,
        124,
        rect(0, 0, 4, 124, 0, { fill: '#0a0f1cd0' }) + rect(0, 122, 4, 2, 0, { fill: '#22304f' }),
        {
          slice: { x: [1, 3], y: [4, 118] },
        },
      ),
      tableAdd: buttonStates({
        up: dashed('#34466d'),
        down: dashed('$mint'),
        disabled: dashed('#34466d80'),
      }),
      tableTab: buttonStates({
        up: flat('linear(#28457c, #1b2f57)', { stroke: '#2c3c60', width: 3, radius: 16, height: 95 }),
        down: flat('#1b2f57', { stroke: '#2c3c60', width: 3, radius: 16, height: 95 }),
        disabled: flat('#1b2f5780', { stroke: '#2c3c6080', width: 3, radius: 16, height: 95 }),
        selected: flat('linear(#16806f, #0d5650)', { stroke: '$gold', width: 3, radius: 16, height: 95 }),
        selectedDown: flat('#0d5650', { stroke: '$gold', width: 3, radius: 16, height: 95 }),
        selectedDisabled: flat('#0d565080', { stroke: '$gold@50', width: 3, radius: 16, height: 95 }),
      }),
    }),
  ],
};
