const TURN = 2 * Math.PI;
/** Radians over which a segment lights up before the head, and over which its two layers fade behind it. */
const RISE = Math.PI / 12;
const FADE = { base: Math.PI, highlight: Math.PI / 5 };

/** How bright a layer of the segment at `anchor` is while the ring's head stands at `angle`. */
export function segmentAlpha(angle: number, anchor: number, layer: keyof typeof FADE): number {
  const behind = (((angle - anchor) % TURN) + TURN) % TURN;
  const part = behind < TURN - behind ? behind / FADE[layer] : (TURN - behind) / RISE;
  return Math.max(0, 1 - part ** 2);
}
