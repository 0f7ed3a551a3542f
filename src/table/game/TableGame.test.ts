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

/**
 * The cases drive a game from two sides: server frames go in through table.play or table.receive,
 * and player input through externalAction, answer or callEvent. The results are read from what the
 * table announced or sent, from the dialogs and toasts of the layer, and from the calls to the
 * host. open() also accepts a table prepared beforehand, so a case can let messages arrive before
 * a view exists.
 */
const { open, settle, frames } = withGames();
/**
 * DEALER is the marker of most queue cases: its effect, newPosition(1) on the dealer chip, shows
 * that the queue has got this far.
 */
const DEALER = '<Dealer number="1"/>';
/**
 * DRAW starts an animation that holds the queue until cardsDistributor reports its end. A change
 * placed behind it therefore shows whether it waits or not.
 */
const DRAW = '<DetermineDealer dealer="0"/>';

/**
 * Replaces the handler of one change for the games created afterwards. It patches the prototype,
 * so the cases call it before open().
 */
function handling(name: string, handler: ChangeHandler): void {
  // The original method has to be read before the spy is installed. Reading it inside the mock
  // would return the mock itself and recurse without end.
  const base = TestGame.prototype.createNetSyncMap;
  vi.spyOn(TestGame.prototype, 'createNetSyncMap').mockImplementation(function (this: TestGame) {
    // The later key wins in the spread, so one handler is replaced and the other changes keep
    // theirs.
    return { ...base.call(this), [name]: handler };
  });
}

describe('release of paced changes', () => {
  // Both ways an animation can end must release the queue, otherwise a failed animation would
  // block the table for good.
  it.each(['action', 'failed'])(
    'waits for the "%s" of an animation, and skips changes without a handler',
    end => {
      const { game, table } = open();
      table.play(DRAW, '<GameFlagsChange/>', DEALER);
      // announced() returns the names since its last call, so DetermineDealer is missing from the
      // second reading below. GameFlagsChange is still held here, although it has no handler of
      // its own.
      expect(table.announced()).toBe('DetermineDealer');
      game.needed<TestGame>('cardsDistributor').callEvent(end, { action: 'determinateDealer' });
      // One release lets two changes through: GameFlagsChange has nothing to wait for, so Dealer
      // follows at once.
      expect(table.announced()).toBe('GameFlagsChange Dealer');
      expect(game.dealerChipControl.newPosition).toHaveBeenCalledWith(1);
    },
  );

  it('shows a throw immediately, and no change waits for it', () => {
    AppSettings.setRecord(S.SHOW_THROWABLE_OBJECTS, true);
    const { game, table } = open();
    // This stub reports no end of the throw. If the queue waited for it, the dealer chip would not
    // move at the end of the case either.
    const distribute = vi.fn();
    vi.spyOn(game, 'throwableDistributor', 'get').mockReturnValue({ distribute } as never);
    table.play(DRAW, '<Throw item="tomato" from="0" to="2"/>', DEALER);
    expect(distribute).toHaveBeenCalledWith('throwAnimation', { objectId: 'tomato', seatFrom: 0, seatTo: 2 });
    // The throw behind DRAW was already shown, while the Dealer change behind both is still held
    // by DRAW.
    expect(game.dealerChipControl.newPosition).not.toHaveBeenCalled();
    game.needed<TestGame>('cardsDistributor').callEvent('action', { action: 'determinateDealer' });
    expect(game.dealerChipControl.newPosition).toHaveBeenCalledWith(1);
  });

  // Release functions are collected instead of called, so the case decides when a change is
  // finished. Three changes are queued: the first call lets the second handler run, which makes
  // two releases. If the repeated call counted too, the third handler would run and there would be
  // three.
  it('counts only once: a second or late call does not release the next change', () => {
    const releases: Release[] = [];
    handling('Dealer', (_change, release) => releases.push(release));
    const { table } = open();
    table.play(DEALER, DEALER, DEALER);
    releases[0]!();
    releases[0]!();
    expect(releases).toHaveLength(2);
  });

  // A handler can fail synchronously or through its promise, and both must count as the end of its
  // change. JSON.parse of an unclosed brace is a short way to throw.
  it.each<[string, ChangeHandler]>([
    ['throws', () => JSON.parse('{')],
    ['rejects', () => Promise.reject(new Error('no'))],
  ])('continues after a handler that %s', async (_how, handler) => {
    handling('Dealer', handler);
    const { table } = open();
    table.play(DEALER, DRAW, DEALER);
    // A rejection is seen in a microtask, so the queue moves on after this turn and not during
    // play().
    await Promise.resolve();
    // The last Dealer is missing because DRAW, which works normally, still holds the queue. The
    // failure released one change and did not switch off the waiting.
    expect(table.announced()).toBe('Dealer DetermineDealer');
  });

  it('cancels timers together with the animations', () => {
    const step = vi.fn();
    const { game } = open();
    game.pacing.wait(100, step);
    // The wait has to end with the animations: a step that ran later would act on a table that was
    // cleared in the meantime. 200 ms is well past the 100 ms of the timer.
    game.clearDistributors();
    vi.advanceTimersByTime(200);
    expect(step).not.toHaveBeenCalled();
  });

  it('requests a new state once if the state can not be shown, and still completes', () => {
    const { game, table } = open();
    const complete = vi.fn();
    game.addEvent('complete', complete);
    // From here on each attempt to show a state throws. open() has already shown one state
    // normally, so the failure concerns the states received next.
    game.shown.mockImplementation(() => JSON.parse('{'));
    table.receive(gameState());
    // The first failure asks the server for a fresh state by joining again. The second one sends
    // nothing, as the empty string below shows. Without that limit, a state that can't be shown
    // would cause an endless exchange of requests and states.
    expect(table.sent()).toBe('<JoinTable/>');
    table.receive(gameState());
    table.play(DEALER);
    settle();
    // The queue survives both failures: Dealer is still announced, and "complete" is raised
    // exactly once.
    expect([table.sent(), table.announced(), complete.mock.calls.length]).toEqual([
      '',
      'GameState GameState Dealer',
      1,
    ]);
  });

  it('rearranges the seats before it shows the state of a table with more seats', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const arranged = vi.mocked(game.seats.reBuild);
    // The order is checked inside the call itself: when a state is drawn, the seats must have been
    // rebuilt already, and once only, although two states follow the larger table.
    game.shown.mockImplementation(() => expect(arranged).toHaveBeenCalledTimes(1));
    const larger = TOURNAMENT_TABLE.replace('number="3"', 'number="9"');
    table.receive(larger, gameState(), gameState());
    // The count includes the state drawn by open(), so 1 + 2 received states gives 3.
    expect(game.shown).toHaveBeenCalledTimes(3);
  });

  it('sets the final bounties immediately if there is no knockout animation', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.play('<KnockoutPayouts><KnockoutBounty seat="1" amount="7.5"/></KnockoutPayouts>', DEALER);
    // Two things are proven together: the bounty 7.5 is at seat 1 without any animation event, and
    // Dealer was announced, so the payout did not hold the queue.
    expect([game.seats.active[1]?.knockoutValue, table.announced()]).toEqual([7.5, 'KnockoutPayouts Dealer']);
  });

  it('adds the seat of the player to an action of "me"', () => {
    const seen = vi.fn();
    // The key joins the outer element and its child: PlayerAction with SitOut inside is handled as
    // PlayerActionSitOut.
    handling('PlayerActionSitOut', seen);
    open().table.play('<PlayerAction me="true"><SitOut/></PlayerAction>');
    // The message says me="true" and names no seat. The handler gets seat 0, so it can treat the
    // player's own action like that of anyone else.
    expect(seen.mock.calls[0]?.[0]).toMatchObject({ seat: 0 });
  });
});

describe('opening and closing a table', () => {
  it('leaves no listener, watcher or handler after a rebuild, a replay and the end', () => {
    const table = TestTable.joined();
    table.play(hand(1));
    const replay = new HistoryNetwork();
    watch(replay);
    replay.loadDetails('7', 1);
    // Holds one entry for each listener that is currently bound to the objects below. The wrappers
    // add and remove entries, so its length can be compared at any moment.
    const listeners: unknown[][] = [];
    const { addEvent, removeEvent } = EventsController.prototype;
    // These objects outlive the game. A listener left on them would keep a closed game in memory
    // and let it react to later events.
    const lasting = new Set<unknown>([
      table,
      table.actionTimer,
      replay,
      replay.actionTimer,
      AppSettings.status,
    ]);
    const sources = [...lasting] as EventsController[];
    for (const source of sources) {
      // The originals are captured before they are overwritten. A source without methods of its
      // own falls back to those of the EventsController prototype.
      const [add, remove] = [source.addEvent ?? addEvent, source.removeEvent ?? removeEvent];
      source.addEvent = (...args) => (listeners.push([source, ...args]), add.apply(source, args));
      source.removeEvent = (type, listener, context) => {
        // Source, type and listener identify an entry, and one call removes one entry. A listener
        // bound twice and removed once therefore stays in the list and fails the case, while
        // removing something that was not bound is ignored.
        const index = listeners.findIndex(
          each => each[0] === source && each[1] === type && each[2] === listener,
        );
        if (index > -1) listeners.splice(index, 1);
        return remove.call(source, type, listener, context);
      };
    }
    // Watchers of DataService are not covered by the wrappers, so their creation and removal are
    // counted separately and compared after the destructor.
    const [watched, cleared] = [vi.spyOn(DataService, 'watchData'), vi.spyOn(DataService, 'clearWatcher')];

    // The game may be opened only now: listeners bound before the wrappers were in place would be
    // missing from the list.
    const { game, host } = open(table);
    // This is the number for one open game. Rebuilding and switching sessions must return to
    // exactly this number, since a higher one means that old listeners were left behind.
    const bound = listeners.length;
    game.updateTheme(true);
    settle();
    // Changing net moves the game from the live session to the replay, and back again two lines
    // later. Each change has to unbind the old session before the new one counts.
    game.net = replay;
    replay.showHand('7', 1);
    game.net = table;
    settle();
    // The state is shown four times: by open(), by the rebuild, by the replayed hand and on the
    // return to the live table.
    expect([listeners.length, game.shown.mock.calls.length, game.stateIsLoaded]).toEqual([bound, 4, true]);
    game.destructor();
    expect([listeners, host.handlers]).toEqual([[], []]);
    expect(cleared.mock.calls.length).toBe(watched.mock.calls.length);
    // Empties the record of announcements, so that the last check sees the two new changes alone.
    table.announced();
    table.play(DRAW, DEALER);
    // Without a game nobody animates the draw, so Dealer follows at once. A handler left in the
    // session would still hold it back.
    expect(table.announced()).toBe('DetermineDealer Dealer');
  });

  it('is rebuilt after a change of the theme, while the session is paused', () => {
    const { game, table } = open();
    // The bound original is kept because the next assignment hides it, and the replacement still
    // has to call it.
    const initControls = game.initControls.bind(game);
    const paused: boolean[] = [];
    // Notes whether the session was paused at the moment of the rebuild. Messages handled while
    // the controls are being replaced would reach controls that are half built.
    game.initControls = () => (paused.push(table.paused), initControls());
    game.theme = 'com';
    game.updateTheme();
    AppSettings.setRecord('themePoker', 'night');
    game.updateTheme();
    // There are two calls of updateTheme but one entry in paused, so one of them rebuilt the table
    // and the other did not. Afterwards the session runs again.
    expect([game.theme, paused, table.paused]).toEqual(['night#poker', [true], false]);
  });

  it.each(['living', 'dead'])(
    'asks a seated player first, and closes once even without an answer: connection %s',
    line => {
      const { game, table, host } = open();
      // connected is a getter, so it is replaced through a spy. With a dead connection no answer
      // to LeaveTable can come, and the table has to close all the same.
      vi.spyOn(table, 'connected', 'get').mockReturnValue(line === 'living');
      game.externalAction('leaveTable');
      // Nothing is sent while the question is open.
      expect([table.sent(), [...game.layer.dialogs.keys()]]).toEqual(['', ['DialogLeaveTable']]);
      game.answer('DialogLeaveTable', 'ok');
      // The second answer stands for a double tap. It must not send LeaveTable twice, and the
      // SitOut that follows must not be sent by a player who is leaving.
      game.answer('DialogLeaveTable', 'ok');
      game.externalAction('SitOut');
      expect(table.sent()).toBe('<LeaveTable/>');
      // No answer from the server is fed in. The table closes after some frames on its own, and
      // the close() of the session that comes later must not call the host a second time.
      frames(12);
      table.close();
      expect(host.calls).toEqual(['closePrepare', 'closeWindow']);
    },
  );

  it('does not ask players who have finished the tournament but still have their seat', () => {
    const { game, table } = open();
    vi.spyOn(table, 'connected', 'get').mockReturnValue(true);
    // A ranked player has nothing left to lose by leaving, so the request goes out directly, even
    // though the seat is still taken.
    table.status.meRanked = true;
    game.externalAction('leaveTable');
    expect([table.sent(), game.layer.dialogs.size]).toEqual(['<LeaveTable/>', 0]);
  });

  it('asks players who leave from a replay, even if they sat down after the replayed hand', () => {
    // Without me="0" the state belongs to somebody who only watches. Many cases below use the same
    // replacement to turn the player into a spectator.
    const table = TestTable.joined(cashTable(), gameState().replace(' me="0"', ''));
    table.play(hand(1));
    const replay = new HistoryNetwork();
    watch(replay);
    replay.loadDetails('7', 1);
    const { game } = open(table);
    game.net = replay;
    replay.showHand('7', 1);
    // While the replay is shown, "action" must stay silent until the question is answered. It is
    // raised afterwards with the original action name.
    const raised = vi.fn();
    game.addEvent('action', raised);
    game.externalAction('leaveTable', true);
    // The first list proves that the player is asked, the second that the action was not raised
    // together with the question.
    expect([[...game.layer.dialogs.keys()], raised.mock.calls]).toEqual([['DialogLeaveTable'], []]);
    game.answer('DialogLeaveTable', 'ok');
    expect(raised).toHaveBeenCalledWith('action', game, expect.objectContaining({ action: 'leaveTable' }));
  });

  it('stays visible without players when the server closes it', () => {
    const { game, table, host } = open();
    table.close(true, 'Why');
    // The reason given by the server ends up in a toast with the key "close". The host is not
    // called, so the window stays open with its three seats emptied.
    expect([...game.layer.toasts]).toEqual([['close', 'warning: Why']]);
    expect([game.seats.active.map(seat => seat.state).join(), host.calls]).toEqual(['empty,empty,empty', []]);
  });

  it('is closed if the server ends it for good, even after an announced restart', () => {
    const { game, table } = open();
    // An announced restart alone would make the loss of the connection look temporary. The
    // explicit restorable="false" must win, so there is no dialog about the connection, only the
    // closing toast.
    table.restorableDisconnect = true;
    table.receive('<ShutdownTable restorable="false"/>');
    expect([[...game.layer.dialogs.keys()], [...game.layer.toasts.keys()]]).toEqual([[], ['close']]);
  });

  it('shows that reconnecting failed, also when the player returns, and offers to reconnect', () => {
    const { game, table } = open();
    table.callEvent('connection_lost');
    expect([...game.layer.dialogs.keys()]).toEqual(['DialogConnection']);
    // The dialog about waiting gives way to a message, because there is nothing to wait for any
    // more.
    table.interrupt('');
    expect([...game.layer.dialogs.keys()]).toEqual(['DialogMessage']);
    game.layer.dialogs.clear();
    // Detaching and attaching the session stands for leaving the table and coming back. The
    // dialogs were cleared before, so the message that appears next comes from what the session
    // remembers.
    game.net = undefined;
    game.net = table;
    expect([...game.layer.dialogs.keys()]).toEqual(['DialogMessage']);
    // Different messages share the id DialogMessage, so the answer carries the question it belongs
    // to.
    const answer = (action: string) =>
      game.answer('DialogMessage', action, { question: 'toConnection', variation: 'toConnection' });
    answer('close');
    // Closing the message does not leave the table yet: the message stays, and the seated player
    // is asked on top of it.
    expect([...game.layer.dialogs.keys()]).toEqual(['DialogMessage', 'DialogLeaveTable']);
    game.layer.dialogs.delete('DialogLeaveTable');
    const restore = vi.spyOn(table, 'restoreConnection');
    answer('ok');
    // Accepting starts one new attempt and shows the dialog about waiting again in place of the
    // message.
    expect([[...game.layer.dialogs.keys()], restore.mock.calls.length]).toEqual([['DialogConnection'], 1]);
  });

  // The columns after the title are the state on joining, the overridden getters of the session,
  // the dialogs left open, the calls to the host and the actions raised. The dialogs start with
  // DialogConnection, so an empty list means that it was closed.
  it.each([
    ['asks a seated player first', gameState(), {}, ['DialogConnection', 'DialogLeaveTable'], [], []],
    [
      'closes a table immediately if the player only watches',
      gameState().replace(' me="0"', ''),
      {},
      ['DialogConnection'],
      ['closePrepare'],
      [],
    ],
    [
      'keeps the seat at a table that is also open on another device',
      gameState(),
      { connectionReplaced: true },
      ['DialogConnection'],
      ['closeWindow'],
      [],
    ],
    ['only closes the dialog if the connection is back', gameState(), { connected: true }, [], [], []],
    [
      'logs out if this was the last table, even if only the lobby has lost its connection',
      gameState(),
      { closed: true, connected: true },
      ['DialogConnection'],
      [],
      ['networkLogout'],
    ],
  ])('"Stop waiting" %s', (_what, state, session, dialogs, calls, actions) => {
    const { game, table, host } = open(TestTable.joined(cashTable(), state));
    const raised: string[] = [];
    game.addEvent('action', (_type, _game, { action }) => raised.push(action));
    game.layer.showDialog({ id: 'DialogConnection' });
    // The connection counts as lost unless a row says otherwise. For example, { closed: true,
    // connected: true } replaces both getters, while {} replaces connected alone, with false.
    for (const [name, value] of Object.entries({ connected: false, ...session }))
      vi.spyOn(table, name as 'closed', 'get').mockReturnValue(value);
    game.answer('DialogConnection', 'close');
    expect([[...game.layer.dialogs.keys()], host.calls, raised]).toEqual([dialogs, calls, actions]);
  });

  it('keeps the password exactly as typed for the next join', () => {
    const table = new TestTable('debug', 'secret', '7');
    table.receive(cashTable(), '<Error code="022"/>');
    const { game } = open(table);
    // The error arrived before the game existed. The game must count as loaded without a game
    // state, otherwise the password could not be asked for.
    expect([game.stateIsLoaded, ...game.layer.dialogs.keys()]).toEqual([true, 'DialogPassword']);
    // The quote and the angle bracket are special in XML, so they show where the escaping takes
    // place.
    game.answer('DialogPassword', 'ok', { password: 'a"<' });
    table.joinTable();
    // The answer joins once and joinTable() a second time. Both frames must be equal: if the
    // escaped text were stored, the second join would escape it again and send a different
    // password.
    expect(table.sent()).toBe('<JoinTable password="a&quot;&lt;"/>'.repeat(2));
  });

  // Several tables can receive the same hotkey. A table that can't be clicked, or that is not yet
  // at its final position, must ignore it, or one key press would act at more than one table.
  it.each([
    ['in front', {}, 1],
    ['behind another table', { clickable: false }, 0],
    ['still sliding in', { x: 5 }, 0],
  ])('handles hotkeys only while it is in front: %s', (_where, place, heard) => {
    const { game } = open();
    const press = vi.spyOn(game, 'eventListenerHotkey').mockReturnValue();
    Object.assign(game, place).callEvent('hotkey', { action: 'gameActiveButton0' });
    expect(press).toHaveBeenCalledTimes(heard);
  });

  it('stays silent in the background and behind a web page after sound is switched on', () => {
    const { game } = open();
    game.active = false;
    // Sound is switched on while the table is in the background. Refreshing the settings must take
    // both conditions into account and not just copy the new setting.
    AppSettings.setRecord('volumeMute', 'false');
    game.settings?.refreshSettings();
    expect(game.audioPlayer.muted).toBe(true);
    game.active = true;
    expect(game.audioPlayer.muted).toBe(false);
    vi.spyOn(Resolution, 'web', 'get').mockReturnValue({ opened: true } as never);
    // The opened web page is simulated through a getter that raises no event, so the sounds are
    // told to look again.
    game.sounds.refresh();
    expect(game.audioPlayer.muted).toBe(true);
  });

  it('shows the time of a server shutdown until it has reconnected, and warns only before the last hand', () => {
    const { game, table } = open();
    // Runs one step and returns two facts: whether a shutdown time is known, and whether the
    // warning is on the screen.
    const told = (step: () => void) => {
      step();
      return [!!game.getServiceData('$$shutDownTime'), game.layer.toasts.has('shutdown')];
    };
    // Returns a function, so that the frame is received inside told() and not while its argument
    // is evaluated.
    const stop = (more: string) => () => table.receive(`<ShutdownTable time="${NOW + 60_000}" ${more}/>`);
    expect(told(stop(''))).toEqual([true, false]);
    // Both frames set the time, but only the one with lastHand="true" brings up the toast.
    expect(told(stop('lastHand="true"'))).toEqual([true, true]);
    // Only the time is compared here. Bracket access lets the case call a method that TypeScript
    // would not allow with a dot.
    expect(told(() => table['enterRequest']())[0]).toBe(false);
  });
});

describe('actions of the player', () => {
  // Text after the first bar is the argument of the action. The emoji ":|" contains a bar itself,
  // so the name must be cut at the first one only. "constructor" is a name that plain objects
  // inherit: a lookup that accepted inherited names would find a function there, so an action of
  // this name must send nothing.
  it.each([
    ['sendEmoji|:|', '<SendEmoji emoji=":|"/>'],
    ['buyChips', '<ReBuy/>'],
    ['constructor', ''],
  ])('%s sends %s', (action, sent) => {
    const { game, table } = open();
    game.externalAction(action);
    expect(table.sent()).toBe(sent);
  });

  it('one button leaves both waiting lists', () => {
    const { game, table, host } = open();
    game.externalAction('LAWL');
    // One list belongs to the table and is left by a message, the other spans several tables and
    // is left through the host.
    expect([table.sent(), host.calls]).toEqual(['<LeaveWaitingList/>', ['leaveGroupWaitingList']]);
  });

  it('requests one seat, and another one only after a refusal', () => {
    const { game, table } = open(TestTable.joined(cashTable(), gameState().replace(' me="0"', '')));
    game.externalAction('JoinGame');
    game.externalAction('JoinGame');
    // Two clicks lead to one frame. A second request before the answer could ask for another seat
    // while the first one is still being given.
    expect(table.sent()).toBe('<TakeSeat seat="2" password=""/>');
    table.receive('<Error code="054"><AdminMessage>Not {you}</AdminMessage></Error>');
    // The placeholder {you} has to be replaced before the text is shown, so the pattern accepts no
    // braces after "Not ".
    expect(game.layer.toasts.get('054')).toMatch(/^error: Not [^{}]+$/);
    game.externalAction('JoinGame');
    // The refusal ends the pending request, which allows the next click to send a new one.
    expect(table.sent()).toContain('<TakeSeat');
  });

  it('offers no second windfall entry before the server confirms the first one', () => {
    const details = TOURNAMENT_TABLE.replace('SCHEDULED', 'WINDFALL');
    const info = '<TournamentInfo status="REGISTERING"/>';
    const { game, table } = open(TestTable.joined(details, gameState(info).replace(' me="0"', '')));
    // Feeds a frame and then a fresh tournament status, and tells whether the buttons were set as
    // a result. The mock is cleared first, so earlier calls don't count.
    const offers = (frame: string) => {
      vi.mocked(game.actionsManager.setButtons).mockClear();
      table.receive(frame, message(`<TournamentInfoChange>${info}</TournamentInfoChange>`));
      return vi.mocked(game.actionsManager.setButtons).mock.calls.length > 0;
    };
    game.answer('DialogRegistration', 'ok', { regType: 'BALANCE', entries: 1 });
    // The status alone changes nothing while the registration is unconfirmed. With
    // TournamentPlayerRegistered before it, the buttons come back.
    expect([offers(''), offers('<TournamentPlayerRegistered/>')]).toEqual([false, true]);
  });

  it('offers no second seat of a group before the result of the first request is known', async () => {
    vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => name.includes('GROUP_VIEW'));
    const { game, table } = open(TestTable.joined(cashTable(), gameState().replace(' me="0"', '')));
    let fail = () => {};
    // A promise executor runs synchronously, so fail is already the rejecting function when the
    // request is made.
    const order = new Promise<never>((_, reject) => (fail = () => reject('timeout')));
    vi.spyOn(table.requests, 'putPlayerAtTablesGroup').mockReturnValue(order);
    const waits: boolean[] = [];
    const look = async () => {
      // Gives settled promises time to reach the game before the state is read.
      await new Promise(process.nextTick);
      waits.push(game.buyChipsOpened);
    };
    game.answer('DialogBuyChips', 'ok', { value: 10, groupId: 'G', entries: 1 });
    await look();
    // A timeout does not tell whether the server gave the player a seat. The order must stay
    // pending, so the second reading is still true.
    fail();
    await look();
    // The arrival of the player is what settles the question. Together with the 2000 ms after it,
    // this makes the offer possible again.
    table.arrive();
    vi.advanceTimersByTime(2000);
    await look();
    expect(waits).toEqual([true, true, false]);
  });

  it('the settings open at one table and close at the others', () => {
    const host = new TestHost();
    const games = [open(undefined, host).game, open(undefined, host).game];
    for (const game of games) game.externalAction('settings');
    // Both games share one host, which is how opening the settings at the second table closes them
    // at the first: 0 dialogs there, 1 here.
    expect(games.map(game => game.layer.dialogs.size)).toEqual([0, 1]);
  });

  it('a windfall registration can use money that arrives while the dialog is open', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    Object.assign(table.details, {
      tournamentDetails: { exists: true, mode: 'USD', maxEntries: 1 },
      tournamentBuyInInfo: { exists: true, buyIn: '5', registrations: ['BALANCE'] },
      playerInfo: {},
    });
    table.receive('<WindfallPlayerInfo/>');
    // The list is taken from the open dialog before the money arrives and is not fetched again.
    // The 9 found in it later proves that the dialog's own list is updated.
    const { registration } = game.layer.dialogs.get('DialogRegistration') as never as {
      registration: ArrayCollection<{ available: number }>;
    };
    table.balance.getTargetBalance().parseBalanceInfo({ available: 9 });
    expect(registration.toArray()).toMatchObject([{ available: 9 }]);
  });

  it.each([
    ['gets no answer', 'timeout', ['DialogLimits'], ''],
    ['is accepted', undefined, [], '<TakeSeat seat="0" password=""/>'],
  ])('if a limit %s', async (_how, failure, dialogs, sent) => {
    const { game, table } = open();
    const answer = { '#name': 'LimitsOnPokerSessions', $INode: true } as const;
    const ask = vi
      .spyOn(table.requests, 'setLimits')
      .mockReturnValue(failure ? Promise.reject(failure) : Promise.resolve(answer));
    game.layer.showDialog({ id: 'DialogLimits' });
    // Two taps must lead to one request. When it fails, the dialog stays open for another attempt,
    // and TakeSeat is sent only after the limits are accepted.
    for (const _tap of [1, 2]) game.answer('DialogLimits', 'ok', { limitRequest: 'TakeSeat', seatIndex: 2 });
    await Promise.resolve();
    expect(ask).toHaveBeenCalledOnce();
    expect([[...game.layer.dialogs.keys()], table.sent()]).toEqual([dialogs, sent]);
  });
});

describe('messages from the server', () => {
  it('shows messages of other players in a dialog as plain text, not as markup', () => {
    const { game, table } = open();
    game.layer.showDialog({ id: 'DialogRematch' });
    table.play(
      '<ChatMessage sender="Bob" level="player" seat="1">&lt;br&gt;Ann: &lt;a href="x"&gt;{locale|STR_OK}</ChatMessage>',
    );
    // The sender and the message are wrapped in text elements of their own, and the pattern covers
    // the whole string. The class in the middle excludes angle brackets, braces, bars and line
    // breaks, so the content can't close its wrapper, start a format expression or begin a line
    // that looks as if Ann had written it.
    const text =
      /^\{format\|<text>Bob<\/text>: \|levelPlayerAuthor\}<text excludeProcessors='serviceBMP'>[^<>{}|\n]+<\/text>$/;
    expect(game.layer.updates).toMatchObject([{ message: { simpleText: expect.stringMatching(text) } }]);
  });

  it('plays a sound for chat messages, unless the player is muted', () => {
    const { game, table } = open();
    AppSettings.setRecord(S.CHAT_SHOW_PLAYER_MESSAGES, true);
    const ring = vi.spyOn(game.audioPlayer, 'play').mockReturnValue(undefined);
    const line = '<ChatMessage sender="Bob" level="player" seat="1">Hello</ChatMessage>';
    table.play(line);
    // The same line is played twice, before and after muting seat 1. One call in total means that
    // the first one rang and the second did not.
    game.seats.active[1]!.muted = true;
    table.play(line);
    expect(ring).toHaveBeenCalledOnce();
  });

  it("shows a captcha only after the player's turn", () => {
    const { game, table } = open();
    const captcha = '<CaptchaState time="60000" elapsed="15000">AAAA</CaptchaState>';
    // Seat 0 is the player's own. During the turn a captcha would cover the decision, so the
    // server is told that it is waiting.
    table.status.activeSeats = [0];
    table.play(captcha);
    expect([table.sent(), game.layer.dialogs.size]).toEqual(['<CaptchaIsWaiting/>', 0]);
    table.status.activeSeats = [];
    table.play(captcha);
    // Part of the time has already passed when the captcha arrives: 60000 - 15000 leaves 45000.
    expect([table.sent(), game.layer.dialogs.get('DialogCaptcha')?.time]).toEqual([
      '<CaptchaIsShown/>',
      45000,
    ]);
  });

  it('shows a result that arrived while the player was in the lobby, and only once', () => {
    const table = TestTable.joined(TOURNAMENT_TABLE);
    const state = '<TournamentInfoChange><TournamentInfo status="COMPLETED"/></TournamentInfoChange>';
    // The ranking and the loss of the seat both arrive before a view exists. The session has to
    // keep the result, because NewPlayer has already given the seat to somebody else.
    table.play(
      '<TournamentPlayerRanked seat="0" placeFrom="2" placeTo="2" players="3"/>',
      '<NewPlayer seat="0"/>',
    );
    const { game } = open(table);
    const shown = [1, 2].map(() => {
      // Dialogs are closed before each status, so what is found afterwards was opened by that
      // status. The second time nothing opens, because the result counts as shown.
      game.layer.hideDialogs();
      table.play(state);
      return [...game.layer.dialogs.keys()];
    });
    expect(shown).toEqual([['DialogTournamentResult'], []]);
  });

  const RANKED =
    '<TournamentPlayerRanked seat="0" placeFrom="2" placeTo="2"><Reenter buyIn="5"/></TournamentPlayerRanked>';
  // The part of a table id after "@" tells entries apart: "7" and "7@2" are the same table, but
  // the second is a new entry. The result of the entry before it must not be shown to a player who
  // is already playing again.
  it.each([
    ['the table shows the result when it comes to the front', '7', ['DialogTournamentResult']],
    ['a new entry at the same table does not show the result of the last one', '7@2', []],
  ])('after a hand in the background, %s', (_what, tableId, dialogs) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    // Leaving and returning to the front stands for switching tables. Two looks in a row check
    // that the result is shown once and not at each return.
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
    ['is knocked out and watches the next table', '8', RANKED, [], ['DialogTournamentResult']],
    ['is knocked out and continues with another entry', '8@2', RANKED, ['reseating'], []],
    ['continues at the next table, if entries have no ids,', '8', '', ['reseating'], []],
  ])('a player who %s while the hand is still shown', (_what, tableId, ranked, toasts, dialogs) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    // DRAW keeps the ranking in the queue, so the move to the next table happens before the
    // knockout has been shown. The new table id has to decide whether the player continues or only
    // watches.
    table.play(DRAW, ranked);
    table.reseat(tableId);
    expect([...game.layer.toasts.keys()]).toEqual(toasts);
    table.receive(gameState().replace('me="0"', ''));
    table.play('<TournamentInfoChange><TournamentInfo status="RUNNING"/></TournamentInfoChange>');
    expect([...game.layer.dialogs.keys()]).toEqual(dialogs);
  });

  it('a table is not drawn again while the player moves to the next one', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    // This listener plays the part of the client, which reacts to the new table id by moving the
    // session.
    table.addEvent('setTableId', (_type, _table, { tableId }) => table.reseat(tableId));
    game.shown.mockClear();
    table.receive('<Error code="034"><NextTable>8</NextTable></Error>');
    settle();
    // The id has changed, but no state of table 8 has arrived. Drawing now could only show the old
    // table under the new id.
    expect([table.tableId, game.shown.mock.calls.length]).toEqual(['8', 0]);
  });

  it('the end of a session shows one notice in the client, with and without a view', () => {
    const table = TestTable.joined();
    const notices: string[] = [];
    table.addEvent('showNotification', (_type, _table, { id }) => notices.push(id));
    table.play('<PlayerRestrictedByLimits seat="0"/>');
    const { game } = open(table);
    table.play('<PlayerRestrictedByLimits seat="0"/>');
    // The session gives the notice itself, once without and once with a view. The toast count of 0
    // shows that the view does not repeat it.
    expect([notices, game.layer.toasts.size]).toEqual([['warningLimits', 'warningLimits'], 0]);
  });

  it.each([
    ['a player who is out', '<NewPlayer seat="0"/>', '7', ['DialogTournamentResult']],
    ['a winner who keeps the seat', '', '7', ['DialogTournamentResult']],
    ['a player who reenters', '', '7@2', []],
  ])('%s sees the result until they close it or play again', (_who, left, tableId, dialogs) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.play(RANKED, left);
    table.reseat(tableId);
    // The cleaner runs when a state is replaced by another. The result has to survive it unless
    // the player has a new entry, since the table would otherwise take it away before it was read.
    game.stateCleaner();
    expect([...game.layer.dialogs.keys()]).toEqual(dialogs);
  });

  // The columns are the limit of entries, the entries made, how many of them already have a place,
  // and the expected offer. Entries made decide, not losses: 2 of 3 allows another one whether 1
  // or 2 are lost, while 3 of 3 does not, even with no recorded loss. A limit of 0 means that
  // there is none.
  it.each([
    ['the second of three', 3, 2, 1, true],
    ['the second of three, when the loss is known', 3, 2, 2, true],
    ['the third of three', 3, 3, 2, false],
    ['one of three simultaneous entries', 3, 3, 0, false],
    ['the third without a limit', 0, 3, 2, true],
  ])('a player who loses %s may reenter: %#', (_which, most, made, lost, again) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    // The first "lost" entries get a place and the others stay open. With made = 2 and lost = 1,
    // entry 0 is finished and entry 1 still plays.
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

  it('an open result stops offering reentry at the end of late registration', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const status = (name: string) =>
      table.play(`<TournamentInfoChange><TournamentInfo status="${name}"/></TournamentInfoChange>`);
    status('LATE_REG');
    table.play(RANKED);
    status('RUNNING');
    // The dialog is updated in place. Opening it again could bring back a result that the player
    // is just reading or closing.
    expect(game.layer.updates).toEqual([{ registersLate: false }]);
  });

  const BREAK = `<Rebuy cost="5" chips="1500" count="3"/><Break periodFrom="${NOW}" periodTo="${NOW + 60_000}"/>`;
  const ASKED = '<WaitingForRebuy time="60000" startTime="0"><Seat id="0"/></WaitingForRebuy>';
  // The columns are an earlier request of the server, the new offers and whether the dialog stays.
  // The first offer costs 5 for 1500 chips. A different count, 2 instead of 3, keeps the dialog,
  // but a price of 6 closes it, so that nobody confirms terms other than those shown. An add-on
  // does not replace the rebuy, even with equal terms. A request that is still waiting outweighs
  // both missing offers and a break.
  it.each([
    ['at the same price', '', '<Rebuy cost="5" chips="1500" count="2"/>', true],
    ['at another price', '', '<Rebuy cost="6" chips="1500" count="3"/><Addon cost="5" chips="2500"/>', false],
    ['no longer, but add-ons are', '', '<Addon cost="5" chips="2500"/>', false],
    ['no longer, but add-ons with the same terms are', '', '<Addon cost="5" chips="1500"/>', false],
    ['no longer, but the server still waits for the player', ASKED, '<Addon cost="5" chips="2500"/>', true],
    ['at the same price, and a break starts', '', BREAK, false],
    ['at the same price, and the server waits for the player in a break', ASKED, BREAK, true],
  ])('keeps the rebuy dialog open if rebuys are sold %s', (_how, asked, offers, stays) => {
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

  // Unlike a rebuy, an add-on stays on sale in the break, so the start of the break is no reason
  // to close its dialog.
  it('an open add-on dialog stays open when the break starts', () => {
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
    ['while the server waits for an answer', '', 9000],
    ['after the rebuy is bought', '<PendingReBuy amount="1500"/>', undefined],
  ])('a rebuy from the menu has the time limit of a busted player: %s', (_when, bought, time) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.play(`<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="0"/></WaitingForRebuy>`);
    // The player answered, but the server refused.
    game.layer.hideDialogs();
    // An empty frame leaves the request of the server open, so the dialog gets its 9000 ms. A
    // pending rebuy answers the request, and the dialog opened from the menu then has no limit.
    table.play(bought);
    game.externalAction('rebuy');
    expect([...game.layer.dialogs].map(([id, record]) => [id, record['time']])).toEqual([
      ['DialogRebuy', time],
    ]);
  });

  it('offers a rebuy again if the server refuses the answer', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.play(`<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="0"/></WaitingForRebuy>`);
    game.layer.hideDialogs();
    // The hidden dialog stands for an answer that was sent. After the refusal the server still
    // waits, so the player needs the dialog again, with its time limit.
    table.receive('<Error code="030"/>');
    settle();
    expect(game.layer.dialogs.get('DialogRebuy')).toMatchObject({ time: 9000 });
  });

  it('does not offer a declined rebuy again, unless the player asks for it', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const shown = () => game.layer.dialogs.get('DialogRebuy')?.['time'];
    // Seat 1 is asked as well, so the table still has something to wait for after the player has
    // declined. That is the "rebuy" toast checked below.
    table.play(
      `<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="0"/><Seat id="1"/></WaitingForRebuy>`,
    );
    // Closing is a decision and has to be remembered: the error that follows must not bring the
    // dialog back. Choosing the rebuy in the menu overrides it.
    game.answer('DialogRebuy', 'close');
    table.receive('<Error code="030"/>');
    settle();
    expect([shown(), game.layer.toasts.has('rebuy')]).toEqual([undefined, true]);
    game.externalAction('rebuy');
    expect(shown()).toBe(9000);
    // Now the server refuses the purchase.
    game.answer('DialogRebuy', 'ok');
    table.refuse();
    settle();
    // A refused purchase is different from a declined offer: the player wanted the rebuy, so it is
    // offered again.
    expect(shown()).toBe(9000);
  });

  it('offers a rematch again after the table is redrawn, for the remaining time', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    table.details.playerInfo = { tickets: { count: 0 } } as never;
    table.balance.getTargetBalance().total = 9;
    const parameters = '<Parameters buyIn="5"/><RegistrationTypes><Type type="BALANCE"/></RegistrationTypes>';
    // Gives the remaining seconds of the offer, or undefined if no dialog is open.
    const shown = () => {
      const offer = game.layer.dialogs.get('DialogRematch')?.['rematchData'] as { time: number } | undefined;
      return offer && Math.round(offer.time / 1000);
    };
    // The offer has waited for one second until the last hand was shown.
    table.play(`<Rematch time="10000" startTime="${NOW - 1000}" mode="USD">${parameters}</Rematch>`);
    expect(shown()).toBe(9);
    // Don't offer a rematch again if the player accepted it and the server has not confirmed yet.
    table.orders.place('rematch', NOW - 1000);
    stateRematch(game);
    // While the order is pending, the redrawn dialog lists seat 0 as accepted, although the server
    // has not said so. Without this the player could accept twice.
    expect(game.layer.dialogs.get('DialogRematch')).toMatchObject({ rematchData: { accepted: [0] } });
    table.orders.end('rematch');
    // The times add up: 9 s are left at first, 9 - 4 = 5 after the second step, and 5 - 5 = 0
    // after the third, when no dialog may open.
    const left = [0, 4000, 5000].map(gone => {
      game.layer.hideDialogs();
      vi.advanceTimersByTime(gone);
      stateRematch(game);
      return shown();
    });
    expect(left).toEqual([9, 5, undefined]);
  });

  it('announces a new level, but not the first one, and not over a tournament result', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    // Level 1 is the first one known, so nothing has changed yet. The step to 2 is announced, the
    // repeated 2 is not, and 3 is left out because the result is open by then.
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
    ['negotiates a deal', 'DialogDealMaking', told('DEALING') + '<DealState dealType="ICM"/>'],
  ])('a tournament result is not covered by the message that the tournament %s', (_what, id, change) => {
    // Each change is played at two new tables, first alone and then after a knockout. The first
    // run proves that the message normally appears; without it, its absence in the second run
    // would mean nothing.
    const shown = ['', RANKED].map(before => {
      const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
      table.play(before, change);
      return [...game.layer.toasts.keys(), ...game.layer.dialogs.keys()];
    });
    expect(shown).toEqual([[id], ['DialogTournamentResult']]);
  });
});

describe('results of dialogs', () => {
  // The columns are the dialog, the action, further fields of the answer and the frame sent. An
  // empty frame is a result too: an unknown action must not buy anything, and closing a rematch
  // that was already answered must not reject it.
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

  it('sends the answer to a deal once, and offers the deal again only after a refusal', () => {
    const deal = `<TournamentInfo status="DEALING"/><DealState dealType="ICM" startTime="${NOW}" time="20000" acceptance="true"/>`;
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE, gameState(deal)));
    game.answer('DialogDealMaking', 'acceptDeal', { voteMode: true });
    expect(table.sent()).toBe('<AcceptDeal/>');
    // Joining again redraws the table from a new state. The dialog must still know that the answer
    // was given, or the player could send it twice.
    const answered = () => {
      table.fastJoinTable();
      settle();
      return game.layer.dialogs.get('DialogDealMaking')?.['answered'];
    };
    expect(answered()).toBe(true);
    table.refuse();
    // The refusal ends the order, so the same deal is open for an answer again.
    expect(answered()).toBe(false);
  });

  it('spectators can close and reopen the deal dialog until the deal is over', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE, gameState().replace(' me="0"', '')));
    const status = (name: string) =>
      `<TournamentInfoChange><TournamentInfo status="${name}"/></TournamentInfoChange>`;
    const lookAway = () => game.answer('DialogDealMaking', 'close');
    // Each step is run alone, and the screen is read after it. Closing turns the dialog into the
    // "dealMaking" toast, and a click on that brings the dialog back. The status RUNNING removes
    // both.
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
    ['joins the waiting list as last time', 'true', [], true],
    ['does not join it as last time', 'false', [], false],
  ])('if a group has fewer seats than requested, %s', async (_how, remembered, dialogs, joins) => {
    const { game, table } = open();
    AppSettings.setRecord('autoJoinGroupWaitingListTemporary', remembered);
    const answer = { '#name': 'PutPlayerAtTablesGroupResult', $: { groupId: 'G', spotsLeft: '2' } };
    vi.spyOn(table.requests, 'putPlayerAtTablesGroup').mockResolvedValue(answer);
    // Three seats are requested and the answer leaves 2 open. These 2, and not all 3, go to the
    // waiting list, as numbers="2" below shows.
    game.answer('DialogBuyChips', 'ok', { value: 10, groupId: 'G', entries: 3 });
    await Promise.resolve();
    expect([...game.layer.dialogs.keys()]).toEqual(dialogs);
    expect(table.sent().includes('<JoinTablesGroupWaitingList numbers="2" id="G"')).toBe(joins);
  });
});

it('redraws the cards only once if several settings are saved together', () => {
  const { game } = open();
  // Opening the table may already have drawn the cards, so the count starts from zero here.
  const redraw = vi.mocked(game.seats.active[0]!.updateCards).mockClear();
  for (const key of [S.CARD_BACK, S.CARD_FOUR_COLORED, `${S.CARD_FACE}Night`])
    AppSettings.setRecord(key, 'x');
  AppSettings.save();
  // Three settings change the look of the cards, but the redraw waits for the common save. One
  // redraw for each record would repeat the same work three times.
  expect(redraw).toHaveBeenCalledOnce();
});

it.each([
  ['rebuy', 'DialogRebuy', TOURNAMENT_TABLE],
  ['addon', 'DialogRebuy', TOURNAMENT_TABLE],
  ['addTable', 'DialogBuyChips', cashTable()],
])('offers "%s" only once while the first order is pending', async (action, dialog, details) => {
  vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => /GROUP/.test(name));
  const { game, table } = open(TestTable.joined(details, gameState()));
  // Chips can be offered in a dialog or through openInGameBuyChips, so both count as an offer. The
  // asynchronous timer call also lets promise callbacks run during the 100 ms.
  const asked = async () => {
    game.externalAction(action);
    await vi.advanceTimersByTimeAsync(100);
    return game.layer.dialogs.has(dialog) || game.openInGameBuyChips.mock.calls.length > 0;
  };
  expect(await asked()).toBe(true);
  // This promise stays pending, so the order remains without an answer for the rest of the case.
  vi.spyOn(table, 'sendAsync').mockReturnValue(new Promise(() => {}));
  game.answer(dialog, 'ok', { value: 10, groupId: 'g', isAddon: action === 'addon' });
  // Forgets the calls of the first offer. They would otherwise make the second question look
  // answered with yes.
  game.openInGameBuyChips.mockClear();
  expect(await asked()).toBe(false);
});
