// Players come, buy chips and go.
import { QVLog } from '../../../core/log/QVLog';
import { BigMath } from '../../../core/math/BigMath';
import { AppSettings } from '../../../core/settings/AppSettings';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { PokerInteraction } from '../../../net/dialogs/PokerInteraction';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { TableTags } from '../../../net/vocabulary/tables/TableTags';
import type { Change } from '../../../sessions/table/state/records';
import type { Release } from '../Pacing';
import { clearSeat } from '../subjects/closing';
import { takeOfferedSeat } from '../subjects/joining';
import { hideRebuyPause } from '../subjects/messages';
import { leavesOut } from '../subjects/players';
import { refreshWaitingTableInfo } from '../subjects/tournament';
import { flashing } from './playerActions';
import type { PokerTable } from './PokerTable';
import { seatAt } from './turns';

export interface ChipsOffer {
  readonly min: number;
  readonly max: number;
  readonly lossAmountLeft: number | undefined;
  readonly time: number | undefined;
  readonly elapsed: number;
  readonly continueAction: INode | null | undefined;
  readonly wantSitIn: boolean;
  readonly buyChipsAtThisTable: boolean;
}

const permitted = (permission: string) => ClientPermissions.checkPermission(permission);
const seatsByGroup = () => permitted(Permissions.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW);

const choosesSeats = ({ session: { details } }: PokerTable) =>
  !details.isHistory && (!seatsByGroup() || permitted(Permissions.USER_PERMISSION_DIRECT_ACCESS_TO_TABLES));

/** Whether free seats are offered to the player at all. */
export const offersSeats = (game: PokerTable): boolean =>
  !game.session.details.boostPoker && choosesSeats(game);

export function changeNewPlayer(game: PokerTable, change: Change<'getNewPlayer'>): void {
  const { seat: id, me, available, playerInfo } = change;
  const { interaction, buttons } = game;
  const { details, requests } = game.session;
  const seat = seatAt(game, id);
  const left = seat.mainSeat && !playerInfo;
  if (seat.mainSeat) {
    interaction.hideDialog(PokerInteraction.DIALOG_REBUY);
    interaction.hideMessage(PokerInteraction.MESSAGE_REBUY);
  }
  hideRebuyPause(game);
  clearSeat(seat, me, available && choosesSeats(game));
  seat.reserved = !!playerInfo && !details.isTournament;
  if (playerInfo) {
    seat.state = SeatState.ACTIVE;
    seat.disabled = leavesOut(game);
    seat.restoreState({ id, playerInfo });
  }
  if (me || left) {
    const free = game.seats.active.filter(other => other.available || other.state === SeatState.OPEN);
    for (const other of free) other.available = available && offersSeats(game);
  }
  if (me) {
    interaction.hideDialog(PokerInteraction.DIALOG_PASSWORD);
    buttons.setHandStrength();
    game.funcMeToFavoriteSeat();
    if (details.boostPoker) buttons.setButtons();
  }
  if (left) {
    interaction.hideDialog(PokerInteraction.DIALOG_BUY_CHIPS);
    buttons.setButtons();
    if (details.boostPoker) requests.actionObserve();
  }
  game.refreshWaitingListButtons();
  game.note?.update();
  game.updateSeatPositionDependents();
}

/** The server offers the player a seat. */
export const changeTakeSeat = (game: PokerTable, offer: INode, release: Release): Promise<void> =>
  takeOfferedSeat(game, XPath.number(offer, '@seat', -1), release);

export function changeChipsRebuy(game: PokerTable, { seat: id, amount }: Change<'getChipsReBuy'>): void {
  const seat = seatAt(game, id);
  flashing(seat, () => {
    seat.reserved = false;
    seat.addBalance(amount);
  });
  if (seat === game.ownSeat && game.session.details.boostPoker) refreshWaitingTableInfo(game);
}

export function changeActiveSeats(game: PokerTable, change: Change<'getActiveSeats'>): void {
  const { cap } = game.session.details;
  for (const seat of game.seats.active) seat.disabled = !change.seat.includes(seat.seatIndex);
  if (cap <= 0) return;
  for (const id of change.seat) {
    const seat = seatAt(game, id);
    const inPlay = Math.min(cap, seat.balance);
    seat.addCap(inPlay);
    seat.subtractBalance(inPlay);
  }
}

export function changeTournamentPlayerMerged(
  game: PokerTable,
  change: Change<'getTournamentPlayerMerged'>,
): void {
  const { sourceKnockoutBounty: bounty = 0, sourceStack = 0 } = change;
  const seat = seatAt(game, change.seat);
  if (bounty > 0) seat.knockoutValue = BigMath.sum(seat.knockoutValue, bounty);
  seat.addBalance(sourceStack);
}

export function openInGameBuyChips(game: PokerTable, { elapsed, wantSitIn, ...offer }: ChipsOffer): void {
  const { details, status, balance, serverTime, uiReferrer } = game.session;
  const isRebuy = status.myMoneyInPlay > 0 || wantSitIn || status.meOut;
  const elsewhere = !offer.buyChipsAtThisTable;
  const forGroup = seatsByGroup() && !details.boostPoker && !details.isTournament && (elsewhere || !isRebuy);
  if (forGroup && !details.groupId) QVLog.warn('NO groupId while join game', game);
  if (wantSitIn && offer.continueAction) game.buttons.setButtons();
  const currentTime = serverTime.time;
  const dialog = PokerInteraction.buyChips({
    ...offer,
    details,
    status,
    balance: balance.getTargetBalance(),
    step: String(details.stacksHigh),
    preferredValue: AppSettings.number(details.preferredKey, 0),
    currentTime,
    startTime: currentTime - elapsed,
    groupId: forGroup ? details.groupId : undefined,
    entries: forGroup && !details.hasTag(TableTags.PRIVATE) ? details.maxAvailableTables : undefined,
    needPassword: false,
    message: forGroup && elsewhere ? '{locale|STR_DLG_BUYCHIPS_TXT_TABLE_FULL_SIMILAR}' : '',
    uiReferrer,
  });
  game.interaction.showDialog(dialog);
}
