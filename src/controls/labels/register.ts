import { ActionLabel } from './ActionLabel';
import { FieldTimer } from './FieldTimer';
import { IconLabel } from './IconLabel';
import { Label } from './Label';
import { ServerTimer } from './ServerTimer';
import { ShiftLabel } from './ShiftLabel';

/** What configurations make by name. */
export const labelClasses = { ActionLabel, FieldTimer, IconLabel, Label, ServerTimer, ShiftLabel };
