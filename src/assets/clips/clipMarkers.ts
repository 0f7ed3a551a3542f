import type { SkinObject } from '../../display/skins/SkinObject';
import type { Armature } from './Armature';

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Keeps its look through all states, or draws them itself. */
    IStateElement: { state: string };
    /** Plays, whatever with. */
    ISimpleClip: { play(): void; stop(): void; reset(): void; isPlaying(): boolean };
    /** Plays frame by frame. */
    IClip: SkinObject &
      Markers['ISimpleClip'] & {
        repeat: boolean;
        reverse: boolean;
        /** Of the time that a frame is shown: 2 plays half as fast. */
        timeScale: number;
        readonly currentFrame: number;
        readonly totalFrames: number;
        gotoAndPlay(frame: number): void;
        gotoAndStop(frame: number): void;
      };
    /** Shows something that moves as a whole. */
    ISpineUnit: Markers['ISimpleClip'];
    /** Moves a skeleton. */
    ISpineClip: Markers['ISpineUnit'] & { readonly armature: Armature | undefined };
  }
}
