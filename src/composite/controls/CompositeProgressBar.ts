/*
 * Shows a value between two limits by masking the active line, and lets that line pulse during
 * waiting. Changes of the value or the limits lead to drawLayout(), which sizes the mask. The
 * param "waiting" adds or removes a listener for the stage's frames, which moves the line's
 * opacity up and down.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { Direction } from '../../core/geometry/Direction';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { CompositeComponent, type ElementView } from '../component/CompositeComponent';
import { hasAny, share } from './share';

/** Opacity change of the pulse per millisecond, and its lowest opacity. */
const PULSE_SPEED = 1 / 3500;
const PULSE_LOW = 0.65;

/**
 * Composite progress bar. Its element "lineActive" is visible up to the current value, and pulses while the
 * bar is "waiting".
 */
export class CompositeProgressBar extends CompositeComponent {
  static readonly DECREASE = 'dec';

  /** The description defines these as properties. */
  value = 0;
  minimum = 0;
  maximum = 0;

  private _lineMask: MaskSkin | undefined;
  /**
   * Direction of the opacity: -1 fades out, 1 fades in, and 0 means that no pulse has started.
   */
  private _pulse: -1 | 0 | 1 = 0;

  override destructor(): void {
    this.pulse(false);
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const line = this.lineActive;
    if (line) this.addComponent((line.mask = this._lineMask = new MaskSkin()));
  }

  get lineActive(): ElementView | undefined {
    return this.view('lineActive');
  }

  getPercent(): number {
    const part = share(this.value, this.minimum, this.maximum);
    // A decreasing bar shows the rest: a share of 0.3 fills 0.7 of it.
    return this.params.type === CompositeProgressBar.DECREASE ? 1 - part : part;
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    if (hasAny(keys, 'value', 'minimum', 'maximum')) this.drawLayout();
    if (keys.has('waiting')) this.pulse(this.params.waiting);
  }

  eventAnimateWaitingOnFrame(_type: string, _target: unknown, elapsed: number): void {
    const line = this.lineActive;
    if (!line) return;
    // The first frame turns 0 into -1, so a pulse starts by fading. From opacity 1, 350 ms lead to
    // 0.9.
    const alpha = line.alpha + elapsed * PULSE_SPEED * (this._pulse ||= -1);
    const bound = Math.min(Math.max(alpha, PULSE_LOW), 1);
    // Beyond a limit, the opacity is reflected and the direction turns: 0.6 is 0.05 below the
    // limit of 0.65, so it becomes 0.7 and rises from there.
    if (bound !== alpha) this._pulse = alpha < bound ? 1 : -1;
    // After a long frame, the value could exceed the opposite limit.
    line.alpha = Math.min(Math.max(2 * bound - alpha, PULSE_LOW), 1);
  }

  override drawLayout(): void {
    super.drawLayout();
    const { _lineMask: mask, lineActive, width, height } = this;
    if (!mask || !lineActive) return;
    const part = this.getPercent();
    const horizontal = this.params.direction === Direction.HORIZONTAL;
    // A vertical bar grows from the bottom: with height 100 and a share of 0.3, the mask starts at
    // 70 and is 30 high.
    mask.setPosition(0, horizontal ? 0 : height - part * height);
    mask.setSize(horizontal ? part * width : width, horizontal ? height : Math.round(part * height));
    // Without a size, the mask would keep its last drawing.
    lineActive.visible = part > 0;
  }

  private pulse(on: boolean): void {
    if (on) {
      Resolution.stage.addEvent(ResolutionCall.ENTER_FRAME, this.eventAnimateWaitingOnFrame, this);
      return;
    }
    // The destructor relies on this, too, since the stage would otherwise keep calling the bar.
    // Full opacity and direction 0 let the next pulse start afresh.
    Resolution.stage.removeEvent(ResolutionCall.ENTER_FRAME, this.eventAnimateWaitingOnFrame, this);
    this._pulse = 0;
    if (this.lineActive) this.lineActive.alpha = 1;
  }
}

Interfaces.mark(CompositeProgressBar, 'IProgress');
