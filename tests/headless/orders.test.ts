import { expect, it } from 'vitest';
import { until } from '../../src/net/connection/testPeer';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { LineOrders, Order } from '../../src/sessions/LineOrders';
import { seatOrder, seatsIn } from '../../src/sessions/lobby/tableOrders';
import { entryOrder } from '../../src/sessions/tournament/entryOrder';
import { Visit } from './testVisit';

const TOURNAMENT = '2002';
const visit = new Visit();

/** Orders as a screen does. Collects what the player is told. */
function place(orders: LineOrders, order: Omit<Order, 'tell'>, send: () => unknown): string[] {
  const news: string[] = [];
  if (orders.place({ ...order, tell: each => void news.push(each) })) send();
  return news;
}

async function openTournament() {
  await visit.enter();
  const network = NetworkServices.networks.openTournament(TOURNAMENT)!;
  await until(() => network.active);
  await visit.pass(2000);
  const register = () =>
    place(network.orders, entryOrder(network, TOURNAMENT), () =>
      network.registerTournamentPlayer(TOURNAMENT, 'BALANCE'),
    );
  return { network, register };
}

const requests = () => visit.frames.filter(frame => frame.startsWith('<RegisterTournament')).length;

it('an entry that is confirmed slowly is paid once, however often the details come before', async () => {
  const { network, register } = await openTournament();
  visit.practice.switches.slow.RegisterTournamentPlayer = 40_000;
  register();
  await visit.pass(35_000);
  const again = register();
  expect([again, requests()]).toEqual([['open'], 1]);
  await visit.pass(10_000);
  expect([again, network.entryIds.length]).toEqual([['open', 'answered'], 1]);
});

it.each(['missing', 'found'])(
  'an entry whose answer went with the line is %s once that is back',
  async how => {
    const { network, register } = await openTournament();
    const { switches, world } = visit.practice;
    const [account] = world.accounts.all;
    const entered = () => world.tournaments.some(one => one.settings.id === TOURNAMENT && one.has(account!));
    const line = [...world.sockets].find(({ session }) => session?.place === 'tournament')!;
    if (how === 'found') line.send = () => {};
    else switches.slow.RegisterTournamentPlayer = 60_000;
    const news = register();
    if (how === 'found') await until(entered);
    switches.drop({ place: 'tournament' });
    await until(() => !network.connected);
    const again = register();
    expect([news, again]).toEqual([['lost'], ['lost']]);
    await visit.pass(5000);
    expect([again, entered(), requests()]).toEqual([['lost', how], how === 'found', 1]);
    register();
    expect(requests()).toBe(2);
  },
);

it('an order for seats ends with the list of the next line, not with one that was asked for before it', async () => {
  const lobby = await visit.enter();
  visit.practice.switches.slow.JoinGame = 100_000;
  const news = place(lobby.orders, seatOrder(lobby, '1'), () => lobby.requests.joinGame('1', 5, 1, ''));
  await lobby.refreshMyGames();
  expect(lobby.orders.find(seatsIn('1'))?.state).toBe('open');
  visit.practice.switches.drop({ place: 'lobby' });
  await until(() => !lobby.connected);
  await visit.pass(5000);
  expect(news).toEqual(['lost', 'missing']);
});

it('neither an error for something else nor a way elsewhere lets an order be paid twice', async () => {
  const { network, register } = await openTournament();
  const { networks } = NetworkServices;
  const { switches } = visit.practice;
  switches.slow.RegisterTournamentPlayer = 20_000;
  register();
  for (const code of ['024', '003'])
    switches.sendFrame(`<Error code="${code}" description="No such buddy"/>`, { place: 'tournament' });
  await visit.pass(5000);
  networks.stopTournament(TOURNAMENT);
  expect(networks.openTournament(TOURNAMENT)).toBe(network);
  expect([register(), requests()]).toEqual([['lost'], 1]);
  await visit.pass(20_000);
  expect([network.destroyed, networks.tournaments]).toEqual([true, []]);
});

it("a windfall's entry stays open whatever the lobby tells of another tournament", async () => {
  const { orders } = await visit.enter();
  const windfall = { entryIds: [], entriesList: 'MyTournaments', orders } as never;
  const register = () => place(orders, entryOrder(windfall, '7'), () => {});
  register();
  await visit.tell('<TournamentPlayerRegistered tournamentId="2002"/>');
  expect(register()).toEqual(['open']);
});

it('an entry to which the server only says that it has failed locks nothing, and can be ordered again', async () => {
  const { register } = await openTournament();
  const { switches } = visit.practice;
  switches.slow.RegisterTournamentPlayer = 100_000;
  const news = register();
  switches.sendFrame('<Error code="003" description="Unknown"/>', { place: 'tournament' });
  await visit.pass(1000);
  // Not "open", for which a screen locks the input.
  const again = register();
  expect([news, again, requests()]).toEqual([['lost'], ['lost'], 1]);
  await visit.pass(62_000);
  expect(again).toEqual(['lost', 'lost', 'missing']);
  register();
  expect(requests()).toBe(2);
});

it("a clan's line waits for the transfer that is under way on it, unless the player is back there by then", async () => {
  await visit.enter();
  const { networks } = NetworkServices;
  const open = async () => {
    const clan = networks.openClan('20418')!;
    await until(() => clan.opened);
    place(clan.orders, { name: 'transfer', paid: true, answer: 'MoneyTransferred' }, () =>
      clan.requestTransferMoney(clan.membersList.getItemAt(0).id, '5'),
    );
    return clan;
  };
  visit.practice.switches.slow.TransferMoney = 10_000;
  for (const isBack of [true, false]) {
    const clan = await open();
    networks.stopClans();
    if (isBack) clan.addQueueHandler(visit);
    await visit.pass(12_000);
    expect([clan.orders.isOpen, clan.destroyed]).toEqual([false, !isBack]);
    clan.removeQueueHandler(visit);
  }
});

it.each([
  ['029', 'refused'],
  ['002', 'unanswered'],
])('a line that the server ends with %s leaves what was ordered on it %s', async (code, how) => {
  const { network, register } = await openTournament();
  const { networks } = NetworkServices;
  const { switches } = visit.practice;
  switches.slow.RegisterTournamentPlayer = 20_000;
  const news = register();
  networks.stopTournament(TOURNAMENT);
  switches.sendFrame(`<Error code="${code}" description="Gone"/>`, { place: 'tournament' });
  await visit.pass(100);
  expect([news, network.destroyed, networks.tournaments]).toEqual([[how], true, []]);
});
