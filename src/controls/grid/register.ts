import { DataGrid } from './DataGrid';
import { DataGridColumnHeader } from './DataGridColumnHeader';

/** What configurations make by name. */
export const gridClasses = { DataGrid, DataGridColumnHeader };
