import type { ActionData } from './ActionSupport';
import type { ClickData } from './ClickData';
import type { MouseCall } from './MouseCall';

type PointerEventType = Exclude<(typeof MouseCall)[keyof typeof MouseCall], typeof MouseCall.CLAMP_CLICK>;

/** Data type of the events that are the same for all display objects. */
type DisplayEventData<Type> = Type extends PointerEventType
  ? ClickData
  : Type extends 'action'
    ? ActionData
    : any;

export type DisplayListener<Type extends string> = (
  this: any,
  type: string,
  target: any,
  data: DisplayEventData<Type>,
) => unknown;
