// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { TButton } from '../../controls/buttons/TButton';
import { List } from '../../controls/lists/List';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVTicker } from '../../core/time/QVTicker';
import { XPath } from '../../core/xml/XPath';
import { Dialog } from '../../dialogs/window/Dialog';
import { letsTapPass } from '../../display/input/letTapPass';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { FormatService } from '../../format/FormatService';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { getDealState } from '../../net/parsers/table/GameStateDataParser.table';
import { getKnockoutPayouts } from '../../net/parsers/table/GameStateDataParser.tournament';
import type { TournamentNotice } from '../../sessions/table/state/TournamentTableStatuses';
import { TestTable, TOURNAMENT_TABLE } from '../../sessions/table/testTable';
import { type TestGame, withGames } from '../game/testGame';
import { BoostAnimation } from './BoostAnimation';
import { BountyDistributor } from './BountyDistributor';
import { dealRows } from './dealRows';
import { DialogChat } from './DialogChat';
import { DialogDealMaking } from './DialogDealMaking';
import { DialogRematch } from './DialogRematch';
import { knockoutsOf } from './knockouts';
import { prizeCells, reelLines, reelPlan } from './reel';
import { TourneyStatusSmartSwitcher } from './TourneyStatusSmartSwitcher';

const { open, settle } = withGames();
const node = (text: string) => XPath.XMLStringToJSON(text, true);
/**
 * The three times are for the cross, the bounty and each jackpot, in this order.
 */
const payouts = (inside: string) =>
  `<KnockoutPayouts bustedPlayerAnimationTimeout="2000" koAnimationTimeout="1500" bountyJpAnimationTimeout="4000">${inside}</KnockoutPayouts>`;

describe('knockouts', () => {
  it('show the cross, then the bounty, and delay the next change until the end', () => {
    // Read before the mock is replaced, so that the wrapper calls the earlier implementation and
    // not itself.
    const build = vi.mocked(ObjectBuilder.build).getMockImplementation()!;
    vi.mocked(ObjectBuilder.build).mockImplementation((game, ...more) => {
      (game as TestGame).addChild(Object.assign(new BountyDistributor(), { name: 'bountyDistributor' }));
      return build(game, ...more);
    });
    const { game, table } = open(TestTable.joined(TOURNAMENT_TABLE));
    const times: Record<string, number> = {};
    let now = 0;
    // Returns a function that records the time of its call under its first argument. A later call
    // with the same argument would replace the time.
    const note = (what: string) => (amount?: unknown) => void (times[`${what} ${String(amount)}`] = now);
    const [winner, busted] = game.seats.active;
    Object.assign(busted!, { knockoutLoss: note('cross') });
    Object.assign(winner!, { knockoutWin: note('bounty') });
    vi.mocked(game.dealerChipControl.newPosition).mockImplementation(note('button'));

    // The bounty of the winner is 15 after an increase of 5, so a mix-up of the two amounts would
    // be noticed.
    const knockout = `<Knockout busted="1" winners="0"/><KnockoutBounty seat="0" amount="15"/>
      <KnockoutPayout seat="0" busted="1" amount="5" selfBountyChange="5"/>`;
    table.play(payouts(knockout), '<Dealer number="2"/>');
    // Each step moves the frames and the fake timers by the same 10 ms, so that both clocks agree
    // with `now`.
    for (; now < 5000; now += 10) {
      Resolution.stage.callEvent(ResolutionCall.ENTER_FRAME, 10);
      vi.advanceTimersByTime(10);
    }
    // The bounty follows the 2000 ms of the cross. It takes 1500 ms, so the button is free at 3500
    // and moves two steps later.
    expect(times).toEqual({ 'cross false': 0, 'bounty 5': 2000, 'button 2': 3520 });
    expect(winner!.knockoutValue).toBe(15);
  });

  it('are sorted by seat, shared ones last, each with the prizes of its own winners', () => {
    const data = getKnockoutPayouts(
      node(
        payouts(`<Knockout busted="3,5" winners="1"/><Knockout busted="7" winners="2,6"/><Knockout busted="2" winners="4"/>
          <KnockoutPayout seat="6" selfBountyChange="0.1"/><KnockoutPayout seat="6" selfBountyChange="0.2"/>
          <BountyJpWin><Winner seat="6" prize="10"/></BountyJpWin><BountyJpWin><Winner seat="6" prize="20"/></BountyJpWin>`),
      ),
    )!;
    // For seat 7, the cross and the bounty take 2000 + 1500 = 3500 ms, and two jackpots of 4000
    // make it 11,500. Seat 2 has only the cross. '3,5' isn't a single number, so it gets the
    // highest rank and goes last.
    expect(knockoutsOf(data, false)).toMatchObject([
      { busted: [2], showTime: 2000 },
      {
        busted: [7],
        amountsChanges: [undefined, 0.3],
        prizes: [[], [10, 20]],
        jackpotAt: 3500,
        showTime: 11_500,
      },
      { busted: [3, 5] },
    ]);
    expect(knockoutsOf(data, true)[1]!.prizes).toEqual([[], [30]]);
  });
});

describe('switcher of notices', () => {
  const [REBUY, BREAK, ADDON] = ['REBUY_OVER', 'WAIT_FOR_BREAK', 'WAIT_FOR_ADDON'];

  // The key is the time in seconds. At this time, each of the lists replaces the notices.
  it.each<[string, Record<number, string[][]>, Record<number, string>]>([
    ['follows the priority, then pauses', { 0: [[ADDON, REBUY]] }, { 0: REBUY, 5: ADDON, 10: '', 30: REBUY }],
    [
      'interrupts a pause',
      { 0: [[REBUY]], 13: [[REBUY, BREAK]] },
      { 0: REBUY, 5: '', 13: BREAK, 18: '', 30: REBUY },
    ],
    [
      'pauses for at least 5 seconds',
      { 0: [[REBUY]], 22: [[REBUY, BREAK]] },
      { 0: REBUY, 5: '', 22: BREAK, 27: '', 32: REBUY },
    ],
    ['stops if there are no notices', { 0: [[REBUY]], 2: [[]] }, { 0: REBUY, 2: '' }],
    [
      'shows a notice that replaces all others in the same frame',
      { 0: [[REBUY]], 2: [[], [BREAK]] },
      { 0: REBUY, 2: BREAK, 7: '', 27: BREAK, 32: '' },
    ],
  ])('%s', (_name, changes, expected) => {
    // The third case traces the minimum: the pause starts at 5 s and has lasted 17 s when BREAK
    // interrupts it at 22 s. At 27 s, only 3 s would be left, so the pause gets 5 s and ends at 32
    // s.
    const switcher = new TourneyStatusSmartSwitcher();
    const shown: Record<number, string> = {};
    let now = 0;
    // A switch comes one frame after its time has run out, such as at 5.02 s, so the time is
    // rounded. A pause is recorded as an empty text.
    switcher.addEvent(
      SimpleCall.SWITCH,
      () => (shown[Math.round(now / 1000)] = switcher.current?.status ?? ''),
    );
    for (; now < 34_000; now += 20) {
      // All lists of a second are given before the frame, as in the last case, where an empty list
      // and a new one lead to a single switch.
      for (const ids of changes[now / 1000] ?? []) {
        switcher.validate(new Map(ids.map(status => [status, { status } as TournamentNotice])));
      }
      QVTicker.instance.callEvent(SimpleCall.FRAME, 20);
    }
    // The ticker is shared by the cases, so the listener has to be removed.
    switcher.destructor();
    expect(shown).toEqual(expected);
  });
});

describe('reel', () => {
  const rows = (...totals: number[]) => totals.map(total => ({ total }));

  // Four lines show how the reel repeats. Cells of 50, 20 and 10 with 20 drawn are turned into 20,
  // 50, 10, and the fourth line starts over with 20.
  it.each([
    ['among the others', rows(50, 20, 10), 20, [20, 50, 10, 20]],
    ['instead of the first nearest prize', rows(30, 10), 20, [20, 10, 20, 10]],
    ['without the row of the jackpot', [{ total: 999, jackpot: true }, ...rows(10, 5)], 10, [10, 5, 10, 5]],
    ['alone, if there is only the jackpot', [{ total: 999, jackpot: true }], 7, [7, 7, 7, 7]],
  ])('ends at the drawn prize: %s', (_name, payments, drawn, lines) => {
    // 30 and 10 are both 10 away from 20, and the first one is replaced. If there is only the
    // jackpot, no cell is left, and the drawn prize becomes the only one.
    expect(reelLines(prizeCells(payments, drawn, false), 4).map(({ amount }) => amount)).toEqual(lines);
  });

  it('rotates by 17 lines in the usual time', () => {
    // The stop and the removal need 7300 ms, which leaves 3960, enough for one cycle: 2389 - 1500
    // = 889 ms at full speed. The lines are (889 + 2600) / 210, rounded to 17.
    expect(reelPlan(12_160 - 900)).toEqual({ cycles: 1, rolling: 889, lines: 17 });
  });
});

it('lists a deal by stack, with the chip leader first, and sums up the selected offer', () => {
  // Each amount goes to the seat of its index. EQUAL has a fourth one, for a seat without a
  // player, which must not add a row.
  const offer = (type: string, ...amounts: number[]) =>
    `<DealMakingInfo dealType="${type}">${amounts.map((amount, seat) => `<SeatAmount seat="${seat}" amount="${amount}"/>`).join('')}</DealMakingInfo>`;
  const deal = getDealState(
    node(`<DealState dealType="ICM" chipLeader="2" acceptance="true"><CurrentGameInfo>
      <Player seat="0" chips="100"/><Player seat="1" chips="300" accepted="true"/><Player seat="2" chips="300"/>
      </CurrentGameInfo>${offer('ICM', 0.1, 0.2, 0.3)}${offer('EQUAL', 1, 1, 1, 1)}</DealState>`),
  )!;
  // Seats 1 and 2 have equal stacks, and the leader, seat 2, comes first although it is later in
  // the data. The arrays must have the same length, so the total is the fourth and last row.
  expect(dealRows(deal, { nickAt: String, money: String })).toMatchObject([
    { nick: '2', prize_ICM: '0.3', textFormat_nick: 'nick' },
    { nick: '1', skin: 'Accepted' },
    { nick: '0' },
    { chips: 700, prize_ICM: '0.6' },
  ]);
});

it('one tap accepts a deal, but a tap meant for another kind of deal is ignored', () => {
  vi.spyOn(Dialog.prototype, 'prepareForOpen').mockReturnValue();
  vi.spyOn(Dialog.prototype, 'opened', 'get').mockReturnValue(true);
  const dialog = new DialogDealMaking();
  const accept = new TButton();
  dialog['_elements'].set('buttonAccept', accept);
  const told = (dealType: string, acceptance = false) =>
    dialog.prepareForOpen({
      details: {} as never,
      status: { mySeat: 0 } as never,
      dealInfo: {
        dealType,
        acceptance,
        chipLeader: 0,
        currentGameInfo: [{ seat: 0 }],
        dealMakingInfo: [],
      } as never,
    });
  // Lets 300 ms pass before the step, not after it, so the result shows the state directly after
  // the step.
  const after = (step: () => unknown) => {
    vi.advanceTimersByTime(300);
    step();
    return [accept.enabled, letsTapPass(dialog)];
  };
  told('ICM');
  expect(after(() => dialog.getActionData({ action: 'selectDeal|EQUAL' }))).toEqual([true, false]);
  expect(after(() => told('ICM'))).toEqual([true, true]);
  const press = () => dialog.processActionData({ action: 'acceptDeal' });
  expect(after(press)).toEqual([false, false]);
  expect(after(() => told('ICM', true))).toEqual([true, true]);
  // Called without `after`, so no time passes between this tap and the check below. The update
  // must not enable the button again.
  press();
  // Another player has accepted.
  expect(after(() => dialog.update(undefined))).toEqual([false, false]);
});

it('keeps the payment method and the typed text if the same rematch is offered again, but not for a new one', () => {
  vi.spyOn(Dialog.prototype, 'prepareForOpen').mockReturnValue();
  vi.spyOn(Dialog.prototype, 'prepareForClose').mockReturnValue();
  vi.spyOn(FormatService, 'format').mockReturnValue('');
  const [dialog, list, chat] = [new DialogRematch(), new List(), new DialogChat()];
  list.selectable = true;
  dialog['_elements'].set('registerList', list).set('chat', chat);
  dialog.configurateDialog();
  const offer = (startTime: number) => {
    const ways = ['BALANCE', 'TOURNAMENT_MONEY'].map(type => ({ type, value: 5, available: 9 }));
    dialog.prepareForOpen({
      details: { lastRegType: 'BALANCE' } as never,
      rematchData: { startTime } as never,
      registration: new ArrayCollection(ways) as never,
    });
    return [dialog.getActionData({ action: 'acceptRematch' })['regType'], chat.input.text];
  };
  expect(offer(1)).toEqual(['BALANCE', '']);
  list.selectedIndex = 1;
  list.callEvent(SimpleCall.SELECT);
  chat.input.text = 'Again?';
  void dialog.processActionData({ action: 'acceptRematch' });
  // The payment method stays selected, but can't be changed. Closing the dialog is not a second answer.
  expect([list.enabled, list.selectable]).toEqual([false, true]);
  expect(dialog.getActionData({ action: 'close' })).toMatchObject({ answered: true });
  // Closes and opens the dialog twice, in this order: first with the known start time 1, then with
  // 2, for which the selection and the text are reset.
  const later = [1, 2].map(startTime => (dialog.prepareForClose(), offer(startTime)));
  expect(later).toEqual([
    ['TOURNAMENT_MONEY', 'Again?'],
    ['BALANCE', ''],
  ]);
});

it('a chat message in a dialog returns to its field if it could not be sent', () => {
  const { game } = open(TestTable.joined());
  const chat = new DialogChat();
  chat.addEvent('action', (_type, _chat, data) => game.answer('DialogRematch', 'chat', { ...data }));
  const send = vi.spyOn(game.session.requests, 'actionSendChatMessage');
  // `false` means that the message wasn't sent. Its text then comes back without the outer spaces.
  const left = [false, true].map(sent => {
    send.mockReturnValue(sent);
    chat.input.text = ' Again? ';
    chat['send']();
    return chat.input.text;
  });
  expect(left).toEqual(['Again?', '']);
});

it('a hidden fast-fold table changes its opponents without locking the stage', () => {
  const { game } = open(TestTable.joined());
  Resolution.stage.addChild(game);
  for (const seat of game.seats.active) seat.visible = false;
  const swap = Object.assign(new BoostAnimation(game as never), { animation: 'slide' });
  const lock = vi.spyOn(Resolution, 'lock');
  // Counts the locks of each run on its own, since the mock is cleared before `close`.
  const held = [true, false].map(visible => {
    game.visible = visible;
    lock.mockClear();
    swap.close();
    return lock.mock.calls.length;
  });
  expect(held).toEqual([1, 0]);
  swap.destructor();
});

it('a fast-fold table continues even if the end of the animation fails', () => {
  const swap = new BoostAnimation(open(TestTable.joined()).game as never);
  const told = vi.fn();
  swap.addEvent('action', (_type, _swap, { action }) => told(action));
  const broken = () => {
    throw new Error('No such picture');
  };
  // `close` gets past the first call and fails at the second one.
  vi.spyOn(swap, 'destructAnimation').mockReturnValueOnce().mockImplementationOnce(broken);
  // The error isn't swallowed, yet listeners are still told exactly once that the swap is over.
  expect(() => swap.close()).toThrow('No such picture');
  settle();
  expect(told).toHaveBeenCalledExactlyOnceWith('boostClosed');
});
