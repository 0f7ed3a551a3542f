// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { Subscriptions } from '../../core/events/Subscriptions';
import { parseXML } from '../../core/xml/parseXML';
import { ClientPermissions } from '../../data/ClientPermissions';
import { BackList } from '../../display/input/BackList';
import { Resolution } from '../../display/stage/Resolution';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { QuickSeatHost } from './QuickSeatHost';

/**
 * Creates a host after a tap on a tile whose panel has not opened yet. For a wizard, the dialog for limits is
 * open.
 */
async function tap(type: string) {
  // The host adds itself to Resolution.back, so a list of its own for this test shows how many
  // things the back button could close.
  const back = new BackList();
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(back);
  vi.spyOn(ClientPermissions, 'checkPermission').mockReturnValue(true);
  // The panel stays invisible even after show, so the host treats it as not opened yet. Its hide
  // raises "hide", which makes the host leave the back list and end the subscription of the games
  // list.
  const panel = Object.assign(new EventCaller(), {
    visible: false,
    show: vi.fn(),
    hide: () => panel.callEvent('hide'),
    // The panel is still closing, and this completes it.
    interrupt: () => panel.callEvent('hide'),
  });
  const requests = {
    getQuickSeatGamesList: vi.fn(),
    // An empty record is enough here: the lobby's limits are already an object, so askLimits goes
    // on to show the dialog.
    getLimits: () => Promise.resolve({}),
    setLimits: vi.fn(),
    getQuickSeatWizardData: vi.fn(),
  };
  const lobby = Object.assign(new EventCaller(), {
    balance: new EventCaller(),
    limits: {},
    parseLimits: vi.fn(),
    requests,
    refreshed: '',
    // Holds the id of the subscribed list, and is empty again after the unsubscription, so the
    // tests can see which of the two calls came last.
    subscribeQuickSeatGamesList: (id: string) => (lobby.refreshed = id),
    unsubscribeQuickSeatGamesList: () => (lobby.refreshed = ''),
  });
  const dialogs = new Set<string>();
  const interaction = {
    isDialogOpened: (id: string) => dialogs.has(id),
    showDialog: ({ id }: { id: string }) => dialogs.add(id),
    hideDialog: (id: string) => dialogs.delete(id),
  };
  const page = { setWaiting: vi.fn(), interaction };
  // The callback may name the host before it is assigned, because it runs later, after a refusal
  // of the limits.
  const host = new QuickSeatHost(panel as never, lobby as never, page as never, () => host.forgetTile());
  host.start(new Subscriptions(), {} as never);
  // This tile opens nothing.
  await host.onTile({ data: { id: 'other', type: 'SMART_TILE' } });
  expect(back.size).toBe(0);
  await host.onTile({ data: { id: 'any', type } });
  expect(back.size).toBe(1);
  return { host, back, lobby, requests, dialogs };
}

it('leaves nothing for the back button to close if the server refuses a tile before its panel opens', async () => {
  const { host, back } = await tap('GAMES_LIST');
  // No dialog for limits is open for a games list, so the invisible panel is hidden, and its
  // "hide" event removes the host from the back list.
  host.forgetTile();
  expect(back.size).toBe(0);
});

it('refreshes the list of a tile that was tapped while the panel closed', async () => {
  const { lobby } = await tap('GAMES_LIST');
  // onTile interrupts the closing panel before it requests the block. In the opposite order, the
  // "hide" event would end the new subscription and leave this empty.
  expect(lobby.refreshed).toBe('any');
});

it('opens the panel if the limits are accepted at the second try, and forgets it when the dialog closes', async () => {
  const { host, back, requests, dialogs } = await tap('WIZARD');
  // Code 030 isn't the one for changed limits, so the refusal goes to the host's error callback.
  // That calls forgetTile, which keeps the panel because the dialog is still open.
  requests.setLimits.mockRejectedValueOnce(parseXML('<Error code="030"/>'));
  const accept = () => host.onLimits({ action: 'ok', tableId: 'any' } as never);
  await accept();
  expect([back.size, dialogs.size]).toEqual([1, 1]);
  // A double tap.
  await Promise.all([accept(), accept()]);
  // The first call sets its flag before it waits for the server, so the second one returns at once
  // and sends nothing.
  expect(requests.getQuickSeatWizardData).toHaveBeenCalledExactlyOnceWith('any');
  expect([back.size, dialogs.size]).toEqual([1, 0]);
  // "close" forgets the panel directly, without asking whether the dialog is open.
  await host.onLimits({ action: 'close' } as never);
  expect(back.size).toBe(0);
});

it('requests the balance again when the wallets change under an open panel, or when the connection is back', () => {
  const panel = Object.assign(new EventCaller(), { visible: false, wallet: undefined as string | undefined });
  const requestTargetBalance = vi.fn();
  const balance = Object.assign(new EventCaller(), { requestTargetBalance });
  const lobby = Object.assign(new EventCaller(), { balance });
  const host = new QuickSeatHost(panel as never, lobby as never, {} as never, vi.fn());
  host.start(new Subscriptions(), {} as never);
  // The panel has no wallet yet, so there is no balance to ask for.
  balance.callEvent('change');
  panel.wallet = 'USD';
  // The answer itself must not cause the next request.
  balance.callEvent('change', {});
  expect(requestTargetBalance).not.toHaveBeenCalled();
  balance.callEvent('change');
  expect(requestTargetBalance).toHaveBeenCalledExactlyOnceWith('QUICK_SEAT', 'USD', 'USD', true);
  lobby.callEvent(NetworkCall.OPEN);
  // One request comes from the changed wallets, and one from the connection that opened again.
  expect(requestTargetBalance).toHaveBeenCalledTimes(2);
});
