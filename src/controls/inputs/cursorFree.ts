import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces, type IEventCaller } from '../../core/events/Interfaces';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { Resolution } from '../../display/stage/Resolution';

/**
 * Whether an input that has just come may take the cursor unasked: on a computer, where no keyboard covers the rest,
 * while the player sees it, or the `window` that is just opening with it, and writes nowhere else.
 */
export function cursorFree(input: IEventCaller, window = input): boolean {
  if (AppInfo.handheld || !Resolution.focus.reaches(window)) return false;
  // One in a dialog that has closed may still be named there.
  const writing = Interfaces.cast(Resolution.stage.focus, 'IDisplayObject');
  return !writing || !DisplayUtils.isOnStage(writing) || !DisplayUtils.isOnVisible(writing);
}
