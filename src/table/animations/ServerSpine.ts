/*
 * Loads an animation archive for a server id and swaps its clip in for the built-in skin. Setting
 * the id, or a change of its appearance entry, starts a load that fetches the archive, creates a
 * clip and installs it through store and restore of the base class, where createSkin prefers the
 * server's clip. A load counter makes outdated loads give up after each wait. Callers can await
 * the outcome with validate or listen for the VALID event.
 */
import { Howl } from 'howler';
import { DEFAULT_ID } from '../../assets/atlas/ServerSpineResource';
import type { SpineClip3D } from '../../assets/clips/SpineClip3D';
import type { ArchiveAsset } from '../../assets/download/ArchiveAsset';
import { ServerAsset } from '../../assets/download/ServerAsset';
import { ServerAssets } from '../../assets/download/ServerAssets';
import { Waiters } from '../../assets/download/Waiters';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { SkinType } from '../../display/skins/SkinType';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import { SpineUnit, type SpineSound, type UnitClip } from './SpineUnit';

/** Skeletal animation from an archive of the server. Shows the built-in skin until the archive is loaded. */
export class ServerSpine extends SpineUnit {
  /** Ids of the atlas and the skeleton in the archive. By default, its configuration selects them. */
  atlasId: string | undefined;
  skeletonId: string | undefined;
  private _serverId = '';
  private archive: ArchiveAsset | undefined;
  /**
   * Set only after a load has succeeded, so its presence is what makes the unit valid.
   */
  private serverClip: SpineClip3D | undefined;
  private validating = false;
  private readonly waiters = new Waiters();
  /** Number of started loads. A load stops if a newer one has started. */
  private loads = 0;

  /**
   * Clearing the id removes the appearance listener, returns the clip and outdates a running load,
   * so this has to happen before the base class is destroyed.
   */
  override destructor(): void {
    if (this.destroyed) return;
    this.serverId = '';
    super.destructor();
  }

  /** Id of the animation in the server's configuration of the client's appearance. */
  get serverId(): string {
    return this._serverId;
  }

  set serverId(value: string) {
    if (value === this._serverId) return;
    this._serverId = value;
    const appearance = ClientAppearanceManager.status;
    // Removed first in any case, so that a change from one id to another doesn't leave two
    // listeners.
    appearance.removeEvent(SimpleCall.CHANGE, this.eventListenerAppearance, this);
    if (value) appearance.addEvent(SimpleCall.CHANGE, this.eventListenerAppearance, this);
    void this.load();
  }

  get valid(): boolean {
    return this.serverClip !== undefined;
  }

  /**
   * Waits only while a load is running. Otherwise it answers at once, with false for an empty,
   * unknown or failed id.
   */
  validate(): Promise<boolean> {
    return this.validating ? this.waiters.wait() : Promise.resolve(this.valid);
  }

  /** Removes the clip. Keeps a clip from the server for the next use. */
  override store(): void {
    if (this.clip === this.serverClip) this.releaseClip();
    else super.store();
  }

  protected override createSkin(): UnitClip | undefined {
    return this.serverClip ?? super.createSkin();
  }

  protected override createSound(record: SpineSound, volume: number) {
    if (record.path === undefined) return super.createSound(record, volume);
    // The sound player doesn't play these sounds, but its settings apply.
    if (!this.audioPlayer?.enabled || this.audioPlayer.muted) return undefined;
    const folder = this.armature?.skeleton.data.audioPath ?? '';
    // Only the folder is normalized: '.\audio\' becomes './audio/', then 'audio/', and with
    // 'hit.mp3' the path is 'audio/hit.mp3'.
    const path = folder.replaceAll('\\', '/').replace(/^[./]+/, '') + record.path;
    const src: string | undefined = this.archive?.read('audio', path);
    if (!src) {
      QVLog.warn(`[skins][spine] Unknown sound '${this._serverId}#${path}'`, this);
      return undefined;
    }
    // The format is taken from the path, since the source read from the archive need not end with
    // a file extension.
    const sound = new Howl({ src: [src], format: [path.split('.').at(-1)!], volume });
    // Frees the sound when it ends. If it is stopped earlier, clearSounds unloads it instead.
    sound.once('end', () => sound.unload()).play();
    return sound;
  }

  private async load(): Promise<void> {
    // Even a call with an empty id takes a number, so clearing the id also outdates a running
    // load.
    const load = ++this.loads;
    const id = this._serverId;
    this.drop();
    if (!id) return;
    // Returns before validation begins, so validate answers false without waiting.
    if (!ClientAppearanceManager.isAnimationExist(id)) {
      return QVLog.warn(`[skins][spine] Spine asset '${id}' is empty!`, this);
    }
    this.validating = true;
    const url = SkinsManager.getServerAssetUrl(id);
    const archive = await ServerAssets.receive(ServerAsset.ARCHIVE, url);
    // An outdated load must not end the validation, because the flag and the waiters now belong to
    // the newer one.
    if (load !== this.loads) return;
    if (!archive) return this.fail(`Invalid spine asset!\n${url}`);

    const config: { atlas?: string; name?: string } | undefined = archive.read('json', 'config.json');
    const { atlasId, skeletonId } = this;
    // The unit's own ids count only as a pair. With just one of them set, both come from the
    // configuration, and each one missing there becomes the default.
    const ids =
      atlasId && skeletonId
        ? { atlasId, skeletonId }
        : { atlasId: config?.atlas ?? DEFAULT_ID, skeletonId: config?.name ?? DEFAULT_ID };
    const clip = SkinsManager.createSkin(SkinType.SPINE3D, url, ids) as SpineClip3D;
    // A clip may still be loading when it is created. Its event only says that loading is over, so
    // the flag is read again.
    const valid =
      clip.valid ||
      (await new Promise(resolve => clip.addEvent(SimpleCall.VALID, () => resolve(clip.valid))));
    // This clip was never installed, so drop wouldn't find it and it has to be returned here.
    if (load !== this.loads || !valid) SkinsManager.storeSkin(clip);
    if (load !== this.loads) return;
    if (!valid) return this.fail(`Invalid spine source!\n${url}`);

    // A unit in use first gives up its current clip, because restore does nothing while there is
    // one. A stored unit only keeps the new clip for its next restore.
    const shown = !this.stored;
    if (shown) this.store();
    this.archive = archive;
    this.serverClip = clip;
    if (shown) this.restore();
    this.endValidation();
  }

  private fail(reason: string): void {
    QVLog.warn(`[skins][spine] ${reason}`, this);
    this.endValidation();
  }

  private endValidation(): void {
    // Reset before answering, so that a listener calling validate gets the result directly.
    this.validating = false;
    this.waiters.answer(this.valid);
    this.callEvent(SimpleCall.VALID, this.valid);
  }

  private drop(): void {
    const clip = this.serverClip;
    // Read before the release, which stops the clip.
    const wasPlaying = clip?.isPlaying();
    if (clip && clip === this.clip) this.releaseClip();
    this.archive = this.serverClip = undefined;
    SkinsManager.storeSkin(clip);
    // The clip is already cleared here, so those waiting for the replaced load get false.
    if (this.validating) this.endValidation();
    if (wasPlaying) this.callEvent(SimpleCall.CANCEL);
  }

  private eventListenerAppearance(_type: string, _target: unknown, changed: readonly string[]): void {
    // Loads the same id again, which the setter would ignore as unchanged.
    if (changed.includes(this._serverId)) void this.load();
  }
}
