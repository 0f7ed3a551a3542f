/*
 * Loads a set of skeletons, adds them to the owner's container and follows them until the last one
 * is gone. Preparation runs asynchronously from configuration to units, layout and start(), and
 * checks after its waits whether the process has ended meanwhile. Events of the units then drive
 * removeUnit(), which raises "complete" when it takes away the last one. Bones can also move parts
 * of the table, and these return to their rest pose with the removal. Errors on the way lead to
 * failed(), and `ended` lets a single closing event through.
 */
import { gsap } from 'gsap';
import { Container, DEG_TO_RAD, type Rectangle } from 'pixi.js';
import { DEFAULT_ID } from '../../../assets/atlas/ServerSpineResource';
import { ServerAsset } from '../../../assets/download/ServerAsset';
import { ServerAssets } from '../../../assets/download/ServerAssets';
import { SkinsManager } from '../../../assets/skins/SkinsManager';
import type { SimpleSoundPlayer } from '../../../assets/sound/SimpleSoundPlayer';
import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Subscriptions } from '../../../core/events/Subscriptions';
import { QVLog } from '../../../core/log/QVLog';
import { StringUtils } from '../../../core/utils/StringUtils';
import type { BaseContainer } from '../../../display/renderer/base';
import { SpineAnimator } from '../../../display/stage/SpineAnimator';
import { ServerSpine } from '../ServerSpine';
import { SpineUnit } from '../SpineUnit';

export interface SkeletonConfig {
  /**
   * Serves as the key in `units` and also as the skeleton's id in the archive or as the built-in
   * skin.
   */
  readonly name?: string;
  readonly platform?: string;
  readonly scale?: number;
  /**
   * Pairs of a bone and the table part that follows it. The owner resolves the target's name.
   */
  readonly trackBones?: readonly { readonly bone: string; readonly target: string }[];
}

/** A package has a list of skeletons, or is itself a single skeleton. */
export interface PackageConfig extends SkeletonConfig {
  readonly atlas?: string;
  readonly skeletons?: readonly SkeletonConfig[];
}

export interface ProcessorOwner {
  readonly container: BaseContainer;
  readonly theme: string;
  readonly audioPlayer: SimpleSoundPlayer | undefined;
  readonly audioVolume: number;
  getSpecificTarget(id: string): Container | Rectangle | undefined;
}

type Bone = NonNullable<ReturnType<SpineUnit['getBone']>>;

/**
 * What belongs to one unit and must go with it: its listeners, and the table parts that its bones
 * move.
 */
interface Entry {
  readonly unit: SpineUnit;
  readonly scale: number;
  readonly events: Subscriptions;
  readonly tracks: { readonly target: Container; readonly bone: Bone }[];
}

export const SPINE_LOG = '[animation][spine]';

/**
 * Plays several skeletons together, from a server archive or from built-in skins. Raises "start", and then
 * "complete", "cancel" or "failed".
 */
export class SpineAnimationProcessor extends EventCaller {
  /** Scale of thrown items. */
  static readonly SPINE_SCALE = 0.42;

  /** Units by the names of their skeletons. */
  protected readonly units = new Map<string, Entry>();
  protected width = 0;
  protected height = 0;
  /**
   * Set once and not taken back. Preparation steps that are still waiting see it and stop.
   */
  private ended = false;

  constructor(
    protected readonly owner: ProcessorOwner,
    protected readonly serverId?: string,
  ) {
    super();
    // Wait until the fields of the subclass and the listeners of the owner exist.
    queueMicrotask(() => void this.configurate());
  }

  /**
   * The order matters: clear() runs while `ended` is still false, so a process with units raises
   * "complete" here. A process without units ends silently.
   */
  override destructor(): void {
    this.clear();
    this.ended = true;
    super.destructor();
  }

  /**
   * The owner calls this before any unit exists, so drawLayout() must cope with an empty map.
   * configurate() calls it again when the units are there.
   */
  setSize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    this.width = width;
    this.height = height;
    this.drawLayout();
  }

  /**
   * removeUnit() deletes from the map during the loop, which a Map iterator allows.
   */
  clear(): void {
    for (const { unit } of this.units.values()) this.removeUnit(unit);
  }

  // ---------------------------------------------------------------- preparation

  protected async configurate(): Promise<void> {
    try {
      // The owner may have destroyed the process between the constructor and this microtask.
      if (this.ended) return;
      await this.prepareUnits(await this.prepareConfig());
      if (this.ended) return;
      this.drawLayout();
      this.start();
    } catch (error) {
      this.failed(error instanceof Error ? error.message : String(error));
    }
  }

  protected async prepareConfig(): Promise<PackageConfig> {
    const url = SkinsManager.getServerAssetUrl(this.serverId);
    const archive = await ServerAssets.receive(ServerAsset.ARCHIVE, url);
    // The empty configuration only leads out of the preparation: prepareUnits() skips its single
    // entry and throws 'no skeleton', and failed() then does nothing because the process has
    // ended.
    if (this.ended) return {};
    // Without a configuration in the archive, the empty object counts as one skeleton with the
    // default name.
    if (archive) return archive.read('json', 'config.json') ?? {};
    QVLog.warn(`${SPINE_LOG} Invalid spine asset!\n${url}`, this);
    throw new Error('no archive');
  }

  /**
   * Skeletons for the platform 'desktop' are left out. If this leaves none, the process fails,
   * because without a unit no event would ever end it.
   */
  protected async prepareUnits(config: PackageConfig): Promise<void> {
    for (const skeleton of config.skeletons ?? [config]) {
      const { name = DEFAULT_ID, platform, scale } = skeleton;
      if (this.ended || platform === 'desktop') continue;
      const unit = this.serverId
        ? // oxlint-disable-next-line no-await-in-loop -- they lie above each other in this order
          await this.createServerUnit(config.atlas ?? DEFAULT_ID, name)
        : this.createLocalUnit(name);
      // This unit is not in `units` yet, so clear() could not reach it. It has to be destroyed
      // here.
      if (this.ended) return unit.destructor();
      this.addBoneTracks(this.addUnit(unit, name, scale), skeleton);
    }
    if (!this.units.size) throw new Error('no skeleton');
  }

  protected createLocalUnit(skin: string): SpineUnit {
    return Object.assign(new SpineUnit(), this.unitProperties, { skin });
  }

  protected async createServerUnit(atlasId: string, skeletonId: string): Promise<SpineUnit> {
    const { serverId } = this;
    const unit = Object.assign(new ServerSpine(), this.unitProperties, { atlasId, skeletonId, serverId });
    if (await unit.validate()) return unit;
    // The unit has no entry yet, so nobody else would destroy it.
    unit.destructor();
    throw new Error(`Invalid server spine unit '${atlasId}', ${skeletonId}`);
  }

  /**
   * Units start hidden, and start() of a subclass makes them visible. Theme and volume are read
   * from the owner when a unit is created.
   */
  private get unitProperties() {
    const { theme, audioPlayer, audioVolume } = this.owner;
    return { visible: false, clickable: false, theme, audioPlayer, audioVolume };
  }

  // ---------------------------------------------------------------- units

  protected addUnit(unit: SpineUnit, id: string, scale = 1): Entry {
    const old = this.units.get(id);
    if (old) {
      QVLog.error(`Duplicate unit id on add '${id}'`, this);
      // The map may be empty for a moment here, and that must not count as the end of the process.
      this.removeUnit(old.unit, false);
    }
    const entry = { unit, scale, events: new Subscriptions(this), tracks: [] };
    this.units.set(id, entry);
    // Handlers run through attempt(), so an error in one of them ends the process as "failed"
    // instead of escaping into the code that raised the event.
    const on = (type: string, step: (data: { name: string }) => void) =>
      entry.events.on(unit, { [type]: (_type, _unit, data) => this.attempt(() => step(data)) });
    on(SimpleCall.START, () => this.eventSpineStart(unit));
    on(SimpleCall.STOP, () => this.eventSpineStop(unit));
    on(SimpleCall.ACTION, ({ name }) => this.eventSpineAction(unit, name));
    on(SimpleCall.COMPLETE, () => this.eventSpineComplete(unit));
    on(SimpleCall.CANCEL, () => this.eventSpineCancel(unit));
    this.owner.container.addChild(unit);
    return entry;
  }

  /**
   * Needs the unit's entry, because the update listener is kept in its `events` and goes with the
   * unit. Tracks with an unknown target or bone are skipped with a warning, and the animation
   * still plays. A seat's area is a Rectangle, so it cannot be tracked.
   */
  protected addBoneTracks({ unit, tracks, events }: Entry, { trackBones = [] }: SkeletonConfig): void {
    for (const track of trackBones) {
      const target = this.owner.getSpecificTarget(track.target);
      const bone = unit.getBone(track.bone);
      if (!(target instanceof Container))
        QVLog.warn(`${SPINE_LOG} Track unknown target '${track.target}'`, this);
      else if (!bone) QVLog.warn(`${SPINE_LOG} Track missing bone '${track.bone}'`, this);
      else tracks.push({ target, bone });
    }
    if (tracks.length) events.on(SpineAnimator.instance, { [SimpleCall.UPDATE]: () => followBones(tracks) });
  }

  /**
   * Pass false for `completeWhenEmpty` if an empty map does not mean success, as for a replaced or
   * cancelled unit.
   */
  protected removeUnit(unit: SpineUnit, completeWhenEmpty = true): void {
    const id = this.getUnitName(unit);
    const entry = this.units.get(id);
    if (!entry) return;
    // Taking the entry out first means that a nested clear() no longer meets this unit.
    this.units.delete(id);
    // The listeners go before unit.stop(), so nothing that stopping may raise is handled as a
    // normal end.
    entry.events.clear();
    for (const { target } of entry.tracks) {
      Interfaces.cast(target, 'IDistributor')?.clear();
      // A stopped animation must not leave the table moved or rotated.
      takePose(target, AT_REST);
    }
    // A thrown unit may still be moving, and its tween must not go on with a destroyed unit.
    gsap.killTweensOf(unit);
    unit.stop();
    unit.removeFromParent();
    unit.destructor();
    if (completeWhenEmpty && !this.units.size) this.complete();
  }

  protected getUnitName(unit: SpineUnit): string {
    return [...this.units].find(([, entry]) => entry.unit === unit)?.[0] ?? '';
  }

  protected drawLayout(): void {}

  protected eventSpineStart(_unit: SpineUnit): void {}

  protected eventSpineStop(_unit: SpineUnit): void {}

  protected eventSpineAction(_unit: SpineUnit, _name: string): void {}

  protected eventSpineComplete(unit: SpineUnit): void {
    this.removeUnit(unit);
  }

  /**
   * The process is cancelled only if the last unit left is a cancelled one. If one of two units is
   * cancelled and the other completes later, the result is "complete".
   */
  protected eventSpineCancel(unit: SpineUnit): void {
    this.removeUnit(unit, false);
    if (!this.units.size) this.cancel();
  }

  // ---------------------------------------------------------------- start and end

  /** Subclasses play their units before they call this. */
  protected start(): void {
    QVLog.info(`${SPINE_LOG} Start animation process '${this.serverId}'`, this);
    this.callEvent(SimpleCall.START);
  }

  protected complete(): void {
    this.end(SimpleCall.COMPLETE, 'info', `Complete animation process '${this.serverId}'`);
  }

  protected cancel(): void {
    this.end(SimpleCall.CANCEL, 'info', `Cancel animation process '${this.serverId}'`);
  }

  /** Runs a step. An error ends the whole animation, because the table may wait for it. */
  protected attempt(step: () => void): void {
    try {
      step();
    } catch (error) {
      QVLog.error(StringUtils.extractError(error), this);
      this.failed('a step went wrong');
    }
  }

  protected failed(reason: string): void {
    this.end(SimpleCall.FAILED, 'error', `Fail to process animation '${this.serverId}', ${reason}..`);
  }

  /**
   * `ended` is set before the event and before clear(), so the complete() that clear() triggers
   * has no effect. A listener may destroy the process during the event; clear() then finds no
   * units.
   */
  private end(type: string, level: 'info' | 'error', line: string): void {
    if (this.ended) return;
    this.ended = true;
    QVLog[level](`${SPINE_LOG} ${line}`, this);
    this.callEvent(type);
    this.clear();
  }
}

/**
 * The pose of an unmoved table part. Its type also names the values that takePose() needs from a
 * bone.
 */
const AT_REST = { x: 0, y: 0, scaleX: 1, scaleY: 1, rotation: 0, shearX: 0, shearY: 0 };

/**
 * Runs on each update of the animator and copies absolute values, so missed or repeated updates
 * add no drift.
 */
function followBones(tracks: Entry['tracks']): void {
  for (const { target, bone } of tracks) takePose(target, bone.pose);
}

function takePose(
  target: Container,
  { x, y, scaleX, scaleY, rotation, shearX, shearY }: typeof AT_REST,
): void {
  // Don't set `position`: for an area, this is its centre.
  target.x = x;
  target.y = y;
  target.scale.set(scaleX, scaleY);
  // Bone angles are in degrees and Pixi's are in radians: 90 becomes π/2.
  target.rotation = rotation * DEG_TO_RAD;
  target.skew.set(shearX * DEG_TO_RAD, shearY * DEG_TO_RAD);
}
