/*
 * Gets a picture from the phone container's camera or from the registered loader, and reports the
 * result through events on the owner. Each request first subscribes to its source through `listen`
 * and then starts it, so that early events aren't lost. A camera photo still has to pass the
 * resizer before "open" is raised, while a loader's picture is handed on as it comes. The
 * listeners are shared by both ways, so one request at a time is followed.
 */
import type { IEventCaller } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { Slot } from '../../core/Slot';
import { phoneContainer } from '../containers';

/** Lets the player choose a picture: raises "prepare", then "complete" with a PNG data address, "error" or "cancel". */
export interface PictureLoader extends IEventCaller {
  selectAvatarFile(): unknown;
  takePhoto(): unknown;
}

/**
 * Limits camera photos only. Pictures from the loader aren't resized here.
 */
const PHOTO_SIZE = 4096;

/**
 * Gets a picture from a file or a camera. Raises events on its owner: "prepare", then "open" with the
 * picture, "error" or "cancel".
 */
export class AvatarPicker {
  static readonly loader = new Slot<PictureLoader>('picture loader');
  /** Returns a PNG data address. Each side of the picture has at most `size` pixels. */
  static readonly resize = new Slot<(dataUrl: string, size: number) => Promise<string>>('picture resizer');

  private readonly _listeners = new Subscriptions();

  constructor(private readonly _owner: Pick<IEventCaller, 'callEvent'>) {}

  async selectFile(): Promise<void> {
    const store = AppInfo.os('android') ? phoneContainer()?.dataManager : undefined;
    try {
      // A truthy status means that permission still has to be requested. If the player then
      // refuses, the method ends without an event and the loader isn't started.
      if (store && (await store.statusStoragePermission()) && !(await store.requestStoragePermission()))
        return;
    } catch (error) {
      QVLog.error(`Request storage permission failed! Error: ${String(error)}`, this);
      return;
    }
    this.listenToLoader()?.selectAvatarFile();
  }

  takePhoto(): void {
    const camera = phoneContainer()?.cameraManager;
    if (!camera) {
      this.listenToLoader()?.takePhoto();
      return;
    }
    // The camera's "complete" leads to `reduce`, not straight to "open", because its photo hasn't
    // been resized yet.
    this.listen(camera, photo => void this.reduce(photo));
    camera.takePhoto();
    // Raised here once the camera has been started, so the owner hears of the preparation without
    // waiting for the camera.
    this._owner.callEvent(SimpleCall.PREPARE);
  }

  /**
   * Subscribes to the registered loader and returns it. If none is registered, the owner gets
   * "error", and the callers' `?.` skips the start.
   */
  private listenToLoader(): PictureLoader | undefined {
    const loader = AvatarPicker.loader.optional;
    if (loader) this.listen(loader, picture => this._owner.callEvent(SimpleCall.OPEN, picture));
    else this._owner.callEvent(SimpleCall.ERROR);
    return loader;
  }

  private listen(source: IEventCaller, take: (picture: string) => void): void {
    const end = (type: string, _source: unknown, data: string) => {
      // Complete, error and cancel each end the request, so the listeners go first. Later events
      // from the same source no longer reach the owner.
      this._listeners.clear();
      if (type === SimpleCall.COMPLETE) take(data);
      else this._owner.callEvent(type, data);
    };
    // Drops the listeners of an unfinished earlier request, so its late result can't be taken for
    // this one's.
    this._listeners.clear();
    this._listeners.on(source, {
      [SimpleCall.PREPARE]: type => this._owner.callEvent(type),
      [SimpleCall.COMPLETE]: end,
      [SimpleCall.ERROR]: end,
      [SimpleCall.CANCEL]: end,
    });
  }

  /**
   * Ends in exactly one event: "open" with the resized photo, or "error" if resizing fails.
   */
  private async reduce(photo: string): Promise<void> {
    QVLog.info('[settings][avatars] Avatar loaded successfully', this);
    try {
      photo = await AvatarPicker.resize.value(photo, PHOTO_SIZE);
    } catch (error) {
      QVLog.error(`[settings][avatars] Loaded file is not an image! ${String(error)}`, this);
      this._owner.callEvent(SimpleCall.ERROR);
      return;
    }
    QVLog.info('[settings][avatars] Image resized successfully', this);
    this._owner.callEvent(SimpleCall.OPEN, photo);
  }
}
