import { List } from './List';
import { ListCell } from './ListCell';

/** What configurations make by name. */
export const listClasses = { List, ListCell };
