// Selects the chips for an amount and calculates their positions.
import { BigMath } from '../../core/math/BigMath';

export interface PileStyle {
  /** Chip values, in ascending order. */
  readonly values: readonly number[];
  /** Maximum number of chips in a column. */
  readonly stackLimit: number;
  /** Maximum number of columns. 0 means no limit. */
  readonly columnMax: number;
  /** Vertical distance between two chips. */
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

/** Maximum height of a column if the style sets no limit. */
const HIGHEST_COLUMN = 50;

/**
 * Returns the number of chips for each value, in descending order. An amount below the lowest value becomes
 * one chip.
 */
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

/** Places the chips of a column. The top chip is on a whole pixel, so that it is sharp. */
function column(values: readonly number[], centre: number, style: PileStyle): PlacedChip[] {
  const heightOf = (index: number) => Math.round((-index * style.step - style.chipHeight / 2) * 10) / 10;
  const top = heightOf(values.length - 1);
  const x = Math.round(centre - style.chipWidth / 2);
  return values.map((value, index) => ({ value, x, y: heightOf(index) - top + Math.round(top) }));
}

const repeat = (value: number, count: number) => Array.from({ length: count }, () => value);

/** Returns the chips in drawing order. With `structured`, each value has its own column. */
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
