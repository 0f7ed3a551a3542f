// The player's choices for the seat: waiting for the big blind, sitting out, automatic buy-in.
import { BigMath } from '../../../../core/math/BigMath';
import { AppSettings } from '../../../../core/settings/AppSettings';
import { PokerSettings } from '../../../../core/settings/PokerSettings';
import { PokerProtocol } from '../../../../net/vocabulary/protocol/PokerProtocol';
import { GameTypes } from '../../../../net/vocabulary/tables/GameTypes';
import { SeatState } from '../../../../net/vocabulary/tables/SeatState';
import { ActionsConstants as C } from '../../state/ActionsConstants';
import type { BuyInOffer, Change, Seat } from '../../state/records';
import type { Keeper } from '../keeping';

const isCashWithBlinds = ({ main }: Keeper) => !main.tournamentId && main.details.isBigBlindGame;

export const mayWaitForBigBlind = ({ main: { details } }: Keeper): boolean =>
  details.isBigBlindGame && !details.isTournament && !details.boostPoker && !details.buttonBlind;

export const wantsToWait = (): boolean => AppSettings.boolean(PokerSettings.TABLE_WAIT_FOR_BB);

export function setWaiting({ main: { actionsStates } }: Keeper, waiting: boolean): void {
  actionsStates.setGameSetting(C.GS_WAIT_BB, Number(waiting));
  actionsStates.setGameSetting(C.WAIT_BB_STATE, Number(waiting));
}

/** Offers the choice to wait for the big blind, set to the player's preference, and tells the server. */
export function offerWaiting(keeper: Keeper): void {
  setWaiting(keeper, wantsToWait());
  keeper.main.requests.actionWaitForBigBlind(wantsToWait());
}

export function hideWaiting({ main }: Keeper): void {
  main.actionsStates.setGameSetting(C.GS_WAIT_BB, -1);
}

/** Sets the choice to sit out at the next blind. Only cash tables with a big blind have it. */
export function setSitOutNextBlind(keeper: Keeper, value: number): void {
  if (isCashWithBlinds(keeper)) keeper.main.actionsStates.setGameSetting(C.GS_SIT_OUT_NEXT_BLIND, value);
}

/** Sets the choice to fold in the next round. Only Turkish cash tables have it. */
export function setFoldNextRound({ main }: Keeper, value: number): void {
  const { gameType, boostPoker } = main.details;
  if (main.tournamentId || gameType !== GameTypes.TURKISH || boostPoker) return;
  main.actionsStates.setGameSetting(C.GS_FOLD_NEXT_ROUND, value);
}

/** Reads the choices from a full state. */
export function takeSeatOptions(keeper: Keeper, seat: Seat): void {
  const { status, details, actionsStates, quickAction } = keeper.main;
  const { seats } = keeper.state;
  const flags = (seats.flags ??= ['']);
  const out = seat.status === SeatState.OUT;
  // The player has timed out, so their pre-action is void.
  if (out) quickAction.clear();
  if (!out && details.boostPoker && !status.isHandInAction) status.waitingForBoostGame = true;
  if (!out) setFoldNextRound(keeper, seat.activeInHand ? 0 : -1);
  setSitOutNextBlind(keeper, out ? -1 : 0);
  if (seats.mayWaitForBB && mayWaitForBigBlind(keeper)) setWaiting(keeper, flags.includes('WaitForBB'));
  else hideWaiting(keeper);
  if (flags.includes('SitOutOnBB') && isCashWithBlinds(keeper)) {
    actionsStates.setGameSetting(C.GS_SIT_OUT, 0);
    setSitOutNextBlind(keeper, 1);
  }
  if (flags.includes('SitOutNextHand')) {
    setSitOutNextBlind(keeper, -1);
    actionsStates.setGameSetting(C.GS_SIT_OUT, 1);
  }
  if (flags.includes('FoldNextRound')) setFoldNextRound(keeper, 1);
}

export function changeGameFlagsChange(keeper: Keeper, { flags }: Change<'getGameFlagsChange'>): void {
  const { status, actionsStates: states } = keeper.main;
  const waiting = flags.includes('WaitForBB');
  const atBlind = flags.includes('SitOutOnBB');
  keeper.state.seats.flags = flags;
  if (status.mySeat >= 0 && !status.meInGame && (waiting || states.getGameSetting(C.GS_WAIT_BB) >= 0)) {
    setWaiting(keeper, waiting);
  }
  if (atBlind) states.setGameSetting(C.GS_SIT_OUT, 0);
  setSitOutNextBlind(keeper, atBlind ? 1 : states.getGameSetting(C.GS_SIT_OUT) > 0 ? -1 : 0);
  if (flags.includes('FoldNextRound')) setFoldNextRound(keeper, 1);
}

/** Marks an offer as answered automatically, so that the player isn't asked. */
function answerOffer({ buyIn }: Keeper, offer: BuyInOffer): void {
  offer.auto = true;
  if (buyIn) buyIn.auto = true;
}

/**
 * Buys chips for the amount in the player's settings, within the limits of the table and the player's loss limit. If
 * the player has stopped playing at this table, it leaves the table instead.
 */
export function autoBuyIn(keeper: Keeper, offer: BuyInOffer): boolean {
  const { main } = keeper;
  if (main.sessionOptions.stopThisTable) {
    answerOffer(keeper, offer);
    main.requests.actionLeaveTable();
    return false;
  }
  const { limitFamily, lossAmountLeft, stacksHigh } = main.details;
  // Ask a player who is about to sit out: after a reload, the client doesn't know that they have stopped playing.
  if (keeper.state.seats.flags?.some(flag => flag.startsWith('SitOut'))) return false;
  // The server may have written this offer before the purchase.
  if (!AppSettings.boolean(`autoBuyIn_${limitFamily}`) || main.orders.isOpen('chips')) return false;
  const byDefault = limitFamily === PokerProtocol.LIMIT_MODE_NO_LIMIT ? 100 : 25;
  const bets = AppSettings.number(`autoBuyInInput_${limitFamily}`, byDefault);
  const wanted = BigMath.round(BigMath.multiply(bets, stacksHigh), 2);
  // As in the dialog, -1 or no value means no limit. 0 means that the limit is reached.
  const loss = lossAmountLeft ?? NaN;
  const left = loss === -1 || Number.isNaN(loss) ? Infinity : loss;
  const { min, available } = offer;
  const max = Math.min(offer.max || Infinity, left);
  const amount = Math.min(Math.max(wanted, min), max);
  const covered = wanted > max ? available >= max : available >= min && min !== 0;
  if (max < min || max <= 0 || !covered) return false;

  let note = `AutoBuyIn value = ${amount}`;
  if (amount !== wanted) {
    const bound = amount > wanted ? 'less than table minimum' : 'more than table maximum';
    note = `AutoBuyIn value (${wanted}) is ${bound} (${amount}). Auto buy is (${amount})`;
  }
  keeper.log?.info(note, main);
  answerOffer(keeper, offer);
  main.orders.place('chips');
  main.requests.actionBuyChips(amount, offer.continueAction);
  return true;
}
