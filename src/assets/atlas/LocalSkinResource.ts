import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';

/**
 * Base of the resources for skins of the client. They are available immediately and stay as long as their
 * atlas.
 */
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
