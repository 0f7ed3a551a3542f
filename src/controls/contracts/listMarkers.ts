import type { Container } from 'pixi.js';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { IScroller } from './scrollMarkers';

/** A row as cells read it. */
export type Row = Record<string, unknown>;

/** What a list asks of its cells; everything else they announce by markers. */
export interface IListCell extends InteractiveContainer {
  rowIndex: number;
  /** Null past the end of the data. */
  data: any;
  selected: boolean;
  readonly enabled: boolean;
  startScrolling(): void;
  stopScrolling(): void;
}

/** A cell of a list whose rows have heights of their own; raises "resize" when its height changes. */
export interface IAutoSizeCell extends IListCell {
  minWidth: number;
  maxWidth: number;
  minHeight: number;
  /** Its height for the row that it has now, without waiting for a render pass. */
  getFastHeight(): number;
}

/** Lists and grids, as their owners drive them. Raises "select" and "action". */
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
    /** Takes the names of the fields that it shows, joined by "|". */
    IDataFields: { dataFields: string };
    ICell: IListCell & { columnIndex: number };
    /** Looks hovered or pressed together with its whole row. */
    IGridCell: { rowOver: boolean | undefined; rowDown: boolean | undefined };
    IAutoSizeCell: IAutoSizeCell;
    ILoadingCell: { isLoading: boolean };
    /** Can show a placeholder until the first rows are there. */
    IPluggedCell: { showPlugBeforeLoad: boolean };
    /** Takes hotkeys while it is in the focus list. */
    IFocusTarget: IEventCaller;
    /** Opens its popout in the container that its owner names. */
    IHintContainerDependent: { setHintContainer(container: Container | null): void };
    IToolTip: object;
  }
}
