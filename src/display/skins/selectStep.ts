export type StepSide = 'width' | 'height';

/** Returns the index of the step that fits a size in pixels. Steps must be in ascending order. */
export function selectStep(
  steps: readonly Readonly<Record<StepSide, number>>[],
  value: number,
  scope = 0.5,
  side: StepSide = 'width',
): number {
  const above = steps.findIndex(step => step[side] > value);
  if (above < 0) return Math.max(0, steps.length - 1);
  if (above === 0) return 0;
  const lower = steps[above - 1]![side];
  return value - lower < (steps[above]![side] - lower) * scope ? above - 1 : above;
}
