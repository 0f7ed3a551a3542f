import { AutosizeList } from './AutosizeList';
import { List } from './List';
import { ListCell } from './ListCell';
import { MultiFieldCell } from './MultiFieldCell';
import { SmartList } from './SmartList';

/** What configurations make by name. */
export const listClasses = { AutosizeList, List, ListCell, MultiFieldCell, SmartList };
