import type { ImageSource, Texture } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import { isUploaded } from '../../display/renderer/isUploaded';
import { ClientAtlasSkinData } from '../../display/skins/ClientAtlasSkinData';
import type { SkinEntry } from '../../display/skins/skinEntries';
import { Resolution } from '../../display/stage/Resolution';
import { ImageResource } from '../packs/ImageResource';
import { ResourceType } from '../packs/ResourceType';
import { uploadAhead } from './uploadAhead';

/** After this time in milliseconds, pages count as uploaded even if they aren't. */
const UPLOAD_TIME_OUT = 1000;

/**
 * Image or atlas of the client, or a texture that was created at run time. Its copy in graphics memory is
 * released some time after its last skin was returned.
 */
export class ClientAtlas {
  static readonly DELAY_TO_UNLOAD = 5000;

  private readonly _store = new Map<string, ClientAtlasSkinData>();
  private _subscribers = 0;
  /** True while the pages are in graphics memory or on their way. */
  private _isOnItsWay = false;
  private _idleSince = 0;
  /** Keeps running while skins come and go, because many views show one skin after another. */
  private _cleaner: Delay | undefined;
  private _uploadCallbacks: (() => void)[] = [];
  private _uploadTimer: Delay | undefined;

  constructor(private readonly _source: ImageResource | Texture) {
    if (_source instanceof ImageResource) _source.prepare();
  }

  /** Returns the data of a skin, created once. Sizes of double-resolution skins are halved. */
  getData(skin: string, retina = false): ClientAtlasSkinData | undefined {
    const known = this._store.get(skin);
    if (known) return known;
    try {
      const data = this.cut(skin, retina);
      if (data) this._store.set(skin, data);
      return data;
    } catch (error) {
      const message = `Error when receiving ${skin} (${this.id})\n${StringUtils.extractError(error)} skin`;
      QVLog.error(`[skins][atlas] ${message}`, this);
      return undefined;
    }
  }

  /** Counts one more skin in use. */
  subscribe(): void {
    this._subscribers++;
    if (!this._isOnItsWay) this.sendAhead();
  }

  unsubscribe(): void {
    this._subscribers--;
    if (this._subscribers < 0) {
      QVLog.error(`[skins][atlas] Atlas use count < 0?! (${this.id})`, this);
      this._subscribers = 0;
    }
    if (this._subscribers) return;
    this._idleSince = performance.now();
    this._cleaner ??= Delay.wait(ClientAtlas.DELAY_TO_UNLOAD, this.clean, this);
  }

  /** Releases the copy in graphics memory. It is uploaded again when it is drawn. */
  dispose(): void {
    this._cleaner?.destructor();
    this._cleaner = undefined;
    this._isOnItsWay = false;
    if (this._source instanceof ImageResource) this._source.unload();
    this.completeUpload();
  }

  /** Uploads all pages before they are used. */
  upload(callback?: () => void): void {
    if (this.uploaded) {
      callback?.();
      return;
    }
    this._uploadTimer ??= Delay.wait(UPLOAD_TIME_OUT, this.completeUpload, this);
    if (callback) this._uploadCallbacks.push(callback);
    const { prepare } = Resolution.stage.renderer;
    for (const page of this.pages) {
      void prepare.upload(page).then(() => {
        if (this.uploaded) this.completeUpload();
      });
    }
  }

  toString(): string {
    return '[- ClientAtlas -]';
  }

  /**
   * Separate method, because the caller runs for every skin and would otherwise create the closure each time.
   */
  private sendAhead(): void {
    this._isOnItsWay = true;
    for (const page of this.pages) uploadAhead(page, () => this._isOnItsWay);
  }

  private get id(): string {
    return this._source instanceof ImageResource ? String(this._source.data?.id) : 'RenderTexture';
  }

  private get pages(): readonly ImageSource[] {
    if (!(this._source instanceof ImageResource)) return [];
    const { texture, textures } = this._source;
    return textures ?? (texture ? [texture] : []);
  }

  private get uploaded(): boolean {
    return this.pages.every(page => isUploaded(Resolution.stage.renderer, page));
  }

  private cut(skin: string, retina: boolean): ClientAtlasSkinData | undefined {
    if (!(this._source instanceof ImageResource)) return new ClientAtlasSkinData(this._source.source);
    const { type, texture, textures, data } = this._source;
    const pages = texture ?? textures!;
    if (type === ResourceType.IMAGE) return new ClientAtlasSkinData(pages, null, retina);
    if (type !== ResourceType.ATLAS) return undefined;
    const entry: SkinEntry = data.skinsInfo[skin];
    if (!entry) throw new Error('No such skin');
    return new ClientAtlasSkinData(pages, entry, retina);
  }

  private clean(): void {
    this._cleaner = undefined;
    if (this._subscribers) return;
    const rest = this._idleSince + ClientAtlas.DELAY_TO_UNLOAD - performance.now();
    // Timers may run a little early.
    if (rest > 1) this._cleaner = Delay.wait(rest, this.clean, this);
    else this.dispose();
  }

  private completeUpload(): void {
    this._uploadTimer?.destructor();
    this._uploadTimer = undefined;
    const callbacks = this._uploadCallbacks;
    this._uploadCallbacks = [];
    for (const callback of callbacks) callback();
  }
}
