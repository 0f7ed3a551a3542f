// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { parseXML } from '../../core/xml/parseXML';
import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import { Await } from '../../display/stage/Await';
import { holdServices } from '../../services/NetworkServices';
import { PaidOrders } from '../../sessions/PaidOrders';
import { BoostBuyIn, type BuyChipsResult } from './BoostBuyIn';
import type { PageTable } from './TableController';

/** Opens the buy-in at a fast-fold table where the player only watches. */
async function open() {
  const joinGame = vi.fn();
  const connection = { connected: true, afterAnswers: vi.fn(), requests: { joinGame } };
  const lobby = Object.assign(new EventCaller(), connection);
  // The orders are a real PaidOrders, so the lock against a second order works as in the program,
  // while the rest of the networks is stubbed.
  const networks = { waitForSwap() {}, clearWaitForSwap() {}, tables: [], lobby, orders: new PaidOrders() };
  holdServices({ networks: networks as never });
  const balance = { getTargetBalance: () => ({ waitForInit: async () => {} }) };
  // There is no `maxEntriesPerPlayer`, so the default number of entries applies and the dialog
  // opens.
  const network = {
    tableId: '7',
    details: { boostPoker: true, preferredKey: 'chips' },
    status: { mySeat: -1 },
    balance,
  };
  const externalAction = vi.fn();
  const interaction = {
    showDialog: vi.fn(),
    hideDialog: vi.fn(),
    showSimpleMessage: vi.fn(),
    hideMessage: vi.fn(),
  };
  const table = { network, game: { externalAction } } as unknown as PageTable;
  const buyIn = new BoostBuyIn([table], interaction as unknown as InteractionNode);
  await buyIn.open(table);
  // Without a group id the order goes through `joinGame`, and its pool is table 7.
  const confirm = () =>
    buyIn.takeResult({ action: 'ok', tableId: '7', value: 5, entries: 1, mode: 'USD' } as BuyChipsResult);
  return { buyIn, table, network, interaction, externalAction, lobby, joinGame, confirm };
}

// Each case ends the wait for an answer in another way, and each must lead to the same action at
// the table.
it.each([
  ['was refused with 030', (buyIn: BoostBuyIn) => buyIn.showRequestError({ code: '030', message: 'No' })],
  ['was refused with 056', (buyIn: BoostBuyIn) => buyIn.showRequestError({ code: '056', message: 'No' })],
  ['was lost with the connection', (buyIn: BoostBuyIn) => buyIn.offerJoinAgain()],
  ['has no answer', () => vi.advanceTimersByTime(15_000)],
])('a buy-in that %s shows the button of the fast-fold table again', async (_what, end) => {
  // Must come before the order, whose time limit would otherwise run on the real clock.
  vi.useFakeTimers();
  const { buyIn, externalAction, confirm } = await open();
  // The dialog is still open and the table is its owner, so it is left out. Confirming clears the
  // owner, after which the same call reaches the table.
  buyIn.offerJoinAgain();
  expect(externalAction).not.toHaveBeenCalled();
  confirm();
  end(buyIn);
  // Looks at the last call, because confirming has already sent the table an action of its own.
  expect(externalAction).toHaveBeenLastCalledWith('resetObserveState');
});

it.each([
  ['still only watches', {}, 1],
  ['is being seated by an earlier order', { tableId: '7@2' }, 0],
  ['has been seated by an earlier order', { status: { mySeat: 3 } }, 0],
])('a player who %s pays for one seat', async (_who, since, orders) => {
  const { network, interaction, joinGame, confirm } = await open();
  // Changes the network after the dialog has opened with table id "7". Either a different id or a
  // seat above -1 then counts as a seat gained, and nothing is ordered, though the dialog still
  // closes.
  Object.assign(network, since);
  confirm();
  expect(joinGame).toHaveBeenCalledTimes(orders);
  expect(interaction.hideDialog).toHaveBeenCalledWith('DialogBuyChips');
});

it('an ordered entry is not offered again before the answer', async () => {
  const { buyIn, table, interaction, lobby, confirm } = await open();
  confirm();
  // A refused opening waits for Await.stop before it resets the table, so the stub lets the next
  // `open` finish.
  vi.spyOn(Await, 'stop').mockResolvedValue(undefined as never);
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(1);
  // The error may belong to another request.
  lobby.callEvent('net_asynch_data', parseXML('<Error code="030"/>'));
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(1);
  // Runs the callback last handed to `afterAnswers`. This, and not the error above, frees the pool
  // for another dialog.
  lobby.afterAnswers.mock.lastCall![0]();
  await buyIn.open(table);
  expect(interaction.showDialog).toHaveBeenCalledTimes(2);
});

it('a buy-in without a connection orders nothing, and tells the player', async () => {
  const { lobby, interaction, joinGame, confirm } = await open();
  // The connection goes after the dialog has opened, so the check when ordering has to notice it.
  lobby.connected = false;
  confirm();
  expect(joinGame).not.toHaveBeenCalled();
  // Index 2 is the message text, after the id and the state.
  expect(interaction.showSimpleMessage.mock.calls[0]![2]).toContain('STR_NETWORK_ERROR');
});
