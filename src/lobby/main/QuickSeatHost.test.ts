// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QuickSeatHost } from './QuickSeatHost';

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
