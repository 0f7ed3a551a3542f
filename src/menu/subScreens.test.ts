// @vitest-environment happy-dom
// Sub-screens as the configuration builds them, at a lobby that only takes notes.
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
import { parseXML } from '../core/xml/parseXML';
import { XPath } from '../core/xml/XPath';
import { DataService } from '../data/DataService';
import { Resolution } from '../display/stage/Resolution';
import { openSession } from '../format/testSession';
import { ObjectBuilder } from '../framework/builder/ObjectBuilder';
import { componentClasses } from '../framework/components/register';
import { groupClasses } from '../framework/groups/register';
import { NetworkCall } from '../net/connection/NetworkCall';
import { holdServices } from '../services/NetworkServices';
import { LineOrders } from '../sessions/LineOrders';
import { menuClasses } from './register';
import { ScreenContent } from './ScreenContent';
import { subScreens } from './subScreens';

const CONFIGS = `${import.meta.dirname}/../../resources/configs/com`;
const configs = ['Money', 'Settings'].map(name => readFileSync(`${CONFIGS}/config.menu${name}.xml`, 'utf8'));
const builds = configs.flatMap(text => XPath.list(XPath.XMLStringToJSON(text), 'build'));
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

const asked: string[] = [];
const notices: string[] = [];
const waiting = new Set<string>();
let lobby: EventCaller & { connected: boolean; balance: EventCaller };

beforeEach(() => {
  for (const level of ['log', 'info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  openSession();
  Resolution.attach(Resolution.stage);
  ObjectBuilder.initComponents(classes, null);
  ObjectBuilder.initConfigs('com', builds);
  asked.length = notices.length = 0;
  waiting.clear();
  const requests = new Proxy({}, { get: (_, name) => () => asked.push(String(name)) });
  const balance = Object.assign(new EventCaller(), { getWallet: () => ({ total: 500 }), update() {} });
  const line = Object.assign(new EventCaller(), { connected: true, afterAnswers() {} });
  lobby = Object.assign(line, { dataRoot: 'lobby', requests, balance, orders: new LineOrders(line) });
  holdServices({ networks: Object.assign(new EventCaller(), { lobby, selectTableById() {} }) } as never);
});

function open(id: string) {
  const content = scene.show(new ScreenContent(), { name: id, theme: 'com' });
  ObjectBuilder.build(content, 'com', `Screen${id}`);
  content.collectElements();
  scene.stage.pass();
  const application = {
    setWaiting: (type: string, lock: boolean) => void waiting[lock ? 'add' : 'delete'](type),
    notification: {
      showNotification: (...notice: unknown[]) => notices.push(String(notice[3])),
      hideNotification() {},
    },
  };
  const screen = new subScreens[id]!();
  const menu = { callEvent() {}, hide: () => screen.hide(), fixInteractivity() {} };
  const show = () => screen.show(content, menu as never, application as never);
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

test.each([
  ['12.5', '12.5', '12.5'],
  ['.5', '0.5', '0.5'],
  ['1..5', '1.5', '1.5'],
  ['025', '025', '25'],
])('an amount typed as %s reads %s while the settings follow, and %s after', (typed, during, after) => {
  const name = 'autoBuyInInput_NO_LIMIT';
  AppSettings.setRecord('autoBuyIn_NO_LIMIT', true);
  const input: TextInput = open('BuyIn').part(`setting_${name}`);
  input.text = '';
  input.focus();
  const field = document.activeElement as HTMLTextAreaElement;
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
  ['CPExchange', 'buttonExchange', { action: 'ok' }, 'exchangeCP'],
  ['PromoCode', 'promoCodeSubmit', { action: 'ok' }, 'usePromoCode'],
])(
  '%s asks once for an answer, never without a line, and again after a lost one',
  (id, button, action, request) => {
    const { content, part, act } = open(id);
    if (id === 'PromoCode') part('promoCodeInput').text = 'SPRING';
    const free = () => !waiting.size && content.clickable && part(button).enabled !== false;
    const choose = () => id === 'CPExchange' && act('listExchange', EXCHANGE);
    const send = () => (
      choose(),
      act(button, action),
      asked.splice(0).filter(name => name === request).length
    );
    lobby.connected = false;
    expect([send(), free()]).toEqual([0, true]);
    lobby.connected = true;
    expect([send(), free()]).toEqual([1, false]);
    lobby.callEvent('connection_lost');
    // With the next line the points come anew.
    lobby.callEvent('net_asynch_data', XPath.XMLStringToJSON('<PlayerInfo/>'));
    expect([free(), send()]).toEqual([true, 1]);
  },
);

test('a promotional code is sent without the spaces around it', () => {
  const { part, act } = open('PromoCode');
  const usePromoCode = vi.fn();
  Object.assign(lobby, { requests: { usePromoCode } });
  for (const text of [' ', ' SPRING ']) {
    part('promoCodeInput').text = text;
    act('promoCodeSubmit', { action: 'ok' });
  }
  expect(usePromoCode.mock.calls).toEqual([['SPRING']]);
});

test.each([
  ['that none has come', NetworkCall.CONNECTION_LOST, undefined, '{locale|STR_LOBBY_ORDER_NO_ANSWER}'],
  ['a refusal', NetworkCall.ASYNCH_DATA, parseXML('<Error code="030" description="Full"/>'), 'Full'],
])(
  'who hides a private table before its answer finds nothing locked, and reads %s',
  (_what, type, item, text) => {
    const { screen, act } = open('CreatePrivateTable');
    act('create', { action: 'createTable' });
    expect([...waiting]).toEqual(['forAnswer']);
    screen.hide();
    expect(waiting.size).toBe(0);
    lobby.callEvent(type, item);
    expect(notices).toEqual([text]);
  },
);

test('a private table keeps its money and password while the player is elsewhere or chooses another game, until it is made or another player comes', () => {
  const fields = {
    moneyType: 'USD, PLAYMONEY',
    limitType: 'NO_LIMIT',
    stakes: '1/2',
    seats: '6',
    actionTimeout: '15',
  };
  const choices = Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name, { [name]: value }]),
  );
  const games = { TEXAS_HOLDEM: 'true, false', OMAHA: 'false' };
  const gameSetting = Object.entries(games).map(([gameType, passwordProtection]) => ({
    ...choices,
    gameType,
    passwordProtection,
  }));
  DataService.setData('lobby.privateTable', { gameSetting });
  const { screen, show, part, act } = open('CreatePrivateTable');
  part('comboModes').selectedIndex = 1;
  part('comboModes').callEvent('select');
  const protect = () => {
    part('checkBoxPassword').selected = true;
    act('checkBoxPassword', { action: 'tablePassword' });
    part('password').text = 'secret';
    part('password').callEvent('change');
  };
  protect();
  const form = () => [
    part('comboModes').selectedItem.data,
    part('checkBoxPassword').selected,
    part('password').text,
    part('create').enabled,
  ];
  const play = (game: number) => {
    part('comboGame').selectedIndex = game;
    part('comboGame').callEvent('select');
    return form();
  };
  const comeBack = () => (screen.hide(), show(), form());
  expect([comeBack(), play(1), play(0)]).toEqual([
    ['PLAYMONEY', true, 'secret', true],
    ['PLAYMONEY', false, 'secret', true],
    ['PLAYMONEY', true, 'secret', true],
  ]);
  const login = () => {
    lobby = Object.assign(new EventCaller(), { ...lobby });
    holdServices({ networks: Object.assign(new EventCaller(), { lobby }) } as never);
  };
  const answer = () => lobby.callEvent('net_asynch_data', XPath.XMLStringToJSON('<OpenTable id="9"/>'));
  const ends = [
    () => (act('create', { action: 'createTable' }), answer()),
    () => (act('create', { action: 'createTable' }), screen.hide(), answer()),
    login,
  ];
  for (const end of ends) {
    protect();
    end();
    expect(comeBack()).toEqual(['PLAYMONEY', false, '', true]);
  }
});

test.each([
  ['that he has begun is there again', false, 'It hangs'],
  ['that is on its way is not sent twice', true, ''],
])('a report %s when the player comes back', (_what, isWaitingForLogSending, text) => {
  const support = Object.assign(new EventCaller(), { isWaitingForLogSending });
  holdServices({ support } as never);
  const { screen, show, part } = open('Report');
  part('inputSendLogs').text = 'It hangs';
  screen.hide();
  show();
  expect(part('inputSendLogs').text).toBe(text);
});

test('a promotional code is there again until it is sent', () => {
  const { screen, show, part, act } = open('PromoCode');
  part('promoCodeInput').text = 'SPRING';
  const comeBack = () => (screen.hide(), show(), part('promoCodeInput').text);
  expect([comeBack(), (act('promoCodeSubmit', { action: 'ok' }), comeBack())]).toEqual(['SPRING', '']);
});

test('points stay with the kind of money that the player has chosen', () => {
  const group = (wallet: string, type: string) => ({
    wallet,
    type,
    labelFormat: '',
    rates: [],
    limit: undefined,
  });
  const groups = [group('EUR', 'CASH'), group('USD', 'CASH'), group('USD', 'BONUS')];
  DataService.setData('lobby.CpExchangeRates', groups);
  const { part } = open('CPExchange');
  const combo = part('comboExchange');
  combo.selectedIndex = 2;
  combo.callEvent('select');
  lobby.balance.callEvent('change');
  expect(combo.selectedItem).toBe(groups[2]);
});
