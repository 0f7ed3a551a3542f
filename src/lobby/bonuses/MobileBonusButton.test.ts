// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { tap, useControls } from '../../controls/testControls';
import { EventCaller } from '../../core/events/EventCaller';
import { XPath } from '../../core/xml/XPath';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { holdServices } from '../../services/NetworkServices';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import { MobileBonusButton } from './MobileBonusButton';

const scene = useControls();

it.each([
  [LobbyNetworkCall.RECEIVE_UNSEEN_PROMO_USAGES, {}],
  [NetworkCall.REQUEST_ERROR, {}],
  [NetworkCall.ASYNCH_DATA, XPath.packData('Error', {})],
  [NetworkCall.CONNECTION_LOST, {}],
])('after a request was sent, the button is disabled until "%s"', (event, data) => {
  // The first `send` returns false and later ones return true, so one mock covers both a refused
  // and an accepted request.
  const lobby = Object.assign(new EventCaller(), { send: vi.fn(() => true).mockReturnValueOnce(false) });
  holdServices({ networks: Object({ lobby, hasUnseenBonus: true }) });
  const button = scene.show(new MobileBonusButton(), { theme: 'com' });
  button.create();
  tap(button);
  expect(button.enabled).toBe(true);
  tap(button);
  tap(button);
  // The first tap's send was refused, which leaves the button enabled. The second is accepted and
  // disables it, so the third tap sends nothing and the count stays at 2.
  expect([button.enabled, lobby.send.mock.calls.length]).toEqual([false, 2]);
  lobby.callEvent(event, data);
  tap(button);
  // A third send proves that the event has enabled the button again.
  expect(lobby.send).toHaveBeenCalledTimes(3);
});
