import { DialogCommand } from '../debug/DialogCommand';
import { DialogDebug } from '../debug/DialogDebug';
import { DialogCustomLoginUrl } from './DialogCustomLoginUrl';
import { PokerLauncher } from './PokerLauncher';

/** What configurations make by name. */
export const startupClasses = { DialogCommand, DialogCustomLoginUrl, DialogDebug, PokerLauncher };
