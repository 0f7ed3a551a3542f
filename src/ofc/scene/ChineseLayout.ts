/*
 * Selects the layout with the id ChineseTable for the table.
 */
import { TableLayout } from '../../table/scene/TableLayout';

export class ChineseLayout extends TableLayout {
  getLayoutId(): string {
    return 'ChineseTable';
  }
}
