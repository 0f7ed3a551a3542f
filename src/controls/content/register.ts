import { AnimatedResizableContent } from './AnimatedResizableContent';
import { AutosizableContent } from './AutosizableContent';

/** Classes that configurations create by name. */
export const contentClasses = { AnimatedResizableContent, AutosizableContent };
