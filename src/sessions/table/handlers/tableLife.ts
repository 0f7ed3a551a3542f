// Handlers for the server's errors, for its messages outside of hands, and for closing a table.
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { NetworkCall, TableNetworkCall } from '../../../net/connection/NetworkCall';
import type { ErrorRecord } from '../../../net/parsers/ErrorDataParser';
import { GameDetailsKeyTournament } from '../../../net/vocabulary/keys/GameDetailsKeys';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import { TableTags } from '../../../net/vocabulary/tables/TableTags';
import { LobbyNetworkCall } from '../../lobby/LobbyNetworkCall';
import { refusalText } from '../../refusalText';
import type { ITableSession } from '../ITableSession';
import { ActionsConstants as C } from '../state/ActionsConstants';
import { drop, put, type BuyInOffer, type Change, type PlayerInfo } from '../state/records';
import { copyOf, eachSeat, mirror, seatOfPlayer, tellChat, type Handlers, type Keeper } from './keeping';

/** Errors that end or move the session. They never refuse a request. */
export const TABLE_ERRORS: readonly string[] = ['002', '004', '012', '034', '035', '040'];

/** Errors that only refuse a chat message. */
export const CHAT_REFUSALS: readonly string[] = ['024', '025', '026', '028'];

/**
 * The keys are element names in the seat settings message, and parseSeatSettings builds its paths
 * from them. Renaming a key breaks the lookup.
 */
const SEAT_SETTINGS = { AcceptMultiBoard: C.GS_ASK_MULTI_BOARD, AcceptStraddleRestraddle: C.GS_ASK_STRADDLE };

/** Asks the hub to move the session to the table in the error. */
export function moveOn(main: ITableSession, { nextTable, nextEntry }: ErrorRecord): void {
  // Table `7` with entry `3` becomes `7@3`, the form that dropEntryId in seats.ts splits again.
  const tableId = nextEntry ? `${nextTable}@${nextEntry}` : nextTable;
  const { tournamentId, tableId: prevTableId } = main;
  main.callEvent(TableNetworkCall.SET_TABLE_ID, { tableId, tournamentId, prevTableId });
}

/** Asks the player for a rebuy after the automatic one failed. */
function askForRebuy(keeper: Keeper): void {
  const { autoRebuy: wait, gameState: state, main } = keeper;
  // Cleared before the checks, so a second error can't bring the same question back again.
  keeper.autoRebuy = undefined;
  // The question returns only if its offer is still open.
  if (!wait || !state || !main.offers.isOpen(wait)) return;
  const others = state.waitingForRebuy?.seats ?? [];
  const mine = wait.seats?.filter(({ id }) => id === main.status.mySeat) ?? [];
  // Seats that are still waiting stay in front, and the player's own seat is added at the end. If
  // seat 1 is waiting and the player has seat 0, the list becomes 1, 0.
  state.waitingForRebuy = { ...wait, seats: [...others, ...mine] };
}

/**
 * Reopens answered offers after an error. Errors don't name their request: it may have refused a seat, chips or a new
 * round. The player must be able to try again.
 */
function takeBackAnswers(keeper: Keeper): void {
  const { main } = keeper;
  const { status } = main;
  status.isTakingSeat = status.isTryingToJoinGame = status.autoNewRound = false;
  // The flags above are cleared at once, but the offers are reopened in a callback given to
  // `afterOrders`.
  main.afterOrders(() => {
    if (keeper.buyIn) keeper.buyIn.auto = false;
    askForRebuy(keeper);
  });
}

/**
 * Handles an error in two independent steps and then reports it. Closing comes first, and the
 * chain after it picks at most one further reaction. So 002 and 012 close the table and also raise
 * ERROR, while 004 and 040 only close it.
 */
function parseError(keeper: Keeper, error: ErrorRecord): void {
  const { main } = keeper;
  const { code, description } = error;
  const message = refusalText(error);
  const is = (...codes: string[]) => codes.includes(code);
  if (is('002', '012', '004', '040')) main.close(true, `{locale|STR_TABLE_INFO_TABLE_IS_CLOSED}\n${message}`);
  if (is('002', '012')) main.callEvent(NetworkCall.ERROR, { code, description });
  else if (is('022', '023')) main.passwordProtected = true;
  else if (is('034') && error.nextTable) moveOn(main, error);
  else if (is('034')) main.close();
  else if (is('035')) {
    // The session leaves and enters the same table again, in this order.
    main.exit();
    main.enter();
  }
  // A refused chat message says nothing about seats or chips, so answered offers stay as they are.
  if (!CHAT_REFUSALS.includes(code)) takeBackAnswers(keeper);
  // Sent for every code, also after the table has closed or moved.
  main.callEvent(NetworkCall.REQUEST_ERROR, { code, description, message });
}

/** Clears the current hand. Players, stacks and the button stay. */
export function stateCleaner(keeper: Keeper): void {
  const { status, actionTimer } = keeper.main;
  // The status is reset even if there is no state yet; the rest needs one.
  Object.assign(status, { meWaitingRebuyAmount: 0, activeSeat: -1, activeSeats: [], seatsInGame: [] });
  actionTimer.stop();
  const state = keeper.gameState;
  if (!state) return;
  drop(state, 'tournamentInfo', 'active', 'actions', 'mutualActions', 'synchronousActions', 'roundInfo');
  drop(state, 'waitingForRebuy', 'board', 'pots', 'winners', 'numberOfBoards');
  eachSeat(keeper, seat => {
    drop(seat, 'layOut', 'moves', 'lastAction', 'combination', 'lowCombination', 'reservedChips');
    drop(seat, 'time', 'activeInHand', 'cards', 'timer');
    // Only the bet goes. The stack in the same `chips` object has to survive into the next hand.
    drop(seat.playerInfo?.chips, 'bet');
  });
}

/**
 * Carries out a shutdown. A restorable one keeps the table open with its hand cleared; a final
 * one, or one that was never announced, closes it. The event tells listeners which of the two it
 * was.
 */
export function shutdown(keeper: Keeper): void {
  const { main } = keeper;
  const restorable = keeper.announcedShutdown === 'restorable';
  if (restorable) {
    stateCleaner(keeper);
    main.restorableDisconnect = true;
  } else main.close(false);
  main.callEvent(LobbyNetworkCall.DELAYED_SHUTDOWN, restorable);
}

function responseShutdownTable(keeper: Keeper, { lastHand, restorable }: Change<'getShutdownTable'>): void {
  // The announcement is remembered because it may come before the shutdown itself. A message with
  // `restorable` and `lastHand` only stores it, and a later one without `lastHand` carries it out.
  // If nothing was announced, the message has no effect.
  if (restorable !== undefined) keeper.announcedShutdown = restorable ? 'restorable' : 'final';
  if (keeper.announcedShutdown && !lastHand) shutdown(keeper);
}

/** Stores an offer that has a time limit, and converts its start time to the local clock. */
export function parseByIn(keeper: Keeper, offer: BuyInOffer): void {
  // With the local clock at 50000 and 3000 already elapsed, the start is 47000, so the countdown
  // doesn't begin anew.
  if (offer.time) offer.startTime = performance.now() - (offer.elapsed || 0);
  // An offer without a time limit also removes the one kept before.
  keeper.buyIn = offer.time ? offer : undefined;
}

/**
 * Changes one player's record and then mirrors the seat. If the player isn't at this table,
 * nothing happens, so callers needn't check.
 */
function editPlayer(keeper: Keeper, uuid: string | undefined, edit: (player: PlayerInfo) => void): void {
  const seat = seatOfPlayer(keeper, uuid);
  if (!seat?.playerInfo) return;
  edit(seat.playerInfo);
  mirror(keeper, seat);
}

/**
 * Serves both the muted and the unmuted message, so the new value comes from `muted` and not from
 * the message's name.
 */
function parsePlayerMutedState(keeper: Keeper, { uuid, muted }: Change<'getPlayerMuted'>): void {
  editPlayer(keeper, uuid, player => (player.muted = muted));
}

/**
 * Serves added and removed buddies alike; the `buddy` value in the message decides which it is.
 */
function parseBuddyState(keeper: Keeper, { playerInfo }: Change<'getBuddyAdded'>): void {
  editPlayer(keeper, playerInfo?.uuid, player => put(player, 'buddy', playerInfo?.buddy));
}

function parseSeatSettings({ main: { actionsStates: states } }: Keeper, element: INode): void {
  for (const [name, id] of Object.entries(SEAT_SETTINGS)) {
    const value = XPath.string(element, `${name}/@value`);
    // Settings that the message leaves out or that this table doesn't have keep their values.
    if (!value || !states.getGameSettings().includes(id)) continue;
    // The setting is stored as the position of the value in its provider list: the second key
    // gives 1. An unknown value gives -1.
    states.setGameSetting(id, C.GS_PROVIDER_MAP[id]?.findIndex(({ key }) => key === value) ?? -1);
  }
}

function parseTournamentPlayerRegistered(
  { main, log }: Keeper,
  { tournamentId }: { tournamentId: string },
): void {
  // The order ends whichever tournament the message names, before the checks below can return.
  main.orders.end('registration');
  if (!main.windfallId) return;
  // The session already belongs to this tournament, so it must not be told to switch.
  if (tournamentId === main.tournamentId) {
    log?.info(`Same tournId: (${tournamentId}) registration detected, no page reload`, main);
    return;
  }
  log?.info(`Prev tournId: ${main.tournamentId} new:${tournamentId}`, main);
  main.callEvent(TableNetworkCall.SET_TOURNAMENT_ID, tournamentId);
}

/** Closes the table if the player has unregistered from its tournament. The message may be about another one. */
function parseTournamentPlayerUnregistered(
  { main }: Keeper,
  { tournamentId }: Change<'getTournamentPlayerUnregistered'>,
): void {
  // A message without an id counts as being about this table's tournament.
  if (!tournamentId || [main.tournamentId, main.windfallId].includes(tournamentId)) main.close();
}

/**
 * If a next table is named, this handler leaves the session open.
 */
export function parseCloseTable({ main }: Keeper, { nextTableId }: Change<'getCloseTable'>): void {
  if (!nextTableId) main.close();
}

/**
 * Links each message outside of hands to its handler. Some answers lead to a further request: a
 * clan role that may manage tables asks for the table config, which then arrives through the first
 * entry here.
 */
export const ANSWERS: Handlers = {
  [P.AD_TABLE_CONFIG]: ({ main }, config: Change<'getTableConfig'>) => (main.details.tableConfig = config),
  [P.AD_PLAYER_INFO]: ({ main }, player: PlayerInfo) => main.details.parsePlayerInfo(player),
  [P.AD_TABLE_GROUP]: ({ main: { details, actionsStates } }, group: Change<'getTableGroup'>) => {
    // The button is only ever switched on here. For boosted or private tables its value is left
    // alone.
    if (!details.boostPoker && !details.hasTag(TableTags.PRIVATE))
      actionsStates.setMenuButton(C.MB_ADDTABLE, 1);
    details.parseTableGroup(group);
  },
  [P.AD_CLANS_MEMBER_INFO]: ({ main }, { role }: Change<'getMemberInfo'>) => {
    // Any other role gets neither the button nor the config request.
    if (role !== P.CLAN_STATUS_DIRECTOR && role !== P.CLAN_STATUS_MANAGER) return;
    main.actionsStates.setMenuButton(C.MB_MANAGE_TABLE, 1);
    main.requests.actionGetTableConfig();
  },
  [P.AD_PROFILE_SETTINGS]: ({ main }, settings: Change<'getProfileSettings'>) =>
    (main.details.profileSettings = settings),
  [P.AD_PLAYER_NOTES_CHANGED]: (keeper, { uuid, playerNotes }: Change<'getPlayerNotesChanged'>) =>
    editPlayer(keeper, uuid, player => put(player, 'playerNotes', copyOf(playerNotes))),
  [P.AD_SHUTDOWN_TABLE]: responseShutdownTable,
  [P.AD_RECONNECTION_REQUIRED]: ({ main }) => (main.requiredDisconnect = true),
  [P.AD_TOURNAMENT_PLAYER_REGISTERED]: parseTournamentPlayerRegistered,
  [P.AD_TOURNAMENT_PLAYER_UNREGISTERED]: parseTournamentPlayerUnregistered,
  [P.AD_ERROR]: parseError,
  // Alerts are collected only while the session is autonomic; otherwise this handler ignores them.
  [P.AD_ALERT]: ({ main }, { value }: Change<'getAlert'>) => main.autonomic && main.unseenAlerts.push(value),
  // The hand is cleared as well, so that no old cards or timers stay on a table that gets no more
  // updates here.
  [P.AD_CONNECTION_REPLACED]: keeper => {
    keeper.main.requiredDisconnect = true;
    keeper.main.connectionReplaced = true;
    stateCleaner(keeper);
  },
  [P.AD_RAKE_STRUCTURE]: (keeper, rake: Change<'getRakeStructure'>) => (keeper.rakeStructure = rake),
  [P.XML_CHAT_MESSAGE]: (keeper, message: Change<'getChatMessage'>) => {
    // The message is packed again as XML because the history parses messages in that form.
    keeper.history?.parse(XPath.packData(P.XML_CHAT_MESSAGE, message));
    tellChat(keeper, P.XML_CHAT_MESSAGE, message);
  },
  [P.AD_PLAYER_MUTED]: parsePlayerMutedState,
  [P.AD_PLAYER_UNMUTED]: parsePlayerMutedState,
  [P.AD_BUDDY_ADDED]: parseBuddyState,
  [P.AD_BUDDY_REMOVED]: parseBuddyState,
  // A missing icon becomes an empty string and a missing amount 0, so the stored record has both
  // fields.
  [P.AD_BOUNTY_JACKPOT]: ({ main }, { icon = '', amount }: Change<'getBountyJackpot'>) =>
    main.assignData(GameDetailsKeyTournament.BOUNTY_JACKPOT, { icon, amount: amount || 0 }),
  [P.AD_SEAT_SETTINGS]: parseSeatSettings,
};
