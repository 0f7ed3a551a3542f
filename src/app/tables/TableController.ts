import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import type { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import type { IExternal } from '../../net/dialogs/IExternal';
import type { HubTable } from '../../sessions/hub/connections';
import type { ITableSession } from '../../sessions/table/ITableSession';

/**
 * Controller of a table, as the tables page uses it. Raises "action", and "complete" after it has shown a full state.
 */
export interface TableController extends BuilderQVComponent {
  net: ITableSession | undefined;
  external: IExternal | undefined;
  /** True if the table plays its sounds. */
  active: boolean;
  readonly interaction: InteractionNode | undefined;
  /** True after `initialize`: the table has its elements. */
  readonly initialized: boolean;
  readonly stateIsLoaded: boolean;
  readonly closed: boolean;
  updateTheme(): void;
  initialize(): void;
  clearDistributors(): void;
  externalAction(action: string, selected?: boolean): void;
}

/** A table on the page. `network` is always the live connection, even while the controller shows a replay. */
export interface PageTable {
  readonly network: HubTable;
  readonly game: TableController;
}
