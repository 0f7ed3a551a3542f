/*
 * Mutes the audio player when the client goes to the background and unmutes it on return. The
 * source of the signal is chosen once, at the call: the stage's visibility event, or the
 * container's pause and resume events on the document.
 */
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { ContainerCall } from '../../core/container/ContainerCall';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';

/** The client is silent in the background. Everything else runs on. */
export function muteInBackground(): void {
  const follow = (inactive: boolean) => {
    QVLog.info(`[application] The application is ${inactive ? 'inactive' : 'active'}`);
    AudioPlayer.mute = inactive;
  };
  // The stage has one event for both directions, so the current state is read from
  // Resolution.hidden each time it is raised.
  if (!AppInfo.isContainer3D)
    return Resolution.stage.addEvent(ResolutionCall.VISIBILITY_CHANGE, () => follow(Resolution.hidden));
  document.addEventListener(ContainerCall.NATIVE_PAUSE, () => follow(true));
  document.addEventListener(ContainerCall.NATIVE_RESUME, () => follow(false));
}
