import { EnableSwitcher } from './EnableSwitcher';
import { GCAnimatedResizableContent } from './GCAnimatedResizableContent';
import { GCVisibleOnSelectTab } from './GCVisibleOnSelectTab';

/** Classes that configurations create by name. */
export const groupClasses = { EnableSwitcher, GCAnimatedResizableContent, GCVisibleOnSelectTab };
