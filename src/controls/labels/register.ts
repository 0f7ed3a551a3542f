import { ActionLabel } from './ActionLabel';
import { Label } from './Label';

/** What configurations make by name. */
export const labelClasses = { ActionLabel, Label };
