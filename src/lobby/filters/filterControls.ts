// Interfaces of the controls that the filters use.
import { Interfaces, type IEventCaller } from '../../core/events/Interfaces';
import type { IDataSelector, IInputSelector } from '../../net/vocabulary/views/selectorMarkers';
import { itemsOf, type FilterItem } from '../../sessions/games/Filtration.providers';

/** An element of the screen, or a selector that the filters have created. */
export interface FilterControl extends IEventCaller {
  name: string;
  visible: boolean;
}

export type Selector = FilterControl & IDataSelector;
export type Input = FilterControl & IInputSelector;
export type Elements = ReadonlyMap<string, unknown>;

export const selectorOf = (control: unknown): Selector | undefined =>
  Interfaces.check(control, 'IDataSelector') ? (control as Selector) : undefined;

export const inputOf = (control: unknown): Input | undefined =>
  Interfaces.check(control, 'IInputSelector') ? (control as Input) : undefined;

export const chosenItem = (selector: IDataSelector | undefined): FilterItem | undefined =>
  (selector?.selectedItem as FilterItem | null) ?? undefined;

export function chosenItems(selector: IDataSelector): FilterItem[] {
  const multi = Interfaces.cast(selector, 'IMultiSelector');
  const items = multi?.multiSelect ? (multi.selectedItems ?? []) : [selector.selectedItem];
  return items.filter(Boolean) as FilterItem[];
}

/** Returns a field of an item as text. The text is empty if the item doesn't have the field. */
export const fieldOf = (item: FilterItem | undefined, field: string): string => String(item?.[field] ?? '');

export const isDefault = (item: FilterItem): boolean => String(item.default) === 'true';

/**
 * True if a control doesn't have its neutral value. With `checkData`, the neutral value is the list's default
 * items, if there are any.
 */
export function checkActivated(control: unknown, checkData = false): boolean {
  if (Interfaces.check(control, 'IDataFilter')) return control.filtrationActive;
  const input = inputOf(control)?.input;
  if (input) return !!input.text.trim();
  const selector = selectorOf(control);
  if (!selector?.dataProvider) return false;
  const multi = Interfaces.cast(selector, 'IMultiSelector');
  if (!multi?.multiSelect) return selector.selectedIndex !== 0;
  const items = itemsOf(selector.dataProvider);
  const chosen = multi.selectedIndices;
  if (!items.length || !chosen) return false;
  const defaults = checkData ? [...items.keys()].filter(index => isDefault(items[index]!)) : [];
  if (!defaults.length) return chosen.length !== items.length;
  return defaults.length !== chosen.length || defaults.some(index => !chosen.includes(index));
}
