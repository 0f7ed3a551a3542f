import { EventsController } from './EventsController';

/** `EventsController` that is itself the target of its events. */
export class EventCaller extends EventsController {
  override callEvent(type: string, data: unknown = null): void {
    super.callEvent(type, this, data);
  }
}
