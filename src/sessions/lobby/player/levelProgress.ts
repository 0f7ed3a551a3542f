// The player's progress to the next level.
import { BigMath } from '../../../core/math/BigMath';
import type { LevelPrize } from './levelPrizes';

/** One level of the operator. -1 means that the level doesn't have this condition. */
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

/** The player's level, and the comp points that they earned in each period. */
export type LevelData = { readonly priority: number } & Readonly<
  Record<(typeof EARNED)[keyof typeof EARNED], number>
>;

export interface LevelProgress {
  min: 0;
  max: number;
  current: number;
  level: number;
  /** Prizes for changes of the level that the player hasn't seen yet. */
  obtainedPrizes: LevelPrize[];
  /** Set if the operator assigned the level manually. Then there is no progress to the next level. */
  manual?: true;
  maxMaintain?: number;
  currentMaintain?: number;
  isLastLevel?: boolean;
  prizes?: LevelPrize[];
  nextLevel?: number | '';
}

const earnedIn = (data: LevelData, period: string) => data[EARNED[period as keyof typeof EARNED]] ?? 0;

/**
 * Returns the player's progress, and the points towards the next level and towards keeping this one. `rows` must not
 * be empty.
 */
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
  // The server raises the level later. Until then, the bar must not look full.
  if (points > goal) return { current: max - 1, max };
  return points >= offset ? { current: BigMath.sum(points, -offset), max } : { current: points, max: goal };
}
