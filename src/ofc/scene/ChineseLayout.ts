import { TableLayout } from '../../table/scene/TableLayout';

/** The layout of an open-face table. */
export class ChineseLayout extends TableLayout {
  getLayoutId(): string {
    return 'ChineseTable';
  }
}
