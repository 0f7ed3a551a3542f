import type { BackTarget } from '../../display/input/BackList';
import { Resolution } from '../../display/stage/Resolution';
import { NetworkServices } from '../../services/NetworkServices';

/** So long after his last touch the player still looks at what he has opened, and decides. */
const LOOK_MS = 5000;

/** Whether something lies before the player that "back" would close, such as a dialog. */
export const hasOpened = (counts: (target: BackTarget) => boolean = () => true): boolean =>
  Resolution.back.has(target => !target.isPlace && counts(target) && Resolution.focus.reaches(target));

/** Whether he is busy with it. */
export const attends = (): boolean => NetworkServices.waitingTables.isBusy(LOOK_MS) && hasOpened();
