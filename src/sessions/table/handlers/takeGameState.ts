import { BigMath } from '../../../core/math/BigMath';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { HistoryManager } from '../history/HistoryManager';
import { ActionsConstants as C } from '../state/ActionsConstants';
import { put, type GameState, type Seat } from '../state/records';
import { startHistory } from './hands';
import { eachSeat, mirror, ownSeat, stackOf, type Keeper } from './keeping';
import { offerChips, answerSeatOffer } from './seats';
import {
  changeWaitingForRebuy,
  checkAddonStatus,
  noteHandBB,
  parseTournamentInfo,
  setDealing,
  takeResult,
} from './tournament';

const inPots = ({ pots }: GameState) => BigMath.sum(0, 0, ...(pots?.pot ?? []).map(pot => pot?.amount ?? 0));

/** Keeps the dead part of each bet. A full state only has the sum of live and dead chips. */
function keepDeadBets({ gameState: last, main }: Keeper, state: GameState): void {
  const known = last && state.hand === main.status.currentHand && inPots(state) === inPots(last);
  for (const seat of state.seats.seat)
    put(seat, 'deadBet', (known ? last.seats.seat[seat.id]?.deadBet : seat.lastAction?.dead) || undefined);
}

/** Replaces the kept state with a full one, and updates status, settings and buttons. */
export function takeGameState(keeper: Keeper, state: GameState): void {
  const { main } = keeper;
  const { status, details, actionsStates: states, historyTableId } = main;
  keepDeadBets(keeper, state);
  keeper.gameState = state;
  keeper.announcedShutdown = keeper.buyIn = keeper.autoRebuy = undefined;
  main.passwordProtected = status.isTakingSeat = status.meInGame = status.meOut = false;
  status.meWaitingRebuyAmount = status.myMoneyInPlay = 0;
  // A live table set its clock when the message arrived.
  if (details.isHistory) main.serverTime.synchronize(state.serverTime);

  const { hand = -1, seats } = state;
  const lastStored = HistoryManager.getLastHand(historyTableId);
  const stored = HistoryManager.existHand(historyTableId, hand);
  status.historyId = state.historyId;
  status.currentHand = hand;
  status.lastHand = stored ? HistoryManager.getPrevHand(historyTableId, hand) : lastStored;
  status.seatsInGame = seats.seat.filter(seat => seat.activeInHand).map(seat => seat.id);
  eachSeat(keeper, seat => details.seats && (details.seats[seat.id] = seat));
  if (details.isHistory) keeper.chatMessages.clearHands();
  startHistory(keeper);
  states.setMenuButton(C.MB_LAST_HAND, lastStored ? 1 : 0);
  status.isHandInAction = status.seatsInGame.length > 0;
  status.mySeat = keeper.getMySeat();
  status.dealer = seats.dealer ?? -1;

  const mine = ownSeat(keeper);
  if (mine) takeOwnSeat(keeper, mine);
  else {
    status.firstBuyIn = 0;
    states.playerActionsActive = false;
  }
  details.parseSessionStatistics(state.sessionStatistics);
  if (state.tournamentInfo) parseTournamentInfo(keeper, state.tournamentInfo);
  const ended = !state.rematch && details.tiStatus.current === TournamentStatus.COMPLETED;
  if (state.tournamentPlayerRanked) takeResult(keeper, state.tournamentPlayerRanked);
  // The last players keep their seats, but the tournament is over.
  if (mine && ended) {
    status.meRanked = true;
    states.setGameSetting(C.GS_SIT_OUT, 0);
  }
  // The session keeps the result now. Delete it here, so that a table that is drawn again doesn't show it twice.
  delete state.tournamentPlayerRanked;
  if (details.isTournament) noteHandBB(keeper);
  else status.handBB = details.stacksHigh ?? 0;
  if (status.mySeat >= 0 && !details.tiStatus.registering) states.playerActionsActive = true;
  offerChips(keeper);
  if (details.isHistory) return;
  // The settings must also answer questions that arrived while the connection was down.
  if (state.waitingForRebuy) changeWaitingForRebuy(keeper, state.waitingForRebuy);
  checkAddonStatus(keeper);
}

function takeOwnSeat(keeper: Keeper, seat: Seat): void {
  const { status, actionsStates: states } = keeper.main;
  status.meWaitingRebuyAmount = seat.reservedChips || 0;
  status.meInGame = !!seat.activeInHand;
  status.myMoneyInPlay = BigMath.sum(stackOf(seat), seat.playerInfo?.chips?.bet);
  // A player with chips has bought them, maybe before the client was reloaded.
  status.firstBuyIn ||= status.myMoneyInPlay;

  const { timer } = seat;
  if (timer?.takeSeat !== undefined) {
    answerSeatOffer(keeper, timer.takeSeat);
    delete seat.timer;
  }
  if (timer?.buyChips) {
    keeper.buyIn = {
      ...timer.buyChips,
      time: timer.time,
      startTime: performance.now() - (timer.elapsed || 0),
    };
  }

  status.meOut = seat.status === SeatState.OUT;
  states.setGameSetting(C.GS_SIT_OUT, status.meOut ? (seat.timedOut ? 2 : 1) : 0);
  status.pendingRebuy = !!seat.pendingRebuy;
  status.pendingAddon = !!seat.pendingAddon;
  if (seat.pendingRebuy) states.setMenuButton(C.MB_REBUY, 0);
  if (seat.pendingAddon) states.setMenuButton(C.MB_ADDON, 0);
  setDealing(keeper, !!keeper.state.dealing);
  mirror(keeper, seat);
  states.dealMakingChanged();
}
