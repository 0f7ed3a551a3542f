/*
 * Puts an image into a skeletal animation and plays that animation in answer to the pointer. A
 * press plays "over", each completion while held continues with "loop", and the release plays
 * "out". The release is awaited on the stage through whilePressed. Owners that want to play
 * something else call letGo() first, which drops these listeners and the held state.
 */
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Subscriptions } from '../../../core/events/Subscriptions';
import { HitArea } from '../../../display/objects/HitArea';
import { MouseCall } from '../../../display/objects/MouseCall';
import type { SkinObject } from '../../../display/skins/SkinObject';
import { Resolution } from '../../../display/stage/Resolution';
import { SpineUnit } from '../../animations/SpineUnit';

export interface PickerEntry {
  /** The skin of the image. */
  readonly image: string;
  readonly action: string;
}

/** Item of a picker: a skeletal animation with an image. It moves while the player presses it. */
export abstract class PickerItem<Entry extends PickerEntry = PickerEntry> extends SpineUnit {
  static readonly ANIMATION_TYPE_OVER = 'over';
  static readonly ANIMATION_TYPE_LOOP = 'loop';
  static readonly ANIMATION_TYPE_CLICK = 'click';
  static readonly ANIMATION_TYPE_OUT = 'out';

  action: string;
  protected readonly whilePressed = new Subscriptions(this);
  /**
   * True between press and release; it decides whether a finished animation goes on with the loop.
   */
  private held = false;
  private picture: SkinObject | undefined;

  constructor(
    readonly data: Entry,
    theme: string,
    skin: string,
    slot: string,
    hitSize: number,
  ) {
    super();
    this.name = this.action = data.action;
    this.theme = theme;
    this.skin = skin;
    // The area is centred on the origin: a size of 60 reaches from -30 to 30.
    this.hitArea = new HitArea(-hitSize / 2, -hitSize / 2, hitSize, hitSize);
    const picture = (this.picture = this.getSkin(data.image));
    // Without a picture the size is 0 and nothing is injected, but the item still takes presses.
    const { width = 0, height = 0 } = picture?.getCoreSize() ?? {};
    picture?.setSize(width, height);
    // Half of the image's own size: 100 by 80 gives 50 and 40.
    const offsets = { x: width / 2, y: height / 2 };
    if (picture) this.injectElement({ name: slot, element: picture, offsets, realSize: true });
    this.addEvent(MouseCall.DOWN, this.eventListenerDown, this);
    this.addEvent(SimpleCall.COMPLETE, this.onAnimationComplete, this);
  }

  override destructor(): void {
    this.whilePressed.clear();
    super.destructor();
    // The picture is handed back only after the base class has finished with it. The field is
    // cleared so that no reference to the stored skin remains.
    const { picture } = this;
    this.picture = undefined;
    this.storeSkin(picture);
  }

  /** Stops reacting to the pointer, so that the owner can play other animations. */
  letGo(): void {
    this.whilePressed.clear();
    this.held = false;
  }

  protected eventListenerDown(): void {
    this.awaitRelease();
    this.held = true;
    this.play(PickerItem.ANIMATION_TYPE_OVER);
  }

  protected awaitRelease(): void {
    // A second press without a release would otherwise listen twice.
    this.whilePressed.clear();
    const release = this.eventListenerUp;
    // The pointer may have left the item by then, so the stage is asked. Leaving the stage counts
    // as a release.
    this.whilePressed.on(Resolution.stage, { [MouseCall.UP]: release, [MouseCall.LEAVE]: release });
  }

  private eventListenerUp(): void {
    // Clears the held state first; otherwise the end of "out" would start the loop again.
    this.letGo();
    this.play(PickerItem.ANIMATION_TYPE_OUT);
  }

  private onAnimationComplete(): void {
    const loop = PickerItem.ANIMATION_TYPE_LOOP;
    // Some skeletons have no loop; they simply stop after "over".
    if (this.held && this.animations.includes(loop)) this.play(loop);
  }
}

Interfaces.mark(PickerItem, 'IActionElement', 'IDataElement');
