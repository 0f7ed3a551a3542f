/*
 * Checks that a player can't pay twice for the same thing. An entry or a seat is placed as an
 * order under a key, and while that order is open, another one with the same key is refused. The
 * tests delay or lose the server's answer and pass time with `visit`, then check when the order
 * ends.
 */
import { expect, it } from 'vitest';
import { until } from '../../src/net/connection/testPeer';
import { NetworkServices } from '../../src/services/NetworkServices';
import { answersEntry, answersSeats } from '../../src/sessions/PaidOrders';
import { Visit } from './testVisit';

const TOURNAMENT = '2002';
const visit = new Visit();

const requests = () => visit.frames.filter(frame => frame.startsWith('<RegisterTournament')).length;

/** Opens the page of a tournament. `register` does the same as its screen. */
async function openTournament() {
  const network = NetworkServices.networks.openTournament(TOURNAMENT)!;
  await until(() => network.active);
  await visit.pass(2000);
  // The request is sent only if the order was accepted. The connection is read at each call, so a
  // register after a reconnection uses the current one.
  const register = () => {
    const { orderConnection, orderRefusals } = network;
    const { orders } = NetworkServices.networks;
    const placed = orders.place(TOURNAMENT, orderConnection, answersEntry(TOURNAMENT), orderRefusals);
    if (placed) network.registerTournamentPlayer(TOURNAMENT, 'BALANCE');
    return placed;
  };
  return { network, register };
}

it('a slowly confirmed entry is paid once, even if the player leaves the page and comes back', async () => {
  await visit.enter();
  const { networks } = NetworkServices;
  visit.practice.switches.slow.RegisterTournamentPlayer = 30_000;
  expect((await openTournament()).register()).toBe(true);
  // The page's network ends here, but the orders belong to `networks` and outlive it.
  networks.stopTournament(TOURNAMENT);
  const { network, register } = await openTournament();
  await visit.pass(35_000);
  // `register` runs first, so a second request would show up in the count beside it. The entry is
  // already visible after 30 seconds, yet the order is still open.
  expect([register(), requests(), network.entriesNumber]).toEqual([false, 1, 1]);
  await visit.pass(25_000);
  expect(networks.orders.isOpen(TOURNAMENT)).toBe(false);
});

it.each([
  ['has received', 1],
  ['has not received', 0],
])(
  'an entry that the server %s before a disconnection stays open until the page shows the result',
  async (_how, entries) => {
    await visit.enter();
    const { switches, world } = visit.practice;
    const { network, register } = await openTournament();
    const [account] = world.accounts.all;
    const entered = () => world.tournaments.some(one => one.settings.id === TOURNAMENT && one.has(account!));
    // In the first case the server handles the entry, but its answers no longer reach the page. In
    // the other, the request is still waiting when the connection drops.
    if (entries) [...world.sockets].find(({ session }) => session?.place === 'tournament')!.send = () => {};
    else switches.slow.RegisterTournamentPlayer = 60_000;
    register();
    if (entries) await until(entered);
    switches.drop({ place: 'tournament' });
    // Without this wait, the next one would be satisfied by the old connection.
    await until(() => !network.connected);
    await until(() => network.connected);
    await visit.pass(3000);
    expect(register()).toBe(false);
    await visit.pass(2000);
    expect([network.entriesNumber, NetworkServices.networks.orders.isOpen(TOURNAMENT)]).toEqual([
      entries,
      false,
    ]);
  },
);

it('an order for seats ignores errors of other requests, and ends when the table opens', async () => {
  const lobby = await visit.enter();
  const { orders } = NetworkServices.networks;
  // The checks lie on both sides of this delay: the order is open after 2900 ms and closed after
  // 3400 ms.
  visit.practice.switches.slow.JoinGame = 3000;
  orders.place('seats', lobby, answersSeats());
  const { id, minBuyIn } = visit.practice.world.tables[0]!.settings;
  lobby.requests.joinGame(id, minBuyIn / 100, 1, '');
  await visit.tell('<Error code="024" description="No such buddy"/>');
  await visit.pass(2900);
  expect(orders.isOpen('seats')).toBe(true);
  await visit.pass(500);
  expect(orders.isOpen('seats')).toBe(false);
});
