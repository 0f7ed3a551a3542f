/*
 * Runs BonusReveals against a fake lobby, animation layer and system menu that only record what
 * reaches them. reveals() builds this scene for one page. The tests then either raise lobby
 * events, to see what is animated, or call answer() as the animation would, to see what the menu,
 * the server or the player gets. Together they cover both directions between lobby and animation.
 */
import { expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { parseXML } from '../../core/xml/parseXML';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { holdServices } from '../../services/NetworkServices';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import { MobilePages } from '../../shell/pages/MobilePages';
import { BonusReveals } from './BonusReveals';

/**
 * One setting is enough, because only an empty or absent list counts as expired.
 */
const CARDS = { randomBonusOptions: { bonusSetting: [{}] } };
const PRIZE = { unsealedRandomBonus: {} };

/** Shows bonuses to a player on the given page, with a lobby that only records calls. */
function reveals(page: string, { switchToPageId = '', hasTurn = false } = {}) {
  const told: string[] = [];
  const lobby = Object.assign(new EventCaller(), {
    connected: true,
    dataRoot: 'lobby',
    serverTime: {},
    requests: { getBonusBadge: vi.fn() },
    send: vi.fn(),
    unsealWaitingRandomBonus: vi.fn(() => Promise.resolve()),
  });
  lobby.addEvent(NetworkCall.SHOW_NOTIFICATION, (_type, _lobby, { message }) => void told.push(message));
  // The single table's running timer stands for the player's turn.
  const networks = Object.assign(new EventCaller(), {
    lobby,
    tables: [{ actionTimer: { running: hasTurn } }],
  });
  // Must come before the constructor, which looks up the networks and subscribes to their lobby at
  // once.
  holdServices({ networks } as never);
  const played: unknown[] = [];
  // Both kinds of bonus share this scene, so played keeps the order across them. As isAnimationNow
  // is true, unseen bonuses don't open the menu as well.
  const scene = { playAnimation: (data: unknown) => void played.push(data), isAnimationNow: true };
  const layer = { bonusesAnimation: scene, randomBonusesAnimation: scene, clear: vi.fn() };
  const system = { hide() {}, show: vi.fn(), setDataRoot() {} };
  const application = { currentPageId: page, switchToPageId, system, animationLayer: layer };
  return { played, told, lobby, layer, system, reveals: new BonusReveals(application as never) };
}

// The turn holds back cards only outside the lobby. On the tables page, unseen bonuses aren't
// animated with or without a turn, but the badge is requested once.
test.each([
  [MobilePages.LOBBY, true, ['unseen', CARDS, PRIZE], 0],
  [MobilePages.TABLES, false, [CARDS, PRIZE], 1],
  // The prize for cards that were dealt before the turn is always shown.
  [MobilePages.TABLES, true, [PRIZE], 1],
])('on the page "%s", with a turn: %s, it animates %j', (page, hasTurn, expected, badges) => {
  const { played, lobby } = reveals(page, { hasTurn });
  lobby.callEvent(LobbyNetworkCall.RECEIVE_UNSEEN_PROMO_USAGES, 'unseen');
  // Options without settings have expired: the player is told so and nothing is played, which is
  // why no row expects them.
  lobby.callEvent(LobbyNetworkCall.RANDOM_BONUS_OPTIONS, { randomBonusOptions: {} });
  lobby.callEvent(LobbyNetworkCall.RANDOM_BONUS_OPTIONS, CARDS);
  lobby.callEvent(LobbyNetworkCall.UNSEALED_RANDOM_BONUS, PRIZE);
  expect(played).toEqual(expected);
  // Unseen bonuses are counted again.
  expect(lobby.requests.getBonusBadge).toHaveBeenCalledTimes(badges);
});

// The page that the client is switching to outranks the current one, so in the second row the menu
// stays closed although the lobby is still shown.
test.each([
  [MobilePages.LOBBY, '', 1],
  [MobilePages.LOBBY, MobilePages.TABLES, 0],
  [MobilePages.TABLES, '', 0],
])('after a bonus on the page "%s", while switching to "%s", the menu opens %i times', (page, to, times) => {
  const scene = reveals(page, { switchToPageId: to });
  scene.reveals.answer({ action: PokerActions.BA_COMPLETE });
  expect(scene.system.show).toHaveBeenCalledTimes(times);
});

test('reports a bonus as seen when its animation asks for it', () => {
  const { lobby, reveals: all } = reveals(MobilePages.LOBBY);
  all.answer({ action: PokerActions.BA_MARK_AS_SEEN, id: 'b,a' });
  // The id goes out as one string, comma included.
  expect(lobby.send.mock.calls).toEqual([['<MarkPromoUsageAsSeen id="b,a"/>']]);
});

// Only a refusal from the server has a text to show. A timeout hides the cards without a message.
test.each([
  ['is refused', parseXML('<Error code="030" description="Gone"/>'), ['Gone']],
  ['gets no answer', 'timeout', []],
])('hides the cards when a pick %s', async (_what, reason, expected) => {
  const { lobby, layer, told, reveals: all } = reveals(MobilePages.LOBBY);
  lobby.unsealWaitingRandomBonus.mockRejectedValueOnce(reason);
  all.answer({ action: PokerActions.RBA_CHOOSE, id: 'b1', selected: 4 });
  // answer() doesn't wait for the pick, so the test polls. The message follows clear() without a
  // pause, so told is complete once clear() has been seen.
  await expect.poll(() => layer.clear).toHaveBeenCalledOnce();
  expect(told).toEqual(expected);
});
