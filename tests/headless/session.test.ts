/*
 * Runs the login session, its tokens, the choice of server and the avatar upload against a
 * practice server, and checks the results, the requests sent and what is stored. A test usually
 * scripts failures with fail() or replaces the global fetch, then calls the shared services, and
 * finally reads visit.callsTo or the events collected by heard. A stub that forwards requests has
 * to keep the previous fetch first, or it would call itself. Time is simulated, so anything that
 * waits for a timer finishes only when the test advances the clock.
 */
import { readFileSync } from 'node:fs';
import { describe, expect, it, vi } from 'vitest';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { DebugSettings } from '../../src/core/settings/DebugSettings';
import { XPath } from '../../src/core/xml/XPath';
import { ComplexFormat } from '../../src/format/ComplexFormat';
import { NetworkServices as services } from '../../src/services/NetworkServices';
import { until } from '../../src/net/connection/testPeer';
import { ClientConnection } from '../../src/services/rest/ClientConnection';
import { CredentialStore } from '../../src/services/session/CredentialStore';
import { PopupWindows } from '../../src/services/session/PopupWindows';
import { oweLogout } from '../../src/services/session/remembered';
import type { SessionResult } from '../../src/services/session/SessionResult';
import { WebSessionSetting } from '../../src/services/session/WebSessionSetting';
import { reloadClient } from './client';
import { heard, Visit } from './testVisit';

const visit = new Visit();
/**
 * Serves both as the path for fail and as a part to look for in complete URLs, so it holds no
 * host.
 */
const REFRESH = '/rest/public/auth/refresh-tokens';
const PATTERNS = new URL('../../resources/configs/com/settingi.formats.xml', import.meta.url);
const password = 'practice';

/**
 * The user name also picks the scenario: 'newpassword' and 'newname' lead to a follow-up task
 * instead of a session. The promise is returned, so a test can advance the timers while the login
 * is still pending.
 */
const logIn = (username = 'player') => services.session.login({ username, password, bbToken: 'fingerprint' });
/**
 * Only the next calls, as many as times says, get this status; later ones are answered normally
 * again. That lets a test script one refusal and then see the retry succeed. Without a body the
 * key is left out, not passed as undefined.
 */
const fail = (path: string, status: number, body?: object, times = 1) =>
  visit.practice.switches.failRest(path, { status, times, ...(body && { body }) });

describe('the login', () => {
  it('works with a captcha and a second factor, and never writes a secret to the log or the settings', async () => {
    const { session } = services;
    AppSettings.setRecord(WebSessionSetting.REMEMBER_ME, true);
    const secret = 'my-Own-Passw0rd';
    visit.practice.world.accounts.add('careful', secret);
    fail('/client/login', 409, { code: '1025' });
    expect(
      await session.login({ username: 'careful', password: secret, bbToken: 'fingerprint' }),
    ).toMatchObject({
      task: 'CAPTCHA',
      data: { repeat: false, base64: expect.stringMatching(/^data:image\/png;base64,./) },
    });
    // Scripted only after the first refusal was used up, so it meets the login that reCaptcha
    // repeats. The repetition by re2fa then finds no failure left and succeeds.
    fail('/client/login', 409, { code: '3000', twoFaType: 'SMS' });
    expect(await session.reCaptcha('abc', 'h')).toMatchObject({ task: 'TWO_FA_CODE', data: 'SMS' });
    expect(await session.re2fa('918273')).toMatchObject({ action: 'loggedIn' });
    // The last login request must carry both answers: the captcha's isn't dropped when the code is
    // added.
    expect(visit.callsTo('/client/login').at(-1)!.body).toMatchObject({
      captcha: { answer: 'abc' },
      twoFaCode: '918273',
    });
    services.networks.openLobby();
    await visit.pass(1000);

    expect(session.deviceToken).not.toBe('');
    for (const text of [secret, '918273', 'fingerprint', session.sessionId, session.deviceToken]) {
      // Log and settings are joined, so one search covers both for each secret.
      expect(visit.log + AppSettings.toRecordsString()).not.toContain(text);
    }
    // The remembered password is kept in the credential store, apart from the settings records
    // searched above.
    expect(await CredentialStore.get(WebSessionSetting.PASSWORD)).toBe(secret);
  });

  it('changes a temporary password and sets a nickname', async () => {
    const { session } = services;
    expect(await logIn('newpassword')).toMatchObject({ task: 'CHANGE_PASSWORD' });
    // A refused password leaves the task open, so the next call can try again without a new login.
    // The nickname below works the same way.
    expect(await session.rePassword('x')).toMatchObject({ action: 'error', code: 'FIELD_VALIDATION' });
    expect(await session.rePassword('Longer-than-8')).toMatchObject({ action: 'loggedIn' });
    await session.logout();
    expect(await logIn('newname')).toMatchObject({ task: 'CHANGE_NICKNAME' });
    expect(await session.reNickname('player')).toMatchObject({ code: '1019' });
    expect(await session.reNickname('Fresh')).toMatchObject({ action: 'loggedIn' });
    // REMEMBER_ME isn't turned on in this test, so neither the typed nor the changed password may
    // be stored.
    expect(await CredentialStore.get(WebSessionSetting.PASSWORD)).toBe('');
  });

  // With code 1014 the time is a duration in milliseconds: 59_000 gives 59 seconds, and 5_400_000
  // / 60_000 gives 90 minutes. With 1015 it is a moment: month index 5 is June, and the pattern
  // accepts any day from 10 to 19, because noon UTC on the 15th can be the 16th in the local time
  // zone. The code '77}|' contains characters of the label syntax and must still appear literally.
  // The last two rows have no code at all, and the player must see some text even then.
  it.each([
    [409, { code: '1001' }, /Wrong name or password/],
    [409, { code: '1014', time: 59_000 }, /again in 59\sseconds/],
    [409, { code: '1014', time: 5_400_000 }, /again in 90\sminutes/],
    [409, { code: '1015', time: Date.UTC(2031, 5, 15, 12) }, /blocked until Jun 1\d/],
    [409, { code: '1008', description: 'Ask us.' }, /^Ask us.$/],
    [409, { code: '77}|' }, /77}\|/],
    [503, {}, /./],
    [418, {}, /./],
  ])('tells the player about an error: %s %j', async (status, body, text) => {
    AppSettings.initConfig(XPath.XMLStringToJSON(`<file>${readFileSync(PATTERNS, 'utf8')}</file>`), '1');
    fail('/client/login', status, body);
    const { action, message } = await logIn();
    // The message is a label expression such as {locale|...}, so it has to be resolved before it
    // can be compared with what the player reads. A leftover STR_ or DF_ key would mean that a
    // text or a format wasn't found.
    const shown = ComplexFormat.getLabel(message);
    expect([action, services.session.loggedIn]).toEqual(['error', false]);
    expect(shown).toMatch(text);
    expect(shown).not.toMatch(/STR_|DF_/);
  });

  it('stops waiting for a server that never answers, and rejects a page that is not the server', async () => {
    // This promise never settles, so only a time limit on the client's side can end the login.
    // Awaiting the result before advancing the clock would hang the test.
    vi.stubGlobal('fetch', () => new Promise(() => undefined));
    const result = logIn();
    await vi.advanceTimersByTimeAsync(20_000);
    expect(await result).toMatchObject({
      code: '0',
      status: 0,
      message: '{locale|STR_DLG_MESSAGEBOX_ERROR_1012}',
    });
    // The flag must be cleared after the time-out; the next login below starts from this state.
    expect(services.session.working).toBe(false);

    // The response has status 200, so the page can be recognized only by its content, not by an
    // HTTP error.
    vi.stubGlobal('fetch', async () => new Response('<html>Welcome to the hotel</html>'));
    expect(await logIn()).toMatchObject({ action: 'error', code: '0' });
  });

  it('sends the one-time password of the pre-authentication, but remembers the typed one', async () => {
    const server = fetch;
    vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
      // The one-time password equals the account's real password, while the player types a
      // different one. The login can therefore succeed only if the one-time password is sent in
      // place of the typed one.
      if (url.startsWith('https://operator.test/')) return Response.json({ OTP: password });
      const answer = await server(url, init);
      if (!url.includes('startup')) return answer;
      return Response.json({
        ...((await answer.json()) as object),
        preAuthUrl: 'https://operator.test/auth',
      });
    });
    // The address for the pre-authentication arrives with the startup answer, so startup has to be
    // requested again through the stub before the login.
    await services.connection.validate();
    AppSettings.setRecord(WebSessionSetting.REMEMBER_ME, true);
    expect(await services.session.login({ username: 'player', password: 'typed' })).toMatchObject({
      action: 'loggedIn',
    });
    expect(await CredentialStore.get(WebSessionSetting.PASSWORD)).toBe('typed');
  });

  it("keeps settings about money for their player, and doesn't use them for the next one", async () => {
    visit.practice.world.accounts.add('other', password);
    // The first two belong to the player who chose them; the third is a matter of display and
    // stays for whoever logs in next.
    const names = ['autoBuyIn_NO_LIMIT', 'autoJoinGroupWaitingListTemporary', 'tableStacksAsBb'];
    const choices = () => names.map(name => AppSettings.boolean(name));
    await logIn();
    for (const name of names) AppSettings.setRecord(name, true);
    await services.session.logout();
    await logIn();
    expect(choices()).toEqual([true, true, true]);
    await services.session.logout();
    await logIn('other');
    expect(choices()).toEqual([false, false, true]);
  });

  it('continues a session after a reload, unless its tokens are refused', async () => {
    await logIn();
    expect(await reloadClient(visit.practice.url)).toMatchObject({ action: 'loggedIn' });
    // The reloaded client needs this request to continue the session, so a single 401 leaves it at
    // the start without one.
    fail(REFRESH, 401);
    expect(await reloadClient(visit.practice.url)).toMatchObject({ action: 'startup' });
  });
});

it("doesn't continue a session whose logout the server hasn't received", async () => {
  await logIn();
  fail('/client/logout', 503, undefined, 2);
  // A player who was logged out after an error is logged in again after a reload.
  await services.session.logout();
  expect(await reloadClient(visit.practice.url)).toMatchObject({ action: 'loggedIn' });
  // The first failed logout above didn't keep the session from being continued. With this mark
  // set, the same failure does.
  oweLogout();
  await services.session.logout();
  expect(await reloadClient(visit.practice.url)).toMatchObject({ action: 'startup' });
  // Two calls used up the scripted failures, so the third is the one that got through. After it
  // nothing is owed any more, and the next session can be continued after a reload.
  expect(visit.callsTo('/client/logout')).toHaveLength(3);
  await logIn();
  expect(await reloadClient(visit.practice.url)).toMatchObject({ action: 'loggedIn' });
});

it.each([
  ['a new captcha', '/client/captcha', () => services.session.generateCaptcha()],
  ['a new password', '/client/change-password', () => services.session.rePassword('Longer-than-8')],
  ['a search for a session', '/client/startup', () => services.session.startup()],
] as const)('a session ignores the answer to %s that was requested before it', async (_what, path, ask) => {
  const { session } = services;
  AppSettings.setRecord(WebSessionSetting.REMEMBER_ME, true);
  // The first login is refused once, so the request under test is made without a session. The
  // second login then succeeds.
  fail('/client/login', 409, { code: '1011' });
  await logIn();
  const results = heard<SessionResult>(session, 'action');
  const server = fetch;
  // Assigned when the held request is made, which has to happen before answer is called below.
  let answer!: (response: Response) => void;
  vi.stubGlobal('fetch', (url: string, init: RequestInit) =>
    url.includes(path) ? new Promise(resolve => (answer = resolve)) : server(url, init),
  );
  // Not awaited, because its answer is given only after the login; waiting here would never end.
  void ask();
  await logIn();
  const { sessionId } = session;
  // The same code means a wrong name or password for a login. Applied to the new session, it could
  // end it or discard the remembered password.
  answer(Response.json({ code: '1001' }, { status: 409 }));
  await visit.pass(0);
  expect([session.loggedIn, session.sessionId]).toEqual([true, sessionId]);
  // Listening began after the refused login, so its error isn't in the list. The late answer must
  // add no event either.
  expect(results.map(({ action }) => action)).toEqual(['loggedIn']);
  expect(await CredentialStore.get(WebSessionSetting.PASSWORD)).toBe(password);
});

describe('the tokens', () => {
  // 'stays' means no event at all, 'drops' a logout that is also sent to the server, and 'ends' a
  // logout without that request, as after a 401. The reason matters as well as the status: a 403
  // drops the session for Socket but not for Timer. Closing on failure drops it after a 503, yet a
  // 429 leaves it alone even then.
  it.each([
    ['Timer', 403, false, 0, 'stays'],
    ['Socket', 403, false, 0, 'drops'],
    ['Timer', 401, false, 0, 'ends'],
    ['HTTP', 503, false, 0, 'stays'],
    ['Restorable', 503, true, 0, 'drops'],
    ['Socket', 429, true, 1, 'stays'],
  ] as const)(
    'refresh for %s answered with %s, close on failure %s: returns %s, the session %s',
    async (reason, status, close, outcome, fate) => {
      const { session } = services;
      await logIn();
      const results = heard<SessionResult>(session, 'action');
      // Only one failure is scripted, so a second request would be answered normally and the two
      // outcomes would differ.
      fail(REFRESH, status);
      // Two simultaneous callers share the request, and there is at most one logout.
      const outcomes = await Promise.all([
        session.refreshTokens(reason, close),
        session.refreshTokens(reason, close),
      ]);
      await visit.pass(0);
      expect(outcomes).toEqual([outcome, outcome]);
      expect(visit.callsTo(REFRESH)).toHaveLength(1);
      expect(results.map(({ action, serverCode }) => action + serverCode)).toEqual(
        fate === 'stays' ? [] : ['logoutStarted8003', 'loggedOut8003'],
      );
      expect(visit.callsTo('/client/logout')).toHaveLength(fate === 'drops' ? 1 : 0);
    },
  );

  it('are refreshed once in each interval, and if the server refuses to create a one-time token', async () => {
    const { session } = services;
    await logIn();
    // Stops one second short of the interval, where nothing may have been sent yet; the following
    // ten seconds cross it exactly once.
    await vi.advanceTimersByTimeAsync(session.tokenRefreshInterval - 1000);
    expect(visit.callsTo(REFRESH)).toHaveLength(0);
    await visit.pass(10_000);
    expect(visit.callsTo(REFRESH)).toHaveLength(1);

    fail('/rest/public/auth/create-otp', 401);
    // The refusal is hidden from the caller: the tokens are refreshed, which makes the second
    // call, and a one-time token is still returned.
    const token = (await session.createOtp())!.accessToken;
    expect(visit.callsTo(REFRESH)).toHaveLength(2);
    expect(visit.log).not.toContain(token);
  });

  it('are refreshed on time after the clock was an hour ahead', async () => {
    const { session } = services;
    await logIn();
    const [now, interval] = [Date.now(), session.tokenRefreshInterval];
    vi.setSystemTime(now + 3_600_000);
    await visit.pass(5000);
    // Puts the clock back to the time that has really passed, five seconds. A refresh planned by
    // the wrong clock would now lie about an hour in the future.
    vi.setSystemTime(now + 5000);
    // Counted only now, because the jump itself may already have caused a refresh.
    const before = visit.callsTo(REFRESH).length;
    await vi.advanceTimersByTimeAsync(interval);
    await visit.pass(5000);
    expect(visit.callsTo(REFRESH).length - before).toBeGreaterThan(0);
  });

  it("don't block the player if the server is slow, and don't affect the next session", async () => {
    const { session } = services;
    await logIn();
    const server = fetch;
    // Keeps each held request's resolver in order of sending, so the second can be answered while
    // the first stays open.
    const answers: ((response: Response) => void)[] = [];
    vi.stubGlobal('fetch', (url: string, init: RequestInit) =>
      url.includes(REFRESH) ? new Promise(resolve => answers.push(resolve)) : server(url, init),
    );
    const impatient = session.refreshTokens('Socket', true);
    await vi.advanceTimersByTimeAsync(15_000);
    // The caller gets its result within 15 seconds, and a slow server doesn't count as a reason to
    // close, although closing on failure was asked for.
    expect([await impatient, session.loggedIn]).toEqual([0, true]);

    // The next call sends a new request.
    const late = session.refreshTokens('Socket', true);
    await vi.advanceTimersByTimeAsync(100);
    expect(answers).toHaveLength(2);
    await session.logout();
    await logIn();
    // This refusal belongs to the session that was logged out above, so it must not end the new
    // one.
    answers[1]!(new Response('', { status: 401 }));
    expect([await late, session.loggedIn]).toEqual([0, true]);
  });
});

it("tries the container's addresses until one responds, and asks the player if none does", async () => {
  const dead = 'http://127.0.0.1:1';
  const left = [dead, visit.practice.url];
  const service = {
    validUrl: dead,
    knows: () => true,
    // Hands out the addresses in order, and an empty one when none is left.
    nextUrl: async () => left.shift() ?? '',
    askLoginUrl: () => true,
    success: vi.fn(),
    failed: vi.fn(),
  };
  const connection = new ClientConnection(services.session, service);
  expect(await connection.validate()).toMatchObject({ action: 'startup' });
  expect([connection.url, connection.valid]).toEqual([visit.practice.url, true]);

  // The first validation emptied the list, so this one finds a single dead address and then
  // nothing, which leads to the question for an address.
  left.push(dead);
  expect(await connection.validate()).toMatchObject({ code: 'INPUT_SERVER_URL' });
  // Dead addresses were met in both validations, but failure is reported once, so it isn't counted
  // per address.
  expect([service.success.mock.calls.length, service.failed.mock.calls.length]).toEqual([1, 1]);
  // The web services use the address that worked again.
  expect(await logIn()).toMatchObject({ action: 'loggedIn' });
});

it("never sends the original server's password and device token to a typed address", async () => {
  const { session, connection } = services;
  AppSettings.setRecord(WebSessionSetting.REMEMBER_ME, true);
  await logIn();
  await session.logout();
  const { deviceToken } = session;
  const server = fetch;
  const asked: string[] = [];
  vi.stubGlobal('fetch', (url: string, init: RequestInit) => {
    // Both names reach the same practice server, but as different addresses, so 'localhost' plays
    // the part of a foreign one. URL and body are kept together to search both for secrets.
    if (url.includes('localhost')) asked.push(url + String(init.body));
    return server(url, init);
  });
  fail('/client/login', 409, { code: '3000' });
  expect(await logIn()).toMatchObject({ task: 'TWO_FA_CODE' });

  expect(await connection.validate(visit.practice.url.replace('127.0.0.1', 'localhost'), true)).toMatchObject(
    {
      action: 'startup',
    },
  );
  // This login was for the original server, so its code must not go to the other one.
  const refused = session.re2fa('123456');
  await vi.advanceTimersByTimeAsync(100);
  expect(await refused).toMatchObject({ action: 'error' });
  // The one request is the validation itself; the code typed for the original server was refused
  // without sending anything.
  expect(asked).toHaveLength(1);
  expect(await session.login({ username: 'player', password })).toMatchObject({ action: 'loggedIn' });
  expect(asked).toHaveLength(2);
  expect(deviceToken).not.toBe('');
  expect(asked.join()).not.toContain(deviceToken);
  await session.logout();

  await connection.validate(visit.practice.url);
  // Returning to the original address brings its own device token back, so the login at the typed
  // address hasn't replaced it.
  expect(session.deviceToken).toBe(deviceToken);
  expect(await CredentialStore.get(WebSessionSetting.PASSWORD)).toBe(password);
});

// The wording of each title steers the test: parts such as 'first', 'own one', 'log-out' or
// 'holds' are matched in the body, so rewording a title can change its scenario. The second value
// is the action expected on returning to the original server; undefined means that no event may
// come.
it.each([
  ['was checked', 'startup'],
  ['answers with nonsense', undefined],
  ['is still being checked', 'startup'],
  ['holds back the tokens of its session', 'startup'],
  ['has given the player a session', 'startup'],
  ["has given a session and learns of its end, while the player's own one waits for a log-out", 'startup'],
  ['was the first to be asked', 'startup'],
  ["was the first, while the player's own one has a session", 'loggedIn'],
  ["was the first, while the player's own one waits for a log-out", 'startup'],
])("a typed server that %s doesn't affect the original server", async (trial, back) => {
  const other = visit.practice.url.replace('127.0.0.1', 'localhost');
  const server = fetch;
  const told: string[] = [];
  // Does nothing unless a request is held back, so it can be called below in every scenario.
  let answer = () => {};
  const isSlow = (url: string) =>
    (trial.startsWith('is') && url.includes('startup')) ||
    (trial.startsWith('holds') && url.includes(REFRESH));
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    if (!url.includes('localhost')) return server(url, init);
    told.push(url + String(init.body));
    if (isSlow(url)) await new Promise<void>(resolve => (answer = resolve));
    // Every path gets this same answer, whose addresses point back to the typed server. The
    // nonsense case overrides lists and objects with plain numbers.
    return Response.json({
      preAuthUrl: `${other}web/pre-auth`,
      popUpWindows: [{ id: 'login', url: other }],
      ...(/holds|has given/.test(trial) && {
        sid: 'theirs',
        channels: [{ name: 'poker-websocket', connectionURI: other, pingInterval: 1 }],
      }),
      ...(trial.startsWith('answers') && { features: 5, popUpWindows: 7 }),
    });
  });
  if (trial.includes('own one')) await logIn();
  if (trial.includes('log-out')) {
    // The failed request keeps the logout owed to the original server while the typed one is
    // tried.
    fail('/client/logout', 503);
    oweLogout();
    await services.session.logout();
  }
  AppSettings.setRecord(DebugSettings.USE_DEBUG_URL, true);
  await visit.pass(100);
  if (trial.includes('first')) {
    // Stored before the reload, so the new client starts with the typed address instead of
    // switching to it later.
    AppSettings.setRecord(DebugSettings.VALID_DEBUG_URL, other);
    await reloadClient(visit.practice.url);
  } else {
    // Not awaited at once, since a held answer would keep it from finishing.
    const tried = services.connection.validate(other, true);
    await (/is|holds/.test(trial) ? until(() => answer.name) : tried);
  }
  if (trial.includes('its end')) {
    oweLogout();
    await services.session.logout();
  }
  // Listening starts just before the switch back, so only events of the return are counted.
  const results = heard<SessionResult>(services.connection, 'valid');
  AppSettings.setRecord(DebugSettings.USE_DEBUG_URL, false);
  await visit.pass(100);
  // Releases the held answer after the original server is back in use, when it must no longer
  // change anything.
  answer();
  await visit.pass(100);
  expect(results.map(({ action }) => action)).toEqual(back ? [back] : []);
  const loggedIn = logIn();
  await visit.pass(100);
  expect(await loggedIn).toMatchObject({ action: 'loggedIn' });
  // Nothing from the typed server's answers may remain: neither its address for requests nor its
  // permission to open windows. The password of the final login must not have reached it either.
  expect(services.session.serverUrls.join()).not.toContain('localhost');
  expect(PopupWindows.instance.isOperatorAddress(other)).toBe(false);
  expect(told.join()).not.toContain(password);
});

it('uploads an avatar picture, and tries again with new tokens if they have expired', async () => {
  const { avatars } = services;
  await visit.enter();
  expect(avatars.selectedAvatar?.imageId).toBe('avatar-owl');
  await avatars.actionGetAvatars();
  const picture = await (await fetch(`${visit.practice.url}storage/avatar-owl`, {})).arrayBuffer();
  // Scripted after the avatars were loaded, so the upload is what meets the refusal. It returns
  // true only if it is repeated with new tokens.
  fail('/rest/public/profile/avatars', 401);
  expect(
    await avatars.actionSetAvatar('', `data:image/png;base64,${Buffer.from(picture).toString('base64')}`),
  ).toBe(true);
  await visit.pass(0);
  // Exactly one entry is selected, and it matches selectedAvatar, so list and selection agree
  // after the upload.
  expect(avatars.avatars.filter(({ selected }) => selected)).toEqual([avatars.selectedAvatar]);
  expect(avatars.selectedAvatar?.custom).toBe(true);

  expect(await avatars.actionSetAvatar('NO_AVATAR')).toBe(true);
  expect(avatars.selectedAvatar).toBe(avatars.emptyAvatar);
});
