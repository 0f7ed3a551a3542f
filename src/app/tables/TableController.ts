import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import type { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import type { IExternal } from '../../net/dialogs/IExternal';
import type { HubTable } from '../../sessions/hub/connections';
import type { ITableSession } from '../../sessions/table/ITableSession';

/** What the page needs of a table's controller. Raises "action", and "complete" whenever it has shown a whole state. */
export interface TableController extends BuilderQVComponent {
  net: ITableSession | undefined;
  external: IExternal | undefined;
  /** Only an active table is heard. */
  active: boolean;
  readonly interaction: InteractionNode | undefined;
  /** It has its elements: "initialize" has been called. */
  readonly initialized: boolean;
  readonly stateIsLoaded: boolean;
  readonly closed: boolean;
  updateTheme(): void;
  initialize(): void;
  clearDistributors(): void;
  externalAction(action: string, selected?: boolean): void;
}

/** A table on the page. Its connection stays the live one while the controller shows a replay. */
export interface PageTable {
  readonly network: HubTable;
  readonly game: TableController;
}
