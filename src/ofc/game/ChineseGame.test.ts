// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { TButton } from '../../controls/buttons/TButton';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { ChineseProtocolHandler } from '../../sessions/ofc/ChineseProtocolHandler';
import type { GameState } from '../../sessions/table/state/records';
import { TableNetwork } from '../../sessions/table/TableNetwork';
import { act, cashTable, gameState, NOW, TestTable, turn } from '../../sessions/table/testTable';
import type { Release } from '../../table/game/Pacing';
import { putQuestions } from '../../table/game/subjects/questions';
import { refreshWaitingTableInfo } from '../../table/game/subjects/tournament';
import { spies, TestDialog, TestHost, withGames, type TestLayer } from '../../table/game/testGame';
import type { ChineseLayout } from '../scene/ChineseLayout';
import { ChineseGame } from './ChineseGame';

const { show } = withGames();
const games: ChineseGame[] = [];
// A table follows the settings until it ends.
afterEach(() => games.splice(0).forEach(game => game.destructor()));

/** Has the real buttons' manager, but draws no seats. */
class BareGame extends ChineseGame {
  override getTableLayout(): ChineseLayout {
    return spies('create rebuild setSize destructor') as unknown as ChineseLayout;
  }

  override parseGameState(_state: GameState, release: Release): void {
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

it('asks for a new round once, however often the table is drawn, until the answer is refused', () => {
  const { game, table } = open();
  const { dialogs } = game.needed<TestLayer>('interaction');
  table.play(call(0));
  const asked = [dialogs.size];
  const answer = { action: 'play', subTargets: [new TestDialog('DialogNewRound')] };
  game.interaction.callEvent('action', answer);
  putQuestions(game, table.gameState!, false);
  asked.push(dialogs.size);
  table.refuse();
  asked.push(dialogs.size);
  expect([asked, table.sent()]).toEqual([[1, 0, 1], '<PostCap amount="10"/>']);
});

it('plays on when the line has lost the answer to a call for a new round', () => {
  const { game, table } = open();
  table.play(call(0));
  game.interaction.callEvent('action', { action: 'play', subTargets: [new TestDialog('DialogNewRound')] });
  const sent = [table.sent()];
  for (const _line of [1, 2]) {
    table['enterRequest']();
    table.receive(cashTable('OFC_PINEAPPLE', 'cap="10" pointScore="1"'));
    table.sent();
    table.receive(gameState(call(0)));
    putQuestions(game, table.gameState!, false);
    sent.push(table.sent());
  }
  expect(new Set(sent)).toEqual(new Set(['<PostCap amount="10"/>']));
  expect(game.needed<TestLayer>('interaction').dialogs.size).toBe(0);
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

it('has the buttons of a turn pressed by keys from left to right, but for grey ones', () => {
  const { game, table } = open();
  const elements = game.elements as Map<string, unknown>;
  const pressed: string[] = [];
  for (const name of ['SortRankSuit', 'Move', 'Ready', 'Sit']) {
    const button = Object.assign(new TButton(), { action: name, visible: false });
    button.addEvent('action', () => void pressed.push(name));
    elements.set(`buttonGame${name}`, button);
  }
  const press = () =>
    [0, 1, 2, 3].flatMap(key => {
      game.callEvent('hotkey', { action: `gameActiveButton${key}` });
      return pressed.splice(0).map(name => `${key + 1} ${name}`);
    });
  table.play(turn(0, '<LayOut/>'));
  Object.assign(game.ownSeat!, { canSort: true });
  game.buttons.renewLayOutState();
  expect(press()).toEqual(['1 SortRankSuit', '2 Move', '3 Ready']);
  Object.assign(game.ownSeat!, { canReady: false });
  game.buttons.renewLayOutState();
  expect(press()).toEqual(['1 SortRankSuit', '2 Move']);
  game.buttons.setButtons([{ name: 'SitIn' }]);
  expect(press()).toEqual(['3 Sit']);
});

it('leaves no waiting list by the second half of the double tap that has joined it', () => {
  const { game } = open();
  const button = new TButton();
  (game.elements as Map<string, unknown>).set('buttonGameSit', button);
  game.parseAction('JWL');
  game.buttons.setButtons([{ name: 'LWL' }]);
  const taken = [400, 300].map(ms => (vi.advanceTimersByTime(ms), button.takesTouch));
  expect([button.action, taken]).toEqual(['LWL', [false, true]]);
});

const call = (seat: number) =>
  `<MutualActions time="9000" startTime="${NOW}"><Seats><Seat id="${seat}"/></Seats></MutualActions>`;
const begin = (seat: number) =>
  `<NewHand number="1" gameNumber="1" gamesCount="2"/><ActiveSeats><Seat id="${seat}"/></ActiveSeats>`;

it('asks for the next round in front of all that only tells something', () => {
  const { game, table } = open();
  const { dialogs } = game.needed<TestLayer>('interaction');
  const shown = () => [...dialogs.keys()];
  const info = ['scoringInfo', 'royaltyInfo'];
  const press = () => (info.forEach(action => game.parseAction(action)), shown().length);
  expect(press()).toBe(2);
  table.play(call(0));
  expect([shown(), press()]).toEqual([['DialogNewRound'], 1]);
  game.interaction.hideDialog('DialogNewRound');
  expect(press()).toBe(2);
});

it.each([
  [
    'tells who buys chips during a round when they play',
    `${begin(1)}<ChipsRebuy seat="0" amount="5"/>`,
    true,
  ],
  [
    'tells who comes while others are asked for the next round that he waits',
    `${call(1)}<ChipsRebuy seat="0" amount="5"/>`,
    true,
  ],
  ['says nothing of it to who is asked himself', call(0), false],
  ['tells it no more when the round is over', `${begin(1)}<EndHand endRound="true"/>`, false],
  [
    'does not tell it between two games to who has a cap',
    `${act(0, 'PostCap amount="10"')}${begin(0)}<EndHand/>`,
    false,
  ],
])('%s', (_what, changes, tells) => {
  const { game, table } = open();
  const line = vi.spyOn(game.buttons, 'setWaitingTableInfo');
  table.play(changes);
  refreshWaitingTableInfo(game);
  expect(line.mock.lastCall?.[0]).toBe(tells ? '{locale|STR_PLAYS_NEXT_ROUND}' : '');
});
