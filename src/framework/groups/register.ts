import { EnableSwitcher } from './EnableSwitcher';
import { GCAnimatedResizableContent } from './GCAnimatedResizableContent';
import { GCVisibleOnSelectTab } from './GCVisibleOnSelectTab';

/** What configurations make by name. */
export const groupClasses = { EnableSwitcher, GCAnimatedResizableContent, GCVisibleOnSelectTab };
