// How far the player is on the way to the next level.
import { BigMath } from '../../../core/math/BigMath';
import type { LevelPrize } from './levelPrizes';

/** One level of the operator's ladder. Conditions that it doesn't have are -1. */
export interface LevelRow {
  readonly priority: number;
  readonly obtain: number;
  readonly period: string;
  readonly date: number;
  readonly maintain: number;
  readonly maintainPeriod: string;
  readonly prizes: LevelPrize[];
}

const EARNED = {
  HOURLY: 'earnedHour',
  DAILY: 'earnedDay',
  WEEKLY: 'earnedWeek',
  MONTHLY: 'earnedMonth',
  QUARTERLY: 'earnedQuarter',
  YEARLY: 'earnedYear',
  ERA: 'earnedEra',
} as const;

/** The player's level, and the comp points earned in each period. */
export type LevelData = { readonly priority: number } & Readonly<
  Record<(typeof EARNED)[keyof typeof EARNED], number>
>;

export interface LevelProgress {
  min: 0;
  max: number;
  current: number;
  level: number;
  /** What changes of the level have brought, until the player has seen it. */
  obtainedPrizes: LevelPrize[];
  /** The operator gave the level by hand: there is no way to the next. */
  manual?: true;
  maxMaintain?: number;
  currentMaintain?: number;
  isLastLevel?: boolean;
  prizes?: LevelPrize[];
  nextLevel?: number | '';
}

const earnedIn = (data: LevelData, period: string) => data[EARNED[period as keyof typeof EARNED]] ?? 0;

/** `rows` is not empty. The points are what counts towards the next level and towards keeping this one. */
export function levelProgress(rows: readonly LevelRow[], data: LevelData) {
  const last = rows.length - 1;
  const found = rows.findIndex(({ priority }) => priority === data.priority);
  const isLastLevel = found === last;
  const nextIndex = found < 0 ? last : Math.min(found + 1, last);
  const [own, next] = [rows[nextIndex - 1], rows[nextIndex]!];
  const points = { obtain: earnedIn(data, next.period), maintain: earnedIn(data, next.maintainPeriod) };
  const offset = own?.period === next.period ? own.obtain : 0;
  const kept = !own || points.maintain >= own.maintain;
  return {
    points,
    progress: {
      ...barOf(points.obtain, next.obtain, offset, isLastLevel),
      maxMaintain: kept ? 0 : own.maintain,
      currentMaintain: kept ? 0 : points.maintain,
      isLastLevel,
      prizes: isLastLevel ? [] : next.prizes,
      nextLevel: isLastLevel ? ('' as const) : next.priority,
    },
  };
}

function barOf(
  points: number,
  goal: number,
  offset: number,
  isLastLevel: boolean,
): { current: number; max: number } {
  if (isLastLevel) return { current: Math.max(1, goal), max: Math.max(1, goal) };
  const max = BigMath.sum(goal, -offset);
  // The level comes with the server's next round: until then the bar is not quite full.
  if (points > goal) return { current: max - 1, max };
  return points >= offset ? { current: BigMath.sum(points, -offset), max } : { current: points, max: goal };
}
