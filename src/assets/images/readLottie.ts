import type { LottieDocument } from './LottieResource';

/** Maximum cost of drawing one frame. A shape or a layer costs 1 each time it is drawn. */
const MOST = 20_000;
/** Cost of a point in a path, compared with a shape. */
const DETAIL = 0.05;

type Part = { readonly [field: string]: unknown };

const isPart = (value: unknown): value is Part => typeof value === 'object' && value !== null;

/**
 * Reads a vector animation from a file that anyone may have made. Removes its expressions, because they are
 * programs.
 * Throws an error if drawing costs too much, because a few layers that draw each other can block the page
 * forever.
 */
export function readLottie(source: ArrayBuffer): LottieDocument {
  const document = JSON.parse(new TextDecoder().decode(source), (key, value: unknown) =>
    key === 'x' && typeof value === 'string' ? undefined : value,
  ) as LottieDocument;
  const assets = new Map<unknown, number>();
  const [all, letters] = [document['assets'], document['chars']].map(list =>
    Array.isArray(list) ? (list as Part[]) : [],
  ) as [Part[], Part[]];
  /** Cost of the most complex letter. It is used for all letters, because any of them may be repeated. */
  let letter = 0;

  function costOf(part: Part): number {
    let cost = 'ty' in part ? 1 : DETAIL;
    for (const [name, value] of Object.entries(part)) {
      if (name === 'refId') cost += costOfAsset(value);
      else if (isPart(value)) cost += costOf(value);
      else if (name === 't' && typeof value === 'string') cost += value.length * letter;
    }
    if (Array.isArray(part)) for (const shape of part) cost *= copiesBy(shape);
    if (!(cost <= MOST)) throw new Error('Too much to draw');
    return cost;
  }

  function costOfAsset(id: unknown): number {
    const known = assets.get(id);
    if (known !== undefined) return known;
    // A part that draws itself never ends.
    assets.set(id, Infinity);
    const cost = all.filter(asset => asset['id'] === id).reduce((sum, asset) => sum + costOf(asset), 0);
    assets.set(id, cost);
    return cost;
  }

  letter = Math.max(0, ...letters.map(costOf));
  costOf({ ...document, assets: undefined });
  return document;
}

/**
 * Returns how many times a repeater draws the shapes beside it. The number may be animated, so the highest
 * one counts.
 */
function copiesBy(shape: unknown): number {
  if (!isPart(shape) || shape['ty'] !== 'rp') return 1;
  const numbers = JSON.stringify(shape['c'] ?? 0).match(/[\d.]+(e\+?\d+)?/g) ?? [];
  return Math.max(1, ...numbers.map(Number));
}
