/*
 * Plays journeys through web pages that the client shows in an iframe, such as registration,
 * login, captcha, news and cashier. Steps inside a page first wait in seePage, and then use
 * selectors or frameOf, which reaches into the newest frame. Some journeys post messages to the
 * top window, as a page would, to check which of them the client obeys. The outcome is read from
 * the client's own screens, its log or its requests.
 */
import { expect } from 'vitest';
import { FEATURES } from '../../practice/features';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { APPLICATION, atRest, openMenu, reachLobby, submitForm, tapEntry } from './logIn';

/** Waits until a page with this title is in the web view. */
async function seePage(player: Player, title: string): Promise<void> {
  // Three things must hold at the same moment: there is exactly one iframe, its left edge is at 0,
  // and the title is found as HTML. The title alone could also match while an old frame is still
  // there or the new one isn't in place yet.
  const stands = async () => {
    const frames = await player.all('css=iframe');
    const inPage = (await player.all(title)).some(({ type }) => type === 'HTML');
    return frames.length === 1 && frames[0]!.box.x === 0 && inPage;
  };
  await player.until(`the page "${title}"`, stands);
}

async function fillAccount(player: Player, name: string, password: string): Promise<void> {
  await player.type('css=[name=username]', name);
  await player.type('css=[name=password]', password);
  await player.tap('css=form button');
}

/**
 * The list begins with the main frame, which is also the result when there is no iframe. So wait
 * for a page before using this, or check the number of frames as the captcha journey does.
 */
const frameOf = ({ page }: Player) => page.frames().at(-1)!;

/**
 * Gets a login code straight from the practice server, for an account that must exist. So a
 * refusal of this code is due to its sender, not to the code.
 */
const codeOfPlayer = ({ practice: { world, player } }: Player) =>
  world.accounts.createCode(world.accounts.find(player.name, player.password)!);

journey('a new player registers on the web page, is logged in, and gets to the cashier', async player => {
  await player.tap('#buttonCreate');
  await seePage(player, 'Join the game');
  await player.picture('registration');
  // Each attempt presses Tab once more, until the focus has arrived at the name field inside the
  // frame.
  await player.until('the keys to be in the form', async () => {
    await player.press('Tab');
    return frameOf(player).evaluate(() => document.activeElement?.getAttribute('name') === 'username');
  });
  await player.tap('#close');
  await player.gone('css=iframe');

  await player.tap('#buttonCreate');
  await seePage(player, 'Join the game');
  await player.turn();
  await player.turn();
  // The link is sent while the registration is still open. The client has to keep it until the
  // player is logged in, and the cashier is expected after the lobby.
  await frameOf(player).evaluate(() => top!.postMessage({ action: 'OPEN_LINK', data: '/go/deposit' }, '*'));
  await fillAccount(player, 'greenhorn', 'long enough');
  await reachLobby(player);
  // The style of the frame is read after the switch of pages has ended, because it may differ
  // during the switch.
  await player.until('the lobby to stand', () => player.page.evaluate(`!${APPLICATION}.switching`));
  expect(
    await player.page
      .locator('iframe')
      .last()
      .evaluate(frame => frame.style.pointerEvents),
  ).toBe('');
  await seePage(player, 'Cashier');
  await player.tap('#close');
  await player.gone('css=iframe');
  await openMenu(player);
  await player.see('#labelNick greenhorn');
});

journey(
  'during the web login, a link opens the next page, and the next login step closes it',
  async player => {
    player.expectFault('status of 409');
    await player.tap('#buttonLogin');
    await seePage(player, 'Welcome back');
    await player.tap('Sign up');
    await seePage(player, 'Join the game');
    await player.tap('#close');
    await player.gone('css=iframe');

    await player.tap('#buttonLogin');
    await seePage(player, 'Welcome back');
    // This account still lacks a nick. So the web page closes, and the client's own form asks for
    // it.
    await fillAccount(player, 'newname', player.practice.player.password);
    await player.gone('css=iframe');
    await atRest(player, '#inputNick');
    await player.type('#inputNick', 'web_surfer');
    await player.tap('#buttonSubmit');
    await reachLobby(player);
  },
  { practice: { features: { smSettings: [...FEATURES.smSettings, 'AUTH_MODE_WEB'] } } },
);

journey('a captcha on a web page appears again after a wrong answer', async player => {
  player.expectFault('status of 409');
  // The frame can be replaced while its field is read. The failed read then gives a value that the
  // wait below rejects, so that it tries again.
  const hash = () =>
    frameOf(player)
      .inputValue('[name=captcha-hash]')
      .catch(() => '');
  const answer = async (digits: string) => {
    await player.type('css=[name=captcha-answer]', digits);
    await player.tap('css=form button');
  };
  await submitForm(player, 'webcaptcha');
  await seePage(player, 'Are you still there?');
  const first = await hash();
  await answer('0');
  // A changed hash proves that there is a new captcha. The number of frames is checked first,
  // because frameOf would otherwise read the main frame.
  await player.until(
    'another captcha',
    async () => player.page.frames().length > 1 && ![first, ''].includes(await hash()),
  );
  await seePage(player, 'Are you still there?');
  // The practice server knows the right answer by the hash, which must be read again because the
  // first one belongs to the old captcha.
  await answer(player.practice.world.captcha.peek(await hash())!);
  await reachLobby(player);
  await player.gone('css=iframe');
});

journey('the news appear after the login, with the lobby behind them', async player => {
  await submitForm(player, 'news');
  await seePage(player, "What's new");
  await player.picture('news');
  await player.tap('#skip');
  await player.gone('css=iframe');
  await reachLobby(player);
  await openMenu(player);
  for (const page of ['Help', 'History']) {
    await tapEntry(player, `#btn${page}`);
    await seePage(player, page);
    if (page === 'Help') await player.tap('#close');
    else {
      // The page has the focus now. A check box doesn't stop Escape, because no text would be lost.
      await frameOf(player).evaluate(() => {
        document.body.append(Object.assign(document.createElement('input'), { type: 'checkbox' }));
      });
      await player.tap('css=[type=checkbox]');
      await player.press('Escape');
    }
    await player.gone('css=iframe');
  }
  // The menu has stayed open behind both pages.
  await player.tap('#buttonClose');
  await player.gone('#labelNick');
});

journey("only the web view's own page, from a site of the operator, can log the player in", async player => {
  const { page } = player;
  const say = (otp: string) => top!.postMessage({ action: 'AUTH', otp }, '*');
  player.expectFault('AUTH is refused');
  await player.tap('#buttonCreate');
  await seePage(player, 'Join the game');
  // Kept now, because frameOf returns another frame as soon as one is added below.
  const framed = frameOf(player);

  // The hidden frame becomes the newest one. It belongs to the client's own site but isn't the web
  // view, so the first message has the right site and the wrong window.
  await page.evaluate(
    () => void document.body.append(Object.assign(document.createElement('iframe'), { hidden: true })),
  );
  await frameOf(player).evaluate(say, codeOfPlayer(player));
  // The request is answered here, so the foreign site needn't exist. The second message then has
  // the right window and the wrong site.
  await page.route('http://foreign.test/', route =>
    route.fulfill({ contentType: 'text/html', body: 'Foreign' }),
  );
  await framed.goto('http://foreign.test/');
  // The wait starts before the message is posted. Otherwise, the log line could come before anyone
  // listens.
  const refused = page.waitForEvent('console', line => line.text().includes('AUTH is refused'));
  await framed.evaluate(say, codeOfPlayer(player));
  await refused;
  expect(player.wire.sent('/client/login')).toEqual([]);
});

journey(
  'a link in the start address opens after the login and before the news; one to another site is ignored',
  async player => {
    await player.open(`#open-link=${encodeURIComponent('https://foreign.test/')}`);
    await atRest(player, '#inputAcc');
    // The foreign link must not have opened a second tab either.
    expect(player.page.context().pages()).toHaveLength(1);

    // Upper case must lead to the same cashier as the lower case link in the first journey.
    await player.open(`#open-link=${encodeURIComponent('/go/DEPOSIT')}`);
    await submitForm(player, 'news');
    await seePage(player, 'Cashier');
    await player.tap('#close');
    await player.gone('css=iframe');
    await reachLobby(player);
    // If the link stayed in the address, a reload could open the page again.
    expect(player.page.url()).not.toContain('open-link');
  },
);
