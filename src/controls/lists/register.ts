import { AutosizeList } from './AutosizeList';
import { List } from './List';
import { ListCell } from './ListCell';
import { MultiFieldCell } from './MultiFieldCell';

/** What configurations make by name. */
export const listClasses = { AutosizeList, List, ListCell, MultiFieldCell };
