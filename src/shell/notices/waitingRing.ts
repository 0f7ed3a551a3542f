const TURN = 2 * Math.PI;
/**
 * Angles in radians: a segment lights up within `RISE` before the head, and its two layers fade within `FADE`
 * behind it.
 */
const RISE = Math.PI / 12;
const FADE = { base: Math.PI, highlight: Math.PI / 5 };

/**
 * Returns the alpha of one layer of a segment. `anchor` is the angle of the segment, `angle` that of the
 * ring's head.
 */
export function segmentAlpha(angle: number, anchor: number, layer: keyof typeof FADE): number {
  const behind = (((angle - anchor) % TURN) + TURN) % TURN;
  const part = behind < TURN - behind ? behind / FADE[layer] : (TURN - behind) / RISE;
  return Math.max(0, 1 - part ** 2);
}
