// The lobby's jackpots, and the news about their payouts.
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { Permissions } from '../../../data/Permissions';
import { ClientCurrency } from '../../../format/money/ClientCurrency';
import { NetworkCall } from '../../../net/connection/NetworkCall';
import { NotificationPriority } from '../../../net/connection/NotificationPriority';
import { PokerInteraction } from '../../../net/dialogs/PokerInteraction';
import type { Parsed } from '../../../net/parsers/fields';
import type {
  parseBadBeatJackpotPayout,
  parseTournamentJackpotPayout,
} from '../../../net/parsers/lobby/PromotionsDataParser.prizes';
import { NetworkDataParser } from '../../../net/parsers/records/NetworkDataParser';
import type { Jackpot } from '../../../net/parsers/records/NetworkDataParser.promotions';
import { DataKeyLobby } from '../../../net/vocabulary/keys/DataKeyLobby';
import { InteractionIds } from '../../../net/vocabulary/views/InteractionIds';
import { NotificationState } from '../../../net/vocabulary/views/NotificationState';
import { allowed, notify, readData, type Answers, type Lobby } from '../Lobby';

const { MEDIUM } = NotificationPriority;

/**
 * Works on the raw node, so that `jackpotAnswers` can drop bad entries before parsing. An amount
 * of 0 passes, a negative one doesn't.
 */
export const isJackpotValid = (node: INode): boolean =>
  XPath.number(node, '@amount', 0) >= 0 &&
  ClientCurrency.instance.isWalletValid(XPath.string(node, '@wallet'));

/**
 * Gates the news about payouts: an unknown wallet or a player limited to play money gets none.
 */
export const showRealWallet = (code: string): boolean =>
  ClientCurrency.instance.isWalletExists(code) && !allowed(Permissions.PLAY_MONEY_ONLY);

/** Requests the jackpots. If the site doesn't have a kind of jackpot, the lobby must not wait for it. */
export function getAllJackpots(lobby: Lobby): void {
  const { requests } = lobby;
  // At most one of the two requests goes out, and the permission for several jackpots wins. With
  // neither permission, `checkOpened` is called at once with the same name that the answer would
  // have reported.
  if (allowed(Permissions.SEVERAL_BADBEATJACKPOTS)) requests.getBadBeatJackpots();
  else if (allowed(Permissions.ORVANE_FEATURES_BAD_BEAT_JACKPOT)) requests.getBadBeatJackpot();
  else lobby.checkOpened('BadBeatJackpot');
  if (allowed(Permissions.ORVANE_FEATURES_WINDFALL)) requests.getAllTournamentJackpots();
  else lobby.checkOpened('TournamentJackpots');
  // Sent without a check of permissions, so there is no branch that reports it as done in advance.
  requests.getAllBountyJackpots();
}

/**
 * Maps the names of answers to their handlers. The lists share one path that filters, parses,
 * stores and then reports. The payouts arrive as parsed records and go to the functions that build
 * messages.
 */
export function jackpotAnswers(lobby: Lobby): Answers {
  const list = (key: string, awaited: string, nodes: readonly INode[]) => {
    // The data is stored before `checkOpened`, so the list is already there when the lobby learns
    // that this wait is over.
    lobby.assignData(key, nodes.filter(isJackpotValid).map(NetworkDataParser.parseJackpot));
    lobby.checkOpened(awaited);
  };
  return {
    // The single answer is wrapped in a list and uses the same data key and awaited name as the
    // plural one. The rest of the lobby needn't know which of the two was requested.
    BadBeatJackpot: (node: INode) => list(DataKeyLobby.BAD_BEAT_JACKPOTS, 'BadBeatJackpot', [node]),
    BadBeatJackpots: (node: INode) =>
      list(DataKeyLobby.BAD_BEAT_JACKPOTS, 'BadBeatJackpot', XPath.getChildren(node)),
    TournamentJackpots: (node: INode) => {
      const children = XPath.getChildren(node);
      // An answer without children is taken as a jackpot itself. If it has no valid amount and
      // wallet, the filter in `list` removes it and an empty list is stored.
      list(DataKeyLobby.TOURNAMENT_JACKPOTS, 'TournamentJackpots', children.length ? children : [node]);
    },
    BountyJackpots: (node: INode) =>
      list(DataKeyLobby.BOUNTY_JACKPOTS, 'BountyJackpots', XPath.getChildren(node)),
    // One jackpot under its own key: it skips the validity filter, leaves the stored list alone
    // and doesn't report to `checkOpened`.
    BountyJackpot: (node: INode) =>
      lobby.assignData(DataKeyLobby.CURRENT_BOUNTY_JACKPOT, NetworkDataParser.parseJackpot(node)),
    BountyJackpotInformation: (node: INode) => showInformation(lobby, node),
    TournamentJackpotPayout: (payout: Parsed<typeof parseTournamentJackpotPayout>) =>
      tellTournamentPayout(lobby, payout),
    BadBeatJackpotPayout: (payout: Parsed<typeof parseBadBeatJackpotPayout>) =>
      tellBadBeatPayout(lobby, payout),
  };
}

function showInformation(lobby: Lobby, node: INode): void {
  // The dialog opens only for a jackpot in the stored list. If the list hasn't been stored yet,
  // the optional call gives `undefined` and the player gets the notice that it wasn't found.
  if (
    readData<Jackpot[]>(lobby, DataKeyLobby.BOUNTY_JACKPOTS)?.some(
      ({ id }) => id === XPath.string(node, '@id'),
    )
  ) {
    const information = NetworkDataParser.parseBountyJackpotInformation(node, 'BountyJackpot');
    lobby.callEvent(
      NetworkCall.DIALOG_DATA,
      PokerInteraction.jackpotInfo('{locale|STR_JACKPOT_INFORMATION}', information),
    );
  } else notify(lobby, NotificationState.INFO, MEDIUM, '{locale|STR_JACKPOT_NOT_FOUND}', { time: -1 });
}

function tellTournamentPayout(lobby: Lobby, payout: Parsed<typeof parseTournamentJackpotPayout>): void {
  const { prizePool, prizePoolWallet, tournamentName, tableId, tournamentId, windfallId } = payout;
  if (!showRealWallet(prizePoolWallet)) return;
  // The fallback is itself a template, which ends up nested inside the message.
  const name = payout.jackpotName || '{locale|STR_WINDFALL_JACKPOT_DIALOG_TITLE}';
  const message =
    `{locale|STR_WINDFALL_JACKPOT_MESSAGE|{format|${name}|colored}|{format|${tournamentName}|colored}}\n` +
    `{locale|STR_WINDFALL_JACKPOT_VALUE|{format|{currency|${prizePool}|${prizePoolWallet}}!|colored}}`;
  // The order of the parts matters to whoever splits this string. A null or undefined id joins as
  // an empty part, so the ids after it keep their positions.
  const applyAction = [InteractionIds.ACTION_OPEN_TABLES, tableId, tournamentId, windfallId].join('|');
  notify(lobby, NotificationState.WIN, MEDIUM, message, { applyAction });
}

function tellBadBeatPayout(lobby: Lobby, payout: Parsed<typeof parseBadBeatJackpotPayout>): void {
  // The player's own payout falls back to the jackpot's wallet if it names none. The default
  // applies to `undefined`, not to an empty string.
  const {
    jackpotWallet,
    jackpotName,
    tableName,
    jackpotWinner,
    myPayout,
    myPayoutWallet = jackpotWallet,
  } = payout;
  if (!allowed(Permissions.ORVANE_FEATURES_BAD_BEAT_JACKPOT) || !showRealWallet(jackpotWallet)) return;
  const money = (amount: number, wallet: string) => `{format|{currency|${amount}|${wallet}}|currency}`;
  // The title comes first, then a line for each winner, and the player's own reward last.
  const lines = [
    `${jackpotName || '{locale|STR_BAD_BEAT_JACKPOT_TITLE}'} {locale|STR_BAD_BEAT_HAS_BEEN_WON_TABLE} ${tableName}`,
    ...jackpotWinner.map(
      ({ nickname, jackpotWinAmount }) =>
        `{locale|STR_BAD_BEAT_HAS_WON|${nickname}|${money(jackpotWinAmount, jackpotWallet)}}`,
    ),
  ];
  // A payout of 0 or none adds no line, so players without a share see just the winners.
  if (myPayout) lines.push(`{locale|STR_BAD_BEAT_YOUR_REWARD}: ${money(myPayout, myPayoutWallet)}`);
  notify(lobby, NotificationState.WIN, MEDIUM, lines.join('\n'));
}
