/** Column width settings. A column without a percentage keeps its width. */
export interface Column {
  readonly width: number;
  readonly percentWidth: number;
  readonly minWidth: number;
  readonly maxWidth: number;
}

export interface Fitting {
  readonly widths: number[];
  /** False if all columns are fixed or at their limits. The row may then be too wide or too narrow. */
  readonly fills: boolean;
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
const hundredths = (value: number) => Math.round(value * 100) / 100;

/** Returns undefined if the fixed columns alone are too wide. */
export function fitColumns(width: number, columns: readonly Column[]): Fitting | undefined {
  const widths = columns.map(column => (column.percentWidth ? 0 : column.width));
  if (sum(widths) > width) return undefined;
  const held = minMaxFit(width - sum(widths), columns, widths);
  const last = columns.findLastIndex((column, i) => column.percentWidth && !held.has(i));
  if (last >= 0) widths[last]! += width - sum(widths);
  return { widths, fills: last >= 0 };
}

/** Calculates the widths of the percentage columns. Returns the columns that are at a limit. */
function minMaxFit(scalable: number, columns: readonly Column[], widths: number[]): Set<number> {
  const held = new Set<number>();
  let percents = sum(columns.map(column => column.percentWidth));
  // With some limits, columns would be held and released forever. After this number of releases, held columns
  // stay held.
  let releases = columns.length ** 2;
  for (let i = 0; i < columns.length; i++) {
    const { percentWidth: percent, minWidth, maxWidth } = columns[i]!;
    if (!percent) continue;
    const [room, total] = held.has(i) ? [scalable + widths[i]!, percents + percent] : [scalable, percents];
    const share = Math.round((room * percent) / total);
    const allowed = share < minWidth ? minWidth : Math.min(share, maxWidth);
    if (held.has(i)) {
      if (allowed !== share || releases-- <= 0) continue;
      held.delete(i);
      [scalable, percents] = [room, total];
    } else {
      widths[i] = allowed;
      if (allowed === share) continue;
      held.add(i);
      [scalable, percents] = [room - allowed, total - percent];
    }
    i = -1;
  }
  return held;
}

/** Distributes the total percentage of these columns again, in proportion to their widths. */
export function percentsByWidth(columns: readonly Column[]): number[] {
  const total = sum(columns.map(column => column.percentWidth));
  const width = sum(columns.map(column => column.width));
  if (!width) return columns.map(column => column.percentWidth);
  const others = columns.slice(0, -1).map(column => hundredths((total * column.width) / width));
  return [...others, hundredths(total - sum(others))];
}

/** Returns the range for the boundary between two neighbours, measured from the left edge of the left one. */
export function boundaryRange(left: Column, right: Column): [min: number, max: number] {
  const both = left.width + right.width;
  return [Math.max(left.minWidth, both - right.maxWidth), Math.min(left.maxWidth, both - right.minWidth)];
}
