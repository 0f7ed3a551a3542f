// The beginning and the end of a hand, and the turns in it, in every game.
import { AppSettings } from '../../../core/settings/AppSettings';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { GameChangesDataParser } from '../../../net/parsers/table/GameChangesDataParser';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import { HandHistory } from '../history/HandHistory';
import { HistoryManager } from '../history/HistoryManager';
import { ActionsConstants as C } from '../state/ActionsConstants';
import { drop, put, required, turnOf, type Change, type Turn } from '../state/records';
import { copyOf, mirror, noteFastFold, seatAt, startClock, type Handlers, type Keeper } from './keeping';
import { shutdown } from './tableLife';
import { mayRebuy } from './tournament';

const CLOCK_TRUSTED_MS = 20 * 60_000;

/** Begins to record the running hand. What was being recorded is lost. */
export function startHistory(keeper: Keeper): void {
  const { details, historyTableId } = keeper.main;
  const { hand = 0 } = keeper.state;
  keeper.history?.destructor();
  keeper.history = undefined;
  if (details.isHistory || hand <= 0) return;
  const table = required(details.tableDetails, 'table details');
  keeper.history = new HandHistory(
    historyTableId,
    hand,
    table,
    required(keeper.getGameState(), 'game state'),
  );
}

function storeHistory(keeper: Keeper): void {
  const { main, state, history } = keeper;
  if (!history) return;
  main.status.lastHand = history.handId;
  history.seatDiv = main.status.seatDiv;
  history.calcValue(state);
  keeper.history = undefined;
  HistoryManager.commitHand(history);
  main.actionsStates.setMenuButton(C.MB_LAST_HAND, 1);
}

/** The changes that have come will not be shown. If the running hand ends among them, it is known as a whole all the same. */
export function finishHistory(keeper: Keeper, changes: readonly INode[]): void {
  const bounds: unknown[] = [P.XML_END_HAND, P.XML_NEW_HAND, P.SD_GAME_STATE, 'NewGameState'];
  const end = changes.findIndex(change => bounds.includes(XPath.nodeName(change)));
  if (!keeper.history || end < 0 || XPath.nodeName(changes[end]) !== P.XML_END_HAND) return;
  for (const change of changes.slice(0, end)) keeper.history.parse(GameChangesDataParser.parseChange(change));
  storeHistory(keeper);
}

export function changeNewHand(keeper: Keeper, hand: Change<'getNewHand'>): void {
  const { main, state } = keeper;
  const { status, details, serverTime } = main;
  if (serverTime.lastSynchronize > CLOCK_TRUSTED_MS) main.requests.actionGetServerTime();
  main.quickAction.clear();
  if (state.tournamentInfo) state.tournamentInfo.waitingForOtherTables = false;
  if (details.isTournament && details.tiCurrentLevel && details.gameType !== GameTypes.SEKA21) {
    status.handBB = details.defaultHandBB;
    put(state, 'handInfo', state.tournamentInfo?.currentLevel);
  } else status.handBB = details.stacksHigh ?? 0;
  status.waitingForOtherTables = status.waitingForBoostGame = false;
  // Who was asked has declined, or nobody would deal.
  delete state.waitingForRebuy;
  status.currentHand = state.hand = hand.number;
  status.dealer = state.seats.dealer = hand.dealer;
  if (details.isOpenFace) {
    status.gameNumber = hand.gameNumber ?? 0;
    status.gamesCount = hand.gamesCount ?? 0;
  }
  if (status.mySeat >= 0) status.meInSession = true;
  if (!details.isHistory) state.serverTime = serverTime.time;
  startHistory(keeper);
  if (details.isWindfall) status.prizePoolWindfallDeterminate = true;
}

export function changeEndHand(keeper: Keeper, { endRound }: Change<'getEndHand'>): void {
  const { main, state } = keeper;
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
  if (details.boostPoker) status.waitingForBoostGame = true;

  delete state.hand;
  if (details.isTournament) {
    if (!details.isOpenFace || endRound) {
      if (seated && status.pendingRebuy && details.tiRebuy) {
        actionsStates.setMenuButton(C.MB_REBUY, Number(mayRebuy(keeper)));
      }
      status.pendingAddon = status.pendingRebuy = false;
    }
    delete state.handInfo;
    status.handBB = details.defaultHandBB;
  }

  storeHistory(keeper);
  if (keeper.announcedShutdown && !main.connected) shutdown(keeper);
  keeper.notices?.process();
}

export function changeActiveSeats(keeper: Keeper, { seat: ids }: Change<'getActiveSeats'>): void {
  const { status } = keeper.main;
  status.meInGame = ids.includes(status.mySeat);
  status.seatsInGame = [...ids];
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
  if (!status.seatsInGame.includes(seat.id)) status.seatsInGame.push(seat.id);
  // A live table's clock has heard of it as it came.
  if (details.isHistory) main.serverTime.synchronize(turn.startTime);
  noteFastFold(keeper, turn.actions);

  const mine = seat.id === status.mySeat;
  // It may have been answered since, or the server has gone past it: whoever answered now would meet a later turn.
  const past = !details.isHistory && !main.offers.isTurnOpen({ seat: turn.seat, startTime: turn.startTime });
  if (mine && !past) startClock(keeper, turn);
  // Also what answers the turn by itself goes by the kept state.
  state.active = turn;
  put(state, 'actions', main.offers.hasLeftHand ? undefined : turn.actions);
  if (mine && turn.actions && (past || keeper.processMyActiveChange(turn.actions, turn)))
    drop(state, 'active', 'actions');
}

/** The player's turn leaves the list when it is answered at once. */
function changeSynchronousActions(keeper: Keeper, turns: Turn[]): void {
  const { main, state } = keeper;
  const seats = new Set(main.status.activeSeats);
  const mine = turns.find(({ seat }) => seat === main.status.mySeat);
  if (mine) {
    keeper.changeActiveChange(mine);
    if (!state.active) turns.splice(turns.indexOf(mine), 1);
  }
  const held = (state.synchronousActions ??= []);
  for (const turn of turns) {
    const index = held.findIndex(({ seat }) => seat === turn.seat);
    held[index < 0 ? held.length : index] = copyOf(turn);
    seats.add(turn.seat);
  }
  main.status.activeSeats = [...seats];
  drop(state, 'mutualActions', 'active', 'actions');
}

export function changePlayerActionUseTimeBank(
  { main, state }: Keeper,
  { seat, time, startTime }: Change<'getPlayerActionUseTimeBank'>,
): void {
  const turn = turnOf(state, seat);
  if (turn) Object.assign(turn, { useTimeBank: true, startTime, timeBank: time });
  // An answer may be under way already.
  if (main.details.isHistory || seat !== main.status.mySeat || !main.openTurn) return;
  main.actionTimer.bankActive = true;
  main.actionTimer.setDelay(time, startTime, main.serverTime.time, time, true);
}

export const HAND_CHANGES: Handlers = {
  [P.XML_SYNCHRONOUS_ACTIONS]: changeSynchronousActions,
  [P.XML_DEALER]: ({ main, state }, { number }: Change<'getDealer'>) => {
    main.status.dealer = number;
    put(state.seats, 'dealer', number < 0 ? undefined : number);
  },
  [P.XML_DETERMINE_DEALER]: ({ state }, { dealer }: Change<'getDetermineDealer'>) =>
    (state.seats.dealer = dealer),
  [P.XML_HISTORY_ID]: ({ main, state }, { historyId = '' }: Change<'getHistoryIdChange'>) =>
    (main.status.historyId = state.historyId = historyId),
};
