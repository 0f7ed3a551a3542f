// The questions that the server asks the players at a table, as the kept state holds them.
import { TournamentStatus } from '../../net/vocabulary/tournaments/TournamentStatus';
import type { ITableSession } from './ITableSession';
import type { TimedOffer } from './OpenOffers';
import type { GameStatus } from './state/GameStatus';
import type { Answered, GameState, WaitingForRebuyChange } from './state/records';

/** The parts of the kept state that hold questions, in the stacking order of their dialogs. */
export const QUESTIONS = [
  'dealState',
  'mutualActions',
  'captchaState',
  'waitingForRebuy',
  'rematch',
] as const;
export type Question = (typeof QUESTIONS)[number];

/**
 * Says whom the server asks for a rebuy. `listed`: it waits for this player, even after their answer. `me`:
 * the client must ask the player. `others`: it also waits for others.
 */
export function rebuyAsks(
  wait: (Pick<WaitingForRebuyChange, 'seats' | 'startTime'> & Answered) | undefined,
  { status: { mySeat }, orders }: Pick<ITableSession, 'status' | 'orders'>,
) {
  const seats = wait?.seats ?? [];
  const listed = seats.some(({ id }) => id === mySeat);
  return {
    listed,
    me: listed && !wait?.declined && !orders.isOpen('rebuy', wait?.startTime),
    others: seats.some(({ id }) => id !== mySeat),
  };
}

/** True if the table shows a countdown that belongs to no turn. */
export function countsDown({
  buyIn,
  gameState,
  details,
}: Pick<ITableSession, 'buyIn' | 'gameState' | 'details'>): boolean {
  return !!(buyIn?.time || details.tiBreak?.active || QUESTIONS.some(question => gameState?.[question]));
}

/** For each question: true if it waits for this player's answer. */
const WAITS_FOR_ME: Readonly<
  Record<Question, (state: GameState, status: GameStatus, table: ITableSession) => boolean | undefined>
> = {
  dealState: ({ dealState, tournamentInfo }, { mySeat }, { orders }) =>
    tournamentInfo?.status === TournamentStatus.DEALING &&
    !orders.isOpen('deal', dealState?.startTime) &&
    dealState?.currentGameInfo.some(({ seat, accepted }) => seat === mySeat && !accepted),
  mutualActions: ({ mutualActions }, { activeSeats, mySeat, autoNewRound }, { orders }) =>
    activeSeats.includes(mySeat) && !orders.isOpen('newRound', mutualActions?.startTime) && !autoNewRound,
  captchaState: ({ captchaState }) => !captchaState?.success,
  waitingForRebuy: ({ waitingForRebuy }, _status, table) => rebuyAsks(waitingForRebuy, table).me,
  rematch: ({ rematch }, { mySeat, meRanked, rematchAccepted }, { orders }) =>
    mySeat >= 0 &&
    !orders.isOpen('rematch', rematch?.startTime) &&
    !meRanked &&
    !rematchAccepted &&
    !rematch?.rejected?.length &&
    !rematch?.accepted?.includes(mySeat),
};

/** Returns the question while the player has time to answer it. */
function openQuestion(table: ITableSession, question: Question): TimedOffer | undefined {
  const { gameState: state, offers, status } = table;
  const asked: TimedOffer | null | undefined = state?.[question];
  if (!state || !asked?.time || !asked.startTime || !offers.isOpen(asked)) return undefined;
  return WAITS_FOR_ME[question](state, status, table) ? asked : undefined;
}

const endOf = ({ startTime = NaN, time = NaN }: TimedOffer) => startTime + time;

/** True if the player has time to act, or has asked for more time. */
export const isMyTurn = ({
  actionTimer: turn,
  connected,
}: Pick<ITableSession, 'actionTimer' | 'connected'>) =>
  turn.running || (turn.bankAsked && connected) || (turn.bankActive && turn.currentTime > 0);

/**
 * Returns when the player's time for a turn or an answer ends, by the local clock. Returns undefined if
 * nothing waits for them.
 */
export function awaitsMeUntil(table: ITableSession): number | undefined {
  const { buyIn, orders, serverTime } = table;
  const ends: number[] = [];
  if (isMyTurn(table)) ends.push(table.actionTimer.stopTime);
  if (buyIn && !buyIn.auto && !orders.isOpen('chips') && endOf(buyIn) > performance.now())
    ends.push(endOf(buyIn));
  for (const question of QUESTIONS) {
    const asked = openQuestion(table, question);
    if (asked) ends.push(endOf(asked) - serverTime.runtimeOffset);
  }
  return ends.length ? Math.min(...ends) : undefined;
}

export const canTakeAddon = ({ details, status }: Pick<ITableSession, 'details' | 'status'>): boolean =>
  !!details.tiBreak?.isAddon && status.mySeat > -1 && !!details.tiAddon?.count && !status.pendingAddon;
