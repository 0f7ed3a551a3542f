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
// Destroy the tables, because they listen to the settings.
afterEach(() => games.splice(0).forEach(game => game.destructor()));

/** A game with the real action buttons, which only shows the questions of a state. */
class BareGame extends ChineseGame {
  override getTableLayout(): ChineseLayout {
    // The layout only records calls, so no scene is built.
    return spies('create rebuild setSize destructor') as unknown as ChineseLayout;
  }

  override parseGameState(state: GameState, release: Release): void {
    // Replaces the full restoring of a state. The release must still be called, or the queue would
    // stay blocked.
    putQuestions(this, state, false);
    release();
    this.tableCompleted();
  }
}

/** Opens a table. The player has placed all cards as soon as the turn starts. */
function open() {
  TableNetwork.openFaceHandler.fill(ChineseProtocolHandler);
  const table = TestTable.joined(cashTable('OFC_PINEAPPLE', 'cap="10" pointScore="1"'));
  const game = new BareGame();
  show(game, table, new TestHost());
  games.push(game);
  // The `IChineseSeat` mark lets `Interfaces.cast` accept this seat, so that the real action
  // manager can read the values beside it.
  const placed = { IChineseSeat: true, allActiveCards: [], showReady: true, canReady: true };
  Object.assign(game.ownSeat!, placed, spies('setDelay clearFantasy'));
  // `IButton` is the same kind of mark. Without it, the manager would not find a button here.
  const ready = Object.assign(new InteractiveContainer(), { IButton: true });
  const timeBank = Object.assign(new InteractiveContainer(), spies('startTimeBank setTimeLabel stop'));
  const elements = game.elements as Map<string, unknown>;
  // The manager builds this name from 'buttonGame' and 'Ready', so the two must match.
  elements.set('buttonGameReady', ready).set('timeBank', timeBank);
  return { game, table, ready, timeBank };
}

it('shows "Ready" again if a ban ends during the turn', () => {
  const { table, ready } = open();
  // The changes build on each other, and the visibility is read after each one. `<Unban/>` brings
  // no new offer, so the button has to come back from the turn that is still running.
  const seen = [turn(0, '<LayOut/>'), '<Ban/>', '<Unban/>'].map(change => {
    table.play(change);
    return ready.visible;
  });
  expect(seen).toEqual([true, false, true]);
});

/**
 * The time starts at NOW, so the call is still open when the tests play it.
 */
const CALL = `<MutualActions time="9000" startTime="${NOW}"><Seats><Seat id="0"/></Seats></MutualActions>`;

/** Shows the question for the next round, and accepts it. */
function agree() {
  const { game, table } = open();
  const { dialogs } = game.needed<TestLayer>('interaction');
  const isAsked = () => dialogs.has('DialogNewRound');
  table.play(CALL);
  expect(isAsked()).toBe(true);
  // Stands for a press on the accept button, with the dialog as the source of the event.
  game.interaction.callEvent('action', { action: 'play', subTargets: [new TestDialog('DialogNewRound')] });
  // The amount is the cap from the table details in `open`.
  expect(table.sent()).toBe('<PostCap amount="10"/>');
  return { game, table, isAsked };
}

it('asks for a new round only once, even if the table is redrawn, until the server refuses the answer', () => {
  const { game, table, isAsked } = agree();
  // The state still contains the call, but the answer is on its way, so the question must not come
  // back.
  putQuestions(game, table.gameState!, false);
  expect(isAsked()).toBe(false);
  table.refuse();
  settle();
  expect(isAsked()).toBe(true);
});

it('asks for a new round again if the connection was lost together with the answer', () => {
  const { table, isAsked } = agree();
  // The brackets reach a method that TypeScript does not let the test call by name. It enters the
  // table again, as after a lost connection.
  table['enterRequest']();
  table.receive(cashTable('OFC_PINEAPPLE', 'cap="10" pointScore="1"'));
  // Discards what was sent on entering, so that the last check sees only the reaction to the
  // state.
  table.sent();
  table.receive(gameState(CALL));
  // The empty string shows that the cap is not posted again without a new answer from the player.
  expect([isAsked(), table.sent()]).toEqual([true, '']);
});

it.each([true, false])('"Ready" waits for the answer to a report that was sent: %s', isSent => {
  const { game, table, ready } = open();
  const seat = game.ownSeat!;
  // Imitates a seat that waits for the server: from then on, "Ready" is not possible.
  Object.assign(seat, { awaitAnswer: () => Object.assign(seat, { canReady: false }) });
  table.play(turn(0, '<LayOut/><MoveCards/>'));
  // Replaced only after the turn has been played, so that the result concerns just the report
  // below. If sending fails, no answer will come, and the button must stay enabled.
  vi.spyOn(table, 'send').mockReturnValue(isSent);
  game.eventListenerSeat('', seat, { action: 'moveCards', cards: '<MoveCards/>' });
  expect(ready).toMatchObject({ enabled: !isSent });
});

it.each([
  ['no time bank if it is used up', '', false],
  ['the remaining time bank', 'timeBank="30000"', true],
  ['a running time bank', 'useTimeBank="true"', true],
])('shows %s', (_what, more, shown) => {
  const { table, timeBank } = open();
  // `replace` with a string changes only the first space, so the attributes land in the first tag.
  table.play(turn(0, '<LayOut/>').replace(' ', ` ${more} `));
  expect(timeBank.visible).toBe(shown);
});
