import type { TrackEntry } from '../../display/skins/spine';
import { SpineState } from './SpineState';

/** What a clip knows of one of its tracks. Frames count 30 a second; -1 stands for none. */
export class TrackEntryQV {
  currentAnimation: string | undefined;
  /** What the runtime made for it. */
  track: TrackEntry | undefined;
  /** Plays without end. */
  repeat = false;
  /** Rounds still to play. */
  playTimes = 1;
  isPlaying = false;

  /** Leaves the runtime's track as it is. */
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

  /** Whole rounds too many end on the last frame; a track that doesn't repeat stays there. */
  set currentFrame(frame: number) {
    const { track, totalFrames } = this;
    if (!track) return;
    if (totalFrames && frame > totalFrames)
      frame = this.repeat ? frame % totalFrames || totalFrames : totalFrames;
    // What is shorter than a frame has but its beginning and its end.
    const share = totalFrames ? frame / totalFrames : Number(frame > 0 && !this.repeat);
    track.trackTime = share * track.animationEnd || 0;
  }
}
