// The start and the end of a hand, and its turns, in all games.
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import { HandHistory } from '../history/HandHistory';
import { HistoryManager } from '../history/HistoryManager';
import { ActionsConstants as C } from '../state/ActionsConstants';
import { drop, put, required, turnOf, type Change, type Turn } from '../state/records';
import { copyOf, mirror, noteFastFold, seatAt, startClock, type Handlers, type Keeper } from './keeping';
import { shutdown } from './tableLife';
import { mayRebuy } from './tournament';

/**
 * After this time, ask for the server's time again. A clock that is behind shows the player time that they don't
 * have.
 */
const CLOCK_TRUSTED_MS = 60_000;

/** Starts to record the current hand. An unfinished recording is discarded. */
export function startHistory(keeper: Keeper): void {
  const { details, historyTableId } = keeper.main;
  // Between hands the state has no hand number. It then counts as 0, and the check below starts no
  // recording.
  const { hand = 0 } = keeper.state;
  keeper.history?.destructor();
  keeper.history = undefined;
  if (details.isHistory || hand <= 0) return;
  const table = required(details.tableDetails, 'table details');
  // The recording begins with a copy of the current state; parseChanges then passes it the changes
  // that follow.
  keeper.history = new HandHistory(
    historyTableId,
    hand,
    table,
    required(keeper.getGameState(), 'game state'),
  );
}

export function changeNewHand(keeper: Keeper, hand: Change<'getNewHand'>): void {
  const { main, state } = keeper;
  const { status, details, serverTime } = main;
  if (serverTime.lastSynchronize > CLOCK_TRUSTED_MS) main.requests.actionGetServerTime();
  main.quickAction.clear();
  if (state.tournamentInfo) state.tournamentInfo.waitingForOtherTables = false;
  // In these tournaments the big blind starts from the table's default, and the hand takes its
  // stakes from the current level. Otherwise the high stake of the table is used, or 0 if it has
  // none.
  if (details.isTournament && details.tiCurrentLevel && details.gameType !== GameTypes.SEKA21) {
    status.handBB = details.defaultHandBB;
    put(state, 'handInfo', state.tournamentInfo?.currentLevel);
  } else status.handBB = details.stacksHigh ?? 0;
  status.waitingForOtherTables = status.waitingForBoostGame = false;
  // A new hand means that nobody is asked for a rebuy any more.
  delete state.waitingForRebuy;
  // The number and the dealer are written to both the session's status and the kept state, and the
  // two must stay equal.
  status.currentHand = state.hand = hand.number;
  status.dealer = state.seats.dealer = hand.dealer;
  if (details.isOpenFace) {
    status.gameNumber = hand.gameNumber ?? 0;
    status.gamesCount = hand.gamesCount ?? 0;
  }
  if (status.mySeat >= 0) status.meInSession = true;
  // A replay keeps the time that is already in its state.
  if (!details.isHistory) state.serverTime = serverTime.time;
  // This must follow the lines that set the hand and the dealer: without a hand number nothing is
  // recorded, and the recording starts from the state as it is now.
  startHistory(keeper);
  if (details.isWindfall) status.prizePoolWindfallDeterminate = true;
}

export function changeEndHand(keeper: Keeper, { endRound }: Change<'getEndHand'>): void {
  const { main, state, history } = keeper;
  const { status, details, actionsStates } = main;
  const seated = status.mySeat >= 0;
  if (seated) {
    if (status.meInSession) AppSettings.setRecord('firstSessionEnded', true);
    main.requests.actionGetPlayerInfo();
    main.balance.update();
  }
  status.showWinners = status.meInGame = status.meInSession = status.isHandInAction = false;
  status.rake = status.jackpotFee = status.currentHand = 0;
  status.seatsInGame = [];
  status.boards = 1;
  status.dealingState = '';
  if (details.boostPoker && !status.meOut) status.waitingForBoostGame = true;

  // Marks the time between two hands, in which startHistory records nothing.
  delete state.hand;
  if (details.isTournament) {
    // In open-face games a round can have several hands. The pending rebuy and add-on stay until
    // the hand that ends the round; in other tournaments they are settled after each hand.
    if (!details.isOpenFace || endRound) {
      // This reads pendingRebuy, so it must stay before the line that clears it. The button gets 1
      // if a rebuy is possible and 0 if not.
      if (seated && status.pendingRebuy && details.tiRebuy) {
        actionsStates.setMenuButton(C.MB_REBUY, Number(mayRebuy(keeper)));
      }
      status.pendingAddon = status.pendingRebuy = false;
    }
    delete state.handInfo;
    status.handBB = details.defaultHandBB;
  }

  if (history) {
    status.lastHand = history.handId;
    history.seatDiv = status.seatDiv;
    history.calcValue(state);
    // The keeper lets go of the recording before it is committed. Otherwise the next startHistory,
    // or the keeper's destructor, would destroy a recording that now belongs to the history.
    keeper.history = undefined;
    HistoryManager.commitHand(history);
    actionsStates.setMenuButton(C.MB_LAST_HAND, 1);
  }
  // A shutdown that was announced during the hand takes effect now if the connection is gone.
  if (keeper.announcedShutdown && !main.connected) shutdown(keeper);
  keeper.notices?.process();
}

export function changeActiveSeats(keeper: Keeper, { seat: ids }: Change<'getActiveSeats'>): void {
  const { status } = keeper.main;
  status.meInGame = ids.includes(status.mySeat);
  // A copy, because changeActiveChange may add seats to this list later and the change must not
  // grow with it.
  status.seatsInGame = [...ids];
  // An empty list means that no hand is in action.
  status.isHandInAction = ids.length > 0;
  for (const id of ids) {
    const seat = seatAt(keeper, id);
    seat.activeInHand = true;
    mirror(keeper, seat);
  }
}

export function changeActiveChange(keeper: Keeper, turn: Turn): void {
  const { main, state } = keeper;
  const { status, details } = main;
  const seat = seatAt(keeper, turn.seat);
  delete seat.lastAction;
  seat.time = turn.time;
  mirror(keeper, seat);
  status.activeSeat = seat.id;
  status.activeSeats = [seat.id];
  // A turn shows that the seat is in the hand, even if the list of active seats didn't name it.
  // The check prevents duplicates.
  if (!status.seatsInGame.includes(seat.id)) status.seatsInGame.push(seat.id);
  // A replay has no running server clock, so its time is set to the start of each turn.
  if (details.isHistory) main.serverTime.synchronize(turn.startTime);
  noteFastFold(keeper, turn.actions);

  const mine = seat.id === status.mySeat;
  // In a backlog, this turn may be over: an answer would reach a later one.
  const past = !details.isHistory && !main.offers.isTurnOpen({ startTime: turn.startTime });
  // A new turn of the player makes the answer to the previous one obsolete.
  if (mine) main.offers.answered = undefined;
  if (mine && !past) startClock(keeper, turn);
  // Pre-actions and settings need the turn in the kept state.
  state.active = turn;
  put(state, 'actions', turn.actions);
  // A turn that is over is dropped without being processed, so nothing answers it. A turn that was
  // answered at once is dropped too. Turns of other players stay in the state.
  if (mine && turn.actions && (past || keeper.processMyActiveChange(turn.actions, turn)))
    drop(state, 'active', 'actions');
}

/** Removes the player's turn from the list if it is answered immediately. */
function changeSynchronousActions(keeper: Keeper, turns: Turn[]): void {
  const { main, state } = keeper;
  // The set is taken before changeActiveChange runs, since that replaces the active seats with the
  // player's seat alone. The other seats would be lost.
  const seats = new Set(main.status.activeSeats);
  const mine = turns.find(({ seat }) => seat === main.status.mySeat);
  if (mine) {
    keeper.changeActiveChange(mine);
    // A missing active turn means that it was answered or is over. It is removed from the list
    // itself, which parseChanges then copies into the item for the view.
    if (!state.active) turns.splice(turns.indexOf(mine), 1);
  }
  const held = (state.synchronousActions ??= []);
  for (const turn of turns) {
    // Each seat holds one turn at most. A new turn for a seat replaces the held one; with index -1
    // it is appended at the end.
    const index = held.findIndex(({ seat }) => seat === turn.seat);
    held[index < 0 ? held.length : index] = copyOf(turn);
    seats.add(turn.seat);
  }
  main.status.activeSeats = [...seats];
  // The turns are now held in synchronousActions, so the fields for a single turn must not remain
  // beside them.
  drop(state, 'mutualActions', 'active', 'actions');
}

export function changePlayerActionUseTimeBank(
  { main, state }: Keeper,
  { seat, time, startTime }: Change<'getPlayerActionUseTimeBank'>,
): void {
  const { actionTimer, details, offers, openTurn, serverTime, status } = main;
  const mine = seat === status.mySeat;
  const turn = turnOf(state, seat);
  // The time bank gives the turn a new start time, even if the player has already answered it.
  if (mine && !openTurn && offers.answered) offers.answered.startTime = startTime;
  // The held turn is changed in place, so a state that is requested later already has the new
  // start and the bank's time.
  if (turn) Object.assign(turn, { useTimeBank: true, startTime, timeBank: time });
  // The action timer belongs to the player's own open turn. Other players' time banks, answered
  // turns and replays only update the state above.
  if (details.isHistory || !mine || !openTurn) return;
  actionTimer.bankActive = true;
  actionTimer.setDelay(time, startTime, serverTime.time, time, true);
}

/**
 * These changes are handled alike in all games. The other exported functions are called through
 * methods of TableProtocolHandler, which subclasses can override.
 */
export const HAND_CHANGES: Handlers = {
  [P.XML_SYNCHRONOUS_ACTIONS]: changeSynchronousActions,
  // A negative number means that there is no dealer. The status keeps the number, while the state
  // gets undefined.
  [P.XML_DEALER]: ({ main, state }, { number }: Change<'getDealer'>) => {
    main.status.dealer = number;
    put(state.seats, 'dealer', number < 0 ? undefined : number);
  },
  [P.XML_DETERMINE_DEALER]: ({ state }, { dealer }: Change<'getDetermineDealer'>) =>
    (state.seats.dealer = dealer),
  [P.XML_HISTORY_ID]: ({ main, state }, { historyId = '' }: Change<'getHistoryIdChange'>) =>
    (main.status.historyId = state.historyId = historyId),
};
