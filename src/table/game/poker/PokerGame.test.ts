// @vitest-environment happy-dom
import { afterEach, describe, expect, it, vi } from 'vitest';
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { TButton } from '../../../controls/buttons/TButton';
import { UrlNavigator } from '../../../core/addresses/UrlNavigator';
import { EventCaller } from '../../../core/events/EventCaller';
import { AppInfo } from '../../../core/environment/AppInfo';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings as S } from '../../../core/settings/PokerSettings';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { InteractiveContainer } from '../../../display/objects/InteractiveContainer';
import { Resolution } from '../../../display/stage/Resolution';
import { ResolutionCall } from '../../../display/stage/ResolutionCall';
import { NetworkCall } from '../../../net/connection/NetworkCall';
import { ExternalProtocol } from '../../../net/vocabulary/protocol/ExternalProtocol';
import { holdServices } from '../../../services/NetworkServices';
import { ActionsConstants as C } from '../../../sessions/table/state/ActionsConstants';
import type { GameState, TableAction, Turn } from '../../../sessions/table/state/records';
import {
  act,
  cashTable,
  gameState,
  NOW,
  TestTable,
  TOURNAMENT_TABLE,
  turn,
} from '../../../sessions/table/testTable';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import type { PokerLayout } from '../../scene/PokerLayout';
import { QuickActions } from '../../widgets/QuickActions';
import { shareScreenshot } from '../facilities';
import type { Release } from '../Pacing';
import { takeOfferedSeat } from '../subjects/joining';
import { funcMeToFavoriteSeat } from '../subjects/preferences';
import { putQuestions } from '../subjects/questions';
import { spies, TestDialog, TestHost, withGames, type TestLayer } from '../testGame';
import { changeCombinationChange } from './hands';
import { PokerGame } from './PokerGame';
import { stateActive } from './turns';

const { show, frames } = withGames();
const games: PokerGame[] = [];
// Destroy the tables, because they listen to the settings.
afterEach(() => games.splice(0).forEach(game => game.destructor()));

/** A game with the real action buttons and settings, but without seats and pots. */
class BareGame extends PokerGame {
  /**
   * The layout is replaced by recording stubs, so a test can build a table without arranging a
   * scene. A layout method that the game newly calls must be added to this list of names.
   */
  override getTableLayout(): PokerLayout {
    return spies('create rebuild setSize destructor') as unknown as PokerLayout;
  }

  /**
   * Releases the state synchronously, so no animation holds back the changes that follow. Only the
   * questions of the state are passed on before that, and tableCompleted runs after the release.
   */
  override parseGameState(state: GameState, release: Release): void {
    putQuestions(this, state, false);
    release();
    this.tableCompleted();
  }

  /**
   * Ignores the turn and hands the offered actions straight to the buttons. Tests that need the
   * real handling of a turn have to replace this override, as the test of ignored taps does.
   */
  override stateActive(_turn: Turn | undefined, actions?: TableAction[] | null): void {
    this.buttons.setButtons(actions, 20);
  }
}

/**
 * Builds a shown game with its table, host and interaction layer. The default argument is
 * evaluated on each call, so tests don't share a table. The game is also put in the list that
 * afterEach empties, which is why a test need not destroy it.
 */
function open(table = TestTable.joined()) {
  const game = new BareGame();
  const host = new TestHost();
  const more = {
    dealerCards: spies('updateStyles'),
    pots: { getTotal: () => 0, ...spies('updateLabelFormat') },
  };
  for (const [name, element] of Object.entries(more))
    vi.spyOn(game, name as 'pots', 'get').mockReturnValue(element as never);
  show(game, table, host);
  games.push(game);
  for (const slot of C.GB_MAP)
    (game.elements as Map<string, unknown>).set(C.GAME_BUTTON + slot, new TButton());
  const layer = game.needed<TestLayer>('interaction');
  return {
    game,
    table,
    host,
    layer,
    dialogs: () => [...layer.dialogs.keys()],
    /** Presses a hotkey. Returns who no longer receives the key. */
    press(action: string, repeat = false): string {
      const stopped: string[] = [];
      const preventDefault = () => stopped.push('browser');
      game.callEvent('hotkey', {
        action,
        key: { repeat },
        preventDefault,
        stopPropagation: () => stopped.push('others'),
      });
      return stopped.join(' ');
    },
  };
}

/**
 * Changes a setting and saves it while tables are open, so that they react. Tests that only need a
 * starting value call setRecord alone, before they open a table.
 */
function save(key: string, value: string | boolean): void {
  AppSettings.setRecord(key, value);
  AppSettings.save();
}

it('ignores taps and keys for a moment if the buttons get other actions', () => {
  const { game, table, press } = open();
  const area = new InteractiveContainer();
  const elements = game.elements as Map<string, unknown>;
  elements.set('quickActions', new QuickActions()).set('controlsArea', area);
  for (const seat of game.seats.active) Object.assign(seat!, { setDelay: vi.fn() });
  // Puts the real stateActive back in place of the simplified override of BareGame, because the
  // delay under test is not part of that override.
  vi.spyOn(game, 'stateActive').mockImplementation((...now) => stateActive(game, ...now));
  // Samples whether the controls take touches right after the change and again 300 ms later. The
  // pair false, true therefore means that taps were ignored at first and accepted afterwards, and
  // true, true means that there was no pause.
  const taken = (changes: string) => {
    table.play(changes);
    frames(4);
    return [0, 300].map(ms => {
      vi.advanceTimersByTime(ms);
      return area.takesTouch;
    });
  };
  table.play('<ActiveSeats><Seat id="0"/><Seat id="1"/></ActiveSeats>');
  // The first offer brings new buttons and causes a pause. The same offer again causes none,
  // because nothing changed under the player's finger. Replacing Check by Call causes a pause
  // again, although Fold stays the same.
  expect(taken(turn(1, '<Fold/><Check/>'))).toEqual([false, true]);
  expect(taken(turn(1, '<Fold/><Check/>'))).toEqual([true, true]);
  expect(taken(turn(1, '<Fold/><Call amount="0.2"/>'))).toEqual([false, true]);

  table.play(turn(0, '<Fold/><Call amount="0.2"/>'));
  // Hotkeys follow the same pause: the press at 0 ms sends nothing, and the press at 300 ms sends
  // the call. Reading table.sent also empties it, so the read before each press drops what was
  // sent earlier.
  const sent = [0, 300].map(ms => {
    vi.advanceTimersByTime(ms);
    table.sent();
    press('gameActiveButton1');
    return table.sent();
  });
  expect(sent).toEqual(['', '<Call amount="0.2"/>']);
  // There was no button at the position of "Sit in".
  expect(taken(act(0, 'SitOut'))).toEqual([true, true]);
});

it.each(['DialogBuyChips', 'DialogRakeStructure', 'DialogPlayerNote'])(
  "keeps a dialog open when the player's turn begins: %s",
  id => {
    const { table, layer, dialogs } = open();
    layer.showDialog({ id });
    table.play(turn(0, '<Fold/><Check/>'));
    expect(dialogs()).toEqual([id]);
  },
);

// The ban empties slot 0, and its end brings Fold back without a new turn from the server. The
// offer therefore has to survive the ban in the state of the table.
it("shows the buttons of the player's turn again after a ban ends", () => {
  const { game, table } = open();
  const offered = () => game.buttons.getGameAction(0);
  table.play(turn(0, '<Fold/><Check/>'));
  const before = offered();
  table.play('<Ban/>');
  expect([before, offered()]).toEqual(['Fold', undefined]);
  table.play('<Unban/>');
  expect(offered()).toBe(before);
});

it('continues after a hand if the table was a fast-fold table before', () => {
  const { game, table } = open();
  // The table itself is not a fast-fold table here, but an animation is still present. If the end
  // of the hand waited for that animation, GameFlagsChange would be missing from the announced
  // changes.
  game.boostAnimation = spies('open close reset destructor') as never;
  table.play('<NewHand number="1" dealer="0"/>', '<EndHand/>', '<GameFlagsChange/>');
  frames(4);
  expect(table.announced()).toBe('NewHand EndHand GameFlagsChange');
});

it('hides "Sit in" after the player has returned from a timeout', () => {
  const { game, table } = open();
  game.activeActions = true;
  // Seat 0 is the player's own. Sitting out puts SitIn into the first slot, and the SitIn that
  // follows has to empty the slot again, even though activeActions is set.
  const offered = ['SitOut', 'SitIn'].map(action => {
    table.play(act(0, action));
    return game.buttons.getGameAction(0);
  });
  expect(offered).toEqual(['SitIn', undefined]);
});

it.each([
  ['is updated with the board for an all-in player who returns', true, true, 1],
  ['is not at the seat before the showdown', true, false, 0],
  ['is not updated at the seats of other players', false, true, 0],
])('the name of a hand %s', (_what, mine, showsCombination, times) => {
  const seat = { showsCombination, setCombination: vi.fn() };
  const buttons = { setHandStrength() {} };
  // A plain object with just these fields is enough for the function under test. The method seatAt
  // returns the same seat in each row, so the rows differ only in whether it is the player's own
  // seat and whether it shows its combination.
  const game = { session: { status: {} }, seatAt: () => seat, ownSeat: mine ? seat : undefined, buttons };
  changeCombinationChange(game as never, { seat: 0, combination: { strength: 'Full house' } } as never);
  expect(seat.setCombination).toHaveBeenCalledTimes(times);
});

it.each(['gameSettingSitOutNextBlind', 'gameSettingSitOut', 'SitIn'])(
  'stays at a table that the player wanted to leave, after %s',
  action => {
    const { game, table } = open();
    // The wish to stop is followed by an action that withdraws it, and the messages of both are
    // dropped by reading them. The next offer contains a blind and SitOut, so the automatic answer
    // shows which wish is in force: it must be the blind.
    game.parseAction('sessionOptionsStopCash');
    game.parseAction(action, false);
    table.sent();
    table.play(turn(0, '<PostBigBlind amount="0.2"/><SitOut/>'));
    expect(table.sent()).toBe('<PostBigBlind amount="0.2"/>');
  },
);

it.each([
  ['returns the bets of a cancelled hand', false, 0, 5],
  ['adds the pot at a fast-fold table, and returns no bets', true, 12, 12],
])('%s', (_what, boostPoker, won, added) => {
  const { game, table } = open();
  Object.assign(table.details, { boostPoker });
  const [seat] = game.seats.active;
  // All seats start with nothing won and no cards, and then the first seat gets the values of the
  // row. With 5 in chips and a win of 0 the balance grows by 5. At the fast-fold table the win of
  // 12 is added, and the 5 is not.
  for (const each of game.seats.active) Object.assign(each, { win: { value: 0 }, cards: { cards: [] } });
  Object.assign(seat!, { chips: { value: 5 }, win: { value: won } });
  table.play('<EndHand/>');
  const amounts = vi.mocked(seat!.addBalance).mock.calls.map(([amount]) => amount);
  // Calls with an amount of 0 are dropped, so the test accepts them. What counts is that exactly
  // one real amount reaches the seat.
  expect(amounts.filter(Boolean)).toEqual([added]);
});

it.each([
  ['the player rebuys', '<ChipsRebuy seat="1" amount="1500"/>'],
  ['the player has left', '<NewPlayer seat="1"/>'],
  [
    'the tournament is over',
    '<TournamentInfoChange><TournamentInfo status="COMPLETED"/></TournamentInfoChange>',
  ],
  ['the next hand starts', '<NewHand number="2" dealer="0"/>'],
])('shows that it waits for a rebuy until %s', (_when, over) => {
  const { table, layer } = open(TestTable.joined(TOURNAMENT_TABLE));
  // The wait starts at NOW and lasts 9000 ms, and the test does not advance the clock. So it is
  // the change in each row that ends the wait, not the time running out.
  table.play(`<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="1"/></WaitingForRebuy>`);
  expect(layer.toasts.has('rebuy')).toBe(true);
  table.play(over);
  // The toast and the record in the game state must both go. A record that stayed behind could
  // bring the notice back when the state is read again.
  expect([layer.toasts.has('rebuy'), table.gameState?.waitingForRebuy]).toEqual([false, undefined]);
});

it('ticks near the end of the turn, until its clock stops', () => {
  const { game, table } = open();
  vi.spyOn(table, 'connected', 'get').mockReturnValue(true);
  // The set mirrors what is playing: play adds a sound and stop removes it. Adding returns the
  // set, which is truthy, and TableSounds.runMetronome takes such a result as a successful start.
  // With a falsy result its stopMetronome would not call stop.
  const ticking = new Set<string>();
  vi.spyOn(game.audioPlayer, 'play').mockImplementation(sound => ticking.add(sound) as never);
  vi.spyOn(game.audioPlayer, 'stop').mockImplementation(sound => void ticking.delete(sound));
  const heard = () => ticking.has(PokerSounds.SOUND_METRONOME);
  table.play(turn(0, '<AllInCashOut amount="5"/>'));
  // After 11 seconds of the turn the metronome runs, and after 15 it has stopped with the clock.
  // The time bank then starts at exactly this moment, NOW plus 15 seconds, and its 9 seconds are
  // short enough for ticking to begin at once.
  vi.advanceTimersByTime(11_000);
  expect(heard()).toBe(true);
  vi.advanceTimersByTime(4000);
  expect(heard()).toBe(false);
  table.play(act(0, `UseTimeBank time="9000" startTime="${NOW + 15_000}"`));
  frames(4);
  expect(heard()).toBe(true);
});

describe('hotkeys', () => {
  const OFFER = '<Fold/><Call amount="0.1"/>';

  // The last two columns are the message sent and who no longer gets the key. A key without a
  // matching button, such as gameActiveButton2 here, is not consumed and stays available to
  // others. At a fast-fold table slot 0 sends FastFold, and the FoldView key then sends the
  // ordinary Fold, which does nothing elsewhere.
  it.each([
    ['gameActiveButton0', false, '<Fold/>', 'others'],
    ['gameActiveButton1', false, '<Call amount="0.1"/>', 'others'],
    ['gameActiveButton2', false, '', ''],
    ['gameActiveFoldView', false, '', ''],
    ['gameActiveButton0', true, '<FastFold/>', 'others'],
    ['gameActiveFoldView', true, '<Fold/>', 'others'],
    ['gameQuick1', false, '', ''],
    ['layoutTile', false, '', ''],
  ])('%s (fast-fold: %s) sends "%s", and only once', (key, boostPoker, sent, stopped) => {
    const { table, press } = open();
    Object.assign(table.details, { boostPoker });
    table.play(turn(0, OFFER + (boostPoker ? '<FastFold/>' : '')));
    // The key was already down before the turn.
    press(key, true);
    expect(table.sent()).toBe('');
    expect([press(key), table.sent()]).toEqual([stopped, sent]);
    // The first real press has used up the offer. A second press before the server answers must
    // not send the action again.
    press(key);
    expect(table.sent()).toBe('');
  });

  it('asks before a hotkey folds a hand that could check', () => {
    const { table, press, dialogs } = open();
    table.play(turn(0, '<Fold/><Check/>'));
    // Checking costs nothing, so folding here is probably a slip. The key opens a message instead
    // of sending Fold, whereas the table of keys above shows that Fold against a Call goes out at
    // once.
    press('gameActiveButton0');
    expect([table.sent(), dialogs()]).toEqual(['', ['DialogMessage']]);
  });

  it.each([
    ['addon rebuy buyChips', ['addon']],
    ['rebuy buyChips', ['rebuy']],
    ['buyChips', ['buyChips']],
    ['', []],
  ])('the hotkey buys the first of "%s"', (offered, actions) => {
    const { game, table, press } = open();
    // Menu ids can carry the prefix "buyChips#", which is cut off before the comparison. An id
    // counts as offered, with 1, if the rest is one of the words in the row, and gets 0 otherwise.
    // The rows then show the order of preference: addon, rebuy, buyChips.
    vi.spyOn(table.actionsStates, 'getMenuButton').mockImplementation(id =>
      Number(offered.split(' ').includes(id.replace('buyChips#', ''))),
    );
    const parse = vi.spyOn(game, 'parseAction').mockReturnValue();
    press('clientBuyChips');
    expect(parse.mock.calls.map(([action]) => action)).toEqual(actions);
  });

  it('opens and closes the console with the same key', () => {
    const { game, press } = open();
    const shown = vi.spyOn(game.interaction, 'showDialog');
    press('debugOpenConsole');
    // The mock only pretends that the console is open, so that the second press takes the closing
    // path. One recorded call for each spy proves that this press did not show the dialog again.
    vi.spyOn(game.interaction, 'isDialogOpened').mockReturnValue(true);
    const hide = vi.spyOn(game.interaction, 'hideDialog');
    press('debugOpenConsole');
    expect([shown, hide].map(({ mock }) => mock.calls.map(([id]) => id))).toEqual([
      ['DialogCommand'],
      ['DialogCommand'],
    ]);
  });

  it('opens the options and the cashier, and asks a seated player before leaving', () => {
    const page = vi.spyOn(UrlNavigator, 'open').mockResolvedValue(undefined as never);
    const { table, press, dialogs } = open();
    vi.spyOn(table, 'connected', 'get').mockReturnValue(true);
    // The results show which keys are consumed. The deposit key is passed on although it opens a
    // page, while the other two open dialogs and are kept from others. Leaving asks first because
    // the player is seated and the table counts as connected.
    expect(['clientOptions', 'clientDeposit', 'windowsLeave'].map(key => press(key))).toEqual([
      'others',
      '',
      'others',
    ]);
    expect(dialogs()).toEqual(['DialogSettings', 'DialogLeaveTable']);
    expect(page.mock.calls).toEqual([['deposit']]);
  });
});

// An empty second column means that the message sent equals the offer, with amount, dead and ante
// unchanged. WaitForBigBlind is the exception, because its answer carries a value that the offer
// does not have.
it.each([
  ['<PostSmallBlind amount="0.1" ante="0.02"/>', ''],
  ['<PostBigBlind amount="0.2" dead="0.1" ante="0.02"/>', ''],
  ['<PostBigBlind amount="0.2"/>', ''],
  ['<PostOverBlind amount="0.4" dead="0.1"/>', ''],
  ['<PostAnte amount="0.02"/>', ''],
  ['<PostStraddle amount="0.4" dead="0.1"/>', ''],
  ['<PostRestraddle amount="0.8"/>', ''],
  ['<SkipStraddle amount="0.2" dead="0.1"/>', ''],
  ['<SkipRestraddle/>', ''],
  ['<WaitForBigBlind/>', '<WaitForBigBlind value="true"/>'],
])('the button for %s sends the offered amounts and disappears', (offer, other) => {
  const { game, table } = open();
  // Bypass the session, because it posts some of these automatically.
  const actions = [{ name: /\w+/.exec(offer)![0], ...amountsOf(offer) }];
  // The stateActive of BareGame only fills the buttons, so the offered amounts have to be given to
  // gameBets separately, before the action is carried out.
  table.gameBets.parse(actions);
  game.stateActive(undefined, actions);
  game.externalAction(game.buttons.getGameAction(0)!);
  expect([table.sent(), game.buttons.getGameAction(0)]).toEqual([other || offer, undefined]);
});

/**
 * Turns the attributes of an offer into numbers: amount="0.2" dead="0.1" becomes an object with
 * amount 0.2 and dead 0.1. An offer without attributes gives an empty object. A text that is not
 * numeric would become NaN, so this suits amounts only.
 */
function amountsOf(offer: string): object {
  return Object.fromEntries(
    [...offer.matchAll(/(\w+)="(.+?)"/g)].map(([, key, text]) => [key, Number(text)]),
  );
}

describe('a seat offered by the server', () => {
  // The second change is a probe. It is announced only after the seat offer has been released, so
  // its presence or absence shows whether the table continues or waits.
  const OFFER = ['<TakeSeat seat="2"/>', '<GameFlagsChange/>'];
  // Removing the me attribute from the state leaves the player without a seat, as somebody who
  // only watches.
  const watching = () => open(TestTable.joined(cashTable(), gameState().replace(' me="0"', '')));

  // Grants just the permission for session limits and stops at the point where the limits have
  // been requested but not answered. Only TakeSeat is announced by then, so the offer is holding
  // back the changes after it.
  function underLimits() {
    vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(
      name => name === Permissions.ORVANE_FEATURES_PLAYERLIMIT_LIMITS_ON_POKER_SESSIONS,
    );
    const opened = watching();
    opened.table.play(...OFFER);
    expect(opened.table.sent(/^<AutoRebuy/)).toMatch(/^<GetLimitsOnPokerSessions[^>]*>$/);
    expect(opened.table.announced()).toBe('TakeSeat');
    return opened;
  }

  it('is taken immediately if there are no limits', () => {
    const { table } = watching();
    table.play(...OFFER);
    expect(table.sent()).toBe('<TakeSeat seat="2" password=""/>');
    expect(table.announced()).toBe('TakeSeat GameFlagsChange');
  });

  it('waits for the limits, and is taken when the player starts the session', async () => {
    const { table, layer } = underLimits();
    table.receive('<LimitsOnPokerSessions lossAmount="50" lossAmountLeft="30" lossPeriodMinutes="60"/>');
    // Advancing by 0 ms lets the pending promises finish, which the synchronous timer call would
    // not do. Afterwards the table runs on, but no seat has been taken yet, because the player
    // still has to confirm the dialog.
    await vi.advanceTimersByTimeAsync(0);
    expect(table.announced()).toContain('GameFlagsChange');
    expect(table.sent()).toBe('');
    const record = layer.dialogs.get('DialogLimits');
    // The dialog's record remembers what was asked for, here TakeSeat for seat 2. The startSession
    // action returns this record, and from it the game can send the request that it held back.
    expect(record).toMatchObject({ limitRequest: 'TakeSeat', seatIndex: 2, lossAmountLeft: 30 });
    layer.callEvent('action', {
      ...record,
      action: 'startSession',
      subTargets: [new TestDialog('DialogLimits')],
    });
    expect(table.sent()).toBe('<TakeSeat seat="2" password=""/>');
  });

  it('waits, with its limits, while the player is at another table', () => {
    // Called here for its permission mock, which also applies to the tables opened below. The
    // table that it opens itself is not used.
    underLimits();
    const offered = (...more: string[]) => {
      const table = TestTable.joined(cashTable(), gameState().replace(' me="0"', ''));
      // The offer is played before the game opens, so the game meets it as part of an existing
      // state. The spy is also in place before that, and it counts 1 request normally and 0 when
      // the player is on the waiting list as well.
      table.play(...OFFER, ...more);
      const asked = vi.spyOn(table.requests, 'getLimits');
      open(table);
      return asked.mock.calls.length;
    };
    expect(offered()).toBe(1);
    expect(offered('<NewWaitingPlayer id="1" me="true"/>')).toBe(0);
  });

  it('does not stop a replay', () => {
    const { game } = underLimits();
    game.session.details.isHistory = true;
    const release = vi.fn();
    // The promise is not awaited, so the release has to happen synchronously. A replay has nobody
    // to ask about limits, and it would stand still without this call.
    void takeOfferedSeat(game, 2, release);
    expect(release).toHaveBeenCalledTimes(1);
  });

  it('is not taken if the limits are refused, and the table continues', async () => {
    const { table, dialogs } = underLimits();
    // An error answers the request for limits. The offer is then dropped without a message or a
    // dialog, but the changes behind it must still be released.
    table.receive('<Error code="003" description="No"/>');
    await vi.advanceTimersByTimeAsync(0);
    expect(table.announced()).toContain('GameFlagsChange');
    expect(table.sent()).toBe('');
    expect(dialogs()).not.toContain('DialogLimits');
  });
});

// With 0 USD left, the chips dialog stays away and only the limits are shown. With 5 USD left,
// both dialogs open. A limit of 0 in EUR does not block the purchase, because it belongs to a
// different wallet.
it.each([
  ['0', 'USD', ['DialogLimits']],
  ['5', 'USD', ['DialogLimits', 'DialogBuyChips']],
  // The table plays in dollars.
  ['0', 'EUR', ['DialogLimits', 'DialogBuyChips']],
])(
  'with %s %s left of the loss limit, an offer of chips leaves these dialogs open: %s',
  (left, wallet, expected) => {
    const { table, dialogs } = open();
    table.receive(
      `<LimitsOnPokerSessionsNotification wallet="${wallet}" lossAmountLeft="${left}"/>`,
      '<BalanceInfo min="10" max="20" time="60000"/>',
    );
    expect(dialogs()).toEqual(expected);
  },
);

describe('a change of settings', () => {
  // The speeds are static values that outlive a table, so the normal speed is restored for the
  // tests that follow.
  afterEach(() => DistributorConstants.applyPokerSpeed(0.67));
  const LEVEL = { lowStake: 50, highStake: 100 };

  // At a cash table the step is 0.1 with the small blind and 0.2 without. With buttonBlind it
  // stays 0.2 even if the small blind is chosen. A tournament uses its current level, 50 or 100,
  // and falls back to the next level while there is no current one.
  it.each([
    [true, {}, '0.1'],
    [false, {}, '0.2'],
    [true, { buttonBlind: true }, '0.2'],
    [true, { isTournament: true, tiCurrentLevel: LEVEL }, '50'],
    [false, { isTournament: true, tiCurrentLevel: undefined, tiNextLevel: LEVEL }, '100'],
  ])('the slider steps by the small blind: %s, at %j', (small, facts, step) => {
    const { game, table } = open();
    const slider = { snapInterval: '' };
    vi.spyOn(game, 'betSlider', 'get').mockReturnValue(slider as never);
    for (const [name, value] of Object.entries(facts))
      Object.defineProperty(table.details, name, { value, writable: true });
    save(S.TABLE_SLIDER_SB_INSTEAD_BB, small);
    expect(slider.snapInterval).toBe(step);
  });

  // The speed counts relative to 0.67, so 1.34 gives the factor 2: chips move at 36 instead of 18,
  // and the card delay halves from 70 to 35. Text that is empty or not a number is treated as 0.2,
  // a factor of about 0.3.
  it.each([
    ['', 0.2 / 0.67],
    ['fast', 0.2 / 0.67],
    ['1.34', 2],
  ])('applies the speed "%s"', (speed, factor) => {
    open();
    // Saving the normal speed first makes the second save a real change, whatever value was stored
    // before.
    save(S.ANIMATION_SPEED, '0.67');
    save(S.ANIMATION_SPEED, speed);
    expect(DistributorConstants.CHIP_SPEED).toBeCloseTo(18 * factor);
    expect(DistributorConstants.CARD_IN_DELAY).toBeCloseTo(70 / factor);
  });

  it('joins again for "raise to", but not when all settings are applied', () => {
    const { game, table } = open();
    const join = vi.spyOn(table, 'fastJoinTable');
    // Applying all settings together must not join the table again, since the value has not
    // changed. Only saving a new value does so, exactly once.
    game.settings!.refreshSettings();
    expect(join).not.toHaveBeenCalled();
    save(S.TABLE_USE_RAISE_TO, true);
    expect(join).toHaveBeenCalledOnce();
  });

  it.each([
    [S.TABLE_STACKS_AS_BB_CASH, [1, 0]],
    [S.TABLE_STACKS_AS_BB_TOURNAMENT, [0, 1]],
  ])('%s only affects its kind of table', (key, counts) => {
    // Both tables are open at the same time and hear of the same change. The pair of counts, in
    // the order cash and tournament, shows that only the matching table updates its stacks.
    const updates = [cashTable(), TOURNAMENT_TABLE].map(details =>
      vi.spyOn(open(TestTable.joined(details)).game, 'updateWalletMode'),
    );
    save(key, true);
    expect(updates.map(({ mock }) => mock.calls.length)).toEqual(counts);
  });

  it.each([
    [S.TABLE_STACKS_AS_BB, C.GS_DISPLAY_BB],
    [S.TABLE_AUTO_MUCK, C.GS_AUTO_MUCK],
  ])("%s replaces the table's own option only after a real change", (key, id) => {
    // The known starting value makes the later save of true a real change. Refreshing keeps the
    // table's own 1, although the global setting is false. After the setting has gone to true and
    // back to false, the option follows it to 0.
    AppSettings.setRecord(key, false);
    const { game, table } = open();
    table.actionsStates.setGameSetting(id, 1);
    game.settings!.refreshSettings();
    const kept = table.actionsStates.getGameSetting(id);
    save(key, true);
    save(key, false);
    expect([kept, table.actionsStates.getGameSetting(id)]).toEqual([1, 0]);
  });

  it('applies a new default answer only if the table asks this question', () => {
    const { table } = open();
    const states = table.actionsStates;
    // Giving the straddle question a value marks it as one that this table asks. The loop then
    // changes all the global answers, but the multi-board question, which has no value here, must
    // keep its -1.
    states.setGameSetting(C.GS_ASK_STRADDLE, 0);
    for (const key of Object.values(C.GS_GLOBAL_SETTINGS_MAP)) save(key, S.TABLE_ALWAYS_ACCEPT);
    expect(C.defaultSettingValue(C.GS_ASK_STRADDLE)).toBeGreaterThan(0);
    expect(states.getGameSetting(C.GS_ASK_STRADDLE)).toBe(C.defaultSettingValue(C.GS_ASK_STRADDLE));
    expect(states.getGameSetting(C.GS_ASK_MULTI_BOARD)).toBe(-1);
  });

  it('updates the board and the fast-fold animation', () => {
    const { game } = open();
    // Clears the calls made while the table was opening, so that exactly one redraw can be
    // attributed to the changed setting.
    const redraw = vi.mocked(game.dealerCards.updateStyles).mockClear();
    save(S.CARD_FOUR_COLORED, true);
    expect(redraw).toHaveBeenCalledOnce();
    game.boostAnimation = { animation: 'slide', ...spies('reset destructor') } as never;
    save(S.ANIMATION_BOOST, 'fade');
    expect(game.boostAnimation).toMatchObject({ animation: 'fade' });
  });

  it('hides the hand strength together with the hole cards, and shows it again', () => {
    AppSettings.setRecord(S.TABLE_HANDS_STRENGTH, true);
    const { game } = open();
    const label = { IComplexLabel: true, labelFormat: '' };
    game['_elements'].set('handStrengthLabel', label as never);
    // The strength is set only once, before the cards are hidden. The label can show it again
    // later only if the buttons remember it meanwhile. The expected text also shows that the first
    // letter becomes a capital.
    game.buttons.setHandStrength('two pairs');
    save(S.TABLE_HIDE_POCKET_CARDS, true);
    expect(label.labelFormat).toContain('HAND_STRENGTH_HIDDEN');
    save(S.TABLE_HIDE_POCKET_CARDS, false);
    expect(label.labelFormat).toBe('Two pairs');
  });
});

describe('in a desktop window', () => {
  function onDesktop(table?: TestTable) {
    Object.assign(AppInfo, { mobile: false, desktop: true });
    vi.spyOn(AppInfo, 'isDesktop3D', 'get').mockReturnValue(true);
    const notifications = spies('removeAllNotifications removeNotification toWeb');
    holdServices({ notifications } as never);
    const panel = Object.assign(
      new EventCaller(),
      { notificationsCount: 0 },
      spies('showNotification hideNotification'),
    );
    // The getter is replaced on the prototype, because open creates the game itself and leaves no
    // moment to replace it on the instance before show.
    vi.spyOn(BareGame.prototype, 'notification', 'get').mockReturnValue(panel as never);
    return { ...open(table), panel, notifications };
  }

  it('shows notices while there is space, and the server only removes its own', () => {
    const { game, table, panel, notifications } = onDesktop();
    const notice = (id: string, priority: number) => ({ id, priority, state: 'info', message: 'Hi' });
    table.callEvent(NetworkCall.SHOW_NOTIFICATION, notice('first', 1));
    // The panel now reports one notice, which leaves no space for the second. Only the first
    // therefore appears among the calls.
    panel.notificationsCount = 1;
    table.callEvent(NetworkCall.SHOW_NOTIFICATION, notice('second', 1));
    expect(panel['showNotification']!.mock.calls).toEqual([
      ['first', 'info', 1, 'Hi', -2, '', 'close', undefined],
    ]);
    // Three requests to hide arrive: a record with priority 1, a bare id and a record with
    // priority 3. Only the last one reaches the panel, so the first two cannot remove a notice
    // that the table has shown itself.
    for (const each of [notice('first', 1), 'first', notice('theirs', 3)])
      table.callEvent(NetworkCall.HIDE_NOTIFICATION, each);
    expect(panel['hideNotification']!.mock.calls).toEqual([['theirs']]);
    game.destructor();
    expect(notifications['removeAllNotifications']).toHaveBeenCalled();
  });

  it("forwards actions on notices, and notices under the pointer don't expire", () => {
    const { panel, notifications } = onDesktop();
    // Raises an action of the panel and returns the flag of the service afterwards. Activating a
    // notice sets isTablesActive to false, and deactivating it sets the flag back to true.
    const act = (action: string, link?: string) => {
      panel.callEvent('action', { action, notificationId: 'n', link });
      return notifications['isTablesActive'];
    };
    expect([act('activate'), act('deactivate')]).toEqual([false, true]);
    // A link action without a link is ignored. The one recorded call of toWeb belongs to the
    // second action, and closing removes the notice by its id.
    act('link');
    act('link', 'deposit');
    act('close');
    expect(notifications['toWeb']!.mock.calls).toEqual([['deposit', 'n']]);
    expect(notifications['removeNotification']!.mock.calls).toEqual([['n']]);
  });

  it('the full-screen command becomes "restore" in full screen', () => {
    const { game } = onDesktop();
    const dataProvider = new ArrayCollection([{ action: 'lobby' }, { action: 'fullScreenWindow' }]);
    game['_elements'].set('windowCommands', { IDataSelector: true, dataProvider } as never);
    // The getter is changed before the event, because the icon is chosen from the state at the
    // time of the event. The lobby command keeps an undefined icon, so only the full-screen
    // command is changed.
    const icons = [true, false].map(full => {
      vi.spyOn(Resolution, 'isFullScreen', 'get').mockReturnValue(full);
      Resolution.stage.callEvent(ResolutionCall.FULL_SCREEN);
      return dataProvider.toArray().map(command => Reflect.get(command, 'icon'));
    });
    expect(icons).toEqual([
      [undefined, 'iconRestorescreen'],
      [undefined, 'iconFullscreen'],
    ]);
  });

  it('shares a screenshot of the whole table once, and reports a failure', async () => {
    const { game, layer } = onDesktop();
    const button = { enabled: true };
    vi.spyOn(game, 'buttonShare', 'get').mockReturnValue(button as never);
    vi.spyOn(Resolution, 'fullScreenAvailable').mockReturnValue(false);
    const share = vi.fn(async () => {
      expect(button.enabled).toBe(false);
      throw new Error('no room');
    });
    shareScreenshot.fill(share);
    game.parseAction('share', false);
    await vi.advanceTimersByTimeAsync(0);
    // The slot belongs to the module and not to the game, so it is emptied again to keep this
    // function out of other tests.
    shareScreenshot.fill(undefined);
    const { width, height } = Resolution;
    expect(share.mock.calls).toEqual([
      [expect.objectContaining({ width, height }), expect.stringMatching(/\.png$/)],
    ]);
    expect([button.enabled, ...layer.toasts.values()]).toEqual([true, 'error: {locale|STR_SHARE_ERROR}']);
  });

  it('stores the preferred seat for each table size, and uses it again', () => {
    // Each call opens a new game with six seats where the player sits at table index 3. Nothing
    // but the stored preference connects the first game with the second.
    const sitDown = () => {
      const { game } = onDesktop();
      Object.assign(game.tableLayout!, { positions: { defaultSeat: 0 } });
      const sitHere = vi.fn();
      Object.assign(game.seats, { sitHere, div: 0, all: Array(6).fill({}) });
      vi.spyOn(game, 'ownSeat', 'get').mockReturnValue({ tableIndex: 3 } as never);
      return { game, sitHere };
    };
    const first = sitDown();
    first.game.parseAction('btnNextSeat', false);
    // The next position after 3 is 4, and the second argument is the index where the player sits
    // now. The second game makes the same call without a press of the button, so the 4 must come
    // from the stored preference for six seats.
    expect(first.sitHere.mock.calls).toEqual([[4, 3]]);
    const second = sitDown();
    funcMeToFavoriteSeat(second.game, -1);
    expect(second.sitHere.mock.calls).toEqual([[4, 3]]);
  });

  it('requests new bonuses once, and disables the button during a replay', () => {
    const { game, table } = onDesktop();
    const button = { enabled: true };
    vi.spyOn(game, 'buttonBonuses', 'get').mockReturnValue(button as never);
    game.parseAction('showLastHand', false);
    expect(button.enabled).toBe(false);
    // The flag is set by hand, because no real replay runs here. The command backToGame is handled
    // while the table still counts as a replay, and the button is usable afterwards.
    Object.assign(table.details, { isHistory: true });
    game.parseAction('backToGame', false);
    Object.assign(table.details, { isHistory: false });
    expect(button.enabled).toBe(true);
    // Reports an unseen bonus, so opening the bonuses sends a request. The button is disabled at
    // the same time, which prevents a second request while the first one is pending.
    holdServices({ networks: { hasUnseenBonus: true } } as never);
    game.parseAction('openBonuses', false);
    expect(button.enabled).toBe(false);
    expect(table.sent(/^$/)).toContain('<GetUnseenPromoUsages/>');
  });

  it.each([
    ['clientHandsHistory', 'showLastHand'],
    ['clientInvite', 'DialogBuddiesInvite'],
    ['windowsOpenLobby', 'lobby'],
    ['layoutFullscreen', 'full screen'],
    ['debugOpenReport', 'DialogReport'],
  ])('%s opens %s', (key, outcome) => {
    const { game, press, dialogs } = onDesktop();
    const outcomes: string[] = [];
    vi.spyOn(Resolution, 'switchFullScreen').mockImplementation(
      async () => void outcomes.push('full screen'),
    );
    // Collects the actions that the game passes to its owner. Together with the full-screen switch
    // and the open dialogs they form one list, so a key with a second, unwanted effect would fail
    // the test.
    game.addEvent('action', (_type, _game, { action }) => outcomes.push(action));
    expect(press(key)).toContain('others');
    expect([...outcomes, ...dialogs()]).toEqual([outcome]);
  });

  it('asks for confirmation before it cancels a deal', () => {
    const { table, layer } = onDesktop(TestTable.joined(TOURNAMENT_TABLE));
    const answer = (id: string, action: string) => {
      // Answers a dialog by returning its record with the chosen action. The deal dialog was never
      // opened here, so its record is undefined, and spreading that adds nothing.
      layer.callEvent('action', { ...layer.dialogs.get(id), action, subTargets: [new TestDialog(id)] });
      return table.sent();
    };
    // Closing the deal dialog sends nothing yet but opens a message. Only the ok in that message
    // sends CancelDeal.
    expect(answer('DialogDealMaking', 'close')).toBe('');
    expect(answer('DialogMessage', 'ok')).toBe('<CancelDeal/>');
  });

  it('warns about the end of the session, shows bonuses and opens the history', () => {
    const page = vi.spyOn(UrlNavigator, 'open').mockResolvedValue(undefined as never);
    const { table, layer, dialogs, press } = onDesktop();
    // An end that is 10 seconds away gives no warning. One that is 290 seconds away does, and its
    // text shows the time rounded to 300000 ms, which is 5 minutes.
    table.receive(`<SessionWillBeClosed time="${NOW + 10_000}"/>`);
    expect(layer.toasts.size).toBe(0);
    table.receive(`<SessionWillBeClosed time="${NOW + 290_000}"/>`, '<UnseenPromoUsages/>');
    expect([...layer.toasts.values()]).toEqual([
      expect.stringMatching(/^warning.*\{date\|DF_minutes\|300000\}/),
    ]);
    expect(dialogs()).toEqual(['DialogBonuses']);
    press('clientGameHistory');
    expect(page.mock.calls).toEqual([[expect.any(String), { params: { game: 'TEXAS_HOLDEM' } }]]);
  });

  it('asks a seated player before the window closes, and sends lobby links to the host', async () => {
    const { game, host, dialogs } = onDesktop();
    // The host asks whether the window may close. The player has a seat, so the game answers with
    // the leave dialog, which is the first of the two dialogs expected below.
    host.makeCall(ExternalProtocol.PROCESS_CLOSE_REQUEST);
    // The result tells whether the game handled the link itself. That holds for table and themes,
    // and themes accounts for the settings dialog. For deposit it is false, which leaves the link
    // to the caller.
    const handled = ['table', 'themes', 'deposit'].map(id => game.handleInternalLink(id, {}));
    expect(await Promise.all(handled)).toEqual([true, true, false]);
    expect(host.calls).toContain('internalLink');
    expect(dialogs()).toEqual(['DialogLeaveTable', 'DialogSettings']);
    game.destructor();
    // Destroying the game must also remove its handlers from the host, or a later close request
    // would reach a table that no longer exists.
    expect(host.handlers).toEqual([]);
  });
});

it('shows that the level continues after a break, and does not modify the break record', () => {
  const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
  // The break ends at this time, while the next level is given a start 9000 ms later. The two
  // times differ on purpose, so the countdown shows which one was used: it has to be the end of
  // the break.
  const end = NOW + 60_000;
  const told = vi.spyOn(game, 'setComplexInfoData');
  table.play(`<TournamentInfoChange><TournamentInfo status="RUNNING"><CurrentLevel number="3" lowStake="10" highStake="20"/>
    <NextLevel number="4" lowStake="50" highStake="100" periodFrom="${end + 9000}"/>
    <Break periodFrom="${end + 9000}" periodTo="${end}"/></TournamentInfo></TournamentInfoChange>`);
  expect(told.mock.calls.find(([key]) => key === 'nextLevelValue')?.[1]).toMatch(
    new RegExp(`^\\{timeLeft\\|${end}\\|.*\\|usePrefix\\}`),
  );
  // The display combines the break with the level, and this must happen on a copy. The records in
  // the game state still hold their own end time and level number afterwards.
  expect(table.gameState!.tournamentInfo).toMatchObject({
    break: { periodTo: end },
    nextLevel: { number: 4 },
  });
});
