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

/** Slot of one skeleton on the screen. */
export type ArmatureSlot = Slot & {
  /** Object that was put into the slot. */
  currentSprite?: Container | undefined;
};

export type ArmatureListener = Pick<AnimationStateListener, 'start' | 'complete' | 'event'>;

/** Replacement for the pictures of a slot. */
interface Dress {
  readonly slot: ArmatureSlot;
  readonly attachment: RegionAttachment;
}

/** Position and size of a picture in its slot. The y axis points up, as in skeletons. */
interface Placement {
  readonly x: number;
  readonly y: number;
  readonly rotation: number;
  readonly width: number;
  readonly height: number;
}

/**
 * One skeleton on the screen. Only `update` moves it.
 * Its slots can show other pictures or display objects. The skeleton data stay unchanged, because all
 * skeletons of the same kind share them.
 */
export class Armature extends Spine {
  private readonly _dresses: Dress[] = [];
  private _updates = 0;
  private _dying = false;

  constructor(skeletonData: SkeletonData) {
    super({ skeletonData, autoUpdate: false });
    // Animations and the setup pose restore the slots' own pictures, so replace them again before each
    // update.
    this.beforeUpdateWorldTransforms = () => this.dressSlots();
    this.showPose();
  }

  /**
   * An update raises events, and a listener may destroy the skeleton. The destruction then waits for the end
   * of the update.
   */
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

  /** Shows the setup pose, or the first pose of an animation. Raises no events. */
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

  /** Returns listeners that log errors. An uncaught error would stop all later events of the skeleton. */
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

  /**
   * Returns a container in a slot, above the slot's own picture. Its content moves with the bone and is
   * upright.
   */
  openSlot(slot: ArmatureSlot, followSlotColor = false): Container {
    let container = this.getSlotObject(slot);
    if (!container) {
      container = new Container();
      this.addSlotObject(slot, container, { followAttachmentTimeline: true, followSlotColor });
    }
    return container;
  }

  /** Hides the slot's own picture. */
  hidePicture(slot: ArmatureSlot): void {
    const { attachment } = slot.pose;
    const region = new RegionAttachment(standInName(slot), new Sequence(1, false));
    copyPlacement(attachment, region);
    region.color.a = 0;
    const unit = { originalWidth: 1, originalHeight: 1, width: 1, height: 1 };
    this.dress(slot, region, Object.assign(new TextureRegion(), unit));
    this.update(0);
  }

  /** Shows a texture, or a part of it, instead of the slot's pictures. */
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

  /** Shows the slot's own pictures again. */
  undress(slot: ArmatureSlot): void {
    const index = this._dresses.findIndex(dress => dress.slot === slot);
    if (index < 0) return;
    this._dresses.splice(index, 1);
    this.getSlotObject(slot)?.removeChildren();
    slot.currentSprite = undefined;
  }

  /** Sets the bounds to the drawn area, not to the area that reacts to the pointer. */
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

  /** Puts the replacements into the slots. Slots that currently show nothing stay empty. */
  private dressSlots(): void {
    const dresses = this._dresses;
    for (let i = 0; i < dresses.length; i++) {
      const { slot, attachment } = dresses[i]!;
      if (slot.pose.attachment) slot.pose.setAttachment(attachment);
    }
  }
}

const standInName = ({ data }: Slot) => `zqv_${data.name}`;

/** Copies the placement of a picture. Other attachments have none. */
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
    // The library draws with the texture inside its own kind of texture object.
    texture: { texture },
    originalWidth: width,
    originalHeight: height,
    width: trim.width,
    height: trim.height,
    offsetX: trim.x,
    offsetY: height - trim.y - trim.height,
  });
}
