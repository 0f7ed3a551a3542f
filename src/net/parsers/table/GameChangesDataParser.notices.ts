/*
 * Turns the XML of messages around the game into plain records: buying chips, tournaments, the
 * table's settings and closing, chat, and news about players. Most readers only list attributes by
 * kind, and the kind decides what a missing attribute becomes. A few work differently: the offer
 * of chips keeps raw elements for a later request, chat text is read according to the sender's
 * level, and the mute notice takes its value from the element's own name.
 */
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { PokerProtocol } from '../../vocabulary/protocol/PokerProtocol';
import {
  booleans,
  child,
  children,
  labels,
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
import { PlayerInfoDataParser } from '../lobby/PlayerInfoDataParser';

/**
 * Keeps the child as a raw node instead of a record, because its name and children are needed
 * again later. If the child is missing, the record has no such key.
 */
const element = (name: string) => optional.child(name, node => node as INode);

/** An offer to buy chips. */
export const getBalanceInfo = record({
  ...zeros('min', 'max', 'available'),
  ...optional.numbers('time', 'elapsed', 'startTime', 'tableMax'),
  ...optional.booleans('auto', 'wantSitIn'),
  /** The request to buy chips must repeat this element's name and that of its first child. */
  continueAction: element('ContinueAction'),
  autoConversion: element('AutoConversion'),
});
export const getChipsReBuy = record({ ...numbers('seat', 'amount'), ...optional.texts('reason') });
export const gerReservedChipsChange = record(numbers('amount'));
export const getPendingReBuy = record({ ...numbers('amount'), ...optional.booleans('addon') });
export const getDealAccepted = record(numbers('seat'));
export const getMakeDeal = record({ ...booleans('value'), ...numbers('seat') });

export const getRematchAccepted = record({ seat: number('@seat', -1) });
/**
 * Both answers have the same shape, so only the name of the element tells an acceptance from a
 * rejection. The seat is -1 if the element doesn't give one.
 */
export const getRematchRejected = getRematchAccepted;
/** One of a player's entries was merged into the entry at the seat. */
export const getTournamentPlayerMerged = record({
  ...numbers('seat'),
  ...labels('nickname'),
  ...zeros('sourceEntry', 'targetEntry', 'sourceStack', 'targetStack', 'sourceKnockoutBounty'),
});
export const getTournamentPlayerRegistered = record(texts('tournamentId'));
export const getTournamentPlayerUnregistered = record({
  ...texts('tournamentId', 'type'),
  ...numbers('amount'),
});
export const getBountyJackpot = record({
  ...texts('id', 'wallet'),
  ...labels('name'),
  ...numbers('amount'),
  ...optional.texts('icon'),
});
export const getWindfallPlayerInfo = record({
  ...texts('windfallId'),
  entry: optional.children('Entry', record(optional.texts('entryId', 'historyId'))),
});

/**
 * Splits the element's own text, not an attribute.
 */
const expirationHours = split('ExpirationHours', ',');

export const getTableConfig = record({
  expirationSelected: number('ExpirationHours/@selected'),
  // The text 12,24 gives [12, 24]. Without the element, the split still yields one empty string,
  // which Number turns into 0, so the result is [0] and not an empty list; expirationSelected is
  // NaN in that case.
  expirationValues: node => expirationHours(node).map(Number),
});
export const getTableGroup = record({
  ...texts('id'),
  ...optional.numbers('wait', 'myWait', 'maxAvailableTables', 'cap'),
  ...optional.labels('name'),
  ...optional.texts('mode', 'type', 'game', 'stakes', 'buyins'),
});
export const getShutdownTable = record({
  ...optional.numbers('time', 'serverTime'),
  ...optional.booleans('restorable', 'lastHand'),
});
/** Without a next table, this table closes. */
export const getCloseTable = record(optional.texts('nextTableId'));
export const getRakeStructure = record({
  rakeSettings: children('RakeSettings', record(numbers('rake', 'players', 'perPot', 'maxRake'))),
});
export const getSessionWillBeClosed = record(numbers('time'));
export const getAlert = record({ value: text('') });
export const getLimitsOnPokerSessions = record({
  ...texts('wallet'),
  ...numbers(
    'cooldownPeriodLeftMillis',
    'lastSessionDate',
    'lossAmountLeft',
    'lossPeriodLeftMillis',
    'playingTimeMillis',
  ),
  ...booleans('limitExists'),
  messageToPlayer: text('MessageToPlayer'),
});

/**
 * Upper case makes the comparison with PLAYER independent of how the level is written: player and
 * PLAYER are treated alike. The record carries the upper-case form too.
 */
const chatLevel: Reading<string> = node => XPath.string(node!, '@level').toUpperCase();
/** Players' texts are escaped completely. An operator's text may contain markup, but no templates. */
const said =
  (path: string): Reading<string> =>
  node =>
    XPath.string(node!, path + (chatLevel(node) === 'PLAYER' ? '!##' : '!#$'));

/**
 * The level is worked out anew for the sender and for the message, so both get the same treatment.
 * The message has an empty path, which leaves only the suffix and so reads the element's own text.
 */
export const getChatMessage = record({
  sender: said('@sender'),
  ...texts('network'),
  level: chatLevel,
  seat: number('@seat', -1),
  messageValue: said(''),
});
export const getThrow = record({ ...texts('item'), ...numbers('from', 'to') });
export const parseSendEmoji = record({ ...numbers('sender'), ...texts('emoji') });
export const getBuddyAdded = record({
  playerInfo: child('PlayerInfo', PlayerInfoDataParser.parsePlayerInfo),
});
/**
 * The record is the same as for an added buddy; the change's name carries the difference.
 */
export const getBuddyRemoved = getBuddyAdded;
/**
 * One reader serves both the muted and the unmuted notice, so the value must come from the
 * element's name: PlayerMuted gives true, PlayerUnmuted gives false. It therefore needs the
 * element under its received name.
 */
export const getPlayerMuted = record({
  ...texts('uuid'),
  muted: (node => XPath.nodeName(node) === PokerProtocol.AD_PLAYER_MUTED) as Reading<boolean>,
});
/** If the element has no notes, the notes about the player were deleted. */
export const getPlayerNotesChanged = record({
  ...texts('uuid'),
  playerNotes: optional.child('PlayerNotes', PlayerInfoDataParser.parsePlayerNotes),
});
export const getMemberInfo = record({
  ...numbers('id'),
  ...optional.texts('role', 'uuid'),
  ...optional.labels('nickname'),
  location: optional.child('Location', PlayerInfoDataParser.parseLocation),
});
/**
 * The two attributes with a hyphen need paths of their own, because the numbers list uses one name
 * for both the attribute and the record's key.
 */
export const getPlayerReceivedLotteryTickets = record({
  ...numbers('hand', 'points', 'multiplier'),
  ...labels('lottery'),
  resultPoints: number('@result-points'),
  totalPoints: number('@total-points'),
});
