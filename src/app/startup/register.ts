import { DialogCommand } from '../debug/DialogCommand';
import { DialogDebug } from '../debug/DialogDebug';
import { DialogCustomLoginUrl } from './DialogCustomLoginUrl';
import { PokerLauncher } from './PokerLauncher';

/** Classes that configurations create by name. */
export const startupClasses = { DialogCommand, DialogCustomLoginUrl, DialogDebug, PokerLauncher };
