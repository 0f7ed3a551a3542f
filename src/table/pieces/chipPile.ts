// Which chips make up an amount, and where they lie.
import { BigMath } from '../../core/math/BigMath';

export interface PileStyle {
  /** The denominations, the smallest first. */
  readonly values: readonly number[];
  /** The most chips in a column. */
  readonly stackLimit: number;
  /** The most columns; 0 for any number. */
  readonly columnMax: number;
  /** From one chip up to the next. */
  readonly step: number;
  readonly columnGap: number;
  readonly chipWidth: number;
  readonly chipHeight: number;
}

export interface PlacedChip {
  readonly value: number;
  readonly x: number;
  readonly y: number;
}

/** Holds for columns side by side whose style sets no limit. */
const HIGHEST_COLUMN = 50;

/** How many chips of which denomination, the largest first. What is less than any chip still shows as one. */
export function countChips(amount: number, values: readonly number[]): [value: number, count: number][] {
  let rest = amount;
  return values.toReversed().flatMap((value): [number, number][] => {
    if (rest < value && value !== values[0]) return [];
    let count = BigMath.floor(BigMath.divide(rest, value));
    rest = BigMath.sum(rest, -BigMath.multiply(count, value));
    if (value === values[0] && !count && rest > 0) count = 1;
    return count ? [[value, count]] : [];
  });
}

/** The top chip lies on a whole pixel, so that its face is sharp. */
function column(values: readonly number[], centre: number, style: PileStyle): PlacedChip[] {
  const heightOf = (index: number) => Math.round((-index * style.step - style.chipHeight / 2) * 10) / 10;
  const top = heightOf(values.length - 1);
  const x = Math.round(centre - style.chipWidth / 2);
  return values.map((value, index) => ({ value, x, y: heightOf(index) - top + Math.round(top) }));
}

const repeat = (value: number, count: number) => Array.from({ length: count }, () => value);

/** The chips in drawing order: in one column, or, when `structured`, in one for each denomination. */
export function pileChips(amount: number, structured: boolean, style: PileStyle): PlacedChip[] {
  const { stackLimit, columnMax, columnGap } = style;
  const counts = countChips(amount, style.values);
  if (!structured) {
    const chips = counts.flatMap(([value, count]) => repeat(value, Math.min(count, stackLimit)));
    return column(chips.slice(0, stackLimit), 0, style);
  }
  const shown = counts.slice(0, columnMax || undefined).toReversed();
  return shown.flatMap(([value, count], index) => {
    const centre = columnGap * (index - (shown.length - 1) / 2);
    return column(repeat(value, Math.min(count, stackLimit || HIGHEST_COLUMN)), centre, style);
  });
}
