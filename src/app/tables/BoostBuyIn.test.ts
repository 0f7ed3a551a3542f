// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { parseXML } from '../../core/xml/parseXML';
import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import { Await } from '../../display/stage/Await';
import { holdServices } from '../../services/NetworkServices';
import { LineOrders } from '../../sessions/LineOrders';
import { BoostBuyIn, type BuyChipsResult } from './BoostBuyIn';
import type { PageTable } from './TableController';

/** The buy-in is open at a fast-fold table that the player watches. */
async function open() {
  const joinGame = vi.fn();
  const line = Object.assign(new EventCaller(), { connected: true, afterAnswers: vi.fn() });
  const userTables = new ArrayCollection<{ id: string }>();
  const lobby = Object.assign(line, {
    requests: { joinGame },
    userTables,
    refreshMyGames() {},
    orders: new LineOrders(line),
  });
  const networks = { waitForSwap() {}, clearWaitForSwap() {}, tables: [], lobby };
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
    lobby,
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
  const { buyIn, table, interaction, lobby, confirm } = await open();
  confirm();
  vi.spyOn(Await, 'stop').mockResolvedValue(undefined as never);
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(1);
  // The error may be about another request.
  lobby.callEvent('net_asynch_data', parseXML('<Error code="030"/>'));
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(1);
  lobby.afterAnswers.mock.lastCall![0]();
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(2);
});

it.each([
  ['was never taken', [], ['ORDER_UNKNOWN', 'ORDER_LOST']],
  ['has brought a seat', [{ id: '7' }], ['ORDER_UNKNOWN']],
])('of an order without an answer a list tells after a minute that it %s', async (_what, rows, notices) => {
  vi.useFakeTimers();
  const { buyIn, table, interaction, lobby, confirm } = await open();
  confirm();
  vi.advanceTimersByTime(59_999);
  expect(interaction.showSimpleMessage).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  vi.useRealTimers();
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(1);
  lobby.userTables.source = rows;
  lobby.orders.takeList('MyTables');
  const told = interaction.showSimpleMessage.mock.calls.map(([, , text]) => text);
  expect(new Set(told)).toEqual(new Set(notices.map(key => `{locale|STR_TLOBBY_${key}}`)));
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(2);
});

it.each([
  ['lost with the line', [], ['resetObserveState'], ['ORDER_LOST']],
  ['taken as the line died', [{ id: '7' }], [], []],
])('an order that was %s is settled as soon as the line is back', async (_what, rows, told, notices) => {
  const { buyIn, interaction, externalAction, lobby, confirm } = await open();
  confirm();
  lobby.connected = false;
  lobby.callEvent('connection_lost');
  buyIn.loseLine();
  externalAction.mockClear();
  lobby.connected = true;
  lobby.userTables.source = rows;
  lobby.orders.takeList('MyTables');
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
