// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import { Await } from '../../display/stage/Await';
import { holdServices } from '../../services/NetworkServices';
import { BoostBuyIn, type BuyChipsResult } from './BoostBuyIn';
import type { PageTable } from './TableController';

/** The buy-in is open at a fast-fold table that the player watches. */
async function open() {
  const joinGame = vi.fn();
  let ordered = '';
  const requests = { joinGame, afterAll: vi.fn() };
  const networks = {
    waitForSwap() {},
    clearWaitForSwap() {},
    orderEntry: (pool = '') => void (ordered = pool),
    isEntryOrdered: (pool: string) => pool === ordered,
    lobby: { connected: true, requests },
  };
  holdServices({ networks: networks as never });
  const balance = { getTargetBalance: () => ({ waitForInit: async () => {} }) };
  const network = {
    tableId: '7',
    details: { boostPoker: true, preferredKey: 'chips' },
    status: { mySeat: -1 },
    balance,
  };
  const externalAction = vi.fn();
  const layer = { addEvent() {}, removeEvent() {}, setSize() {}, destructor() {} };
  const interaction = { ...layer, showDialog: vi.fn(), hideDialog: vi.fn(), showSimpleMessage: vi.fn() };
  const ofTable = { ...layer, addChild: () => interaction };
  const table = { network, game: { externalAction, interaction: ofTable } } as unknown as PageTable;
  const buyIn = new BoostBuyIn([table], interaction as unknown as InteractionNode);
  await buyIn.open(table);
  const confirm = () =>
    buyIn.takeResult({ action: 'ok', tableId: '7', value: 5, entries: 1, mode: 'USD' } as BuyChipsResult);
  return { buyIn, table, network, networks, interaction, externalAction, requests, joinGame, confirm };
}

it.each([
  ['was refused with 030', (buyIn: BoostBuyIn) => buyIn.showRequestError({ code: '030', message: 'No' })],
  ['was refused with 056', (buyIn: BoostBuyIn) => buyIn.showRequestError({ code: '056', message: 'No' })],
  ['went with the line', (buyIn: BoostBuyIn) => buyIn.loseLine()],
])('a buy-in that %s gives the fast-fold table its button back', async (_what, end) => {
  const { buyIn, externalAction, confirm } = await open();
  buyIn.loseLine();
  expect(externalAction).not.toHaveBeenCalled();
  confirm();
  end(buyIn);
  expect(externalAction).toHaveBeenLastCalledWith('resetObserveState');
});

it.each([
  ['still only watches', {}, 1],
  ['is being seated by an earlier order', { tableId: '7@2' }, 0],
  ['has been seated by an earlier order', { status: { mySeat: 3 } }, 0],
])('who %s pays for one seat', async (_who, since, orders) => {
  const { network, interaction, joinGame, confirm } = await open();
  Object.assign(network, since);
  confirm();
  expect(joinGame).toHaveBeenCalledTimes(orders);
  expect(interaction.hideDialog).toHaveBeenCalledWith('DialogBuyChips');
});

it('an entry that is ordered is not offered again before the answer', async () => {
  const { buyIn, table, interaction, requests, confirm } = await open();
  confirm();
  vi.spyOn(Await, 'stop').mockResolvedValue(undefined as never);
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(1);
  // The error may be about another request.
  buyIn.showRequestError({ code: '030', message: 'No' });
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(1);
  requests.afterAll.mock.lastCall![0]();
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(2);
});

it.each([
  ['on a line that lives', 60_000, () => {}],
  ['that died with the line', 15_000, (buyIn: BoostBuyIn) => buyIn.loseLine()],
])('an order without an answer, %s, is free again after %i ms', async (_which, time, then) => {
  vi.useFakeTimers();
  const { buyIn, table, interaction, externalAction, confirm } = await open();
  confirm();
  then(buyIn);
  vi.advanceTimersByTime(time - 1);
  expect(interaction.showSimpleMessage).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  vi.useRealTimers();
  expect(interaction.showSimpleMessage.mock.calls[0]![2]).toContain('STR_LOBBY_ORDER_NO_ANSWER');
  expect(externalAction).toHaveBeenLastCalledWith('resetObserveState');
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(2);
});

it.each([
  ['lost with the line', '7', ['resetObserveState'], 1],
  ['taken as the line died', undefined, [], 0],
])('an order that was %s is settled as soon as the line is back', async (_what, ordered, told, warnings) => {
  const { buyIn, networks, interaction, externalAction, requests, confirm } = await open();
  confirm();
  buyIn.loseLine();
  buyIn.regainLine();
  expect(interaction.showSimpleMessage).not.toHaveBeenCalled();
  // The list of the player's tables opens the one that he has got.
  networks.orderEntry(ordered);
  externalAction.mockClear();
  requests.afterAll.mock.lastCall![0]();
  expect(externalAction.mock.calls.flat()).toEqual(told);
  expect(interaction.showSimpleMessage).toHaveBeenCalledTimes(warnings);
});

it('who buys in without a line hears that nothing was ordered', async () => {
  const { networks, interaction, joinGame, confirm } = await open();
  networks.lobby.connected = false;
  confirm();
  expect(joinGame).not.toHaveBeenCalled();
  expect(interaction.showSimpleMessage.mock.calls[0]![2]).toContain('STR_TLOBBY_ORDER_LOST');
});
