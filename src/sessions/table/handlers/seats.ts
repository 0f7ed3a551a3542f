// Seats, players' chips, and the waiting list.
import { BigMath } from '../../../core/math/BigMath';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { TableNetworkCall } from '../../../net/connection/NetworkCall';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import { ActionsConstants as C } from '../state/ActionsConstants';
import { drop, nameOf, put, required, type Change, type NewPlayerChange, type Seat } from '../state/records';
import {
  addChips,
  copyOf,
  eachSeat,
  mirror,
  ownSeat,
  seatAt,
  seatOfPlayer,
  stackOf,
  type Handlers,
  type Keeper,
} from './keeping';

/**
 * Empties the seat object itself instead of replacing it, so code that holds the same object sees
 * the change. `id` stays because it tells which seat this is, and `available` because
 * changeNewPlayer decides about it separately.
 */
export function vacate(seat: Seat): void {
  for (const key of Object.keys(seat))
    if (key !== 'id' && key !== 'available') Reflect.deleteProperty(seat, key);
}

/** Offers to buy chips at a cash table while the player has a seat in play. */
export function offerChips({ main: { details, actionsStates: states } }: Keeper): void {
  // In these games the button keeps whatever value it has; it isn't set to 0.
  if (details.isTournament || details.isOpenFace) return;
  // The flag becomes 1 or 0, so the same call also takes the button away while the player isn't
  // active.
  states.setMenuButton(C.MB_BUY_CHIPS, Number(states.playerActionsActive));
}

/**
 * Handles both arrivals and departures: a change with `playerInfo` fills the seat, and one without
 * it empties the seat. The seat is always cleared first, so nothing of the previous player carries
 * over to the next one except a nickname.
 */
export function changeNewPlayer(keeper: Keeper, change: NewPlayerChange): void {
  const { main } = keeper;
  const { status, details } = main;
  const seat = seatAt(keeper, change.seat);
  status.isTakingSeat = false;
  // The player loses the seat when the change is for their own seat but has neither `me` nor a
  // player. This must be worked out before standUp and sitDown, because they delete or set
  // `state.seats.me`.
  change.preMe = seat.id === keeper.getMySeat() && !change.me && !change.playerInfo;
  if (change.preMe) standUp(keeper);
  if (change.me) sitDown(keeper, seat);

  // Read before vacate, which deletes `playerInfo` with the other fields.
  const nickname = nameOf(seat.playerInfo);
  vacate(seat);
  // Free seats are marked only while the player has none, and never in a tournament. `||
  // undefined` keeps `false` out of the field.
  if (keeper.getMySeat() < 0) put(seat, 'available', (change.available && !main.tournamentId) || undefined);
  // The stack of 0 is only a default. If the change brings its own `chips`, that object replaces
  // the default as a whole.
  if (change.playerInfo) seat.playerInfo = { chips: { stackSize: 0 }, ...change.playerInfo };
  else if (nickname) seat.prevPlayerInfo = { nickname };
  if (change.me) seat.me = true;
  mirror(keeper, seat);
  status.mySeat = keeper.getMySeat();
  // Without a seat, the first buy-in is forgotten, so the next seat starts a new count.
  if (status.mySeat < 0) status.firstBuyIn = 0;
  if (details.seats) details.seats[seat.id] = seat;
  main.actionsStates.dealMakingChanged();
  if (change.preMe && !details.isHistory) dropEntryId(keeper);
}

/**
 * Ends the player's part in the game while the seat record still holds their data, because
 * changeNewPlayer vacates the seat only afterwards. Cash tables leave at the balance update; the
 * last steps are for tournaments.
 */
function standUp(keeper: Keeper): void {
  const { main, state } = keeper;
  const { status, details } = main;
  // Must run while the own seat can still be found, so before `state.seats.me` is deleted below.
  drop(ownSeat(keeper), 'me', 'timer');
  keeper.buyIn = undefined;
  main.orders.end('chips');
  delete state.sessionStatistics;
  delete state.seats.me;
  status.meOut = false;
  // Undoes what sitDown did to the free seats. The seat just left still has its `playerInfo` here,
  // so it gets its mark later, from the change itself in changeNewPlayer.
  eachSeat(keeper, seat => put(seat, 'available', (!seat.playerInfo && !details.isTournament) || undefined));
  main.actionsStates.playerActionsActive = false;
  // A player who stays to watch gets their chips back.
  if (!details.isTournament) return main.balance.update(true);
  if (!status.meRanked) details.resetLockEntryIndex();
  main.requests.actionGetPlayerInfo();
}

/**
 * Clears what belonged to looking for a seat: the registration order, the held seat and the marks
 * on free seats. Sitting out is switched off too, so the player starts as taking part.
 */
function sitDown(keeper: Keeper, { id }: Seat): void {
  const { status, details, actionsStates, orders, sessionOptions } = keeper.main;
  orders.end('registration');
  status.isTryingToJoinGame = status.meOut = false;
  sessionOptions.stopThisTable = false;
  actionsStates.setGameSetting(C.GS_SIT_OUT, 0);
  keeper.state.seats.me = id;
  delete keeper.state.heldSeat;
  eachSeat(keeper, seat => delete seat.available);
  // In a tournament the player can act once registration is over. At a cash table this flag waits
  // for chips, and changeChipsRebuy sets it when they arrive.
  if (details.isTournament && !details.tiStatus.registering) actionsStates.playerActionsActive = true;
}

/**
 * Removes the player's entry from the session, which continues as an observer. Does nothing if the player is leaving.
 */
function dropEntryId({ main, log }: Keeper): void {
  if (main.leaving) return;
  log?.info('Player is removed from table, cut entry id', main);
  const { tableId: prevTableId, tournamentId, entryId: priorityEntryId } = main;
  // An id such as `12@7` gives table `12` and entry `7`. An id without `@` has no entry to remove,
  // so nothing is sent.
  const [tableId, entry] = prevTableId.split('@');
  if (entry === undefined) return;
  main.callEvent(TableNetworkCall.SET_TABLE_ID, { tableId, tournamentId, prevTableId, priorityEntryId });
}

/**
 * Adds bought chips to a seat. For the player's own seat it also closes everything that was
 * waiting for the purchase: the timer, the offer and the order.
 */
export function changeChipsRebuy(keeper: Keeper, { seat: id, amount }: Change<'getChipsReBuy'>): void {
  const { status, actionsStates, balance, orders, requests } = keeper.main;
  const seat = seatAt(keeper, id);
  balance.update(true);
  status.meWaitingRebuyAmount = 0;
  if (id === status.mySeat) {
    // Checked before addChips below, because a stack of 0 here means that these are the chips that
    // bring the player into play.
    if (!actionsStates.playerActionsActive && !stackOf(seat)) {
      actionsStates.playerActionsActive = true;
      offerChips(keeper);
    }
    delete seat.timer;
    // Has to be read before the next line clears the offer.
    if (keeper.buyIn?.wantSitIn) requests.actionSitIn();
    keeper.buyIn = undefined;
    orders.end('chips');
  }
  addChips(keeper, seat, { stack: amount });
  mirror(keeper, seat);
}

function changeReservedChipsChange(keeper: Keeper, { amount }: Change<'gerReservedChipsChange'>): void {
  const { status, details, orders } = keeper.main;
  orders.end('chips');
  // A tournament starts from 0, so the new amount replaces the old one, while a cash table adds
  // them up. With 200 waiting and 100 reported, the result is 100 in a tournament and 300 at a
  // cash table.
  status.meWaitingRebuyAmount = BigMath.sum(details.isTournament ? 0 : status.meWaitingRebuyAmount, amount);
  const seat = ownSeat(keeper);
  if (!seat) return;
  seat.reservedChips = BigMath.sum(seat.reservedChips, amount);
  mirror(keeper, seat);
}

/** Updates a player's record. Keeps the counted chips, because the new record may be ahead of waiting changes. */
function changePlayerInfoChanged(keeper: Keeper, change: Change<'getPlayerInfoChanged'>): void {
  const player = required(change.playerInfo, 'player in the change');
  // The player is looked up by `uuid` first, and the seat number in the change is used only if
  // that finds nothing.
  const seat = seatOfPlayer(keeper, player.uuid) ?? seatAt(keeper, change.seat);
  const { chips, knockouts } = required(seat.playerInfo, `player at seat ${seat.id}`);
  put(player, 'chips', chips);
  // A count already on the seat wins over the one in the new record. If there is none, the new
  // record keeps its own.
  if (knockouts) player.knockouts = knockouts;
  seat.playerInfo = player;
  mirror(keeper, seat);
}

/**
 * Entry ids are places in the queue, so a removal must close the gap. If 2 leaves the list 1, 2,
 * 3, entry 3 becomes 2, and `me` moves from 3 to 2 as well.
 */
function changeNewWaitingPlayer(keeper: Keeper, { id, me, playerInfo }: Change<'getNewWaitingPlayer'>): void {
  if (keeper.main.details.isHistory) return;
  const list = (keeper.waiting ??= { size: 0, waitingPlayer: [] });
  // When the player leaves the list, `me` is cleared here, so the shift at the end of this method
  // skips it.
  if (me) put(list, 'me', playerInfo ? id : undefined);
  if (me && playerInfo) keeper.main.status.hasLeftWaitingList = false;
  if (me && !playerInfo) drop(keeper.gameState, 'heldSeat');
  list.size += playerInfo ? 1 : -1;
  if (playerInfo) {
    list.waitingPlayer.push({ id, playerInfo: copyOf(playerInfo) });
    return;
  }
  list.waitingPlayer = list.waitingPlayer.filter(entry => entry.id !== id);
  for (const entry of list.waitingPlayer) if (entry.id > id) entry.id--;
  if (list.me !== undefined && list.me > id) list.me--;
}

/**
 * A field that is present but undefined overwrites the old value, so a change without the data
 * clears what the seat had.
 */
function editSeat(keeper: Keeper, id: number, fields: Partial<Seat>): void {
  mirror(keeper, Object.assign(seatAt(keeper, id), fields));
}

/**
 * Takes the offered seat. If sessions have limits, the player must set them first, in a dialog that needs a view.
 * Until then, the state keeps the seat. A bound view asks for the limits itself.
 */
export function answerSeatOffer({ main: { autonomic, requests }, state }: Keeper, seat: number): void {
  const limits = Permissions.ORVANE_FEATURES_PLAYERLIMIT_LIMITS_ON_POKER_SESSIONS;
  if (!ClientPermissions.checkPermission(limits)) return void requests.actionTakeSeat(seat);
  // Kept so that the seat can still be taken after the limits are set. sitDown deletes it, and so
  // does the player's removal from the waiting list.
  state.heldSeat = seat;
  if (autonomic) requests.getLimitsSync();
}

/** Takes an offered seat if no view shows the offer: a view takes the seat itself. */
function changeTakeSeat(keeper: Keeper, offer: INode): void {
  const { autonomic, rewinding, details, status } = keeper.main;
  if (details.isHistory || status.hasLeftWaitingList || !(autonomic || rewinding)) return;
  answerSeatOffer(keeper, XPath.number(offer, '@seat', -1));
}

/**
 * Links each message to the handler that applies it to the kept state. Short handlers are written
 * in place; those that store a whole message keep a copy of it.
 */
export const SEAT_CHANGES: Handlers = {
  [P.XML_TAKE_SEAT]: changeTakeSeat,
  [P.XML_PLAYER_INFO_CHANGED]: changePlayerInfoChanged,
  [P.XML_NEW_WAITING_PLAYER]: changeNewWaitingPlayer,
  [P.XML_CHIP_REBUY_RESERVED]: changeReservedChipsChange,
  [P.XML_HUD_CHANGE]: (keeper, { seat, hudInfo }: Change<'getHudInfoChanged'>) =>
    editSeat(keeper, seat, { hud: hudInfo }),
  [P.XML_LAST_ACTION]: (keeper, { seat, lastAction }: Change<'getLastActionChange'>) =>
    editSeat(keeper, seat, { lastAction }),
  [P.XML_SESSION_STATISTICS]: ({ main, state }, statistics: Change<'getSessionStatistics'>) => {
    main.details.parseSessionStatistics(statistics);
    state.sessionStatistics = copyOf(statistics);
  },
  [P.XML_BAN]: ({ state }, ban: Change<'getBan'>) => (state.ban = copyOf(ban)),
  [P.XML_UNBAN]: ({ state }) => delete state.ban,
  [P.XML_CAPTCHA_STATE]: ({ main, state }, captcha: Change<'getCaptchaState'>) => {
    // If the message has no start time, it is worked out from the elapsed time. With the server
    // clock at 10000 and 3000 elapsed, the start is 7000.
    const startTime = captcha.startTime || main.serverTime.time - (captcha.elapsed || 0);
    state.captchaState = copyOf({ ...captcha, startTime });
  },
};
