import type { IEventCaller } from '../../core/events/Interfaces';
import type { Size } from '../../core/geometry/Size';
import type { displayed } from '../objects/displayed';

/** What shows a skin, whatever its kind. Who takes one hands it back, and never destroys it. */
export type SkinObject = InstanceType<ReturnType<typeof displayed>> &
  IEventCaller & {
    /** Whether there is something to show; if not yet, "valid" tells the result. */
    readonly valid: boolean;
    getCoreSize(scale?: number): Size | undefined;
  };
