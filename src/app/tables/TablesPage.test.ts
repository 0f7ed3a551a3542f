// @vitest-environment happy-dom
import { readFileSync } from 'node:fs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QVTextEditor } from '../../controls/inputs/QVTextEditor';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCaller } from '../../core/events/EventCaller';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { InteractionNode } from '../../dialogs/layer/InteractionNode';
import { Dialog } from '../../dialogs/window/Dialog';
import { BackList } from '../../display/input/BackList';
import { FocusList } from '../../display/input/FocusList';
import { Hotkeys } from '../../display/input/Hotkeys';
import { letsTapPass } from '../../display/input/letTapPass';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Resolution } from '../../display/stage/Resolution';
import { Content } from '../../framework/components/Content';
import { useTestStage } from '../../framework/components/testStage';
import { holdServices, NetworkServices } from '../../services/NetworkServices';
import { NotificationManager } from '../../services/notices/NotificationManager';
import { AwardsManager } from '../../services/players/AwardsManager';
import { SessionService } from '../../services/session/SessionService';
import type { ActionTimerService } from '../../services/turns/ActionTimerService';
import { ConnectionMakers, type HubTable } from '../../sessions/hub/connections';
import { PokerNetworks } from '../../sessions/hub/PokerNetworks';
import { Orders } from '../../sessions/table/Orders';
import { WaitingTables } from '../../sessions/table/WaitingTables';
import type { IApplication } from '../../shell/pages/IApplication';
import { BackButton } from '../root/BackButton';
import { TableCall } from '../root/TableCall';
import { WaitingReasons } from '../root/WaitingReasons';
import { TablesSelector } from '../strip/TablesSelector';
import { BoostBuyIn } from './BoostBuyIn';
import { TablesPage } from './TablesPage';

class Table extends EventCaller {
  opened = true;
  connected = true;
  interrupted = false;
  closed = false;
  readonly details = { gameType: 'TEXAS_HOLDEM' };
  readonly status = { mySeat: 0, activeSeats: [] as number[], seatsInGame: [] as number[] };
  readonly actionTimer = Object.assign(new EventCaller(), {
    running: false,
    currentTime: 0,
    stopTime: 1e9,
    bankActive: false,
  });
  readonly requests = { actionLeaveTable: vi.fn() };
  readonly balance = { getTargetBalance: () => ({ waitForInit: () => new Promise(() => {}) }) };
  constructor(readonly tableId: string) {
    super();
  }
  enter() {}
  pause() {}
  resume() {}
  close() {
    this.closed = true;
  }
}

class Game extends InteractiveContainer {
  net: unknown;
  external: { makeCall(name: string): void } | undefined;
  active = false;
  closed = false;
  initialized = false;
  stateIsLoaded = false;
  readonly elements = new Map([['buttonGameLeft', new InteractiveContainer()]]);
  externalAction() {}
  updateTheme() {}
  clearDistributors() {}
  initialize() {
    this.initialized = this.stateIsLoaded = true;
    built.push((this.net as Table).tableId);
    this.callEvent('complete');
  }
}

const games: Game[] = [];
/** The tables that have been built, in that order. */
const built: string[] = [];
vi.stubGlobal('console', { ...console, log: () => undefined });
vi.mock('./controllers', () => ({
  createController: () => {
    games.push(new Game());
    return games.at(-1);
  },
}));

class Page extends TablesPage {
  protected override build() {
    this.addChild(
      Object.assign(new Content(), { name: 'gameContent' }),
      Object.assign(new InteractionNode(), { name: 'interaction' }),
    );
    this.walkChildren();
  }
  protected override recreateLayout() {}
}

let stage: ReturnType<typeof useTestStage>;
let hub: PokerNetworks;
const turns = new EventCaller();

beforeEach(() => {
  games.length = built.length = 0;
  vi.useFakeTimers();
  stage = useTestStage();
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
  vi.spyOn(Resolution, 'focus', 'get').mockReturnValue(new FocusList(stage));
  holdServices({
    awards: new AwardsManager(),
    notifications: new NotificationManager(),
    actionTimerService: turns as ActionTimerService,
  });
  ConnectionMakers.table.fill((_url, _session, id) => new Table(id) as unknown as HubTable);
  hub = new PokerNetworks(new SessionService());
  holdServices({ networks: hub, waitingTables: new WaitingTables() });
  NetworkServices.waitingTables.start();
});

/** The page shows the first of the given tables; the others are open behind it. One may have failed in the lobby. */
function show(ids: string, failed = '') {
  const strip = new TablesSelector();
  strip.configurate();
  const waits = new WaitingReasons();
  const application = {
    tablesSelector: strip,
    setWaiting: waits.set.bind(waits),
    notification: { hideNotification() {} },
    system: Object.assign(new EventCaller(), { hide() {} }),
  };
  const page = new Page();
  page.application = Object.assign(application, { currentPage: page }) as unknown as IApplication;
  Object.assign(stage, { addElement() {} });
  new TableCall(application as never, { toTables: id => hub.selectTableById(id) }).start();
  stage.addChild(page);
  const tables = [...ids].map(open);
  for (const table of tables) table.interrupted = table.tableId === failed;
  page.create();
  page.start();
  return { page, strip, waits, tables };
}

function open(id: string): Table {
  const table = hub.openTable(id) as unknown as Table;
  table.callEvent('open');
  return table;
}

it('sends the leave that comes from a replay, which has just locked the page', () => {
  const { tables } = show('1');
  games[0]!.external!.makeCall('closePrepare');
  games[0]!.callEvent('action', { action: 'leaveTable' });
  expect(tables[0]!.requests.actionLeaveTable).toHaveBeenCalled();
});

it('shows a table that was given up while the player was in the lobby: it says so itself', () => {
  const { strip, tables } = show('123', '1');
  strip.select(tables[2] as unknown as HubTable);
  expect([games.length, strip.size, strip.selectedIndex]).toEqual([3, 3, 2]);
});

it.each([
  ['gameActiveButton1', null, false, true],
  ['gameActiveButton1', {}, false, false],
  ['gameActiveButton1', {}, true, true],
  ['coreMainAction', null, false, false],
])('a table that takes no keys keeps %s from the browser, unless he writes (%j; Alt: %s)', (...row) => {
  const [action, focus, altKey, keeps] = row;
  show('1');
  games[0]!.clickable = false;
  Resolution.stage.focus = focus as never;
  const preventDefault = vi.fn();
  Hotkeys.status.callEvent('hotkey', { action, key: { altKey }, preventDefault });
  expect(preventDefault.mock.calls.length > 0).toBe(keeps);
});

it.each([
  ['drops the one that closes before it has opened', false, ['1']],
  ['shows the one that opens closed, with its reason', true, ['2', '1']],
])('waits for a table that is still opening, and %s', (_what, opens, ids) => {
  const late = hub.openTable('2') as unknown as Table;
  late.opened = false;
  show('1');
  expect(games).toEqual([]);
  late.close();
  late.opened = opens;
  late.callEvent(opens ? 'open' : 'close');
  expect([games.length, hub.tables.map(({ tableId }) => tableId)]).toEqual([ids.length, ids]);
});

const arrive = (table: Table) => {
  table.opened = true;
  table.callEvent('open');
};

describe('with several tables', () => {
  beforeEach(() => AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'false'));

  const openLate = (id: string) => Object.assign(hub.openTable(id)!, { opened: false }) as unknown as Table;

  it('is there with the selected one; the others are built behind it, the most urgent first, or when they are picked', () => {
    const late = ['8', '9'].map(openLate);
    open('1');
    hub.front.put(hub.tables[2]!);
    const { page, strip, tables } = show('2345');
    tables[2]!.actionTimer.running = true;
    const build = (act: () => unknown, ms = 0) => {
      act();
      vi.advanceTimersByTime(ms);
      return [built.join(''), strip.selectable && !page['_locks'].any];
    };
    const touch = (type: string) => () => Resolution.stage.callEvent(type);
    expect([
      build(touch('mouseDown'), 900),
      build(touch('mouseUp'), 700),
      build(() => arrive(late[0]!)),
      build(() => (page.positions = 1.5)),
      build(() => (late[1]!.close(), late[1]!.callEvent('close')), 1000),
    ]).toEqual([
      ['1', true],
      ['14', true],
      ['14', true],
      ['142', true],
      ['142835', true],
    ]);
    expect(hub.tables.map(({ tableId }) => tableId).join('')).toBe('812345');
  });

  it('waits for a silent one no longer than two seconds when another is open', () => {
    const late = openLate('9');
    hub.front.clear();
    hub.chooseTable(late as unknown as HubTable);
    const { strip, tables } = show('12');
    const seen = [1500, 1000].map(ms => (vi.advanceTimersByTime(ms), built[0]));
    expect([...seen, strip.selectedTable]).toEqual([undefined, '1', tables[0]]);
    arrive(late);
    expect(strip.selectedTable).toBe(late);
  });

  it('brings the one forward that was selected before it had opened', () => {
    const { strip } = show('12');
    const late = openLate('3');
    hub.selectTableById('3');
    expect(strip.selectedTable?.tableId).toBe('1');
    arrive(late);
    expect(strip.selectedTable?.tableId).toBe('3');
  });
});

it("what lies on a turn's buttons goes once, in its last seconds, and a late tap presses none of them", () => {
  const { strip, tables } = show('1');
  const letTapPass = vi.fn();
  Object.assign(games[0]!, { interaction: new InteractionNode(), actionsManager: { letTapPass } });
  Object.assign(tables[0]!.actionTimer, { running: true, stopTime: performance.now() + 6000 });
  Resolution.back.add(strip);
  const menu = (ms: number) => {
    vi.advanceTimersByTime(ms);
    return [Resolution.back.size, letTapPass.mock.calls.length];
  };
  const seen = [menu(750), menu(500)];
  Resolution.back.add(strip);
  seen.push(menu(500));
  // The time bank.
  tables[0]!.actionTimer.stopTime += 10_000;
  seen.push(menu(5000), menu(5000));
  expect(seen).toEqual([
    [1, 0],
    [0, 1],
    [1, 1],
    [1, 1],
    [0, 2],
  ]);
});

class Question extends Dialog {
  override get id() {
    return 'DialogBuyChips';
  }
}

it.each<[string, (tables: Table[], strip: TablesSelector) => unknown, boolean, number?]>([
  ['opens the session options', () => {}, true],
  ['opens nothing while the player still taps to come there', () => {}, false, 500],
  [
    'opens nothing for longer where he comes to a turn',
    ([table], strip) => {
      table!.actionTimer.running = true;
      strip.tableMode = true;
      vi.advanceTimersByTime(1500);
    },
    false,
  ],
  ['opens nothing over a question', () => Resolution.back.add(new Question()), false],
  [
    'does not open them anew when they have just made way for a turn',
    ([table]) => {
      table!.actionTimer.running = true;
      vi.advanceTimersByTime(500);
    },
    false,
  ],
])('a tap on the mini table in front %s', (_what, prepare, opens, pause = 1500) => {
  const { strip, tables } = show('12');
  vi.spyOn(hub, 'lobby', 'get').mockReturnValue({ connected: true } as never);
  const open = vi.spyOn(strip as unknown as { openPanel(): void }, 'openPanel').mockReturnValue();
  vi.advanceTimersByTime(pause);
  prepare(tables, strip);
  const front = strip['_tables'].find(({ network }) => network === strip.selectedTable);
  front!.callEvent('mouseClick');
  expect(open.mock.calls.length > 0).toBe(opens);
});

it("no late letter presses the strip or a turn's buttons when a phone's keyboard has gone by itself", () => {
  vi.spyOn(AppInfo, 'handheld', 'get').mockReturnValue(true);
  const { page, strip, tables } = show('12');
  const letTapPass = vi.fn();
  for (const game of games) Object.assign(game, { actionsManager: { letTapPass } });
  Object.assign(games[0]!, { interaction: new InteractionNode() });
  Object.assign(tables[0]!.actionTimer, { running: true, stopTime: performance.now() + 5200 });
  const editor = (Resolution.stage.focus = new QVTextEditor());
  vi.spyOn(editor, 'unfocus').mockImplementation(() => void (Resolution.stage.focus = null));
  const taken = () => [0, 900, 200].map(ms => (vi.advanceTimersByTime(ms), strip.takesTouch));
  // It makes way for the turn.
  vi.advanceTimersByTime(250);
  const seen = [taken()];
  // The player is led away from what he wrote.
  vi.spyOn(QVTextEditor, 'leaveHidden').mockReturnValueOnce(true);
  page.selectedIndex = 1;
  seen.push(taken());
  expect(seen).toEqual(Array(2).fill([false, false, true]));
  expect(letTapPass.mock.calls).toEqual([['controlsArea', 0.8], ...Array(2).fill(['controlsArea', 1])]);
});

const close = (index: number) => {
  games[index]!.closed = true;
  games[index]!.external!.makeCall('closeWindow');
};

describe('a table that waits for the player', () => {
  beforeEach(() => AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true'));

  const arrive = (index: number) => {
    hub.front.put(hub.tables[index]!);
    hub.callEvent('select');
  };

  /** The player does, by whatever way. */
  const choose = (index: number) => {
    NetworkServices.waitingTables.choose();
    arrive(index);
  };

  /** Which table has come to the front after a while. */
  function front(strip: TablesSelector, time = 2500): string | undefined {
    vi.advanceTimersByTime(time);
    // Slides stand still here.
    arrive(strip.selectedIndex);
    vi.advanceTimersByTime(500);
    return strip.selectedTable?.tableId;
  }

  it('comes to the front, also if its turn began before the page', () => {
    const { page, strip, tables } = show('12');
    page.stop();
    tables[1]!.actionTimer.running = true;
    expect(front(strip)).toBe('1');
    page.start();
    expect(front(strip)).toBe('2');
  });

  it.each([
    [10_000, 600],
    [2000, 400],
    [NaN, 600],
  ])('with %s ms left takes touches %s ms after it stands in front', (timeLeft, time) => {
    const { page, tables } = show('12');
    Object.assign(tables[1]!.actionTimer, { running: true, stopTime: performance.now() + timeLeft });
    choose(1);
    page.selectedIndex = 1;
    const taken = [time - 10, 10].map(ms => (vi.advanceTimersByTime(ms), games[1]!.takesTouch));
    expect(taken).toEqual([false, true]);
  });

  it('comes to who taps without a pause only when the turn would be lost', () => {
    const { strip, tables } = show('12');
    NetworkServices.waitingTables.busyUntil = performance.now() + 5000;
    hurry(tables, { 1: 5.5 });
    expect([front(strip, 700), front(strip, 700)]).toEqual(['1', '2']);
  });

  it('takes nothing from who taps on as it comes before his finger has rested', () => {
    const { page, tables } = show('12');
    const tap = (ms: number) => {
      for (const type of ['mouseDown', 'mouseUp']) Resolution.stage.callEvent(type);
      vi.advanceTimersByTime(ms);
    };
    hurry(tables, { 1: 5 });
    for (let count = 0; count < 4; count++) tap(250);
    page.selectedIndex = 1;
    const taken = [250, 250, 250, 200, 600].map(ms => (tap(ms), games[1]!.takesTouch));
    expect(taken).toEqual([false, false, false, false, true]);
  });

  it('takes nothing from who taps on in the rhythm in which he steps through a replay, which has made way for his turn', () => {
    const { page, tables } = show('1');
    hurry(tables, { 0: 5 });
    const tap = (ms: number) => {
      for (const type of ['mouseDown', 'mouseUp']) Resolution.stage.callEvent(type);
      vi.advanceTimersByTime(ms);
    };
    tap(300);
    page['_deck'].call(true);
    page['_deck'].show(0);
    const slider = { name: 'betSlider', parent: { parent: null } };
    const passes = () => letsTapPass(games[0]!, performance.now(), slider) || !games[0]!.takesTouch;
    const passed = [450, 450, 450, 450, 800].map(ms => (tap(ms), passes()));
    expect(passed).toEqual([true, true, true, true, false]);
  });

  it('takes the taps of who keeps on tapping its buttons before the turn is lost', () => {
    const { page, tables } = show('12');
    const tap = () => {
      for (const type of ['mouseDown', 'mouseUp']) Resolution.stage.callEvent(type);
      vi.advanceTimersByTime(250);
    };
    hurry(tables, { 1: 5 });
    for (let count = 0; count < 4; count++) tap();
    page.selectedIndex = 1;
    for (let count = 0; count < 5; count++) tap();
    expect([games[1]!.takesTouch, tables[1]!.actionTimer.stopTime - performance.now()]).toEqual([true, 2750]);
  });

  it.each([
    ['builds no other under his finger while he plays the last seconds of his own turn', { 0: 4 }],
    [
      'lets none come from under his finger for a turn that he can not play, as it has no line',
      { 1: 8, 2: 60 },
    ],
  ])('%s', (_what, turns) => {
    const { strip, tables } = show('123');
    tables[1]!.connected = false;
    hurry(tables, turns);
    for (let second = 0; second < 6; second++) {
      Resolution.stage.callEvent('mouseDown');
      vi.advanceTimersByTime(1000);
    }
    expect([built, strip.selectedTable]).toEqual([['1'], tables[0]]);
  });

  it('takes no tap in its first moment from who comes from the lobby, where other buttons lay', () => {
    const { page, strip, tables } = show('1');
    page.stop();
    hurry(tables, { 0: 12 });
    page.start();
    const taken = [0, 600].map(ms => {
      vi.advanceTimersByTime(ms);
      return [games[0]!.takesTouch, strip.takesTouch];
    });
    expect(taken).toEqual([
      [false, false],
      [true, true],
    ]);
  });

  it('takes a tap at once on what an answer is chosen with: none must go out without the choice', () => {
    const { page } = show('12');
    choose(1);
    page.selectedIndex = 1;
    const configs = `${import.meta.dirname}/../../../resources/configs/com/config.`;
    const dialogs = ['payments', 'results'].map(name => readFileSync(`${configs}${name}.xml`, 'utf8')).join();
    const choices = dialogs.matchAll(/name="(\w+)"[^>]* (?:selectable="true"|style="stepper")/g);
    const names = ['buttonAccept', 'betSlider', ...new Set([...choices].map(([, name]) => name!))];
    const passes = (name: string) =>
      letsTapPass(games[1]!, performance.now(), { name, parent: { parent: null } });
    expect(names).toContain('rebuyList');
    expect(names.filter(passes)).toEqual(['buttonAccept']);
  });

  it('waits until the player has answered at the one before, and does not call back who leaves it', () => {
    const { strip, tables } = show('123');
    const [first, second, third] = tables.map(({ actionTimer }) => actionTimer);
    Object.assign(first!, { running: true, stopTime: 90_000 });
    Object.assign(second!, { running: true, stopTime: 80_000 });
    Object.assign(third!, { running: true, stopTime: 70_000 });
    expect(front(strip)).toBe('1');
    first!.running = false;
    expect(front(strip)).toBe('3');
    third!.running = false;
    expect(front(strip)).toBe('2');
    vi.advanceTimersByTime(500);
    choose(0);
    expect(front(strip)).toBe('1');
  });

  /** Their turns run from now on, and end so many seconds later. */
  const hurry = (tables: Table[], ends: Record<number, number>) => {
    for (const [index, seconds] of Object.entries(ends)) {
      const stopTime = performance.now() + 1000 * seconds;
      Object.assign(tables[Number(index)]!.actionTimer, { running: true, stopTime });
    }
  };

  const openMenu = (page: ReturnType<typeof show>['page']) => {
    const setMenu = (open: boolean) => Object.assign(page.application, { covered: open, inMenu: open });
    Object.assign(page.application, { system: { hide: () => setMenu(false) } });
    setMenu(true);
  };

  it('leads back to a turn over which he had opened the menu again', () => {
    const { page, strip, tables } = show('12');
    const seen = [8, 4.5].map((seconds, index) => {
      openMenu(page);
      hurry(tables, { [index]: seconds });
      return [front(strip, 2200), page.application.covered];
    });
    tables[1]!.actionTimer.running = false;
    expect([...seen, front(strip, 500)]).toEqual([['1', false], ['2', false], '1']);
  });

  it('closes the menu once for each turn', () => {
    const { page, strip, tables } = show('123');
    hurry(tables, { 1: 5.8, 2: 5.9 });
    const covered = [1, 2, 3].map(() => {
      openMenu(page);
      front(strip, 500);
      const { covered } = page.application;
      // He sees the turn.
      vi.advanceTimersByTime(1200);
      return covered;
    });
    expect(covered).toEqual([false, false, true]);
  });

  it('leaves the menu to who opens it over the last seconds of his turn', () => {
    const { page, tables } = show('1');
    hurry(tables, { 0: 5.5 });
    vi.advanceTimersByTime(1000);
    openMenu(page);
    vi.advanceTimersByTime(3000);
    expect(page.application.covered).toBe(true);
  });

  it('closes the menu again in its own last seconds if it had called sooner, as another ended with it', () => {
    const { page, strip, tables } = show('123');
    openMenu(page);
    hurry(tables, { 1: 12, 2: 12.2 });
    const seen = [front(strip, 4000)];
    openMenu(page);
    tables[2]!.connected = false;
    for (const ms of [500, 1000]) {
      front(strip, ms);
      seen.push(String(page.application.covered));
    }
    expect(seen).toEqual(['2', 'true', 'false']);
  });

  it('comes the sooner, the more turns end together', () => {
    const { page, strip, tables } = show('1234');
    openMenu(page);
    hurry(tables, { 1: 14, 2: 14, 3: 14 });
    const seen = [front(strip, 1000), front(strip, 1000)];
    // Who opens it again after the first has yet to see the others.
    for (const index of [1, 2]) {
      tables[index]!.actionTimer.running = false;
      openMenu(page);
      seen.push(front(strip));
    }
    expect(seen).toEqual(['1', '2', '3', '4']);
  });

  it('takes nobody from his own turn, also when of two others only one can still be played', () => {
    const { strip, tables } = show('123');
    hurry(tables, { 0: 12, 1: 5, 2: 5 });
    expect([front(strip, 2000), front(strip, 500)]).toEqual(['1', '1']);
  });

  it('comes in its last seconds when the one in front has a turn, but no line', () => {
    const { strip, tables } = show('12');
    tables[0]!.connected = false;
    hurry(tables, { 0: 7, 1: 9 });
    expect([front(strip, 500), front(strip, 2500)]).toEqual(['1', '2']);
  });

  describe('while the player pays at the one in front', () => {
    const pay = (index: number) => {
      const paying = { isDialogOpened: (id: string) => id === 'DialogRebuy', hideDialog() {} };
      Object.assign(games[index]!, { interaction: paying });
    };

    it.each([
      ['', {}],
      [', even if the player pays instead of playing his turn', { 0: 60 }],
    ])('comes only in its last seconds, and leads back to the payment%s', (_more, own) => {
      const { strip, tables } = show('123');
      pay(0);
      hurry(tables, { ...own, 1: 15, 2: 12 });
      const seen = [front(strip), front(strip, 3500)];
      for (const index of [2, 1]) {
        tables[index]!.actionTimer.running = false;
        seen.push(front(strip, 500));
      }
      expect(seen).toEqual(['1', '3', '2', '1']);
    });

    it.each<[string, string, number | undefined, object]>([
      ['to his payment', 'is over', undefined, { status: {} }],
      ['to his payment', 'has lost its line', undefined, { connected: false }],
      ['to what he is asked there', 'is over', 60_000, { status: {} }],
    ])('does not lead back %s before his hand at another one %s', (_what, _how, time, change) => {
      const { strip, tables } = show('12');
      pay(0);
      const buyIn = time && { startTime: performance.now(), time };
      Object.assign(tables[0]!, { orders: new Orders(), buyIn });
      hurry(tables, { 1: 5 });
      const { actionTimer, status } = tables[1]!;
      Object.assign(status, { meInGame: true });
      const seen = [front(strip, 500)];
      actionTimer.running = false;
      seen.push(front(strip));
      Object.assign(tables[1]!, change);
      expect([...seen, front(strip, 4000)]).toEqual(['2', '2', '1']);
    });

    it.each<[string, number[], object, number, string]>([
      ['leaves who is all-in with his hand until the last seconds', [0, 20, 20], {}, 0, '1'],
      ['leaves who has called an all-in there as long', [20, 0, 0], {}, 0, '1'],
      ['takes who may still bet from his hand at once', [20, 0, 20], {}, 0, '2'],
      ['leaves who has called the last bet there', [20, 20], { dealingState: 'river' }, 0, '1'],
      ['leaves who has won there', [40, 20], { showWinners: true }, 0, '1'],
      [
        'leaves who has agreed to run it twice there while others choose',
        [0, 20],
        { showWinners: true, activeSeats: [1] },
        0,
        '1',
      ],
      [
        'leaves who is asked how often to run it there no longer than that',
        [0, 20],
        { showWinners: true, activeSeats: [0] },
        14,
        '1',
      ],
    ])('%s', (_what, stacks, status, asked, expected) => {
      const { strip, tables } = show('12');
      const seat = stacks.map(stackSize => ({ playerInfo: { chips: { stackSize } } }));
      Object.assign(tables[0]!.status, { meInGame: true, seatsInGame: [...stacks.keys()], ...status });
      Object.assign(tables[0]!, { gameState: { seats: { seat } } });
      hurry(tables, asked ? { 0: asked, 1: 15 } : { 1: 15 });
      expect([front(strip, 8000), front(strip, 1500)]).toEqual([expected, '2']);
    });

    it('does not lead back once he has chosen a table himself', () => {
      const { strip, tables } = show('123');
      pay(0);
      hurry(tables, { 1: 5 });
      const seen = [front(strip, 500)];
      choose(2);
      tables[1]!.actionTimer.running = false;
      expect([...seen, front(strip)]).toEqual(['2', '3']);
    });

    it.each([
      ['he turns to another himself', true, () => choose(1)],
      [
        'he follows a call himself',
        false,
        () => {
          NetworkServices.waitingTables.choose(true);
          arrive(1);
        },
      ],
      ['the table closes', true, () => close(0)],
      [
        'a turn there is in its last seconds',
        true,
        ({ tables }: ReturnType<typeof show>) =>
          Object.assign(tables[0]!.actionTimer, { running: true, stopTime: performance.now() + 4000 }),
      ],
      ['one behind closes', false, () => close(1)],
      [
        'he is called away',
        false,
        ({ strip, tables }: ReturnType<typeof show>) => {
          hurry(tables, { 2: 5 });
          expect(front(strip, 500)).toBe('3');
        },
      ],
    ])('for a fast-fold entry: if %s, that ends: %s', (_why, ends, go) => {
      const shown = show('123');
      games[0]!.external!.makeCall('boostBuyChips');
      const cancel = vi.spyOn(BoostBuyIn.prototype, 'cancel').mockClear();
      go(shown);
      vi.advanceTimersByTime(600);
      expect(cancel.mock.calls.length > 0).toBe(ends);
    });
  });

  it('comes back if its turn had just begun when the player left, and once more before it is too late', () => {
    const { strip, tables } = show('12');
    hurry(tables, { 0: 15 });
    vi.advanceTimersByTime(500);
    choose(1);
    const seen = [front(strip)];
    vi.advanceTimersByTime(1500);
    for (const ms of [0, 7000, 0]) {
      choose(1);
      vi.advanceTimersByTime(ms);
      seen.push(front(strip));
    }
    expect(seen).toEqual(['1', '2', '1', '2']);
  });

  it('is no news to who leaves the tables in its last seconds', () => {
    const { tables } = show('12');
    hurry(tables, { 0: 6, 1: 21 });
    vi.advanceTimersByTime(1000);
    NetworkServices.waitingTables.leave(NetworkServices.networks.selectedTable, performance.now());
    const told = NetworkServices.waitingTables.look().filter(({ isNews }) => isNews);
    expect(told.map(({ table }) => table)).toEqual([tables[1]]);
  });

  it('comes after one that was left with less time', () => {
    const { strip, tables } = show('123');
    hurry(tables, { 0: 12 });
    vi.advanceTimersByTime(1500);
    choose(1);
    hurry(tables, { 2: 15 });
    expect(front(strip)).toBe('1');
  });

  it('leaves who chooses a table himself there until another turn begins, or it is almost too late', () => {
    const { strip, tables } = show('1234');
    hurry(tables, { 0: 15 });
    vi.advanceTimersByTime(1000);
    hurry(tables, { 1: 20 });
    choose(2);
    const seen = [front(strip), front(strip)];
    hurry(tables, { 3: 25 });
    seen.push(front(strip));
    expect(seen).toEqual(['3', '3', '1']);
  });

  it('leaves who has just chosen a table there for longer when a turn with much time begins', () => {
    const { strip, tables } = show('12');
    choose(1);
    hurry(tables, { 0: 45 });
    expect([front(strip), front(strip), front(strip, 5000)]).toEqual(['2', '2', '1']);
  });

  it('lets a more urgent one go first that has its line back a little later', () => {
    const { strip, tables } = show('123');
    const lines = (...connected: boolean[]) => {
      tables.forEach((table, index) => (table.connected = connected[index]!));
      return front(strip, 500);
    };
    hurry(tables, { 1: 13, 2: 9 });
    expect([lines(false, false, false), lines(true, true, false), lines(true, true, true)]).toEqual([
      '1',
      '1',
      '3',
    ]);
  });

  it.each([
    ['comes after an add-on that ends well before its turn', 4, ['1', '2']],
    ['comes in its last seconds while an add-on is offered', 60, ['1', '2']],
  ])('%s', (_what, seconds, seen) => {
    const { strip, tables } = show('12');
    const tiBreak = { active: true, isAddon: true, periodTo: performance.now() + 1000 * seconds };
    Object.assign(tables[0]!, {
      details: { gameType: 'TEXAS_HOLDEM', tiBreak, tiAddon: { count: 1 } },
      orders: new Orders(),
      serverTime: { runtimeOffset: 0 },
    });
    hurry(tables, { 1: 11 });
    expect([front(strip), front(strip, 4000)]).toEqual(seen);
  });

  it('follows the one that is closed, wherever it stands', () => {
    const { strip, tables } = show('1234');
    hurry(tables, { 2: 12, 3: 3 });
    close(0);
    expect(strip.selectedTable).toBe(tables[3]);
  });
});

it('calls back from another table to a turn that ran behind the menu', () => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { page, strip, tables } = show('12');
  Object.assign(page.application, { covered: true });
  tables[0]!.actionTimer.running = true;
  vi.advanceTimersByTime(500);
  strip.selectedIndex = page.selectedIndex = 1;
  Object.assign(page.application, { covered: false });
  vi.advanceTimersByTime(500);
  expect(strip.selectedTable).toBe(tables[0]);
});

it.each<[string, number, { inMenu?: boolean; connected?: boolean; ownTime?: number }, unknown[]]>([
  ['the table below it', 0, {}, [true, false, '1']],
  ['another table', 1, {}, [true, false, '2']],
  ['another table, also while one runs below it', 1, { ownTime: 12_000 }, [true, false, '2']],
  ['another table, unless something is open in it', 1, { inMenu: false }, [true, true, '1']],
  ['another table, unless that has no line', 1, { connected: false }, [true, true, '1']],
])(
  'the menu makes way for the last seconds of a turn at %s',
  (_where, index, { inMenu = true, connected = true, ownTime }, seen) => {
    AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
    const { page, strip, tables } = show('12');
    const hide = () => void Object.assign(page.application, { covered: false, inMenu: false });
    Object.assign(page.application, { covered: true, inMenu, system: { hide } });
    tables[index]!.connected = connected;
    if (ownTime)
      Object.assign(tables[0]!.actionTimer, { running: true, stopTime: performance.now() + ownTime });
    Object.assign(tables[index]!.actionTimer, { running: true, stopTime: performance.now() + 8000 });
    const covered = [1500, 2500].map(ms => (vi.advanceTimersByTime(ms), page.application.covered));
    expect([...covered, strip.selectedTable?.tableId]).toEqual(seen);
  },
);

it('the menu makes way for a question below it, but stays when the player opens it again', () => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { page, tables } = show('1');
  const setMenu = (open: boolean) => Object.assign(page.application, { covered: open, inMenu: open });
  Object.assign(page.application, { system: { hide: () => setMenu(false) } });
  Object.assign(tables[0]!, { orders: new Orders(), buyIn: { startTime: performance.now(), time: 8000 } });
  const seen = [2500, 1000].map(ms => {
    setMenu(true);
    vi.advanceTimersByTime(ms);
    const now = [page.application.covered, games[0]!.takesTouch];
    vi.advanceTimersByTime(600);
    return now;
  });
  expect(seen).toEqual([
    [false, false],
    [true, true],
  ]);
});

it.each([
  ['the menu, which makes way for his turn', 0, 700],
  ['what he had before him when another table came', 1, 500],
])('a way back that was meant for %s leads nobody away from it', (_what, index, time) => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { page, strip, tables } = show('12');
  const { application } = page;
  const hide = () => void Object.assign(application, { covered: false, inMenu: false });
  Object.assign(application, { covered: !index, inMenu: !index, system: { hide } });
  const button = new BackButton(application as never, {} as never);
  Object.assign(tables[index]!.actionTimer, { running: true, stopTime: performance.now() + 5200 });
  vi.advanceTimersByTime(250);
  expect([application.covered, strip.selectedIndex]).toEqual([false, index]);
  page.selectedIndex = index;
  const passes = [0, time, 1200].map(ms => (vi.advanceTimersByTime(ms), button.close()));
  expect(passes).toEqual([true, true, false]);
});

it('a replay ends for the last seconds of a turn at its own table', () => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { page, tables } = show('1');
  const replay = page['_replay']!;
  const back = vi.spyOn(replay, 'backToGame').mockReturnValue();
  vi.spyOn(replay, 'table', 'get').mockReturnValue(page['_deck'].shown);
  Object.assign(tables[0]!.actionTimer, { running: true, stopTime: performance.now() + 8000 });
  const ended = [1500, 1000].map(ms => (vi.advanceTimersByTime(ms), back.mock.calls.length > 0));
  expect(ended).toEqual([false, true]);
});

it.each([
  ['leaves the player time for what he has just opened', true, ['1', '2']],
  ['does not wait for what is open at a table behind', false, ['2', '2']],
])('%s', (_what, isReached, expected) => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { strip, tables } = show('12');
  Resolution.focus.reaches = () => isReached;
  Resolution.back.add({ temporary: true, back() {} });
  Resolution.stage.callEvent('mouseUp');
  Object.assign(tables[1]!.actionTimer, { running: true, stopTime: performance.now() + 60_000 });
  const seen = [4000, 3000].map(ms => (vi.advanceTimersByTime(ms), strip.selectedTable?.tableId));
  expect(seen).toEqual(expected);
});

it('comes forward neither under a finger nor between two taps', () => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { strip, tables } = show('12');
  tables[1]!.actionTimer.running = true;
  const touch = (type: string, ms: number) => {
    Resolution.stage.callEvent(type);
    vi.advanceTimersByTime(ms);
    return strip.selectedTable?.tableId;
  };
  const touches = [touch('mouseDown', 900), touch('mouseUp', 300), touch('mouseDown', 300)];
  expect([...touches, touch('mouseUp', 700)]).toEqual(['1', '1', '1', '2']);
});

it.each([
  ['waits for a pause of who writes into a field', 60_000, ['1', '1', '1', '2']],
  ['waits for none in the last seconds of a turn', 6600, ['1', '1', '2', '2']],
])('%s', (_what, timeLeft, expected) => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { page, strip, tables } = show('12');
  Object.assign(tables[1]!.actionTimer, { running: true, stopTime: performance.now() + timeLeft });
  Resolution.stage.focus = page;
  const seen = [500, 500, 500, 1000].map(ms => {
    window.dispatchEvent(new KeyboardEvent('keydown', { key: '2', code: 'Digit2' }));
    vi.advanceTimersByTime(ms);
    return strip.selectedTable?.tableId;
  });
  expect(seen).toEqual(expected);
});

it('who writes as a table comes goes on writing until that takes touches, and he pauses', () => {
  vi.spyOn(AppInfo, 'handheld', 'get').mockReturnValue(false);
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { page, tables } = show('12');
  const editor = games[0]!.addChild(new QVTextEditor());
  editor.focus();
  Resolution.stage.focus = editor;
  // The chat closes.
  Resolution.back.add({ temporary: true, back: () => editor.unfocus() });
  Object.assign(tables[1]!.actionTimer, { running: true, stopTime: performance.now() + 5000 });
  vi.advanceTimersByTime(250);
  page['_switcher']!.selectedIndex = 1;
  const seen = [500, 500, 500, 1000].map(ms => {
    window.dispatchEvent(new KeyboardEvent('keydown', { key: 'a', code: 'KeyA' }));
    vi.advanceTimersByTime(ms);
    return [games[1]!.takesTouch, editor.focused];
  });
  expect(seen).toEqual([
    [false, true],
    [true, true],
    [true, true],
    [true, false],
  ]);
});

it.each([
  ['not for others', 'KeyA', false, false],
  ['only a moment once they are complete', 'Digit2', true, false],
  ['only a moment also after the cursor has made way for them', 'Digit2', true, true],
])('waits for the keys that mean something, but %s', (_what, next, altKey, writes) => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { page, strip, tables } = show('12');
  tables[1]!.actionTimer.running = true;
  const press = (code: string, how: KeyboardEventInit) => {
    window.dispatchEvent(new KeyboardEvent('keydown', { code, ...how }));
    Resolution.stage.focus = null;
    vi.advanceTimersByTime(900);
    return strip.selectedTable?.tableId;
  };
  if (writes) Resolution.stage.focus = page;
  expect([press('AltLeft', { key: 'Alt', altKey: true }), press(next, { key: '2', altKey })]).toEqual([
    '1',
    '2',
  ]);
});

it.each([
  ['sits in a tournament that the list of games lacks', { mySeat: 0 }],
  ['has just taken a seat', { mySeat: -1, isTakingSeat: true }],
])('asks before the log-out who %s', async (_who, status) => {
  const { page, tables } = show('1');
  Object.assign(tables[0]!.status, status);
  const lobby = { connected: false, myGames: { hasActive: false, tablesActive: 0 } };
  vi.spyOn(hub, 'lobby', 'get').mockReturnValue(lobby as never);
  const ask = vi.spyOn(InteractionNode.prototype, 'showDialog').mockReturnValueOnce(true);
  await page.askToLogOut();
  expect(ask).toHaveBeenCalledOnce();
  ask.mockRestore();
});

it('leaves the call to the strip while something lies over the table', () => {
  const { page } = show('1');
  const heard = [true, false].map(covered => {
    Object.assign(page.application, { covered });
    // The next one may be meant for the table already.
    Resolution.stage.callEvent('mouseDown');
    vi.advanceTimersByTime(250);
    return games[0]!.active;
  });
  expect(heard).toEqual([false, true]);
});

describe('a table that closes', () => {
  const shown = () => games.flatMap(({ visible }, index) => (visible ? [index + 1] : []));

  it('lets the slide go on to the table that needs the player', () => {
    const { strip, tables } = show('123');
    strip.select(tables[2] as unknown as HubTable);
    close(0);
    vi.advanceTimersByTime(600);
    expect([hub.selectedTable, strip.selectedTable, shown()]).toEqual([tables[2], tables[2], [3]]);
  });

  it('makes way for a turn that began meanwhile', () => {
    AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
    const { page, strip, tables } = show('123');
    close(0);
    tables[2]!.actionTimer.running = true;
    turns.callEvent('switch', '3');
    expect(strip.selectedTable).toBe(tables[1]);
    vi.advanceTimersByTime(800);
    expect(strip.selectedTable).toBe(tables[2]);
    // A tap that was meant for the table before presses none of its buttons, which show it.
    page.selectedIndex = 1;
    const { takesTouch, elements } = games[2]!;
    const button = elements.get('buttonGameLeft')!;
    expect([takesTouch, button.alpha]).toEqual([false, expect.closeTo(0.35)]);
    vi.advanceTimersByTime(300);
    // What a touch that came too early ends with.
    page.selectedIndex = 1;
    vi.advanceTimersByTime(300);
    expect([games[2]!.takesTouch, button.alpha]).toEqual([true, 1]);
  });

  it('may be that of a tournament that is over for the player, who has read how, and is elsewhere', () => {
    const { tables } = show('1234');
    for (const index of [0, 1, 2]) Object.assign(tables[index]!.status, { meRanked: true });
    Object.assign(tables[2]!, { unseenResult: {} });
    vi.advanceTimersByTime(1000);
    expect(hub.tables.map(({ tableId }) => tableId)).toEqual(['1', '3', '4']);
  });

  it('locks nothing when another has opened since it was the last', () => {
    const { waits } = show('1');
    games[0]!.external!.makeCall('closePrepare');
    expect(waits.locked).toBe(true);
    open('2');
    close(0);
    expect(waits.locked).toBe(false);
  });

  it('stays without a line, if it is the last one, until another opens', () => {
    const { page, strip, tables, waits } = show('1');
    const left = vi.fn();
    page.addEvent('switch', left);
    const recovery = vi.spyOn(hub, 'connectionRecoveryState', 'get').mockReturnValue(true);
    tables[0]!.status.mySeat = -1;
    const next = Object.assign(hub.openTable('2@1')!, { opened: false, entryId: '1' }) as unknown as Table;
    games[0]!.external!.makeCall('closePrepare');
    close(0);
    vi.advanceTimersByTime(1000);
    expect([waits.locked, left.mock.calls]).toEqual([false, []]);
    arrive(next);
    vi.advanceTimersByTime(1500);
    expect([hub.tables, strip.selectedTable, page.shown, page['_locks'].any]).toEqual([
      [next],
      next,
      next,
      false,
    ]);
    recovery.mockRestore();
  });

  it('has the one that is still opening bring the page back', () => {
    show('1');
    const next = hub.openTable('2');
    const ordered = vi.fn();
    hub.addEvent('openTable', ordered);
    close(0);
    expect(ordered.mock.calls).toEqual([['openTable', hub, next]]);
  });
});
