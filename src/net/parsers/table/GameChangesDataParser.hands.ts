/*
 * Turns the XML of one change in a hand, such as a new round, dealt cards, a pot or a player's
 * action, into a plain record. Each record lists its fields, and every field's reading gets the
 * same element and picks an attribute, a child or text from it. Cards, seats, moves and layouts
 * are left to the game state's readers, so a change and a full state share those shapes. In a
 * player's action, some fields come from the outer element and others from its first child.
 */
import { XPath } from '../../../core/xml/XPath';
import {
  boolean,
  booleans,
  child,
  children,
  label,
  nodeName,
  number,
  numbers,
  optional,
  type Reading,
  record,
  split,
  text,
  texts,
  zeros,
} from '../fields';
import { GameStateDataParser as State } from './GameStateDataParser';
import { PlayerInfoDataParser } from '../lobby/PlayerInfoDataParser';

const playerInfo = optional.child('PlayerInfo', PlayerInfoDataParser.parsePlayerInfo);
const cards = child('Cards', State.getCards);

/**
 * A missing field from the zeros list becomes 0, while a missing optional field leaves no key: an
 * empty NewHand gives number, dealer and startTime as 0 and nothing else.
 */
export const getNewHand = record({
  ...zeros('number', 'dealer', 'startTime'),
  ...optional.numbers('gameNumber', 'gamesCount'),
});
export const getEndHand = record({ ...zeros('lastHand'), ...optional.booleans('endRound') });
export const getNewRound = record({ ...texts('round'), ...optional.numbers('dealer') });
export const getEndRound = record(numbers('round'));
export const getActiveSeats = record({ seat: children('Seat', number('@id')) });
export const getDealer = record({ number: number('@number', -1) });
export const getDetermineDealer = record({
  ...numbers('dealer'),
  card: children('Card', record({ ...numbers('seat'), value: text('') })),
});
export const getHistoryIdChange = record(optional.texts('historyId'));
export const getLastActionChange = record({ ...zeros('seat'), lastAction: State.getLastAction });
/**
 * Without the attribute, the list holds one empty string instead of being empty, so its length
 * can't tell whether there are flags.
 */
export const getGameFlagsChange = record({ flags: split('@flags', '|') });
export const getBoardsNumberChanged = record({ number: number('@number', 1) });

/** Without a player, the seat is now empty. */
export const getNewPlayer = record({ ...numbers('seat'), ...booleans('me', 'available'), playerInfo });
/** Without a player, the place in the waiting list is now empty. */
export const getNewWaitingPlayer = record({ ...numbers('id'), ...booleans('me'), playerInfo });
export const getPlayerInfoChanged = record({
  ...numbers('seat'),
  playerInfo: child('PlayerInfo', PlayerInfoDataParser.parsePlayerInfo),
});
/**
 * The panel is read from the change element itself. It is null if the element has neither
 * statistics nor a game style.
 */
export const getHudInfoChanged = record({ ...numbers('seat'), hudInfo: State.getHudInfo });
export const getPlayerStackAdjusted = record(zeros('seat', 'adjustment', 'pointScore', 'stack'));

/** Applies a parser to the child that names the player's action. */
const ofAction =
  <T>(read: Reading<T>): Reading<T> =>
  node =>
    read(XPath.firstChildNode(node));

const action = ofAction(State.getTableAction);
const shown = { ...texts('combination'), cards };

/**
 * A Show is read twice: action holds it in the general form of a table action, and show holds it
 * with lowCombination, which is an empty string if missing. Muck and SeeCards follow the same
 * pattern without lowCombination.
 */
export const getPlayerAction = record({
  action,
  ...optional.numbers('seat'),
  ...optional.booleans('me'),
  muck: optional.child('Muck', record(shown)),
  show: optional.child('Show', record({ ...shown, ...texts('lowCombination') })),
  seeCards: optional.child('SeeCards', record(shown)),
});
/**
 * The cards are inside the action's element, not beside it, so the reading has to step into the
 * first child before it looks for Cards.
 */
export const getPlayerActionChangeCards = record({
  ...zeros('seat'),
  lastAction: action,
  cards: ofAction(optional.child('Cards', State.getCards)),
});
export const getPlayerActionUseTimeBank = record({
  ...numbers('seat'),
  time: ofAction(number('@time')),
  startTime: ofAction(number('@startTime')),
  lastAction: action,
});
export const getPlayerActionTimedOut = record({
  ...numbers('seat'),
  sitOut: ofAction(boolean('@sitOut')),
});
export const getPlayerActionLayOut = record({
  ...numbers('seat'),
  layOut: child('LayOut', State.getLayOut),
  // A constant: no attribute is read for it.
  stopTime: () => -1,
  action,
});
export const getPlayerActionMoveCards = record({
  ...numbers('seat'),
  moves: child('MoveCards/Moves', State.getSeatMoves),
  action,
});
export const getPlayerActionPostCap = record({
  ...numbers('seat'),
  amount: ofAction(number('@amount')),
  action,
});

export const getChangedCards = record({ ...zeros('seat'), cards });
export const getShowCards = record(shown);
export const getCombinationChange = record({
  ...numbers('seat'),
  combination: State.getCombination,
  ...optional.booleans('dead'),
  hands: optional.child('Hands', State.getHands),
});
/**
 * Seat elements are read twice, as seats with cards and as moves, where a card's text becomes the
 * move's name. A card with id 5 and text xx gives the card (id 5, value xx) and the move (id 5,
 * name xx).
 */
export const getDealingCards = record({
  ...numbers('board'),
  seats: State.getSeats,
  moves: child('Seat', child('Cards', State.getSeatMoves)),
  ...optional.numbers('round', 'street'),
});
/** The cards of a street. `name` is the street. */
export const getDealingBoard = record({ cards, name: nodeName, ...optional.numbers('board') });

/**
 * A missing change counts as 0 here, for the rake as well as for the jackpot fee.
 */
const potChange = record({ ...numbers('pot'), ...zeros('change') });

export const getPotsChange = record({ pots: children('Pot', record(numbers('pot', 'change', 'seat'))) });
export const getRakeChange = record({ rake: children('Rake', potChange) });
export const getJackpotFeeChange = record({ jackpotFee: children('JackpotFee', potChange) });
export const getBombPotChange = record(numbers('amount', 'animationTimeout'));
export const getJackpotPayout = record({
  jackpotName: label('@jackpotName'),
  jackpotWinner: children(
    'JackpotWinner',
    record({
      ...zeros('seat', 'paidAmount'),
      ...optional.numbers('myPayout'),
      ...optional.texts('myPayoutWallet'),
      cards: optional.child('Cards', State.getCards),
    }),
  ),
});
