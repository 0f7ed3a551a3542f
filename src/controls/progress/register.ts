import { ButtonTimer } from './ButtonTimer';
import { ProgressBar } from './ProgressBar';

/** What configurations make by name. */
export const progressClasses = { ButtonTimer, ProgressBar };
