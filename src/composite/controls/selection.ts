import type { IList } from '../../core/lists/IList';
import type { CompositeParams } from '../params/CompositeParams';

/** Nothing for an index that the list doesn't have. */
export const itemAt = (list: IList | undefined, index: number): unknown =>
  list && index >= 0 && index < list.length ? list.getItemAt(index) : undefined;

/** Keeps the param "selectedIndex" within "dataProvider", and has "selectedItem" follow it. */
export function drawSelectedItem(params: CompositeParams, nothing: unknown): void {
  const list: IList | undefined = params.dataProvider;
  if (list?.length && params.selectedIndex >= list.length) params.selectedIndex = list.length - 1;
  params.selectedItem = itemAt(list, params.selectedIndex) ?? nothing;
}
