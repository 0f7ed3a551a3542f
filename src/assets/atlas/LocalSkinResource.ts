import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';

/** What the resources of shipped skins have in common: they are there at once and stay with their atlas. */
export abstract class LocalSkinResource extends EventCaller {
  readonly dynamic = false;

  constructor(readonly id: string) {
    super();
  }

  abstract get valid(): boolean;

  validate(): Promise<boolean> {
    return Promise.resolve(this.valid);
  }

  override destructor(): void {
    QVLog.error('[skins][resource] Never destroy skin resource..', this);
  }
}
