/*
 * Covers the ways through the login form: refused passwords, stored passwords, captchas, codes,
 * forced changes of name or password, waiting times and a reload for a newer version. A test picks
 * its case by the account name it submits, or by a failure it arms with `switches.failRest` just
 * before the request. `logins` records what the client really sends, so a test can check the
 * number and contents of the attempts after the screen has moved on. Most paths end in
 * `reachLobby`.
 */
import { expect } from 'vitest';
import { SECOND_FACTOR } from '../../practice/rest/client';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { APPLICATION, atRest, logIn, logOut, reachLobby, submitForm } from './logIn';

/** The browser's own message if a login is refused or needs another step. */
const REFUSED = 'status of 409';

/** Collects the contents of all login requests from now on. */
function logins({ page }: Player): Record<string, unknown>[] {
  // The array is returned while it is still empty and fills up as requests go out. Callers must
  // therefore call this before the first login, and read the array at the end.
  const sent: Record<string, unknown>[] = [];
  page.on('request', request => {
    if (request.method() === 'POST' && request.url().includes('/client/login'))
      sent.push(request.postDataJSON());
  });
  return sent;
}

async function typeCode(player: Player, code: string): Promise<void> {
  await atRest(player, '#buttonNum0');
  for (const digit of code) await player.tap(`#buttonNum${digit}`);
}

/** Runs something that opens a captcha, and returns the text in its picture. */
async function readCaptcha(player: Player, act: () => Promise<unknown>): Promise<string> {
  // The wait for the response is set up before `act` runs, so a fast answer can't be missed.
  const [response] = await Promise.all([player.page.waitForResponse('**/client/captcha*'), act()]);
  // The test can't read the picture itself. The response has a hash, and the practice server looks
  // up the text that belongs to it.
  return player.practice.world.captcha.peek((await response.json()).hash)!;
}

journey(
  'a new player mistypes the password, changes the language, logs in and leaves',
  async player => {
    player.expectFault(REFUSED);
    await submitForm(player, 'player', 'wrong');
    await player.see('STR_DLG_MESSAGEBOX_ERROR_1001');
    await player.picture('wrong password');

    await player.tap('#comboboxLocales');
    await player.tap('Português');
    await player.see('Criar uma conta');
    // Phone keyboards add this space.
    await player.type('#inputAcc', 'player ');
    await player.press('Enter');
    // The player can leave the form and return without a mouse. The cursor then selects the refused password.
    await player.press('Escape');
    await player.press('Tab');
    expect(await player.page.evaluate(() => document.activeElement?.getAttribute('name'))).toContain('input');
    // This types into whatever has the focus, without a click on the field, so it also checks
    // where the cursor is.
    await player.page.keyboard.type(player.practice.player.password);
    await player.press('Enter');
    await reachLobby(player);
    await player.see('Toque em “Bônus” para ver os seus');
    await player.tap('#homeCash');
    await player.see("#mainGrid NL Hold'em");
    await atRest(player, '#mainGrid');

    await logOut(player);
    expect(await player.texts('#inputAcc')).toContain('player');
    // The name stays after the logout, but the password field is back to its Portuguese label,
    // which means that it is empty.
    expect(await player.texts('#inputPass')).toContain('Senha');
    await player.open();
    await player.see('Criar uma conta');
  },
  { newcomer: true },
);

/** Opens the support dialog with a long press in an empty corner. */
async function openSupport(player: Player): Promise<void> {
  await atRest(player, '#inputAcc');
  await player.page.evaluate(`${APPLICATION}.currentPage.interaction.showDialog('DialogDebug')`);
}

journey('the password is stored for its own server, until the player removes the tick', async player => {
  await atRest(player, '#inputAcc');
  await player.type('#inputAcc', player.practice.player.name);
  await player.type('#inputPass', player.practice.player.password);
  await player.tap('#cbRememberMe');
  // Enter sends the form, wherever the player clicked last.
  await player.press('Enter');
  await reachLobby(player);
  await logOut(player);
  await player.open();
  await player.see(/^\*{8}$/);

  // Somebody with the phone could enter the address of their own server.
  await openSupport(player);
  await player.type('#inputLogsInfo', 'ToggleQuietInspector');
  await player.tap('#buttonAccept');
  await player.tap('#useUrl');
  // The same server under its other host name, which the client must treat as a different one.
  // `slice` drops the final slash, because the client shows the address without it.
  const other = player.practice.url.replace('127.0.0.1', 'localhost').slice(0, -1);
  await player.type('#inputDebugUrl', `${other}/`);
  await player.tap('#check');
  await player.see(`#server ${other}`);
  // The stored password must not be offered to a server it wasn't stored for.
  await player.gone(/^\*{8}$/);
  // After a reload, the client starts with this server, and doesn't know the original one yet.
  await player.press('Escape');
  await player.open();
  await player.see(`#server ${other}`);
  await openSupport(player);
  await player.tap('#disable');
  // Back on the original server, the password returns. It was hidden in the meantime, not deleted,
  // and the login below works without typing it again.
  await player.see(/^\*{8}$/);
  await player.press('Escape');
  await player.gone('#inputLogsInfo');
  await player.tap('#buttonLogin');
  await reachLobby(player);

  await logOut(player);
  await player.tap('#cbRememberMe');
  await player.picture('form');
  await player.open();
  await atRest(player, '#inputPass');
  // The form is sent without a new password. The refusal proves that the stored one went away with
  // the tick.
  await player.tap('#buttonLogin');
  await player.see('STR_DLG_MESSAGEBOX_ERROR_1001');
  // On a computer, the player can type without a click.
  await player.page.keyboard.type(player.practice.player.password);
  await player.press('Enter');
  await reachLobby(player);
});

journey('a captcha, then a pasted code from a text message; no secret remains', async player => {
  const { page, practice } = player;
  const log: string[] = [];
  page.on('console', line => log.push(line.text()));
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  player.expectFault(REFUSED);
  practice.switches.failRest('/client/login', { status: 409, body: { code: '1025' } });
  practice.world.accounts.add('secretive', 'Op3n-sesame', 'sms');
  const sent = logins(player);

  // The argument is evaluated before `type` runs. The form is therefore sent and the captcha
  // requested first, and the text is typed afterwards.
  await player.type(
    '#input',
    await readCaptcha(player, () => submitForm(player, 'secretive', 'Op3n-sesame')),
  );
  await player.picture('captcha');
  // Pasting has to drop everything except digits and stop after six of them: this text has the
  // digits 123456789, and 123456 is sent.
  await page.evaluate(() => navigator.clipboard.writeText('12-34 56 789'));
  await player.tap('#buttonAccept');
  // The countdown starts at 60. Any value from 50 is accepted, since some seconds may pass before
  // the test looks.
  await player.see(/\((60|5\d)\)$/);
  await atRest(player, '#buttonNumPaste');
  await player.picture('code');
  await player.tap('#buttonNumPaste');
  await reachLobby(player);

  // There are three attempts: the first is answered with the captcha, the second with the request
  // for a code, and the third has the code.
  expect(sent.map(request => request['twoFaCode'])).toEqual([undefined, undefined, '123456']);
  // `page.request` shares its cookies with the page, so this returns the session id of the player
  // who has just logged in.
  const { sid } = await (await page.request.get(`${practice.url}client/startup`)).json();
  const kept = [...log, await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))].join('\n');
  // Shows that the log was really collected. With an empty log, the checks for secrets would pass
  // without proving anything.
  expect(kept).toContain('Login success');
  for (const secret of ['Op3n-sesame', '123456', sid]) expect(kept).not.toContain(secret);
});

journey('a wrong code can be corrected; any other error leads back to the form', async player => {
  player.expectFault(REFUSED);
  await submitForm(player, 'totp');
  await typeCode(player, '111111');
  await player.see('STR_DLG_MESSAGEBOX_ERROR_3003');
  expect(await player.sees('#buttonResend')).toBe(false);
  // Replaces the answer to the next code with an error that isn't about the code. The client must
  // then leave the keypad instead of asking again.
  player.practice.switches.failRest('/client/login', { status: 409, body: { code: '1001' } });
  await typeCode(player, '222222');
  await player.gone('#inputCode');
  await atRest(player, '#inputAcc');

  // The form still has the name. On a computer, the cursor is in the form again.
  expect(await player.texts('#inputAcc')).toContain('totp');
  await player.page.keyboard.type(player.practice.player.password);
  await player.press('Enter');
  // A wrong digit is typed and removed. If it stayed, it would be the first digit of the code and
  // the login would fail.
  await typeCode(player, '9');
  await player.tap('#buttonNumX');
  await typeCode(player, SECOND_FACTOR);
  await reachLobby(player);
});

journey('a new nickname, and a new password', async player => {
  player.expectFault(REFUSED, 'status of 503');
  await submitForm(player, 'newname');
  await atRest(player, '#inputNick');
  await player.type('#inputNick', 'player');
  await player.press('Enter');
  await player.see('STR_DLG_MESSAGEBOX_ERROR_1019');
  // Phone keyboards add this space.
  await player.type('#inputNick', 'river_rat ');
  await player.picture('nickname');
  await player.tap('#buttonSubmit');
  await reachLobby(player);
  await logOut(player);

  await submitForm(player, 'newpassword');
  await atRest(player, '#newPasswordInput');
  await player.type('#newPasswordInput', 'short');
  await player.see('A password must have 8 to 64 characters.');
  await player.picture('password refused');
  await player.type('#newPasswordInput', 'abcdefgh');
  await player.see('STR_DLG_REGISTERWD_PASSWORDS_DONOT_MATCH');
  await player.tap('#buttonSubmit');
  // The server only checks the last character after a retry.
  await player.type('#passwordConfirmInput', 'abcdefgh1');
  player.practice.switches.failRest('/client/validator', { status: 503 });
  // The tap is near the right end of the field, so the cursor lands behind the last character. The
  // added 1 turns abcdefgh into abcdefgh1, which matches the second field.
  await player.tap('#newPasswordInput', { x: 0.9 });
  await player.page.keyboard.type('1');
  await player.gone('STR_DLG_REGISTERWD_PASSWORDS_DONOT_MATCH');
  await player.picture('password');
  // The client must show the description that comes with the refused field, since its own texts
  // can't explain this reason.
  const body = { code: 'FIELD_VALIDATION', items: [{ description: 'You had this one before.' }] };
  player.practice.switches.failRest('/client/change-password', { status: 409, body });
  await player.press('Enter');
  await player.see('You had this one before.');
  // Changing the first field must bring the mismatch back, because the second one still has the
  // old text.
  await player.type('#newPasswordInput', 'hgfedcba');
  await player.see('STR_DLG_REGISTERWD_PASSWORDS_DONOT_MATCH');
  await player.type('#passwordConfirmInput', 'hgfedcba');
  await player.tap('#buttonSubmit');
  await reachLobby(player);
  // Looks the account up by name and password, so it is found only if the server has stored the
  // new password.
  expect(player.practice.world.accounts.find('newpassword', 'hgfedcba')).toBeDefined();
});

journey(
  'a player who has to wait is logged in automatically, unless they close the countdown',
  async player => {
    player.expectFault(REFUSED);
    const sent = logins(player);
    await submitForm(player, 'blocked');
    await player.see(/10 min/);
    const body = { code: '1023', nextRetry: 600, description: 'Back in {0}.' };
    player.practice.switches.failRest('/client/login', { status: 409, body });
    await submitForm(player, 'player');
    await player.see(/^Back in \d+/);
    // Neither this tap during the countdown nor closing the countdown may send a login. That is
    // why "player" appears just once in the list at the end.
    await player.tap('#buttonLogin');
    await player.tap(/^Back in/);
    let locked: boolean | undefined;
    await player.page.route('**/client/login*', async route => {
      // The button must be disabled. Otherwise, a player could start a second login after the countdown.
      ({ locked } = await player.see('#buttonLogin'));
      await route.continue();
    });
    await submitForm(player, 'wait');
    await player.see(/^(Please wait|Espera|Espere) \d/);
    await player.picture('waiting');
    await reachLobby(player);
    // "wait" appears twice although the form was sent once: the client repeated the login by
    // itself.
    expect(sent.map(request => request['username'])).toEqual(['blocked', 'player', 'wait', 'wait']);
    expect(locked).toBe(true);
  },
);

journey(
  'a site checks the password itself, and offers a secure channel in addition to the normal one',
  async player => {
    const { page } = player;
    const sent = logins(player);
    const sockets: string[] = [];
    page.on('websocket', socket => sockets.push(socket.url()));
    await page.route('**/client/login*', async route => {
      const response = await route.fetch();
      const json = await response.json();
      const [plain] = json.channels;
      // The added channel is a copy of the normal one with a marked address, so the recorded
      // sockets show which of the two the client chose.
      json.channels.push({
        ...plain,
        name: 'poker-websocket-ssl',
        connectionURI: `${plain.connectionURI}?secure`,
      });
      await route.fulfill({ response, json });
    });
    await submitForm(player, 'player');
    await player.sent('<EnterLobby');
    await player.gone('#comboboxLocales', 8000);
    // Exactly one socket may be opened. A client that tried the normal channel first would leave
    // two entries.
    expect(sockets).toEqual([expect.stringContaining('?secure')]);
    expect(JSON.stringify(sent)).not.toContain(player.practice.player.password);
  },
  { before: ({ practice }) => (practice.switches.preAuth = true) },
);

journey('a newer version reloads the client once', async player => {
  // The listener is added when the client is already open, so the list starts with the first
  // reload and not with the original load.
  const loads: string[] = [];
  player.page.on(
    'request',
    request => request.isNavigationRequest() && loads.push(new URL(request.url()).search),
  );
  player.expectFault('from version check', 'Trouble with new version');
  // The page may reload before the finger is lifted.
  await Promise.all([player.page.waitForURL(/version=/), submitForm(player, 'update').catch(() => {})]);
  await player.sent('<EnterLobby');
  await atRest(player, '#homeCash');
  await logOut(player);
  await logIn(player, 'update');
  // The second login with the same account must not reload the page again, so there is still a
  // single entry after it.
  expect(loads).toEqual(['?version=69.0.200']);
});
