import { Interfaces } from '../../core/events/Interfaces';
import type { AppConfig } from '../../core/settings/AppConfig';
import type { ITableSession } from '../../sessions/table/ITableSession';
import type { TableAction } from '../../sessions/table/state/records';

/** The parts of a table's controller that the manager of its buttons uses. */
export interface ActionsOwner {
  readonly net: ITableSession | undefined;
  readonly elements: ReadonlyMap<string, unknown>;
  readonly config: AppConfig | undefined;
  readonly ownSeat: { readonly state: string } | undefined;
}

/** Action from the server or from a manager of buttons. */
export interface OfferedAction extends TableAction {
  enabled?: boolean;
  selected?: boolean;
  hint?: string;
  /** Second line of the waiting list buttons. */
  waitingInfo?: string;
}

/**
 * Shows or hides an element for one source. Also removes the initial hidden state, which uses the source
 * "core".
 */
export function showBy(element: unknown, source: string, visible: boolean): void {
  const visibility = Interfaces.cast(element, 'IVisible')?.visibility;
  visibility?.process(source, visible);
  visibility?.process('core', true);
}

/** Hides an element for one source. */
export function hideBy(element: unknown, source: string): void {
  Interfaces.cast(element, 'IVisible')?.visibility?.process(source, false);
}
