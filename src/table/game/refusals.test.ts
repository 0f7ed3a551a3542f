// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { awaitsMeUntil } from '../../sessions/table/questions';
import { recordOf, type GameState } from '../../sessions/table/state/records';
import {
  act,
  cashTable,
  gameState,
  message,
  NOW,
  TestTable,
  TOURNAMENT_TABLE,
  turn,
} from '../../sessions/table/testTable';
import { parseByIn } from './subjects/joining';
import { stateCaptcha } from './subjects/limits';
import { changeWaitingForRebuy } from './subjects/players';
import { withGames } from './testGame';

/**
 * Checks what a table offers the player after the server refuses something, and how offers of
 * chips, rebuys and captchas outlive a redraw. A typical test opens a game on a test table, feeds
 * it server messages and lets it settle. It then looks at the states given to game.shown, at the
 * open dialogs or at the requests sent. Time is fake and passes only when a test advances it, and
 * mocks are cleared before the step under test so that earlier calls don't count.
 */
const { open, settle } = withGames();
/**
 * Without the me attribute the player has no seat in this state and only watches.
 */
const WATCHING = gameState().replace(' me="0"', '');
const refusal = (code: string) => `<Error code="${code}"/>`;
describe('a table that refuses to be joined', () => {
  it.each(['030', '099', '002'])('is still shown after the refusal: %s', code => {
    const table = new TestTable('debug', 'secret', '7');
    // The first refusal arrives together with the table, before the game opens, so the game starts
    // with a state that isn't loaded. The second one has to change that, whatever its code.
    table.receive(cashTable(), refusal('030'));
    const { game } = open(table);
    expect(game.stateIsLoaded).toBe(false);
    table.receive(refusal(code));
    settle();
    expect(game.stateIsLoaded).toBe(true);
  });

  it('is requested again when the page returns to it', () => {
    const table = new TestTable('debug', 'secret', '7');
    table.receive(cashTable(), refusal('030'));
    // Takes out what was sent so far, so the exact comparison below sees only the new join.
    table.sent();
    table.fastJoinTable();
    expect(table.sent()).toBe('<JoinTable/>');
  });
});

describe('after a refusal, the client offers again', () => {
  it.each([
    ['a question, after a pending order has ended', '030', 1],
    ['nothing, if it was a chat message', '026', 0],
  ])('%s', (_when, code, times) => {
    const { game, table } = open();
    // With an order pending, neither refusal may redraw the table at once. That is why the first
    // check expects no call for either code.
    table.orders.place('chips');
    game.shown.mockClear();
    table.receive(refusal(code));
    settle();
    expect(game.shown).not.toHaveBeenCalled();
    table.arrive();
    // Once the table has arrived and 2000 ms have passed, the offer may return: one call for 030,
    // none for the chat code 026.
    vi.advanceTimersByTime(2000);
    settle();
    expect(game.shown).toHaveBeenCalledTimes(times);
  });

  it('a turn on the time bank, even if several players act at the same time', () => {
    const { game, table } = open();
    // The time bank starts at NOW + 14,000 and lasts 30,000, so it ends at NOW + 44,000. After the
    // 34,000 that pass below, 10,000 are left and the turn must still be offered.
    const bank = act(0, `UseTimeBank time="30000" startTime="${NOW + 14_000}"`);
    table.play(`<SynchronousActions>${turn(0, '<AcceptMultiBoards/>')}${turn(1)}</SynchronousActions>`, bank);
    vi.advanceTimersByTime(34_000);
    game.activeActions = false;
    game.shown.mockClear();
    table.receive(refusal('003'));
    settle();
    const [state] = game.shown.mock.lastCall as [GameState];
    // toMatchObject also compares the length of an array, so both acting seats have to be present,
    // not just the one on the time bank.
    expect(state.synchronousActions).toMatchObject([{ seat: 0, useTimeBank: true }, { seat: 1 }]);
  });

  it('a turn, unless its buttons are already visible', () => {
    const { game, table } = open();
    table.play(turn(0, '<Fold/><Call amount="0.1"/>'));
    // Visible buttons come first and must bring no new turn, hence undefined. Hidden ones must
    // bring back the turn of seat 0. Without the mockClear in each round, lastCall would still
    // hold an older state.
    const shown = [true, false].map(active => {
      game.activeActions = active;
      game.shown.mockClear();
      table.receive(refusal('003'));
      settle();
      return game.shown.mock.lastCall?.[0].active?.seat;
    });
    expect(shown).toEqual([undefined, 0]);
  });

  it('"Sit in", if the limits of the session refused it', () => {
    const { game, table } = open();
    table.play(act(0, 'SitOut'), '<PlayerRestrictedByLimits seat="0"/>');
    expect(game.actionsManager.setButtons).toHaveBeenLastCalledWith([{ name: 'SitIn' }]);
  });

  it('the password dialog, until the server sends a state', () => {
    const { game, table } = open();
    // The dialog is opened by hand. A refusal with 023 has to leave it open, and the next full
    // state has to close it.
    game.layer.showDialog({ id: 'DialogPassword' });
    const asks = [refusal('023'), gameState()].map(answer => {
      table.receive(answer);
      settle();
      return game.layer.dialogs.has('DialogPassword');
    });
    expect(asks).toEqual([true, false]);
  });

  it('no chips if the player has declined them', () => {
    const { game, table } = open();
    table.receive('<BalanceInfo min="4" max="40" time="30000"/>');
    game.layer.showDialog({ id: 'DialogBuyChips' });
    // Closing the dialog declines the offer, so the redraw after the refusal must show seat 0
    // without the timer that would ask again.
    game.answer('DialogBuyChips', 'close');
    game.shown.mockClear();
    table.receive(refusal('030'));
    settle();
    expect(game.shown.mock.lastCall?.[0].seats.seat[0].timer).toBeUndefined();
  });

  it('chips, within the remaining loss limit of the session', async () => {
    const { game, table } = open();
    // Answers true for permissions with LIMITS in their name and false for others, which turns the
    // session limits on.
    vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => name.includes('LIMITS'));
    const limits = XPath.XMLStringToJSON('<LimitsOnPokerSessions lossAmountLeft="50"/>')!;
    vi.spyOn(table.requests, 'getLimits').mockResolvedValue(limits);
    game.openInGameBuyChips.mockImplementation(() => game.layer.showDialog({ id: 'DialogBuyChips' }));
    // The table already knows a limit of 150, while the request returns 50. The first offer uses
    // the known value and a second one follows with the fetched value.
    Object.assign(table.details, { limits: { lossAmountLeft: 150 } });
    table.receive('<BalanceInfo min="4" max="100" time="30000"/>');
    // The async form also lets promises resolve between timers, which the mocked getLimits needs.
    await vi.advanceTimersByTimeAsync(200);
    const offers = game.openInGameBuyChips.mock.calls.map(([min, max, left]) => [min, max, left]);
    expect(offers).toEqual([
      [4, 100, 150],
      [4, 100, 50],
    ]);
  });

  it('a seat, if the server did not send its limits', async () => {
    const { game, table } = open(TestTable.joined(cashTable(), WATCHING));
    vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => name.includes('LIMITS'));
    const reason = XPath.XMLStringToJSON(refusal('030'));
    // The request fails with the parsed refusal itself, so its code 030 can appear as the toast.
    // One redraw must follow, so that the seat is offered again.
    vi.spyOn(table.requests, 'getLimits').mockRejectedValue(reason);
    game.externalAction('JoinGame');
    game.shown.mockClear();
    await vi.advanceTimersByTimeAsync(0);
    settle();
    expect([[...game.layer.toasts.keys()], game.shown.mock.calls.length]).toEqual([['030'], 1]);
  });
});

it.each([
  ['first chips', '<BalanceInfo min="4" max="40" time="30000"/>', 'DialogBuyChips', 20],
  [
    'a rebuy',
    message(`<WaitingForRebuy time="30000" startTime="${NOW}"><Seat id="0"/></WaitingForRebuy>`),
    'DialogRebuy',
    undefined,
  ],
])(
  'a table that is redrawn before the answer does not sell %s twice',
  async (_what, offer, dialog, value) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    // The mock replaces the method that would open the dialog, so it has to open one itself for
    // the answer below to have a target.
    game.openInGameBuyChips.mockImplementation(() => game.layer.showDialog({ id: 'DialogBuyChips' }));
    table.receive(offer);
    expect([...game.layer.dialogs.keys()]).toEqual([dialog]);
    game.answer(dialog, 'ok', { value });
    const asked: number[] = [];
    for (const code of ['024', '030']) {
      table.refuse(code);
      // Hiding the dialogs and passing the stored state to the two functions below plays the part
      // of a redraw. A purchase that still awaits its answer must not open a dialog again.
      game.layer.hideDialogs();
      const { seats, waitingForRebuy } = recordOf<GameState>(table.getGameState()!);
      const { timer } = seats.seat[0]!;
      // Later spreads win, so the values of the current offer replace those of the general buy-in.
      if (timer?.buyChips) parseByIn(game, { ...table.buyIn, ...timer, ...timer.buyChips });
      if (waitingForRebuy) changeWaitingForRebuy(game, waitingForRebuy);
      asked.push(game.layer.dialogs.size);
    }
    // Only the second refusal may be about the purchase.
    expect(asked).toEqual([0, 1]);
  },
);

it.each([
  ['for this seat answer its offer', true],
  ['for another table keep the offer open', false],
])('chips bought through the group %s', (_what, here) => {
  const { game, table } = open();
  table.receive('<BalanceInfo min="4" max="40" time="30000"/>');
  // The promise never settles, so the outcome depends on the player's answer alone and not on a
  // reply from the server.
  vi.spyOn(table.requests, 'putPlayerAtTablesGroup').mockReturnValue(new Promise(() => {}));
  game.answer('DialogBuyChips', 'ok', { value: 10, groupId: 'G', buyChipsAtThisTable: here });
  // undefined means that no question waits for the player any more, which is expected only if the
  // chips are for this table.
  expect(awaitsMeUntil(table) === undefined).toBe(here);
});

describe('a captcha', () => {
  it.each([false, true])(
    'keeps its remaining time after the table is redrawn, with a start time: %s',
    told => {
      const { game, table } = open();
      // Both forms describe the same moment: the start lies 15,000 back, or only the elapsed
      // 15,000 is given.
      const startTime = told ? `startTime="${table.serverTime.time - 15_000}"` : '';
      const left = () => {
        const { time, startTime: start, currentTime } = game.layer.dialogs.get('DialogCaptcha') as never;
        // Remaining time is the total minus what has passed since the start: 60,000 - 15,000 =
        // 45,000, and 35,000 after another 10,000.
        return time - (currentTime - start);
      };
      table.play(`<CaptchaState time="60000" elapsed="15000" ${startTime}>AAAA</CaptchaState>`);
      expect(left()).toBe(45_000);
      vi.advanceTimersByTime(10_000);
      game.layer.hideDialogs();
      // Uses the captcha state kept by the table, so the reopened dialog must go on counting
      // rather than start over.
      stateCaptcha(game, table.getCaptchaState()!);
      expect(left()).toBe(35_000);
    },
  );

  it('updates the dialog only for a new picture, not after every turn', () => {
    const { game, table } = open();
    // The first picture opens the dialog without an update and the second one replaces it, so
    // exactly one update is expected.
    const update = vi.spyOn(game.interaction, 'updateDialog');
    table.play(
      '<CaptchaState time="60000">AAAA</CaptchaState>',
      '<CaptchaState time="60000">BBBB</CaptchaState>',
    );
    expect([update.mock.calls.length, table.captchaIsWaiting]).toEqual([1, false]);
  });

  it('reports a wrong answer once', () => {
    const { game, table } = open();
    table.play('<CaptchaState success="false" failReason="WRONG_ANSWER"/>');
    // The stored state must be gone too, otherwise a redraw could report the same answer again.
    expect([game.layer.toasts.size, table.getCaptchaState()]).toEqual([1, undefined]);
  });
});

it('closes the buy-chips dialog if the player receives chips', () => {
  const { game, table } = open();
  game.layer.showDialog({ id: 'DialogBuyChips' });
  // Seat 1 comes first because the dialog is opened only once: chips for a neighbour leave it
  // open, chips for the player's own seat 0 close it.
  const asks = [1, 0].map(seat => {
    table.play(`<ChipsRebuy seat="${seat}" amount="5"/>`);
    return game.layer.dialogs.has('DialogBuyChips');
  });
  expect(asks).toEqual([true, false]);
});
