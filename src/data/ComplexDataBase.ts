import { EventCaller } from '../core/events/EventCaller';
import { Interfaces } from '../core/events/Interfaces';

/** A model for the data tree: its "change" tells the watchers of the path at which it is stored. */
export class ComplexDataBase extends EventCaller {}

Interfaces.mark(ComplexDataBase, 'IComplexData');
