import { EventCaller } from '../core/events/EventCaller';
import { Interfaces } from '../core/events/Interfaces';

/** Model for the data tree. Its "change" event notifies the watchers of the path where it is stored. */
export class ComplexDataBase extends EventCaller {}

Interfaces.mark(ComplexDataBase, 'IComplexData');
