import type { SimpleSoundPlayer } from '../../../assets/sound/SimpleSoundPlayer';
import { SimpleCall } from '../../../core/events/SimpleCall';
import type { InteractiveContainer } from '../../../display/objects/InteractiveContainer';
import { ServerSpine } from '../../animations/ServerSpine';

const APPEARANCE = 'appearance';
const STATIC = 'static';
const DISAPPEARANCE = 'disappearance';

/** Cross over a player who is out of the tournament. The server provides the animation. */
export class BustedCross {
  readonly spine = new ServerSpine();
  private inHistory = false;
  private next: (() => void) | undefined;

  constructor() {
    this.spine.clickable = false;
    this.spine.addEvent(SimpleCall.COMPLETE, this.eventListenerComplete, this);
  }

  destructor(): void {
    this.spine.removeFromParent();
    this.spine.destructor();
  }

  show(layer: InteractiveContainer, player: SimpleSoundPlayer | undefined, inHistory: boolean): void {
    const { spine } = this;
    if (!spine.parent) {
      spine.restore();
      layer.addElement(spine);
    }
    this.inHistory = inHistory;
    if (!spine.valid) return;
    spine.audioPlayer = player;
    spine.audioVolume = !player || player.muted ? 0 : player.volume;
    this.play(inHistory ? STATIC : APPEARANCE, () => this.play(STATIC));
    if (inHistory) spine.pause();
  }

  /** Hides the cross. After a replay, there is no animation. */
  hide(instantly = this.inHistory): void {
    const { spine } = this;
    if (!spine.parent) return;
    if (!instantly && spine.valid) return this.play(DISAPPEARANCE, () => this.hide(true));
    this.inHistory = false;
    this.next = undefined;
    spine.store();
    spine.removeFromParent();
  }

  /** Plays an animation. Repeats it if there is no next step. */
  private play(name: string, next?: () => void): void {
    this.next = next;
    this.spine.reset(name);
    this.spine.play(name, !next);
  }

  private eventListenerComplete(): void {
    this.next?.();
  }
}
