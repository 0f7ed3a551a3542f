// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { EventsController } from '../../core/events/EventsController';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings as S } from '../../core/settings/PokerSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { DataService } from '../../data/DataService';
import { Resolution } from '../../display/stage/Resolution';
import { HistoryNetwork } from '../../sessions/table/history/HistoryNetwork';
import {
  cashTable,
  gameState,
  hand,
  message,
  NOW,
  TestTable,
  TOURNAMENT_TABLE,
  watch,
} from '../../sessions/table/testTable';
import type { Release } from './Pacing';
import { stateRematch } from './subjects/results';
import type { ChangeHandler } from './TableCore';
import { TestGame, TestHost, withGames } from './testGame';

const { open, settle, frames } = withGames();
const DEALER = '<Dealer number="1"/>';
const DRAW = '<DetermineDealer dealer="0"/>';

function handling(name: string, handler: ChangeHandler): void {
  const base = TestGame.prototype.createNetSyncMap;
  vi.spyOn(TestGame.prototype, 'createNetSyncMap').mockImplementation(function (this: TestGame) {
    return { ...base.call(this), [name]: handler };
  });
}

describe('the release of paced changes', () => {
  it.each(['action', 'failed'])(
    'waits for the "%s" of an animation, and passes over what nobody shows',
    end => {
      const { game, table } = open();
      table.play(DRAW, '<GameFlagsChange/>', DEALER);
      expect(table.announced()).toBe('DetermineDealer');
      game.needed<TestGame>('cardsDistributor').callEvent(end, { action: 'determinateDealer' });
      expect(table.announced()).toBe('GameFlagsChange Dealer');
      expect(game.dealerChipControl.newPosition).toHaveBeenCalledWith(1);
    },
  );

  it('shows a throw at once, and no change waits for it', () => {
    AppSettings.setRecord(S.SHOW_THROWABLE_OBJECTS, true);
    const { game, table } = open();
    const distribute = vi.fn();
    vi.spyOn(game, 'throwableDistributor', 'get').mockReturnValue({ distribute } as never);
    table.play(DRAW, '<Throw item="tomato" from="0" to="2"/>', DEALER);
    expect(distribute).toHaveBeenCalledWith('throwAnimation', { objectId: 'tomato', seatFrom: 0, seatTo: 2 });
    expect(game.dealerChipControl.newPosition).not.toHaveBeenCalled();
    game.needed<TestGame>('cardsDistributor').callEvent('action', { action: 'determinateDealer' });
    expect(game.dealerChipControl.newPosition).toHaveBeenCalledWith(1);
  });

  it('counts once: a second or a late call does not release the next change', () => {
    const releases: Release[] = [];
    handling('Dealer', (_change, release) => releases.push(release));
    const { table } = open();
    table.play(DEALER, DEALER, DEALER);
    releases[0]!();
    releases[0]!();
    expect(releases).toHaveLength(2);
  });

  it.each<[string, ChangeHandler]>([
    ['throws', () => JSON.parse('{')],
    ['rejects', () => Promise.reject(new Error('no'))],
  ])('goes on after a handler that %s', async (_how, handler) => {
    handling('Dealer', handler);
    const { table } = open();
    table.play(DEALER, DRAW, DEALER);
    await Promise.resolve();
    expect(table.announced()).toBe('Dealer DetermineDealer');
  });

  it('drops a timer with the animations', () => {
    const step = vi.fn();
    const { game } = open();
    game.pacing.wait(100, step);
    game.clearDistributors();
    vi.advanceTimersByTime(200);
    expect(step).not.toHaveBeenCalled();
  });

  it('asks once for a fresh state when one cannot be shown, and still completes', () => {
    const { game, table } = open();
    const complete = vi.fn();
    game.addEvent('complete', complete);
    game.shown.mockImplementation(() => JSON.parse('{'));
    table.receive(gameState());
    expect(table.sent()).toBe('<JoinTable/>');
    table.receive(gameState());
    table.play(DEALER);
    settle();
    expect([table.sent(), table.announced(), complete.mock.calls.length]).toEqual([
      '',
      'GameState GameState Dealer',
      1,
    ]);
  });

  it('arranges the seats anew before it shows the state of a table that has more of them', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const arranged = vi.mocked(game.seats.reBuild);
    game.shown.mockImplementation(() => expect(arranged).toHaveBeenCalledTimes(1));
    const larger = TOURNAMENT_TABLE.replace('number="3"', 'number="9"');
    table.receive(larger, gameState(), gameState());
    expect(game.shown).toHaveBeenCalledTimes(3);
  });

  it('sets the final bounties at once where nothing plays a knock-out', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.play('<KnockoutPayouts><KnockoutBounty seat="1" amount="7.5"/></KnockoutPayouts>', DEALER);
    expect([game.seats.active[1]?.knockoutValue, table.announced()]).toEqual([7.5, 'KnockoutPayouts Dealer']);
  });

  it('gives an action of "me" the own seat', () => {
    const seen = vi.fn();
    handling('PlayerActionSitOut', seen);
    open().table.play('<PlayerAction me="true"><SitOut/></PlayerAction>');
    expect(seen.mock.calls[0]?.[0]).toMatchObject({ seat: 0 });
  });
});

describe('the life of a table', () => {
  it('leaves no listener, watcher or handler after a rebuild, a replay and its end', () => {
    const table = TestTable.joined();
    table.play(hand(1));
    const replay = new HistoryNetwork();
    watch(replay);
    replay.loadDetails('7', 1);
    const listeners: unknown[][] = [];
    const { addEvent, removeEvent } = EventsController.prototype;
    const lasting = new Set<unknown>([
      table,
      table.actionTimer,
      replay,
      replay.actionTimer,
      AppSettings.status,
    ]);
    const sources = [...lasting] as EventsController[];
    for (const source of sources) {
      const [add, remove] = [source.addEvent ?? addEvent, source.removeEvent ?? removeEvent];
      source.addEvent = (...args) => (listeners.push([source, ...args]), add.apply(source, args));
      source.removeEvent = (type, listener, context) => {
        const index = listeners.findIndex(
          each => each[0] === source && each[1] === type && each[2] === listener,
        );
        if (index > -1) listeners.splice(index, 1);
        return remove.call(source, type, listener, context);
      };
    }
    const [watched, cleared] = [vi.spyOn(DataService, 'watchData'), vi.spyOn(DataService, 'clearWatcher')];

    const { game, host } = open(table);
    const bound = listeners.length;
    game.updateTheme(true);
    settle();
    game.net = replay;
    replay.showHand('7', 1);
    game.net = table;
    settle();
    expect([listeners.length, game.shown.mock.calls.length, game.stateIsLoaded]).toEqual([bound, 4, true]);
    game.destructor();
    expect([listeners, host.handlers]).toEqual([[], []]);
    expect(cleared.mock.calls.length).toBe(watched.mock.calls.length);
    table.announced();
    table.play(DRAW, DEALER);
    expect(table.announced()).toBe('DetermineDealer Dealer');
  });

  it('is rebuilt when the theme is changed, with the session held meanwhile', () => {
    const { game, table } = open();
    const initControls = game.initControls.bind(game);
    const paused: boolean[] = [];
    game.initControls = () => (paused.push(table.paused), initControls());
    game.theme = 'com';
    game.updateTheme();
    AppSettings.setRecord('themePoker', 'night');
    game.updateTheme();
    expect([game.theme, paused, table.paused]).toEqual(['night#poker', [true], false]);
  });

  it.each(['living', 'dead'])('asks a seated player, and closes once without an answer: a %s line', line => {
    const { game, table, host } = open();
    vi.spyOn(table, 'connected', 'get').mockReturnValue(line === 'living');
    game.externalAction('leaveTable');
    expect([table.sent(), [...game.layer.dialogs.keys()]]).toEqual(['', ['DialogLeaveTable']]);
    game.answer('DialogLeaveTable', 'ok');
    game.answer('DialogLeaveTable', 'ok');
    game.externalAction('SitOut');
    expect(table.sent()).toBe('<LeaveTable/>');
    frames(12);
    table.close();
    expect(host.calls).toEqual(['closePrepare', 'closeWindow']);
  });

  it('lets who keeps the seat of a finished tournament go without a question', () => {
    const { game, table } = open();
    vi.spyOn(table, 'connected', 'get').mockReturnValue(true);
    table.status.meRanked = true;
    game.externalAction('leaveTable');
    expect([table.sent(), game.layer.dialogs.size]).toEqual(['<LeaveTable/>', 0]);
  });

  it('asks who sat down after the replayed hand, too, before he leaves from its replay', () => {
    const table = TestTable.joined(cashTable(), gameState().replace(' me="0"', ''));
    table.play(hand(1));
    const replay = new HistoryNetwork();
    watch(replay);
    replay.loadDetails('7', 1);
    const { game } = open(table);
    game.net = replay;
    replay.showHand('7', 1);
    const raised = vi.fn();
    game.addEvent('action', raised);
    game.externalAction('leaveTable', true);
    expect([[...game.layer.dialogs.keys()], raised.mock.calls]).toEqual([['DialogLeaveTable'], []]);
    game.answer('DialogLeaveTable', 'ok');
    expect(raised).toHaveBeenCalledWith('action', game, expect.objectContaining({ action: 'leaveTable' }));
  });

  it('stays on the screen, emptied, when the server closes it', () => {
    const { game, table, host } = open();
    table.close(true, 'Why');
    expect([...game.layer.toasts]).toEqual([['close', 'warning: Why']]);
    expect([game.seats.active.map(seat => seat.state).join(), host.calls]).toEqual(['empty,empty,empty', []]);
  });

  it('has closed when the server ends it for good, though a restart was announced before', () => {
    const { game, table } = open();
    table.restorableDisconnect = true;
    table.receive('<ShutdownTable restorable="false"/>');
    expect([[...game.layer.dialogs.keys()], [...game.layer.toasts.keys()]]).toEqual([[], ['close']]);
  });

  it('says that it was given up, also to who comes back to it, and offers to enter again', () => {
    const { game, table } = open();
    table.callEvent('connection_lost');
    expect([...game.layer.dialogs.keys()]).toEqual(['DialogConnection']);
    table.interrupt('');
    expect([...game.layer.dialogs.keys()]).toEqual(['DialogMessage']);
    game.layer.dialogs.clear();
    game.net = undefined;
    game.net = table;
    expect([...game.layer.dialogs.keys()]).toEqual(['DialogMessage']);
    const answer = (action: string) =>
      game.answer('DialogMessage', action, { question: 'toConnection', variation: 'toConnection' });
    answer('close');
    expect([...game.layer.dialogs.keys()]).toEqual(['DialogMessage', 'DialogLeaveTable']);
    game.layer.dialogs.delete('DialogLeaveTable');
    const restore = vi.spyOn(table, 'restoreConnection');
    answer('ok');
    expect([[...game.layer.dialogs.keys()], restore.mock.calls.length]).toEqual([['DialogConnection'], 1]);
  });

  it.each([
    ['asks a seated player first', gameState(), {}, ['DialogConnection', 'DialogLeaveTable'], [], []],
    [
      'leaves at once what the player only watches',
      gameState().replace(' me="0"', ''),
      {},
      ['DialogConnection'],
      ['closePrepare'],
      [],
    ],
    [
      'gives up no seat at a table that is open in another place',
      gameState(),
      { connectionReplaced: true },
      ['DialogConnection'],
      ['closeWindow'],
      [],
    ],
    ['only closes the box once the connection is back', gameState(), { connected: true }, [], [], []],
    [
      'logs out where the last table is left',
      gameState(),
      { closed: true },
      ['DialogConnection'],
      [],
      ['networkLogout'],
    ],
  ])('"Stop waiting" %s', (_what, state, session, dialogs, calls, actions) => {
    const { game, table, host } = open(TestTable.joined(cashTable(), state));
    const raised: string[] = [];
    game.addEvent('action', (_type, _game, { action }) => raised.push(action));
    game.layer.showDialog({ id: 'DialogConnection' });
    for (const [name, value] of Object.entries({ connected: false, ...session }))
      vi.spyOn(table, name as 'closed', 'get').mockReturnValue(value);
    game.answer('DialogConnection', 'close');
    expect([[...game.layer.dialogs.keys()], host.calls, raised]).toEqual([dialogs, calls, actions]);
  });

  it('keeps the password, as typed, for the next join', () => {
    const table = new TestTable('debug', 'secret', '7');
    table.receive(cashTable(), '<Error code="022"/>');
    const { game } = open(table);
    expect([game.stateIsLoaded, ...game.layer.dialogs.keys()]).toEqual([true, 'DialogPassword']);
    game.answer('DialogPassword', 'ok', { password: 'a"<' });
    table.joinTable();
    expect(table.sent()).toBe('<JoinTable password="a&quot;&lt;"/>'.repeat(2));
  });

  it.each([
    ['at rest', {}, 1],
    ['left for another', { clickable: false }, 0],
    ['still on its way in', { x: 5 }, 0],
  ])('hears keys only when it is the one in sight: %s', (_where, place, heard) => {
    const { game } = open();
    const press = vi.spyOn(game, 'eventListenerHotkey').mockReturnValue();
    Object.assign(game, place).callEvent('hotkey', { action: 'gameActiveButton0' });
    expect(press).toHaveBeenCalledTimes(heard);
  });

  it('stays silent in the background and behind a web page when the sound is switched on', () => {
    const { game } = open();
    game.active = false;
    AppSettings.setRecord('volumeMute', 'false');
    game.settings?.refreshSettings();
    expect(game.audioPlayer.muted).toBe(true);
    game.active = true;
    expect(game.audioPlayer.muted).toBe(false);
    vi.spyOn(Resolution, 'web', 'get').mockReturnValue({ opened: true } as never);
    game.sounds.refresh();
    expect(game.audioPlayer.muted).toBe(true);
  });

  it('tells when the server stops until the connection is back, and warns only of the last hand', () => {
    const { game, table } = open();
    const told = (step: () => void) => {
      step();
      return [!!game.getServiceData('$$shutDownTime'), game.layer.toasts.has('shutdown')];
    };
    const stop = (more: string) => () => table.receive(`<ShutdownTable time="${NOW + 60_000}" ${more}/>`);
    expect(told(stop(''))).toEqual([true, false]);
    expect(told(stop('lastHand="true"'))).toEqual([true, true]);
    expect(told(() => table.callEvent('connection_established'))[0]).toBe(false);
  });
});

describe('what the player does', () => {
  it.each([
    ['sendEmoji|:|', '<SendEmoji emoji=":|"/>'],
    ['buyChips', '<ReBuy/>'],
    ['constructor', ''],
  ])('%s sends %s', (action, sent) => {
    const { game, table } = open();
    game.externalAction(action);
    expect(table.sent()).toBe(sent);
  });

  it('leaves both waiting lists with one button', () => {
    const { game, table, host } = open();
    game.externalAction('LAWL');
    expect([table.sent(), host.calls]).toEqual(['<LeaveWaitingList/>', ['leaveGroupWaitingList']]);
  });

  it('asks for one seat, and for another only after a refusal', () => {
    const { game, table } = open(TestTable.joined(cashTable(), gameState().replace(' me="0"', '')));
    game.externalAction('JoinGame');
    game.externalAction('JoinGame');
    expect(table.sent()).toBe('<TakeSeat seat="2" password=""/>');
    table.receive('<Error code="054"><AdminMessage>Not {you}</AdminMessage></Error>');
    expect(game.layer.toasts.get('054')).toMatch(/^error: Not [^{}]+$/);
    game.externalAction('JoinGame');
    expect(table.sent()).toContain('<TakeSeat');
  });

  it('offers no second entry to a windfall before the first is answered', () => {
    const details = TOURNAMENT_TABLE.replace('SCHEDULED', 'WINDFALL');
    const info = '<TournamentInfo status="REGISTERING"/>';
    const { game, table } = open(TestTable.joined(details, gameState(info).replace(' me="0"', '')));
    const offers = (frame: string) => {
      vi.mocked(game.actionsManager.setButtons).mockClear();
      table.receive(frame, message(`<TournamentInfoChange>${info}</TournamentInfoChange>`));
      return vi.mocked(game.actionsManager.setButtons).mock.calls.length > 0;
    };
    game.answer('DialogRegistration', 'ok', { regType: 'BALANCE', entries: 1 });
    expect([offers(''), offers('<TournamentPlayerRegistered/>')]).toEqual([false, true]);
  });

  it('offers no second seat of a group before it is known what became of the first', async () => {
    vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => name.includes('GROUP_VIEW'));
    const { game, table } = open(TestTable.joined(cashTable(), gameState().replace(' me="0"', '')));
    let fail = () => {};
    const order = new Promise<never>((_, reject) => (fail = () => reject('timeout')));
    vi.spyOn(table.requests, 'putPlayerAtTablesGroup').mockReturnValue(order);
    const waits: boolean[] = [];
    const look = async () => {
      await new Promise(process.nextTick);
      waits.push(game.buyChipsOpened);
    };
    game.answer('DialogBuyChips', 'ok', { value: 10, groupId: 'G', entries: 1 });
    await look();
    fail();
    await look();
    table.arrive();
    vi.advanceTimersByTime(2000);
    await look();
    expect(waits).toEqual([true, true, false]);
  });

  it('opens the settings at one table and closes them at the others', () => {
    const host = new TestHost();
    const games = [open(undefined, host).game, open(undefined, host).game];
    for (const game of games) game.externalAction('settings');
    expect(games.map(game => game.layer.dialogs.size)).toEqual([0, 1]);
  });

  it('can register for a windfall with money that comes while the dialog is open', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    Object.assign(table.details, {
      tournamentDetails: { exists: true, mode: 'USD', maxEntries: 1 },
      tournamentBuyInInfo: { exists: true, buyIn: '5', registrations: ['BALANCE'] },
      playerInfo: {},
    });
    table.receive('<WindfallPlayerInfo/>');
    const { registration } = game.layer.dialogs.get('DialogRegistration') as never as {
      registration: ArrayCollection<{ available: number }>;
    };
    table.balance.getTargetBalance().parseBalanceInfo({ available: 9 });
    expect(registration.toArray()).toMatchObject([{ available: 9 }]);
  });

  it.each([
    ['is not answered', 'timeout', ['DialogLimits'], ''],
    ['is taken', undefined, [], '<TakeSeat seat="0" password=""/>'],
  ])('when a limit %s', async (_how, failure, dialogs, sent) => {
    const { game, table } = open();
    const answer = { '#name': 'LimitsOnPokerSessions', $INode: true } as const;
    const ask = vi
      .spyOn(table.requests, 'setLimits')
      .mockReturnValue(failure ? Promise.reject(failure) : Promise.resolve(answer));
    game.layer.showDialog({ id: 'DialogLimits' });
    for (const _tap of [1, 2]) game.answer('DialogLimits', 'ok', { limitRequest: 'TakeSeat', seatIndex: 2 });
    await Promise.resolve();
    expect(ask).toHaveBeenCalledOnce();
    expect([[...game.layer.dialogs.keys()], table.sent()]).toEqual([dialogs, sent]);
  });
});

describe('what the server tells', () => {
  it("hands a dialog another player's line as text, not as markup", () => {
    const { game, table } = open();
    game.layer.showDialog({ id: 'DialogRematch' });
    table.play(
      '<ChatMessage sender="Bob" level="player" seat="1">&lt;br&gt;Ann: &lt;a href="x"&gt;{locale|STR_OK}</ChatMessage>',
    );
    const text =
      /^\{format\|<text>Bob<\/text>: \|levelPlayerAuthor\}<text excludeProcessors='serviceBMP'>[^<>{}|\n]+<\/text>$/;
    expect(game.layer.updates).toMatchObject([{ message: { simpleText: expect.stringMatching(text) } }]);
  });

  it('rings for what a player writes, unless he is muted', () => {
    const { game, table } = open();
    AppSettings.setRecord(S.CHAT_SHOW_PLAYER_MESSAGES, true);
    const ring = vi.spyOn(game.audioPlayer, 'play').mockReturnValue(undefined);
    const line = '<ChatMessage sender="Bob" level="player" seat="1">Hello</ChatMessage>';
    table.play(line);
    game.seats.active[1]!.muted = true;
    table.play(line);
    expect(ring).toHaveBeenCalledOnce();
  });

  it("keeps a captcha until the player's turn is over", () => {
    const { game, table } = open();
    const captcha = '<CaptchaState time="60000" elapsed="15000">AAAA</CaptchaState>';
    table.status.activeSeats = [0];
    table.play(captcha);
    expect([table.sent(), game.layer.dialogs.size]).toEqual(['<CaptchaIsWaiting/>', 0]);
    table.status.activeSeats = [];
    table.play(captcha);
    expect([table.sent(), game.layer.dialogs.get('DialogCaptcha')?.time]).toEqual([
      '<CaptchaIsShown/>',
      45000,
    ]);
  });

  it("shows the player's place that came while he was in the lobby, and only once", () => {
    const table = TestTable.joined(TOURNAMENT_TABLE);
    const state = '<TournamentInfoChange><TournamentInfo status="COMPLETED"/></TournamentInfoChange>';
    table.play(
      '<TournamentPlayerRanked seat="0" placeFrom="2" placeTo="2" players="3"/>',
      '<NewPlayer seat="0"/>',
    );
    const { game } = open(table);
    const shown = [1, 2].map(() => {
      game.layer.hideDialogs();
      table.play(state);
      return [...game.layer.dialogs.keys()];
    });
    expect(shown).toEqual([['DialogTournamentResult'], []]);
  });

  const RANKED =
    '<TournamentPlayerRanked seat="0" placeFrom="2" placeTo="2"><Reenter buyIn="5"/></TournamentPlayerRanked>';
  it.each([
    ['a table behind shows the place when it comes to the front', '7', ['DialogTournamentResult']],
    ['a new entry at the same table hears nothing of the last one', '7@2', []],
  ])('after a hand that nobody saw, %s', (_what, tableId, dialogs) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const look = () => {
      game.layer.hideDialogs();
      game.active = false;
      game.active = true;
      return [...game.layer.dialogs.keys()];
    };
    game.active = false;
    table.play(RANKED);
    table.reseat(tableId);
    expect([look(), look()]).toEqual([dialogs, []]);
  });

  it.each([
    ['is knocked out and is taken to the next table to watch', '8', RANKED, [], ['DialogTournamentResult']],
    ['is knocked out and goes on with another entry', '8@2', RANKED, ['reseating'], []],
    ['plays on at the next table, where entries have no ids,', '8', '', ['reseating'], []],
  ])('who %s while the hand is still shown', (_what, tableId, ranked, toasts, dialogs) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.play(DRAW, ranked);
    table.reseat(tableId);
    expect([...game.layer.toasts.keys()]).toEqual(toasts);
    table.receive(gameState().replace('me="0"', ''));
    table.play('<TournamentInfoChange><TournamentInfo status="RUNNING"/></TournamentInfoChange>');
    expect([...game.layer.dialogs.keys()]).toEqual(dialogs);
  });

  it('the end of a session is one notice for the whole client, with and without a view', () => {
    const table = TestTable.joined();
    const notices: string[] = [];
    table.addEvent('showNotification', (_type, _table, { id }) => notices.push(id));
    table.play('<PlayerRestrictedByLimits seat="0"/>');
    const { game } = open(table);
    table.play('<PlayerRestrictedByLimits seat="0"/>');
    expect([notices, game.layer.toasts.size]).toEqual([['warningLimits', 'warningLimits'], 0]);
  });

  it.each([
    ['who is out', '<NewPlayer seat="0"/>', '7', ['DialogTournamentResult']],
    ['who has won, and keeps the seat,', '', '7', ['DialogTournamentResult']],
    ['who enters again', '', '7@2', []],
  ])('%s sees the place as long as he likes, or until he plays', (_who, left, tableId, dialogs) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.play(RANKED, left);
    table.reseat(tableId);
    game.stateCleaner();
    expect([...game.layer.dialogs.keys()]).toEqual(dialogs);
  });

  it.each([
    ['the second of three', 3, 2, 1, true],
    ['the second of three, when the loss is known', 3, 2, 2, true],
    ['the third of three', 3, 3, 2, false],
    ['one of three that play at once', 3, 3, 0, false],
    ['the third where there is no limit', 0, 3, 2, true],
  ])('who loses %s may enter again: %#', (_which, most, made, lost, again) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const entries = Array.from({ length: made }, (_, index) =>
      index < lost
        ? `<Entry number="${index}"><Place fromNumber="9"/></Entry>`
        : `<Entry number="${index}"/>`,
    );
    table.details.myTotalEntries = most;
    table.receive(`<PlayerInfo>${entries.join('')}</PlayerInfo>`);
    table.play('<TournamentInfoChange><TournamentInfo status="LATE_REG"/></TournamentInfoChange>', RANKED);
    expect(game.layer.dialogs.get('DialogTournamentResult')).toMatchObject({ message: { reentry: again } });
  });

  it('an open result no longer offers a new entry once late registration has ended', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const status = (name: string) =>
      table.play(`<TournamentInfoChange><TournamentInfo status="${name}"/></TournamentInfoChange>`);
    status('LATE_REG');
    table.play(RANKED);
    status('RUNNING');
    expect(game.layer.updates).toEqual([{ registersLate: false }]);
  });

  const BREAK = `<Rebuy cost="5" chips="1500" count="3"/><Break periodFrom="${NOW}" periodTo="${NOW + 60_000}"/>`;
  const ASKED = '<WaitingForRebuy time="60000" startTime="0"><Seat id="0"/></WaitingForRebuy>';
  it.each([
    ['as before', '', '<Rebuy cost="5" chips="1500" count="2"/>', true],
    ['at another price', '', '<Rebuy cost="6" chips="1500" count="3"/><Addon cost="5" chips="2500"/>', false],
    ['no more, but add-ons', '', '<Addon cost="5" chips="2500"/>', false],
    ['no more, but add-ons for the same', '', '<Addon cost="5" chips="1500"/>', false],
    ['no more, but the player is asked still', ASKED, '<Addon cost="5" chips="2500"/>', true],
    ['as before, but not in a break', '', BREAK, false],
    ['as before, and the player is asked in a break', ASKED, BREAK, true],
  ])('leaves the rebuy dialog open when rebuys are sold %s', (_how, asked, offers, stays) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.play(asked);
    const sell = (sold: string) =>
      table.play(
        `<TournamentInfoChange><TournamentInfo status="RUNNING">${sold}</TournamentInfo></TournamentInfoChange>`,
      );
    sell('<Rebuy cost="5" chips="1500" count="3"/><Addon cost="5" chips="2500"/>');
    game.interaction.showDialog({ id: 'DialogRebuy' });
    sell(offers);
    expect(game.layer.dialogs.has('DialogRebuy')).toBe(stays);
  });

  it('an add-on that is open as its break begins stays open', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const sell = (more: string) =>
      table.play(
        `<TournamentInfoChange><TournamentInfo status="RUNNING"><Addon cost="5" chips="2500" count="1"/>${more}</TournamentInfo></TournamentInfoChange>`,
      );
    sell('');
    game.interaction.showDialog({ id: 'DialogRebuy' });
    sell(`<Break periodFrom="${NOW}" periodTo="${NOW + 60_000}"/>`);
    expect(game.layer.dialogs.has('DialogRebuy')).toBe(true);
  });

  it.each([
    ['while the server asks', '', 9000],
    ['once the rebuy is bought', '<PendingReBuy amount="1500"/>', undefined],
  ])("the menu's rebuy has the terms of a player who lost everything only %s", (_when, bought, time) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.play(`<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="0"/></WaitingForRebuy>`);
    // It was answered, but refused.
    game.layer.hideDialogs();
    table.play(bought);
    game.externalAction('rebuy');
    expect([...game.layer.dialogs].map(([id, record]) => [id, record['time']])).toEqual([
      ['DialogRebuy', time],
    ]);
  });

  it('asks for a rebuy again when the answer is refused', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.play(`<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="0"/></WaitingForRebuy>`);
    game.layer.hideDialogs();
    table.receive('<Error code="030"/>');
    settle();
    expect(game.layer.dialogs.get('DialogRebuy')).toMatchObject({ time: 9000 });
  });

  it('does not ask for a declined rebuy again, unless the player does', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const shown = () => game.layer.dialogs.get('DialogRebuy')?.['time'];
    table.play(
      `<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="0"/><Seat id="1"/></WaitingForRebuy>`,
    );
    game.answer('DialogRebuy', 'close');
    table.receive('<Error code="030"/>');
    settle();
    expect([shown(), game.layer.toasts.has('rebuy')]).toEqual([undefined, true]);
    game.externalAction('rebuy');
    expect(shown()).toBe(9000);
    // Now the purchase is refused.
    game.answer('DialogRebuy', 'ok');
    table.refuse();
    settle();
    expect(shown()).toBe(9000);
  });

  it('offers a rematch again when the table is drawn anew, for the time that is left', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.details.playerInfo = { tickets: { count: 0 } } as never;
    table.balance.getTargetBalance().total = 9;
    const parameters = '<Parameters buyIn="5"/><RegistrationTypes><Type type="BALANCE"/></RegistrationTypes>';
    const shown = () => {
      const offer = game.layer.dialogs.get('DialogRematch')?.['rematchData'] as { time: number } | undefined;
      return offer && Math.round(offer.time / 1000);
    };
    // It has waited for a second until the last hand was shown.
    table.play(`<Rematch time="10000" startTime="${NOW - 1000}" mode="USD">${parameters}</Rematch>`);
    expect(shown()).toBe(9);
    // An acceptance that nobody has confirmed yet is not asked for again.
    table.orders.place('rematch', NOW - 1000);
    stateRematch(game);
    expect(game.layer.dialogs.get('DialogRematch')).toMatchObject({ rematchData: { accepted: [0] } });
    table.orders.end('rematch');
    const left = [0, 4000, 5000].map(gone => {
      game.layer.hideDialogs();
      vi.advanceTimersByTime(gone);
      stateRematch(game);
      return shown();
    });
    expect(left).toEqual([9, 5, undefined]);
  });

  it('announces a new level, but not the first, nor to who reads his result', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const shown = [1, 2, 2, 3].map(level => {
      if (level === 3) table.play(RANKED);
      game.layer.hideMessages();
      table.play(
        `<TournamentInfoChange><TournamentInfo status="RUNNING"><CurrentLevel number="${level}"/></TournamentInfo></TournamentInfoChange>`,
      );
      return game.layer.toasts.has('levelChanged');
    });
    expect(shown).toEqual([false, true, false, false]);
  });

  const told = (status: string, more = '') =>
    `<TournamentInfoChange><TournamentInfo status="${status}">${more}</TournamentInfo></TournamentInfoChange>`;
  it.each([
    ['is paused', 'tournamentState', told('PAUSED')],
    [
      'has a break',
      'tournamentState',
      told('RUNNING', `<Break periodFrom="${NOW}" periodTo="${NOW + 60_000}"/>`),
    ],
    ['ends by time', 'tournamentState', told('COMPLETED', `<Finishing periodTo="${NOW}"/>`)],
    [
      'waits for a rebuy',
      'rebuy',
      `<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="1"/></WaitingForRebuy>`,
    ],
    ['may end in a deal', 'DialogDealMaking', told('DEALING') + '<DealState dealType="ICM"/>'],
  ])('who reads his result is not told over it that the tournament %s', (_what, id, change) => {
    const shown = ['', RANKED].map(before => {
      const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
      table.play(before, change);
      return [...game.layer.toasts.keys(), ...game.layer.dialogs.keys()];
    });
    expect(shown).toEqual([[id], ['DialogTournamentResult']]);
  });
});

describe('the answers of dialogs', () => {
  it.each<[string, string, object, string]>([
    ['DialogBuyChips', 'timeout', {}, '<CancelBuyChips/>'],
    ['DialogRebuy', 'ok', {}, '<ReBuy/>'],
    ['DialogRebuy', 'rebuy2x', {}, '<ReBuy number="2"/>'],
    ['DialogRebuy', 'rebuy2xCP', {}, '<ReBuy type="COMP_POINTS" number="2"/>'],
    ['DialogRebuy', 'rebuyTM', { isAddon: true }, '<ReBuy type="TOURNAMENT_MONEY" addon="true"/>'],
    ['DialogRebuy', 'other', {}, ''],
    ['DialogDealMaking', 'close', {}, '<CancelDeal/>'],
    ['DialogRematch', 'close', {}, '<RejectRematch/>'],
    ['DialogRematch', 'close', { answered: true }, ''],
    ['DialogManageTable', 'ok', { value: 3 }, '<ExtendTableDuration expirationHours="3"/>'],
    ['DialogCaptcha', 'captchaAnswer', { answer: 'a"b' }, '<AnswerCaptcha answer="a&quot;b"/>'],
  ])('%s, %s', (id, action, fields, sent) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    game.answer(id, action, fields);
    expect(table.sent()).toBe(sent);
  });

  it('sends the answer to a deal once, and offers it again only after a refusal', () => {
    const deal = `<TournamentInfo status="DEALING"/><DealState dealType="ICM" startTime="${NOW}" time="20000" acceptance="true"/>`;
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE, gameState(deal)));
    game.answer('DialogDealMaking', 'acceptDeal', { voteMode: true });
    expect(table.sent()).toBe('<AcceptDeal/>');
    const answered = () => {
      table.fastJoinTable();
      settle();
      return game.layer.dialogs.get('DialogDealMaking')?.['answered'];
    };
    expect(answered()).toBe(true);
    table.refuse();
    expect(answered()).toBe(false);
  });

  it('who watches may look away from the talk about a deal, and back, until it is over', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE, gameState().replace(' me="0"', '')));
    const status = (name: string) =>
      `<TournamentInfoChange><TournamentInfo status="${name}"/></TournamentInfoChange>`;
    const lookAway = () => game.answer('DialogDealMaking', 'close');
    const steps = [
      () => table.play(status('DEALING'), '<DealState dealType="ICM"/>'),
      lookAway,
      () => game.externalAction('dmMessageClick'),
      lookAway,
      () => table.play(status('RUNNING')),
    ];
    const seen = steps.map(step => {
      step();
      const deals = [...game.layer.dialogs.values()].map(({ dealInfo }) => dealInfo);
      return [...deals, ...game.layer.toasts.keys()];
    });
    const deal = expect.objectContaining({ dealType: 'ICM' }) as object;
    expect(seen).toEqual([[deal], ['dealMaking'], [deal], ['dealMaking'], []]);
  });

  it.each([
    ['asks', undefined, ['DialogJoinGroupWaitingList'], false],
    ['joins as last time', 'true', [], true],
    ['stays out as last time', 'false', [], false],
  ])('with tables of a group left over, %s', async (_how, remembered, dialogs, joins) => {
    const { game, table } = open();
    AppSettings.setRecord('autoJoinGroupWaitingListTemporary', remembered);
    const answer = { '#name': 'PutPlayerAtTablesGroupResult', $: { groupId: 'G', spotsLeft: '2' } };
    vi.spyOn(table.requests, 'putPlayerAtTablesGroup').mockResolvedValue(answer);
    game.answer('DialogBuyChips', 'ok', { value: 10, groupId: 'G', entries: 3 });
    await Promise.resolve();
    expect([...game.layer.dialogs.keys()]).toEqual(dialogs);
    expect(table.sent().includes('<JoinTablesGroupWaitingList numbers="2" id="G"')).toBe(joins);
  });
});

it('redraws the cards once for a save of several settings', () => {
  const { game } = open();
  const redraw = vi.mocked(game.seats.active[0]!.updateCards).mockClear();
  for (const key of [S.CARD_BACK, S.CARD_FOUR_COLORED, `${S.CARD_FACE}Night`])
    AppSettings.setRecord(key, 'x');
  AppSettings.save();
  expect(redraw).toHaveBeenCalledOnce();
});

it.each([
  ['rebuy', 'DialogRebuy', TOURNAMENT_TABLE],
  ['addon', 'DialogRebuy', TOURNAMENT_TABLE],
  ['addTable', 'DialogBuyChips', cashTable()],
])('offers "%s" no second time while the first order is on its way', async (action, dialog, details) => {
  vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => /GROUP/.test(name));
  const { game, table } = open(TestTable.joined(details, gameState()));
  const asked = async () => {
    game.externalAction(action);
    await vi.advanceTimersByTimeAsync(100);
    return game.layer.dialogs.has(dialog) || game.openInGameBuyChips.mock.calls.length > 0;
  };
  expect(await asked()).toBe(true);
  vi.spyOn(table, 'sendAsync').mockReturnValue(new Promise(() => {}));
  game.answer(dialog, 'ok', { value: 10, groupId: 'g', isAddon: action === 'addon' });
  game.openInGameBuyChips.mockClear();
  expect(await asked()).toBe(false);
});
