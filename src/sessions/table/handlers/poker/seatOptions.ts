// The player's choices for the seat: waiting for the big blind, sitting out, buying in by itself.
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

/** Offers the wait, set as the player likes it, and tells the server. */
export function offerWaiting(keeper: Keeper): void {
  setWaiting(keeper, wantsToWait());
  keeper.main.requests.actionWaitForBigBlind(wantsToWait());
}

export function hideWaiting({ main }: Keeper): void {
  main.actionsStates.setGameSetting(C.GS_WAIT_BB, -1);
}

/** Only cash tables with a big blind have this choice. */
export function setSitOutNextBlind(keeper: Keeper, value: number): void {
  if (isCashWithBlinds(keeper)) keeper.main.actionsStates.setGameSetting(C.GS_SIT_OUT_NEXT_BLIND, value);
}

/** Only Turkish cash tables have this choice. */
export function setFoldNextRound({ main }: Keeper, value: number): void {
  const { gameType, boostPoker } = main.details;
  if (main.tournamentId || gameType !== GameTypes.TURKISH || boostPoker) return;
  main.actionsStates.setGameSetting(C.GS_FOLD_NEXT_ROUND, value);
}

/** Reads the choices from a whole state. */
export function takeSeatOptions(keeper: Keeper, seat: Seat): void {
  const { status, details, actionsStates, quickAction } = keeper.main;
  const { seats } = keeper.state;
  const flags = (seats.flags ??= ['']);
  const out = seat.status === SeatState.OUT;
  // The turn for which he chose it has run out.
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

/** By itself: nobody is asked. */
function answerOffer({ buyIn }: Keeper, offer: BuyInOffer): void {
  offer.auto = true;
  if (buyIn) buyIn.auto = true;
}

/**
 * Buys what the player's settings name, within the bounds of the table and of the player's own limit. Who has stopped
 * playing there leaves instead.
 */
export function autoBuyIn(keeper: Keeper, offer: BuyInOffer): boolean {
  const { main } = keeper;
  if (main.sessionOptions.stopThisTable) {
    answerOffer(keeper, offer);
    main.requests.actionLeaveTable();
    return false;
  }
  const { limitFamily, lossAmountLeft, stacksHigh } = main.details;
  // Who is about to sit out is asked. That he has stopped playing is forgotten when the page is loaded anew.
  if (keeper.state.seats.flags?.some(flag => flag.startsWith('SitOut'))) return false;
  // A state may have been written before the chips that it offers were bought.
  if (!AppSettings.boolean(`autoBuyIn_${limitFamily}`) || main.orders.isOpen('chips')) return false;
  const byDefault = limitFamily === PokerProtocol.LIMIT_MODE_NO_LIMIT ? 100 : 25;
  const bets = AppSettings.number(`autoBuyInInput_${limitFamily}`, byDefault);
  const wanted = BigMath.round(BigMath.multiply(bets, stacksHigh), 2);
  // As in the dialog, only -1 or no amount stands for no limit: 0 is a limit that is reached.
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
