import { CompositeComponent } from './component/CompositeComponent';
import { CompositeAutosizeCell } from './controls/CompositeAutosizeCell';
import { CompositeButton } from './controls/CompositeButton';
import { CompositeButtonRefresh } from './controls/CompositeButtonRefresh';
import { CompositeCell } from './controls/CompositeCell';
import { CompositeToggleButton } from './controls/CompositeToggleButton';

/** The classes that descriptions name. */
export const compositeClasses = {
  CompositeComponent,
  CompositeAutosizeCell,
  CompositeButton,
  CompositeButtonRefresh,
  CompositeCell,
  CompositeToggleButton,
};
