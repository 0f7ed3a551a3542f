// Toasts and common functions for dialogs.
import { AppInfo } from '../../../core/environment/AppInfo';
import { Screening } from '../../../core/xml/Screening';
import type { Dialog } from '../../../net/dialogs/Dialog';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import type { MessageState } from '../../../net/vocabulary/views/MessageState';
import { STAYS, TIME_SHORT } from '../../../net/vocabulary/views/toastTimes';
import type { TableCore } from '../TableCore';

/** Escapes a text of the operator. It may contain markup, but no templates. */
export const operatorText = (text: string | null | undefined): string =>
  Screening.convertRawString(text, true);

export function toast(
  game: TableCore,
  state: MessageState,
  text: string,
  time: number = TIME_SHORT,
  id: string = Ui.MESSAGE_ANY,
  action = '',
): void {
  game.interaction.showSimpleMessage(id, state, text, time, action);
}

/** Shows a toast with a countdown to a server time. */
export function countdown(
  game: TableCore,
  id: string,
  state: MessageState,
  [text, afterwards]: readonly [string, string],
  stopTime: number,
  action = '',
): void {
  const { runtimeOffset } = game.session.serverTime;
  game.interaction.showTimeMessage(id, state, text, afterwards, stopTime, runtimeOffset, action);
}

export const isOpen = (game: TableCore, id: string): boolean => game.interaction.isDialogOpened(id);

/** Returns true if the dialog was open. */
export function closeDialog(game: TableCore, id: string, variation = ''): boolean {
  const open = game.interaction.isDialogOpened(id, variation);
  if (open) game.interaction.hideDialog(id, variation);
  return open;
}

export function toggleDialog(game: TableCore, id: string, describe: () => Dialog, variation = ''): void {
  if (!closeDialog(game, id, variation)) game.interaction.showDialog(describe(), variation);
}

export function updateOpenDialog(game: TableCore, id: string, data: unknown): void {
  if (isOpen(game, id)) game.interaction.updateDialog(id, data);
}

/** Each text has its own dialog, so that it doesn't replace one that the player has not read. */
export function showAlert(game: TableCore, value: string): void {
  const text = operatorText(value);
  game.interaction.showDialog(Ui.warning(text, '{locale|STR_WARNING}', 'any'), text);
}

export function showTournamentState(game: TableCore, text: string): void {
  toast(game, 'info', text, STAYS, Ui.MESSAGE_TOURNAMENT_STATE);
}

export function showSeatingToTourneyMessage(game: TableCore): void {
  const texts = [
    '{locale|STR_TABLE_INFO_TOURNAMENT_SEATING}',
    '{locale|STR_TABLE_INFO_TOURNAMENT_SEATING_FINISHED}',
  ] as const;
  countdown(
    game,
    Ui.MESSAGE_TOURNAMENT_STATE,
    'time',
    texts,
    game.session.details.tiNextLevel?.periodFrom ?? 0,
  );
}

export function showRebuyPause(game: TableCore, stopTime: number): void {
  const text = '{locale|STR_TABLE_INFO_TOURNAMENT_REBUY_PAUSE}';
  countdown(game, Ui.MESSAGE_REBUY, 'time', [text, text], stopTime);
}

/** Hides the rebuy message, unless the table still waits for a player. */
export function hideRebuyPause({ session, interaction }: TableCore): void {
  if (!session.gameState?.waitingForRebuy) interaction.hideMessage(Ui.MESSAGE_REBUY);
}

/** Not shown to players who are out, because they only watch. */
export function showReseatingMessage(game: TableCore, started: boolean): void {
  if (game.session.status.meRanked) return;
  const text = '{locale|STR_TABLE_INFO_TOURNAMENT_RESEATING}';
  toast(game, 'info', text, started ? STAYS : TIME_SHORT, Ui.MESSAGE_RESEATING);
}

export function showPasswordDialog(game: TableCore): void {
  const { uiReferrer, details } = game.session;
  const name = AppInfo.mobile ? `{format|${details.tableName ?? ''}|name}` : '';
  const hint = AppInfo.mobile ? '{locale|STR_PRIVATE_TABLE_PASS_PROTECTED}' : '';
  game.interaction.showDialog(Ui.password(uiReferrer, name, hint, '', game.blockingDialogs));
}

/** Visible until the connection is back. */
export function showConnectionLost(game: TableCore): void {
  game.interaction.showDialog(Ui.connection(game.session.restorableDisconnect, game.blockingDialogs));
}

export const showConnectionReplaced = (game: TableCore): void =>
  offerReturn(
    game,
    '{locale|STR_NETWORK_CONNECTION_REPLACED|{locale|STR_NETWORK_CONNECTION_REPLACED_TABLE}}',
  );

/** The client has stopped trying to reconnect. */
export function showConnectionGivenUp(game: TableCore): void {
  closeDialog(game, Ui.DIALOG_CONNECTION);
  offerReturn(game, '{locale|STR_TABLE_UNREACHABLE}');
}

function offerReturn(game: TableCore, text: string): void {
  const buttons = [
    { labelFormat: '{localeAsc|STR_REENTER}', action: Ui.ACTION_OK },
    { labelFormat: '{locale|STR_CLOSE}', action: Ui.ACTION_CLOSE },
  ];
  game.interaction.showDialog(Ui.error(Ui.QUESTION_CONNECTION, text, '', buttons), Ui.QUESTION_CONNECTION);
}
