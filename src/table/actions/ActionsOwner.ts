import { Interfaces } from '../../core/events/Interfaces';
import type { AppConfig } from '../../core/settings/AppConfig';
import type { ITableSession } from '../../sessions/table/ITableSession';
import type { TableAction } from '../../sessions/table/state/records';

/** What a manager of buttons needs of its table's controller. */
export interface ActionsOwner {
  readonly net: ITableSession | undefined;
  readonly elements: ReadonlyMap<string, unknown>;
  readonly config: AppConfig | undefined;
  readonly ownSeat: { readonly state: string } | undefined;
}

/** An action as the server offers it, or as a manager makes it up. */
export interface OfferedAction extends TableAction {
  enabled?: boolean;
  selected?: boolean;
  hint?: string;
  /** A second line for the buttons of the waiting list. */
  waitingInfo?: string;
}

/** Sets one source of an element's visibility; a build starts the element hidden by its own source, "core". */
export function showBy(element: unknown, source: string, visible: boolean): void {
  const visibility = Interfaces.cast(element, 'IVisible')?.visibility;
  visibility?.process(source, visible);
  visibility?.process('core', true);
}

/** Hides an element by one source, and leaves the others. */
export function hideBy(element: unknown, source: string): void {
  Interfaces.cast(element, 'IVisible')?.visibility?.process(source, false);
}
