/*
 * Reads contests, their missions and leaderboards, and lottery results. The contest record is the
 * short form for lists, while the details record adds the player's results, other players,
 * missions and past drops. Prizes are read by the shared readPrizes, and names go through the
 * label readers, which strip template characters.
 */
import type { INode } from '../../../core/xml/INode';
import { booleans, child, labels, numbers, optional, type Parsed, record, texts } from '../fields';
import { parseMoney, readPrizes } from './PromotionsDataParser.prizes';

/**
 * An absent element leaves the field out, while one without prizes gives an empty record.
 */
const prizesOf = (path: string) => optional.child(path, readPrizes);

export const parseContest = record({
  ...texts('id', 'status', 'prizeWallet', 'type', 'registrationStatus'),
  ...labels('name'),
  ...numbers('endDate', 'prizePool'),
  /** True if the player's current place wins a prize. */
  ...booleans('inPrizes'),
  ...optional.booleans('visible'),
  ...optional.numbers('drawDate', 'nextDrop', 'prizePaid'),
  ...optional.texts('nextDropWallet'),
  achievement: optional.child('Achievement', record(numbers('place', 'points'))),
  PrizePool: optional.child('PrizePool', record({ money: optional.child('Money', parseMoney) })),
});
export type Contest = Parsed<typeof parseContest>;

/**
 * The description comes from an attribute here, unlike that of the contest details, which is a
 * child element.
 */
const parseMission = record({
  ...labels('name'),
  ...optional.texts('status', 'wallet'),
  description: optional.text('@description!#$'),
  ...optional.numbers('progressMax', 'progressValue', 'hits', 'hitPrize', 'sumPoints'),
  instantPrizes: prizesOf('InstantPrizes'),
  paidInstantPrizes: prizesOf('PaidInstantPrizes'),
});
export type Mission = Parsed<typeof parseMission>;

/**
 * Keeps the order of the elements and gives an empty array for an empty list.
 */
export const parseMissions = (list: readonly INode[]): Mission[] => list.map(parseMission);

/**
 * Spread into both the player's own results and each leaderboard row, so the two can be compared
 * field by field.
 */
const results = {
  ...numbers('place', 'points'),
  /** The cards of the hand that scored, separated by spaces. */
  ...optional.texts('hhbCards'),
};

/**
 * Within myResults, paidPrizes is there even if nothing was paid, but unpaidPrizes may be missing.
 * Active and completed missions use one reader, so the list that holds a mission tells which kind
 * it is.
 */
export const parseContestDetails = record({
  ...texts('id', 'type', 'prizeWallet', 'registrationStatus', 'status'),
  ...labels('name'),
  ...numbers('endDate', 'prizePool', 'topListSize'),
  ...optional.numbers('nextDrop', 'prizePaid', 'drawDate'),
  ...optional.texts('nextDropWallet'),
  ...optional.booleans('hideLeaderboard'),
  myResults: optional.child(
    'MyResults',
    record({
      ...results,
      paidPrizes: child('PaidPrizes', readPrizes),
      unpaidPrizes: prizesOf('UnpaidPrizes'),
    }),
  ),
  description: optional.text('Description'),
  players: optional.children(
    'Players/Player',
    record({
      ...labels('nickname'),
      ...results,
      ...optional.booleans('me'),
      prizes: prizesOf('Prizes'),
    }),
  ),
  activeMissions: optional.children('ActiveMissions/Mission', parseMission),
  completedMissions: optional.children('CompletedMissions/Mission', parseMission),
  history: optional.listRecord(
    'dropHistory',
    'History/DropHistory',
    record({ ...numbers('prize', 'players', 'date'), ...texts('prizeWallet') }),
  ),
});
export type ContestDetails = Parsed<typeof parseContestDetails>;

/**
 * The won field is omitted when the server doesn't send it, which differs from an explicit false.
 */
export const parseMyLotteryTickets = record({
  ...texts('id'),
  lotteryTicket: optional.children(
    'LotteryTicket',
    record({ ...numbers('drawDate', 'issueDate'), ...texts('number'), ...optional.booleans('won') }),
  ),
});

/**
 * An absent winnersCount gives NaN, not 0.
 */
export const parseLotteryPayout = record({
  ...texts('lotteryName', 'ticketNumber', 'lotteryId'),
  ...labels('ticketComment', 'nickname'),
  ...numbers('winnersCount'),
});
export type LotteryPayout = Parsed<typeof parseLotteryPayout>;
