// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { Subscriptions } from '../../core/events/Subscriptions';
import { BackList } from '../../display/input/BackList';
import { Resolution } from '../../display/stage/Resolution';
import { QuickSeatHost } from './QuickSeatHost';

it('leaves nothing for back to close when a tile was refused before its panel came', async () => {
  const back = new BackList();
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(back);
  const panel = Object.assign(new EventCaller(), {
    visible: false,
    show: vi.fn(),
    hide: () => panel.callEvent('hide'),
  });
  const lobby = { balance: new EventCaller(), unsubscribeQuickSeatGamesList: vi.fn() };
  const page = { setWaiting: vi.fn() };
  const host = new QuickSeatHost(panel as never, lobby as never, page as never, vi.fn());
  host.start(new Subscriptions(), {} as never);
  await host.onTile({ data: { id: 'any', type: 'SMART_TILE' } });
  expect(back.size).toBe(1);
  host.forgetTile();
  expect(back.size).toBe(0);
});

it('asks again what can be spent when the wallets change under an open panel', () => {
  const panel = Object.assign(new EventCaller(), { visible: false, wallet: undefined as string | undefined });
  const requestTargetBalance = vi.fn();
  const balance = Object.assign(new EventCaller(), { requestTargetBalance });
  const host = new QuickSeatHost(panel as never, { balance } as never, {} as never, vi.fn());
  host.start(new Subscriptions(), {} as never);
  balance.callEvent('change');
  panel.wallet = 'USD';
  // The answer itself must not lead to the next question.
  balance.callEvent('change', {});
  expect(requestTargetBalance).not.toHaveBeenCalled();
  balance.callEvent('change');
  expect(requestTargetBalance).toHaveBeenCalledExactlyOnceWith('QUICK_SEAT', 'USD', 'USD', true);
});
