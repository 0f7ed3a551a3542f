import type { IList } from '../../../core/lists/IList';

// What filters need of the controls in which the player chooses.

/** Lets the player choose among the items of a list. */
export interface IDataSelector {
  dataProvider: IList | null;
  selectedIndex: number;
  selectedItem: unknown;
}

/** May have several items chosen at once. */
export interface IMultiSelector {
  multiSelect: boolean;
  selectedIndices: number[] | null;
  selectedItems: unknown[] | null;
  minSelected: number;
}

/** Tells whether its choice narrows a list down. */
export interface IDataFilter {
  readonly multiSelect: boolean;
  readonly filtrationActive: boolean;
}

/** Filters by the text of its input. */
export interface IInputSelector {
  readonly input: { text: string };
}

/** Has a choice to go back to. */
export interface ISelectorWithDefaults {
  /** "all", or indices joined by "|". */
  selectByDefault: string;
  resetToDefault(): void;
}

declare module '../../../core/events/Interfaces' {
  interface Markers {
    IDataSelector: IDataSelector;
    IMultiSelector: IMultiSelector;
    IDataFilter: IDataFilter;
    IInputSelector: IInputSelector;
    ISelectorWithDefaults: ISelectorWithDefaults;
  }
}
