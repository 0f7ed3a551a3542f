import type { ActionData } from './ActionSupport';
import type { ClickData } from './ClickData';
import type { MouseCall } from './MouseCall';

type PointerEventType = Exclude<(typeof MouseCall)[keyof typeof MouseCall], typeof MouseCall.CLAMP_CLICK>;

/** What the events of display objects carry, where that is the same for all of them. */
type DisplayEventData<Type> = Type extends PointerEventType
  ? ClickData
  : Type extends 'action'
    ? ActionData
    : any;

/** A listener for an event of a display object or of the stage. */
export type DisplayListener<Type extends string> = (
  this: any,
  type: string,
  target: any,
  data: DisplayEventData<Type>,
) => unknown;
