// A table controller with simple test elements, and a session without a socket.
import { beforeEach, vi } from 'vitest';
import { ResourceManager } from '../../assets/packs/ResourceManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { AppSettings } from '../../core/settings/AppSettings';
import { QVTicker } from '../../core/time/QVTicker';
import { BackList } from '../../display/input/BackList';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { useTestStage } from '../../framework/components/testStage';
import type { IExternal } from '../../net/dialogs/IExternal';
import type { GameState } from '../../sessions/table/state/records';
import { TestTable, withTables } from '../../sessions/table/testTable';
import type { IActionsManager } from '../contracts/IActionsManager';
import { TableLayout } from '../scene/TableLayout';
import type { Release } from './Pacing';
import { putQuestions } from './subjects/questions';
import { restoreEvents } from './subjects/restore';
import { TableGame } from './TableGame';
import { TableSettingsControl } from './TableSettingsControl';

/**
 * Each call creates new mocks, so objects built by separate calls don't share their call records.
 * Names must be separated by single spaces.
 */
export const spies = (names: string) => Object.fromEntries(names.split(' ').map(name => [name, vi.fn()]));
/**
 * Members are copied last, so they override the name and any writable field of the container.
 */
const named = (name: string, members: object = {}) =>
  Object.assign(new InteractiveContainer(), { name }, members);

/**
 * Carries nothing but an id. The interface mark below lets it pass as a dialog where only the
 * interface is checked.
 */
export class TestDialog {
  constructor(readonly id: string) {}
}
Interfaces.mark(TestDialog as never, 'IDialog');

/**
 * Records dialogs and messages instead of drawing them, so that tests can read what the game asked
 * for. Updates are kept in order of arrival, without their dialog ids.
 */
export class TestLayer extends InteractiveContainer {
  readonly dialogs = new Map<string, OpenRecord>();
  readonly updates: unknown[] = [];
  readonly toasts = new Map<string, string>();

  /**
   * A dialog without an id is kept under the empty key, and a second one with the same id replaces
   * the first.
   */
  showDialog = (record: OpenRecord) => this.dialogs.set(record.id ?? '', record);
  updateDialog = (_id: string, data: unknown) => this.updates.push(data);
  isDialogOpened = (id: string) => this.dialogs.has(id);
  hideDialog = (id: string) => this.dialogs.delete(id);
  /**
   * The keys are copied before filtering, because hideDialog deletes from the map meanwhile. Since
   * delete returns true for an existing key, the result tells whether at least one dialog was
   * closed.
   */
  hideDialogs = (...keep: string[]) =>
    [...this.dialogs.keys()].filter(id => !keep.includes(id) && this.hideDialog(id)).length > 0;
  /**
   * Tests read a message as its state and text joined by a colon. A later message with the same id
   * overwrites it.
   */
  showSimpleMessage = (id: string, state: string, text: string) => this.toasts.set(id, `${state}: ${text}`);
  /**
   * Must stay below showSimpleMessage, because field initialisers run from top to bottom.
   */
  showTimeMessage = this.showSimpleMessage;
  clearTemporary = () => {};
  hideMessage = (id: string) => this.toasts.delete(id);
  hideMessages = () => this.toasts.clear();
}

/** Sends broadcasts to every table, including the sender. */
export class TestHost implements IExternal {
  readonly isMain = true;
  readonly calls: string[] = [];
  handlers: [string, (...data: any[]) => unknown][] = [];

  addHandler: IExternal['addHandler'] = (name, handler) => void this.handlers.push([name, handler]);
  /**
   * Compares only the handler, so a function registered under several names loses all of them. The
   * list is replaced and not changed in place, so a broadcast that is running still finishes its
   * old list.
   */
  removeHandler: IExternal['removeHandler'] = (_name, handler) =>
    void (this.handlers = this.handlers.filter(([, other]) => other !== handler));

  makeCall(name: string, data?: unknown): void {
    // Title changes are left out of the record, but they still reach their handlers.
    if (name !== 'setTitle') this.calls.push(name);
    for (const [call, handler] of this.handlers) if (call === name) handler(data);
  }
}

/** Arranges the seats without drawing anything. */
class TestLayout extends TableLayout {
  getLayoutId(): string {
    return 'TestTable';
  }

  /**
   * Does nothing but arrange the seats, and setSize is empty, so resizing leaves that arrangement
   * alone.
   */
  override create(): void {
    this.updateTableLayout();
  }

  override setSize(): void {}
}

export class TestGame extends TableGame {
  /**
   * Only these methods exist behind the cast. A test that makes the game call another one fails
   * until its name is added here.
   */
  readonly actionsManager = spies(
    'clear renew setButtons setWaitingList setWaitingPlayer setWaitingListButtons setWaitingTableInfo',
  ) as unknown as IActionsManager;
  readonly openInGameBuyChips = vi.fn();
  readonly shown = vi.fn();

  /**
   * Finds the TestLayer by the name that build gives it, so the two names must match.
   */
  get layer(): TestLayer {
    return this.needed('interaction');
  }

  getThemeSettingId = () => 'themePoker';
  getThemeExtraId = () => '#poker';
  getBuildId = () => 'TableBuild';
  getStackLevelChangeMessage = () => 'stakes';
  getSettingsControl = () => new TableSettingsControl(this);
  getTableLayout = () => new TestLayout(this);
  changeTournamentPlayerMerged = vi.fn();

  /**
   * Restores a state in one go, without animation. The spy gets the state first, then events and
   * questions are restored, and only after that is the queue released and the table reported as
   * complete.
   */
  parseGameState(state: GameState, release: Release): void {
    this.shown(state);
    restoreEvents(this, state);
    putQuestions(this, state, true);
    release();
    this.tableCompleted();
  }

  /**
   * The card distributor is a set of spies and deals nothing, so the queue is released here at
   * once.
   */
  override eventListenerCardDistributor(): void {
    this.releaseQueue();
  }

  /** Simulates an action of a dialog. */
  answer(id: string, action: string, fields: object = {}): void {
    // The dialog in subTargets tells the game which dialog acted. Fields are spread after the
    // action, so one called action would replace it.
    this.layer.callEvent('action', { action, ...fields, subTargets: [new TestDialog(id)] });
  }
}

/**
 * Gives the game named children in place of its real layout. The names are how the game finds
 * them.
 */
function build(game: TestGame): void {
  const methods =
    'refreshCards setStraddleHint clear setBalance addBalance setCap setTimeBank stopDelay updateAvatars updateCards refreshState applyPlayerInfo showBallonToolTip';
  // Three occupied seats with indexes 0 to 2, each with its own spies. Below, active and all are
  // the same array, so a change to one shows in the other.
  const active = [0, 1, 2].map(seatIndex =>
    named('', { seatIndex, muted: false, state: 'active', chips: { value: 0 }, ...spies(methods) }),
  );
  game.addChild(
    Object.assign(new TestLayer(), { name: 'interaction' }),
    named('seatsBuilder', { active, all: active, ...spies('build reBuild'), getAnyOpenSeatIndex: () => 2 }),
    named('cardsDistributor', spies('distribute clear')),
    named('chipsDistributor'),
    named('dealerChipControl', spies('newPosition homePosition')),
  );
}

/**
 * Sets up tests as on a phone. `open` creates a table like the page does, and waits until its state is
 * visible.
 */
export function withGames() {
  // Assigned before each test, so the returned functions work only inside a test, not while tests
  // are being declared.
  let stage: ReturnType<typeof useTestStage>;
  withTables();
  beforeEach(() => {
    Object.assign(AppInfo, { mobile: true, desktop: false });
    stage = useTestStage();
    vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
    vi.spyOn(ResourceManager, 'getThemes').mockReturnValue(['day#poker', 'night#poker']);
    // Whatever layout is requested, the simple children of build are added.
    vi.spyOn(ObjectBuilder, 'build').mockImplementation(game => build(game as TestGame));
    // Together with the extra id of TestGame, this setting matches the first mocked theme.
    AppSettings.setRecord('themePoker', 'day');
    // Every frame is early enough to show a change.
    vi.spyOn(QVTicker.instance, 'frameAge', 'get').mockReturnValue(0);
  });
  // Runs timers due within 5 ms, then the calls that wait for the stage. Fake timers must be
  // active.
  const settle = () => {
    vi.advanceTimersByTime(5);
    stage.callEvent(ResolutionCall.AWAIT);
  };
  // The table is paused before the game gets it and resumes only after the game has initialised
  // and settled. The theme and the host are set before configurate, so they are available to it.
  const show = (game: TableGame<any>, table: TestTable, host: TestHost) => {
    game.updateTheme();
    game.external = host;
    stage.addChild(game).configurate();
    table.pause();
    game.net = table;
    game.initialize();
    settle();
    table.resume();
    table.sent();
    table.announced();
  };
  return {
    settle,
    /** Like `open`, but for another controller. */
    show,
    frames(count: number): void {
      for (let i = 0; i < count; i++) stage.callEvent(ResolutionCall.FRAME);
    },
    // Defaults are created for each call. Pass the same host to two calls if broadcasts of one
    // table should reach the other.
    open(table = TestTable.joined(), host = new TestHost()) {
      const game = new TestGame();
      show(game, table, host);
      return { game, table, host };
    },
  };
}
