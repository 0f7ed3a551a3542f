import type { Padding } from '../../core/geometry/Padding';
import type { IListCell } from '../contracts/listMarkers';

/** Cell of a grid. Cells announce additional abilities with markers. */
export interface GridCell extends IListCell {
  columnIndex: number;
}

/** Settings for the look of a grid, which its parts read. */
export interface GridLooks {
  readonly theme: string;
  readonly style: string;
  readonly skin: string;
  readonly cellSkin: string;
  readonly headerSkin: string;
  readonly headerVisible: boolean;
  readonly scrollBarButtonAction: string;
  readonly scrollBarButtonIcon: string;
  readonly cellDataSource: string;
  readonly showPlugBeforeLoad: boolean;
  hasSource(skin: string): boolean;
}

/** Sizes from the style of a grid, in scene units. */
export interface GridMeasures {
  readonly padding: Padding;
  /** 0 if the header row is hidden. */
  readonly headerHeight: number;
  readonly cellHeight: number;
  readonly rowGap: number;
  readonly columnGap: number;
  /**
   * The button above the scroll bar. If a length is 0, the button has the size of the scroll bar or of the
   * header row.
   */
  readonly button: {
    readonly x: number;
    readonly y: number;
    readonly width: number;
    readonly height: number;
  };
}

/**
 * Returns the suffix of the skin for a column at the edge, or an empty string if the theme has no such skin.
 */
export function edgeEnding(looks: GridLooks, skin: string, column: number, count: number): string {
  let ending = '';
  if (count === 1) ending = '_single';
  else if (column === 0) ending = '_left';
  else if (column === count - 1) ending = '_right';
  return ending && looks.hasSource(skin + ending) ? ending : '';
}
