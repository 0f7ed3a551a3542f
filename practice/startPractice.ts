import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import type { LoginStep } from './accounts/Account';
import { Accounts } from './accounts/Accounts';
import { WALLETS } from './accounts/wallets';
import { enterClan } from './clans/ClanSession';
import { firstClans } from './clans/firstClans';
import { enterLobby } from './lobby/LobbySession';
import { OPEN_FACE_TABLES, POOLS, TABLES } from './lobby/games';
import { Limits } from './Limits';
import { Pace } from './Pace';
import { Captcha } from './rest/Captcha';
import { FEATURES, type Features } from './features';
import type { Times } from './Site';
import { type Enter, GameSocket, type OpenSocket } from './sockets/GameSocket';
import { Storage } from './storage/Storage';
import { Switches } from './Switches';
import { FastTable } from './table/FastTable';
import { JACKPOT } from './table/jackpot';
import { Table } from './table/Table';
import type { TableSettings } from './table/TableSettings';
import { enterTable } from './table/TableSession';
import { FIRST_TICKETS, TOURNAMENTS } from './tournaments/kinds';
import { Tournament, type TournamentKind } from './tournaments/Tournament';
import { enterTournament } from './tournaments/TournamentSession';
import { enterTournamentTable } from './tournaments/TournamentTableSession';
import { handleRequest } from './web/handleRequest';
import type { World } from './World';

export interface PracticeOptions {
  /** By default, a free port. */
  port?: number;
  /**
   * The address to listen on. By default, only this computer can connect, and only with a local host name.
   */
  host?: string;
  /** The same seed gives the same cards and the same house players. */
  seed?: string;
  /** Skips the pauses that only let people follow the game. */
  instant?: boolean;
  times?: Partial<Times>;
  /** The account of the player who is ready to play. */
  player?: { name: string; password: string };
  /** The folder of the built client. If given, the server serves it, too. */
  clientFolder?: string;
  /** The folder of the phone's container, served under "/www/". */
  containerFolder?: string;
  /** The origins of other sites that may show the client in a frame. */
  frameSites?: readonly string[];
  features?: Partial<Features>;
  tables?: readonly TableSettings[];
  tournaments?: readonly TournamentKind[];
}

export interface Practice {
  port: number;
  /** The address to open. */
  url: string;
  player: { name: string; password: string };
  world: World;
  switches: Switches;
  /** Accepts a socket that was not opened through the port. */
  accept(socket: OpenSocket): void;
  close(): Promise<void>;
}

export const PLAYER = { name: 'player', password: 'practice' };

/** Other accounts with the same password. Each one shows one step of the login. */
export const STEP_PLAYERS: Record<string, LoginStep> = {
  newpassword: 'password',
  newname: 'nickname',
  wait: 'wait',
  captcha: 'captcha',
  webcaptcha: 'webCaptcha',
  code: 'code',
  sms: 'sms',
  totp: 'totp',
  blocked: 'blocked',
  news: 'news',
  update: 'update',
};

const enterAnyTable: Enter = (world, socket, request) =>
  (request.attributes.tournamentId ? enterTournamentTable : enterTable)(world, socket, request);

const DOORS = {
  EnterLobby: enterLobby,
  EnterClanLobby: enterClan,
  EnterTable: enterAnyTable,
  EnterTournamentLobby: enterTournament,
};

function createWorld(options: PracticeOptions, player: typeof PLAYER): World {
  const accounts = new Accounts();
  accounts.add(player.name, player.password).avatar = 'avatar-owl';
  for (const [name, step] of Object.entries(STEP_PLAYERS)) accounts.add(name, player.password, step);
  for (const account of accounts.all) for (const { code, start } of WALLETS) account.cash[code] = start;
  for (const account of accounts.all) {
    account.tournamentMoney.USD = 60_00;
    account.tickets.push(...FIRST_TICKETS);
  }
  const pace = new Pace();
  pace.instant = options.instant ?? false;
  const sockets = new Set<GameSocket>();
  const world: World = {
    seed: options.seed ?? Date.now().toString(36),
    times: { turn: 15_000, bank: 30_000, buyIn: 60_000, ...options.times },
    pace,
    switches: new Switches(sockets),
    accounts,
    captcha: new Captcha(),
    features: { ...FEATURES, ...options.features },
    storage: new Storage(),
    sockets,
    tables: [],
    tournaments: [],
    clans: firstClans([...accounts.all][0]!),
    house: {},
    limits: new Limits(),
    jackpot: JACKPOT.start,
  };
  world.tables.push(
    ...(options.tables ?? [...TABLES, ...POOLS, ...OPEN_FACE_TABLES]).map(
      settings => new (settings.fastFold ? FastTable : Table)(world, settings),
    ),
  );
  for (const kind of options.tournaments ?? TOURNAMENTS) Tournament.announce(world, kind, world.tournaments);
  return world;
}

const OWN_NAMES = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/;

/** Starts the practice server. */
export async function startPractice(options: PracticeOptions = {}): Promise<Practice> {
  const { host = '127.0.0.1', player = PLAYER, frameSites = [] } = options;
  const world = createWorld(options, player);
  const [client, container] = [options.clientFolder, options.containerFolder].map(
    path => path && resolve(path),
  );
  // Otherwise another site could point its domain at this computer and act as this server's page.
  const isMeant = ({ headers }: IncomingMessage) =>
    options.host !== undefined || OWN_NAMES.test(headers.host ?? '');
  const server = createServer((request, response) => {
    if (isMeant(request)) void handleRequest(world, request, response, { client, container, frameSites });
    else response.writeHead(421).end('To open this server under another name, start it with --host.');
  });
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 256 * 1024 });
  const unanswered = new Set<Duplex>();
  const accept = (socket: OpenSocket) => void new GameSocket(world, socket, DOORS);
  server.on('upgrade', (request, socket, head) => {
    socket.on('error', () => socket.destroy());
    unanswered.add(socket);
    world.switches.carry(() => {
      unanswered.delete(socket);
      const [path, query] = (request.url ?? '').split('?');
      const code = new URLSearchParams(query).get('otp');
      const isCodeGood = code === null || !!world.accounts.useCode(code);
      if (path !== '/game' || !isMeant(request) || !isCodeGood) return void socket.destroy();
      sockets.handleUpgrade(request, socket, head, accept);
    });
  });
  await new Promise<void>((done, fail) => {
    server.once('error', fail);
    server.listen(options.port ?? 0, host, () => done());
  });
  const { port } = server.address() as AddressInfo;
  return {
    port,
    url: `http://${host === '0.0.0.0' ? 'localhost' : host}:${port}/`,
    player,
    world,
    switches: world.switches,
    accept,
    close: async () => {
      world.pace.close();
      for (const socket of sockets.clients) socket.terminate();
      for (const socket of unanswered) socket.destroy();
      server.closeAllConnections();
      await new Promise(done => server.close(done));
    },
  };
}
