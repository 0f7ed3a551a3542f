import { Interfaces } from '../../core/events/Interfaces';
import type { QVComponent } from '../../framework/components/QVComponent';

/** Cell of a bar. Cells announce additional abilities with markers. */
export type BarCell = QVComponent & { selected: boolean; enabled: boolean; action: string };

/** Item of a bar. A missing field doesn't change the cell. Items from XML only have texts. */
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
  /** Replaces the skin of the bar. */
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

/**
 * Returns the first name that exists: the item's name for this side, the item's name, the bar's name for this
 * side. Otherwise returns the bar's name.
 */
export function sidedName(
  special: string | undefined,
  common: string,
  side: string,
  exists: (name: string) => boolean,
): string {
  return [...(special ? [special + side, special] : []), common + side].find(exists) ?? common;
}
