import { AnimatedResizableContent } from './AnimatedResizableContent';
import { AutosizableContent } from './AutosizableContent';

/** What configurations make by name. */
export const contentClasses = { AnimatedResizableContent, AutosizableContent };
