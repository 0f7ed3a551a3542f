import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Resolution } from './Resolution';
import { ResolutionCall } from './ResolutionCall';

/** Skeleton of the skeletal animation runtime. */
export interface SkeletalClip {
  readonly state?: unknown;
  update(seconds: number): void;
}

/** Updates all playing skeleton clips in each frame. A clip plays while it is in at least one flow. */
export class SpineAnimator extends EventCaller {
  /** Clips that are playing. */
  static readonly ANIMATION_FLOW_CLIP = 'main';
  /** Skeletons that code animates for some time. */
  static readonly ANIMATION_FLOW_CODE = 'code';
  /** Only used to remove a clip from all flows. */
  static readonly ANIMATION_FLOW_ALL = 'all';

  private static _instance: SpineAnimator | undefined;

  private readonly _clips = new Map<string, Set<SkeletalClip>>();
  private readonly _common: SkeletalClip[] = [];
  /** Clips that were removed but still need a last update. */
  private readonly _toRemove: SkeletalClip[] = [];
  private _running = false;

  static get instance(): SpineAnimator {
    return (SpineAnimator._instance ??= new SpineAnimator());
  }

  addClip(clip: SkeletalClip | null | undefined, flow: string = SpineAnimator.ANIMATION_FLOW_CLIP): void {
    if (!clip) return;
    if (!this._running) this.start();
    let clips = this._clips.get(flow);
    if (!clips) this._clips.set(flow, (clips = new Set()));
    clips.add(clip);
    remove(this._toRemove, clip);
    if (!this.isPlaying(clip)) this._common.push(clip);
  }

  removeClip(clip: SkeletalClip, flow: string = SpineAnimator.ANIMATION_FLOW_CLIP): void {
    const all = flow === SpineAnimator.ANIMATION_FLOW_ALL;
    if (!all && !this._clips.has(flow)) return;
    for (const [name, clips] of this._clips) if (all || name === flow) clips.delete(clip);
    for (const clips of this._clips.values()) if (clips.has(clip)) return;
    if (remove(this._common, clip)) this._toRemove.push(clip);
  }

  isPlaying(clip: SkeletalClip): boolean {
    return this._common.includes(clip);
  }

  start(): void {
    this._running = true;
    Resolution.stage.addEvent(ResolutionCall.ENTER_FRAME, this.eventListenerFrame, this);
  }

  stop(): void {
    this._running = false;
    Resolution.stage.removeEvent(ResolutionCall.ENTER_FRAME, this.eventListenerFrame, this);
  }

  private eventListenerFrame(_type: string, _target: unknown, interval: number): void {
    const seconds = interval / 1000;
    const playing = this._common;
    let advanced = playing.length > 0;
    // A clip that ends may remove itself from the list during the loop.
    for (let i = 0; i < playing.length; i++) {
      const clip = playing[i]!;
      clip.update(seconds);
      if (playing[i] !== clip) i--;
    }
    for (let i = this._toRemove.length - 1; i >= 0; i--) {
      const clip = this._toRemove[i]!;
      if (!clip.state) continue;
      clip.update(seconds);
      advanced = true;
    }
    this._toRemove.length = 0;
    if (!playing.length) this.stop();
    if (advanced) this.callEvent(SimpleCall.UPDATE);
  }
}

function remove(list: SkeletalClip[], clip: SkeletalClip): boolean {
  const index = list.indexOf(clip);
  if (index >= 0) list.splice(index, 1);
  return index >= 0;
}
