/*
 * Runs one practice server on a free local port and tests it from outside over HTTP, game sockets
 * and raw TCP. It also reaches into the world and the switches of that server to cause faults or
 * read hidden values. The server and its temporary client folder are created before the first test
 * and shared by them all, so accounts, uploads and switch settings outlive the test that changed
 * them. Players log in through TestPlayer, whose sockets collect the frames they receive, and
 * plain requests go through one small fetch helper.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Practice, startPractice } from './startPractice';
import { TestPlayer, type TestSocket } from './testPlayer';

let practice: Practice;
let folder: string;

// Each file holds its own path as its text, so a response body tells which file was served.
beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'practice-'));
  mkdirSync(join(folder, 'client', 'assets'), { recursive: true });
  for (const file of [
    'secret.txt',
    'client/index.html',
    'client/assets/a-1.js',
    'client/a.png',
    'client/a.png.avif',
  ])
    writeFileSync(join(folder, file), file);
  // This text differs from that of the plain file, which shows later whether the compressed
  // variant was chosen.
  writeFileSync(join(folder, 'client/assets/a-1.js.br'), brotliCompressSync('compressed'));
  practice = await startPractice({ instant: true, clientFolder: join(folder, 'client') });
});
// The server closes first, so that nothing serves from the folder while it is deleted.
afterAll(async () => {
  await practice.close();
  rmSync(folder, { recursive: true });
});

/**
 * The server's address already ends with a slash, so paths start without one, and an empty path
 * asks for the start page.
 */
const get = (path: string, init?: RequestInit) => fetch(practice.url + path, init);

it('imports nothing from the client', () => {
  const files = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' });
  const imports = files
    .filter(file => file.endsWith('.ts'))
    .flatMap(file => {
      const text = readFileSync(join(import.meta.dirname, file), 'utf8');
      // Finds relative paths in single quotes after "from", "import" or "import(". Each is joined
      // to the folder of its file, relative to this folder: './banners' in storage/Storage.ts
      // becomes 'storage/banners', while a path that leaves this folder still begins with '..'.
      return [...text.matchAll(/(?:from|import)\s*\(?\s*'(\.[^']+)'/g)].map(([, path]) =>
        join(file, '..', path!),
      );
    });
  // Without this minimum, a pattern that finds nothing would let the next check pass on an empty
  // list.
  expect(imports.length).toBeGreaterThan(100);
  expect(imports.filter(path => path.startsWith('..'))).toEqual([]);
});

it('answers all requests that the lobby sends before it opens', async () => {
  const player = await TestPlayer.logIn(practice);
  const socket = await player.open('EnterLobby', { name: 'POKER' });
  await socket.next('LobbyInfo');
  const answers = {
    GetServerTime: 'ServerTime',
    GetSystemAvatars: 'SystemAvatars',
    GetBadBeatJackpot: 'BadBeatJackpot',
    GetProfileSettings: 'ProfileSettings',
    GetMyTables: 'MyTables',
    GetMyTournaments: 'MyTournaments',
    GetPlayerInfo: 'PlayerInfo',
    GetServerInfo: 'ServerInfo',
    GetAllTournamentJackpots: 'TournamentJackpots',
    Ping: 'Ping',
  };
  // Sends the requests one after another, so a missing answer stops at the request that caused it.
  for (const [request, answer] of Object.entries(answers)) await socket.ask(request, answer);

  const lists = { GetSingleTables: 'SingleTables', GetTournaments: 'Tournaments', GetWindfalls: 'Windfalls' };
  for (const [request, answer] of Object.entries(lists)) {
    // The lists repeat the id of the request they answer.
    expect((await socket.ask(request, answer, { id: '77' })).attributes.id).toBe('77');
  }
  const rows = (await socket.ask('GetSingleTables', 'SingleTables', { modes: 'EUR|PLAYMONEY' })).children;
  // Sets ignore order and repetition: each mode must occur at least once, and no other mode may
  // occur.
  expect(new Set(rows.map(({ attributes }) => attributes.mode))).toEqual(new Set(['EUR', 'PLAYMONEY']));
  const pools = await socket.ask('GetSingleTables', 'SingleTables', { boostPoker: 'true' });
  expect(pools.children.map(({ attributes }) => attributes.name)).toEqual(['Shooting Star']);

  // Not awaited yet, because the effect on the first socket is checked first: it is told about the
  // replacement and then closed normally, with code 1000.
  const replaced = player.open('EnterLobby');
  await socket.next('ConnectionReplaced');
  expect(await socket.closed).toBe(1000);
  (await replaced).socket.close();
});

it('takes the buy-in of a tournament and pays it back after unregistering', async () => {
  const player = await TestPlayer.logIn(practice);
  const socket = await player.open('EnterTournamentLobby', { id: '2001' });
  // Asks the server again on each call, so every check sees the current balance and not a stored
  // one.
  const cash = async () => {
    const { children } = await socket.ask('GetPlayerInfo', 'PlayerInfo');
    return children.find(({ attributes }) => attributes.wallet === 'USD')!.attributes.cash;
  };
  expect(await cash()).toBe('1284.5');
  await socket.ask('RegisterTournamentPlayer', 'TournamentPlayerRegistered', { tournamentId: '2001' });
  // The buy-in takes 11 from the USD wallet: 1284.5 - 11 = 1273.5.
  expect(await cash()).toBe('1273.5');
  const page = await socket.ask('GetPlayers', 'Players', { offset: 10, count: 5 });
  // The total counts all players, not the page. Of 12 players, an offset of 10 leaves 2, although
  // 5 were requested.
  expect([page.attributes.total, page.children.length]).toEqual(['12', 2]);
  await socket.ask('UnRegisterTournamentPlayer', 'TournamentPlayerUnregistered', { tournamentId: '2001' });
  expect(await cash()).toBe('1284.5');
  socket.socket.close();
});

it('simulates connection faults on request', async () => {
  const player = await TestPlayer.logIn(practice);
  const { switches } = practice;
  const enter = async () => {
    const socket = await player.join('1002');
    // Empties the same array that the socket fills, so that frames from joining are not taken for
    // the result of a switch.
    socket.frames.length = 0;
    return socket;
  };
  // Runs a switch, which must return 1, and waits for a frame to arrive. The frames must be empty
  // before the call, otherwise the loop ends at once and returns an older frame.
  const last = async (socket: TestSocket, act: () => number) => {
    expect(act()).toBe(1);
    while (!socket.frames.length) await new Promise(setImmediate);
    return socket.frames.at(-1);
  };
  const target = { place: 'table', id: '1002' } as const;
  const socket = await enter();
  // Remove all viewers, so that no new hand interrupts the test.
  practice.world.tables[1]!.viewers.clear();
  expect(await last(socket, () => switches.sendBlank(target))).toBe(' ');
  socket.frames.length = 0;
  expect(await last(socket, () => switches.sendBrokenXml(target))).toBe('<Message><Changes>');
  switches.moveTable('1003', target);
  expect((await socket.next('Error')).children[0]).toMatchObject({ name: 'NextTable', text: '1003' });
  switches.shutDownTable({ restorable: true }, target);
  expect((await socket.next('ShutdownTable')).attributes.restorable).toBe('true');

  switches.slow.GetRakeStructure = 60;
  const asked = Date.now();
  await socket.ask('GetRakeStructure', 'RakeStructure');
  // Allows one millisecond less than the 60 that were set, because the timer and Date.now() need
  // not round alike.
  expect(Date.now() - asked).toBeGreaterThanOrEqual(59);

  switches.silent = true;
  socket.frames.length = 0;
  socket.send('Ping');
  // Must not be awaited here: the connection cannot open while the server is silent, so the test
  // would hang.
  const opening = player.open('EnterTable', { tableId: '1003' });
  [...practice.world.sockets][0]!.send('<Told/>');
  // The absence of a message cannot be awaited, so this leaves time for one to arrive wrongly.
  await new Promise(done => setTimeout(done, 30));
  // The only game socket is still the one from before the silence; the new connection is waiting
  // in the upgrade handler.
  expect([socket.frames, practice.world.sockets.size]).toEqual([[], 1]);
  // Held messages arrive late but in order, because the connection stayed open.
  switches.silent = false;
  await socket.next('Ping');
  expect(socket.frames).toEqual(['<Told/>', '<Ping/>']);
  await (await opening).next('TableDetails');

  switches.drop(target);
  // Code 1006 is never sent. It reports that the connection ended without a closing handshake.
  expect(await socket.closed).toBe(1006);
});

it('asks for an additional login step, one for each test account', async () => {
  // The extra fields are spread last, so they can replace the password as well as add to the body.
  const logIn = async (username: string, more: object = {}, path = 'client/login') => {
    const body = JSON.stringify({ username, password: practice.player.password, ...more });
    const answer = await get(path, { method: 'POST', body });
    return [answer.status, (await answer.json()) as Record<string, unknown>] as const;
  };
  // Compares only the given fields, so a refusal may carry more than the test names.
  const refused = (code: string, more: object = {}) => [409, expect.objectContaining({ code, ...more })];
  const welcome = [200, expect.objectContaining({ sid: expect.any(String) })];

  expect(await logIn('player', { password: 'wrong' })).toEqual(refused('1001'));
  expect(await logIn('newpassword')).toEqual(refused('1011', { minLength: 8, maxLength: 64 }));
  expect(await logIn('newname')).toEqual(refused('1018'));
  // A refused nickname does not end the step: the same account gets in with the next one.
  expect(await logIn('newname', { nickname: 'Player' })).toEqual(refused('1019'));
  expect(await logIn('newname', { nickname: 'Ada' })).toEqual(welcome);
  expect(await logIn('wait')).toEqual(refused('1023', { nextRetry: 5 }));
  expect(await logIn('blocked')).toEqual(refused('1014', { time: 600_000 }));
  const change = { newPassword: 'another one', newPasswordConfirm: 'another one' };
  // The same change succeeds for the next account, so this refusal comes from the block and not
  // from the new password.
  expect(await logIn('blocked', change, 'client/change-password')).toEqual(refused('1014'));
  expect(await logIn('newpassword', change, 'client/change-password')).toEqual(welcome);
  expect(await logIn('code')).toEqual(refused('3000', { twoFaType: 'EMAIL' }));
  expect(await logIn('code', { twoFaCode: '000000' })).toEqual(refused('3003'));
  expect(await logIn('code', { twoFaCode: '123456' })).toEqual(welcome);
  expect(await logIn('captcha')).toEqual(refused('1025'));
  const { hash, image } = (await (await get('client/captcha')).json()) as Record<string, string>;
  // A PNG file starts with one byte that is not text, followed by the letters "PNG" at positions 1
  // to 3.
  expect(Buffer.from(image!, 'base64').subarray(1, 4).toString()).toBe('PNG');
  // Looking up the answer does not use up the captcha; the login does. That is why the same hash
  // and answer fail the second time.
  const answer = practice.world.captcha.peek(hash!);
  expect(await logIn('captcha', { captcha: { hash, answer } })).toEqual(welcome);
  expect(await logIn('captcha', { captcha: { hash, answer } })).toEqual(refused('1025'));
});

it('recognises the player by their cookie until logout', async () => {
  const player = await TestPlayer.logIn(practice);
  const headers = { cookie: player.cookie };
  // Sends the player's cookie unless the call brings its own headers, which replace these
  // completely. The body is parsed only on success; any other status gives an empty object.
  const post = async (path: string, init: RequestInit = {}) => {
    const answer = await get(path, { method: 'POST', headers, ...init });
    return [
      answer.status,
      answer.status === 200 ? ((await answer.json()) as Record<string, string>) : {},
    ] as const;
  };
  expect(await (await get('client/startup', { headers })).json()).toHaveProperty('sid', player.session.sid);
  expect(await post('rest/public/auth/refresh-tokens')).toEqual([200, { tokenRefreshInterval: 300_000 }]);
  const [, { accessToken: otp }] = await post('rest/public/auth/create-otp');
  // The empty headers leave out the cookie, so the one-time code alone must identify the player.
  // It works once.
  const byCode = { body: JSON.stringify({ otp }), headers: {} };
  expect((await post('client/login', byCode))[0]).toBe(200);
  expect((await post('client/login', byCode))[0]).toBe(409);

  const form = new FormData();
  form.set(
    'file',
    new Blob([new Uint8Array(await (await get('storage/sample-jpeg')).arrayBuffer())]),
    'me.jpg',
  );
  const [, { id }] = await post('rest/public/profile/avatars', { body: form });
  const choose = { body: JSON.stringify({ avatarId: id }) };
  // The player sits down before choosing the picture, because the test expects the table to
  // announce the change.
  const table = await player.sit('1001', 40);
  expect(await post('rest/public/profile/avatars/selected', choose)).toMatchObject([
    200,
    { group: 'Custom', selected: true },
  ]);
  const [shown] = (await table.next('PlayerInfoChanged')).children;
  expect(shown!.attributes).toMatchObject({ nickname: 'player', avatar: id });
  // The upload was a JPEG, but the storage saves each upload as a square PNG.
  expect((await get(`storage/${id}`)).headers.get('content-type')).toBe('image/png');

  await get('client/logout', { headers });
  expect((await post('rest/public/auth/refresh-tokens'))[0]).toBe(401);
  expect(await (await get('client/startup', { headers })).json()).not.toHaveProperty('sid');
});

it('serves a file of each kind with its content type', async () => {
  const types = {
    png: 'image/png',
    jpeg: 'image/jpeg',
    svg: 'image/svg+xml',
    gif: 'image/gif',
    apng: 'image/png',
    webp: 'image/webp',
    lottie: 'application/json',
    spine: 'application/zip',
  };
  for (const [name, type] of Object.entries(types)) {
    const { status, headers } = await get(`storage/sample-${name}`);
    expect([status, headers.get('content-type'), headers.get('access-control-allow-origin')]).toEqual([
      200,
      type,
      '*',
    ]);
    expect(headers.get('content-security-policy')).toMatch(/^sandbox; default-src 'none';/);
  }
  // Every plain object inherits "constructor", so a lookup that does not check for own keys would
  // find something under this id.
  for (const [id, status] of Object.entries({
    'sample-missing': 404,
    'sample-unavailable': 503,
    constructor: 404,
  })) {
    expect((await get(`storage/${id}`)).status).toBe(status);
  }
});

it('keeps running after invalid requests', async () => {
  // Writes the request by hand, because fetch would normalise the address and set the host itself.
  // The first event settles the promise: either the first 12 characters, as in "HTTP/1.1 200", or
  // "closed" if the connection ended without a byte.
  const send = (lines: string) =>
    new Promise<string>(done => {
      const socket = connect(practice.port, '127.0.0.1', () => socket.write(`${lines}\r\n\r\n`));
      socket.on('data', data => done(String(data).slice(0, 12)));
      socket.on('close', () => done('closed'));
    });
  const own = 'HTTP/1.1\r\nHost: localhost';
  expect(await send(`GET // ${own}`)).toBe('HTTP/1.1 200');
  expect(await send(`GET x:y ${own}`)).toBe('HTTP/1.1 400');
  const upgrade = 'Connection: Upgrade\r\nUpgrade: websocket';
  // The upgrade handler accepts only the path "/game" and destroys other sockets without an HTTP
  // answer.
  expect(await send(`GET // ${own}\r\n${upgrade}`)).toBe('closed');
  // Another host name that points to this computer.
  expect(await send('GET / HTTP/1.1\r\nHost: a.example')).toBe('HTTP/1.1 421');
  // The path is right this time, so the foreign host name alone causes the refusal.
  expect(await send(`GET /game HTTP/1.1\r\nHost: a.example\r\n${upgrade}`)).toBe('closed');
  expect((await get('')).status).toBe(200);
});

// Each row gives the accepted languages, the cookie sent and the cookies expected back. "pt-BR" is
// reduced to "pt", "fr" is passed over for "es", and a browser that has visited before gets no
// cookies.
it.each([
  ['pt-BR,pt;q=0.9,en;q=0.8', '', ['visited=1', 'USER_LANGUAGE=pt']],
  ['fr,es;q=0.5', '', ['visited=1', 'USER_LANGUAGE=es']],
  ['fr', '', ['visited=1']],
  ['es', 'visited=1', []],
])('sets the language on the first visit: %s, with the cookie "%s"', async (wish, cookie, set) => {
  const { headers } = await get('', { headers: { 'accept-language': wish, cookie } });
  expect(headers.getSetCookie().map(text => text.split(';')[0])).toEqual(set);
});

it('serves only files of the built client', async () => {
  const page = await get('');
  expect([await page.text(), page.headers.get('cache-control')]).toEqual(['client/index.html', 'no-cache']);
  // "no-cache" lets a browser keep the page but makes it ask each time. With the matching tag, the
  // answer is 304 without a body.
  const again = await get('', { headers: { 'if-none-match': page.headers.get('etag')! } });
  expect(again.status).toBe(304);
  expect((await get('assets/a-1.js')).headers.get('cache-control')).toContain('immutable');
  const forms = [
    ['assets/a-1.js', 'accept-encoding', 'br', 'compressed', 'text/javascript; charset=utf-8'],
    [
      'assets/a-1.js',
      'accept-encoding',
      'identity',
      'client/assets/a-1.js',
      'text/javascript; charset=utf-8',
    ],
    ['a.png', 'accept', 'image/avif,image/webp,*/*;q=0.8', 'client/a.png.avif', 'image/avif'],
    ['a.png', 'accept', 'image/webp,*/*;q=0.8', 'client/a.png', 'image/png'],
  ] as const;
  // Fetch unpacks Brotli itself, so the text is readable. A compressed script keeps the type of
  // the script, whereas an AVIF variant is announced as AVIF.
  for (const [path, header, value, text, type] of forms) {
    const answer = await get(path, { headers: { [header]: value } });
    expect([await answer.text(), answer.headers.get('content-type')]).toEqual([text, type]);
  }
  // The slashes are encoded because fetch would resolve a plain "../" before sending. The secret
  // file does exist one level above the client folder, so a 404 means that the server refused to
  // leave that folder. A lone "%" cannot be decoded.
  for (const path of ['..%2fsecret.txt', 'assets/%2e%2e%2f%2e%2e%2fsecret.txt', '%00', '%', 'none']) {
    expect((await get(path)).status).toBe(404);
  }
  // The failure applies to one request only; the next one succeeds again.
  practice.switches.failRest('/client/startup', { status: 503 });
  expect((await get('client/startup')).status).toBe(503);
  expect((await get('client/startup')).status).toBe(200);
});
