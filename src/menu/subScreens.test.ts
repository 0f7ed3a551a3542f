// @vitest-environment happy-dom
// Tests the sub-screens of the shipped configuration, with a lobby that only records requests.
import { readFileSync } from 'node:fs';
import { beforeEach, expect, test, vi } from 'vitest';
import { buttonClasses } from '../controls/buttons/register';
import { gridClasses } from '../controls/grid/register';
import { inputClasses } from '../controls/inputs/register';
import { TextInput } from '../controls/inputs/TextInput';
import { labelClasses } from '../controls/labels/register';
import { listClasses } from '../controls/lists/register';
import { popoutClasses } from '../controls/popouts/register';
import { scrollingClasses } from '../controls/scrolling/register';
import { selectorClasses } from '../controls/selectors/register';
import { useControls } from '../controls/testControls';
import { EventCaller } from '../core/events/EventCaller';
import { AppSettings } from '../core/settings/AppSettings';
import { Delay } from '../core/time/Delay';
import { parseXML } from '../core/xml/parseXML';
import { XPath } from '../core/xml/XPath';
import { DataService } from '../data/DataService';
import { letsTapPass } from '../display/input/letTapPass';
import { Resolution } from '../display/stage/Resolution';
import { openSession } from '../format/testSession';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import { componentClasses } from '../framework/components/register';
import { groupClasses } from '../framework/groups/register';
import { holdServices } from '../services/NetworkServices';
import { PaidOrders } from '../sessions/PaidOrders';
import { menuClasses } from './register';
import { ScreenContent } from './ScreenContent';
import { subScreens } from './subScreens';
import { SystemScreen } from './SystemScreen';

const CONFIGS = `${import.meta.dirname}/../../resources/configs/com`;
const configs = ['Money', 'Settings'].map(name => readFileSync(`${CONFIGS}/config.menu${name}.xml`, 'utf8'));
const builds = configs.flatMap(text => XPath.list(XPath.XMLStringToJSON(text), 'build'));
/**
 * `[^]` also matches line breaks, and the lazy `*?` stops at the first closing tag. If the
 * configuration for money has no SmartList, loading this file fails, and none of its tests run.
 */
const scene = useControls(/<control class="SmartList"[^]*?<\/control>/.exec(configs[0]!)![0]);

const classes = {
  ...componentClasses,
  ...groupClasses,
  ...buttonClasses,
  ...gridClasses,
  ...inputClasses,
  ...labelClasses,
  ...listClasses,
  ...popoutClasses,
  ...scrollingClasses,
  ...selectorClasses,
  ...menuClasses,
};

/**
 * The names of the requests in their order, and "table 9" when the table with the id 9 is
 * selected.
 */
const asked: string[] = [];
const notices: string[] = [];
/**
 * The types of waiting that are locked at the moment. Empty means that the player isn't kept
 * waiting.
 */
const waiting = new Set<string>();
/** Resolves or rejects the last request. */
let reply: { resolve(answer: unknown): void; reject(reason: unknown): void };
let lobby: EventCaller & { connected: boolean; balance: EventCaller };

// Starts each test with a new lobby and empty records. The classes and the builds must be
// registered before `open` can build a sub-screen.
beforeEach(() => {
  for (const level of ['log', 'info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  openSession();
  Resolution.attach(Resolution.stage);
  ObjectBuilder.initComponents(classes, null);
  ObjectBuilder.initConfigs('com', builds);
  // The functions below and the tests share these arrays, so they are emptied and not replaced.
  asked.length = notices.length = 0;
  waiting.clear();
  // Leaves each request open until the test answers it. `reply` is overwritten each time, so only
  // the latest request can be answered.
  const ask = (name: string) => {
    asked.push(name);
    const answer = new Promise((resolve, reject) => (reply = { resolve, reject }));
    // Marks a rejection as handled, because a screen may ignore the promise and the test run would
    // then report an error. Code that awaits `answer` still receives the rejection.
    answer.catch(() => {});
    return answer;
  };
  // Any name gives a function that records it, but the arguments are lost. A test that checks
  // arguments must supply its own requests.
  const requests = new Proxy({}, { get: (_, name) => () => ask(String(name)) });
  const balance = Object.assign(new EventCaller(), { getWallet: () => ({ total: 500 }), update() {} });
  // Runs the callback at once, as if no answers were outstanding.
  const afterAnswers = (then: () => void) => then();
  const state = { connected: true, dataRoot: 'lobby' };
  lobby = Object.assign(new EventCaller(), state, { requests, balance, afterAnswers });
  const hub = { lobby, orders: new PaidOrders(), selectTableById: (id: string) => asked.push(`table ${id}`) };
  holdServices({
    networks: Object.assign(new EventCaller(), hub),
    support: Object.assign(new EventCaller(), { isWaitingForLogSending: false }),
  } as never);
});

/**
 * Builds the sub-screen from the configuration and shows it. `show` opens the same screen with the
 * same content again, so a test can see what is left over from the first time.
 */
function open(id: string) {
  const content = scene.show(new ScreenContent(), { name: id, theme: 'com' });
  ObjectBuilder.build(content, 'com', `Screen${id}`);
  // `part` looks up names among the collected elements, so this must follow the build.
  content.collectElements();
  scene.stage.pass();
  const application = {
    setWaiting: (type: string, lock: boolean) => void waiting[lock ? 'add' : 'delete'](type),
    notification: {
      // The fourth argument is the text of the notice.
      showNotification: (...notice: unknown[]) => notices.push(String(notice[3])),
      hideNotification() {},
    },
  };
  const screen = new subScreens[id]!();
  // Hiding through the menu hides the sub-screen too, so a screen that closes itself really ends
  // its showing.
  const menu = { callEvent() {}, hide: () => screen.hide(), fixInteractivity() {} };
  const show = () => screen.show(content, menu as never, application as never);
  // The tests store their data under names such as "lobby.privateTable", so the root is set before
  // the screen is shown.
  screen.setDataRoot('lobby');
  show();
  const part = (name: string) => content.elements.get(name) as any;
  return {
    screen,
    show,
    content,
    part,
    act: (name: string, data: object) => part(name).callEvent('action', data),
  };
}

// While the input has the focus, only impossible characters are corrected. The leading zero of
// "025" must stay until the focus is gone, or the text would change under the player's hands.
test.each([
  ['12.5', '12.5', '12.5'],
  ['.5', '0.5', '0.5'],
  ['1..5', '1.5', '1.5'],
  ['025', '025', '25'],
])('an amount typed as %s is %s while the settings update, and %s afterwards', (typed, during, after) => {
  const name = 'autoBuyInInput_NO_LIMIT';
  AppSettings.setRecord('autoBuyIn_NO_LIMIT', true);
  const input: TextInput = open('BuyIn').part(`setting_${name}`);
  input.text = '';
  input.focus();
  const field = document.activeElement as HTMLTextAreaElement;
  // Adds each character to the text as already corrected, and waits so that the settings can
  // update in between.
  for (const character of typed) {
    field.value += character;
    field.dispatchEvent(new Event('input'));
    scene.wait(100);
  }
  expect([input.text, AppSettings.number(name)]).toEqual([during, Number(after)]);
  input.unfocus();
  scene.wait(100);
  expect([input.text, AppSettings.string(name)]).toEqual([after, after]);
});

const EXCHANGE = {
  action: 'exchangeCP',
  data: { walletId: 'USD', walletType: 'BONUS', amount: 5, cpAmount: 100 },
};

test.each([
  ['CreatePrivateTable', 'create', { action: 'createTable' }, 'createPrivateTable'],
  ['CPExchange', 'listExchange', EXCHANGE, 'exchangeCP'],
  ['PromoCode', 'promoCodeSubmit', { action: 'ok' }, 'usePromoCode'],
])(
  '%s asks once for an answer, never without a connection, and again after a lost answer',
  async (id, button, action, request) => {
    const { content, part, act } = open(id);
    if (id === 'PromoCode') part('promoCodeInput').text = 'SPRING';
    // The sub-screens lock themselves in different ways: by a waiting state, by content that can't
    // be clicked or by a disabled button. The page is free only if none of them applies.
    const free = () => !waiting.size && content.clickable && part(button).enabled !== false;
    // `splice` empties the record, so each call counts only the requests that it caused itself.
    const send = () => (act(button, action), asked.splice(0).filter(name => name === request).length);
    lobby.connected = false;
    expect([send(), free()]).toEqual([0, true]);
    lobby.connected = true;
    expect([send(), free()]).toEqual([1, false]);
    // The loss arrives both as a rejected request and as an event of the lobby. The promotional
    // code ignores the promise, so it needs the event.
    reply.reject('The connection is lost');
    lobby.callEvent('connection_lost');
    // Lets the handlers of the rejected promise run before the lock is checked.
    await vi.advanceTimersByTimeAsync(0);
    expect(free()).toBe(true);
    lobby.callEvent('connection_established');
    expect(send()).toBe(1);
  },
);

test('points are exchanged once, also for a double tap, or if the player closes the page before the answer', () => {
  const { screen, show, content, act } = open('CPExchange');
  const send = () => (
    act('listExchange', EXCHANGE),
    asked.splice(0).filter(name => name === 'exchangeCP').length
  );
  const first = send();
  // Closing and opening the page must not release an exchange that has no answer yet.
  screen.hide();
  show();
  // `notices` is the live array, so the comparison also sees a notice that `send` adds.
  expect([first, send(), notices]).toEqual([1, 0, ['{locale|STR_TLOBBY_ORDER_UNKNOWN}']]);
  expect(letsTapPass(content)).toBe(false);
  lobby.callEvent('net_asynch_data', parseXML('<ExchangeCpSucceeded/>'));
  // The second tap of a double tap may arrive now.
  expect(letsTapPass(content)).toBe(true);
  expect(send()).toBe(1);
  // Any error unlocks the page.
  lobby.callEvent('requestError', { code: '053', description: 'Too much' });
  expect([content.clickable, notices.length]).toEqual([true, 2]);
});

test('the menu ignores taps for a moment after the content of a sub-screen appears', async () => {
  const menu = new SystemScreen();
  // Supplies just the parts that `showScreen` needs. The sub-screen takes 500 ms to appear.
  const panel = { element: () => menu, _entries: { select() {} }, _fold: { collapse() {} } };
  Object.assign(menu, panel, { _subScreens: { show: () => Delay.stop(500) } });
  const shown = menu['showScreen']('CPExchange');
  // The clock is simulated, so it must be moved before the `await`, which would otherwise wait
  // forever.
  scene.wait(500);
  await shown;
  expect(letsTapPass(menu)).toBe(true);
});

test('a promotional code is sent without the spaces around it', () => {
  const { part, act } = open('PromoCode');
  const usePromoCode = vi.fn();
  // The screen reads `requests` from the lobby at each use, so they can still be exchanged after
  // opening.
  Object.assign(lobby, { requests: { usePromoCode } });
  // The first text is empty after the trim and must not cause a request, so one call is expected
  // for two attempts.
  for (const text of [' ', ' SPRING ']) {
    part('promoCodeInput').text = text;
    act('promoCodeSubmit', { action: 'ok' });
  }
  expect(usePromoCode.mock.calls).toEqual([['SPRING']]);
});

// An empty list of notices stands for success, so the last check expects the table to be selected
// exactly when no notice is expected.
test.each<[string, () => unknown, string[]]>([
  ['an error', () => reply.reject(parseXML('<Error code="030" description="Full"/>')), ['Full']],
  ['a message that no answer has arrived', () => scene.wait(15_000), ['{locale|STR_LOBBY_NO_ANSWER}']],
  ['the table', () => reply.resolve(parseXML('<OpenTable id="9"/>')), []],
])(
  'a player who has ordered a private table gets %s, and nothing after closing the page',
  async (_what, answer, expected) => {
    const { screen, show, act } = open('CreatePrivateTable');
    const order = () => act('create', { action: 'createTable' });
    order();
    // Closing the page ends the waiting at once. The answer that comes afterwards must neither
    // show a notice nor open a table.
    screen.hide();
    expect(waiting.size).toBe(0);
    answer();
    await vi.advanceTimersByTimeAsync(0);
    expect([notices, asked]).toEqual([[], ['createPrivateTable']]);
    // The same order with the page left open must show its waiting state and then the result.
    show();
    order();
    expect([...waiting]).toEqual(['forAnswer']);
    answer();
    await vi.advanceTimersByTimeAsync(0);
    expect([waiting.size, notices, asked.includes('table 9')]).toEqual([0, expected, !expected.length]);
  },
);

// The same content is shown again, so the typed text would still be there if the screen didn't
// clear it.
test.each([
  ['Report', 'inputSendLogs'],
  ['PromoCode', 'promoCodeInput'],
  ['CreatePrivateTable', 'password'],
])('the form %s is empty each time it opens', (id, input) => {
  const { screen, show, part } = open(id);
  part(input).text = 'typed';
  screen.hide();
  show();
  expect(part(input).text).toBe('');
});

test('a private table keeps its choices when new settings arrive, but its password only while the page is open', () => {
  const fields = {
    gameType: 'TEXAS_HOLDEM',
    moneyType: 'USD, PLAYMONEY',
    limitType: 'NO_LIMIT',
    stakes: '1/2',
    seats: '6',
    actionTimeout: '15',
  };
  // `gameType` stays plain text, and each other field is wrapped in an object under its own name:
  // `seats` becomes `{ seats: '6' }`.
  const choices = Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name, name === 'gameType' ? value : { [name]: value }]),
  );
  const gameSetting = [{ ...choices, passwordProtection: 'true, false' }];
  DataService.setData('lobby.privateTable', { gameSetting });
  const { screen, show, part, act } = open('CreatePrivateTable');
  // The second of "USD, PLAYMONEY", so that a fall back to the first entry would be noticed.
  part('comboModes').selectedIndex = 1;
  part('comboModes').callEvent('select');
  part('checkBoxPassword').selected = true;
  act('checkBoxPassword', { action: 'tablePassword' });
  const form = () => [
    part('comboModes').selectedItem.data,
    part('checkBoxPassword').selected,
    part('create').enabled,
  ];
  // The password is required but still empty, so the table can't be created yet.
  expect(form()).toEqual(['PLAYMONEY', true, false]);
  part('password').text = 'secret';
  // The lobby receives them again after each reconnection.
  DataService.setData('lobby.privateTable', { gameSetting: structuredClone(gameSetting) });
  // The clone is equal but consists of new objects, so the choices survive only if the screen
  // compares values.
  scene.wait(100);
  expect([form(), part('password').text]).toEqual([['PLAYMONEY', true, true], 'secret']);
  screen.hide();
  show();
  // The mode is kept, but the password is switched off again, and so an empty one no longer blocks
  // the button.
  expect(form()).toEqual(['PLAYMONEY', false, true]);
});

test('points keep the type of money that the player has chosen', () => {
  const group = (wallet: string, type: string) => ({
    wallet,
    type,
    labelFormat: '',
    rates: [],
    limit: undefined,
  });
  // Two groups share the wallet USD. Finding the choice by the wallet alone would give the CASH
  // group at index 1 instead of the BONUS group at index 2.
  const groups = [group('EUR', 'CASH'), group('USD', 'CASH'), group('USD', 'BONUS')];
  DataService.setData('lobby.CpExchangeRates', groups);
  const { part } = open('CPExchange');
  const combo = part('comboExchange');
  combo.selectedIndex = 2;
  combo.callEvent('select');
  lobby.balance.callEvent('change');
  expect(combo.selectedItem).toBe(groups[2]);
});
