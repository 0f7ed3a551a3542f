// Calculates the positions of rows and descriptions for the playing style block.
import type { Padding } from '../../core/geometry/Padding';

export interface Line {
  /** Returns the size with a maximum width. 0 or less means no limit. */
  measure(maxWidth: number): { readonly width: number; readonly height: number };
  readonly kind: 'row' | 'title' | 'description';
}

export interface StyleMetrics {
  readonly padding: Pick<Padding, 'top' | 'left' | 'right' | 'bottom' | 'gap'>;
  readonly descriptionGap: number;
  /** Lines that start above the bottom of the info button must leave space for it. */
  readonly buttonBottom: number;
  readonly buttonWidth: number;
  readonly minWidth: number;
  readonly maxWidth: number;
  readonly minHeight: number;
}

export interface StylePlan {
  /** Size of the block. */
  readonly width: number;
  readonly height: number;
  /** The background, which is larger than the block while the descriptions are visible. */
  readonly top: number;
  readonly groundHeight: number;
  /** The top of each line. */
  readonly tops: readonly number[];
}

/** Arranges lines below each other. Without `expanded`, descriptions take no space. */
function stack(lines: readonly Line[], metrics: StyleMetrics, limit: number, expanded: boolean) {
  const { padding, descriptionGap, buttonBottom, buttonWidth, minWidth, minHeight } = metrics;
  let [y, width] = [padding.top, minWidth];
  const tops = lines.map(({ measure, kind }) => {
    const top = y;
    const allowance = y < buttonBottom ? buttonWidth + padding.gap : 0;
    const size = measure(limit - allowance);
    if (!expanded && kind !== 'row') return top;
    y += size.height + (kind === 'description' ? descriptionGap : padding.gap);
    width = Math.max(width, size.width + allowance + padding.left + padding.right);
    return top;
  });
  const height = Math.max(minHeight, y + padding.bottom - (expanded ? descriptionGap : padding.gap));
  return { width, height, tops };
}

/**
 * The block keeps its size without descriptions. If they are open, the background becomes larger than the
 * block.
 */
export function animatedPlan(
  lines: readonly Line[],
  metrics: StyleMetrics,
  open: boolean,
  upward: boolean,
): StylePlan {
  const side = metrics.padding.left + metrics.padding.right;
  const rows = lines.filter(({ kind }) => kind === 'row');
  const { width, height } = stack(rows, metrics, metrics.maxWidth && metrics.maxWidth - side, false);
  const shown = stack(lines, metrics, width - side, open);
  const top = open && upward ? height - shown.height : 0;
  return { width, height, top, groundHeight: shown.height, tops: shown.tops.map(y => y + top) };
}

/** The descriptions always have space inside the block. */
export function staticPlan(lines: readonly Line[], metrics: StyleMetrics): StylePlan {
  const side = metrics.padding.left + metrics.padding.right;
  const plan = stack(lines, metrics, metrics.maxWidth && metrics.maxWidth - side * 2, true);
  return { ...plan, top: 0, groundHeight: plan.height };
}
