/** Rows with different heights and a gap between them. */
export interface HeightMap {
  readonly length: number;
  readonly gap: number;
  heightAt(index: number): number;
}

/** The rows that are at least partly visible. */
export interface RowSpan {
  start: number;
  count: number;
  /** The top of the first row. */
  top: number;
}

/** Sets the span of the rows between `top` and `bottom`. It is empty if the view is below all rows. */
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

/** Returns the top of a row. If `row` is the length of the map, returns the top of the next new row. */
export function rowTop(map: HeightMap, row: number): number {
  let y = 0;
  for (let index = 0; index < row && index < map.length; index++) y += map.heightAt(index) + map.gap;
  return y;
}
