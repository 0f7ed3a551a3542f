import { DialogDebug } from '../debug/DialogDebug';
import { DialogCustomLoginUrl } from './DialogCustomLoginUrl';
import { PokerLauncher } from './PokerLauncher';

/** What configurations make by name. */
export const startupClasses = { DialogCustomLoginUrl, DialogDebug, PokerLauncher };
