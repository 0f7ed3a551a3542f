// Where the rows and the descriptions of the game-style block stand.
import type { Padding } from '../../core/geometry/Padding';

export interface Line {
  /** Its size when it may be so wide; 0 or less is no limit. */
  measure(maxWidth: number): { readonly width: number; readonly height: number };
  readonly kind: 'row' | 'title' | 'description';
}

export interface StyleMetrics {
  readonly padding: Pick<Padding, 'top' | 'left' | 'right' | 'bottom' | 'gap'>;
  readonly descriptionGap: number;
  /** What begins above the info button's lower edge keeps clear of it. */
  readonly buttonBottom: number;
  readonly buttonWidth: number;
  readonly minWidth: number;
  readonly maxWidth: number;
  readonly minHeight: number;
}

export interface StylePlan {
  /** The block's own size. */
  readonly width: number;
  readonly height: number;
  /** The ground, which overflows the block when that is expanded. */
  readonly top: number;
  readonly groundHeight: number;
  /** Of each line. */
  readonly tops: readonly number[];
}

/** Lines one below the other; without `expanded`, descriptions take no room. */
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

/** The block keeps its collapsed size; expanded, its ground grows beyond it. */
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

/** Descriptions always have their room. */
export function staticPlan(lines: readonly Line[], metrics: StyleMetrics): StylePlan {
  const side = metrics.padding.left + metrics.padding.right;
  const plan = stack(lines, metrics, metrics.maxWidth && metrics.maxWidth - side * 2, true);
  return { ...plan, top: 0, groundHeight: plan.height };
}
