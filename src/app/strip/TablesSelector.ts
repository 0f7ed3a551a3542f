import { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import type { ITablesSelector } from '../../shell/pages/IApplication';

// PLACEHOLDER: replaced by the real strip.
export class TablesSelector extends BuilderQVComponent implements ITablesSelector {
  tableMode = false;
  lobbyMode = false;
  selectable = true;
  selectedIndex = 0;
  size = 0;
  removeTables(): void {}
  removeClosed(): void {}
}
