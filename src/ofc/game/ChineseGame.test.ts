// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { ChineseProtocolHandler } from '../../sessions/ofc/ChineseProtocolHandler';
import type { GameState } from '../../sessions/table/state/records';
import { TableNetwork } from '../../sessions/table/TableNetwork';
import { cashTable, gameState, NOW, TestTable, turn } from '../../sessions/table/testTable';
import type { Release } from '../../table/game/Pacing';
import { putQuestions } from '../../table/game/subjects/questions';
import { spies, TestDialog, TestHost, withGames, type TestLayer } from '../../table/game/testGame';
import type { ChineseLayout } from '../scene/ChineseLayout';
import { ChineseGame } from './ChineseGame';

const { show, settle } = withGames();
const games: ChineseGame[] = [];
// A table follows the settings until it ends.
afterEach(() => games.splice(0).forEach(game => game.destructor()));

/** Has the real buttons' manager, and shows nothing of a state but its questions. */
class BareGame extends ChineseGame {
  override getTableLayout(): ChineseLayout {
    return spies('create rebuild setSize destructor') as unknown as ChineseLayout;
  }

  override parseGameState(state: GameState, release: Release): void {
    putQuestions(this, state, false);
    release();
    this.tableCompleted();
  }
}

/** The player has placed all cards as soon as they have their turn. */
function open() {
  TableNetwork.openFaceHandler.fill(ChineseProtocolHandler);
  const table = TestTable.joined(cashTable('OFC_PINEAPPLE', 'cap="10" pointScore="1"'));
  const game = new BareGame();
  show(game, table, new TestHost());
  games.push(game);
  const placed = { IChineseSeat: true, allActiveCards: [], showReady: true, canReady: true };
  Object.assign(game.ownSeat!, placed, spies('setDelay clearFantasy'));
  const ready = Object.assign(new InteractiveContainer(), { IButton: true });
  const timeBank = Object.assign(new InteractiveContainer(), spies('startTimeBank setTimeLabel stop'));
  const elements = game.elements as Map<string, unknown>;
  elements.set('buttonGameReady', ready).set('timeBank', timeBank);
  return { game, table, ready, timeBank };
}

it('gives "Ready" back when a ban is lifted in the turn', () => {
  const { table, ready } = open();
  const seen = [turn(0, '<LayOut/>'), '<Ban/>', '<Unban/>'].map(change => {
    table.play(change);
    return ready.visible;
  });
  expect(seen).toEqual([true, false, true]);
});

const CALL = `<MutualActions time="9000" startTime="${NOW}"><Seats><Seat id="0"/></Seats></MutualActions>`;

/** The player is asked to play the next round, and agrees. */
function agree() {
  const { game, table } = open();
  const { dialogs } = game.needed<TestLayer>('interaction');
  const isAsked = () => dialogs.has('DialogNewRound');
  table.play(CALL);
  expect(isAsked()).toBe(true);
  game.interaction.callEvent('action', { action: 'play', subTargets: [new TestDialog('DialogNewRound')] });
  expect(table.sent()).toBe('<PostCap amount="10"/>');
  return { game, table, isAsked };
}

it('asks for a new round once, however often the table is drawn, until the answer is refused', () => {
  const { game, table, isAsked } = agree();
  putQuestions(game, table.gameState!, false);
  expect(isAsked()).toBe(false);
  table.refuse();
  settle();
  expect(isAsked()).toBe(true);
});

it('asks for a new round again when the connection was lost with the answer', () => {
  const { table, isAsked } = agree();
  table['enterRequest']();
  table.receive(cashTable('OFC_PINEAPPLE', 'cap="10" pointScore="1"'));
  table.sent();
  table.receive(gameState(CALL));
  expect([isAsked(), table.sent()]).toEqual([true, '']);
});

it.each([true, false])('lets "Ready" wait for the answer to a report that went out: %s', isSent => {
  const { game, table, ready } = open();
  const seat = game.ownSeat!;
  Object.assign(seat, { awaitAnswer: () => Object.assign(seat, { canReady: false }) });
  table.play(turn(0, '<LayOut/><MoveCards/>'));
  vi.spyOn(table, 'send').mockReturnValue(isSent);
  game.eventListenerSeat('', seat, { action: 'moveCards', cards: '<MoveCards/>' });
  expect(ready).toMatchObject({ enabled: !isSent });
});

it.each([
  ['no time bank to who has none left', '', false],
  ['the time bank that is left', 'timeBank="30000"', true],
  ['a time bank that runs', 'useTimeBank="true"', true],
])('shows %s', (_what, more, shown) => {
  const { table, timeBank } = open();
  table.play(turn(0, '<LayOut/>').replace(' ', ` ${more} `));
  expect(timeBank.visible).toBe(shown);
});
