/** Rows with heights of their own, and a gap between them. */
export interface HeightMap {
  readonly length: number;
  readonly gap: number;
  heightAt(index: number): number;
}

/** The rows that a view touches. */
export interface RowSpan {
  start: number;
  count: number;
  /** Of the first of them. */
  top: number;
}

/** Fills the span for a view from `top` to `bottom`; one below all rows touches none. */
export function findSpan(map: HeightMap, top: number, bottom: number, span: RowSpan): RowSpan {
  let index = 0;
  let y = 0;
  while (index < map.length && y + map.heightAt(index) <= top) y += map.heightAt(index++) + map.gap;
  span.start = index;
  span.top = y;
  while (index < map.length && (y < bottom || index === span.start)) y += map.heightAt(index++) + map.gap;
  span.count = index - span.start;
  return span;
}

/** Where a row begins; for the length of the map, where one more would. */
export function rowTop(map: HeightMap, row: number): number {
  let y = 0;
  for (let index = 0; index < row && index < map.length; index++) y += map.heightAt(index) + map.gap;
  return y;
}
