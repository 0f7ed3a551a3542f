/*
 * Checks settings and restrictions that reach into a running table: limits for a session, another
 * look for table and cards, a ban and a captcha. The scripted or long-lasting hands keep the table
 * in a known state while dialogs are open. Restrictions are triggered directly in the practice
 * world, and the journeys then wait for the client to show them.
 */
import { expect } from 'vitest';
import { FEATURES } from '../../practice/features';
import { remindOfTime } from '../../practice/sessions';
import { atTable, awaitTurn, buyChips, comeTo, playTurn, reload, tableOf, takeSeat } from './atTable';
import { journey } from './driver/journey';
import { accountOf, scrollTo, tapEntry } from './logIn';

const HEADS_UP = { seats: 2, small: 100, big: 200, house: { 1: 200_00 } };
/**
 * The player's seven and two miss the board and lose to the aces. The house raises to 199, more
 * than the 80 the player buys, so a call costs the whole stack and reaches the loss limit of 80.
 */
const losing = atTable({
  ...HEADS_UP,
  scripts: [
    { button: 1, cards: { 0: '7h 2d', 1: 'ah ad' }, board: 'kc 9d 4s jh 3c', moves: { 1: 'raise 199' } },
  ],
});
const orvaneFeatures = [...FEATURES.orvaneFeatures, 'PLAYERLIMIT_LIMITS_ON_POKER_SESSIONS'];

journey(
  "a session has limits; the player sees when one is reached, and can't buy more chips",
  async player => {
    await comeTo(player);
    await player.tap('#buttonGameSit');
    await player.see('STR_SESSION_CONFIGURATION');
    // The leading zero must be gone in the message, which carries 80.
    await player.type('#limitAmount', '080');
    await player.tap('#sliderDuration', { x: 0.4 });
    await player.see('#sliderDurationLabel 60');
    await player.picture('configuration');
    await player.tap('#continue');
    expect(await player.sent('<SetLimitsOnPokerSessions')).toMatch(/lossPeriodMinutes="60" lossAmount="80"/);
    await buyChips(player, 80);

    await awaitTurn(player);
    // During a session with limits, this opens a view of the running session.
    await player.tap('#buyChips');
    await player.see('#buttonPlay');
    await player.picture('running');
    await player.tap('#interaction #buttonClose');
    await player.gone('#buttonPlay');

    await playTurn(player, 'call');
    await player.see('STR_LIMITS_LOST');
    await player.tap('#interaction #buttonClose');
    await player.gone('STR_LIMITS_LOST');
    // The server refuses to let the player return before the end of the break, but the player can try again.
    for (const tries of [1, 2]) {
      await player.tap('#buttonGameSit');
      await player.until('the request', () => player.wire.sent('<SitIn').length === tries);
    }
    remindOfTime(player.practice.world, accountOf(player));
    await player.see(/Your session ends in|Tu sesión termina en|Sua sessão termina em/);
    await player.picture('reached');
    // The only purchase is the one made when the player sat down.
    expect(player.wire.sent('<BuyChips')).toHaveLength(1);
  },
  { ...losing, practice: { ...losing.practice, features: { orvaneFeatures } } },
);

journey(
  'another cloth, carpet, deck and card back appear at the open table, and stay after a reload',
  async player => {
    // Walks the stage for the table, the carpet, the seats and the preview, and collects the skin
    // of the cloth and the carpet, the back of hidden cards and the face of open ones. Names are
    // listed once and sorted, so a single card that kept its old look adds a name and fails the
    // comparison.
    const looks = () =>
      player.page
        .evaluate<string>(`(function all(node) { return [node, ...(node.children ?? []).flatMap(all)]; })(__PIXI_APP__.stage)
        .filter(node => ['skinTable', 'skinCarpet', 'seatsBuilder', 'miniTable'].includes(node.name))
        .flatMap(function all(node) { return [node, ...(node.children ?? []).flatMap(all)]; })
        .flatMap(node => /^skin(Table|Carpet)$/.test(node.name) ? node.skin : node.isBack?.() ? node.back : node.face ?? [])
        .filter((look, index, list) => look && list.indexOf(look) === index).sort().join(' ')`);
    const awaitLooks = async (wanted: string) => {
      // The timeout is swallowed on purpose: the `expect` after it fails with the looks that were
      // really found.
      await player.until('the looks', async () => (await looks()) === wanted).catch(() => {});
      expect(await looks()).toBe(wanted);
    };
    const CHOSEN = 'Solid coral skinCarpet_wine skinTable_ruby';
    const choose = async (selector: string, type: string, index: number) => {
      // The positions are read after scrolling, because scrolling moves them. An index of -1 takes
      // the last choice of the list.
      await scrollTo(player, `#${selector}`, '#body');
      const seen = await player.page.evaluate(() => globalThis.probe.look());
      const { box } = seen.filter(one => one.type === type && one.within.includes(selector)).at(index)!;
      await player.tap({ x: box.x + box.width / 2, y: box.y + box.height / 2 });
    };
    await comeTo(player);
    await takeSeat(player);
    await awaitTurn(player);
    // Cards have to be on the table by now, since the deck and the back are read from them.
    await awaitLooks('Classic navy skinCarpet_night skinTable_emerald');
    await player.tap('#buttonMenu');
    await tapEntry(player, '#btnThemeSettings');
    await player.tap('#tablePreview');
    await choose('themesTable', 'VariableIcon', 2);
    await choose('themesCarpet', 'VariableIcon', 2);
    await choose('settingDeck', 'MobileCard', -1);
    await choose('settingDeckBack', 'MobileCard', 2);
    await player.picture('themes');
    await awaitLooks(CHOSEN);
    // The looks change before it is certain that they are stored, so a reload without this wait
    // could lose them.
    await player.until('the choice to be kept', () =>
      player.page.evaluate(() => /coral/.test(JSON.stringify(localStorage))),
    );

    await reload(player);
    await awaitTurn(player);
    await awaitLooks(CHOSEN);
    await player.picture('table');
  },
  atTable(HEADS_UP, 600_000),
);

journey(
  'a ban is visible until it ends, and a captcha is answered at the table',
  async player => {
    const [{ guard }, account] = [tableOf(player), accountOf(player)];
    await comeTo(player);
    await takeSeat(player);
    guard.ban(account, 'Mind your words');
    await player.see('Mind your words');
    await player.picture('ban');
    guard.unban(account);
    await player.gone('Mind your words');
    // The practice guard returns the digits it expects, so the journey can answer without reading
    // the picture.
    const digits = await guard.askCaptcha(account);
    await player.type('#interaction #input', digits);
    await player.picture('captcha');
    await player.tap('#interaction #buttonAccept');
    // The server has to accept the answer first. A dialog that merely closed wouldn't prove that.
    await player.received('<CaptchaState success="true"');
    await player.gone('STR_CAPTCHA_TITLE');
  },
  atTable({ ...HEADS_UP, house: {} }),
);
