// Bans, captchas and session limits. Captchas and limits wait for the end of the player's turn.
import { AppInfo } from '../../../core/environment/AppInfo';
import type { INode } from '../../../core/xml/INode';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { desktopShade, dialog } from '../../../net/dialogs/Dialog';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { GameChangesDataParser } from '../../../net/parsers/table/GameChangesDataParser';
import { STAYS, TIME_LONG } from '../../../net/vocabulary/views/toastTimes';
import { refusalOf } from '../../../sessions/lobby/replies';
import { restriction, timeReminder } from '../../../sessions/table/handlers/limits';
import type { ITableSession } from '../../../sessions/table/ITableSession';
import { recordOf, type Change, type SessionLimits } from '../../../sessions/table/state/records';
import type { TableCore } from '../TableCore';
import { banText, tellRefusal } from './errors';
import { closeDialog, countdown, isOpen, toast } from './messages';
import { offerSitIn } from './sitIn';

const CAPTCHA_FAILURES: Readonly<Record<string, string>> = {
  WRONG_ANSWER: '{locale|STR_CAPTCHA_ANSWER_INCORRECT}',
  TIMED_OUT: '{locale|STR_CAPTCHA_TIME_OUT}',
};

export const hasSessionLimits = (): boolean =>
  ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_PLAYERLIMIT_LIMITS_ON_POKER_SESSIONS);

/** True if it is the player's turn, even if they have already answered. */
const isAwaited = ({ session: { status } }: TableCore) => status.activeSeats.includes(status.mySeat);

export function stateBan(game: TableCore, { adminMessage, expirationDate }: Change<'getBan'>): void {
  if (game.session.details.isHistory) return;
  if (isAwaited(game)) game.actionsManager?.setButtons();
  const text = banText(game, adminMessage);
  if (!expirationDate) toast(game, 'warning', text, STAYS, Ui.MESSAGE_BAN);
  else
    countdown(game, Ui.MESSAGE_BAN, 'warning', [`${text}\n{locale|STR_TIME_ELAPSED}`, text], expirationDate);
}

export function stateCaptcha(game: TableCore, captcha: Change<'getCaptchaState'>): void {
  const net = game.session;
  if (net.details.isHistory) return;
  if (captcha.success !== undefined) {
    closeDialog(game, Ui.DIALOG_CAPTCHA);
    if (!captcha.success) showCaptchaFailure(game, captcha.failReason ?? '');
    // Show a result only once, even if the table is redrawn.
    delete net.gameState?.captchaState;
    return;
  }
  const stored = net.getCaptchaState();
  if (stored) stored.shown = !isAwaited(game);
  if (isAwaited(game)) net.requests.actionCaptchaIsWaiting();
  else showCaptcha(game, captcha);
}

/** Shows the captcha and the limit notice that have waited for the end of the player's turn. */
export function showHeldBack(game: TableCore): void {
  if (isAwaited(game)) return;
  const { session } = game;
  if (session.sessionLimitIsWaiting) stateLimitNotification(game);
  const captcha = session.captchaIsWaiting && session.getCaptchaState();
  if (captcha) stateCaptcha(game, captcha);
}

function showCaptcha(game: TableCore, captcha: Change<'getCaptchaState'>): void {
  const net = game.session;
  const now = net.serverTime.time;
  const elapsed = captcha.elapsed || 0;
  const startTime = captcha.startTime || net.getCaptchaState()?.startTime || now - elapsed;
  const picture = { base64: `data:image/png;base64,${captcha.data}` };
  // `time` includes the elapsed time. Subtract it, so that it doesn't count twice.
  const times = { time: (captcha.time ?? 0) - elapsed, startTime: startTime + elapsed, currentTime: now };
  if (isOpen(game, Ui.DIALOG_CAPTCHA)) {
    game.interaction.updateDialog(Ui.DIALOG_CAPTCHA, { ...picture, ...times });
    return;
  }
  net.requests.actionCaptchaIsShown();
  const place = { content: game.blockingDialogs, modal: desktopShade() };
  game.interaction.showDialog(dialog(Ui.DIALOG_CAPTCHA, { captcha: picture, ...times, ...place }));
}

function showCaptchaFailure(game: TableCore, reason: string): void {
  const { status, details } = game.session;
  const sitOut = details.isOpenFace
    ? '{locale|STR_CAPTCHA_SITOUT_NEXT_ROUND}'
    : '{locale|STR_CAPTCHA_SITOUT_NEXT_HAND}';
  const lines = [CAPTCHA_FAILURES[reason], status.meOut ? '{locale|STR_CAPTCHA_AGAIN}' : sitOut];
  toast(game, 'warning', lines.filter(Boolean).join('\n'), TIME_LONG);
  if (status.meOut) offerSitIn(game);
}

export const limitsIn = (answer: INode): SessionLimits => recordOf(GameChangesDataParser.parseChange(answer));

/** Updates the stored limits. Keeps the old ones without a message if there is no answer. */
export async function refreshLimits({ details, requests }: ITableSession): Promise<void> {
  const answer = hasSessionLimits() && (await requests.getLimits().catch(() => undefined));
  if (answer) details.limits = limitsIn(answer);
}

/**
 * Requests the limits and stores them. Returns undefined if there is no answer or the table now shows another
 * session.
 */
export async function fetchLimits(game: TableCore): Promise<SessionLimits | undefined> {
  const net = game.session;
  const answer = await net.requests.getLimits().catch((reason: unknown) => {
    if (!game.isShowing(net)) return undefined;
    if (refusalOf(reason)) tellRefusal(game, reason);
    else if (net.connected) toast(game, 'warning', '{locale|STR_LOBBY_NO_ANSWER}');
    return undefined;
  });
  if (!answer) return undefined;
  net.details.limits = limitsIn(answer);
  return game.isShowing(net) ? net.details.limits : undefined;
}

export function openLimitsDialog(
  game: TableCore,
  limits: SessionLimits,
  request = '',
  seatIndex = -1,
  beforeBuyChips = false,
  state = '',
): void {
  closeDialog(game, Ui.DIALOG_LIMITS);
  game.interaction.showDialog(Ui.limits(limits, request, seatIndex, beforeBuyChips, state));
}

export function stateLimitNotification(game: TableCore): void {
  const net = game.session;
  const { limits, isHistory } = net.details;
  if (isHistory || !limits) return;
  if (isAwaited(game)) net.sessionLimitIsWaiting = true;
  else if (isOpen(game, Ui.DIALOG_LIMITS)) game.interaction.updateDialog(Ui.DIALOG_LIMITS, limits);
  else {
    net.sessionLimitIsWaiting = false;
    openLimitsDialog(game, limits, '', -1, false, 'SESSION_INFORMATION');
  }
}

/** On phones, the session shows this notice for the whole client. */
function remind(game: TableCore, state: 'info' | 'time', message: string): void {
  if (!AppInfo.mobile) toast(game, state, message, TIME_LONG);
}

export function parseLimitsOnPokerSessionsTimeReminder(game: TableCore, limits: SessionLimits): void {
  remind(game, 'time', timeReminder(limits));
}

export function changePlayerRestrictedByLimits(game: TableCore, element: INode): void {
  remind(game, 'info', restriction(element));
  // The limits may have refused "Sit in". Its button disappeared with the tap.
  if (game.session.status.meOut && !game.activeActions) offerSitIn(game);
}
