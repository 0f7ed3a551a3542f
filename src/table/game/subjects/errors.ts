// Shows errors of the server to the player. The session has already handled them.
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import type { ErrorRecord } from '../../../net/parsers/ErrorDataParser';
import { TIME_MAJOR, TIME_SHORT } from '../../../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../../../services/NetworkServices';
import { refusalOf } from '../../../sessions/lobby/replies';
import { trackServerError } from '../../../sessions/lobby/serverErrors';
import { refusalText } from '../../../sessions/refusalText';
import { CHAT_REFUSALS, TABLE_ERRORS } from '../../../sessions/table/handlers/tableLife';
import type { TableCore } from '../TableCore';
import { closeDialog, isOpen, operatorText, showPasswordDialog, toast } from './messages';

const WARNINGS = [...CHAT_REFUSALS, '027', '030', '031', '032', '033', '052'];
const RESTRICTIONS = ['055', '056', '057', '058', '059'];

export function parseError(game: TableCore, error: ErrorRecord): void {
  const { code, description } = error;
  const text = refusalText(error, false);
  trackServerError(code, text);
  // A player who can't join gets no state. Tell the page to stop waiting.
  if (!game.session.gameState) game.tableCompleted();
  if (TABLE_ERRORS.includes(code)) return;

  if (code === '000' || code === '003') {
    if (NetworkServices.connection?.isDemoUrl)
      game.interaction.showDialog(Ui.error(Ui.QUESTION_ERROR, description), code);
  } else if (code === '022') {
    showPasswordDialog(game);
    game.tableCompleted();
  } else if (code === '023') {
    if (isOpen(game, Ui.DIALOG_PASSWORD))
      game.interaction.updateDialog(Ui.DIALOG_PASSWORD, Ui.DIALOG_UPDATE_ENABLED);
    else showPasswordDialog(game);
  } else {
    if (code === '027' || code === '030') closeDialog(game, Ui.DIALOG_PASSWORD);
    const time = RESTRICTIONS.includes(code) ? TIME_MAJOR : TIME_SHORT;
    toast(game, WARNINGS.includes(code) ? 'warning' : 'error', toastText(game, error, text), time, code);
    if (code === '026') game.chat?.inputError(error.message);
  }
}

/**
 * Redraws the table after a refusal. This restores all buttons and dialogs that were closed by the refused
 * action.
 */
export function offerAgain(game: TableCore, net = game.net): void {
  // Wait for pending payments. Otherwise the same chips would be offered twice.
  net?.afterOrders(() => {
    // Don't redraw during the player's turn: they may be choosing a bet, and something else was refused. The next
    // table sends its own state.
    const isBusy = game.activeActions || net.reseating;
    if (game.isShowing(net) && net.gameState && !isBusy) net.fastJoinTable();
  });
}

/** Shows why the server refused a request that the table was waiting for. */
export function tellRefusal(game: TableCore, reason: unknown): void {
  const error = refusalOf(reason);
  if (error) parseError(game, error);
}

export function banText(game: TableCore, adminMessage: string | undefined): string {
  if (adminMessage) return operatorText(adminMessage);
  return game.session.details.isTournament
    ? '{locale|STR_BAN_MESSAGE_TOURNAMENT}'
    : '{locale|STR_BAN_MESSAGE}';
}

function toastText(game: TableCore, error: ErrorRecord, text: string): string {
  const { code, buddy, reason = '' } = error;
  switch (code) {
    case '024':
    case '025':
      return buddy ? `${text} "${buddy}"` : text;
    case '026': {
      const ofTournament = game.session.tournamentId && (reason === 'FORBIDDEN' || reason === 'NOT_SEATING');
      const cause = operatorText(reason.toUpperCase());
      return `{locale|STR_TABLE_INFO_CHAT_DISABLED_BECAUSE_${cause}${ofTournament ? '_TOURNAMENT' : ''}}`;
    }
    case '028':
      return error.description || '{locale|STR_TABLE_INFO_CHAT_DISABLED_BECAUSE_ALLIN}';
    case '030':
      return refusalText(error);
    case '054':
      return banText(game, error.adminMessage);
    default:
      return text;
  }
}
