/*
 * Collects reasons for silence in a set and keeps the audio player muted while at least one of
 * them holds. `followActivity` maintains the 'inactive' reason by itself, and callers report the
 * other through `set`.
 */
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { ContainerCall } from '../../core/container/ContainerCall';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';

type Reason = 'inactive' | 'web';

/** Mutes the client in the background and behind a web page. Everything else continues. */
export class Muting {
  private readonly _reasons = new Set<Reason>();

  set(reason: Reason, holds: boolean): void {
    // A set doesn't count repeats, so two pauses in a row need just one resume.
    this._reasons[holds ? 'add' : 'delete'](reason);
    AudioPlayer.mute = this._reasons.size > 0;
  }

  followActivity(): void {
    const follow = (inactive: boolean) => {
      QVLog.info(`[application] The application is ${inactive ? 'inactive' : 'active'}`, this);
      this.set('inactive', inactive);
    };
    // In a container, the native pause and resume events replace the visibility of the page.
    if (!AppInfo.isContainer3D)
      return Resolution.stage.addEvent(ResolutionCall.VISIBILITY_CHANGE, () => follow(Resolution.hidden));
    document.addEventListener(ContainerCall.NATIVE_PAUSE, () => follow(true));
    document.addEventListener(ContainerCall.NATIVE_RESUME, () => follow(false));
  }
}
