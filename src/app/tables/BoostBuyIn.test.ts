// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import { holdServices } from '../../services/NetworkServices';
import { BoostBuyIn, type BuyChipsResult } from './BoostBuyIn';
import type { PageTable } from './TableController';

it.each([
  ['was refused with 030', (buyIn: BoostBuyIn) => buyIn.showRequestError({ code: '030', message: 'No' })],
  ['was refused with 056', (buyIn: BoostBuyIn) => buyIn.showRequestError({ code: '056', message: 'No' })],
  ['went with the line', (buyIn: BoostBuyIn) => buyIn.loseLine()],
])('a buy-in that %s gives the fast-fold table its button back', async (_what, end) => {
  const networks = {
    waitForSwap() {},
    clearWaitForSwap() {},
    lobby: { connected: true, requests: { joinGame() {} } },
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
  const interaction = { showDialog() {}, hideDialog() {}, showSimpleMessage() {} };
  const table = { network, game: { externalAction } } as unknown as PageTable;
  const buyIn = new BoostBuyIn([table], interaction as unknown as InteractionNode);
  await buyIn.open(table);
  buyIn.loseLine();
  expect(externalAction).not.toHaveBeenCalled();
  buyIn.takeResult({ action: 'ok', tableId: '7', value: 5, entries: 1, mode: 'USD' } as BuyChipsResult);
  end(buyIn);
  expect(externalAction).toHaveBeenLastCalledWith('resetObserveState');
});
