// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { awaitsMeUntil } from '../../sessions/table/questions';
import type { Order } from '../../sessions/table/Orders';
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
import { restoreEvents } from './subjects/restore';
import { openBuyChips } from './subjects/seating';
import { withGames } from './testGame';

const { open, settle } = withGames();
const WATCHING = gameState().replace(' me="0"', '');
const refusal = (code: string) => `<Error code="${code}"/>`;
const limits = (wallet: string, left: number) =>
  `<LimitsOnPokerSessionsNotification wallet="${wallet}" lossAmountLeft="${left}" lossPeriodLeftMillis="60000" cooldownPeriodLeftMillis="90000"/>`;

describe('a table that may not be joined', () => {
  it.each(['030', '099', '002'])('is shown all the same, whenever it is refused: %s', code => {
    const table = new TestTable('debug', 'secret', '7');
    table.receive(cashTable(), refusal('030'));
    const { game } = open(table);
    expect(game.stateIsLoaded).toBe(false);
    table.receive(refusal(code));
    settle();
    expect(game.stateIsLoaded).toBe(true);
  });

  it('is asked for again when the page comes back to it', () => {
    const table = new TestTable('debug', 'secret', '7');
    table.receive(cashTable(), refusal('030'));
    table.sent();
    table.fastJoinTable();
    expect(table.sent()).toBe('<JoinTable/>');
  });
});

describe('what was refused is offered again', () => {
  it.each(['031', '054', '099'])('a seat: %s', code => {
    const { game, table } = open(TestTable.joined(cashTable(), WATCHING));
    game.externalAction('JoinGame');
    const offer = vi.mocked(game.actionsManager.setWaitingListButtons).mockClear();
    table.receive(refusal(code));
    expect(offer).toHaveBeenCalled();
    table.sent();
    game.externalAction('JoinGame');
    expect(table.sent()).toContain('<TakeSeat');
  });

  it('the turn that runs on the time bank, also one that several have at once', () => {
    const { game, table } = open();
    const bank = act(0, `UseTimeBank time="30000" startTime="${NOW + 14_000}"`);
    table.play(`<SynchronousActions>${turn(0, '<AcceptMultiBoards/>')}${turn(1)}</SynchronousActions>`, bank);
    vi.advanceTimersByTime(34_000);
    game.activeActions = false;
    game.shown.mockClear();
    table.receive(refusal('003'));
    settle();
    const [state] = game.shown.mock.lastCall as [GameState];
    expect(state.synchronousActions).toMatchObject([{ seat: 0, useTimeBank: true }, { seat: 1 }]);
  });

  it('the turn, unless its buttons are there', () => {
    const { game, table } = open();
    table.play(turn(0, '<Fold/><Call amount="0.1"/>'));
    const shown = [true, false].map(active => {
      game.activeActions = active;
      game.shown.mockClear();
      table.receive(refusal('003'));
      settle();
      return game.shown.mock.lastCall?.[0].active?.seat;
    });
    expect(shown).toEqual([undefined, 0]);
  });

  it('the answer to a rematch, until it is accepted', () => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    game.layer.showDialog({ id: 'DialogRematch' });
    table.receive(refusal('030'));
    table.status.rematchAccepted = true;
    table.receive(refusal('030'));
    expect(game.layer.updates).toEqual(['enabled']);
  });

  it('the way back into the game', () => {
    const { game, table } = open();
    game.ownSeat!.state = 'out';
    game.externalAction('SitIn');
    const buttons = vi.mocked(game.actionsManager.setButtons).mockClear();
    table.receive(refusal('030'));
    expect(buttons).toHaveBeenLastCalledWith([{ name: 'SitIn' }]);
  });

  it.each([
    ['the session is over', '<PlayerRestrictedByLimits seat="0" cooldownPeriodMillis="60000"/>', []],
    ['the loss limit is reached', limits('USD', 0), []],
    ['a limit in another wallet is reached', limits('EUR', 0), [{ name: 'SitIn' }]],
    ['something may still be lost', limits('USD', 5), [{ name: 'SitIn' }]],
  ])('the way back into the game, when %s', (_when, change, offered) => {
    const { game, table } = open();
    game.ownSeat!.state = 'out';
    const buttons = vi.mocked(game.actionsManager.setButtons).mockClear();
    if (change.startsWith('<Player')) table.play(change);
    else table.receive(change);
    expect(buttons).toHaveBeenLastCalledWith(offered);
    table.status.meOut = true;
    for (const drawAnew of [
      () => table.receive(refusal('030')),
      () => table.play('<CaptchaState success="false" failReason="WRONG_ANSWER"/>'),
      () => game.answer('DialogBuyChips', 'close'),
    ]) {
      buttons.mockClear();
      drawAnew();
      expect(buttons).toHaveBeenLastCalledWith(offered);
    }
  });

  it.each(['by the player', 'by the settings'])(
    'the first chips, bought %s, for the time that is left',
    how => {
      const { game, table } = open();
      table.receive('<BalanceInfo min="4" max="40" available="50" time="30000" elapsed="1000"/>');
      if (how === 'by the settings') table.buyIn!.auto = true;
      game.openInGameBuyChips.mockClear();
      vi.advanceTimersByTime(9000);
      table.receive(refusal('026'));
      expect(game.openInGameBuyChips).not.toHaveBeenCalled();
      table.receive(refusal('030'));
      expect(game.openInGameBuyChips.mock.lastCall?.slice(0, 5)).toEqual([4, 40, undefined, 30_000, 10_000]);
      vi.advanceTimersByTime(20_000);
      game.openInGameBuyChips.mockClear();
      table.receive(refusal('030'));
      expect(game.openInGameBuyChips).not.toHaveBeenCalled();
    },
  );

  it('no chips once the player has declined them', () => {
    const { game, table } = open();
    table.receive('<BalanceInfo min="4" max="40" time="30000"/>');
    game.layer.showDialog({ id: 'DialogBuyChips' });
    game.answer('DialogBuyChips', 'close');
    game.openInGameBuyChips.mockClear();
    table.receive(refusal('030'));
    expect(game.openInGameBuyChips).not.toHaveBeenCalled();
  });

  it('chips, within what the lost ones have left of the limit of the session', async () => {
    const { game, table } = open();
    vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => name.includes('LIMITS'));
    const limits = XPath.XMLStringToJSON('<LimitsOnPokerSessions lossAmountLeft="50"/>')!;
    vi.spyOn(table.requests, 'getLimits').mockResolvedValue(limits);
    game.openInGameBuyChips.mockImplementation(() => game.layer.showDialog({ id: 'DialogBuyChips' }));
    Object.assign(table.details, { limits: { lossAmountLeft: 150 } });
    table.receive('<BalanceInfo min="4" max="100" time="30000"/>');
    await vi.advanceTimersByTimeAsync(200);
    const offers = game.openInGameBuyChips.mock.calls.map(([min, max, left]) => [min, max, left]);
    expect(offers).toEqual([
      [4, 100, 150],
      [4, 100, 50],
    ]);
  });

  it('a seat whose limits the server would not tell', async () => {
    const { game, table } = open(TestTable.joined(cashTable(), WATCHING));
    vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => name.includes('LIMITS'));
    const reason = XPath.XMLStringToJSON(refusal('030'));
    vi.spyOn(table.requests, 'getLimits').mockRejectedValue(reason);
    game.externalAction('JoinGame');
    const offer = vi.mocked(game.actionsManager.setWaitingListButtons).mockClear();
    await vi.advanceTimersByTimeAsync(0);
    expect([[...game.layer.toasts.keys()], offer.mock.calls.length]).toEqual([['030'], 1]);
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
  'a table that is drawn anew before the answer does not sell %s twice',
  async (_what, offer, dialog, value) => {
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    game.openInGameBuyChips.mockImplementation(() => game.layer.showDialog({ id: 'DialogBuyChips' }));
    table.receive(offer);
    expect([...game.layer.dialogs.keys()]).toEqual([dialog]);
    game.answer(dialog, 'ok', { value });
    const asked: number[] = [];
    for (const code of ['024', '030']) {
      table.refuse(code);
      game.layer.hideDialogs();
      const { seats, waitingForRebuy } = recordOf<GameState>(table.getGameState()!);
      const { timer } = seats.seat[0]!;
      if (timer?.buyChips) parseByIn(game, { ...table.buyIn, ...timer, ...timer.buyChips });
      if (waitingForRebuy) changeWaitingForRebuy(game, waitingForRebuy);
      asked.push(game.layer.dialogs.size);
    }
    // Only the second refusal may have been that of the purchase.
    expect(asked).toEqual([0, 1]);
  },
);

it('asks for chips again with the amount that the player had chosen, until some are there', () => {
  const { game, table } = open();
  const ask = () => {
    openBuyChips(game, [4, 40, undefined, 30_000], { entries: undefined, preferredValue: 20 });
    return game.layer.dialogs.get('DialogBuyChips')?.['preferredValue'];
  };
  const asked = [ask()];
  game.answer('DialogBuyChips', 'ok', { value: 12 });
  table['enterRequest']();
  asked.push(ask());
  table.receive(cashTable(), gameState());
  table.play('<ChipsRebuy seat="0" amount="12"/>');
  expect([...asked, ask()]).toEqual([20, 12, 20]);
});

it.each([
  ['for this seat answer its question', true],
  ['for another table leave the question open', false],
])('chips bought through the group %s', (_what, here) => {
  const { game, table } = open();
  table.receive('<BalanceInfo min="4" max="40" time="30000"/>');
  vi.spyOn(table.requests, 'putPlayerAtTablesGroup').mockReturnValue(new Promise(() => {}));
  game.answer('DialogBuyChips', 'ok', { value: 10, groupId: 'G', buyChipsAtThisTable: here });
  expect(awaitsMeUntil(table) === undefined).toBe(here);
});

it.each([
  ['lets the time to buy chips run out', 'timeout', 9000, 1],
  ['declines them', 'close', 3000, 0],
])('who %s loses the seat, and is told why only if need be', (_who, answer, passed, told) => {
  const { game, table } = open();
  const tell = vi.spyOn(table, 'tellOfPayment');
  table.receive('<BalanceInfo min="4" max="40" time="9000"/>');
  vi.advanceTimersByTime(passed);
  game.answer('DialogBuyChips', answer);
  table.play('<NewPlayer seat="0"/>');
  expect(tell).toHaveBeenCalledTimes(told);
});

describe('a captcha', () => {
  it.each([false, true])('runs on while the table is drawn anew; its start is told: %s', told => {
    const { game, table } = open();
    const startTime = told ? `startTime="${table.serverTime.time - 15_000}"` : '';
    const left = () => {
      const { time, startTime: start, currentTime } = game.layer.dialogs.get('DialogCaptcha') as never;
      return time - (currentTime - start);
    };
    table.play(`<CaptchaState time="60000" elapsed="15000" ${startTime}>AAAA</CaptchaState>`);
    expect(left()).toBe(45_000);
    vi.advanceTimersByTime(10_000);
    game.layer.hideDialogs();
    stateCaptcha(game, table.getCaptchaState()!);
    expect(left()).toBe(35_000);
  });

  it('is told again once for a new picture, and not after every turn', () => {
    const { game, table } = open();
    const update = vi.spyOn(game.interaction, 'updateDialog');
    table.play(
      '<CaptchaState time="60000">AAAA</CaptchaState>',
      '<CaptchaState time="60000">BBBB</CaptchaState>',
    );
    expect([update.mock.calls.length, table.captchaIsWaiting]).toEqual([1, false]);
  });

  it('that was answered wrongly is told of once', () => {
    const { game, table } = open();
    table.play('<CaptchaState success="false" failReason="WRONG_ANSWER"/>');
    expect([game.layer.toasts.size, table.getCaptchaState()]).toEqual([1, undefined]);
  });
});

it('asks no longer for chips that have come by themselves', () => {
  const { game, table } = open();
  game.layer.showDialog({ id: 'DialogBuyChips' });
  const asks = [1, 0].map(seat => {
    table.play(`<ChipsRebuy seat="${seat}" amount="5"/>`);
    return game.layer.dialogs.has('DialogBuyChips');
  });
  expect(asks).toEqual([true, false]);
});

it('confirms chips that are bought in a turn at once, while other warnings wait for its end', () => {
  const { game, table } = open();
  table.play(turn(0, '<Fold/><Call amount="0.1"/>'), '<ReservedChipsChange amount="5"/>');
  const ids = [...game.layer.toasts.keys(), '030'];
  expect(ids.map(id => game.interaction.toastsWait(id))).toEqual([false, true]);
});

const UNANSWERED = 'Oak #7: {locale|STR_TABLE_INFO_CHIPS_UNANSWERED|{currency|20|USD}|{currency|30|USD}}';

it.each([
  ['what there was and is', '', [UNANSWERED]],
  [
    'what comes after the hand',
    '<ReservedChips amount="5"/>',
    ['warning: {locale|STR_TABLE_INFO_RESERVED_CHIPS|{currency|5|USD}}'],
  ],
  ['that an add-on is missing', '', [UNANSWERED], 'addon'],
  [
    'what there was and is, though it asks again,',
    '<Timer time="9000"><BuyChips min="4" max="40"/></Timer>',
    [UNANSWERED],
  ],
])(
  'tells %s when the answer to an order of chips was lost with the line',
  (_what, reserved, told, order = 'chips') => {
    const { game, table } = open();
    table.orders.place(order as Order);
    table['enterRequest']();
    const notices = new Map<string, string>();
    table.addEvent('showNotification', (_type, _table, { id, message }) => notices.set(id, message));
    table.addEvent('hideNotification', (_type, _table, { id }) => notices.delete(id));
    const draw = () => {
      game.layer.toasts.clear();
      restoreEvents(game, {} as GameState);
      return [...notices.values(), ...game.layer.toasts.values()];
    };
    expect(draw()).toEqual([]);
    const state = gameState('', reserved).replace('stack-size="20"', 'stack-size="30"');
    table.receive(cashTable(), state);
    expect(draw()).toEqual(told);
    // Who buys anew knows.
    table.orders.place('chips');
    expect(draw()).toEqual([]);
  },
);
