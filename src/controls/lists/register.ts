import { AutosizeList } from './AutosizeList';
import { List } from './List';
import { ListCell } from './ListCell';
import { MultiFieldCell } from './MultiFieldCell';
import { SmartList } from './SmartList';

/** Classes that configurations create by name. */
export const listClasses = { AutosizeList, List, ListCell, MultiFieldCell, SmartList };
