// @vitest-environment happy-dom
// Tests both lobbies with a connection that the test controls, and with a layer that only records calls.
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
import { PaidOrders } from '../../sessions/PaidOrders';
import { TournamentDataParser } from '../../sessions/tournament/TournamentDataParser';
import { TournamentRegistrationBar } from './TournamentRegistrationBar';
import { TourneyLobbyScreen } from './TourneyLobbyScreen';
import { WindfallLobbyScreen } from './WindfallLobbyScreen';

const controls = useControls();
/** Calls of the screen to its layer, its page, its connection and the hub. */
const calls: string[] = [];

/**
 * Stands for an open dialog as the source of an answer. Only its id and the interface marked below
 * matter.
 */
class TestDialog {
  constructor(readonly id: string) {}
}
Interfaces.mark(TestDialog as never, 'IDialog');

/**
 * Makes an object of functions that record their call as one line, such as 'stopTournament 5'.
 * `write` selects which arguments appear, for calls that pass whole objects or more than a test
 * needs. An empty or undefined argument leaves an empty place between two spaces.
 */
const noting = (names: string, write = (...all: any[]): unknown[] => all) =>
  Object.fromEntries(
    names
      .split(' ')
      .map(name => [name, (...all: unknown[]) => void calls.push([name, ...write(...all)].join(' '))]),
  );
/**
 * For calls that must exist but are of no interest to the expectations.
 */
const silent = (names: string) => Object.fromEntries(names.split(' ').map(name => [name, () => {}]));

// Only the text for the error 006 is defined, which is why that error shows a wording of its own
// in the table below. The others without one fall back to the description 'No' from the server.
beforeEach(() => {
  openSession({ STR_DLG_MESSAGEBOX_ERROR_006: 'Full' });
  DataService.setData('tourney.tDetails.exists', true);
  vi.spyOn(QVLog, 'info').mockReturnValue();
  // Replaces the build from a configuration: the screen gets just the two children that these
  // tests need, under the names it looks for.
  vi.spyOn(ObjectBuilder, 'build').mockImplementation(screen => {
    (screen as TourneyLobbyScreen).addChild(
      Object.assign(new TournamentRegistrationBar(), { name: 'tournamentRegistrationBar' }),
      Object.assign(new ContentSwitcher(), { name: 'contentSwitcher' }),
    );
  });
});

/**
 * Starts a screen with a connection, a page and a hub made for the test, and returns the means to
 * act as the server and as the player. Both screens share it, so the fake connection has the
 * members of both kinds.
 */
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
    requests: noting('openTable'),
    // Runs the callback at once, as if no other request still waited for an answer. An error
    // therefore frees the order immediately, unless a test replaces this function.
    afterAnswers: (then: () => unknown) => void then(),
    ...noting('updateInfo registerTournamentPlayer unRegisterTournamentPlayer send'),
    ...silent('addQueueHandler removeQueueHandler resume'),
  });
  // Both dialogs count as open from the beginning, so closing or updating them is visible in the
  // calls.
  const opened = new Set(['DialogRegistration', 'DialogPassword']);
  // For a tournament these two codes about passwords refuse the order itself. The windfall handles
  // them in its own `takeError`.
  const orderRefusals = Screen === TourneyLobbyScreen ? ['022', '023'] : [];
  // Assigned afterwards because the connection refers to itself: orders go out on the same one
  // that the lobby listens to.
  Object.assign(network, { orderConnection: network, orderRefusals });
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
    orders: new PaidOrders(),
    openTournament: open,
    openWindfall: open,
    ...noting('stopTournament'),
    ...silent('stopWindfall'),
  };
  // `openTable` exists here and in the connection's requests, and both record the same name. The
  // arguments tell them apart: the request has a table type, this one has the id with '@'.
  holdServices({
    networks: { ...networks, ...noting('openTable selectTableById') },
    connection: { isDemoUrl: false },
  } as never);
  const application = { waiting: false };
  const page = {
    interaction,
    locked: false,
    // Keeps the page and the application in step, so `page.locked` shows whether the input is
    // blocked.
    setWaiting: (_id: string, lock: boolean) => (page.locked = application.waiting = lock),
    application,
    ...noting('swap', id => [id]),
  };
  // Each class reads only its own id. Setting both lets one function serve the two screens.
  const screen = Object.assign(new Screen(page as never), {
    theme: 'com',
    tournamentId: '5',
    windfallId: '5',
  });
  // No layout is needed, and the screen has no configuration to make one from.
  vi.spyOn(screen as never as { recreateLayout(): void }, 'recreateLayout').mockReturnValue();
  controls.show(screen).start();
  screen.addEvent('switch', (_type, _screen, request) => void calls.push(`switch ${request.page}`));
  const bar = screen.children.find(child => child instanceof TournamentRegistrationBar)!;
  // Clears the record before the step and returns a copy, so a result holds just the calls of its
  // own step and later calls don't change it.
  const after = (step: () => void) => {
    calls.length = 0;
    step();
    return [...calls];
  };
  return {
    page,
    opened,
    network,
    bar,
    // Acts as the server: the XML goes through the real parser and arrives as asynchronous data,
    // the same way as on a live connection.
    tell: (frame: string, more = () => {}) =>
      after(() => {
        network.callEvent(
          'net_asynch_data',
          TournamentDataParser.parseData(XPath.XMLStringToJSON(frame, true)!),
        );
        more();
      }),
    act: (action: string, cell?: object) => after(() => bar.callEvent('action', { action, cell })),
    // Acts as the player who confirms a dialog. The fields come after the default action, so a
    // test could also replace 'ok'.
    answer: (id: string, fields: object) =>
      after(() =>
        interaction.callEvent('action', { action: 'ok', ...fields, subTargets: [new TestDialog(id)] }),
      ),
  };
}

type Visited = ReturnType<typeof visit>;

const error = (code: string, more = '') => `<Error code="${code}" description="No">${more}</Error>`;
const toast = (text: string) => `showSimpleMessage ${text}`;
/**
 * What the player reads when an order is held back because an earlier one has no answer yet.
 */
const ORDERED = toast('order warning {locale|STR_TLOBBY_ORDER_UNKNOWN} 3000');
/**
 * Counts by the start of the name, so only `registerTournamentPlayer` matches, not a withdrawal.
 */
const orderIn = (calls: readonly string[]) => calls.filter(call => call.startsWith('register')).length;

describe('the lobby of a tournament', () => {
  // Each row has the code, extra content of the error and the exact calls in their order. A
  // DenialMessage replaces the text for 006, and the limit of 80 in 053 comes from
  // `cpExchangeLimit` of the details.
  it.each([
    ['003', '', []],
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
  ])('handles the error %s %s, and unlocks the input', (code, more, expected) => {
    const { page, bar, tell, answer } = visit(TourneyLobbyScreen);
    // An order comes first, so the input is locked when the error arrives. Without it the last
    // expectation would prove nothing.
    answer('DialogRegistration', {});
    expect([page.locked, bar.visible]).toEqual([true, true]);
    expect(tell(error(code, more))).toEqual(expected);
    // 029 means that the tournament is gone, so it is the one code after which the bar disappears.
    expect([page.locked, bar.visible]).toEqual([false, code !== '029']);
  });

  it("fails for a tournament that doesn't exist any more, and shows the message on the previous page", () => {
    const { bar, network, tell } = visit(TourneyLobbyScreen);
    const screen = bar.parent as TourneyLobbyScreen;
    screen.stop();
    // The second start finds a connection that hasn't opened yet. The same error 029 then makes
    // the screen fail and shows a warning, while in the table above, with the lobby open, it shows
    // an error.
    Object.assign(network, { opened: false, enter() {} });
    screen.start();
    const before = screen.failed;
    const told = tell(error('029'));
    expect([before, screen.failed, told.at(-1)]).toEqual([false, true, toast('029 warning No 3000')]);
  });

  it('has no buttons for the previous tournament, and waits for its data after a lost connection', () => {
    const { network, bar } = visit(TourneyLobbyScreen);
    const screen = bar.parent as TourneyLobbyScreen;
    const before = bar.visible;
    screen.stop();
    Object.assign(network, { opened: false, details: {}, enter() {} });
    screen.start();
    expect([before, bar.visible]).toEqual([true, false]);
    // Being connected again isn't enough: the details are still missing until 'open', so only that
    // event may remove the connection dialog.
    const hides = ['connection_lost', 'connection_established', 'open'].map(event => {
      calls.length = 0;
      network.callEvent(event);
      return calls.some(call => call.startsWith('hideDialog DialogConnection'));
    });
    expect(hides).toEqual([false, false, true]);
  });

  it('refreshes after errors, but not more than once in 30 s', () => {
    const { tell } = visit(TourneyLobbyScreen);
    // The errors come at 0 s, 29 s and 30 s. The second is still within the 30 s after the first
    // refresh, and the third is just at the end of them.
    const refreshes = [0, 29_000, 1000].map(time => {
      vi.advanceTimersByTime(time);
      return tell(error('077')).includes('updateInfo');
    });
    expect(refreshes).toEqual([true, false, true]);
  });

  // '123@7' is the table 123 with the entry 7. An OpenTable before the request is ignored, and so
  // is one for another table during the wait. Only the requested table is opened, selected and
  // shown.
  it("requests the player's only table, and goes there when it opens", () => {
    const { tell, act } = visit(TourneyLobbyScreen, ['123@7']);
    const opened = '<OpenTable id="123" entryId="7"/>';
    expect(tell(opened)).toEqual([]);
    expect(act('openMyTables')).toEqual(['openTable 123 UNKNOWN TOURNAMENT_TABLE 7']);
    expect(tell('<OpenTable id="9" prevId="8"/>')).toEqual([]);
    expect(tell(opened)).toEqual(['openTable 123@7 UNKNOWN 5', 'selectTableById 123@7 5', 'switch Tables']);
  });

  // With more than one table no request goes to the server: the hub opens each of them directly,
  // and the first is selected at the end.
  it('opens several tables together, and shows the first', () => {
    expect(visit(TourneyLobbyScreen, ['1@1', '2@2']).act('openMyTables')).toEqual([
      'openTable 1@1 UNKNOWN 5',
      'openTable 2@2 UNKNOWN 5',
      'selectTableById 1@1 5',
      'switch Tables',
    ]);
  });

  it('requests its bounty jackpot, and shows the answer', () => {
    const { tell, act } = visit(TourneyLobbyScreen);
    expect(act('openJackpotInfo')).toEqual(['send <GetBountyJackpotInformation id="j3"/>']);
    expect(tell('<BountyJackpotInformation id="j3"/>')).toEqual(['showDialog DialogJackpotInfo']);
  });
});

describe('without an answer', () => {
  // A row from the player's own games, with the fields that the windfall lobby reads for leaving
  // and for opening a table.
  const game = { id: '7', tournamentId: '6', entriesId: ['1'] };

  // While the connection is only lost, nothing is sent and nothing may stay locked, since no
  // answer could unlock it. After the tournament has closed, leaving gives a message, but the
  // tables still open directly through the hub.
  it("a request that can't be sent locks nothing, and a closed tournament shows a message", () => {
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

  it.each([TourneyLobbyScreen, WindfallLobbyScreen])(
    '%o shows the lost connection above its dialog',
    Screen => {
      const { network, answer } = visit(Screen);
      network.connected = false;
      expect(answer('DialogRegistration', {})).toContain('showDialog DialogConnection');
    },
  );

  it.each([TourneyLobbyScreen, WindfallLobbyScreen])(
    '%o closes the registration dialog if the connection is lost before the answer',
    Screen => {
      const { network, answer } = visit(Screen);
      // Called twice: before the order a lost connection must leave the dialog open for the
      // player, after it the dialog must close.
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

  // Connected but not yet opened counts as not ready. The order isn't sent, and the input stays
  // free.
  it('a new connection accepts orders only after the current state has been loaded', () => {
    const { page, network, answer } = visit(TourneyLobbyScreen);
    network.opened = false;
    expect(answer('DialogRegistration', {})).toEqual(['showDialog DialogConnection']);
    expect(page.locked).toBe(false);
  });

  it.each([TourneyLobbyScreen, WindfallLobbyScreen])(
    '%o stops waiting for a table after some time',
    Screen => {
      const { page, act } = visit(Screen, ['123@7']);
      // The row matters only to the windfall. The tournament takes the table from `playerTables`.
      act(Screen === TourneyLobbyScreen ? 'openMyTables' : 'openTable', game);
      expect(page.locked).toBe(true);
      vi.advanceTimersByTime(15_000);
      expect(page.locked).toBe(false);
    },
  );

  it.each([TourneyLobbyScreen, WindfallLobbyScreen])(
    '%o unlocks the input after 15 s, and closes the registration dialog',
    Screen => {
      const { page, answer } = visit(Screen);
      answer('DialogRegistration', {});
      calls.length = 0;
      // After 15 s without an answer the lock ends. The dialog closes with it, so it can't be
      // confirmed a second time.
      vi.advanceTimersByTime(15_000);
      expect([page.locked, calls.includes('hideDialog DialogRegistration')]).toEqual([false, true]);
    },
  );
});

describe.each([TourneyLobbyScreen, WindfallLobbyScreen])('%o orders an entry once', Screen => {
  const order = ({ answer }: Visited) => answer('DialogRegistration', {});

  // Each case is something that could make the screen forget an order that is still without an
  // answer. After it, a second order must not go out.
  it.each<[string, (visited: Visited) => unknown]>([
    ['taps twice', () => {}],
    ['can use the input again after new details', ({ page }) => page.setWaiting('', false)],
    [
      'leaves the page and returns',
      ({ bar }) => {
        const screen = bar.parent as TourneyLobbyScreen;
        screen.stop();
        screen.start();
      },
    ],
    [
      'loses the connection',
      ({ network }) => {
        network.callEvent('connection_lost');
        network.callEvent('connection_established');
      },
    ],
  ])('when the player %s', (_what, happen) => {
    const visited = visit(Screen);
    // The callbacks never run, so nothing but the success message further down can free the order.
    visited.network.afterAnswers = () => {};
    Object.assign(visited.network, { balance: silent('update') });
    const first = orderIn(order(visited));
    happen(visited);
    // Unlocked by hand, so that the second attempt reaches the check for unanswered orders instead
    // of stopping at the locked input.
    visited.page.setWaiting('', false);
    const again = order(visited);
    expect([first, orderIn(again), again[0]]).toEqual([1, 0, ORDERED]);
    // The dialog must not open again either.
    expect(visited.act('register')).toEqual([ORDERED]);
    // The answer ends the wait, and the same player may then order another entry.
    visited.tell('<TournamentPlayerRegistered/>');
    visited.network.callEvent('refreshRegistered');
    expect(orderIn(order(visited))).toBe(1);
  });

  it('also after an error that may belong to another request', () => {
    const visited = visit(Screen);
    let answered = () => {};
    // Holds the callback back, as if other requests were still waiting. The error names no
    // request, so it unlocks the input but doesn't free the order yet.
    visited.network.afterAnswers = then => void (answered = then as () => void);
    const first = orderIn(order(visited));
    visited.tell(error('050'));
    expect([visited.page.locked, first, orderIn(order(visited))]).toEqual([false, 1, 0]);
    // Now every earlier request has its answer, so the error must have belonged to the order, and
    // a new one is sent.
    answered();
    expect(orderIn(order(visited))).toBe(1);
  });
});

describe('the lobby of a windfall', () => {
  const ORDER = { regType: 'BALANCE', entries: 2, password: '' };
  // The password stands before the number of entries. When it is empty, two spaces remain between
  // KIND and 2.
  const registered = (password: string) => [`registerTournamentPlayer 5 BALANCE KIND ${password} 2`];

  // The payment method and the 2 entries are given once. Each password after that repeats the same
  // order, and the password dialog closes only when the registration has worked.
  it('repeats an order with the password that the server requests, until it is correct', () => {
    const { tell, answer } = visit(WindfallLobbyScreen);
    expect(answer('DialogRegistration', ORDER)).toEqual(registered(''));
    expect(tell(error('022'))).toEqual(['hideDialog DialogRegistration', 'showDialog DialogPassword']);
    expect(answer('DialogPassword', { password: 'wrong' })).toEqual(registered('wrong'));
    expect(tell(error('023'))).toContain('updateDialog DialogPassword enabled');
    expect(answer('DialogPassword', { password: 'right' })).toEqual(registered('right'));
    expect(tell('<TournamentPlayerRegistered/>')).toContain('hideDialog DialogPassword');
  });

  it('keeps a password that the server requests before the order', () => {
    const { tell, answer } = visit(WindfallLobbyScreen);
    tell(error('022'));
    // No order exists yet, so the password is just kept and nothing is registered. The next order,
    // which has an empty password, takes it along.
    expect(answer('DialogPassword', { password: 'early' })).toEqual(['hideDialog DialogPassword']);
    expect(answer('DialogRegistration', ORDER)).toEqual(registered('early'));
  });

  it("unlocks the input if a tournament's lobby opens instead of a table", () => {
    const { page, act, tell } = visit(WindfallLobbyScreen);
    act('openTable', { id: '7', tournamentId: '6', entriesId: ['1'] });
    // The message has no `windfallId`, so the windfall lobby doesn't take it for its own and
    // changes to the other lobby. The wait for the table must end with that.
    expect(tell('<OpenTournamentLobby id="6"/>')).toContainEqual(expect.stringMatching(/^swap/));
    expect(page.locked).toBe(false);
  });

  it('ignores an error about a closed table, and continues', () => {
    const { network, tell, act } = visit(WindfallLobbyScreen);
    expect(tell(error('034'))).toEqual([]);
    // Offering the dialog needs no open connection, since the order is checked only when the
    // player confirms.
    network.opened = false;
    expect(act('register')).toEqual(['showDialog DialogRegistration']);
  });
});
