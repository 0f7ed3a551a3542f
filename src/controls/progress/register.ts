import { ButtonTimer } from './ButtonTimer';
import { ProgressBar } from './ProgressBar';

/** Classes that configurations create by name. */
export const progressClasses = { ButtonTimer, ProgressBar };
