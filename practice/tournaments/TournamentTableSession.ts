/*
 * Connects a player's socket to one tournament table. Entering looks up the account, the
 * tournament, the table and the entry, refuses players who belong elsewhere, and returns a session
 * that answers the later requests. The session stores neither the seat nor the open question: its
 * getters read them from the table for each request, so a handler works with the present state.
 * The handlers pass the work on to the table, the tournament or the open question, and those for a
 * question do nothing when no question of that kind is open.
 */
import type { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import type { Line } from '../sockets/Line';
import { accountOf, PLAYER_ANSWERS, playerInfo, replaceOlder } from '../sockets/player';
import type { Answers, Session } from '../sockets/Session';
import { SEAT_ANSWERS, ViewerSession } from '../table/TableSession';
import type { World } from '../World';
import type { Element } from '../xml';
import { Deal } from './Deal';
import type { Entry } from './Entry';
import { entriesXml, tournamentDetails } from './messages';
import { Rematch } from './Rematch';
import { tournamentTableDetails } from './tableMessages';
import type { Tournament } from './Tournament';
import { findTournament, REGISTRATION_ANSWERS } from './TournamentSession';
import type { TournamentTable } from './TournamentTable';

/** A player at a tournament table, with or without a seat. */
class TournamentTableSession extends ViewerSession<TournamentTable> {
  constructor(
    world: World,
    socket: Line,
    account: Account,
    table: TournamentTable,
    readonly tournament: Tournament,
  ) {
    super(world, socket, account, table);
  }

  /**
   * Undefined for a viewer without a seat, because `seatOf` then gives a negative index.
   */
  get entry(): Entry | undefined {
    return this.table.seats[this.table.seatOf(this.account)];
  }

  /**
   * A table has one slot for questions, so the type check keeps deal requests away from a rematch.
   */
  get deal(): Deal | undefined {
    return this.table.question instanceof Deal ? this.table.question : undefined;
  }

  /**
   * Unlike a deal, this also needs a seat, so a mere viewer can neither accept nor reject.
   */
  get rematch(): Rematch | undefined {
    return this.entry && this.table.question instanceof Rematch ? this.table.question : undefined;
  }

  /**
   * The table's own requests stand first because they replace the usual ones. Keep `ANSWERS`
   * before `SEAT_ANSWERS`, since both have a handler for chat.
   */
  protected get answers(): readonly Answers<never>[] {
    return [this.table.requests, ANSWERS, SEAT_ANSWERS, REGISTRATION_ANSWERS, PLAYER_ANSWERS];
  }
}

/** Handles "EnterTable" for a tournament. If the player has been moved, sends them to their new table. */
export function enterTournamentTable(world: World, socket: Line, request: Element): Session {
  const account = accountOf(world, socket, request);
  const { tableId = '', entryId, tournamentId } = request.attributes;
  const tournament = findTournament(world, tournamentId);
  const table = tournament.tables.find(({ id }) => id === tableId);
  const entry = tournament.field.of(account).find(({ id }) => id === entryId);
  // This check comes before the one for a closed table. A player whose old table has gone is thus
  // sent to the new one instead of being told that the table is closed.
  if (entry?.tableId && entry.tableId !== tableId)
    throw new Refusal('034', 'You have been moved to another table.', {
      NextTable: entry.tableId,
      NextEntry: entry.id,
    });
  if (!table) throw new Refusal('034', 'The table is closed.');
  // Both refusals come earlier, so a refused request leaves the player's older session alone.
  replaceOlder(world, socket, account, 'table', tableId);
  socket.send(tournamentTableDetails(tournament, table, account));
  return new TournamentTableSession(world, socket, account, table, tournament);
}

const ANSWERS: Answers<TournamentTableSession> = {
  GetTableDetails: ({ tournament, table, account }, { attributes: { id, type } }) =>
    type?.endsWith('_TOURNAMENT')
      ? tournamentDetails(tournament, 'TableDetails', id)
      : tournamentTableDetails(tournament, table, account),
  GetTournamentPlayerInfo: session => playerInfo(session, ...entriesXml(session.tournament, session.account)),
  JoinTable: session => {
    session.table.watch(session);
    session.tournament.review();
  },
  /** The entry stays in the tournament and sits out. */
  LeaveTable: ({ table, account, socket, rematch, entry }) => {
    // The rematch and the entry were read when the handler was called, so dismissing the viewers
    // first does not lose them. The socket closes last, after the message.
    table.dismiss(account, '<CloseTable/>');
    if (rematch) rematch.reject(entry);
    else if (table.tournament.status !== 'REGISTERING') table.sitOut(account);
    socket.close();
  },
  SitIn: ({ table, account }) => table.sitIn(account),

  ReBuy: ({ tournament, table, account }, { attributes }) =>
    tournament.rebuys.buy(table, account, attributes),
  CancelBuyChips: ({ tournament, entry }) => tournament.rebuys.decline(entry),

  MakeDeal: ({ tournament, table, account }) => tournament.wishDeal(table, account, true),
  CancelDeal: ({ tournament, table, account }) => tournament.wishDeal(table, account, false),
  RecountDeal: ({ deal, entry }, { attributes }) => deal?.propose(entry, attributes.dealType, false),
  SubmitDeal: ({ deal, entry }, { attributes }) => deal?.propose(entry, attributes.dealType, true),
  AcceptDeal: ({ deal, entry }) => deal?.accept(entry),
  // This handler hides the usual one, so it must call it itself to keep the chat working.
  SendChatMessage: (session, request) => {
    SEAT_ANSWERS.SendChatMessage!(session, request);
    session.deal?.hear();
  },

  AcceptRematch: ({ rematch, entry }, { attributes }) => rematch?.accept(entry, attributes.type),
  RejectRematch: ({ rematch, entry }) => rematch?.reject(entry),
};
