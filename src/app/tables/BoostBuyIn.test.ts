// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import { holdServices } from '../../services/NetworkServices';
import { BoostBuyIn, type BuyChipsResult } from './BoostBuyIn';
import type { PageTable } from './TableController';

it.each(['030', '056'])('a refused buy-in gives the fast-fold table its button back: %s', async code => {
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
  buyIn.takeResult({ action: 'ok', tableId: '7', value: 5, entries: 1, mode: 'USD' } as BuyChipsResult);
  buyIn.showRequestError({ code, message: 'No' });
  expect(externalAction).toHaveBeenLastCalledWith('resetObserveState');
});
