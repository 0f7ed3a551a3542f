import type { Random } from '../../practice/Random';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { BlindClient } from './BlindClient';
import type { HallTable } from './GameHall';

const SECOND = 1000;
/** Time after which the client gives up a table that it can't reach. */
const GIVEN_UP_MS = 75 * SECOND;

/** Returns false if the event is not possible now. */
type HallEvent = (client: BlindClient, random: Random) => unknown;

export const way = (random: Random): Partial<HallTable> => ({
  opensAfter: random.pick([0, 0, 2, 10, 60]) * SECOND,
  refuses: !random.below(10),
});

/** An event at one of the tables that fit. */
const atTable =
  (fits: (table: HallTable) => unknown, happen: (client: BlindClient, table: HallTable) => void): HallEvent =>
  (client, random) => {
    const tables = client.hall.tables.filter(fits);
    if (!tables.length) return false;
    const table = random.pick(tables);
    client.note(`(${table.id})`);
    happen(client, table);
    return true;
  };

/** Makes a table unreachable until the client gives it up. Then the server opens the table again. */
export async function giveUp(
  client: BlindClient,
  table: HallTable,
  later: Partial<HallTable>,
): Promise<boolean> {
  const { hall, line } = client;
  // Otherwise, the client could lose its lobby, too.
  const isWell = line.isQuiet && line.sockets.every(({ silent }) => !silent);
  if (!isWell) return false;
  hall.hurryLobby();
  // The client may have given up the lobby just before its answer arrived.
  await client.pass(SECOND / 10);
  if (!NetworkServices.networks.lobby?.connected) return false;
  client.note(`(${table.id})`);
  line.full = true;
  hall.breakLines(table);
  await client.pass(GIVEN_UP_MS);
  line.full = false;
  Object.assign(table, later);
  hall.breakLines();
  return true;
}

/** Events at the tables, and on the connections to them. */
export const HALL_EVENTS: Readonly<Record<string, HallEvent>> = {
  'a table opens': ({ hall }, random) =>
    !hall.isFull && hall.add(false, { ...way(random), seated: random.below(2) > 0 }),
  'a tournament begins': ({ hall }, random) => !hall.isFull && hall.add(true, way(random)),
  'a turn begins': atTable(
    ({ seated, turn }) => seated && !turn,
    ({ hall }, table) => hall.beginTurn(table),
  ),
  'a table closes': atTable(
    () => true,
    ({ hall }, table) => hall.close(table),
  ),
  'a tournament moves the player': atTable(
    ({ tournamentId }) => tournamentId,
    ({ hall }, table) => hall.move(table),
  ),
  'a table accepts the player after a refusal': atTable(
    ({ hasRefused }) => hasRefused,
    ({ hall }, table) => hall.invite(table),
  ),
  "a table can't be reached for a long time, and opens again": async (client, random) => {
    const tables = client.hall.tables.filter(table => client.hall.linesTo(table).length);
    return tables.length && giveUp(client, random.pick(tables), way(random));
  },
  'all connections break': ({ line }) => {
    line.cut();
    return true;
  },
  'a connection breaks': ({ line }, random) => {
    if (line.sockets.length) line.cut([random.pick(line.sockets)]);
    return line.sockets.length;
  },
  'nobody can connect': ({ line }) => {
    if (line.down) return false;
    line.cut();
    return (line.down = true);
  },
  'a connection is silent': ({ line }, random) => {
    const sockets = line.sockets.filter(({ silent }) => !silent);
    return sockets.length && (random.pick(sockets).silent = true);
  },
  'nothing arrives': ({ line }) => !line.silent && (line.silent = true),
  'the connection is slow': ({ line }, random) => !line.lag && (line.lag = random.pick([300, 1500])),
  'the connection works again': ({ line }) => {
    if (!line.down && !line.silent && !line.lag) return false;
    line.down = line.silent = false;
    line.lag = 0;
    return true;
  },
  'the lobby is slow': ({ hall }, random) =>
    !hall.lobbyDelay && (hall.lobbyDelay = random.pick([1, 3, 6, 3600]) * SECOND),
  'the lobby is quick': ({ hall }) => {
    if (!hall.lobbyDelay) return false;
    hall.hurryLobby();
    return true;
  },
};
