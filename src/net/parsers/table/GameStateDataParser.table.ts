/*
 * Parses the full state of a table: boards, pots, the seat in turn, offered actions, deals, bans,
 * statistics and the seats themselves. Each part has a reader of its own, and many of these also
 * serve the single changes that arrive later. The large record joins them, with most parts
 * optional, and parseGameState then completes the result by marking the player's own seat and
 * filling in missing chips. A state without seats, or one that points to a seat that isn't there,
 * ends in an error instead of a partial record.
 */
import type { INode } from '../../../core/xml/INode';
import {
  booleans,
  child,
  children,
  nonZero,
  number,
  numbers,
  optional,
  orNull,
  type Parsed,
  type Reading,
  record,
  text,
  texts,
  zeros,
} from '../fields';
import { getActions, getCards } from './GameStateDataParser.actions';
import { getSeats, getShowdowns, getWinners, type SeatsRecord } from './GameStateDataParser.seats';
import {
  getLevel,
  getRematch,
  getTournamentInfo,
  getTournamentPlayerRanked,
} from './GameStateDataParser.tournament';

const parseBoard = record({
  // The cards are direct children of the board, without a Cards element around them, so the
  // board's own node is passed on.
  card: node => getCards(node)!,
  cardsBeforeSplit: nonZero('@cardsBeforeSplit'),
  ...zeros('number'),
});
export type BoardRecord = Parsed<typeof parseBoard>;

/**
 * Takes nodes that the caller has already selected and keeps their order.
 */
export const getBoards = (list: readonly INode[]): BoardRecord[] => list.map(parseBoard);

export const getPots = orNull(
  record({
    pot: children('*', record(numbers('id', 'amount'))),
    rake: nonZero('@rake'),
    jackpotFee: nonZero('@jackpotFee'),
  }),
);

/**
 * Shared by the full state and by the change of turn, so a field added here appears in both.
 */
const active = {
  ...numbers('seat', 'time', 'startTime'),
  ...optional.numbers('elapsed', 'timeBank'),
  autoTimeBank: optional.boolean('@autoTimeBank', null),
  useTimeBank: optional.boolean('@useTimeBank', null),
  reconnecting: optional.boolean('@reconnecting', null),
  absent: optional.boolean('@absent', null),
};

/** The seat in turn, and its clock. */
export const getActive = record(active);
/**
 * Adds the offered actions, which the full state keeps beside the active seat and not inside it.
 */
export const getActiveChange = record({ ...active, actions: optional.child('Actions', getActions) });
export type ActiveRecord = Parsed<typeof getActiveChange>;

/**
 * The element only wraps changes of turn, so the result is a plain list of the same records that a
 * single change gives.
 */
export const getSynchronousActions = children('ActiveChange', getActiveChange);

/** The end of the ban is in an inner element with the same name. */
export const getBan = record({
  expirationDate: number('Ban/@expirationDate'),
  ...optional.texts('adminMessage'),
});

/**
 * Every field is optional, so an element without attributes gives an empty record.
 */
export const getRoundInfo = record(
  optional.numbers('balance', 'timeBank', 'timeSend', 'disconnectionProtections'),
);

export const getGameAttributes = record(optional.booleans('anonymous', 'dealing'));

export const getCaptchaState = record({
  /** The picture, as base64. */
  data: text(''),
  ...optional.numbers('time', 'elapsed', 'startTime'),
  ...optional.booleans('success'),
  ...optional.texts('failReason'),
});

export const getWaitingState = orNull(
  record({
    ...numbers('time', 'elapsed', 'startTime'),
    seats: children('Seat', record(numbers('id', 'balance'))),
  }),
);

export const getBadBeatJackpot = orNull(record({ ...texts('name', 'wallet'), ...numbers('amount') }));

export const getMultiBoardsChosen = orNull(record(numbers('boards')));

export const getChooseMultiBoards = record({
  ...optional.numbers('time', 'startTime', 'chosenNumberOfBoards', 'maxBoards', 'chooser'),
  ...optional.texts('votingSeats'),
});

const seatIds = children('Seats', children('Seat', number('@id')));

export const getMutualActions = orNull(
  record({
    ...numbers('time', 'elapsed', 'startTime'),
    seats: node => seatIds(node).reduce((all, ids) => Object.assign(all, ids), []),
    actions: optional.child('Actions', getActions),
  }),
);

/** The deal that the players of a final table negotiate. */
export const getDealState = orNull(
  record({
    dealType: text('@dealType', null),
    ...numbers('chipLeader', 'prizePool', 'startTime', 'time', 'leftTo1stPlace'),
    ...booleans('acceptance'),
    currentGameInfo: children(
      'CurrentGameInfo/*',
      record({ ...numbers('seat', 'chips', 'payout'), ...texts('place'), ...booleans('accepted') }),
    ),
    dealMakingInfo: children(
      'DealMakingInfo',
      record({
        ...texts('dealType'),
        seatAmount: children('SeatAmount', record(numbers('seat', 'amount'))),
      }),
    ),
  }),
);

/**
 * The rounds are a list even if there are none, while the other groups are left out if their
 * element is missing.
 */
export const getSessionStatistics = record({
  ...optional.numbers('bets', 'wins', 'buyIn', 'sessionStartTime'),
  allin: optional.child('Allin', record(zeros('won', 'total'))),
  hands: optional.child('Hands', record(zeros('won', 'raked', 'total'))),
  showdown: optional.child('Showdown', record(zeros('won', 'total'))),
  rounds: children('Round', record(numbers('won', 'folds', 'number'))),
});

/** The result of an open-face game. */
export const getGameResult = orNull(
  record({
    ...numbers('gameNumber', 'gamesCount'),
    totalHandRake: number('@rake', 0),
    game: optional.children(
      'Game',
      record({
        ...numbers('number'),
        seat: children('Seat', record(numbers('id', 'rake', 'cash', 'points'))),
      }),
    ),
  }),
);

/**
 * Reads the parts without relating them to one another; what depends on several parts is done
 * afterwards in parseGameState. The number of boards is 1 if the state doesn't give it.
 */
const readGameState = record({
  ...numbers('serverTime'),
  ...optional.numbers('hand', 'mucked', 'street', 'round', 'lastHand'),
  ...optional.booleans('dealing'),
  ...texts('historyId'),
  numberOfBoards: number('@numberOfBoards', 1),
  ban: optional.child('Ban', getBan),
  pots: optional.child('Pots', getPots),
  seats: child<SeatsRecord>('Seats', node => {
    // This reading also runs if the element is missing, with no node. The error stops the parsing
    // here, because the code that follows relies on a list of seats.
    if (!node) throw new Error('a game state without seats');
    return getSeats(node);
  }),
  board: optional.children('Board', parseBoard),
  active: optional.child('Active', getActive),
  rematch: optional.child('Rematch', getRematch),
  actions: optional.child('Actions', getActions),
  winners: optional.child('Winners', getWinners),
  handInfo: optional.child('HandInfo', getLevel),
  showdowns: optional.child('Showdowns', getShowdowns),
  dealState: optional.child('DealState', getDealState),
  roundInfo: optional.child('RoundInfo', getRoundInfo),
  gameResult: optional.child('GameResult', getGameResult),
  captchaState: optional.child('CaptchaState', getCaptchaState),
  gameAttributes: optional.child('GameAttributes', getGameAttributes),
  waitingForRebuy: optional.child('WaitingForRebuy', getWaitingState),
  badBeatJackpot: optional.child('BadBeatJackpot', getBadBeatJackpot),
  multiBoardsChosen: optional.child('MultiBoardsChosen', getMultiBoardsChosen),
  mutualActions: optional.child('MutualActions', getMutualActions),
  tournamentInfo: optional.child('TournamentInfo', getTournamentInfo),
  sessionStatistics: optional.child('SessionStatistics', getSessionStatistics),
  chooseMultiBoards: optional.child('ChooseMultiBoards', getChooseMultiBoards),
  synchronousActions: optional.child('SynchronousActions', getSynchronousActions),
  tournamentPlayerRanked: optional.child('TournamentPlayerRanked', getTournamentPlayerRanked),
});
export type GameStateRecord = Parsed<typeof readGameState>;

/** Parses the complete state of a table. The state must include the seats. */
export const parseGameState: Reading<GameStateRecord> = node => {
  // The record is new, so the steps below may change it in place.
  const state = readGameState(node);
  const { seat: seats, me } = state.seats;
  // The state may lack this number or give a negative one; then no seat is marked.
  if (me !== undefined && me >= 0) {
    // Looks up the seat by its position in the list, not by its id. With me at 2, that is the
    // third seat, which is why empty seats must stay in the list.
    const mine = seats[me];
    // With 6 seats the valid positions are 0 to 5, so a value of 6 ends here with the message that
    // there is no seat 6 among 6.
    if (!mine) throw new Error(`no seat ${me} among ${seats.length}`);
    mine.me = true;
  }
  // Gives each seated player a stack, so that later code can read its size without a check. Chips
  // that are already there stay as they are, even with a size of 0, and seats without a player are
  // passed over.
  for (const { playerInfo } of seats) if (playerInfo) playerInfo.chips ??= { stackSize: 0 };
  return state;
};
