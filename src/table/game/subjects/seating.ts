// Players who sit down, buy chips and leave, for all kinds of tables.
import { QVLog } from '../../../core/log/QVLog';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import type { Change } from '../../../sessions/table/state/records';
import type { ChipsOffer, TableCore } from '../TableCore';
import { clearSeat } from './closing';
import { hasTableGroups } from './joining';
import { hideRebuyPause } from './messages';
import { leavesOut } from './players';

/** True if the player can choose a seat. Otherwise the group of tables assigns one. */
export const choosesSeats = ({ session: { details } }: TableCore): boolean =>
  !details.isHistory &&
  (!hasTableGroups() ||
    ClientPermissions.checkPermission(Permissions.USER_PERMISSION_DIRECT_ACCESS_TO_TABLES));

/**
 * Updates a seat after a player came or left. `free` tells whether an empty seat is offered to the player.
 * `buttons` updates the player's buttons.
 */
export function changeNewPlayer(
  game: TableCore,
  { seat: id, me, playerInfo }: Change<'getNewPlayer'>,
  free: { readonly own: boolean; readonly others: boolean },
  buttons: (came: boolean, left: boolean) => void,
): void {
  const { interaction } = game;
  const seat = game.seatAt(id);
  const left = seat.mainSeat && !playerInfo;
  if (seat.mainSeat) {
    interaction.hideDialog(Ui.DIALOG_REBUY);
    interaction.hideMessage(Ui.MESSAGE_REBUY);
  }
  hideRebuyPause(game);
  clearSeat(seat, me, free.own);
  seat.reserved = !!playerInfo && !game.session.details.isTournament;
  if (playerInfo) {
    seat.state = SeatState.ACTIVE;
    seat.disabled = leavesOut(game);
    seat.restoreState({ id, playerInfo });
  }
  if (me || left) {
    for (const other of game.seats.active)
      if (other.available || other.state === SeatState.OPEN) other.available = free.others;
  }
  if (me) {
    interaction.hideDialog(Ui.DIALOG_PASSWORD);
    game.funcMeToFavoriteSeat();
  }
  if (left) for (const dialog of [Ui.DIALOG_BUY_CHIPS, Ui.DIALOG_NEW_ROUND]) interaction.hideDialog(dialog);
  buttons(me, left);
  game.note?.update();
  game.updateSeatPositionDependents();
}

/** `entries` is the maximum number of tables in the group. */
export function openBuyChips(
  game: TableCore,
  [min, max, lossAmountLeft, time, elapsed = 0, continueAction, sitsIn = false, here = true]: ChipsOffer,
  { entries, preferredValue }: { readonly entries: number | undefined; readonly preferredValue?: number },
): void {
  const { details, status, balance, serverTime, uiReferrer } = game.session;
  const isRebuy = status.myMoneyInPlay > 0 || sitsIn || status.meOut;
  const forGroup = hasTableGroups() && !details.boostPoker && !details.isTournament && !(here && isRebuy);
  if (forGroup && !details.groupId) QVLog.warn('NO groupId while join game', game);
  if (sitsIn && continueAction) game.actionsManager?.setButtons();
  // Chips may have returned from another table.
  balance.update();
  const currentTime = serverTime.time;
  const dialog = Ui.buyChips({
    min,
    max,
    lossAmountLeft,
    time,
    continueAction,
    buyChipsAtThisTable: here,
    preferredValue,
    details,
    status,
    balance: balance.getTargetBalance(),
    step: String(details.stacksHigh),
    currentTime,
    startTime: currentTime - elapsed,
    groupId: forGroup ? details.groupId : undefined,
    entries: forGroup ? entries : undefined,
    needPassword: false,
    message: forGroup && !here ? '{locale|STR_DLG_BUYCHIPS_TXT_TABLE_FULL_SIMILAR}' : '',
    uiReferrer,
  });
  game.interaction.showDialog(dialog);
}
