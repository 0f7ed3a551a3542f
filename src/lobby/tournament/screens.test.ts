// @vitest-environment happy-dom
// Both lobbies on connections that only pass on what the test tells them, and with a layer that notes what it is to show.
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { XPath } from '../../core/xml/XPath';
import { ContentSwitcher } from '../../controls/selectors/ContentSwitcher';
import { DataService } from '../../data/DataService';
import { openSession } from '../../format/testSession';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { holdServices } from '../../services/NetworkServices';
import { LineOrders } from '../../sessions/LineOrders';
import { TournamentDataParser } from '../../sessions/tournament/TournamentDataParser';
import { TournamentRegistrationBar } from './TournamentRegistrationBar';
import { TourneyLobbyScreen } from './TourneyLobbyScreen';
import { WindfallLobbyScreen } from './WindfallLobbyScreen';

const controls = useControls();
/** What the screen has asked of its layer, its page, its connection and the hub. */
const calls: string[] = [];

class TestDialog {
  constructor(readonly id: string) {}
}
Interfaces.mark(TestDialog as never, 'IDialog');

const noting = (names: string, write = (...all: any[]): unknown[] => all) =>
  Object.fromEntries(
    names
      .split(' ')
      .map(name => [name, (...all: unknown[]) => void calls.push([name, ...write(...all)].join(' '))]),
  );
const silent = (names: string) => Object.fromEntries(names.split(' ').map(name => [name, () => {}]));

beforeEach(() => {
  openSession({ STR_DLG_MESSAGEBOX_ERROR_006: 'Full' });
  DataService.setData('tourney.tDetails.exists', true);
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(ObjectBuilder, 'build').mockImplementation(screen => {
    (screen as TourneyLobbyScreen).addChild(
      Object.assign(new TournamentRegistrationBar(), { name: 'tournamentRegistrationBar' }),
      Object.assign(new ContentSwitcher(), { name: 'contentSwitcher' }),
    );
  });
});

function visit(Screen: typeof TourneyLobbyScreen | typeof WindfallLobbyScreen, playerTables: string[] = []) {
  const network = Object.assign(new EventCaller(), {
    connected: true,
    closed: false,
    opened: true,
    dataRoot: 'tourney',
    details: {
      name: 'Sunday',
      status: 'REGISTERING',
      tournamentType: 'KIND',
      cpExchangeLimit: 80,
      bountyJpId: 'j3',
    },
    registrationList: new ArrayCollection([{ type: 'BALANCE' }]),
    tables: new ArrayCollection(),
    playerTables,
    entriesNumber: 0,
    entryIds: [] as string[],
    requests: noting('openTable'),
    afterAnswers: (then: () => unknown) => void then(),
    entriesList: Screen === TourneyLobbyScreen ? 'PlayerInfo' : 'MyTournaments',
    ...noting('updateInfo registerTournamentPlayer unRegisterTournamentPlayer send'),
    ...silent('addQueueHandler removeQueueHandler resume'),
  });
  const opened = new Set(['DialogRegistration', 'DialogPassword']);
  const orders = new LineOrders(network);
  Object.assign(network, { orders });
  const interaction = Object.assign(new EventCaller(), {
    ...noting('showSimpleMessage', (...all) => all.slice(0, 4)),
    ...noting('showDialog', ({ id }) => [id]),
    ...noting('hideDialog updateDialog'),
    ...silent('hideMessages'),
    isDialogOpened: (id: string) => opened.has(id),
  });
  const open = () => network;
  const lobby = Object.assign(new EventCaller(), silent('refreshMyGames'));
  const networks = {
    lobby,
    openTournament: open,
    openWindfall: open,
    ...noting('stopTournament'),
    ...silent('stopWindfall'),
  };
  holdServices({
    networks: { ...networks, ...noting('openTable selectTableById') },
    connection: { isDemoUrl: false },
  } as never);
  const notices = noting('showNotification', (_id, state, _priority, text) => [state, text]);
  const application = { waiting: false, notification: { ...notices, ...noting('hideNotification') } };
  const page = {
    interaction,
    locked: false,
    setWaiting: (_id: string, lock: boolean) => (page.locked = application.waiting = lock),
    application,
    ...noting('swap', id => [id]),
  };
  const screen = Object.assign(new Screen(page as never), {
    theme: 'com',
    tournamentId: '5',
    windfallId: '5',
  });
  vi.spyOn(screen as never as { recreateLayout(): void }, 'recreateLayout').mockReturnValue();
  controls.show(screen).start();
  screen.addEvent('switch', (_type, _screen, request) => void calls.push(`switch ${request.page}`));
  const bar = screen.children.find(child => child instanceof TournamentRegistrationBar)!;
  const after = (step: () => void) => {
    calls.length = 0;
    step();
    return [...calls];
  };
  return {
    page,
    opened,
    network,
    orders,
    networks,
    bar,
    tell: (frame: string, more = () => {}) =>
      after(() => {
        network.callEvent(
          'net_asynch_data',
          TournamentDataParser.parseData(XPath.XMLStringToJSON(frame, true)!),
        );
        more();
      }),
    act: (action: string, cell?: object) => after(() => bar.callEvent('action', { action, cell })),
    answer: (id: string, fields: object) =>
      after(() =>
        interaction.callEvent('action', { action: 'ok', ...fields, subTargets: [new TestDialog(id)] }),
      ),
  };
}

type Visited = ReturnType<typeof visit>;

const error = (code: string, more = '') => `<Error code="${code}" description="No">${more}</Error>`;
const toast = (text: string) => `showSimpleMessage ${text}`;
const DIALOGS_GONE = ['hideDialog DialogRegistration', 'hideDialog DialogPassword'];
const LOST = 'showNotification error Sunday: {locale|STR_TLOBBY_ORDER_LOST}';
const REGISTERED = 'registered success {locale|STR_TLOBBY_MESSAGE_REGISTERING_SUCCESSFULLY} 3000';

describe('the lobby of a tournament', () => {
  it.each([
    ['003', '', [...DIALOGS_GONE, 'showNotification time {locale|STR_TLOBBY_ORDER_UNKNOWN}']],
    ['023', '', ['updateDialog DialogRegistration enabled']],
    [
      '029',
      '',
      ['hideDialog DialogRegistration', 'hideDialog DialogConnection TourneyLobby', toast('029 error No 0')],
    ],
    ['006', '', [toast('006 warning {locale|STR_DLG_MESSAGEBOX_ERROR_006} 6000'), 'updateInfo']],
    ['006', '<DenialMessage>Banned</DenialMessage>', [toast('006 warning Banned 6000'), 'updateInfo']],
    ['053', '', [toast('053 error No\n{locale|STR_TLOBBY_EXCHANGE_LIMIT|80} 3000'), 'updateInfo']],
    ['054', '', [toast('054 error {locale|STR_BAN_MESSAGE_TOURNAMENT} 3000')]],
    ['004', '', [toast('004 error No 3000')]],
    ['057', '', [toast('057 error No 6000')]],
    ['039', '', ['hideDialog DialogRegistration', toast('039 error No 3000')]],
    ['077', '', [toast('077 error No 3000'), 'updateInfo']],
  ])('answers the error %s %s, and takes touches again', (code, more, expected) => {
    const { page, bar, tell, answer } = visit(TourneyLobbyScreen);
    answer('DialogRegistration', {});
    expect([page.locked, bar.visible]).toEqual([true, true]);
    expect(tell(error(code, more))).toEqual(expected);
    expect([page.locked, bar.visible]).toEqual([false, code !== '029']);
  });

  it('does not come at all for one that is gone, and says so where the player stays', () => {
    const { bar, network, tell } = visit(TourneyLobbyScreen);
    const screen = bar.parent as TourneyLobbyScreen;
    screen.stop();
    Object.assign(network, { opened: false, enter() {} });
    screen.start();
    const before = screen.failed;
    const told = tell(error('029'));
    expect([before, screen.failed, told.at(-1)]).toEqual([false, true, toast('029 warning No 3000')]);
  });

  it('offers nothing of the one shown before, and waits for its data after a lost line', () => {
    const { network, bar } = visit(TourneyLobbyScreen);
    const screen = bar.parent as TourneyLobbyScreen;
    const before = bar.visible;
    screen.stop();
    Object.assign(network, { opened: false, details: {}, enter() {} });
    screen.start();
    expect([before, bar.visible]).toEqual([true, false]);
    const hides = ['connection_lost', 'connection_established', 'open'].map(event => {
      calls.length = 0;
      network.callEvent(event);
      return calls.some(call => call.startsWith('hideDialog DialogConnection'));
    });
    expect(hides).toEqual([false, false, true]);
  });

  it('asks who plays there to pay for one more entry only if he has not come from a table, be it past a satellite', () => {
    const { bar, network } = visit(TourneyLobbyScreen);
    const screen = bar.parent as TourneyLobbyScreen;
    const balance = { getTargetBalance: () => ({}) };
    Object.assign(network, { balance, playerInfo: {}, hasActiveEntries: true });
    Object.assign(network.details, { isMultiEntry: true, registrationActive: true });
    screen.openRegister = false;
    const asksAfter = (clean: boolean) => {
      screen.stop(clean);
      calls.length = 0;
      screen.start();
      return calls.includes('showDialog DialogRegistration');
    };
    expect([asksAfter(false), asksAfter(true)]).toEqual([false, true]);
  });

  it('refreshes after errors once in 30 s', () => {
    const { tell } = visit(TourneyLobbyScreen);
    const refreshes = [0, 29_000, 1000].map(time => {
      vi.advanceTimersByTime(time);
      return tell(error('077')).includes('updateInfo');
    });
    expect(refreshes).toEqual([true, false, true]);
  });

  it("asks for the player's only table, and goes there when that one is opened", () => {
    const { tell, act } = visit(TourneyLobbyScreen, ['123@7']);
    const opened = '<OpenTable id="123" entryId="7"/>';
    expect(tell(opened)).toEqual([]);
    expect(act('openMyTables')).toEqual(['openTable 123 UNKNOWN TOURNAMENT_TABLE 7']);
    expect(tell('<OpenTable id="9" prevId="8"/>')).toEqual([]);
    expect(tell(opened)).toEqual(['openTable 123@7 UNKNOWN 5', 'selectTableById 123@7 5', 'switch Tables']);
  });

  it('opens several tables at once, and shows the first', () => {
    expect(visit(TourneyLobbyScreen, ['1@1', '2@2']).act('openMyTables')).toEqual([
      'openTable 1@1 UNKNOWN 5',
      'openTable 2@2 UNKNOWN 5',
      'selectTableById 1@1 5',
      'switch Tables',
    ]);
  });

  it('asks about its bounty jackpot, and shows the answer', () => {
    const { tell, act } = visit(TourneyLobbyScreen);
    expect(act('openJackpotInfo')).toEqual(['send <GetBountyJackpotInformation id="j3"/>']);
    expect(tell('<BountyJackpotInformation id="j3"/>')).toEqual(['showDialog DialogJackpotInfo']);
  });
});

describe('without an answer', () => {
  const game = { id: '7', tournamentId: '6', entriesId: ['1'] };

  it('nothing is locked by what can not be sent, and a tournament that has closed says so', () => {
    const tournament = visit(TourneyLobbyScreen, ['123@7']);
    tournament.network.connected = false;
    expect(tournament.act('openMyTables')).toEqual([]);
    expect(tournament.act('unregister')).toEqual([]);
    tournament.network.closed = true;
    expect(tournament.act('unregister')).toEqual([expect.stringContaining('showSimpleMessage close')]);
    expect(tournament.page.locked).toBe(false);
    expect(tournament.act('openMyTables')).toContain('openTable 123@7 UNKNOWN 5');

    const windfall = visit(WindfallLobbyScreen);
    windfall.network.connected = false;
    expect([...windfall.act('unregister', game), ...windfall.act('openTable', game)]).toEqual([]);
    expect(windfall.page.locked).toBe(false);
  });

  it('a paid order keeps the input for a minute, and then looks what became of it', () => {
    const { page, answer } = visit(TourneyLobbyScreen);
    answer('DialogRegistration', {});
    const locked = [59_000, 1000].map(time => {
      calls.length = 0;
      vi.advanceTimersByTime(time);
      return page.locked;
    });
    expect([...locked, calls.includes('updateInfo')]).toEqual([true, false, true]);
    // Until the entries tell, it is not ordered again.
    answer('DialogRegistration', {});
    expect(page.locked).toBe(false);
  });

  it.each([TourneyLobbyScreen, WindfallLobbyScreen])(
    '%o says so over its dialog when the line is lost',
    Screen => {
      const { network, answer } = visit(Screen);
      network.connected = false;
      expect(answer('DialogRegistration', {})).toContain('showDialog DialogConnection');
    },
  );

  it.each([TourneyLobbyScreen, WindfallLobbyScreen])(
    '%o offers no order again whose answer went with the line',
    Screen => {
      const { network, answer } = visit(Screen);
      const closes = () => {
        calls.length = 0;
        network.callEvent('connection_lost');
        return calls.includes('hideDialog DialogRegistration');
      };
      expect(closes()).toBe(false);
      answer('DialogRegistration', {});
      expect(closes()).toBe(true);
    },
  );

  it.each([
    [TourneyLobbyScreen, 'a', LOST],
    [TourneyLobbyScreen, 'b', toast(REGISTERED)],
    [WindfallLobbyScreen, 'a', LOST],
    [WindfallLobbyScreen, 'b', toast(REGISTERED)],
  ])('%o: entry "%s" tells what became of the order, once the line is back', (Screen, entry, result) => {
    const { network, answer, tell } = visit(Screen);
    network.entryIds = ['a'];
    answer('DialogRegistration', {});
    calls.length = 0;
    network.callEvent('connection_lost');
    expect(calls).toContain('showNotification time {locale|STR_TLOBBY_ORDER_UNKNOWN}');
    // Until then both would be paid.
    expect(answer('DialogRegistration', {})).not.toContainEqual(expect.stringMatching(/^register/));
    network.entryIds = [entry];
    const told = [1, 2].map(() =>
      tell(`<${network.entriesList}/>`).filter(call => /^(show|hideNotif)/.test(call)),
    );
    expect(told).toEqual([['hideNotification order', result], []]);
  });

  it.each([TourneyLobbyScreen, WindfallLobbyScreen])(
    '%o: who is called to a table meanwhile reads there that he is registered',
    Screen => {
      const { network, bar, answer, tell } = visit(Screen);
      network.entryIds = ['a'];
      answer('DialogRegistration', {});
      (bar.parent as TourneyLobbyScreen).stop();
      // A list may have been asked for before the order; one on a new line was not.
      tell(`<${network.entriesList}/>`);
      network.connected = false;
      network.callEvent('connection_lost');
      network.connected = true;
      const told = [
        ['a', 'b'],
        ['a', 'b'],
      ].map(entryIds => {
        network.entryIds = entryIds;
        return tell(`<${network.entriesList}/>`).filter(call => call.startsWith('showNotification'));
      });
      const text = 'showNotification info Sunday: {locale|STR_TLOBBY_MESSAGE_REGISTERING_SUCCESSFULLY}';
      expect(told).toEqual([[text], []]);
      vi.advanceTimersByTime(60_000);
      expect(calls).not.toContainEqual(expect.stringContaining('NO_ANSWER'));
    },
  );

  it.each([
    ['that is still open', false, ['showNotification time Sunday: {locale|STR_LOBBY_ORDER_NO_ANSWER}']],
    ['that was refused', true, []],
  ])('who leaves an order %s behind is told of a missing answer: %s', (_order, isRefused, expected) => {
    const { bar, answer, tell } = visit(TourneyLobbyScreen);
    answer('DialogRegistration', {});
    if (isRefused) tell(error('006'));
    calls.length = 0;
    (bar.parent as TourneyLobbyScreen).stop();
    vi.advanceTimersByTime(60_000);
    expect(calls.filter(call => call.startsWith('showNotification'))).toEqual(expected);
  });

  it.each([
    ['refusal', error('006'), 'error Sunday: {locale|STR_DLG_MESSAGEBOX_ERROR_006}'],
    [
      'confirmation',
      '<TournamentPlayerRegistered/>',
      'info Sunday: {locale|STR_TLOBBY_MESSAGE_REGISTERING_SUCCESSFULLY}',
    ],
  ])('who is called to a table meanwhile reads there the %s as it comes', (_answer, frame, text) => {
    const { bar, answer, tell } = visit(TourneyLobbyScreen);
    answer('DialogRegistration', {});
    (bar.parent as TourneyLobbyScreen).stop();
    const told = tell(frame, () => vi.advanceTimersByTime(60_000));
    expect(told).toEqual([`showNotification ${text}`]);
  });

  it.each([TourneyLobbyScreen, WindfallLobbyScreen])(
    '%o: who is back before the answer gives no second order, and is told there',
    Screen => {
      const { bar, answer, tell, page } = visit(Screen);
      const screen = bar.parent as TourneyLobbyScreen;
      answer('DialogRegistration', {});
      screen.stop();
      screen.start();
      screen.resume();
      expect(page.locked).toBe(true);
      expect(answer('DialogRegistration', {})).not.toContainEqual(expect.stringMatching(/^register/));
      const told = tell('<TournamentPlayerRegistered/>').filter(call => call.startsWith('show'));
      expect(told).toEqual([toast(REGISTERED)]);
      screen.stop();
    },
  );

  it.each(['as he leaves', 'while he is away'])(
    'a refusal that comes %s gives the input back to who returns at once, and is read there',
    when => {
      const { page, network, bar, answer, tell } = visit(TourneyLobbyScreen);
      const screen = bar.parent as TourneyLobbyScreen;
      const waiting: (() => unknown)[] = [];
      network.afterAnswers = then => void waiting.push(then);
      answer('DialogRegistration', {});
      if (when === 'as he leaves') tell(error('006'));
      screen.stop();
      if (when === 'while he is away') tell(error('006'));
      screen.start();
      calls.length = 0;
      screen.resume();
      expect(calls).toContain(toast('006 warning {locale|STR_DLG_MESSAGEBOX_ERROR_006} 6000'));
      expect(page.locked).toBe(true);
      for (const then of waiting) then();
      expect(page.locked).toBe(false);
      screen.stop();
    },
  );

  it('an answer that has come is not told to be missing when the line is lost right behind it', () => {
    const { page, network, answer, tell } = visit(TourneyLobbyScreen);
    answer('DialogRegistration', {});
    expect(tell('<TournamentPlayerRegistered/>')).toContain(toast(REGISTERED));
    expect(page.locked).toBe(true);
    network.callEvent('connection_lost');
    expect(calls).not.toContainEqual(expect.stringMatching(/^showNotification/));
  });

  it('a new line takes no order before it has told what the last one has brought', () => {
    const { page, network, answer } = visit(TourneyLobbyScreen);
    network.opened = false;
    expect(answer('DialogRegistration', {})).toEqual(['showDialog DialogConnection']);
    expect(page.locked).toBe(false);
  });

  it('tells of an order without an answer whose tournament has closed meanwhile', () => {
    const { network, orders, answer } = visit(TourneyLobbyScreen);
    answer('DialogRegistration', {});
    network.callEvent('connection_lost');
    calls.length = 0;
    orders.close();
    expect(calls).toContain('showNotification time Sunday: {locale|STR_LOBBY_ORDER_NO_ANSWER}');
  });

  it.each([TourneyLobbyScreen, WindfallLobbyScreen])('%o does not wait for a table for ever', Screen => {
    const { page, act } = visit(Screen, ['123@7']);
    act(Screen === TourneyLobbyScreen ? 'openMyTables' : 'openTable', game);
    expect(page.locked).toBe(true);
    vi.advanceTimersByTime(15_000);
    expect(page.locked).toBe(false);
  });

  it.each([
    ['the next details', TourneyLobbyScreen, ({ tell }: Visited) => tell('<TournamentDetails/>')],
    ['a question before a log-out', TourneyLobbyScreen, ({ page }: Visited) => page.setWaiting('', false)],
    ['a switch that fails', WindfallLobbyScreen, ({ page }: Visited) => page.setWaiting('', false)],
  ])('%s may end the lock, but gives no second order', (_what, Screen, happen) => {
    const visited = visit(Screen);
    const { answer, tell } = visited;
    const orders = () => answer('DialogRegistration', {}).filter(call => call.startsWith('register')).length;
    const first = orders();
    // "Back" closes the dialog in spite of the lock.
    visited.opened.clear();
    happen(visited);
    expect([first, orders()]).toEqual([1, 0]);
    tell('<TournamentPlayerRegistered/>');
    visited.network.callEvent('refreshRegistered');
    expect(orders()).toBe(1);
  });

  it('an order is given once, and ends with the lobby of its tournament', () => {
    const { page, orders, answer, tell } = visit(TourneyLobbyScreen);
    expect(answer('DialogRegistration', {})).toEqual([
      'hideNotification order 5',
      expect.stringMatching(/^register/),
    ]);
    tell('<TournamentDetails/>');
    expect(page.locked).toBe(true);
    // The lock holds touches back; keys it doesn't.
    expect(answer('DialogRegistration', {})).toEqual([]);
    orders.close();
    expect(page.locked).toBe(false);
  });
});

it.each([TourneyLobbyScreen, WindfallLobbyScreen])(
  '%o: an error that may be for something else gives no second order before the first has its answer',
  Screen => {
    const { page, network, answer, tell } = visit(Screen);
    let answered = () => {};
    network.afterAnswers = then => void (answered = then as () => void);
    const orders = () => answer('DialogRegistration', {}).filter(call => call.startsWith('register')).length;
    const first = orders();
    tell(error('050'));
    expect([first, orders(), page.locked]).toEqual([1, 0, true]);
    answered();
    expect([page.locked, orders()]).toEqual([false, 1]);
  },
);

describe('the lobby of a windfall', () => {
  const ORDER = { regType: 'BALANCE', entries: 2, password: '' };
  const registered = (password: string) => [
    // What was told of the last order goes.
    'hideNotification order 5',
    `registerTournamentPlayer 5 BALANCE KIND ${password} 2`,
  ];

  it('repeats an order with the password that the server asks for, until it is right', () => {
    const { network, tell, answer } = visit(WindfallLobbyScreen);
    network.afterAnswers = () => {};
    expect(answer('DialogRegistration', ORDER)).toEqual(registered(''));
    expect(tell(error('022'))).toEqual(['hideDialog DialogRegistration', 'showDialog DialogPassword']);
    expect(answer('DialogPassword', { password: 'wrong' })).toEqual(registered('wrong'));
    expect(tell(error('023'))).toContain('updateDialog DialogPassword enabled');
    expect(answer('DialogPassword', { password: 'right' })).toEqual(registered('right'));
    expect(tell('<TournamentPlayerRegistered/>')).toContain('hideDialog DialogPassword');
  });

  it('keeps a password that is asked for before the order', () => {
    const { tell, answer } = visit(WindfallLobbyScreen);
    tell(error('022'));
    expect(answer('DialogPassword', { password: 'early' })).toEqual(['hideDialog DialogPassword']);
    expect(answer('DialogRegistration', ORDER)).toEqual(registered('early'));
  });

  it("takes touches again when a tournament's lobby opens in place of a table", () => {
    const { page, act, tell } = visit(WindfallLobbyScreen);
    act('openTable', { id: '7', tournamentId: '6', entriesId: ['1'] });
    expect(tell('<OpenTournamentLobby id="6"/>')).toContainEqual(expect.stringMatching(/^swap/));
    expect(page.locked).toBe(false);
  });

  it('says nothing of a table that has gone, and goes on', () => {
    const { network, tell, act } = visit(WindfallLobbyScreen);
    expect(tell(error('034'))).toEqual([]);
    network.opened = false;
    expect(act('register')).toEqual(['showDialog DialogRegistration']);
  });
});
