// Tells the player what the server refused. The session has acted on the error before.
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
  // Who may not join gets no state, and the page has waited for the table long enough.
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

/** Draws the table again after a refusal: that brings back every button, question and dialog that a tap has taken away. */
export function offerAgain(game: TableCore, net = game.net): void {
  // Chips that are still being paid must not be offered a second time.
  net?.afterOrders(() => {
    // While the buttons of a turn show, the player may be choosing a bet, and the refusal was for something else.
    if (game.isShowing(net) && net.gameState && !game.activeActions) net.fastJoinTable();
  });
}

/** Tells why a request failed that the table has waited for. */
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
