import { EventsController } from './EventsController';

/** An `EventsController` that names itself as the target of its events. */
export class EventCaller extends EventsController {
  override callEvent(type: string, data: unknown = null): void {
    super.callEvent(type, this, data);
  }
}
