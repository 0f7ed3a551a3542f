import { Resolution } from '../../display/stage/Resolution';
import { HijackScrollContainer } from '../../lobby/main/HijackScrollContainer';
import { NetworkServices } from '../../services/NetworkServices';

/** So long after his last touch the player still looks at what he has opened, and decides. */
const LOOK_MS = 5000;

/** Whether something lies before the player that "back" would close, such as a dialog. */
export const hasOpened = (): boolean => Resolution.back.has(target => Resolution.focus.reaches(target));

/** Whether he is busy with it. The lobby's list, from which "back" leads home, is no such thing. */
export const attends = (): boolean =>
  performance.now() - NetworkServices.waitingTables.busyUntil < LOOK_MS &&
  Resolution.back.has(
    target => !(target instanceof HijackScrollContainer) && Resolution.focus.reaches(target),
  );
