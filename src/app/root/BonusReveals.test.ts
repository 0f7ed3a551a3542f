import { expect, test } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { holdServices } from '../../services/NetworkServices';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import { MobilePages } from '../../shell/pages/MobilePages';
import { BonusReveals } from './BonusReveals';

const CARDS = { randomBonusOptions: { bonusSetting: [{}] } };

test.each([
  [MobilePages.LOBBY, false, ['unseen', CARDS, 'card'], 0, 0],
  [MobilePages.TABLES, false, [CARDS, 'card'], 1, 0],
  [MobilePages.TABLES, true, [], 1, 3],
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
    holdServices({ networks } as never);
    const told: string[] = [];
    lobby.addEvent(NetworkCall.SHOW_NOTIFICATION, (_type, _lobby, { id }) => void told.push(id));
    let lists = 0;
    const system = { hide() {}, show: () => void lists++, setDataRoot() {} };
    const reveals = new BonusReveals({
      currentPageId: page,
      system,
      animationLayer: { bonusesAnimation: scene, randomBonusesAnimation: scene },
    } as never);
    lobby.callEvent(LobbyNetworkCall.RECEIVE_UNSEEN_PROMO_USAGES, 'unseen');
    lobby.callEvent(LobbyNetworkCall.RANDOM_BONUS_OPTIONS, { randomBonusOptions: {} });
    lobby.callEvent(LobbyNetworkCall.RANDOM_BONUS_OPTIONS, CARDS);
    lobby.callEvent(LobbyNetworkCall.UNSEALED_RANDOM_BONUS, 'card');
    expect([played, badges]).toEqual([expected, asked]);
    expect(told.filter(id => id === 'bonusWaits')).toHaveLength(reasons);
    reveals.answer({ action: PokerActions.RBA_COMPLETE });
    expect(lists).toBe(running ? 0 : 1);
  },
);
