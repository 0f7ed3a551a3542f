import { PixelPadding } from '../../core/geometry/PixelPadding';
import { QVLog } from '../../core/log/QVLog';

/** Returns true if a point meets all conditions, such as "x>50". The numbers are percentages of the size. */
export function inHintArea(
  conditions: readonly string[],
  point: { readonly localX: number; readonly localY: number },
  size: { readonly width: number; readonly height: number },
): boolean {
  return conditions.every(condition => {
    const [at, length] = condition[0] === 'x' ? [point.localX, size.width] : [point.localY, size.height];
    const limit = (Number(condition.slice(2)) * length) / 100;
    return !((condition[1] === '>' && at < limit) || (condition[1] === '<' && at > limit));
  });
}

/** Parses how far a hit area extends beyond its control: "top|right|bottom|left". */
export function parseHitPadding(text: string, sender: object): PixelPadding | undefined {
  const parts = text.split('|');
  const [top, right, bottom, left] = parts;
  if (parts.length === 4) return new PixelPadding(top, left, right, bottom);
  QVLog.error(`Incorrect number of arguments in specialHitArea: ${parts.length} instead of 4`, sender);
  return undefined;
}
