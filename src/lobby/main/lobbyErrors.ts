// Decides how the lobby shows errors of the server.
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { TIME_LONG, TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { refusalText, type Refusal } from '../../sessions/refusalText';

/** Internal errors of the server. Only players on a test server see them. */
export const INTERNAL_ERRORS = ['000', '003'];
/**
 * The tapped game doesn't exist any more, so the list is outdated. The page shows these errors, and "046".
 */
export const STALE_LIST_ERRORS = ['029', '034'];
export const PASSWORD_ERRORS = ['047', '023'];

const SILENT = [...INTERNAL_ERRORS, ...STALE_LIST_ERRORS, '046'];
const NOTES = ['055', '056', '057', '058', '059', '060', '066', '068'];

export function toastOf(error: Refusal): [state: string, message: string, time: number] | undefined {
  const { code } = error;
  if (SILENT.includes(code)) return undefined;
  const message = refusalText(error);
  if (NOTES.includes(code)) return [MessageState.INFO, message, TIME_LONG];
  return [PASSWORD_ERRORS.includes(code) ? MessageState.ERROR : MessageState.WARNING, message, TIME_SHORT];
}
