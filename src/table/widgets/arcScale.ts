// Calculations for the round slider. Angles are in degrees and grow clockwise: 180 is left of the centre, 270
// is above it.

export interface Arc {
  readonly x: number;
  readonly y: number;
  readonly radius: number;
  readonly minAngle: number;
  readonly maxAngle: number;
}

export interface Stop {
  readonly amount: number;
  readonly angle: number;
}

/** Stops from the minimum to the maximum. There are always at least these two. */
export type Stops = readonly Stop[];

/** Range in which a stop attracts the thumb, as a part of its distance from the lower end. */
const ALLOW_PERCENT = 0.1;

/** Returns the stops. All except the maximum are evenly distributed over the lower half of the arc. */
export function spreadStops(amounts: readonly number[], { minAngle, maxAngle }: Arc): Stops {
  const last = amounts.length - 1;
  const step = (maxAngle - minAngle) / 2 / Math.max(last - 1, 1);
  return amounts.map((amount, index) => ({
    amount,
    angle: index === last ? maxAngle : minAngle + index * step,
  }));
}

/** Converts between angles and amounts. Linear between two stops, but with a curve before the last one. */
function across(
  stops: Stops,
  from: keyof Stop,
  to: keyof Stop,
  given: number,
  curve: (share: number) => number,
) {
  const last = stops.at(-1)!;
  if (given >= last[from]) return last[to];
  const index = stops.findIndex(stop => stop[from] > given);
  const [low, high] = [stops[index - 1], stops[index] ?? last];
  if (!low) return high[to];
  const share = (given - low[from]) / (high[from] - low[from]);
  return low[to] + (high[to] - low[to]) * (high === last ? curve(share) : share);
}

/** The steps are small above the pot, and large near all-in. */
export const amountAt = (stops: Stops, angle: number): number =>
  across(stops, 'angle', 'amount', angle, share => share ** 3);

export const angleOf = (stops: Stops, amount: number): number =>
  across(stops, 'amount', 'angle', amount, Math.cbrt);

export function attract(stops: Stops, angle: number): number {
  const lowest = stops[0]!.angle;
  return (
    stops.find(stop => Math.abs(angle - stop.angle) < (stop.angle - lowest) * ALLOW_PERCENT)?.angle ?? angle
  );
}

/** Returns the angle at a height. Above and below the circle, returns the nearest end. */
export function angleAtHeight({ y, radius, minAngle, maxAngle }: Arc, height: number): number {
  const sine = Math.min(Math.max((height - y) / radius, -1), 1);
  return Math.min(Math.max(180 - (Math.asin(sine) * 180) / Math.PI, minAngle), maxAngle);
}
