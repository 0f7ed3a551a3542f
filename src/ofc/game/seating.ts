// Players come, buy chips and go.
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { PokerInteraction as Ui } from '../../net/dialogs/PokerInteraction';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import type { Change } from '../../sessions/table/state/records';
import type { Release } from '../../table/game/Pacing';
import type { ChipsOffer } from '../../table/game/poker/seating';
import { clearSeat } from '../../table/game/subjects/closing';
import { hasTableGroups, takeOfferedSeat } from '../../table/game/subjects/joining';
import { hideRebuyPause } from '../../table/game/subjects/messages';
import { leavesOut } from '../../table/game/subjects/players';
import { seatAt, type ChineseTable } from './ChineseTable';

const DEFAULT_ENTRIES = 10;

/** Whether free seats are offered to the player at all. */
export const offersSeats = ({ session: { details } }: ChineseTable): boolean =>
  !details.isHistory &&
  (!hasTableGroups() ||
    ClientPermissions.checkPermission(Permissions.USER_PERMISSION_DIRECT_ACCESS_TO_TABLES));

/** The buttons of an observer: to join where a seat is free, else to wait for one. */
export function offerJoining(game: ChineseTable): void {
  game.refreshWaitingListButtons();
  if (!game.ownSeat && game.isAnySeatAvailable()) game.buttons.setButtons([{ name: 'JoinGame' }]);
}

export function changeNewPlayer(
  game: ChineseTable,
  { seat: id, me, available, playerInfo }: Change<'getNewPlayer'>,
): void {
  const { interaction } = game;
  const seat = seatAt(game, id);
  const left = seat.mainSeat && !playerInfo;
  const free = available && offersSeats(game);
  if (seat.mainSeat) {
    interaction.hideDialog(Ui.DIALOG_REBUY);
    interaction.hideMessage(Ui.MESSAGE_REBUY);
  }
  hideRebuyPause(game);
  clearSeat(seat, me, free);
  seat.reserved = !!playerInfo && !game.session.details.isTournament;
  if (playerInfo) {
    seat.state = SeatState.ACTIVE;
    seat.disabled = leavesOut(game);
    seat.restoreState({ id, playerInfo });
  }
  if (me || left) {
    for (const other of game.seats.active)
      if (other.available || other.state === SeatState.OPEN) other.available = free;
    game.buttons.setButtons();
  }
  if (me) {
    interaction.hideDialog(Ui.DIALOG_PASSWORD);
    game.funcMeToFavoriteSeat();
  }
  if (left) for (const dialog of [Ui.DIALOG_BUY_CHIPS, Ui.DIALOG_NEW_ROUND]) interaction.hideDialog(dialog);
  offerJoining(game);
  game.note?.update();
  game.updateSeatPositionDependents();
}

/** The server offers the player a seat. */
export const changeTakeSeat = (game: ChineseTable, offer: INode, release: Release): Promise<void> =>
  takeOfferedSeat(game, XPath.number(offer, '@seat', 0), release);

export function changeChipsRebuy(game: ChineseTable, { seat: id, amount }: Change<'getChipsReBuy'>): void {
  const seat = seatAt(game, id);
  seat.reserved = false;
  if (game.session.details.isTournament) seat.addCap(amount);
  else seat.addBalance(amount);
}

export function openInGameBuyChips(game: ChineseTable, { elapsed, wantSitIn, ...offer }: ChipsOffer): void {
  const { details, status, balance, serverTime, uiReferrer } = game.session;
  const isRebuy = status.myMoneyInPlay > 0 || wantSitIn || status.meOut;
  const elsewhere = !offer.buyChipsAtThisTable;
  const forGroup =
    hasTableGroups() && !details.boostPoker && !details.isTournament && (elsewhere || !isRebuy);
  if (forGroup && !details.groupId) QVLog.warn('NO groupId while join game', game);
  if (wantSitIn && offer.continueAction) game.buttons.setButtons();
  const currentTime = serverTime.time;
  const dialog = Ui.buyChips({
    ...offer,
    details,
    status,
    balance: balance.getTargetBalance(),
    step: String(details.stacksHigh),
    currentTime,
    startTime: currentTime - elapsed,
    groupId: forGroup ? details.groupId : undefined,
    entries: forGroup ? details.maxEntriesPerPlayer || DEFAULT_ENTRIES : undefined,
    needPassword: false,
    message: forGroup && elsewhere ? '{locale|STR_DLG_BUYCHIPS_TXT_TABLE_FULL_SIMILAR}' : '',
    uiReferrer,
  });
  game.interaction.showDialog(dialog);
}
