import { DialogCustomLoginUrl } from './DialogCustomLoginUrl';
import { PokerLauncher } from './PokerLauncher';

/** What configurations make by name. */
export const startupClasses = { DialogCustomLoginUrl, PokerLauncher };
