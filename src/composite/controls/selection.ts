import type { IList } from '../../core/lists/IList';
import type { CompositeParams } from '../params/CompositeParams';

/** Returns undefined if the list has no such index. */
export const itemAt = (list: IList | undefined, index: number): unknown =>
  list && index >= 0 && index < list.length ? list.getItemAt(index) : undefined;

/** Keeps the param "selectedIndex" within "dataProvider", and updates "selectedItem". */
export function drawSelectedItem(params: CompositeParams, nothing: unknown): void {
  const list: IList | undefined = params.dataProvider;
  if (list?.length && params.selectedIndex >= list.length) params.selectedIndex = list.length - 1;
  params.selectedItem = itemAt(list, params.selectedIndex) ?? nothing;
}
