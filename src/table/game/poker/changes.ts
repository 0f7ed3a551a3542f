// Maps each change to its handler. The handler also decides when the next change may come.
import { ACTIVE_CHANGE_COMPLETE } from '../../../sessions/table/handlers/TableProtocolHandler';
import type { Turn } from '../../../sessions/table/state/records';
import { DistributorActions as Play } from '../../contracts/DistributorActions';
import type { Release } from '../Pacing';
import type { ChangeMap } from '../TableCore';
import * as hands from './hands';
import * as players from './playerActions';
import type { PokerTable } from './PokerTable';
import { changeNewPlayer, changeTakeSeat } from './seating';
import { changeUnban, funcActionsComplete } from './turns';

/** Calls `release` itself, or starts an animation that releases the change at its end. */
export type Handler<Game = PokerTable> = (game: Game, change: any, release: Release) => unknown;
/**
 * The keys are names of changes. A handler that forgets its release blocks the changes behind it.
 */
export type Handlers<Game = PokerTable> = Readonly<Record<string, Handler<Game>>>;

/** Wraps a handler that needs no animation: releases the change immediately. */
export const atOnce =
  <Game, Change>(show: (game: Game, change: Change) => void): Handler<Game> =>
  (game, change: Change, release) => {
    // If show throws, the release below is not reached and the change stays open.
    show(game, change);
    release();
  };

/** Uses the same handler for several actions of players. */
export const actions = <Game>(names: string, handler: Handler<Game>): Handlers<Game> =>
  Object.fromEntries(names.split(' ').map(name => [`PlayerAction${name}`, handler]));

/**
 * Fixes the game as first argument, so the table core can call a handler with just the change and
 * its release. The handlers are captured here, and later edits to the source record have no effect
 * on the map.
 */
export const bindChanges = <Game>(game: Game, handlers: Handlers<Game>): ChangeMap =>
  Object.fromEntries(
    Object.entries(handlers).map(([name, handler]) => [
      name,
      (change: unknown, release: Release) => handler(game, change, release),
    ]),
  );

/**
 * The release is left unused on purpose of the contract above: the end of the chip animation frees
 * the queue. Wrapping this in atOnce would let the next change start while the chips are still
 * moving.
 */
const movesChips =
  (animation: string): Handler =>
  (game, change) =>
    game.chipsDistributor.distribute(animation, change);

/**
 * Split at single spaces by actions, so "Call" becomes the key PlayerActionCall. The space at the
 * end of the first part is needed: without it PostBombPotAnte and PostStraddle would melt into one
 * name.
 */
export const BETS =
  'Call Bet Raise PostSmallBlind PostBigBlind PostBlind PostAnte PostBombPotAnte ' +
  'PostStraddle PostRestraddle SkipStraddle SkipRestraddle BringIn DoubleBet DoubleRaise';

/**
 * Entries in atOnce show their result and free the queue immediately. Bare entries get the release
 * callback and end the change themselves or through an animation, so adding or removing the
 * wrapper changes the timing of the table. ActiveChange and SynchronousActions go through methods
 * of the game instead of the modules, which lets a subclass add its own steps. The order of the
 * entries matters only for equal names, where the last one wins.
 */
export const POKER_CHANGES: Handlers = {
  ...actions(BETS, atOnce(players.changePlayerActionWithBet)),
  ...actions('AcceptMultiBoards RejectMultiBoards', atOnce(players.changePlayerVote)),
  PlayerActionFold: atOnce(players.changePlayerActionFold),
  PlayerActionCheck: players.changePlayerActionNoBet,
  PlayerActionShow: players.changePlayerActionShow,
  PlayerActionMuck: atOnce(players.changePlayerActionMuck),
  PlayerActionUncalledBet: atOnce(players.changePlayerUncalledBet),
  PlayerActionSitIn: atOnce(players.changePlayerActionSitIn),
  PlayerActionSitOut: atOnce(players.changePlayerActionSitOut),
  PlayerActionTimedOut: atOnce(players.changePlayerActionTimedOut),
  PlayerActionReconnected: atOnce(players.changePlayerActionReconnected),
  PlayerActionAllIn: atOnce(players.changePlayerAllIn),
  PlayerActionBuyInsurance: atOnce(players.changePlayerActionBuyInsurance),
  LastActionChange: atOnce(players.changeLastActionChange),

  NewPlayer: atOnce(changeNewPlayer),
  TakeSeat: changeTakeSeat,
  ActiveChange: atOnce((game: PokerTable, turn: Turn) => game.changeActiveChange(turn)),
  [ACTIVE_CHANGE_COMPLETE]: atOnce(funcActionsComplete),
  SynchronousActions: atOnce((game: PokerTable, turns: Turn[]) => game.changeSynchronousActions(turns)),

  NewHand: hands.changeNewHand,
  DealingCards: hands.changeDealingCards,
  DealingFlop: hands.changeDealingBoard,
  DealingTurn: hands.changeDealingBoard,
  DealingRiver: hands.changeDealingBoard,
  CombinationChange: atOnce(hands.changeCombinationChange),
  ChooseMultiBoards: atOnce(hands.changeChooseMultiBoards),
  MultiBoardsChosen: atOnce(hands.changeMultiBoardsChosen),
  BoardsNumberChanged: hands.changeBoardsNumberChanged,
  PotsChange: movesChips(Play.POTS_DISTRIBUTE),
  RakeChange: movesChips(Play.RAKE_DISTRIBUTE),
  JackpotFeeChange: movesChips(Play.FEE_DISTRIBUTE),
  BombPotChange: hands.changeBombingPots,
  BadBeatJackpot: atOnce(hands.changeBadBeatJackpot),
  Winners: hands.changeWinners,
  JackpotPayout: hands.changeJackpotPayout,
  EndHand: hands.changeEndHand,
  Unban: atOnce(changeUnban),
};
