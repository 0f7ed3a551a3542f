// The player's choices in the controls of filters: saves, restores and reads them.
import { Interfaces } from '../../core/events/Interfaces';
import { AppSettings } from '../../core/settings/AppSettings';
import type { IDataSelector, IMultiSelector } from '../../net/vocabulary/views/selectorMarkers';
import { FILTER_WORDS as W } from './Filtration.names';
import { itemsOf, type FilterItem } from './Filtration.providers';

/** A selector or an input, depending on its markers. */
type Control = Partial<IDataSelector> & object;

interface ValueSource {
  getFiltrationValue?(field: string): readonly unknown[];
}

/**
 * A control that could select several items but has `multiSelect` off is treated as a single
 * selector.
 */
const multiOf = (control: Control): IMultiSelector | undefined => {
  const multi = Interfaces.cast(control, 'IMultiSelector');
  return multi?.multiSelect ? multi : undefined;
};

function selectedOf(control: Control): FilterItem[] {
  const multi = multiOf(control);
  return (multi ? (multi.selectedItems ?? []) : [control.selectedItem]).filter(Boolean) as FilterItem[];
}

export function saveFilterValue(control: Control, record: string): void {
  const input = Interfaces.cast(control, 'IInputSelector')?.input;
  AppSettings.setRecord(record, input ? input.text : choiceText(control));
}

function choiceText(control: Control): string {
  const multi = multiOf(control);
  // A single selector reports -1 if nothing is selected. Without this filter, that would be saved
  // as an index.
  const indices = (multi ? (multi.selectedIndices ?? []) : [control.selectedIndex ?? -1]).filter(
    index => index >= 0,
  );
  if (!indices.length) return W.SAVE_KEY_EMPTY;
  const keys = selectedOf(control).map(({ key }) => key);
  // Gives "key:play|cash" for items with keys and "0|2" for items without. Testing the first key
  // is enough as long as a provider sets keys for all items or none, which `checkProviderForKeys`
  // demands.
  return keys[0] ? W.SAVE_KEY_WAY + keys.join(W.SAVE_KEY_SEPARATOR) : indices.join(W.SAVE_KEY_SEPARATOR);
}

/** Restores a saved choice. If it no longer fits the items, the defaults are used. */
export function loadFilterValue(control: Control, record: string): void {
  const text = AppSettings.string(record);
  const input = Interfaces.cast(control, 'IInputSelector')?.input;
  if (input) input.text = text;
  if (input || !control.dataProvider) return;

  const items = itemsOf(control.dataProvider);
  const saved = savedIndices(text, items);
  // A saved empty choice is valid and selects nothing. It must be told apart from a text that fits
  // no item, which also gives no indices but leads to the defaults.
  const usable = text === W.SAVE_KEY_EMPTY || saved.length > 0;
  const all = [...items.keys()];
  const defaults = all.filter(index => String(items[index]!.default) === 'true');
  const multi = multiOf(control);
  const resettable = Interfaces.cast(control, 'ISelectorWithDefaults');
  if (!multi) control.selectedIndex = usable ? (saved[0] ?? -1) : (defaults[0] ?? 0);
  else if (usable) multi.selectedIndices = saved;
  else if (resettable) {
    resettable.resetToDefault();
    // Overwrites the unusable text with the choice that the reset has made.
    saveFilterValue(control, record);
  } else multi.selectedIndices = defaults.length ? defaults : all;
}

/**
 * With the items "play" and "cash", "key:cash|play" gives [1, 0]. Unknown keys and indices beyond
 * the list are dropped. The digit test matters for an empty text: `Number('')` would be 0 and
 * select the first item.
 */
function savedIndices(text: string, items: readonly FilterItem[]): number[] {
  const indices = text.startsWith(W.SAVE_KEY_WAY)
    ? text
        .slice(W.SAVE_KEY_WAY.length)
        .split(W.SAVE_KEY_SEPARATOR)
        .map(key => items.findIndex(item => item.key === key))
    : text.split(W.SAVE_KEY_SEPARATOR).map(part => (/^\d+$/.test(part) ? Number(part) : -1));
  return indices.filter(index => index >= 0 && index < items.length);
}

/** Adds the selected values that are missing in the list. If an item has no value, `field` is used. */
export function getFilterValues(target: string[], control: Control, field = ''): void {
  const selected = selectedOf(control);
  const own = selected[0] && Interfaces.cast(control, 'IDataFilter')?.multiSelect;
  // The control's own values are preferred if it offers them. An empty array from it still counts
  // as an answer, so only a missing method or result leads to the items, where "a|b" adds both "a"
  // and "b".
  const values =
    (own &&
      (control as ValueSource)
        .getFiltrationValue?.(field in selected[0]! ? field : W.PROVIDER_VALUE)
        .map(String)) ||
    selected.flatMap(item => String(item.value ?? item[field] ?? '').split('|'));
  for (const value of values) if (value && !target.includes(value)) target.push(value);
}
