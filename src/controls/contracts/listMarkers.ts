import type { Container } from 'pixi.js';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { IScroller } from './scrollMarkers';

/** A data row, as cells read it. */
export type Row = Record<string, unknown>;

/** Cell of a list. Cells announce additional abilities with markers. */
export interface IListCell extends InteractiveContainer {
  rowIndex: number;
  /** Null if the cell is below the last row. */
  data: any;
  selected: boolean;
  readonly enabled: boolean;
  startScrolling(): void;
  stopScrolling(): void;
}

/** Cell of a list whose rows have different heights. Raises "resize" when its height changes. */
export interface IAutoSizeCell extends IListCell {
  minWidth: number;
  maxWidth: number;
  minHeight: number;
  /** Returns the height for the current row without waiting for a render pass. */
  getFastHeight(): number;
}

/** Common interface of lists and grids. Raises "select" and "action". */
export interface IDataGrid extends InteractiveContainer {
  dataProvider: ArrayCollection | null;
  selectedIndex: number;
  readonly selectedItem: unknown;
  readonly scroller: IScroller | undefined;
  readonly startCell: number;
  readonly rowsNum: number;
  readonly size: number;
  redraw(): void;
  startScrolling(): void;
  interruptScrolling(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IDataGrid: IDataGrid;
    ISortable: { sort(fields: unknown): void };
    /** Names of the fields that the element shows, separated by "|". */
    IDataFields: { dataFields: string };
    ICell: IListCell & { columnIndex: number };
    /** Shows the hover and press state of its whole row. */
    IGridCell: { rowOver: boolean | undefined; rowDown: boolean | undefined };
    IAutoSizeCell: IAutoSizeCell;
    ILoadingCell: { isLoading: boolean };
    /** Can show a placeholder until the first rows arrive. */
    IPluggedCell: { showPlugBeforeLoad: boolean };
    /** Receives hotkeys while it is in the focus list. */
    IFocusTarget: IEventCaller;
    /** Opens its popout in the container that its owner sets. */
    IHintContainerDependent: { setHintContainer(container: Container | null): void };
    IToolTip: object;
  }
}
