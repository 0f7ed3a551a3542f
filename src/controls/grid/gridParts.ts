import type { Padding } from '../../core/geometry/Padding';
import type { IListCell } from '../contracts/listMarkers';

/** What a grid asks of its cells; everything else they announce by markers. */
export interface GridCell extends IListCell {
  columnIndex: number;
}

/** What the parts of a grid take their looks from. */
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

/** The lengths of a grid's style, in scene units. */
export interface GridMeasures {
  readonly padding: Padding;
  /** 0 while the header row is hidden. */
  readonly headerHeight: number;
  readonly cellHeight: number;
  readonly rowGap: number;
  readonly columnGap: number;
  /** Of the button above the scroll bar; a length of 0 follows the bar and the header row. */
  readonly button: {
    readonly x: number;
    readonly y: number;
    readonly width: number;
    readonly height: number;
  };
}

/** The variant of a skin for a column at an edge, where the theme has one; else empty. */
export function edgeEnding(looks: GridLooks, skin: string, column: number, count: number): string {
  let ending = '';
  if (count === 1) ending = '_single';
  else if (column === 0) ending = '_left';
  else if (column === count - 1) ending = '_right';
  return ending && looks.hasSource(skin + ending) ? ending : '';
}
