// The sounds of the tables and the lobby. They are short, soft and easy to recognise.
import { sound } from '../kit/packs.mjs';

/** Returns notes one after another, with `step` seconds between them. */
const run = (instrument, pitches, step, start = 0, gain = 1) =>
  pitches.map((pitch, index) => [instrument, start + index * step, pitch, gain]);

/** Returns the sound of falling chips. The times are slightly irregular, to sound natural. */
const chips = (count, step, start = 0) =>
  Array.from({ length: count }, (_, index) => [
    'chip',
    start + index * step + ((index * 37) % 5) * 0.006,
    2300 + ((index * 53) % 7) * 170,
    0.6 + ((index * 29) % 4) * 0.13,
  ]);

/**
 * Returns one card as two notes: a slide, then a knock 0.085 s later at a quarter of the gain. A
 * note is an array of instrument, start in seconds, pitch, gain and, for some instruments, a fifth
 * value. The result is a list, so scores with several cards use `flatMap` to keep their notes in
 * one flat array. For example, card(0.12) has its slide at 0.12 and its knock at 0.205. In
 * `soundBeforeDealingCards`, cards follow every 0.055 s, so the knock of each card comes after the
 * slide of the next one, and the gain rises from 0.6 to 0.9.
 */
const card = (start = 0, gain = 1) => [
  ['slide', start, 2600, gain, [0.11, 5200]],
  ['knock', start + 0.085, 210, gain * 0.25],
];

/**
 * The keys become the ids of the sounds. Pitches are numbers or note names. `chips` varies its
 * notes with remainders instead of random numbers, so the result is the same on each run: chips(3,
 * 0.05) starts at 0, 0.062 and 0.124 with pitches 2300, 2980 and 2470. A step of 0 in `run` gives
 * a chord, as in `soundWindfall`, which also scales the gain of its chips afterwards because
 * `chips` has no parameter for it. Exponents above 1 widen the gaps towards the end, so
 * `windfallCycleStop` slows down until its last tick at 1.7 s, before the knock at 1.85 s.
 */
const scores = {
  // Cards
  soundCardsDealt: { notes: card(), loudness: 0.4, room: 0.05 },
  soundCardDeal: { notes: card(), loudness: 0.45, room: 0.05 },
  soundCardSelect: {
    notes: [
      ['slide', 0, 3200, 1, [0.07, 5200]],
      ['wood', 0.04, 900, 0.4],
    ],
    loudness: 0.4,
  },
  'sound-burnCard-start': {
    notes: [
      ['slide', 0, 900, 0.8, [0.35, 4200]],
      ...[0.08, 0.17, 0.23, 0.36].map(time => ['wood', time, 1900, 0.25]),
      ['slide', 0.35, 3600, 0.6, [0.4, 700]],
    ],
    loudness: 0.4,
  },
  soundFold: { notes: [['slide', 0, 4200, 1, [0.2, 1500]]], loudness: 0.35, room: 0.05 },
  soundBeforeDealingCards: {
    notes: [0, 1, 2, 3, 4, 5, 6].flatMap(i => card(i * 0.055, 0.6 + i * 0.05)),
    loudness: 0.45,
  },
  soundAnimationDealingCards: { notes: [0, 1, 2].flatMap(i => card(i * 0.12)), loudness: 0.45 },

  // Chips and actions
  soundCheck: {
    notes: [
      ['knock', 0, 190],
      ['knock', 0.13, 175, 0.8],
    ],
    loudness: 0.6,
    room: 0.06,
  },
  soundBet: { notes: chips(3, 0.05), loudness: 0.5, room: 0.06 },
  soundRaise: { notes: chips(6, 0.045), loudness: 0.55, room: 0.06 },
  soundChipsMovedToPot: {
    notes: [['slide', 0, 1800, 0.7, [0.3, 3400]], ...chips(7, 0.035, 0.08)],
    loudness: 0.45,
  },
  soundChipsMovedFromPot: {
    notes: [...chips(9, 0.04), ['slide', 0.1, 3400, 0.6, [0.34, 1800]]],
    loudness: 0.5,
  },
  soundOtherActions: {
    notes: [
      ['wood', 0, 700],
      ['wood', 0.07, 940, 0.7],
    ],
    loudness: 0.4,
  },
  soundButton: {
    notes: [
      ['wood', 0, 1050],
      ['knock', 0, 320, 0.5],
    ],
    loudness: 0.35,
    room: 0,
  },

  // These replace spoken words and follow the sound of the chips. Higher stakes have more and higher notes.
  voiceFold: { notes: run('marimba', ['E4', 'C4'], 0.09, 0, 0.8), loudness: 0.22, room: 0.05 },
  voiceCheck: { notes: [['marimba', 0.13, 'G4']], loudness: 0.2, room: 0.05 },
  voiceCall: { notes: run('pluck', ['C5', 'C5'], 0.1, 0.08), loudness: 0.24 },
  voiceBet: { notes: run('pluck', ['G4', 'C5'], 0.1, 0.08), loudness: 0.28 },
  voiceRaise: { notes: run('pluck', ['G4', 'C5', 'E5'], 0.08, 0.1), loudness: 0.32 },
  voiceReRaise: { notes: run('pluck', ['G4', 'C5', 'E5', 'A5'], 0.07, 0.1), loudness: 0.36 },
  voiceAllIn: {
    notes: [['knock', 0.08, 98], ...run('bell', ['C4', 'G4', 'D5', 'G5'], 0.07, 0.08, 0.6)],
    loudness: 0.45,
  },

  // Turn and time
  soundAttention: {
    notes: [
      ['marimba', 0, 'E5'],
      ['marimba', 0.13, 'B5'],
    ],
    loudness: 0.6,
  },
  soundTimeWarning: { notes: run('marimba', ['A5', 'A5', 'A5'], 0.16), loudness: 0.6 },
  // This sound repeats endlessly. The MP3 is one frame (0.036 s) longer than its notes, so it is 1.008 s
  // long, with the second beat in the middle.
  soundMetronome: {
    notes: [
      ['wood', 0, 1250],
      ['wood', 0.504, 980, 0.8],
    ],
    loudness: 0.35,
    room: 0,
    length: 0.972,
  },

  // Messages
  soundChatMessage: {
    notes: [
      ['pluck', 0, 'G5', 0.8],
      ['pluck', 0.08, 'D6'],
    ],
    loudness: 0.35,
  },
  soundChatEmoji: {
    notes: [
      ['pluck', 0, 'C6'],
      ['slide', 0, 900, 0.5, [0.12, 2600]],
    ],
    loudness: 0.35,
  },
  soundSystemMessage: {
    notes: [
      ['bell', 0, 'A4', 0.8],
      ['bell', 0.14, 'E5', 0.7],
    ],
    loudness: 0.5,
  },

  // Panels and pickers
  soundPanelOpen: { notes: [['slide', 0, 700, 1, [0.16, 2400]]], loudness: 0.25, room: 0.04 },
  soundPanelClose: { notes: [['slide', 0, 2400, 1, [0.14, 700]]], loudness: 0.25, room: 0.04 },
  soundItemHover: { notes: [['wood', 0, 1600]], loudness: 0.18, room: 0 },
  soundItemSlide: { notes: [['slide', 0, 1500, 1, [0.09, 2600]]], loudness: 0.22, room: 0 },
  soundItemSelection: {
    notes: [
      ['pluck', 0, 'E5'],
      ['pluck', 0.05, 'A5', 0.8],
    ],
    loudness: 0.35,
  },
  soundThrow: { notes: [['slide', 0, 500, 1, [0.36, 3200]]], loudness: 0.4 },

  // Open-face tables
  soundChinese: { notes: run('marimba', ['A4', 'C5', 'E5'], 0.1), loudness: 0.5 },
  soundNewRoundOpen: { notes: run('marimba', ['D5', 'A5'], 0.12), loudness: 0.5 },
  soundScoresShow: { notes: run('pluck', ['C5', 'E5', 'G5'], 0.07), loudness: 0.45 },
  soundRoyalty: { notes: [...run('bell', ['C5', 'E5', 'G5', 'C6'], 0.08, 0, 0.7)], loudness: 0.5 },
  soundFantasyWin: {
    notes: [
      ...run('marimba', ['C5', 'E5', 'G5', 'C6', 'E6'], 0.09),
      ...run('bell', ['G5', 'C6', 'E6'], 0.02, 0.5, 0.5),
    ],
    loudness: 0.6,
  },
  soundHandCrash: {
    notes: [
      ['knock', 0, 110],
      ['slide', 0, 2200, 0.5, [0.3, 400]],
      ...run('marimba', ['D#4', 'D4'], 0.14, 0.05, 0.6),
    ],
    loudness: 0.55,
  },

  // Prizes
  windfallStart: {
    notes: [
      ...Array.from({ length: 22 }, (_, i) => ['wood', (i / 22) ** 1.5 * 1.9, 900 + i * 28, 0.5]),
      ['soft', 0, 'G3', 0.3, 1.8],
    ],
    loudness: 0.45,
  },
  windfallCycle: {
    notes: Array.from({ length: 30 }, (_, i) => ['wood', i * 0.08, 1400 + (i % 3) * 90, 0.5 - i * 0.008]),
    loudness: 0.35,
  },
  windfallCycleStop: {
    notes: [
      ...Array.from({ length: 9 }, (_, i) => ['wood', (i / 8) ** 1.6 * 1.7, 1300 - i * 40, 0.6]),
      ['knock', 1.85, 150],
    ],
    loudness: 0.45,
  },
  soundWindfall: {
    notes: [
      ...run('bell', ['G4', 'C5', 'E5', 'G5', 'C6'], 0.07, 0, 0.7),
      ...run('bell', ['C5', 'E5', 'G5'], 0, 0.45, 0.5),
      ...chips(10, 0.05, 0.5).map(([name, at, note, gain]) => [name, at, note, gain * 0.35]),
    ],
    loudness: 0.6,
  },
  soundAnimationClickingButton: {
    notes: [
      ['marimba', 0, 'C5'],
      ['wood', 0, 1100, 0.5],
    ],
    loudness: 0.45,
  },
  soundAnimationWaitingForSelection: {
    notes: [...run('pluck', ['E5', 'G5', 'B5', 'G5'], 0.25, 0, 0.6), ['soft', 0, 'E4', 0.3, 0.8]],
    loudness: 0.3,
    length: 1,
    room: 0,
  },
  soundAnimationWaitingForSelectionPressing: {
    notes: [['soft', 0, 'E4', 0.5, 0.3], ...run('pluck', ['E5', 'F#5', 'G5', 'A5'], 0.09, 0, 0.7)],
    loudness: 0.4,
  },
};

/**
 * Turns each score into a pack entry for the theme "com", in the order of the keys above. `sound`
 * is called with two arguments, so each entry has the default type "sound". The score is passed on
 * as it is: where `room` or `length` is left out, no default is filled in here, and a `room` of 0
 * differs from a missing one. Renaming a key changes the id of the entry, and a repeated key would
 * silently replace the earlier score, because an object literal keeps only the last value.
 */
export default { com: Object.entries(scores).map(([id, score]) => sound(id, score)) };
