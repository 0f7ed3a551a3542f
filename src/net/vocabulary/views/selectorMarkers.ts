import type { IList } from '../../../core/lists/IList';

// Interfaces of the controls that filters use for the player's choices.

/** A control in which the player chooses items of a list. */
export interface IDataSelector {
  dataProvider: IList | null;
  selectedIndex: number;
  selectedItem: unknown;
}

/** A control that allows several selected items. */
export interface IMultiSelector {
  multiSelect: boolean;
  selectedIndices: number[] | null;
  selectedItems: unknown[] | null;
  minSelected: number;
}

/** A control that knows if its choice narrows a list down. */
export interface IDataFilter {
  readonly multiSelect: boolean;
  readonly filtrationActive: boolean;
}

/** A control that filters by the text of its input. */
export interface IInputSelector {
  readonly input: { text: string };
}

/** A control with a default choice that can be restored. */
export interface ISelectorWithDefaults {
  /** "all", or indices joined with "|". */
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
