// Joining a table: seats, first chips and waiting lists.
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { AppInfo } from '../../../core/environment/AppInfo';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { QVLog } from '../../../core/log/QVLog';
import { AppSettings } from '../../../core/settings/AppSettings';
import { InGameSettings } from '../../../core/settings/InGameSettings';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { Lang } from '../../../format/locale/Lang';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import {
  parseRegistration,
  type RegistrationOption,
} from '../../../net/parsers/records/NetworkDataParser.registration';
import { GameDetailsKeyTournament } from '../../../net/vocabulary/keys/GameDetailsKeys';
import { ExternalProtocol } from '../../../net/vocabulary/protocol/ExternalProtocol';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { TableTags } from '../../../net/vocabulary/tables/TableTags';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import { PokerAction } from '../../../net/vocabulary/views/PokerAction';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import { TIME_LONG, TIME_SHORT } from '../../../net/vocabulary/views/toastTimes';
import type { Order } from '../../../sessions/table/Orders';
import type { BuyInOffer } from '../../../sessions/table/state/records';
import type { GameDetails, GameStatus } from '../../contracts/tableInfo';
import type { Release } from '../Pacing';
import type { TableCore } from '../TableCore';
import { offerAgain, tellRefusal } from './errors';
import { fetchLimits, hasSessionLimits, openLimitsDialog, refreshLimits } from './limits';
import { closeDialog, isOpen, toast } from './messages';
import { offerSitIn } from './sitIn';

const allowed = (permission: string) => ClientPermissions.checkPermission(permission);
const mayAskForSeat = (status: GameStatus) => !status.isTakingSeat && status.mySeat < 0;

export const hasTableGroups = (): boolean => allowed(Permissions.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW);

export function joinGame(game: TableCore, action: string): void {
  const net = game.session;
  const { boostPoker, groupId } = net.details;
  const throughGroup = !boostPoker && hasTableGroups();
  // Wait until the group is known.
  if (throughGroup && !groupId) return;
  net.trySitInWhenTableOpened = false;

  if (AppInfo.mobile && boostPoker) {
    game.externalBuyChipsOpened = true;
    game.external?.makeCall(ExternalProtocol.BOOST_BUYCHIPS);
  } else if (throughGroup) {
    const direct = allowed(Permissions.USER_PERMISSION_DIRECT_ACCESS_TO_TABLES);
    if (direct && game.isAnySeatAvailable() && net.status.mySeat < 0) tryTakeSeat(game, P.REQ_JOIN_GAME);
    else if (!net.details.hasTag(TableTags.PRIVATE)) void openGroupBuyChips(game);
  } else {
    const seat = game.seats.getAnyOpenSeatIndex();
    if ((seat > -1 || boostPoker) && action !== PokerAction.AB_JOIN_WAITING_LIST)
      tryTakeSeat(game, P.REQ_TAKE_SEAT, seat);
    else if (allowed(Permissions.ORVANE_FEATURES_CLIENT_WAITING_LIST))
      tryTakeSeat(game, P.REQ_JOIN_WAITING_LIST);
    else
      QVLog.warn(`Waiting list and groups permissions are false, table is full, but ${action} clicked`, game);
  }
}

/**
 * Offers chips for any table of the group. The dialog has no time limit. Limits are loaded first, because a
 * later update would reset the player's input.
 */
export async function openGroupBuyChips(game: TableCore): Promise<void> {
  const { session } = game;
  // Another order is pending. Both would be paid.
  if (session.orders.isOpen('group')) return;
  await refreshLimits(session);
  if (!game.isShowing(session)) return;
  const { minBuyIn, maxBuyIn, lossAmountLeft } = session.details;
  // 0 means no maximum.
  game.openInGameBuyChips(minBuyIn, maxBuyIn || -1, lossAmountLeft, 0, 0, null, false, false);
}

/** Joins the game if the player opened the table from the lobby with the wish to play. */
export function firstOpenBuyChips(game: TableCore): void {
  const net = game.session;
  const noRoom = !net.details.boostPoker && game.seats.getAnyOpenSeatIndex() < 0 && !hasTableGroups();
  if (noRoom || !mayAskForSeat(net.status)) net.trySitInWhenTableOpened = false;
  else if (net.trySitInWhenTableOpened && !isOpen(game, Ui.DIALOG_PASSWORD))
    joinGame(game, PokerAction.AB_JOIN_GAME);
}

/** Requests a seat. If sessions have limits, the player sets them in a dialog first. */
export function tryTakeSeat(game: TableCore, request: string, seat = -1): void {
  if (!hasSessionLimits()) return takeSeatByRequest(game, request, seat);
  if (!request || !mayAskForSeat(game.session.status) || isOpen(game, Ui.DIALOG_LIMITS)) return;
  void fetchLimits(game).then(limits =>
    limits ? openLimitsDialog(game, limits, request, seat) : offerAgain(game),
  );
}

export function takeSeatByRequest(game: TableCore, request: string, seat = -1, forced = false): void {
  const { requests, status } = game.session;
  if (!forced && !mayAskForSeat(status)) return;
  if (request === P.REQ_JOIN_GAME) requests.actionJoinGame();
  else if (request === P.REQ_JOIN_WAITING_LIST) requests.actionJoinWaitingList();
  else if (request === P.REQ_TAKE_SEAT) requests.actionTakeSeat(seat);
}

export async function putPlayerAtTablesGroup(
  game: TableCore,
  tables: number,
  buyIn: number,
  groupId: string,
  atThisTable: boolean,
  password?: string,
): Promise<void> {
  const net = game.session;
  // This request also answers an open offer of chips for this seat.
  const placed: readonly Order[] = atThisTable ? ['group', 'chips'] : ['group'];
  let answer: INode;
  for (const order of placed) net.orders.place(order);
  try {
    answer = await net.requests.putPlayerAtTablesGroup(
      tables,
      buyIn,
      groupId,
      atThisTable,
      net.uiReferrer,
      password,
    );
  } catch (reason) {
    offerAgain(game, net);
    if (game.isShowing(net)) tellRefusal(game, reason);
    return;
  }
  for (const order of placed) net.orders.end(order);
  net.requests.getTableGroup();
  if (!game.isShowing(net)) return;
  closeDialog(game, Ui.DIALOG_PASSWORD);
  closeDialog(game, Ui.DIALOG_BUY_CHIPS);
  const answered = XPath.string(answer, '@groupId');
  if (answered !== groupId) QVLog.error(`Requested groupId=${groupId}, server sent ${answered}`, game);
  const spotsLeft = XPath.number(answer, '@spotsLeft');
  if (spotsLeft) offerGroupWaitingList(game, answered, spotsLeft, password);
}

/** Offers the waiting list of the group. Doesn't ask if the player chose "always" or has answered before. */
function offerGroupWaitingList(game: TableCore, groupId: string, tables: number, password?: string): void {
  const { requests, uiReferrer } = game.session;
  const always = AppSettings.boolean(InGameSettings.AUTO_JOIN_GROUP_WAITING_LIST);
  if (!always && !AppSettings.exists(InGameSettings.AUTO_JOIN_GROUP_WAITING_LIST_TEMPORARY)) {
    game.interaction.showDialog(Ui.joinGroupWaitingList(groupId, tables, password, uiReferrer));
    return;
  }
  const joins = always || AppSettings.boolean(InGameSettings.AUTO_JOIN_GROUP_WAITING_LIST_TEMPORARY);
  if (joins) requests.joinTablesGroupWaitingList(tables, groupId, uiReferrer, password);
  if (always) return;
  const text = joins
    ? '{locale|STR_AUTOJOIN_WAITING_LIST_GROUP_NOTIFICATION_YES}'
    : '{locale|STR_AUTOJOIN_WAITING_LIST_GROUP_NOTIFICATION_NO}';
  toast(game, 'info', text, TIME_LONG, Ui.MESSAGE_ANY, PokerActions.AUTOJOIN_DROP_CHOICE);
  game.refreshWaitingListButtons();
}

export const bountyJackpotOf = (game: TableCore): { readonly icon?: string } | undefined =>
  game.getServiceData(`$$${GameDetailsKeyTournament.BOUNTY_JACKPOT}`);

/**
 * Registers for a windfall with the last payment method, if requested and possible. Otherwise opens the
 * dialog.
 */
export function prepareRegistration(game: TableCore, entries: number): void {
  const automatic = game.windfallAutoRegister;
  game.windfallAutoRegister = false;
  const { details, orders, requests, windfallId, balance } = game.session;
  const { tournamentDetails: tournament, tournamentBuyInInfo: buyIn, playerInfo } = details;
  if (!tournament?.exists || !buyIn?.exists || !playerInfo || orders.isOpen('registration')) return;
  const funds = balance.getTargetBalance();
  const options = new ArrayCollection<RegistrationOption>();
  const fill = () =>
    parseRegistration(tournament, playerInfo, buyIn, funds, 0, options, playerInfo.tickets?.count);
  fill();
  const usual = options
    .toArray()
    .find(({ type, playerMaxEntries }) => playerMaxEntries > 0 && type === details.lastRegType);
  if (automatic && usual && !tournament.passwordProtected) {
    orders.place('registration');
    requests.registerTournamentPlayer(windfallId, usual.type, TableTypes.WINDFALL_TOURNAMENT, null, 1);
    closeDialog(game, Ui.DIALOG_REGISTRATION);
    return;
  }
  // The player may make a deposit while the dialog is open.
  game.registration.clear();
  game.registration.on(funds, { [SimpleCall.CHANGE]: fill });
  const jackpot = tournament.bountyJpId ? bountyJackpotOf(game) : undefined;
  game.interaction.showDialog(
    Ui.registration(options, tournament, funds, entries, undefined, details.password, 1, undefined, jackpot),
  );
}

/** True if a cash table with player names hides them from spectators. */
export function hidesPlayersFromObservers(details: GameDetails): boolean {
  if (details.anonymous || details.isTournament) return false;
  if (details.anonymousForObserver) return true;
  return !details.revealedForObserver && allowed(Permissions.SM_SETTINGS_ANONYMIZE_CASH_GAME_FOR_OBSERVER);
}

export function showHiddenPlayersNotice(game: TableCore): void {
  toast(
    game,
    'info',
    Lang.lang('STR_BOOST_MESSAGE_ANONYMOUS'),
    TIME_SHORT,
    Ui.MESSAGE_ENABLE_PERMISSION_ANONIM_BOOST,
  );
}

export function showAnnonymMessage(game: TableCore): void {
  const { details, status } = game.session;
  const owed = !game.stateIsLoaded || game.needShowAnonymousMessage;
  if (
    !owed ||
    status.mySeat > -1 ||
    status.closed ||
    details.isHistory ||
    !hidesPlayersFromObservers(details)
  )
    return;
  game.needShowAnonymousMessage = isOpen(game, Ui.DIALOG_PASSWORD);
  if (!game.needShowAnonymousMessage) showHiddenPlayersNotice(game);
}

export function parseByIn(game: TableCore, offer: BuyInOffer): void {
  const { orders, details } = game.session;
  if (offer.auto || orders.isOpen('chips') || details.isHistory) return;
  const { lossAmountLeft } = details;
  if (lossAmountLeft === 0 && isOpen(game, Ui.DIALOG_LIMITS)) {
    // The player can't buy chips. Keep the dialog that shows the reason.
    if (game.ownSeat?.state === SeatState.OUT) offerSitIn(game);
    return;
  }
  const { min, max, time, elapsed = 0, continueAction, wantSitIn } = offer;
  const start = performance.now() - elapsed;
  const open = (left: number | undefined) =>
    game.openInGameBuyChips(min, max, left, time, performance.now() - start, continueAction, wantSitIn);
  // If the player asked for chips, the limit was just updated.
  if (time) void openWithinLimit(game, open);
  else open(lossAmountLeft);
}

/**
 * Opens the dialog with the last known limit, because the player should not wait. Opens it again if the limit
 * has changed, for example after a loss.
 */
async function openWithinLimit(game: TableCore, open: (left: number | undefined) => void): Promise<void> {
  const { session } = game;
  const left = () => session.details.lossAmountLeft;
  const known = left();
  open(known);
  await refreshLimits(session);
  if (!Object.is(left(), known) && game.isShowing(session) && isOpen(game, Ui.DIALOG_BUY_CHIPS)) open(left());
}

/** Takes the seat that the server offers. If sessions have limits, the player sets them first. */
export async function takeOfferedSeat(game: TableCore, seat: number, release: Release): Promise<void> {
  const { details, gameState, requests, status } = game.session;
  if (details.isHistory || status.hasLeftWaitingList) return release();
  game.actionsManager?.setButtons();
  if (hasSessionLimits()) {
    const limits = await fetchLimits(game);
    if (!limits) return release();
    delete gameState?.heldSeat;
    openLimitsDialog(game, limits, P.REQ_TAKE_SEAT, seat, false);
  } else requests.actionTakeSeat(seat);
  game.audioPlayer.play(PokerSounds.SOUND_ATTENTION);
  release();
}
