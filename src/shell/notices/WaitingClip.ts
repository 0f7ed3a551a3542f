/*
 * Turns a ring of segments by advancing one angle on the stage's frame event. `play` subscribes
 * `step`, which moves the angle and redraws both layers, and `stop` unsubscribes it with the same
 * arguments. The alphas come from `segmentAlpha`, and the angle survives a stop, so the next
 * `play` continues from there.
 */
import { CompositeComponent } from '../../composite/component/CompositeComponent';
import { CompositeCollection } from '../../composite/component/CompositeCollection';
import { Interfaces } from '../../core/events/Interfaces';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { segmentAlpha } from './waitingRing';

/**
 * Both the names of the child elements and the layer keys that `segmentAlpha` accepts.
 */
const LAYERS = ['base', 'highlight'] as const;

/** Ring of segments that light up one after the other, and then fade. */
export class WaitingClip extends CompositeComponent {
  private _angle = 0;
  private _playing = false;

  isPlaying(): boolean {
    return this._playing;
  }

  play(): void {
    this._playing = true;
    Resolution.stage.addEvent(ResolutionCall.ENTER_FRAME, this.step, this);
  }

  stop(): void {
    this._playing = false;
    Resolution.stage.removeEvent(ResolutionCall.ENTER_FRAME, this.step, this);
  }

  reset(): void {
    this.stop();
  }

  override destructor(): void {
    this.stop();
    super.destructor();
  }

  override drawLayout(): void {
    super.drawLayout();
    for (const layer of LAYERS)
      for (const item of this.itemsOf(layer)) item?.setSize(this.width, this.height);
    this.drawSegments();
  }

  private itemsOf(layer: string) {
    return this.element(layer, CompositeCollection)?.items ?? [];
  }

  private step(): void {
    // Can grow past a full turn, because `segmentAlpha` reduces the difference to one turn.
    this._angle += this.params['speed'] as number;
    this.drawSegments();
  }

  private drawSegments(): void {
    const anchors = this.params['segments'] as readonly number[];
    for (const layer of LAYERS) {
      const items = this.itemsOf(layer);
      for (let index = 0; index < items.length; index++) {
        const item = items[index]!;
        // Items with the same index in both layers share an angle. `segments` needs an entry for
        // each item, since a missing one gives NaN.
        item.alpha = segmentAlpha(this._angle, anchors[index]!, layer);
        item.visible = item.alpha > 0;
      }
    }
  }
}

Interfaces.mark(WaitingClip, 'IIsPlaying', 'ISimpleClip');
