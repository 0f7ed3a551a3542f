// Changes and answers about players: profiles, chat, chips and time.
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { AppInfo } from '../../../core/environment/AppInfo';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { AppSettings } from '../../../core/settings/AppSettings';
import { OnServerSettings } from '../../../core/settings/OnServerSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { DataService } from '../../../data/DataService';
import { Permissions } from '../../../data/Permissions';
import { Lang } from '../../../format/locale/Lang';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { DataKeyGlobal } from '../../../net/vocabulary/keys/DataKeyGlobal';
import { GameDetailsKeyCore } from '../../../net/vocabulary/keys/GameDetailsKeys';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { BroadcastAction } from '../../../net/vocabulary/views/BroadcastAction';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import { TIME_LONG, TIME_SHORT } from '../../../net/vocabulary/views/toastTimes';
import { authorOf, screenPlayerName, typed } from '../../../sessions/table/chatlog/chatTexts';
import { rebuyAsks } from '../../../sessions/table/questions';
import type { Change, PlayerInfo, WaitingForRebuyChange } from '../../../sessions/table/state/records';
import { ChatSupport } from '../../chat/ChatSupport';
import type { GameDetails } from '../../contracts/tableInfo';
import { checkEmoji } from '../facilities';
import type { TableCore } from '../TableCore';
import { broadcastCall } from './broadcasts';
import { waitingListOf } from './closing';
import { hidesPlayersFromObservers, showHiddenPlayersNotice } from './joining';
import {
  closeDialog,
  hideRebuyPause,
  isOpen,
  operatorText,
  showRebuyPause,
  toast,
  updateOpenDialog,
} from './messages';
import { readsResult, refreshAddonBreak, showRebuyDialog } from './tournament';

/**
 * Applies the session's changes about players to the table: seats take the new profile, mute state
 * or time bank, and toasts or dialogs tell the user what happened. A seat is looked up by uuid or
 * name where the change has one, otherwise by its index among the active seats, and a player
 * without a seat is mostly skipped. The mute state stored on a seat later decides whether chat,
 * throws and emojis from it are shown. Replayed hands run through some of the same functions, so
 * those that would prompt the user stop early for history.
 */
const MINUTE_MS = 60_000;
const LOTTERY_NAME_LENGTH = 50;

// ---------------------------------------------------------------- profiles

export function showPlayerLevels(game: TableCore, wanted: boolean): void {
  // The permission can only take levels away: without it they stay hidden, whatever the caller
  // wants.
  const shown = wanted && ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_PLAYER_CP_LEVEL);
  for (const seat of game.seats.active) seat.showPlayerLevel = shown;
}

/** True if players outside the hand are dimmed. Between hands this only happens at fast-fold tables. */
export const leavesOut = ({ session: { details, status } }: TableCore): boolean =>
  status.isHandInAction || !!details.boostPoker;

/** Updates a player's profile, but not the stack, which follows the hand on the screen. */
export function changePlayerInfoChanged(
  game: TableCore,
  { seat, playerInfo }: Change<'getPlayerInfoChanged'>,
): void {
  // The stack is taken out here, so `applyPlayerInfo` never sees it. The empty object keeps the
  // destructuring from failing when there is no profile.
  const { chips: _stack, ...player } = playerInfo ?? {};
  // The uuid wins over the index, which is only the fallback. An index of -1 finds no seat, so
  // nothing is applied.
  if (playerInfo) (game.getSeatByUUID(playerInfo.uuid) ?? game.seats.active[seat])?.applyPlayerInfo(player);
  showPlayerLevels(game, AppSettings.boolean(OnServerSettings.SHOW_VIP_LEVELS));
}

export function parseProfileSettings(
  game: TableCore,
  settings: Change<'getProfileSettings'> | undefined,
): void {
  // A missing style becomes NaN, which is not above 0, so levels are hidden. Without any settings
  // the current display stays as it is.
  if (settings) showPlayerLevels(game, Number(settings.playerLevelSettings?.style) > 0);
}

export function parseBuddyState(game: TableCore, { playerInfo }: Change<'getBuddyAdded'>): void {
  if (!playerInfo) return;
  // The -1 turns off the fallback by index: a buddy who doesn't sit here must not overwrite
  // someone else's seat.
  changePlayerInfoChanged(game, { seat: -1, playerInfo });
  const buddies: ArrayCollection<PlayerInfo> =
    DataService.getData(DataKeyGlobal.BUDDIES) ?? new ArrayCollection();
  // Compared by uuid, because the profile in the change may be a different object from the one in
  // the list. For the same reason the listed object is the one removed below, and a buddy already
  // in the list isn't added twice.
  const listed = buddies.toArray().find(({ uuid }) => uuid === playerInfo.uuid);
  if (playerInfo.buddy && !listed) buddies.addItem(playerInfo);
  else if (!playerInfo.buddy && listed) buddies.removeItem(listed);
  const key = playerInfo.buddy ? 'STR_TLOBBY_ADDED_BUDDY' : 'STR_TLOBBY_REMOVED_BUDDY';
  toast(game, 'info', `{locale|${key}|${playerInfo.nickname}}`);
  // Needed for the first buddy, when the list was created above and isn't stored yet.
  DataService.setData(DataKeyGlobal.BUDDIES, buddies);
}

export function parsePlayerNotesChanged(
  game: TableCore,
  { uuid, playerNotes }: Change<'getPlayerNotesChanged'>,
): void {
  const seat = game.getSeatByUUID(uuid);
  if (seat) {
    seat.noteInfo = operatorText(playerNotes?.cdate);
    // A deleted note has no mark, and the empty text then replaces the old icon.
    seat.noteIcon = playerNotes?.mark ?? '';
  }
  // Also runs when the player has no seat here, since the note may be open all the same.
  game.note?.update();
}

export function parsePlayerMutedState(game: TableCore, { uuid, muted }: Change<'getPlayerMuted'>): void {
  const seat = game.getSeatByUUID(uuid);
  if (seat) seat.muted = muted;
  // Passes the mute state on by uuid, except at anonymous tables.
  if (!game.session.details.anonymous) broadcastCall(game, BroadcastAction.MUTE_PLAYER, uuid, muted);
}

export function changeNewWaitingPlayer(game: TableCore, change: Change<'getNewWaitingPlayer'>): void {
  // The dialog is only updated if it is open. The password dialog below closes once the player has
  // joined the list.
  updateOpenDialog(game, Ui.DIALOG_WAITING_LIST, { data: waitingListOf(game) });
  game.actionsManager?.setWaitingPlayer(change);
  game.refreshWaitingListButtons();
  if (change.me) closeDialog(game, Ui.DIALOG_PASSWORD);
}

export function stateSessionStatistic(game: TableCore, statistics: Change<'getSessionStatistics'>): void {
  game.setComplexInfoData(GameDetailsKeyCore.SESSION_STATISTICS, statistics);
}

// ---------------------------------------------------------------- time and chips

export function changePlayerActionUseTimeBank(
  game: TableCore,
  change: Change<'getPlayerActionUseTimeBank'>,
): void {
  const { details, serverTime } = game.session;
  const { time, startTime } = change;
  const seat = game.seats.active[change.seat];
  if (details.isHistory || !seat) return;
  const now = serverTime.time;
  // The animation is switched on only while the last action is set, so that this one change is
  // animated and later ones are not.
  seat.animation = true;
  seat.lastAction = change.lastAction;
  seat.animation = false;
  // Each seat shows its time bank, but the metronome, the bank display and the button timer below
  // are only for the player's own seat.
  seat.setTimeBank(time, startTime, now);
  // The player may have acted before the time bank started.
  if (seat !== game.ownSeat || !game.session.actionTimer.running) return;
  game.runMetronome();
  game.timeBank?.visibility.process('game', true);
  game.timeBank?.startTimeBank(time, startTime, now);
  game.buttonTimer?.setDelay({ runtimeOffset: serverTime.runtimeOffset, startTime, delay: time, bank: true });
}

export function changeChipsRebuy(game: TableCore, { seat }: Change<'getChipsReBuy'>): void {
  hideRebuyPause(game);
  // The server may have added the chips automatically.
  if (seat === game.session.status.mySeat) closeDialog(game, Ui.DIALOG_BUY_CHIPS);
  // After the first buy-in, explain to the player why the names of the others are now visible.
  if (!game.needShowAnonymousMessage) return;
  // Reset before the conditions are checked, so the notice gets one chance. If the player is alone
  // at that moment, it isn't shown later either.
  game.needShowAnonymousMessage = false;
  const { details } = game.session;
  // Counts occupied seats, including the player's own, so at least one other player is needed: a
  // count of 1 shows nothing.
  const players = details.seats?.filter(seat => seat.playerInfo).length ?? 0;
  if (players > 1 && !details.boostPoker && hidesPlayersFromObservers(details)) showHiddenPlayersNotice(game);
}

export function changeReservedChipsChange(game: TableCore): void {
  const { status, details } = game.session;
  if (details.isHistory) return;
  const amount = `{currency|${status.meWaitingRebuyAmount}|${details.playMode}}`;
  // The templates are nested: the amount is formatted as currency for the play mode and then
  // inserted into the message.
  const text = `{locale|STR_TABLE_INFO_RESERVED_CHIPS|${amount}}`;
  toast(game, 'warning', text, TIME_SHORT, Ui.MESSAGE_RESERVED_CHIPS);
}

export function changePendingRebuy(game: TableCore, { amount }: Change<'getPendingReBuy'>): void {
  // The order matters: for history the add-on break isn't refreshed at all. If the refresh returns
  // true, no toast follows.
  if (game.session.details.isHistory || refreshAddonBreak(game)) return;
  const key = game.session.details.isOpenFace
    ? 'STR_TABLE_INFO_TOURNAMENT_REBUY_PENDING_NEXT_ROUND'
    : 'STR_TABLE_INFO_TOURNAMENT_REBUY_PENDING_NEXT_HAND';
  toast(game, 'info', `{locale|${key}|{number|${amount}}}`);
}

/** True if more chips cost comp points and the player is not allowed to use them. */
export function isRebuyRestricted({ tiStatus, real }: GameDetails): boolean {
  const mayExchange = ClientPermissions.checkPermission(
    Permissions.USER_PERMISSION_EXCHANGE_CP_TO_TOURNAMENT_BUYIN,
  );
  // True only if comp points are the single type. A second type would add a comma to the joined
  // text, and the player could pay with that one. Without rebuy data the comparison is false.
  return real && !mayExchange && tiStatus.rebuy?.types.join() === 'COMP_POINTS';
}

export function showRestriction(game: TableCore, key: string | undefined): void {
  toast(game, 'warning', Lang.lang(key), TIME_SHORT, Ui.MESSAGE_REGISTER_RESTRICTED);
}

export function changeWaitingForRebuy(game: TableCore, wait: WaitingForRebuyChange): void {
  const { details, serverTime } = game.session;
  const { seats = [], time, startTime } = wait;
  if (details.isHistory || !seats.length || !game.session.offers.isOpen(wait)) return;
  // Both can be true at once. The player then gets the dialog or the restriction, and the check
  // for the open dialog below decides about the countdown for the others.
  const { me, others } = rebuyAsks(wait, game.session);
  if (me && isRebuyRestricted(details)) showRestriction(game, 'STR_DLG_MESSAGEBOX_ERROR_REBUY_TYPES_SNG');
  else if (me)
    showRebuyDialog(game, { time, startTime, currentTime: serverTime.time, seatCount: seats.length });
  // The countdown needs a point in time, not a duration: a start at 100000 with 30000 to wait ends
  // at 130000.
  if (others && !isOpen(game, Ui.DIALOG_REBUY) && !readsResult(game)) showRebuyPause(game, startTime + time);
}

// ---------------------------------------------------------------- chat and throws

export function parseChatMessage(game: TableCore, line: Change<'getChatMessage'>): void {
  const { details, status } = game.session;
  const seat = game.getSeatByName(line.sender, line.network) ?? game.seats.active[line.seat];
  // Stops before the sound and the dialogs, so nothing of a muted player gets through. Writers
  // without a seat pass, because there is no mute state for them here.
  if (seat?.muted) return;
  const text = typed(line.messageValue);
  if (line.level === 'PLAYER') {
    if (AppSettings.boolean(PokerSettings.CHAT_SHOW_PLAYER_MESSAGES))
      game.audioPlayer.play(PokerSounds.SOUND_CHAT_MESSAGE);
    // The first check keeps a line without a seat from counting as the player's own when the
    // player has no seat either and both are -1.
    const isMe = line.seat > -1 && line.seat === status.mySeat;
    // At an anonymous table the player's own lines carry the nick shown at the seat instead of the
    // sender's name.
    const sender = screenPlayerName(details.anonymous && isMe ? game.ownSeat?.nick : line.sender);
    const message = { level: line.level, simpleText: authorOf(sender) + text, me: isMe };
    const chat = { action: PokerActions.CHAT, message: ChatSupport.plain(message) };
    updateOpenDialog(game, Ui.DIALOG_REMATCH, chat);
    updateOpenDialog(game, Ui.DIALOG_DEAL_MAKING, chat);
  }
  if (!seat || seat.state === SeatState.OPEN || !AppSettings.boolean(PokerSettings.CHAT_DRAW_CHAT_BALLOONS))
    return;
  // Balloons at the player's own seat need the second setting as well as the first.
  if (seat !== game.ownSeat || AppSettings.boolean(PokerSettings.CHAT_DRAW_CHAT_BALLOONS_MAIN))
    seat.showBallonToolTip(text);
}

/**
 * A missing seat gives undefined, not false, so throws and emojis from an empty index are dropped.
 */
const isHeard = (game: TableCore, seat: number) => game.seats.active[seat]?.muted === false;

export function parseThrow(game: TableCore, { item, from, to }: Change<'getThrow'>): void {
  if (!AppSettings.boolean(PokerSettings.SHOW_THROWABLE_OBJECTS) || !isHeard(game, from)) return;
  game.throwableDistributor?.distribute('throwAnimation', { objectId: item, seatFrom: from, seatTo: to });
}

export function parseSendEmoji(game: TableCore, { sender, emoji }: Change<'parseSendEmoji'>): void {
  if (!AppSettings.boolean(PokerSettings.SHOW_ANIMATED_EMOJIS) || !isHeard(game, sender)) return;
  // The checker is optional. Without it, or if it returns nothing for the emoji, no animation
  // starts.
  const id = checkEmoji.optional?.(emoji);
  if (id) game.emojisDistributor?.distribute(id, { objectId: id, seatFrom: sender });
}

// ---------------------------------------------------------------- notices

export function parseSessionWillBeClosed(game: TableCore, { time }: Change<'getSessionWillBeClosed'>): void {
  // Rounds to whole minutes: 150000 ms are 2.5 minutes and become 180000, while 20000 ms become 0
  // and show nothing. A missing time counts as 0, so the result is negative and the toast is
  // skipped too.
  const left = Math.round(((time || 0) - game.session.serverTime.time) / MINUTE_MS) * MINUTE_MS;
  if (AppInfo.mobile || left <= 0) return;
  toast(game, 'warning', `{locale|STR_SESSION_WILL_CLOSE|{date|DF_minutes|${left}}}`, TIME_LONG);
}

export function parseReceiveLotteryTickets(
  game: TableCore,
  prize: Change<'getPlayerReceivedLotteryTickets'>,
): void {
  if (!ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_LOTTERIES)) return;
  const key = `{numString|STR_MESSAGE_PLAYER_TAKES_PRIZE_LOTTERY|${prize.resultPoints}}`;
  // The order has to match the placeholders of the message: with 10 points and a multiplier of 3,
  // the numbers are 10, 3 and 30.
  const numbers = [prize.points, prize.multiplier, prize.resultPoints].map(number => `{number|${number}}`);
  const name = `{charsLimit|${prize.lottery}|${LOTTERY_NAME_LENGTH}}`;
  toast(game, 'info', `{locale|${key}|${numbers.join('|')}|${name}}`, TIME_LONG);
}
