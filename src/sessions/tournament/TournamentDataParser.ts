/*
 * Turns the messages of a tournament's lobby into typed records before the session handles them.
 * `parseData` picks a reader by the node's name and packs its result under the same name, so
 * handlers can still be chosen by name.
 */
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ErrorDataParser } from '../../net/parsers/ErrorDataParser';
import { booleans, optional, record, type Parsed, type Reading } from '../../net/parsers/fields';
import { PlayerInfoDataParser } from '../../net/parsers/lobby/PlayerInfoDataParser';
import { ServerDataParser } from '../../net/parsers/ServerDataParser';
import {
  getBuddyAdded,
  getBuddyRemoved,
  getPlayerNotesChanged,
} from '../../net/parsers/table/GameChangesDataParser.notices';

const parseOpenTable = record(optional.texts('id', 'prevId', 'entryId', 'uiReferrer'));

export type OpenedTable = Parsed<typeof parseOpenTable>;
export type ChangedNotes = Parsed<typeof getPlayerNotesChanged>;

const PARSERS: Readonly<Record<string, Reading<object | null>>> = {
  PlayerInfo: PlayerInfoDataParser.parsePlayerInfo,
  ServerTime: ServerDataParser.parseServerTime,
  BuddyAdded: getBuddyAdded,
  BuddyRemoved: getBuddyRemoved,
  Buddies: PlayerInfoDataParser.parseBuddies,
  CloseTournamentLobby: record(booleans('restorable')),
  OpenTournamentTable: parseOpenTable,
  OpenTable: parseOpenTable,
  Error: ErrorDataParser.parseError,
  PlayerNotesChanged: getPlayerNotesChanged,
};

/** Returns a node with the parsed record, or the answer itself if it has no parser. */
function parseData(node: INode): INode {
  const name = XPath.nodeName(node);
  // The own-property check keeps a message named `constructor` or `toString` from picking up an
  // inherited function as its parser.
  const parse = Object.hasOwn(PARSERS, name) ? PARSERS[name] : undefined;
  // A node marked `$typed` is returned as it is, even if its name has a parser.
  return parse && !node.$typed ? XPath.packData(name, parse(node)!) : node;
}

/** Parses the messages in the lobby of a tournament. */
export const TournamentDataParser = { PARSERS, parseData };
