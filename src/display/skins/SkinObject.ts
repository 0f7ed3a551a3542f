import type { IEventCaller } from '../../core/events/Interfaces';
import type { Size } from '../../core/geometry/Size';
import type { displayed } from '../objects/displayed';

/** Display object for a skin of any kind. After use, return it to the pool. Never destroy it. */
export type SkinObject = InstanceType<ReturnType<typeof displayed>> &
  IEventCaller & {
    /** True if there is something to show. Otherwise "valid" reports the result later. */
    readonly valid: boolean;
    getCoreSize(scale?: number): Size | undefined;
  };
