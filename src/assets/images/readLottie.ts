import type { LottieDocument } from './LottieResource';

/** What a frame may come to: shapes and layers, counted as often as they are drawn. */
const MOST = 20_000;
/** Of a point of a path, beside a shape. */
const DETAIL = 0.05;

type Part = { readonly [field: string]: unknown };

const isPart = (value: unknown): value is Part => typeof value === 'object' && value !== null;

/**
 * A vector animation out of a file that anybody may have made: without its expressions, which are programs. Throws where
 * a few layers that draw each other would keep the page busy for ever.
 */
export function readLottie(source: ArrayBuffer): LottieDocument {
  const document = JSON.parse(new TextDecoder().decode(source), (key, value: unknown) =>
    key === 'x' && typeof value === 'string' ? undefined : value,
  ) as LottieDocument;
  const assets = new Map<unknown, number>();
  const [all, letters] = [document['assets'], document['chars']].map(list =>
    Array.isArray(list) ? (list as Part[]) : [],
  ) as [Part[], Part[]];
  /** Of the richest letter: any of them may be drawn again and again. */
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
    // What draws itself never ends.
    assets.set(id, Infinity);
    const cost = all.filter(asset => asset['id'] === id).reduce((sum, asset) => sum + costOf(asset), 0);
    assets.set(id, cost);
    return cost;
  }

  letter = Math.max(0, ...letters.map(costOf));
  costOf({ ...document, assets: undefined });
  return document;
}

/** A repeater draws what stands beside it again and again; the number may change on the way. */
function copiesBy(shape: unknown): number {
  if (!isPart(shape) || shape['ty'] !== 'rp') return 1;
  const numbers = JSON.stringify(shape['c'] ?? 0).match(/[\d.]+(e\+?\d+)?/g) ?? [];
  return Math.max(1, ...numbers.map(Number));
}
