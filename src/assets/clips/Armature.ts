import { Container, Texture, type Rectangle } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import {
  RegionAttachment,
  Sequence,
  Spine,
  TextureRegion,
  type AnimationStateListener,
  type Attachment,
  type SkeletonData,
  type Slot,
} from '../../display/skins/spine';

/** A slot of one skeleton on the screen. */
export type ArmatureSlot = Slot & {
  /** What was put into it. */
  currentSprite?: Container | undefined;
};

export type ArmatureListener = Pick<AnimationStateListener, 'start' | 'complete' | 'event'>;

/** What a slot shows in place of its own pictures. */
interface Dress {
  readonly slot: ArmatureSlot;
  readonly attachment: RegionAttachment;
}

/** Where a picture lies in its slot; y upwards, as skeletons have it. */
interface Placement {
  readonly x: number;
  readonly y: number;
  readonly rotation: number;
  readonly width: number;
  readonly height: number;
}

/**
 * One skeleton on the screen, moved only by `update`. Slots can show other pictures or live objects here; the
 * skeleton data, which all skeletons of a kind share, stay as they are.
 */
export class Armature extends Spine {
  private readonly _dresses: Dress[] = [];
  private _updates = 0;
  private _dying = false;

  constructor(skeletonData: SkeletonData) {
    super({ skeletonData, autoUpdate: false });
    // Animations and the setup pose bring the slots' own pictures back.
    this.beforeUpdateWorldTransforms = () => this.dressSlots();
    this.showPose();
  }

  /** Events are raised on the way, and whoever hears one may destroy the skeleton. */
  override update(seconds: number): void {
    if (this._dying || this.destroyed) return;
    this._updates++;
    try {
      super.update(seconds);
    } finally {
      this._updates--;
      if (this._dying && !this._updates) super.destroy();
    }
  }

  override destroy(): void {
    if (this._dying || this.destroyed) return;
    this.state.clearListeners();
    this._dying = true;
    if (!this._updates) super.destroy();
  }

  /** Shows the setup pose, or the first one of an animation. Neither its end nor what happens in it is reported. */
  showPose(animation = ''): void {
    const { skeleton, state } = this;
    skeleton.setupPose();
    if (animation && state.data.skeletonData.findAnimation(animation)) {
      const entry = state.setAnimation(0, animation, false);
      entry.mixDuration = entry.animationEnd = 0;
      entry.setAnimationLast(0);
    }
    this.update(0);
  }

  /** An error of whoever hears a report is logged: left to itself, it would silence the skeleton for good. */
  static guard(sender: object, { start, complete, event }: Required<ArmatureListener>): ArmatureListener {
    const safely =
      <T extends unknown[]>(report: (...data: T) => void) =>
      (...data: T): void => {
        try {
          report(...data);
        } catch (error) {
          QVLog.error(`[skins][spine] ${StringUtils.extractError(error)}`, sender);
        }
      };
    return { start: safely(start), complete: safely(complete), event: safely(event) };
  }

  findSlot(name: string): ArmatureSlot | undefined {
    return (name && this.skeleton.findSlot(name)) || undefined;
  }

  /** Shows objects in a slot, above its own picture. They move with its bone and stand upright. */
  openSlot(slot: ArmatureSlot, followSlotColor = false): Container {
    let container = this.getSlotObject(slot);
    if (!container) {
      container = new Container();
      this.addSlotObject(slot, container, { followAttachmentTimeline: true, followSlotColor });
    }
    return container;
  }

  /** Hides whatever the slot itself would show. */
  hidePicture(slot: ArmatureSlot): void {
    const { attachment } = slot.pose;
    const region = new RegionAttachment(standInName(slot), new Sequence(1, false));
    copyPlacement(attachment, region);
    region.color.a = 0;
    const unit = { originalWidth: 1, originalHeight: 1, width: 1, height: 1 };
    this.dress(slot, region, Object.assign(new TextureRegion(), unit));
    this.update(0);
  }

  /** Shows a texture, or a part of it, in place of the slot's pictures. */
  showPicture(slot: ArmatureSlot, texture: Texture, placement: Placement, frame?: Rectangle): void {
    const region = new RegionAttachment(standInName(slot), new Sequence(1, false));
    Object.assign(region, placement);
    const part = frame && new Texture({ source: texture.source, frame });
    this.dress(slot, region, toRegion(texture, part));
    const { x0, y0, x1, y1, x2, y2, x3, y3 } = (part ?? texture).uvs;
    Object.assign(region.sequence.getUVs(0), [x3, y3, x0, y0, x1, y1, x2, y2]);
    part?.destroy();
    this.update(0);
  }

  /** Gives the slot back to the skeleton. */
  undress(slot: ArmatureSlot): void {
    const index = this._dresses.findIndex(dress => dress.slot === slot);
    if (index < 0) return;
    this._dresses.splice(index, 1);
    this.getSlotObject(slot)?.removeChildren();
    slot.currentSprite = undefined;
  }

  /** Where something is drawn, not where it can be hit. */
  protected override updateBounds(): void {
    const { x, y, width, height } = this.skeleton.getBoundsRect();
    const empty = !(width >= 0 && height >= 0);
    this._boundsDirty = false;
    this._bounds.set(empty ? 0 : x, empty ? 0 : y, empty ? 0 : x + width, empty ? 0 : y + height);
  }

  private dress(slot: ArmatureSlot, attachment: RegionAttachment, region: TextureRegion): void {
    attachment.sequence.regions[0] = region;
    attachment.updateSequence();
    const dress = { slot, attachment };
    const index = this._dresses.findIndex(({ slot: other }) => other === slot);
    if (index < 0) this._dresses.push(dress);
    else this._dresses[index] = dress;
    this.dressSlots();
  }

  /** A slot that shows nothing at the moment stays so. */
  private dressSlots(): void {
    const dresses = this._dresses;
    for (let i = 0; i < dresses.length; i++) {
      const { slot, attachment } = dresses[i]!;
      if (slot.pose.attachment) slot.pose.setAttachment(attachment);
    }
  }
}

const standInName = ({ data }: Slot) => `zqv_${data.name}`;

/** Only plain pictures have a place of their own in the slot. */
function copyPlacement(from: Attachment | null, to: RegionAttachment): void {
  const {
    x = 0,
    y = 0,
    scaleX = 1,
    scaleY = 1,
    rotation = 0,
    width = 0,
    height = 0,
  } = (from ?? {}) as Partial<RegionAttachment>;
  Object.assign(to, { x, y, scaleX, scaleY, rotation, width, height });
}

function toRegion(texture: Texture, part = texture): TextureRegion {
  const { width, height } = part.orig;
  const trim = part.trim ?? { x: 0, y: 0, width, height };
  return Object.assign(new TextureRegion(), {
    // The runtime draws with what stands in a texture of its own kind.
    texture: { texture },
    originalWidth: width,
    originalHeight: height,
    width: trim.width,
    height: trim.height,
    offsetX: trim.x,
    offsetY: height - trim.y - trim.height,
  });
}
