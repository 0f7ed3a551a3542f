/*
 * Runs the push service against a fake push client, a fake `Notification` class and fake build
 * data, so no browser is needed. Each test builds its own service, lets `init` connect the fake
 * client where push is wanted, and then feeds messages to the listener that the service handed to
 * `onMessage`. The fake notifications collect in `shown`, so a test can send them "click" and
 * "close" events and check what the service raises.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { PushPayload } from './NotificationsService';
import { PWAService } from './PWAService';

const client = vi.hoisted(() => ({
  getToken: vi.fn<() => Promise<string>>(),
  onMessage: vi.fn<(listener: (payload: PushPayload) => void) => void>(),
}));
vi.mock('./pushClient', () => ({ connectPush: async () => client }));

let shown: SystemNotification[];

class SystemNotification extends EventTarget {
  static permission = 'default';
  static requestPermission = vi.fn<() => Promise<string>>();

  constructor() {
    super();
    shown.push(this);
  }

  close(): void {}
}

beforeEach(() => {
  shown = [];
  vi.stubGlobal('console', { ...console, log: () => undefined, error: () => undefined });
  vi.stubGlobal('Notification', SystemNotification);
  vi.stubGlobal('BuildData', {
    firebaseConfig: { apiKey: 'key' },
    serviceWorker: { pushManager: { subscribe: async () => undefined } },
  });
  SystemNotification.requestPermission.mockReset().mockResolvedValue('granted');
  client.getToken.mockResolvedValue('token');
});

afterEach(() => vi.unstubAllGlobals());

it("doesn't ask for permission if the browser or the site has no push messages", async () => {
  // No `PushManager` is stubbed in this test, so the method returns before it reaches
  // `requestPermission`.
  new PWAService().notificationRequestPermission();
  const service = new PWAService();
  vi.stubGlobal('BuildData', { firebaseConfig: { apiKey: '' } });
  await service.init();
  expect(service.isNotification).toBe(true);
  expect(SystemNotification.requestPermission).not.toHaveBeenCalled();
});

it('gets a token when allowed, and shows messages in the page or, if the page is hidden, through the system', async () => {
  vi.stubGlobal('PushManager', {});
  const service = new PWAService();
  const events: unknown[][] = [];
  for (const type of ['complete', 'message', 'focus', 'action', 'closed'])
    service.addEvent(type, (_type, _service, data) => void events.push([type, data]));
  await service.init();
  // The fake permission is "default", so `init` has connected the client but fetched no token yet.
  expect(service.isNotification).toBe(false);
  service.notificationRequestPermission();
  // The permission method starts the token fetch without waiting for it, so the token has to be
  // polled.
  await expect.poll(() => service.token).toBe('token');

  // `onMessage` keeps its calls from test to test. The last call is the one that belongs to this
  // service.
  const [receive] = client.onMessage.mock.lastCall!;
  const push = (messageId: string) => receive({ notification: { body: 'Hi' }, data: { messageId } });
  push('1');
  vi.stubGlobal('document', { hidden: true });
  push('2');
  push('3');
  // Message 1 was shown in the page, so `shown[0]` is message 2 and `shown[1]` is message 3. The
  // click gives "focus" and then "action" with id 2, and the close gives "closed" with id 3.
  shown[0]!.dispatchEvent(new Event('click'));
  shown[1]!.dispatchEvent(new Event('close'));
  expect(events).toMatchObject([
    ['complete', null],
    ['message', { id: '1', text: 'Hi' }],
    ['focus', null],
    ['action', { action: 'close', notificationId: '2' }],
    ['closed', '3'],
  ]);
});

it('lets the service worker show a message if the page may not', async () => {
  vi.stubGlobal('PushManager', {});
  vi.stubGlobal('document', { hidden: true });
  const service = new PWAService();
  await service.init();
  service.notificationRequestPermission();
  await expect.poll(() => service.token).toBe('token');
  const showNotification = vi.fn();
  Object.assign(globalThis.BuildData.serviceWorker!, { showNotification });
  // Without the class, `new Notification` throws, which sends the service down its service worker
  // path.
  vi.stubGlobal('Notification', undefined);
  const message = { notification: { body: 'Hi' }, data: { messageId: '1' } };
  client.onMessage.mock.lastCall![0](message);
  expect(showNotification.mock.calls).toEqual([['', { body: 'Hi', data: { FCM_MSG: message } }]]);
});
