import type { TrackEntry } from '../../display/skins/spine';
import { SpineState } from './SpineState';

/** State of one track of a clip. Frames are counted at 30 per second. -1 means no frame. */
export class TrackEntryQV {
  currentAnimation: string | undefined;
  /** Entry that the library created for it. */
  track: TrackEntry | undefined;
  /** True if it plays without end. */
  repeat = false;
  /** Remaining rounds. */
  playTimes = 1;
  isPlaying = false;

  /** Clears this record, but not the library's track. */
  clear(): void {
    this.currentAnimation = this.track = undefined;
    this.repeat = this.isPlaying = false;
    this.playTimes = 1;
  }

  get totalFrames(): number {
    const total = Math.floor((this.track?.animationEnd ?? NaN) * SpineState.FPS);
    return Number.isNaN(total) ? -1 : total;
  }

  get currentFrame(): number {
    const frame = Math.round((this.track?.getAnimationTime() ?? NaN) * SpineState.FPS);
    return Number.isNaN(frame) ? -1 : Math.min(frame, this.totalFrames);
  }

  /**
   * Sets the current frame. If the number is too high, starts from the beginning, or stays at the last frame
   * if the track doesn't repeat.
   */
  set currentFrame(frame: number) {
    const { track, totalFrames } = this;
    if (!track) return;
    if (totalFrames && frame > totalFrames)
      frame = this.repeat ? frame % totalFrames || totalFrames : totalFrames;
    // An animation shorter than one frame has only a start and an end.
    const share = totalFrames ? frame / totalFrames : Number(frame > 0 && !this.repeat);
    track.trackTime = share * track.animationEnd || 0;
  }
}
