// Selects the animation for a throw and calculates its path.
import type { PointData } from 'pixi.js';

export const ThrowAnimationPosition = {
  LEFT_SIDE: 'leftSide',
  RIGHT_SIDE: 'rightSide',
  CENTRAL_AREA: 'centralArea',
} as const;
export const ThrowAnimationDirection = { LEFT: 'left', RIGHT: 'right' } as const;
export const SimpleThrowTrajectory = { LINEAR: 'linear', BEZIER: 'bezier' } as const;
export const SimpleThrowEase = { LINEAR: 'linear', SINE: 'sine', QUAD: 'quad' } as const;

export interface Area extends PointData {
  readonly width: number;
  readonly height: number;
}

/** Words in the names of animations. */
export interface ThrowKey {
  readonly position: string;
  readonly direction: string;
  readonly distance: string;
}

export interface TimedEvent {
  readonly name: string;
  readonly time?: number;
}

const { LEFT_SIDE, RIGHT_SIDE, CENTRAL_AREA } = ThrowAnimationPosition;
const { LEFT, RIGHT } = ThrowAnimationDirection;
const THROW_OFFSET_FOR_DIRECTION = 30;
const SCREEN_OFFSET_FOR_DIRECTION = 200;
const THROW_DISTANCES = { long: 674, medium: 401, short: 171 };
const MIRRORED: Readonly<Record<string, string>> = {
  [LEFT]: RIGHT,
  [RIGHT]: LEFT,
  [LEFT_SIDE]: RIGHT_SIDE,
  [RIGHT_SIDE]: LEFT_SIDE,
};
const CURVINESS = 1.5;

export const centreOf = ({ x, y, width, height }: Area): PointData => ({
  x: x + width / 2,
  y: y + height / 2,
});

export function getAnimationPriority(from: Area, to: Area, stageWidth: number, scale: number): ThrowKey {
  const band = SCREEN_OFFSET_FOR_DIRECTION * scale;
  const length = Math.hypot(from.x - to.x, from.y - to.y) / scale;
  const [distance] = Object.entries(THROW_DISTANCES).reduce((best, next) =>
    Math.abs(next[1] - length) < Math.abs(best[1] - length) ? next : best,
  );
  const leftOrMiddle = to.x < band ? LEFT_SIDE : CENTRAL_AREA;
  return {
    position: stageWidth - to.x - to.width < band ? RIGHT_SIDE : leftOrMiddle,
    direction: from.x - to.x > THROW_OFFSET_FOR_DIRECTION ? LEFT : RIGHT,
    distance,
  };
}

/**
 * Returns the best animation. A matching word counts 2, a mirrored one counts 1. The first of several equal
 * ones wins.
 */
export function chooseAnimation(names: readonly string[], key: ThrowKey) {
  let best: { name: string; flip: boolean } | undefined;
  let most = -1;
  for (const name of names) {
    const words = name.split('-');
    const points = [key.position, key.direction, key.distance].map((word): number =>
      words.includes(word) ? 2 : Number(words.some(own => own === MIRRORED[word])),
    );
    const score = points.reduce((sum, each) => sum + each);
    if (score > most) [best, most] = [{ name, flip: points.includes(1) }, score];
  }
  return best;
}

/** Returns "from" for "position=from". Undefined for other events. */
export function positionOf(eventName: string): string | undefined {
  const [kind, value] = eventName.split('=');
  return kind === 'position' ? value : undefined;
}

/** Returns the start, the end and the duration in seconds. */
export function readFlight(events: readonly TimedEvent[], from: Area, to: Area) {
  const [first, second] = events.filter(({ name }) => positionOf(name) !== undefined);
  return {
    start: !first || positionOf(first.name) === 'from' ? from : to,
    end: !second || positionOf(second.name) === 'to' ? to : from,
    time: second ? (second.time ?? 0) - (first?.time ?? 0) : 0,
  };
}

/**
 * Returns the points of a curved throw. The middle point is above the higher seat. Its height increases with
 * the distance.
 */
export function getBezierPath(from: Area, to: Area, scale: number): [PointData, PointData, PointData] {
  const upper = from.y <= to.y ? from : to;
  const side = (from.x <= to.x ? 1 : -1) * (from.y <= to.y ? 1 : -1);
  const across = Math.abs(from.x - to.x);
  const flatness = across / (Math.hypot(across, from.y - to.y) || 1);
  const { x, y } = centreOf(upper);
  const middle = {
    x: x + (across / 2) * flatness * side,
    y: y - (upper.height * across) / (THROW_DISTANCES.long * scale),
  };
  return [centreOf(from), middle, centreOf(to)];
}

/** Returns the curve in the format of the tween library. */
export const curveOf = (path: PointData[]) => ({ path, curviness: CURVINESS, fromCurrent: false });
