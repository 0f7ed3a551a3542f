// Journeys with the client in the phone's container.
import sharp from 'sharp';
import { expect } from 'vitest';
import { atTable, holdHands, playOn, sitDown } from './atTable';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { inContainer, raise, startContainer, stored, tapNotification } from './inContainer';
import { listen } from './listen';
import { atRest, logIn, openMenu, reachLobby, submitForm } from './logIn';
import { unpack } from './unpack';

/**
 * Copies the dataset into a plain object, which can be passed out of the page.
 */
const phoneShows = ({ page }: Player) => page.evaluate(() => ({ ...document.documentElement.dataset }));

const PASSWORD = 'Kept-Secret-77';
const TABLE = atTable({ seats: 2, small: 10, big: 20, house: { 1: 20_00 } }, 120_000, true);

journey(
  "from the container's start page to a hand and out again, with no secret in the container's files",
  async player => {
    const { page, practice } = player;
    const { hears } = listen(player);
    // Grows during the journey. Near the end, the container's logs are searched for each value in
    // it.
    const secrets = [PASSWORD];
    await logIn(player);
    expect(await stored(player, 'cross/@launch')).toBe('application');
    expect(await phoneShows(player)).toMatchObject({ splash: 'hidden', statusBar: 'hidden' });

    await atRest(player, '#homeCash');
    await openMenu(player);
    await atRest(player, '#labelNick');
    await page.evaluate(() => history.back());
    await player.gone('#labelNick');

    await tapNotification(player, '/go/deposit');
    const frame = await player.until('the cashier', () =>
      page.frames().find(one => /to=deposit/.test(one.url())),
    );
    // The cashier's address carries a one-time password, which must not reach the logs either.
    secrets.push(new URL(frame.url()).searchParams.get('otp')!);
    await hears('[web][webview] Opened');
    // The phone's back button must close the web page and leave the lobby usable.
    await raise(player, 'backbutton');
    await player.gone('css=iframe');

    await sitDown(player);
    await player.see('#buttonGameMid');
    // Holds the hands back while the application is paused and resumed, and `playOn` continues
    // afterwards.
    holdHands(player);
    await raise(player, 'pause');
    await hears('The application is inactive');
    await raise(player, 'resume');
    await hears('The application is active');
    await playOn(player);
    await player.picture('a hand');
    await raise(player, 'backbutton');
    await player.gone('#seatsBuilder');

    const data = await page.evaluate<string>(
      "containerFramework.files.read('stored://phone/data.json').then(file => file.text())",
    );
    // `toEqual` rejects additional keys, so a stored password would fail here and not just in the
    // logs.
    expect(JSON.parse(data)).toEqual({ 'session/deviceToken': expect.any(String) });
    const cookies = await page.context().cookies(practice.url);
    // Adds the secrets that exist after the login: the device and push tokens, the session cookie,
    // and the session id that the client sent to the table.
    secrets.push(
      JSON.parse(data)['session/deviceToken'],
      (await stored(player, 'phone/pushToken'))!,
      cookies.find(({ name }) => name === 'session')!.value,
      /sessionId="([^"]+)"/.exec(await player.sent('<EnterTable'))![1]!,
    );
    // The pack is binary, but `evaluate` returns plain values. Each byte becomes one character, as
    // `btoa` requires, and the base64 text is decoded again below.
    const pack = await page.evaluate<string>(`Container3D.logsService.generateLogsPack('site')
      .then(pack => pack.bytes()).then(bytes => btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join('')))`);
    const logs = await unpack(Buffer.from(pack, 'base64'), 'site');
    // `[^]*` also crosses line ends, so the messages must appear in this order, with anything
    // between them.
    expect(logs['container.txt']).toMatch(
      /\[ContainerMain\] Device ready[^]*App Ready[^]*version check[^]*App Pause[^]*App Resume[^]*[Ww]akelock/,
    );
    expect(logs['com.txt']).toContain('Poker application created');
    const lines = Object.values(logs).flatMap(text => text.split('\n'));
    // Comparing with an empty list makes a failure print the offending lines.
    expect(lines.filter(line => secrets.some(secret => line.includes(secret)))).toEqual([]);

    await atRest(player, 'Test');
    // The player still has their seat at the table.
    await raise(player, 'backbutton', 'backbutton', 'backbutton');
    await player.tap('#interaction Yes');
    await atRest(player, '#inputAcc');
    // At the form, the same three presses leave the application without a question.
    await raise(player, 'backbutton', 'backbutton', 'backbutton');
    await page.waitForURL('about:blank');
  },
  inContainer(startContainer, {
    practice: { ...TABLE.practice, player: { name: 'player', password: PASSWORD } },
  }),
);

const IPHONE =
  'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148 PokerPhoneBridge';

journey(
  "on iOS, web pages open in the phone's own views, and the camera provides a photo",
  async player => {
    const { page } = player;
    const { hears, lines } = listen(player);
    await atRest(player, '#buttonCreate');
    await player.tap('#buttonCreate');
    await hears('[web][inapp] Start');
    // The phone's own web view is an iframe in this container, so the form is filled through its
    // frame.
    const form = page.frameLocator('iframe');
    await form.locator('[name=username]').fill('greenhorn');
    await form.locator('[name=password]').fill(PASSWORD);
    await form.locator('form button').click();
    await reachLobby(player);
    await player.gone('css=iframe');
    await hears('Remove status complete');

    await atRest(player, '#homeCash');
    await tapNotification(player, '/go/deposit');
    await hears('[web][safari] Start');
    await player.tap('css=#closeWindow');
    await player.gone('css=iframe');
    // `\w` demands a letter, digit or underscore after the equals sign, so a value masked with
    // asterisks passes.
    expect(lines.filter(line => /otp=\w/.test(line))).toEqual([]);

    // The wait must begin before the photo is requested, or the event could be missed. `photo`
    // isn't awaited yet, because it resolves after the file has been chosen.
    const chooser = page.waitForEvent('filechooser');
    const photo = page.evaluate(`new Promise(resolve => {
      Container3D.cameraManager.addEvent('complete', (type, camera, photo) => resolve(photo));
      Container3D.cameraManager.takePhoto();
    })`);
    await (await chooser).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: Buffer.from('hi') });
    // "aGk=" is the base64 form of "hi", so the camera's result holds the file's bytes unchanged.
    expect(await photo).toBe('data:image/png;base64,aGk=');

    // "Back" closes the cropper, but not the menu below it.
    await openMenu(player);
    await player.tap('#buttonAvatar');
    await player.tap('#customAvatarSelector #LOCAL');
    // A timeout of 0 removes the limit for this wait.
    const camera = page.waitForEvent('filechooser', { timeout: 0 });
    await player.tap('STR_BUTTON_AVATAR_TAKE_PHOTO');
    // The cropper has to show a picture, so this file is a real PNG, unlike the two bytes above.
    const buffer = await sharp({ create: { width: 300, height: 300, channels: 3, background: '#080' } })
      .png()
      .toBuffer();
    await (await camera).setFiles({ name: 'me.png', mimeType: 'image/png', buffer });
    await player.see('#buttonAccept');
    await raise(player, 'backbutton');
    await player.gone('#buttonAccept');
    await player.see('#customAvatarSelector');
  },
  inContainer(async player => {
    const { page } = player;
    // The navigator's properties can't simply be assigned, so they are redefined. The type is set
    // after the document is parsed, and pages without `ClientData` are skipped.
    const body = `Object.defineProperty(navigator, 'userAgent', { value: '${IPHONE}' });
      Object.defineProperty(navigator, 'platform', { value: 'iPhone' });
      document.addEventListener('DOMContentLoaded', () => document.ClientData && (document.ClientData.type = 'containerIOS'));`;
    // The route must exist before the container starts and loads this script.
    await page.route('**/phone-agent.js', route => route.fulfill({ contentType: 'text/javascript', body }));
    await startContainer(player);
  }),
);

journey(
  'a player whose session ends while the news open stays at the form, and can log in again',
  async player => {
    const context = player.page.context();
    const tokens = /(create-otp|refresh-tokens)/;
    player.expectFault(tokens, '[web]');
    // 401 rejects the session itself, so the client can't open the news and has to stay at the
    // form.
    await context.route(tokens, route => route.fulfill({ status: 401, json: {} }));
    await submitForm(player, 'news');
    await player.received('refresh-tokens');
    // Ends the rejections after the client has tried to refresh, so the second login can succeed.
    await context.unrouteAll();
    await submitForm(player, 'news');
    await player.tap('Skip');
    await reachLobby(player);
  },
  inContainer(startContainer),
);
