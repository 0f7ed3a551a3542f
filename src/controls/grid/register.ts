import { DataGrid } from './DataGrid';
import { DataGridColumnHeader } from './DataGridColumnHeader';

/** Classes that configurations create by name. */
export const gridClasses = { DataGrid, DataGridColumnHeader };
