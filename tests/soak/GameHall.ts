import type { OpenSocket } from '../../practice/sockets/GameSocket';
import { readXml, xml, type Element } from '../../practice/xml';
import { ABNORMAL } from './Line';

/** The table opens immediately. */
const AT_ONCE = 0;
/** Longest time for a turn. */
const TURN_MS = 15_000;
const MOST_TABLES = 4;

/** A table on the server. Only the player's turns happen there. */
export interface HallTable {
  /** Changes when the tournament moves the player. */
  id: string;
  readonly tournamentId?: string;
  /** False if the player only watches. */
  seated: boolean;
  /** Time until the player can enter, in ms. With `Infinity`, the table never responds. */
  opensAfter: number;
  refuses: boolean;
  /** True if the table refused the client, which then gave it up. */
  hasRefused?: boolean;
  /** True if the player bought the entry while the tournament was running. */
  isBought?: boolean;
  turn?: { readonly startTime: number; readonly time: number } | undefined;
}

type Answer = (request: Element, socket: OpenSocket) => string | string[] | void;

const ENTRY = '1';
const NO_TABLE = '<Error code="034"/>';
const gameOf = 'TEXAS_HOLDEM';
const SEATS = '<Seat id="0"/><Seat id="1"/>';
const OPENING = ['BadBeatJackpot', 'ProfileSettings', 'ServerInfo', 'SystemAvatars'].map(name => [
  `Get${name}`,
  `<${name}/>`,
]);

const changes = (...inside: string[]) => xml('Message', {}, xml('Changes', {}, inside));
const now = () => Date.now();

/** A server with tables, where the test decides about the player's turns. */
export class GameHall {
  readonly tables: HallTable[] = [];
  /** Additional time for each answer of the lobby, in ms. */
  lobbyDelay = 0;
  /** True if a list of the player's games was late. The client may have stopped waiting for it. */
  heldList = false;
  private numbers = 100;
  /** The functions that send the lobby's delayed answers. */
  private readonly owed = new Set<() => void>();
  /** By the ids that tables had before the player was moved. */
  private readonly moved = new Map<string, HallTable>();
  /** The table of each socket, or undefined for the lobby. */
  private readonly places = new Map<OpenSocket, HallTable | undefined>();
  /** Sockets that wait to enter a table. `entered` has those that have entered, but not joined. */
  private readonly waiting = new Map<OpenSocket, HallTable>();
  private readonly entered = new Map<OpenSocket, HallTable>();

  readonly accept = (socket: OpenSocket): void => {
    socket.on('message', text => this.take(readXml(String(text))!, socket));
    socket.on('close', () => {
      for (const sockets of [this.places, this.waiting, this.entered]) sockets.delete(socket);
    });
  };

  get isFull(): boolean {
    return this.tables.length >= MOST_TABLES;
  }

  /** Adds a table. A tournament's table opens automatically. */
  add(tournament: boolean, more: Partial<HallTable> = {}): HallTable {
    const id = String(++this.numbers);
    const table: HallTable = {
      id,
      ...(tournament && { tournamentId: `9${id}` }),
      opensAfter: AT_ONCE,
      refuses: false,
      seated: true,
      ...more,
    };
    this.tables.push(table);
    if (!tournament) return table;
    const { tournamentId } = table;
    const attributes = {
      id: tournamentId,
      name: 'Cup',
      type: 'SITANDGO_TOURNAMENT',
      game: gameOf,
      status: 'SEATING',
    };
    if (!table.isBought) this.tell(xml('TournamentStarted', {}, xml('Table', attributes)));
    this.tell(opening('OpenTournamentTable', table));
    return table;
  }

  /** Accepts the player after a refusal, and asks the client to come. */
  invite(table: HallTable): void {
    table.refuses = false;
    this.tell(opening(table.tournamentId ? 'OpenTournamentTable' : 'OpenTable', table));
  }

  /** Moves the player to another table of the tournament. */
  move(table: HallTable): void {
    const prevId = table.id;
    this.moved.set(prevId, table);
    this.endTurn(table);
    table.id = String(++this.numbers);
    this.dismissAll(table);
    this.tell(opening('OpenTournamentTable', table, prevId));
  }

  /** Removes a table. */
  close(table: HallTable): void {
    this.endTurn(table);
    this.tables.splice(this.tables.indexOf(table), 1);
    this.dismissAll(table);
  }

  beginTurn(table: HallTable, time = TURN_MS): void {
    if (table.turn || !table.seated) return;
    const turn = (table.turn = { startTime: now(), time });
    this.tellAt(table, changes(xml('ActiveChange', turnOf(table)!, choices)));
    setTimeout(() => table.turn === turn && this.endTurn(table), time);
  }

  endTurn(table: HallTable): void {
    if (!table.turn) return;
    table.turn = undefined;
    this.tellAt(
      table,
      changes(
        xml('PlayerAction', { seat: 0 }, '<Check/>'),
        xml('ActiveChange', { seat: 1, time: TURN_MS, startTime: now() }),
      ),
    );
  }

  /** Sends all late answers of the lobby, and removes the delay. */
  hurryLobby(): void {
    this.lobbyDelay = 0;
    for (const answer of this.owed) answer();
  }

  /** Lets all waiting sockets in, and removes all delays. */
  settle(): void {
    this.hurryLobby();
    for (const table of this.tables) {
      this.endTurn(table);
      table.refuses = false;
      table.opensAfter = AT_ONCE;
    }
    for (const socket of this.waiting.keys()) this.letIn(socket);
  }

  /** Returns the sockets of a table, or of the lobby. */
  linesTo(table?: HallTable): OpenSocket[] {
    return [...this.places].flatMap(([socket, place]) => (place === table ? socket : []));
  }

  /** Breaks the connections to a table, or to the lobby. */
  breakLines(place?: HallTable): void {
    for (const socket of this.linesTo(place)) socket.close(ABNORMAL);
  }

  private tell(text: string): void {
    this.tellAt(undefined, text);
  }

  private tellAt(table: HallTable | undefined, text: string): void {
    for (const socket of this.linesTo(table)) socket.send(text);
  }

  private letIn(socket: OpenSocket): void {
    const table = this.waiting.get(socket);
    if (!this.waiting.delete(socket) || !table) return;
    this.entered.set(socket, table);
    socket.send(details(table));
  }

  private dismissAll(table: HallTable): void {
    const end = (socket: OpenSocket, place: HallTable | undefined, text: string) => {
      if (place !== table) return;
      socket.send(text);
      socket.close(1000);
    };
    for (const [socket, place] of this.places) end(socket, place, '<CloseTable/>');
    for (const [socket, place] of [...this.waiting, ...this.entered]) end(socket, place, NO_TABLE);
  }

  private take(request: Element, socket: OpenSocket): void {
    const inLobby = this.places.has(socket) && !this.places.get(socket);
    const send = () => {
      const answer = this.answers[request.name]?.(request, socket);
      for (const text of [answer ?? []].flat()) socket.send(text);
    };
    if (!inLobby || !this.lobbyDelay) return send();
    const late = () => this.owed.delete(late) && send();
    if (request.name.startsWith('GetMyT')) this.heldList = true;
    this.owed.add(late);
    setTimeout(late, this.lobbyDelay);
  }

  private readonly answers: Readonly<Record<string, Answer>> = {
    Ping: () => '<Ping/>',
    GetServerTime: () => xml('ServerTime', { time: now(), timeUTCOffset: 0 }),
    GetTargetBalance: () => xml('TargetBalance', { wallet: 'USD', cash: 100 }),
    GetSeatSettings: () => '<SeatSettings/>',

    EnterLobby: (_request, socket) => {
      this.places.set(socket, undefined);
      return xml(
        'LobbyInfo',
        { lastEntryTime: now(), moneyType: 'USD' },
        xml(
          'Games',
          {},
          xml('Game', { name: gameOf }, '<LimitType>NO_LIMIT</LimitType><MoneyType>USD</MoneyType>'),
        ),
      );
    },
    ...Object.fromEntries(OPENING.map(([request, answer]) => [request, () => answer])),
    GetAllTournamentJackpots: () => '<TournamentJackpots/>',
    GetPlayerInfo: () =>
      xml(
        'PlayerInfo',
        { uuid: 'me', nickname: 'player', 'preferred-wallet': 'USD' },
        xml('Balance', { wallet: 'USD', cash: 100 }),
      ),
    GetMyTables: () =>
      xml(
        'MyTables',
        {},
        this.tables.flatMap(({ id, tournamentId, seated }) =>
          tournamentId || !seated
            ? []
            : xml('Table', {
                id,
                name: id,
                type: 'SINGLE_TABLE',
                game: `${gameOf}_NO_LIMIT`,
                mode: 'USD',
                my: true,
              }),
        ),
      ),
    GetMyTournaments: () =>
      xml(
        'MyTournaments',
        {},
        this.tables.flatMap(({ id, tournamentId }) => (tournamentId ? tournamentRow(tournamentId, id) : [])),
      ),
    OpenTable: ({ attributes: { id } }) => {
      const table = this.tables.find(each => each.id === id);
      return table ? opening('OpenTable', table) : NO_TABLE;
    },

    EnterTable: ({ attributes: { tableId } }, socket) => {
      const table = this.tables.find(({ id }) => id === tableId);
      const next = this.moved.get(tableId!);
      if (next && this.tables.includes(next))
        return xml('Error', { code: '034' }, xml('NextTable', {}, next.id), xml('NextEntry', {}, ENTRY));
      if (table) table.hasRefused = table.refuses;
      if (!table || table.refuses) return NO_TABLE;
      // A tournament entry continues without its player.
      table.seated ||= !!table.tournamentId;
      this.waiting.set(socket, table);
      if (!table.opensAfter) this.letIn(socket);
      else if (table.opensAfter < Infinity) setTimeout(() => this.letIn(socket), table.opensAfter);
    },
    JoinTable: (_request, socket) => {
      const table = this.entered.get(socket);
      // From now on, this socket receives the table's messages.
      if (this.entered.delete(socket)) this.places.set(socket, table);
      return stateOf(this.places.get(socket));
    },
    LeaveTable: (_request, socket) => {
      const table = this.places.get(socket);
      if (!table) return;
      this.endTurn(table);
      table.seated = false;
      this.dismissAll(table);
    },
    Check: (_request, socket) => {
      const table = this.places.get(socket);
      if (table) this.endTurn(table);
    },
  };
}

const choices = xml('Actions', {}, '<Fold/><Check/>');

const turnOf = ({ turn }: HallTable) =>
  turn && { seat: 0, time: turn.time, startTime: turn.startTime, elapsed: now() - turn.startTime };

const opening = (name: string, { id, tournamentId }: HallTable, prevId?: string) => {
  const entry = tournamentId && { entryId: ENTRY, prevEntryId: prevId && ENTRY };
  const type = tournamentId ? 'TOURNAMENT_TABLE' : 'SINGLE_TABLE';
  return xml(name, { id, prevId, ...entry, type, mode: 'USD', tournamentId });
};

const tournamentRow = (id: string, tableId: string) =>
  xml(
    'Tournament',
    {
      id,
      name: 'Cup',
      type: 'SITANDGO_TOURNAMENT',
      game: `${gameOf}_NO_LIMIT`,
      mode: 'USD',
      status: 'RUNNING',
      my: true,
    },
    xml('PlayerInfo', {}, xml('Entry', { number: 1, entryId: ENTRY }, xml('Table', { id: tableId }))),
  );

function details({ id, tournamentId }: HallTable): string {
  const type = tournamentId ? 'TOURNAMENT_TABLE' : 'SINGLE_TABLE';
  const inside = tournamentId ? 'TournamentTable' : 'SingleTable';
  const game = {
    game: gameOf,
    limit: 'NO_LIMIT',
    mode: 'USD',
    ...(tournamentId && { type: 'SITANDGO_TOURNAMENT' }),
  };
  return xml(
    'TableDetails',
    { id, type, name: id },
    xml(inside, game, '<Parameters/>', xml('Seats', { number: 2 }, SEATS)),
  );
}

function stateOf(table: HallTable | undefined): string | void {
  if (!table) return;
  const { seated } = table;
  const active = turnOf(table);
  const seats = [0, 1].map(id =>
    xml(
      'Seat',
      { id, me: (!id && seated) || undefined, activeInHand: true },
      xml('PlayerInfo', { nickname: `p${id}` }, '<Chips stack-size="20"/>'),
    ),
  );
  const state = xml(
    'GameState',
    { serverTime: now(), hand: 1 },
    xml('Seats', { me: seated ? 0 : undefined, number: 2 }, seats),
    active && [xml('Active', active), choices],
  );
  return xml('Message', {}, '<Changes><NewGameState/></Changes>', state);
}
