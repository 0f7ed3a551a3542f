import { ActionLabel } from './ActionLabel';
import { FieldTimer } from './FieldTimer';
import { IconLabel } from './IconLabel';
import { Label } from './Label';
import { LinkLabel } from './LinkLabel';
import { ServerTimer } from './ServerTimer';
import { ShiftLabel } from './ShiftLabel';

/** Classes that configurations create by name. */
export const labelClasses = { ActionLabel, FieldTimer, IconLabel, Label, LinkLabel, ServerTimer, ShiftLabel };
