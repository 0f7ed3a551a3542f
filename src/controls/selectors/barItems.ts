import { Interfaces } from '../../core/events/Interfaces';
import type { QVComponent } from '../../framework/components/QVComponent';

/** What a bar needs of its cells; the rest it gives to those that carry the marker for it. */
export type BarCell = QVComponent & { selected: boolean; enabled: boolean; action: string };

/** An item of a bar. A field that is missing leaves the cell as it is; items that come from XML hold texts. */
export interface BarItem {
  readonly icon?: string;
  readonly label?: string;
  readonly labelFormat?: string;
  readonly labelParams?: readonly unknown[];
  readonly enabled?: boolean | string;
  readonly visible?: boolean | string;
  readonly action?: string;
  readonly name?: string;
  readonly dataVisible?: string;
  readonly dataLabel?: string;
  readonly dataSource?: string;
  /** In place of the bar's own. */
  readonly specialSkin?: string;
  readonly specialStyle?: string;
  readonly specialFormat?: string;
  readonly [field: string]: unknown;
}

const PLAIN_FIELDS = ['icon', 'label', 'labelFormat', 'labelParams', 'action', 'name'] as const;
const FLAGS = ['enabled', 'visible'] as const;
const BINDINGS = [
  ['dataVisible', 'IDataVisible'],
  ['dataLabel', 'IDataLabel'],
  ['dataSource', 'IDataSource'],
] as const;

export const isOn = (flag: boolean | string): boolean => !!flag && flag !== 'false';

export function applyItem(cell: BarCell, item: BarItem): void {
  for (const field of PLAIN_FIELDS) if (item[field] !== undefined) Reflect.set(cell, field, item[field]);
  for (const field of FLAGS) if (item[field] !== undefined) cell[field] = isOn(item[field]);
  for (const [field, marker] of BINDINGS) {
    if (item[field] && Interfaces.check(cell, marker)) Reflect.set(cell, field, item[field]);
  }
}

/** The first name that exists: the item's own for this side of the bar, its own, the bar's for this side; else the bar's. */
export function sidedName(
  special: string | undefined,
  common: string,
  side: string,
  exists: (name: string) => boolean,
): string {
  return [...(special ? [special + side, special] : []), common + side].find(exists) ?? common;
}
