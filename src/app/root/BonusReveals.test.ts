// @vitest-environment happy-dom
import { describe, expect, test, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { parseXML } from '../../core/xml/parseXML';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { holdServices } from '../../services/NetworkServices';
import { LineOrders } from '../../sessions/LineOrders';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import { NotificationNodeMobile } from '../../shell/notices/NotificationNodeMobile';
import { MobilePages } from '../../shell/pages/MobilePages';
import { BonusReveals } from './BonusReveals';

/** Tells that it has looked at them. */
const waitingTables = new EventCaller();

const CARDS = { randomBonusOptions: { bonusSetting: [{}] } };
const PRIZE = { unsealedRandomBonus: { bonus: { offlinePrize: [{ comment: 'a cap' }] } } };
const WON = '{locale|STR_BONUS_RANDOM_WIN|a cap}';
const WAITS = expect.stringContaining('STR_BONUS_TURN_FIRST');

test.each([
  [MobilePages.LOBBY, false, ['unseen', CARDS, PRIZE], 0, 0],
  [MobilePages.TABLES, false, [CARDS, PRIZE], 1, 0],
  [MobilePages.TABLES, true, [], 1, 2],
])(
  'on the page %s, with a hand that waits for the player: %s, bonuses play %j',
  (page, running, expected, asked, reasons) => {
    const played: unknown[] = [];
    let badges = 0;
    const scene = { playAnimation: (data: unknown) => void played.push(data), isAnimationNow: true };
    const lobby = Object.assign(new EventCaller(), {
      connected: true,
      dataRoot: 'lobby',
      serverTime: {},
      requests: { getBonusBadge: () => void badges++ },
    });
    const networks = Object.assign(new EventCaller(), { lobby, tables: [{ actionTimer: { running } }] });
    holdServices({ waitingTables, networks } as never);
    const told: string[] = [];
    lobby.addEvent(NetworkCall.SHOW_NOTIFICATION, (_type, _lobby, { id }) => void told.push(id));
    let lists = 0;
    const system = { hide() {}, show: () => void lists++, setDataRoot() {} };
    const reveals = new BonusReveals({
      currentPageId: page,
      system,
      animationLayer: { bonusesAnimation: scene, randomBonusesAnimation: scene, children: [] },
    } as never);
    lobby.callEvent(LobbyNetworkCall.RECEIVE_UNSEEN_PROMO_USAGES, 'unseen');
    lobby.callEvent(LobbyNetworkCall.RANDOM_BONUS_OPTIONS, { randomBonusOptions: {} });
    lobby.callEvent(LobbyNetworkCall.RANDOM_BONUS_OPTIONS, CARDS);
    reveals.answer({ action: PokerActions.RBA_CHOOSE });
    lobby.callEvent(LobbyNetworkCall.UNSEALED_RANDOM_BONUS, PRIZE);
    expect([played, badges]).toEqual([expected, asked]);
    expect(told.filter(id => id === 'bonusWaits')).toHaveLength(reasons);
    reveals.answer({ action: PokerActions.RBA_COMPLETE });
    expect(lists).toBe(running ? 0 : 1);
  },
);

test.each([
  ['none was picked', ['turn', 'turn'], [WAITS, WAITS]],
  ['an earlier pick is answered meanwhile', ['answer', 'turn'], [WON, WAITS]],
  ['its answer is on the way', ['pick', 'turn', 'turn', 'answer'], [WON]],
  ['it shows what it has brought', ['pick', 'answer', 'turn', 'turn'], [WON]],
  ['the line is lost as it shows that', ['pick', 'answer'], [WON]],
])(
  'cards make way for a turn or a lost line, and what is told of them is true when %s',
  (_when, steps, expected) => {
    const actionTimer = { running: false };
    const scene = { playAnimation() {}, isAnimationNow: true };
    const children = [scene];
    const lobby = Object.assign(new EventCaller(), { serverTime: {}, requests: { getBonusBadge() {} } });
    holdServices({
      waitingTables,
      networks: Object.assign(new EventCaller(), { lobby, tables: [{ actionTimer }] }),
    } as never);
    const told: string[] = [];
    lobby.addEvent(NetworkCall.SHOW_NOTIFICATION, (_type, _lobby, { message }) => void told.push(message));
    const reveals = new BonusReveals({
      system: { hide() {}, setDataRoot() {} },
      notification: { hideNotification() {} },
      animationLayer: { randomBonusesAnimation: scene, children, clear() {} },
    } as never);
    const happen: Record<string, () => void> = {
      pick: () => reveals.answer({ action: PokerActions.RBA_CHOOSE }),
      answer: () => lobby.callEvent(LobbyNetworkCall.UNSEALED_RANDOM_BONUS, PRIZE),
      turn: () => {
        actionTimer.running = true;
        waitingTables.callEvent(SimpleCall.REFRESH);
      },
    };
    reveals.answer({ action: PokerActions.RBA_START });
    for (const step of steps) happen[step]!();
    // By now they have faded.
    children.pop();
    reveals.answer({ action: PokerActions.RBA_COMPLETE, byUser: false });
    expect(told).toEqual(expected);
  },
);

test.each([
  [undefined, 1],
  [false, 0],
])('a bonus counts as seen unless its reveal was cut short', (byUser, expected) => {
  const send = vi.fn();
  const lobby = Object.assign(new EventCaller(), { send });
  holdServices({ waitingTables, networks: Object.assign(new EventCaller(), { lobby }) } as never);
  const reveals = new BonusReveals({ system: { setDataRoot() {} } } as never);
  reveals.answer({ action: PokerActions.BA_MARK_AS_SEEN, id: 'a' });
  reveals.answer({ action: PokerActions.BA_COMPLETE, byUser });
  expect(send).toHaveBeenCalledTimes(expected);
});

test.each([
  ['what the card has brought', [PRIZE], [WON]],
  ['that nobody knows whether it was drawn', [], ['{locale|STR_LOBBY_ORDER_NO_ANSWER}']],
])(
  'when the line dies with a pick, the lobby is asked again on its return, and tells %s',
  (_what, answers, expected) => {
    const told: string[] = [];
    const unsealWaitingRandomBonus = vi.fn();
    const line = Object.assign(new EventCaller(), { connected: true, afterAnswers() {} });
    const requests = { getBonusBadge() {} };
    const orders = new LineOrders(line);
    const lobby = Object.assign(line, { serverTime: {}, requests, orders, unsealWaitingRandomBonus });
    holdServices({
      waitingTables,
      networks: Object.assign(new EventCaller(), { lobby, tables: [] }),
    } as never);
    lobby.addEvent(NetworkCall.SHOW_NOTIFICATION, (_type, _lobby, { message }) => void told.push(message));
    // The line is back at once.
    const fading = { isAnimationNow: true, isClosing: true, playAnimation() {} };
    const reveals = new BonusReveals({
      system: { setDataRoot() {} },
      animationLayer: { randomBonusesAnimation: fading, children: [], clear() {} },
    } as never);
    reveals.answer({ action: PokerActions.RBA_CHOOSE, id: 'b1', selected: 4 });
    lobby.connected = false;
    lobby.callEvent(NetworkCall.CONNECTION_LOST);
    expect([unsealWaitingRandomBonus.mock.calls.length, told]).toEqual([1, []]);
    lobby.connected = true;
    lobby.callEvent(NetworkCall.OPEN);
    if (!answers.length) lobby.callEvent(NetworkCall.ASYNCH_DATA, parseXML('<Error code="030"/>'));
    for (const answer of answers) lobby.callEvent(LobbyNetworkCall.UNSEALED_RANDOM_BONUS, answer);
    expect([unsealWaitingRandomBonus.mock.calls.length, told]).toEqual([2, expected]);
  },
);

describe('what is told of a bonus that waits', () => {
  const scene = useControls();

  test('goes by itself, and lasts as long when it is told again', () => {
    vi.spyOn(console, 'log').mockReturnValue();
    const stack = scene.show(new NotificationNodeMobile());
    const lobby = new EventCaller();
    const tables = [{ actionTimer: { running: true } }];
    holdServices({ waitingTables, networks: Object.assign(new EventCaller(), { lobby, tables }) } as never);
    lobby.addEvent(NetworkCall.SHOW_NOTIFICATION, (_type, _lobby, { id, state, priority, message, time }) =>
      stack.showNotification(id, state, priority, message, time),
    );
    void new BonusReveals({ system: { setDataRoot() {} } } as never);
    const after = (ms: number) => {
      vi.advanceTimersByTime(ms);
      stack.lieAt('page', () => false);
      return stack.notificationsCount;
    };
    const tell = () => lobby.callEvent(LobbyNetworkCall.RANDOM_BONUS_OPTIONS, CARDS);
    const seen = [(tell(), after(15_000)), (tell(), after(15_000)), after(6000)];
    expect(seen).toEqual([1, 1, 0]);
  });
});
