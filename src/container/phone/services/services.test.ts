// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest';
import type { PushPayload } from '../Native';
import { testPhone } from '../testPhone';
import type { EventCaller } from '../ZqvCoreLibs';
import { AppAvailable } from './AppAvailable';
import { AppsFlyerManager } from './AppsFlyerManager';
import { CameraManager } from './CameraManager';
import { ConnectionManager } from './ConnectionManager';
import { ContainerClipboard } from './ContainerClipboard';
import { DataManager } from './DataManager';
import { FirebaseManager } from './FirebaseManager';
import { SocialSharingManager } from './SocialSharingManager';

afterEach(() => void vi.useRealTimers());

function eventsOf(caller: EventCaller, ...types: string[]) {
  const events: unknown[] = [];
  for (const type of types) caller.addEvent(type, (_type, _target, data) => events.push([type, data]));
  return events;
}

test('the state is followed if the network information arrives late', async () => {
  vi.useFakeTimers();
  const { phone } = testPhone();
  const manager = new ConnectionManager();
  const events = eventsOf(manager, 'STATE', 'change');
  expect([manager.online, manager.state]).toEqual([true, 'unknown']);
  await vi.advanceTimersByTimeAsync(2900);
  const { network } = Object.assign(phone, { network: { type: 'wifi' } });
  await vi.advanceTimersByTimeAsync(100);
  for (const type of ['wifi', '4g', 'none']) {
    Object.assign(network, { type });
    document.dispatchEvent(new Event('online'));
  }
  expect(events).toEqual([
    ['STATE', '4g'],
    ['STATE', 'none'],
    ['change', false],
  ]);
});

test.each([
  ['{"token":"old-secret","other":"kept"}', { token: 'new-secret', other: 'kept' }],
  ['{"token":"old-secret', { token: 'new-secret' }],
])(
  'a value that is set before the data file %s is read has priority, and no value is logged',
  async (text, expected) => {
    const { disk, log } = testPhone();
    disk.set('file://data/data.json', new Blob([text]));
    const data = new DataManager('file://data/');
    await data.setString('token', 'new-secret');
    expect(data.getString('token')).toBe('new-secret');
    expect(JSON.parse(await disk.get('file://data/data.json')!.text())).toEqual(expected);
    expect(log()).not.toContain('secret');
  },
);

test.each([
  [33, 'GRANTED', true],
  [32, 'GRANTED', false],
  [32, 'DENIED_ALWAYS', true],
  [32, 'strange', false],
])(
  'at API level %i with the storage %s, the permission for pictures must be requested: %s',
  async (apiLevel, status, asks) => {
    const diagnostic = { storageStatus: async () => status };
    testPhone({ device: { apiLevel }, diagnostic, permissions: { check: async () => false } });
    expect(await new DataManager('file://data/').statusStoragePermission()).toBe(asks);
  },
);

test.each([
  [async () => [{ fullPath: 'file://data/a b.png' }], ['complete', 'data:image/png;base64,aGk=']],
  [async () => [{ fullPath: 'file://data/gone.png' }], ['error', { code: 1 }]],
  [() => Promise.reject({ code: 3, message: 'Canceled.' }), ['cancel', null]],
  [() => Promise.reject({ code: 3, message: 'Busy' }), ['error', 'Busy']],
])('the camera raises one event (%#)', async (captureImage, event) => {
  const { disk } = testPhone({ camera: { captureImage } });
  disk.set('file://data/a b.png', new Blob(['hi'], { type: 'image/png' }));
  const camera = new CameraManager();
  const events = eventsOf(camera, 'complete', 'cancel', 'error');
  camera.takePhoto();
  await expect.poll(() => events).toEqual([event]);
});

test('tapped notifications wait for the client, and tokens and codes are not logged', async () => {
  const send: Record<string, (payload: PushPayload & { id: unknown }) => void> = {};
  const push = {
    getToken: async () => 'secret-token',
    onTokenRefresh() {},
    onMessage: (listener: () => void) => (send['front'] = listener),
    onBackgroundMessage: (listener: () => void) => (send['back'] = listener),
  };
  const { log } = testPhone({
    push,
    diagnostic: { isRemoteNotificationsEnabled: () => Promise.reject('no') },
  });
  const manager = new FirebaseManager();
  const events = eventsOf(manager, 'message');
  await expect.poll(() => send['back']).toBeDefined();
  send['back']!({ id: 1 });
  send['front']!({ id: '/pay?otp=secret' });
  manager.releaseBackgroundQueue();
  send['back']!({ id: 3 });
  expect(events).toEqual([
    ['message', { id: '/pay?otp=secret', background: false }],
    ['message', { id: 1, background: true }],
    ['message', { id: 3, background: true }],
  ]);
  expect(manager.deviceToken).toBe('secret-token');
  expect(log()).not.toContain('secret');
});

test("attribution ignores events until it has started, then adds the player's id", async () => {
  const attribution = { init: async () => '', logEvent: vi.fn(async () => ''), registerUninstall: vi.fn() };
  testPhone({ attribution, push: { getToken: async () => 'token', onTokenRefresh() {} } });
  const manager = new AppsFlyerManager('containerIOS', {});
  manager.logEvent('early');
  await expect.poll(() => attribution.registerUninstall.mock.calls).toEqual([['token']]);
  manager.logEvent('a', { shortId: 'own' });
  manager.setShortUserId('7');
  manager.logEvent('b', { shortId: 'own' });
  expect(attribution.logEvent.mock.calls).toEqual([
    ['a', { shortId: 'own' }],
    ['b', { shortId: '7' }],
  ]);
});

test.each([
  ['done', { share: async ([file]: string[]) => expect(file).toBe('data:picture') }, ['complete', null]],
  ['refused', { share: () => Promise.reject('busy') }, ['error', 'busy']],
  ['missing', undefined, ['error', expect.any(Error)]],
])('sharing that is %s raises one event', async (_name, sharing, event) => {
  testPhone({ sharing });
  const manager = new SocialSharingManager();
  const events = eventsOf(manager, 'complete', 'error');
  manager.socialShare('data:picture');
  await expect.poll(() => events).toEqual([event]);
  expect(manager.isAvailable).toBe(!!sharing);
});

test("the clipboard supports texts, and passes on the phone's errors", async () => {
  const texts: string[] = [];
  const read = async () => texts.pop() ?? Promise.reject('empty');
  testPhone({ clipboard: { read, write: async (text: string) => texts.push(text) } });
  const clipboard = new ContainerClipboard();
  await clipboard.writeText('123456');
  await clipboard.write(['a picture']);
  expect(await clipboard.readText()).toBe('123456');
  await expect(clipboard.readText()).rejects.toBe('empty');
});

test.each([
  [{ oldAppId: 'old' }, true, true],
  [{ oldAppId: 'older' }, true, false],
  [{ oldAppId: 'old' }, false, undefined],
  [{}, false, false],
])(
  'with %o, on a phone that can check for applications (%s), an older edition is found: %s',
  async (client, tells, has) => {
    testPhone({ apps: tells ? { isInstalled: async (id: string) => id === 'old' } : undefined });
    const apps = new AppAvailable(client);
    await new Promise(done => setTimeout(done));
    expect(apps.hasOldApp).toBe(has);
  },
);
