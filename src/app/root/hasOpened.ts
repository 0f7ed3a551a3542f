import { Resolution } from '../../display/stage/Resolution';

/** Whether something lies before the player that "back" would close, such as a dialog. */
export const hasOpened = (): boolean => Resolution.back.has(target => Resolution.focus.reaches(target));
