/*
 * Runs the services against a stubbed fetch and a fake clock, so that waits of minutes or days
 * pass at once. Each test sets what the server mock answers, calls a service or feeds it settings,
 * network or push data, and compares the events or results that come back. The settings and stubs
 * are shared by all tests, so the hooks set them up before each test and clear them after it.
 * Listeners are attached before the action, because the lists they fill record just what is raised
 * from then on.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AppInfo } from '../core/environment/AppInfo';
import { EventCaller } from '../core/events/EventCaller';
import type { IEventCaller } from '../core/events/Interfaces';
import { AppSettings } from '../core/settings/AppSettings';
import { PokerSettings } from '../core/settings/PokerSettings';
import { XPath } from '../core/xml/XPath';
import { NetworkCall } from '../net/connection/NetworkCall';
import { fakeTime } from '../net/connection/testPeer';
import { CoreRestConfig } from '../net/vocabulary/web/RestConfig';
import { NotificationsService } from './notices/NotificationsService';
import { AvatarsManager } from './players/AvatarsManager';
import { AwardsManager } from './players/AwardsManager';
import { callService } from './rest/callService';
import { clientCaller, NewsService } from './rest/clientServices';
import { PopupWindows } from './session/PopupWindows';
import { SessionService } from './session/SessionService';
import { SupportService } from './support/SupportService';
import { ActionTimerService } from './turns/ActionTimerService';

const server = vi.fn<(url: string, init: RequestInit) => Promise<Response>>();

beforeEach(() => {
  fakeTime();
  vi.stubGlobal('console', { ...console, log: () => undefined, error: () => undefined });
  // `mockReset` returns the mock itself, so one line clears it and installs it. Answers queued by
  // one test can't reach the next, and `mock.calls` starts at index 0 again.
  vi.stubGlobal('fetch', server.mockReset());
  CoreRestConfig.BASE = 'https://poker.test';
});

afterEach(() => {
  AppSettings.save();
  AppSettings.removeRecords('');
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * The returned list is live: it is empty at first, and grows with each event in the order of
 * arrival. Call this before the action that should raise the events.
 */
function events(source: IEventCaller, ...types: string[]): unknown[][] {
  const list: unknown[][] = [];
  for (const type of types) source.addEvent(type, (_type, _source, data) => void list.push([type, data]));
  return list;
}

describe('web calls', () => {
  it('repeat the name of a list for each value, and always send cookies', async () => {
    server.mockResolvedValue(Response.json({ list: [] }));
    // "&" inside a value must become "%26", or "B&C" would be split into two parameters. The limit
    // is not passed here, so the 10 in the address comes from the service.
    await NewsService.getNews(...clientCaller(), ['A', 'B&C']);
    expect(server.mock.calls[0]).toMatchObject([
      'https://poker.test/client/news?language=en&types=A&types=B%26C&limit=10',
      { credentials: 'include' },
    ]);
  });

  it.each([
    [404, 'Not Found'],
    [418, 'Generic Error'],
  ])('fail with status %s, and the error contains no sent data', async (status, message) => {
    // The body claims to be JSON but can't be parsed. The error must still carry the HTTP status,
    // not a parsing failure.
    server.mockResolvedValue(
      new Response('{broken', { status, headers: { 'Content-Type': 'application/json' } }),
    );
    const call = callService(CoreRestConfig, {
      method: 'POST',
      url: '/x',
      query: { dt: 'secret' },
      body: { password: 'secret' },
    });
    // Turns the rejection into a value. If the call succeeded by mistake, the check of the name
    // would fail.
    const error = await call.catch(failure => failure);
    expect(error).toMatchObject({ name: 'ApiError', status, message });
    // The query and the body both hold "secret", so a request kept in an enumerable field of the
    // error would show up here.
    expect(JSON.stringify(error)).not.toContain('secret');
  });
});

it('puts secure sockets first, and uses only secure ones on a secure page', () => {
  vi.stubGlobal('ClientVersion', { version: '1.2.3' });
  // The secure poker channel comes last here but must come out first, and the casino channel must
  // be dropped. The version 0 already in the first address is replaced by 1.2.3, and the ping
  // interval follows after "@".
  const channels = [
    { name: 'poker-websocket', connectionURI: 'ws://a/?x-client-version=0', pingInterval: 5 },
    { name: 'casino-websocket-ssl', connectionURI: 'wss://c/', pingInterval: 6 },
    { name: 'poker-websocket-ssl', connectionURI: 'wss://b/', pingInterval: 7 },
  ];
  const secure = 'wss://b/?x-client-version=1.2.3@7';
  expect(SessionService.parseValidURLs(channels)).toEqual([secure, 'ws://a/?x-client-version=1.2.3@5']);
  vi.stubGlobal('location', { protocol: 'https:' });
  expect(SessionService.parseValidURLs(channels)).toEqual([secure]);
});

it.each([
  ['https://poker.test/client-redirect?to=deposit&a=1', 'deposit'],
  ['https://pay.test/cashier/in?x', 'deposit'],
  ['https://pay.test/cashier', 'deposit'],
  ['https://help.test/anything', 'help'],
  ['https://pay.test/cashiers', undefined],
  ['https://help.test.evil.test/', undefined],
  ['https://help.test@evil.test/', undefined],
  ['https://evil.test/client-redirect?to=deposit', undefined],
  ['https://poker.test/page?next=/client-redirect&to=deposit', undefined],
  ['javascript:/client-redirect?to=deposit', undefined],
])("%s is the operator's page %s, also after a restart", (url, id) => {
  // This instance writes the list to the settings, and the next one reads it from there, which
  // stands for the restart. The empty record has no id and is skipped.
  new PopupWindows().parse([
    { id: 'deposit', url: 'https://pay.test/cashier' },
    { id: 'help', url: 'https://help.test' },
    {},
  ]);
  expect(new PopupWindows().getPopupByUrl(url)?.id).toBe(id);
});

describe('logs for support', () => {
  const form = { DESCRIPTION: 'It broke', VERSION: '1' };
  const pack = vi.fn(async (_password?: string) => new Uint8Array(3));

  async function send(support: SupportService): Promise<unknown[][]> {
    const raised = events(support, 'complete', 'cancel');
    const sending = support.send(form, 'ClientInfo');
    await expect.poll(() => support.isWaitingForLogSending, { interval: 5 }).toBe(false);
    await sending;
    return raised;
  }

  it("are sent at the second try, with the site's own password", async () => {
    AppSettings.initConfig(
      XPath.XMLStringToJSON('<file><settingi><support archivePassword="own"/></settingi></file>'),
      '1',
    );
    AppInfo.siteId = 'face';
    // The first try fails and the second gets an empty 204 answer, so one failure must not reach
    // the player.
    server.mockRejectedValueOnce(new Error('offline')).mockResolvedValue(new Response(null, { status: 204 }));
    const support = new SupportService({
      generateLogsPack: pack,
      // The logs have been sent by the time of the cleanup, so its failure must not turn
      // "complete" into "cancel".
      cleanup: () => Promise.reject(new Error('busy')),
    });
    expect(await send(support)).toEqual([['complete', null]]);
    expect(pack).toHaveBeenCalledWith('own');
    // Index 1 is the second try. The names of the form fields arrive in lower case, after the
    // report.
    expect([...(server.mock.calls[1]![1].body as FormData).keys()]).toEqual([
      'report',
      'description',
      'version',
    ]);
    expect(support.canSendLogs).toBe(false);
  });

  it('show the player an error if the server never answers', async () => {
    server.mockReturnValue(new Promise(() => undefined));
    const support = new SupportService({ generateLogsPack: pack, cleanup: () => 0 });
    const raised = events(support, 'complete', 'cancel');
    void support.send(form, 'ClientInfo');
    // 400 seconds of fake time are enough for all three tries to run out. Only then is "cancel"
    // raised, once.
    await vi.advanceTimersByTimeAsync(400_000);
    expect([server.mock.calls.length, raised]).toEqual([3, [['cancel', '{locale|STR_LOGS_SENDING_ERROR}']]]);
  });

  it('show the player an error if packing fails', async () => {
    const support = new SupportService({
      generateLogsPack: () => Promise.reject(new Error('full')),
      cleanup: () => 0,
    });
    expect(await send(support)).toEqual([['cancel', '{locale|STR_LOGS_SENDING_ERROR}']]);
  });
});

it('setting an avatar fails if the server never answers', async () => {
  server.mockReturnValue(new Promise(() => undefined));
  const avatars = new AvatarsManager(new EventCaller() as never, new EventCaller() as never);
  // The first two entries have no picture, so `picture` is undefined for them.
  for (const [id, picture] of [['owl'], ['NO_AVATAR'], ['', 'data:,']]) {
    const taken = avatars.actionSetAvatar(id, picture);
    // Without this step the promise would stay open, because the request itself never settles and
    // just a time limit can end it.
    await vi.advanceTimersByTimeAsync(25_000);
    expect(await taken).toBe(false);
  }
});

it('puts the most urgent table in front, but never a poker table before an open-face one', () => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, true);
  const service = new ActionTimerService();
  const switches = events(service, 'switch');
  // Reaches the service only through the settings. The time left is `stopTime` minus
  // `performance`: 8 seconds give 8500 - 500 = 8000 ms. Zero seconds mark the turn as ended.
  const turn = (tableId: string, gameType: string, seconds: number) => {
    const running = seconds > 0;
    const record = {
      tableId,
      gameType,
      running,
      active: running,
      stopTime: 500 + seconds * 1000,
      performance: 500,
    };
    AppSettings.setRecord(`ACTION_TIMER.${tableId}`, JSON.stringify(record));
    AppSettings.save();
  };
  turn('slow', 'OMAHA', 8);
  turn('quick', 'TEXAS_HOLDEM', 3);
  turn('ofc', 'OFC_PINEAPPLE', 20);
  // One second is the shortest time of all, yet no switch follows, because "late" has to stay
  // behind the open-face table.
  turn('late', 'OMAHA', 1);
  turn('slow', 'OMAHA', 2);
  // Ending "slow" brings up "quick", then "ofc", and only then "late". Ending the last table
  // raises nothing.
  for (const id of ['slow', 'quick', 'ofc', 'late']) turn(id, '', 0);
  expect(switches.map(([, id]) => id)).toEqual(['slow', 'quick', 'slow', 'quick', 'ofc', 'late']);
  service.destructor();
});

it('asks for each medal once, and lists awards by weight, then by time', () => {
  const network = Object.assign(new EventCaller(), { url: 'ws://a', connected: true, send: vi.fn() });
  const awards = new AwardsManager();
  awards.addNetwork(network);
  const owned = [
    ['1', 'light'],
    ['2', 'heavy'],
    ['3', 'heavy'],
  ].map(([id, medalId]) => ({ id: id!, medalId: medalId! }));
  const list = () => awards.formPlayerAwards(owned, ['MEDAL']).map(({ id, time }) => `${id} ${time}`);
  // The array is evaluated from left to right, so both lists are formed before the calls are
  // counted. Three awards and two different medals make 5 requests, and the second list adds none.
  expect([list(), list(), network.send.mock.calls.length]).toEqual([[], [], 5]);
  for (const text of [
    '<Medal id="light" weight="9" type="MEDAL"/>',
    '<Medal id="heavy" weight="10" type="MEDAL"/>',
    ...['1', '2', '3'].map(id => `<Award id="${id}" time="${id}00"/>`),
  ]) {
    network.callEvent(NetworkCall.ASYNCH_DATA, XPath.XMLStringToJSON(text));
  }
  expect(list()).toEqual(['heavy 300', 'heavy 200', 'light 100']);
});

describe('push messages', () => {
  it('become messages in the foreground, and actions if the player tapped them', () => {
    const push = new NotificationsService();
    const raised = events(push, 'message', 'action');
    const data = {
      messageId: '7',
      linksCount: '2',
      '0linkText': 'a',
      '0linkAddress': '/a',
      '1linkText': 'b',
      '1linkAddress': '/b',
    };
    // The first payload arrives in the foreground, the second was tapped. The third has no `data`
    // and must raise nothing, since the expected list has just two entries.
    for (const payload of [
      { data, notification: { body: 'Hi' } },
      { data, background: true },
      { messageId: '8' },
    ]) {
      push.eventListenerFCM('message', null, payload);
    }
    expect(raised).toMatchObject([
      ['message', { id: '7', text: 'Hi<br><u>a</u><u>b</u>', webLink: '/b' }],
      ['action', { action: 'toWeb', link: '/b', notificationId: '7' }],
    ]);
  });

  it('are offered only after a hand, less and less often, and at most five times', () => {
    const push = new NotificationsService();
    const asked: number[] = [];
    let day = 0;
    push.addEvent('open', () => asked.push(day));
    AppSettings.setRecord('session/loginCount', 5);
    // The listener notes the `day` of the loop, and each round moves the clock by 24 hours. Day 0
    // has no finished session. The gaps are then 3, 4, 8 and 31 days, and the 52 days after day 47
    // bring no sixth request.
    for (; day < 100; day++) {
      AppSettings.setRecord('firstSessionEnded', day > 0);
      push.tryToOpenNotificationRequest();
      vi.setSystemTime(Date.now() + 86_400_000);
    }
    expect(asked).toEqual([1, 4, 8, 16, 47]);
  });
});
