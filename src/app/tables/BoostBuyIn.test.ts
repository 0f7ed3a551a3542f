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
  const interaction = {
    ...layer,
    showDialog: vi.fn(),
    hideDialog: vi.fn(),
    showSimpleMessage: vi.fn(),
    hideMessage: vi.fn(),
  };
  const ofTable = { ...layer, addChild: () => interaction };
  const table = { network, game: { externalAction, interaction: ofTable } } as unknown as PageTable;
  const tables = [table];
  const buyIn = new BoostBuyIn(tables, interaction as unknown as InteractionNode);
  await buyIn.open(table);
  const confirm = () =>
    buyIn.takeResult({ action: 'ok', tableId: '7', value: 5, entries: 1, mode: 'USD' } as BuyChipsResult);
  return {
    buyIn,
    table,
    tables,
    network,
    networks,
    interaction,
    externalAction,
    requests,
    joinGame,
    confirm,
  };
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

it('an order without an answer is free again after a minute', async () => {
  vi.useFakeTimers();
  const { buyIn, table, interaction, externalAction, confirm } = await open();
  confirm();
  vi.advanceTimersByTime(59_999);
  expect(interaction.showSimpleMessage).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  vi.useRealTimers();
  expect(interaction.showSimpleMessage.mock.calls[0]![2]).toContain('STR_LOBBY_ORDER_NO_ANSWER');
  expect(externalAction).toHaveBeenLastCalledWith('resetObserveState');
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(2);
});

it.each([
  ['lost with the line', '7', ['resetObserveState'], ['ORDER_UNKNOWN', 'ORDER_LOST']],
  ['taken as the line died', undefined, [], ['ORDER_UNKNOWN']],
])('an order that was %s is settled as soon as the line is back', async (_what, ordered, told, notices) => {
  const { buyIn, networks, interaction, externalAction, requests, confirm } = await open();
  confirm();
  buyIn.loseLine();
  buyIn.regainLine();
  expect(interaction.hideMessage).not.toHaveBeenCalled();
  // The list of the player's tables opens the one that he has got.
  networks.orderEntry(ordered);
  externalAction.mockClear();
  requests.afterAll.mock.lastCall![0]();
  expect(externalAction.mock.calls.flat()).toEqual(told);
  expect(interaction.hideMessage).toHaveBeenCalledWith('entries');
  expect(interaction.showSimpleMessage.mock.calls.map(([, , text]) => text)).toEqual(
    notices.map(key => `{locale|STR_TLOBBY_${key}}`),
  );
});

it('the buy-in at another table takes the place of the one that the player was called away from', async () => {
  const { buyIn, table, tables, externalAction } = await open();
  const second = { ...table, game: { ...table.game, externalAction: vi.fn() } } as unknown as PageTable;
  tables.push(second);
  await buyIn.open(second);
  expect(externalAction).toHaveBeenLastCalledWith('resetObserveState');
  expect(buyIn.owner).toBe(second);
});

it('who buys in without a line hears that nothing was ordered', async () => {
  const { networks, interaction, joinGame, confirm } = await open();
  networks.lobby.connected = false;
  confirm();
  expect(joinGame).not.toHaveBeenCalled();
  expect(interaction.showSimpleMessage.mock.calls[0]![2]).toContain('STR_TLOBBY_ORDER_LOST');
});
