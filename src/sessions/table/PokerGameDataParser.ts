import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { INetworkDataParser } from '../../net/connection/Network';
import { GameChangesDataParser } from '../../net/parsers/table/GameChangesDataParser';
import { GameStateDataParser } from '../../net/parsers/table/GameStateDataParser';
import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import { DetailsGroup } from '../../net/vocabulary/tables/DetailsGroup';

const { parseChange } = GameChangesDataParser;

/** Changes that don't wait for the game, except in the replay of a past hand. */
const UNPACED: readonly string[] = [P.XML_CHAT_MESSAGE, P.XML_MAKE_DEAL, P.XML_THROW, P.XML_SEND_EMOJI];

/** True for the details of a tournament. They have the same element name as those of a table. */
export const isTournamentDetails = (element: INode): boolean =>
  XPath.nodeName(element) === P.AD_TABLE_DETAILS &&
  XPath.string(element, '@type').endsWith(DetailsGroup.TOURNAMENT);

/**
 * Splits the server's messages: changes of the game are played one by one, answers are applied immediately.
 */
export class PokerGameDataParser implements INetworkDataParser {
  static readonly MESSAGE = 'Message';
  // Records in a replayed log. The client wrote them itself, as JSON.
  static readonly DEBUG_STATE = 'DebugState';
  static readonly DEBUG_TABLE_DETAILS = 'DebugTableDetails';
  static readonly DEBUG_PLAYER_INFO = 'DebugPlayerInfo';

  parseSocketData(element: INode, paced: INode[], immediate: INode[]): void {
    switch (XPath.nodeName(element)) {
      case PokerGameDataParser.MESSAGE:
        return splitMessage(element, paced, immediate);
      case PokerGameDataParser.DEBUG_STATE:
        return readLogged(element, paced, {
          [P.SD_GAME_STATE]: 'GameState',
          [P.SD_WAINIG_LIST]: 'WaitingList',
        });
      case PokerGameDataParser.DEBUG_TABLE_DETAILS:
        return readLogged(element, immediate, { [P.AD_TABLE_DETAILS]: '' });
      case PokerGameDataParser.DEBUG_PLAYER_INFO:
        return readLogged(element, immediate, { [P.AD_PLAYER_INFO]: '' });
      case P.AD_CLOSE_TABLE:
        paced.push(parseChange(element));
        return;
      default:
        immediate.push(isTournamentDetails(element) ? element : parseChange(element));
    }
  }
}

/** Changes before a fresh state are skipped: the state already includes them. */
function splitMessage(message: INode, paced: INode[], immediate: INode[]): void {
  const changes = XPath.list(message, 'Changes/*');
  const fresh = changes.findLastIndex(change => XPath.nodeName(change) === 'NewGameState');
  if (fresh >= 0) {
    const state = GameStateDataParser.parseGameState(XPath.node(message, P.SD_GAME_STATE));
    paced.push(XPath.packData(P.SD_GAME_STATE, state));
  }
  const waiting = GameStateDataParser.getWaitingList(XPath.node(message, P.SD_WAINIG_LIST));
  if (waiting) paced.push(XPath.packData(P.SD_WAINIG_LIST, waiting));
  const past = XPath.boolean(message, '@history');
  for (const change of changes.slice(fresh + 1)) {
    (!past && UNPACED.includes(XPath.nodeName(change)) ? immediate : paced).push(parseChange(change));
  }
}

function readLogged(element: INode, items: INode[], paths: Record<string, string>): void {
  try {
    for (const [name, path] of Object.entries(paths)) {
      const record = JSON.parse(XPath.string(element, path)) as { handMade?: boolean };
      delete record.handMade;
      items.push(XPath.packData(name, record));
    }
  } catch (error) {
    QVLog.error(`Cant parse ${XPath.nodeName(element)}: ${String(error)}`, PokerGameDataParser);
  }
}
