import { expect, it, vi } from 'vitest';
import { XPath } from '../../../core/xml/XPath';
import { hand, stacks, TestTable, TOURNAMENT_TABLE, turn, watch, withTables } from '../testTable';
import { HistoryManager } from './HistoryManager';
import { HistoryNetwork } from './HistoryNetwork';

withTables();

/** Replays a hand that had a pause of three seconds before the flop. */
function replay() {
  const [early, late] = hand(1).split(/(?=<DealingFlop)/);
  const table = TestTable.joined();
  table.play(early!);
  vi.advanceTimersByTime(3000);
  table.play(late!);
  const network = new HistoryNetwork();
  const items = watch(network);
  network.loadDetails('7', 1);
  network.showHand('7', 1);
  return {
    network,
    shown: () =>
      items
        .splice(0)
        .map(item => XPath.nodeName(item))
        .join(' '),
  };
}

it('opens a hand at its end, and jumps directly to steps and streets', () => {
  const { network, shown } = replay();
  expect([shown(), network.step, network.stepsCount]).toEqual(['GameState WaitingList', 9, 9]);
  expect(network.gameState?.seats.seat[0]?.playerInfo?.chips).toEqual({ stackSize: 19.1, bet: 1.71 });
  expect(network.states?.toArray().map(({ enabled }) => enabled)).toEqual([true, false, false]);
  network.showState('flop');
  expect([shown(), network.step, stacks(network)]).toEqual(['GameState WaitingList', 5, [19.8, 19.8]]);
  network.showStep(0, false);
  expect([shown(), stacks(network), HistoryManager.getHandsCount('7')]).toEqual(['GameState', [20, 20], 1]);
});

it("starts no clock in the player's turn", () => {
  const { network } = replay();
  const timed = Array.from({ length: 9 }, (_, step) => {
    network.showStep(step, false);
    return network.actionTimer.running;
  });
  expect(timed).not.toContain(true);
});

it('asks the player no questions', () => {
  const table = TestTable.joined();
  const burn = turn(0, '<Discard number="1"/>');
  table.play('<NewHand number="1"/>', `<SynchronousActions>${burn}</SynchronousActions>`, '<EndHand/>');
  const changes = HistoryManager.getHand('7', 1)!.changes;
  expect(JSON.stringify(changes)).toContain('SynchronousActions');
  expect(JSON.stringify(changes)).not.toContain('Discard');
});

it('continues with short pauses, and an interrupted pause sends no change', () => {
  const { network, shown } = replay();
  network.showStep(4, true);
  network.showStep(4, true);
  shown();
  vi.advanceTimersByTime(699);
  expect([shown(), network.playing]).toEqual(['', true]);
  vi.advanceTimersByTime(1);
  expect(shown()).toBe('DealingFlop PlayerActionBet PlayerActionCall PotsChange RakeChange Winners');
  expect(network.playing).toBe(false);
});

it('shows the time that was left in the level when the hand began', () => {
  const table = TestTable.joined(TOURNAMENT_TABLE);
  const told = `<LevelProgress duration="300000" elapsed="60000" timestamp="${table.serverTime.time - 60_000}"/>`;
  const level = '<CurrentLevel number="1"/>';
  table.play(
    `<TournamentInfoChange><TournamentInfo status="RUNNING">${told}${level}</TournamentInfo></TournamentInfoChange>`,
    hand(1),
  );
  vi.advanceTimersByTime(60_000);
  const network = new HistoryNetwork();
  network.loadDetails(table.historyTableId, 1);
  network.showHand(table.historyTableId, 1);
  vi.advanceTimersByTime(60_000);
  expect(network.details.tiLevelProgress?.elapsed).toBe(120_000);
});

it('stores the last 300 hands, more while one is shown, and none for the next player', () => {
  const table = TestTable.joined();
  const play = (number: number) => table.play(`<NewHand number="${number}"/><EndHand/>`);
  const range = () => [HistoryManager.getFirstHand('7'), HistoryManager.getLastHand('7')];
  HistoryManager.canClearHands = false;
  for (let number = 1; number <= 301; number++) play(number);
  expect(range()).toEqual([1, 301]);
  HistoryManager.canClearHands = true;
  play(302);
  expect([range(), HistoryManager.getPrevHand('7', 3), HistoryManager.getNextHand('7', 3)]).toEqual([
    [3, 302],
    0,
    4,
  ]);
  expect(HistoryManager.getHandsList('SINGLE_TABLE')?.length).toBe(300);
  HistoryManager.setUserId('another');
  expect([range(), HistoryManager.getTablesList().length]).toEqual([[0, 0], 3]);
});
