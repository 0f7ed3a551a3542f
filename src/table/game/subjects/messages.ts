// Toasts, and the small ways with dialogs that every subject shares.
import { QVTextEditor } from '../../../controls/inputs/QVTextEditor';
import { AppInfo } from '../../../core/environment/AppInfo';
import { Interfaces } from '../../../core/events/Interfaces';
import { Screening } from '../../../core/xml/Screening';
import type { InteractionNode } from '../../../dialogs/layer/InteractionNode';
import { GONE, REACTION } from '../../../display/input/letTapPass';
import { DisplayUtils } from '../../../display/objects/DisplayUtils';
import { Resolution } from '../../../display/stage/Resolution';
import type { Dialog } from '../../../net/dialogs/Dialog';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import type { MessageState } from '../../../net/vocabulary/views/MessageState';
import { STAYS, TIME_SHORT } from '../../../net/vocabulary/views/toastTimes';
import type { IActionsManager } from '../../contracts/IActionsManager';
import type { TableCore } from '../TableCore';

/** A text of the operator: it may hold markup, but no templates. */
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

/** A toast that counts down to a time of the server's clock. */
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

/** Says whether there was something to close. */
export function closeDialog(game: TableCore, id: string, variation = ''): boolean {
  const open = game.interaction.isDialogOpened(id, variation);
  if (open) game.interaction.hideDialog(id, variation);
  return open;
}

/** They only tell something, and can be opened again. */
const TELLING: readonly (readonly [id: string, variation?: string])[] = [
  [Ui.DIALOG_RAKE_STRUCTURE],
  [Ui.DIALOG_WAITING_LIST],
  [Ui.DIALOG_LEVEL_PROGRESS],
  [Ui.DIALOG_SESSION_STATISTIC],
  [Ui.DIALOG_TOURNAMENT_DETAILS],
  [Ui.DIALOG_ROYALTY_INFO],
  [Ui.DIALOG_MESSAGE, Ui.MESSAGE_SCORING],
  [Ui.DIALOG_MESSAGE, Ui.QUESTION_LEAVE_WAITING_LIST],
];

/** The table waits for the player, and he needs what lies under them. Says whether there was something to close. */
export const closeTelling = (interaction: Pick<InteractionNode, 'hideDialog'>): boolean =>
  TELLING.filter(([id, variation]) => interaction.hideDialog(id, variation)).length > 0;

/** They wait for an answer, most of them not for long. */
const ASKING = [
  Ui.DIALOG_NEW_ROUND,
  Ui.DIALOG_BUY_CHIPS,
  Ui.DIALOG_REBUY,
  Ui.DIALOG_LIMITS,
  Ui.DIALOG_CAPTCHA,
  Ui.DIALOG_DEAL_MAKING,
  Ui.DIALOG_REMATCH,
];

/** What only tells something makes way. */
export function ask({ interaction }: TableCore, question: Dialog): void {
  closeTelling(interaction);
  interaction.showDialog(question);
}

/** Shows what only tells something, but never over a question whose time runs out. */
export function tell(game: TableCore, dialog: Dialog, variation = ''): void {
  if (!ASKING.some(id => isOpen(game, id))) game.interaction.showDialog(dialog, variation);
}

interface Covered {
  readonly interaction: InteractionNode | undefined;
  readonly actionsManager: Pick<IActionsManager, 'letTapPass'> | undefined;
  readonly hudPanel?: unknown;
  /** Off while the player is elsewhere, and until a table that comes for its turn has been seen. */
  readonly takesTouch: boolean;
}

/**
 * Chips are for the next hand, and the turn can't wait; the strip's options lie on its buttons, and what tells of a player on
 * the own cards. Who has left a question to leave for another table comes back for the turn. `isLate`: in its last seconds,
 * all goes that the player has opened and can open again without a loss. A tap that was meant for what went is none for the
 * buttons. Says whether a phone's keyboard has gone, too.
 */
export function makeWayForTurn(
  { interaction, actionsManager, hudPanel, takesTouch }: Covered,
  isLate = false,
): boolean {
  const { focus } = Resolution.stage;
  const isWriting = focus instanceof QVTextEditor;
  const editor = AppInfo.handheld && isWriting ? focus : undefined;
  if (!interaction || (editor && !isLate)) return false;
  // What is written in the chat or in a note stays there.
  editor?.unfocus();
  const closed = [
    !!editor,
    DisplayUtils.isOnVisible(interaction) &&
      !!Resolution.back.back(target => Interfaces.check(target, 'IListSelector')),
    // On a computer the rest of a note would go to the table's keys.
    (!isWriting || !!editor) && !!Resolution.back.back(target => target === hudPanel),
    interaction.hideDialog(Ui.DIALOG_BUY_CHIPS),
    interaction.hideDialog(Ui.DIALOG_REBUY),
    closeTelling(interaction),
    (isLate || !takesTouch) && interaction.hideDialog(Ui.DIALOG_LEAVE_TABLE),
  ];
  // One that has just come lets taps pass itself.
  if (closed.includes(true)) actionsManager?.letTapPass('controlsArea', takesTouch ? GONE : REACTION);
  return !!editor;
}

export function toggleDialog(game: TableCore, id: string, describe: () => Dialog, variation = ''): void {
  if (!closeDialog(game, id, variation)) tell(game, describe(), variation);
}

export function updateOpenDialog(game: TableCore, id: string, data: unknown): void {
  if (isOpen(game, id)) game.interaction.updateDialog(id, data);
}

/** Each text has a dialog of its own: another one must not take its place unread. */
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

/** It stays while the table waits for anybody. */
export function hideRebuyPause({ session, interaction }: TableCore): void {
  if (!session.gameState?.waitingForRebuy) interaction.hideMessage(Ui.MESSAGE_REBUY);
}

/** Who is out only watches on. */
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

/** Until the line is back. */
export function showConnectionLost(game: TableCore): void {
  game.interaction.showDialog(Ui.connection(game.session.restorableDisconnect, game.blockingDialogs));
}

export const showConnectionReplaced = (game: TableCore): void =>
  offerReturn(
    game,
    '{locale|STR_NETWORK_CONNECTION_REPLACED|{locale|STR_NETWORK_CONNECTION_REPLACED_TABLE}}',
  );

/** Nobody tries any longer to reach the table. */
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
