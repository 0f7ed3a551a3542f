import type { SkinObject } from '../../display/skins/SkinObject';
import type { Armature } from './Armature';

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Looks the same in all states, or draws the states itself. */
    IStateElement: { state: string };
    /** Plays an animation of any kind. */
    ISimpleClip: { play(): void; stop(): void; reset(): void; isPlaying(): boolean };
    /** Plays frame by frame. */
    IClip: SkinObject &
      Markers['ISimpleClip'] & {
        repeat: boolean;
        reverse: boolean;
        /** Factor for the time of each frame: 2 plays at half speed. */
        timeScale: number;
        readonly currentFrame: number;
        readonly totalFrames: number;
        gotoAndPlay(frame: number): void;
        gotoAndStop(frame: number): void;
      };
    /** Shows content that moves as a whole. */
    ISpineUnit: Markers['ISimpleClip'];
    /** Moves a skeleton. */
    ISpineClip: Markers['ISpineUnit'] & { readonly armature: Armature | undefined };
  }
}
