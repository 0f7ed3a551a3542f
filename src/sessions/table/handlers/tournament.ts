// Changes that only tournament tables have: levels, rebuys and add-ons, deals, bounties and rematches.
import { BigMath } from '../../../core/math/BigMath';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { Screening } from '../../../core/xml/Screening';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { GameDetailsKeyTournament } from '../../../net/vocabulary/keys/GameDetailsKeys';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import { TableTags } from '../../../net/vocabulary/tables/TableTags';
import { KnockoutTypes } from '../../../net/vocabulary/tournaments/KnockoutTypes';
import { TournamentRegistrationTypes as Payment } from '../../../net/vocabulary/tournaments/TournamentRegistrationTypes';
import { TournamentStatus as Status } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { canAffordRematch } from '../canAffordRematch';
import { ActionsConstants as C } from '../state/ActionsConstants';
import { drop, required, type Change, type WaitingForRebuyChange } from '../state/records';
import { paysRebuys, type TournamentInfo } from '../state/tournamentRecords';
import {
  addChips,
  copyOf,
  eachSeat,
  mirror,
  ownSeat,
  seatAt,
  stackOf,
  tellChat,
  type Handlers,
  type Keeper,
} from './keeping';
import { stateCleaner } from './tableLife';

/**
 * Statuses in which parseTournamentInfo lets offerPurchases work out the buttons and settings for
 * rebuys and add-ons.
 */
const PLAYING: readonly unknown[] = [
  Status.SEATING,
  Status.RUNNING,
  Status.LATE_REG,
  Status.DEALING,
  Status.PAUSED,
];
const CANCELLED: readonly unknown[] = [Status.CANCELLING, Status.CANCELED, Status.CANCELED_NOT_PAID];
/**
 * The order matters twice: isRebuyOrAddonAvailable tries the methods from first to last, and it
 * pairs them by index with its own list of affordable prices. A change of order here needs the
 * same change there.
 */
const AUTOMATIC_PAYMENTS: readonly string[] = [
  Payment.BALANCE,
  Payment.TOURNAMENT_MONEY,
  Payment.COMP_POINTS,
];
const UNLIMITED = -1;

/**
 * Tests a remaining count, where -1 stands for no limit. moreThan(1, 2) and moreThan(1, -1) are
 * true, moreThan(1, 1) is false, and a missing count is taken as 0.
 */
const moreThan = (least: number, count = 0) => count > least || count === UNLIMITED;

/**
 * Where rebuys are meant for all-in players, chips left in the player's stack rule a rebuy out,
 * however many rebuys remain.
 */
export function mayRebuy(keeper: Keeper): boolean {
  const { tiRebuy, tiStatus } = keeper.main.details;
  return moreThan(0, tiRebuy?.count) && !(tiStatus.rebuy?.rebuyForAllIn && stackOf(ownSeat(keeper)) > 0);
}

export function noteHandBB({ main, state }: Keeper): void {
  // With || instead of ??, a high stake of 0 also falls back to the default.
  main.status.handBB = state.handInfo?.highStake || main.details.defaultHandBB;
}

export function parseTournamentInfo(keeper: Keeper, info: TournamentInfo): void {
  const { main } = keeper;
  const { details, status, actionsStates: states } = main;
  status.waitingForOtherTables = info.waitingForOtherTables;
  details.parseTournamentInfo(info, main.serverTime.time, status.isHandInAction);
  if (details.tiLevelProgress)
    main.assignData(GameDetailsKeyTournament.LEVEL_PROGRESS, details.tiLevelProgress);
  keeper.notices?.process();
  const { registering, active, windfall } = details.tiStatus;
  if (status.mySeat >= 0 && !registering) states.playerActionsActive = true;
  keeper.runTournamentDynamics(!!active);
  // Outside a running hand or a running windfall, the flag keeps its former value.
  if (status.isHandInAction || (main.autonomic && windfall?.state === 'RUNNING')) {
    status.prizePoolWindfallDeterminate = !!details.isWindfall;
  }

  if (PLAYING.includes(info.status)) offerPurchases(keeper, info);
  else if (info.status === Status.COMPLETED) states.setMenuButton(C.MB_REBUY, 0);
  else if (CANCELLED.includes(info.status)) {
    status.mySeat = -1;
    states.setMenuButton(C.MB_ADDON, -1);
    states.setMenuButton(C.MB_REBUY, 0);
    stateCleaner(keeper);
    const why = Screening.convertRawString(info.statusDescription, true);
    // An empty reason adds no second line to the message.
    main.close(false, `{locale|STR_TABLE_INFO_TOURNAMENT_CANCELLED}${why && `\n${why}`}`);
  }
  if (details.hasTag(TableTags.BOUNTY_JACKPOT)) main.requests.getBountyJackpot();
}

/**
 * Sets the buttons to -1 for no offer, 0 for an offer that can't be used now, or 1 for one that
 * can. For a seated player in a break for add-ons, the add-on replaces the rebuy. With 2 rebuys,
 * no add-ons and no such break, the add-on button gets -1 and the rebuy button gets 1, unless a
 * rebuy is pending or mayRebuy refuses.
 */
function offerPurchases(keeper: Keeper, info: TournamentInfo): void {
  const { details, status, actionsStates: states } = keeper.main;
  const seated = status.mySeat >= 0;
  const rebuys = info.rebuy?.count ?? 0;
  const addons = info.addon?.count ?? 0;
  const addonBreak = !!details.tiBreak?.isAddon;
  const addonNow = seated && addonBreak && !!info.addon;
  const none = !rebuys && !addons;
  // mayRebuy takes its count from main.details, not from info, so info has to reach the details
  // first, as it does in parseTournamentInfo.
  const rebuyNow = seated && !!info.rebuy && mayRebuy(keeper) && !status.pendingRebuy;
  states.setMenuButton(
    C.MB_ADDON,
    none || !addonNow ? -1 : Number(moreThan(0, addons) && !status.pendingAddon),
  );
  states.setMenuButton(C.MB_REBUY, none || addonNow ? -1 : Number(rebuyNow));
  // Spectators still get their buttons set above, but their automatic settings stay as they are.
  if (!seated) return;

  states.rebuysCount = info.rebuyForAllIn ? 1 : rebuys;
  const automatic = AUTOMATIC_PAYMENTS.some(type => paysRebuys(type, info.rebuyTypes));
  // -1 means that there is nothing to choose. Outside the break, it's raised to 0 so that the
  // player can choose; an existing 0 or 1 is kept. During the break it isn't raised, because
  // checkAddonStatus writes -1 once it has dealt with the add-on, and a reset would open the
  // choice again.
  if (!addons) states.setGameSetting(C.GS_AUTO_ADDON, -1);
  else if (automatic && !addonBreak && states.getGameSetting(C.GS_AUTO_ADDON) < 0) {
    states.setGameSetting(C.GS_AUTO_ADDON, 0);
  }
  // Clamps the choice to what the remaining rebuys allow: a 2 (double rebuy) becomes 1 when one
  // rebuy is left, and a -1 becomes 0. Unlimited rebuys count as more than one, so they allow 2.
  const choice = Math.min(Math.max(0, states.getGameSetting(C.GS_AUTO_REBUY)), moreThan(1, rebuys) ? 2 : 1);
  // An unlimited count of -1 is truthy, so it passes this test; a count of 0 switches the setting
  // off.
  states.setGameSetting(C.GS_AUTO_REBUY, rebuys && automatic ? choice : -1);
}

/** Returns the first payment method of the tournament that the player can afford. */
export function isRebuyOrAddonAvailable(
  { main: { details, balance } }: Keeper,
  terms: (NonNullable<TournamentInfo['addon']> & { cpFullCost?: number; cpFullCostX2?: number }) | undefined,
  double = false,
  addon = false,
): string | undefined {
  if (!terms) return undefined;
  const fees =
    details.knockoutType === KnockoutTypes.KNOCKOUT_MULTIPLE
      ? [details.knockoutFee, details.bountyJpFee]
      : [];
  const price = BigMath.sum(double ? terms.costX2 : terms.cost, 0, ...fees);
  // A missing price in points becomes Infinity, which no balance reaches, so that method drops out
  // instead of looking free.
  const points = (double ? terms.cpFullCostX2 : addon ? terms.cpCost : terms.cpFullCost) ?? Infinity;
  const { total, tm, cp } = balance.getTargetBalance();
  const tournamentMoney = ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_TOURNAMENT_MONEY);
  // In the order of AUTOMATIC_PAYMENTS. Tournament money and points also need a real-money table,
  // and tournament money needs its permission.
  const affordable = [
    price <= total,
    price <= tm && tournamentMoney && details.real,
    points <= cp && details.real,
  ];
  // With a price of 11, a total of 5 and 20 in tournament money, the first entry fails and the
  // second is returned, provided that its conditions above hold and the tournament accepts it. If
  // no method passes, the result is undefined and callers must not buy.
  return AUTOMATIC_PAYMENTS.find(
    (type, index) => affordable[index] && paysRebuys(type, details.tiStatus.rebuy?.types),
  );
}

/** Sends the payment method only if the tournament names its methods. */
function buy({ main: { details, requests } }: Keeper, type: string, number: number, addon = false): void {
  if (details.tiStatus.rebuy?.types.length) requests.actionReBuy(type, number, addon);
  else requests.actionReBuy('', number);
}

/**
 * Returns true only after an order has been placed, which tells changeWaitingForRebuy that the
 * player needs no dialog. A setting of 2 with a single rebuy left isn't reduced to 1 here; it
 * returns false and leaves the question to the player.
 */
function makeAutoRebuy(keeper: Keeper, asked?: number): boolean {
  const { details, actionsStates: states, orders } = keeper.main;
  const number = states.getGameSetting(C.GS_AUTO_REBUY);
  const wanted = number === 1 || (number === 2 && moreThan(1, details.tiRebuy?.count));
  // Any sit-out value other than 0 stops the automatic rebuy, even if it was chosen.
  if (!wanted || states.getGameSetting(C.GS_SIT_OUT) !== 0) return false;
  const type = isRebuyOrAddonAvailable(keeper, details.tiRebuy, number === 2);
  if (!type) return false;
  // The order carries the start time of the question, by which changeWaitingForRebuy recognizes a
  // repeat.
  orders.place('rebuy', asked);
  buy(keeper, type, number);
  return true;
}

/** Orders an add-on in the break for add-ons if the player has chosen that. */
export function checkAddonStatus(keeper: Keeper): void {
  const { details, actionsStates: states, balance, offers, orders } = keeper.main;
  const pause = details.tiBreak;
  const choice = states.getGameSetting(C.GS_AUTO_ADDON);
  if (!pause?.active || !pause.isAddon || !offers.isOpen({ startTime: pause.periodTo, time: 0 })) return;
  // A negative choice means that there is no add-on to choose or that this break has already been
  // dealt with.
  if (choice < 0 || !ownSeat(keeper)) return;
  if (choice > 0 && states.getGameSetting(C.GS_SIT_OUT) === 0) {
    const type = isRebuyOrAddonAvailable(keeper, details.tiAddon, false, true);
    // The choice stays set while the balance is refreshed, so a later call can try again.
    // WAIT_AUTO_ADDON marks this state until an order goes out or the choice is withdrawn.
    if (!type) {
      balance.update();
      states.setGameSetting(C.WAIT_AUTO_ADDON, 1);
      return;
    }
    orders.place('addon');
    buy(keeper, type, 1, true);
  }
  // Reached after an order, and also if the player declined or sits out. The -1 keeps later calls
  // in the same break from ordering again.
  states.setGameSetting(C.GS_AUTO_ADDON, -1);
  states.setGameSetting(C.WAIT_AUTO_ADDON, -1);
}

/**
 * Handles the question for rebuys. If the client rebuys automatically, the player is removed from the record, so that
 * no dialog asks them. The server may repeat the question, because it also asks others.
 */
export function changeWaitingForRebuy(keeper: Keeper, wait: WaitingForRebuyChange): void {
  const { main, state } = keeper;
  const { offers, orders, status } = main;
  main.balance.update();
  const all = wait.seats ?? [];
  const others = all.filter(({ id }) => id !== status.mySeat);
  // The player is asked if filtering out their seat made the list shorter.
  const asked = others.length < all.length && offers.isOpen(wait);
  // The open order is checked first: if the server repeats a question, the rebuy already sent for
  // it counts as the answer and no second one is bought.
  const answered = asked && (orders.isOpen('rebuy', wait.startTime) || makeAutoRebuy(keeper, wait.startTime));
  // Copied before the seats are trimmed below, so this record still includes the player's seat.
  keeper.autoRebuy = answered ? copyOf(wait) : undefined;
  if (answered && !others.length) {
    delete wait.seats;
    // The incoming change is trimmed along with the state. If seats 3 and 5 are asked and seat 3
    // has rebought automatically, both keep just seat 5; without an automatic answer, both keep 3
    // and 5.
    delete state.waitingForRebuy;
  } else state.waitingForRebuy = copyOf({ ...wait, seats: (wait.seats = answered ? others : all) });
}

/** Removes a seat from the wait for rebuys: the player has bought chips or left the seat. */
export function stopWaitingForRebuy(keeper: Keeper, seat: number): void {
  const { state, main } = keeper;
  // For the player's own seat, open orders end even if no wait is recorded, so this comes before
  // the early return.
  if (seat === main.status.mySeat) {
    keeper.autoRebuy = undefined;
    main.orders.end('rebuy');
    main.orders.end('addon');
  }
  const wait = state.waitingForRebuy;
  if (!wait?.seats) return;
  wait.seats = wait.seats.filter(({ id }) => id !== seat);
  // An empty list would still look like a wait, so the record goes with its last seat.
  if (!wait.seats.length) delete state.waitingForRebuy;
}

function changePendingRebuy(keeper: Keeper, { amount, addon = false }: Change<'getPendingReBuy'>): void {
  const { status, actionsStates, orders } = keeper.main;
  // The two flags exclude each other: a pending add-on clears the pending rebuy, and the reverse.
  // They are set even without a seat, while the amount needs one.
  status.pendingAddon = addon;
  status.pendingRebuy = !addon;
  const seat = ownSeat(keeper);
  if (!seat) return;
  seat[addon ? 'pendingAddon' : 'pendingRebuy'] = amount;
  if (addon) orders.end('addon');
  else {
    // Blocks the button at once. The pendingRebuy flag keeps offerPurchases from setting it back
    // to 1 at the next tournament info.
    actionsStates.setMenuButton(C.MB_REBUY, 0);
    stopWaitingForRebuy(keeper, seat.id);
  }
  mirror(keeper, seat);
}

function changeTournamentInfoChange(keeper: Keeper, info: TournamentInfo): void {
  const { main, state } = keeper;
  const { details, status, actionsStates } = main;
  noteHandBB(keeper);
  const mine = ownSeat(keeper);
  // True if the player is seated and the time for deal making is on, but the tournament isn't in
  // its DEALING status. An old deal is then dropped, and the setting shows the player's own wish
  // as 0 or 1; otherwise it becomes -1.
  const dealOpen = info.status !== Status.DEALING && mine && (state.gameAttributes?.dealing || state.dealing);
  if (dealOpen) delete state.dealState;
  actionsStates.setGameSetting(C.GS_DEAL_MAKING, dealOpen ? Number(!!mine.makeDeal) : -1);
  state.tournamentInfo = info;
  // The last two players keep their seats: ask them for no rebuy.
  if (info.status === Status.COMPLETED) delete state.waitingForRebuy;
  parseTournamentInfo(keeper, info);
  // Must follow parseTournamentInfo, which may change the add-on choice that is read here.
  checkAddonStatus(keeper);
  const unplaced = status.meRanked && details.piTournament && !details.piTournament.place?.defined;
  // Asking only when the status has changed avoids a request with every info while the place is
  // still unknown.
  if (unplaced && details.prevTournamentInfo?.status !== info.status) main.requests.actionGetPlayerInfo();
}

/** Starts or ends the time for deal making. */
export function setDealing(keeper: Keeper, dealing: boolean): void {
  const { status, actionsStates: states } = keeper.main;
  const mine = ownSeat(keeper);
  status.dealing = dealing;
  if (!dealing) {
    states.setGameSetting(C.GS_DEAL_MAKING, -1);
    eachSeat(keeper, seat => delete seat.makeDeal);
  } else if (mine && states.getGameSetting(C.GS_DEAL_MAKING) < 0) {
    states.setGameSetting(C.GS_DEAL_MAKING, Number(!!mine.makeDeal));
  }
}

function markAccepted({ state }: Keeper, seat: number, accepted: boolean): void {
  for (const share of state.dealState?.currentGameInfo ?? [])
    if (share.seat === seat) share.accepted = accepted;
}

export function changeMakeDeal(keeper: Keeper, answer: Change<'getMakeDeal'>): void {
  const { status, details, actionsStates } = keeper.main;
  if (!status.dealing) return;
  const seat = seatAt(keeper, answer.seat);
  seat.makeDeal = answer.value;
  if (seat.id === status.mySeat) actionsStates.setGameSetting(C.GS_DEAL_MAKING, Number(answer.value));
  // While a deal is being negotiated, a "no" also withdraws the seat's acceptance. A "yes" doesn't
  // accept the deal; that takes the separate XML_DEAL_ACCEPTED change.
  if (details.tiStatus.current === Status.DEALING && !answer.value) {
    markAccepted(keeper, seat.id, false);
    tellChat(keeper, P.XML_MAKE_DEAL, answer);
  }
  mirror(keeper, seat);
  actionsStates.dealMakingChanged();
}

function changeTournamentPlayerRanked(keeper: Keeper, ranked: Change<'getTournamentPlayerRanked'>): void {
  if (ranked.seat === keeper.main.status.mySeat) takeResult(keeper, ranked);
}

/**
 * Results from a replayed hand aren't news, so they don't replace the unseen one.
 */
function keepResult({ main }: Keeper, ranked: Change<'getTournamentPlayerRanked'>): void {
  if (!main.details.isHistory) main.unseenResult = ranked;
}

/** Stores the player's result. If it comes with a full state, the player's seat may be gone. */
export function takeResult(keeper: Keeper, ranked: Change<'getTournamentPlayerRanked'>): void {
  const { status, details } = keeper.main;
  const full = details.tournamentDetails?.participants?.isFull;
  const late = details.tiStatus.current === Status.LATE_REG;
  // Unknown participants count as not full. While the player may still re-enter this tournament,
  // the offer to play the same one again is held back.
  const mayReEnter = details.isReEntry && !full && details.hasEntriesLeft && late;
  const again = ranked.playSameSng ?? ranked.playSameWindfall;
  if (again && !mayReEnter) keeper.playSameTournamentState = again;
  status.meRanked = true;
  keepResult(keeper, ranked);
}

/**
 * An affordable offer keeps the result but doesn't mark the player as ranked, because the rematch
 * may go on. Otherwise the result is taken at once and the offer is rejected if it's still open.
 * Without player info nothing happens, unless the setting rejects all offers.
 */
function changeRematch(keeper: Keeper, offer: Change<'getRematch'>): void {
  const { main } = keeper;
  const unwanted = AppSettings.boolean(PokerSettings.SNG_ALWAYS_REJECT);
  if (!unwanted && !main.details.playerInfo) return;
  keeper.state.rematch = copyOf(offer);
  if (!unwanted && canAffordRematch(main, offer)) return keepResult(keeper, offer.tournamentPlayerRanked);
  const reason = unwanted
    ? '"Always reject rematch requests" setting is enabled'
    : 'registration not available';
  keeper.log?.info(`Send RejectRematch because ${reason}`, main);
  changeTournamentPlayerRanked(keeper, offer.tournamentPlayerRanked);
  if (main.offers.isOpen(offer)) main.requests.actionRejectRematch();
}

/**
 * Builds the handlers for both answers. A negative seat speaks for the whole rematch: it ends the
 * player's order and drops the offer with its lists. Other seats are added to their list once, so
 * a repeated answer from seat 2 leaves a single 2.
 */
const answerRematch =
  (list: 'accepted' | 'rejected') =>
  ({ main: { orders, status }, state }: Keeper, { seat }: Change<'getRematchAccepted'>) => {
    if (seat < 0 || seat === status.mySeat) orders.end('rematch');
    // Without a rematch, the tournament is over.
    if (seat < 0 && list === 'rejected' && status.mySeat >= 0) {
      status.meRanked = true;
      status.rematchAccepted = false;
    }
    if (seat < 0 || !state.rematch) drop(state, 'rematch');
    else if (!state.rematch[list]?.includes(seat)) (state.rematch[list] ??= []).push(seat);
  };

function changeKnockoutPayouts(keeper: Keeper, payouts: Change<'getKnockoutPayouts'>): void {
  for (const { seat: id, amount } of payouts.knockoutBountys) {
    const seat = seatAt(keeper, id);
    const player = required(seat.playerInfo, `player at seat ${id}`);
    // The amount replaces the former bounty, while the other knockout data is carried over into a
    // new object.
    player.knockouts = { ...player.knockouts, bounty: amount };
    mirror(keeper, seat);
  }
  if (keeper.main.details.isHistory) keeper.state.knockoutPayouts = copyOf(payouts);
}

function changeTournamentPlayerMerged(keeper: Keeper, merged: Change<'getTournamentPlayerMerged'>): void {
  const seat = seatAt(keeper, merged.seat);
  const { knockouts } = required(seat.playerInfo, `player at seat ${seat.id}`);
  // Here the bounty is added, not replaced: 5 merged with 2.5 gives 7.5.
  if (knockouts) knockouts.bounty = BigMath.sum(knockouts.bounty, merged.sourceKnockoutBounty);
  addChips(keeper, seat, { stack: merged.sourceStack });
  mirror(keeper, seat);
}

export const TOURNAMENT_CHANGES: Handlers = {
  [P.XML_TOURNAMENT_INFO_CHANGE]: changeTournamentInfoChange,
  [P.XML_TOURNAMENT_PLAYER_RANKED]: changeTournamentPlayerRanked,
  [P.XML_TOURNAMENT_PLAYER_MERGED]: changeTournamentPlayerMerged,
  [P.XML_KNOCKOUT_PAYOUTS]: changeKnockoutPayouts,
  [P.XML_WAITING_FOR_REBUY]: changeWaitingForRebuy,
  [P.XML_PENDING_REBUY]: changePendingRebuy,
  [P.XML_REMATCH]: changeRematch,
  [P.XML_REMATCH_ACCEPTED]: answerRematch('accepted'),
  [P.XML_REMATCH_REJECTED]: answerRematch('rejected'),
  [P.XML_DEAL_STATE]: ({ main, state }, deal: Change<'getDealState'>) => {
    state.dealState = copyOf(deal);
    main.orders.end('deal');
  },
  [P.XML_DEAL_ACCEPTED]: (keeper, { seat }: Change<'getDealAccepted'>) => {
    markAccepted(keeper, seat, true);
    if (seat === keeper.main.status.mySeat) keeper.main.orders.end('deal');
  },
  // Keeps the flag in the state as well as in status, because changeTournamentInfoChange reads it
  // from the state.
  [P.XML_GAME_ATTRIBUTES]: (keeper, attributes: Change<'getGameAttributes'>) => {
    keeper.state.gameAttributes = copyOf(attributes);
    setDealing(keeper, (keeper.state.dealing = !!attributes.dealing));
  },
  [P.XML_WAITING_OTHER_TABLES]: ({ main, state }) => {
    // The stored info must agree with status, since parseTournamentInfo copies this flag from an
    // info to status.
    if (state.tournamentInfo) state.tournamentInfo.waitingForOtherTables = true;
    main.status.waitingForOtherTables = true;
  },
};
