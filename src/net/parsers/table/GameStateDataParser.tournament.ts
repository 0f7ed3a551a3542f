/*
 * Reads the tournament data of a table from XML nodes: levels, the state of the tournament, a
 * player's final place, rematch offers, knockout payouts and the waiting list. Each reader is
 * built from small field helpers and returns a plain record. Helpers under `optional` leave out
 * the key if the data is missing, while the others fill in a default, so moving a field between
 * them changes what callers see. Larger readers reuse smaller ones, as a rematch does with the
 * final place. The exported types are derived from the readers and follow each change of a field.
 */
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { TournamentRegistrationTypes } from '../../vocabulary/tournaments/TournamentRegistrationTypes';
import {
  booleans,
  child,
  children,
  labels,
  nonZero,
  number,
  numbers,
  optional,
  orNull,
  type Parsed,
  type Reading,
  record,
  type Source,
  split,
  text,
  texts,
  zeros,
} from '../fields';
import { parseTournamentPrize, type TournamentPrize } from '../records/NetworkDataParser.prizes';
import { PlayerInfoDataParser } from '../lobby/PlayerInfoDataParser';

/** The stakes of a hand or a level. */
export const getLevel = orNull(
  record({
    // `|| 0` turns NaN into 0, so number="x" gives level 0 and callers can calculate with it.
    number: node => XPath.number(node!, '@number') || 0,
    ...optional.numbers(
      'ante',
      'bigBlind',
      'smallBlind',
      'lowStake',
      'highStake',
      'pointScore',
      'periodFrom',
      'tournamentChipsRatio',
    ),
  }),
);
export type LevelRecord = Parsed<typeof getLevel>;

/**
 * The arrow passes on only the node, so nothing else that `children` might supply can reach a
 * further parameter of parseTournamentPrize.
 */
const parsePrizeInfo = record({
  ...optional.numbers(
    'rebuys',
    'prizePool',
    'placesPaid',
    'knockoutPool',
    'knockoutBounty',
    'totalPrizePool',
  ),
  ...optional.booleans('jackpot'),
  ...optional.texts('payoutType'),
  payment: children<TournamentPrize>('Payment', node => parseTournamentPrize(node)),
});

/**
 * Shared by the tournament's state and the rematch parameters, so that both have the same
 * defaults: with limitAmount="5" alone, playerExchangeAmount is 0.
 */
const exchangeLimit = { ...texts('period'), ...zeros('limitAmount', 'playerExchangeAmount') };

/** The common fields of rebuys and add-ons. */
const offer = {
  ...zeros('fee', 'cost', 'count', 'chips'),
  costX2: number('@cost2x', 0),
  cpCost: number('@cp-cost', 0),
  cpCostX2: number('@cp-cost2x', 0),
  levels: number('@levels', -1),
};

/**
 * The break uses `child` and not `optional.child`, so it exists with zeros even without a Break
 * element. The other nested records are missing if their element is. For rebuyTypes the names of
 * the inner elements do not matter, only their type attributes: BALANCE and TICKET give a list of
 * two texts.
 */
const readTournamentInfo = record({
  status: text('@status', null),
  ...zeros('timeBank', 'startTime', 'initialTimeBank', 'registrationFinish'),
  ...numbers('firstHandPause'),
  ...booleans(
    'finalTable',
    'denyInPrizeZone',
    'rebuyForAllIn',
    'waitingForOtherTables',
    'denyRebuysInPrizes',
    'denyUnregistration',
  ),
  ...texts('statusDescription'),
  break: child('Break', record({ ...zeros('periodFrom', 'periodTo', 'duration'), ...booleans('launching') })),
  levelProgress: optional.child(
    'LevelProgress',
    record({ ...numbers('duration', 'elapsed'), ...optional.numbers('timestamp') }),
  ),
  finishing: optional.child(
    'Finishing',
    record({ ...numbers('number', 'periodTo'), periodToUTC: number('@periodTo-utc') }),
  ),
  nextLevel: optional.child('NextLevel', getLevel),
  currentLevel: optional.child('CurrentLevel', getLevel),
  participants: optional.child(
    'Participants',
    record(numbers('total', 'remaining', 'placesPaid', 'tablesCount')),
  ),
  prizeInfo: optional.child('PrizeInfo', parsePrizeInfo),
  stacks: optional.child('Stacks', record(zeros('lowestStack', 'largestStack', 'averageStack'))),
  addon: optional.child('Addon', record(offer)),
  cpExchangeLimit: optional.child('CpExchangeLimit', record(exchangeLimit)),
  rebuy: optional.child(
    'Rebuy',
    record({
      ...offer,
      cpFullCost: number('@cp-full-cost', 0),
      cpFullCostX2: number('@cp-full-cost2x', 0),
    }),
  ),
  rebuyTypes: optional.child('RebuyTypes', children('*', text('@type'))),
});
export type TournamentInfo = Parsed<typeof readTournamentInfo>;

/** Returns the inner element of a change. A game state has the record without it. */
const unwrap = (node: Source, name: string): Source => XPath.node(node!, name) ?? node;

/**
 * Takes both forms: a change that wraps the TournamentInfo element, and the bare element, for
 * which unwrap finds nothing inside and returns the node itself.
 */
export const getTournamentInfo: Reading<TournamentInfo> = node =>
  readTournamentInfo(unwrap(node, 'TournamentInfo'));

const playAgain = record({
  ...zeros('buyIn', 'prizePool', 'chips'),
  ...texts('tournamentSettingsId', 'wallet'),
  ...labels('name'),
});

/**
 * The places and the prize come from `numbers`, not `zeros`, so a missing one does not pass for a
 * real 0.
 */
const parseRankedPlayer = record({
  ...texts('uuid', 'country', 'network'),
  ...labels('nickname', 'anonym'),
  ...booleans('deal'),
  ...numbers('stack', 'level', 'placeFrom', 'placeTo', 'prizeAmount'),
});

/**
 * A missing nickname is null, but a missing tournamentName goes through `labels`, which has no
 * null default. Missing tags give a list with one empty text, so its length does not tell whether
 * there are tags.
 */
const readRanked = record({
  tags: split('@tags', ','),
  ...numbers('seat', 'placeFrom', 'placeTo'),
  ...zeros('players', 'cashPayout', 'knockoutBounty', 'tournamentStart'),
  nickname: text('@nickname!##', null),
  bountyJackpot: number('@bountyJpPrize', 0),
  tournamentId: text('@tournamentId', null),
  tournamentType: text('@tournamentType', null),
  ...labels('tournamentName', 'anonym'),
  reenter: optional.child('Reenter', record(zeros('buyIn'))),
  playSameSng: optional.child('PlaySameSng', playAgain),
  playSameWindfall: optional.child('PlaySameWindfall', playAgain),
  playersRanked: optional.child(
    'Players',
    record({ ...numbers('total', 'remaining'), players: children('Player', parseRankedPlayer) }),
  ),
});

/**
 * These fields belong to the outer element. If a Rematch has walletType="USD" and the ranked
 * element inside it "EUR", the record gets USD, since readRanked does not read the wallet.
 */
const readRankedOuter = record(texts('walletType', 'pocketType', 'bountyJpId'));

/** The final place of a player. */
export type RankedRecord = Parsed<typeof readRanked> &
  Parsed<typeof readRankedOuter> & {
    /** The tournament of a won ticket. */
    ticketTournament: string;
  };

/**
 * Joins two levels of the XML: the result from the inner element, the wallet fields from the outer
 * one. The ticket's tournament is looked up on the inner element first, with null as default so
 * that `??` can go on to the outer Ticket. Without a wrapper, both levels are the same node.
 */
export const getTournamentPlayerRanked: Reading<RankedRecord> = node => {
  const ranked = unwrap(node, 'TournamentPlayerRanked');
  return {
    ...readRanked(ranked),
    ...readRankedOuter(node),
    ticketTournament:
      XPath.string(ranked!, '@ticketTournament!##', null) ?? XPath.string(node!, 'Ticket/@tournamentName!##'),
  };
};

/** Reads the name of the player at a seat, for a rematch. */
const nameAt =
  (index: number): Reading<string | undefined> =>
  node => {
    // Takes each child of Seats, whatever its name, so the index is the position in the document
    // and not a seat id.
    const seats = XPath.list(node!, 'Seats/*') as INode[];
    // An offer without seats has no names at all. If there are seats but none at this index, the
    // name is an empty text instead.
    if (!seats.length) return undefined;
    // The anonym counts only if there is no nickname attribute.
    const name = XPath.exists(seats[index], 'PlayerInfo/@nickname') ? 'nickname' : 'anonym';
    return XPath.string(seats[index], `PlayerInfo/@${name}!##`);
  };

const seatsIn = (path: string): Reading<number[] | undefined> => {
  // Made once for each path and then used for each node.
  const read = optional.split(path, '|');
  // The filter has to run before the conversion: as a text, "0" is truthy and stays, but as a
  // number seat 0 would be dropped. So "0|3" gives [0, 3], and an empty attribute, which splits
  // into one empty text, gives []. A missing attribute stays undefined.
  return node => read(node)?.filter(Boolean).map(Number);
};

const parseRematchParameters = record({
  // The buy-in is either the word for a freeroll or a number, so callers must check its type
  // before they calculate: "FREEROLL" stays a text, "5.5" becomes 5.5.
  buyIn: node => {
    const buyIn = XPath.string(node!, '@buyIn');
    return buyIn === TournamentRegistrationTypes.FREEROLL ? buyIn : XPath.number(node!, '@buyIn');
  },
  ...numbers('compPoints'),
  ...optional.numbers('fee', 'prizeFee'),
  cpExchangeLimit: optional.child('CpExchangeLimit', record(exchangeLimit)),
});

/** The offer to play the same sit-and-go again. */
export const getRematch = orNull(
  record({
    ...numbers('time', 'startTime'),
    name: text('@name!##', null),
    mode: text('@mode', null),
    pocket: text('@pocket', null),
    prevRegType: text('Entry/@registrationType'),
    tournamentPlayerRanked: getTournamentPlayerRanked,
    cpExchangeLimit: child('Parameters/CpExchangeLimit', node => node as INode | null),
    player0nickname: nameAt(0),
    player1nickname: nameAt(1),
    registrationTypes: children('RegistrationTypes/*', text('@type')),
    parameters: child('Parameters', parseRematchParameters),
    accepted: seatsIn('Parameters/@accepted'),
    rejected: seatsIn('Parameters/@rejected'),
  }),
);
/**
 * The limit occurs twice in this record: cpExchangeLimit is the raw node,
 * parameters.cpExchangeLimit the parsed fields. The ranked player is read from the rematch node
 * itself, so its wallet is that of the offer.
 */
export type RematchRecord = Parsed<typeof getRematch>;

/**
 * A koAnimationTimeout of 0 is left out, while the other timeouts keep a 0. Note the types of
 * `busted`: a text in knockouts and jackpot wins, a number in payouts.
 */
export const getKnockoutPayouts = orNull(
  record({
    ...optional.numbers('bountyJpAnimationTimeout', 'bustedPlayerAnimationTimeout', 'totalAnimationTimeout'),
    koAnimationTimeout: nonZero('@koAnimationTimeout'),
    knockouts: children('Knockout', record(texts('busted', 'winners'))),
    bountyJpWins: children(
      'BountyJpWin',
      record({ ...texts('busted'), winners: children('Winner', record(numbers('prize', 'seat'))) }),
    ),
    knockoutBountys: children('KnockoutBounty', record(numbers('amount', 'seat'))),
    knockoutPayouts: children(
      'KnockoutPayout',
      record(numbers('amount', 'busted', 'seat', 'selfBountyChange')),
    ),
  }),
);

/**
 * The details of a cash table use this reader too. The size is the attribute's value, not the
 * length of the list, and the two can differ.
 */
export const getWaitingList = orNull(
  record({
    size: number('@size', 0),
    ...optional.numbers('me'),
    waitingPlayer: children(
      'WaitingPlayer',
      record({ ...numbers('id'), playerInfo: child('PlayerInfo', PlayerInfoDataParser.parsePlayerInfo) }),
    ),
  }),
);
export type WaitingListRecord = Parsed<typeof getWaitingList>;
