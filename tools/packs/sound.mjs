// Plays notes on simple instruments and saves them as MP3. A note has these values: instrument, start in
// seconds, pitch as a name or in hertz, volume, and a length or final pitch for some instruments.
import { Mp3Encoder } from '@breezystack/lamejs';

const RATE = 32000;
const { sin, exp, PI } = Math;
const wave = (frequency, time) => sin(2 * PI * frequency * time);

const STEPS = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };
const pitch = note => {
  if (typeof note === 'number') return note;
  const [, name, sharp, octave] = /^([A-G])(#?)(\d)$/.exec(note);
  return 440 * 2 ** ((STEPS[name] + (sharp ? 1 : 0) - 9) / 12 + Number(octave) - 4);
};

/** Returns a noise generator that is the same in every build. */
function noiseOf(seed) {
  let state = seed;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) | 0;
    return state / 2 ** 31;
  };
}

/** The instruments. Each one returns the length of a note and a function of the time since its start. */
const instruments = {
  marimba: f => [
    0.9,
    t =>
      wave(f, t) * exp(-t / 0.2) +
      0.3 * wave(f * 4, t) * exp(-t / 0.05) +
      0.08 * wave(f * 9.2, t) * exp(-t / 0.015),
  ],
  bell: f => [
    1.6,
    t =>
      sin(2 * PI * f * t + 1.6 * exp(-t / 0.3) * wave(f * 2.005, t)) * exp(-t / 0.45) * (1 - exp(-t / 0.002)),
  ],
  pluck: f => [
    0.6,
    t =>
      [1, 2, 3, 4, 5].reduce((sum, n) => sum + (wave(f * n, t) * exp((-t * n) / 0.16)) / n ** 1.4, 0) * 0.8,
  ],
  soft: (f, length = 0.5) => [
    length + 0.3,
    t =>
      (wave(f, t) + 0.2 * wave(f * 2, t)) *
      (1 - exp(-t / 0.03)) *
      (t < length ? 1 : exp((length - t) / 0.08)) *
      0.6,
  ],
  wood: f => [0.2, t => wave(f, t) * exp(-t / 0.022) + 0.4 * wave(f * 2.7, t) * exp(-t / 0.008)],
  knock: (f, _, noise) => [
    0.25,
    t =>
      sin(2 * PI * (f * t - f * 0.006 * exp(-t / 0.012))) * exp(-t / 0.04) + 0.25 * noise() * exp(-t / 0.003),
  ],
  chip: (f, _, noise) => [
    0.15,
    t =>
      [1, 1.48, 2.31, 3.07].reduce(
        (sum, n, i) => sum + (wave(f * n, t) * exp(-t / (0.026 - i * 0.005))) / (i + 1.5),
        0,
      ) +
      0.3 * noise() * exp(-t / 0.0015),
  ],
  /**
   * Noise with a gliding pitch, for cards, throws and panels. The last value of the note is [length, final
   * pitch].
   */
  slide: (f, [length, end], noise) => {
    let [low, band] = [0, 0];
    return [
      length,
      t => {
        const share = t / length;
        const cut = 2 * sin((PI * f * (end / f) ** share) / RATE);
        low += cut * band;
        band += cut * (noise() - low - 0.5 * band);
        return band * sin(PI * share ** 0.6) ** 2 * 1.4;
      },
    ];
  },
};

/** Adds the reverb of a small room. */
function addRoom(samples, amount) {
  const dry = samples.slice();
  for (const [seconds, feedback] of [
    [0.0297, 0.55],
    [0.0371, 0.52],
    [0.0411, 0.5],
  ]) {
    const delay = Math.round(seconds * RATE);
    const line = new Float32Array(samples.length);
    for (let i = delay; i < samples.length; i++) {
      line[i] = dry[i - delay] + line[i - delay] * feedback;
      samples[i] += line[i] * amount;
    }
  }
}

function play({ notes, loudness = 0.6, room = 0.12, length }) {
  const parts = notes.map(([name, start, note, gain = 1, extra], index) => {
    const [duration, voice] = instruments[name](pitch(note), extra, noiseOf(index * 7919 + 17));
    return { start, duration, voice, gain };
  });
  const end =
    length ?? Math.max(...parts.map(({ start, duration }) => start + duration)) + (room ? 0.25 : 0.02);
  const samples = new Float32Array(Math.round(end * RATE));
  for (const { start, duration, voice, gain } of parts) {
    const first = Math.round(start * RATE);
    const count = Math.min(Math.round(duration * RATE), samples.length - first);
    for (let i = 0; i < count; i++) {
      const fade = Math.min(1, (count - i) / 400, (i + 1) / 30);
      samples[first + i] += voice(i / RATE) * gain * fade;
    }
  }
  if (room) addRoom(samples, room);
  const peak = samples.reduce((max, value) => Math.max(max, Math.abs(value)), 0);
  // Cut off the silent end.
  const heard = length
    ? samples
    : samples.subarray(
        0,
        samples.findLastIndex(value => Math.abs(value) > peak / 300),
      );
  return heard.map((value, i) => ((value * loudness) / peak) * Math.min(1, (heard.length - i) / 1500));
}

export function sound({ id, type, score }) {
  const samples = Int16Array.from(play(score), value => Math.round(value * 32767));
  const encoder = new Mp3Encoder(1, RATE, 48);
  const pieces = [];
  for (let i = 0; i < samples.length; i += 1152)
    pieces.push(encoder.encodeBuffer(samples.subarray(i, i + 1152)));
  pieces.push(encoder.flush());
  const name = `${id}.mp3`;
  return [
    {
      files: { [name]: Buffer.concat(pieces.map(piece => Buffer.from(piece))) },
      entry: { name, type, id: name },
    },
  ];
}
