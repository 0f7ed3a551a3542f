import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ResourceType } from '../packs/ResourceType';

/** Image that is already in memory, with the same properties as a downloaded one. */
export class LocalImageAsset<T = HTMLImageElement> extends EventCaller {
  readonly base64 = '';
  readonly source = undefined;
  private _image: T | undefined;

  constructor(
    image: T,
    readonly resourceType: ResourceType,
  ) {
    super();
    this._image = image;
  }

  get image(): T | undefined {
    return this._image;
  }

  override destructor(): void {
    if (this.destroyed) return;
    this.callEvent(SimpleCall.DESTROYING);
    this._image = undefined;
    super.destructor();
  }
}
