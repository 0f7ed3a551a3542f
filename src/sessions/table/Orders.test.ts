/*
 * Checks that a table neither pays twice for one question nor forgets to ask again after a
 * refusal. Each test joins a `TestTable`, feeds it server messages with `receive`, and reads back
 * the requests from `sent` or the orders still open. Order matters: the tests place orders before
 * and after a message to show which ones it ends.
 */
import { expect, it, vi } from 'vitest';
import { AppSettings } from '../../core/settings/AppSettings';
import { SERVER_MS } from '../../net/connection/Pings';
import { ActionsConstants as C } from './state/ActionsConstants';
import { awaitsMeUntil } from './questions';
import { cashTable, gameState, message, NOW, TestTable, TOURNAMENT_TABLE, withTables } from './testTable';

withTables();

/**
 * The first and the repeated rebuy question share this string and so the same start time, which
 * `Orders.isOpen` compares.
 */
const REBUY = `<WaitingForRebuy startTime="${NOW}" time="9000"><Seat id="0"/></WaitingForRebuy>`;
const TERMS = '<TournamentInfo status="RUNNING"><Rebuy count="9" cost="10" levels="3"/></TournamentInfo>';
const CHIPS = 'min="4" max="40" available="100"';
const chipsOffered = gameState('', `<Timer time="9000" elapsed="500"><BuyChips ${CHIPS}/></Timer>`);

/**
 * The client answers the first question automatically. Then a question arrives that the server wrote before it had
 * the answer.
 */
it.each([
  ['chips', cashTable(), gameState(), `<BalanceInfo time="9000" ${CHIPS}/>`, chipsOffered, /<BuyChips/],
  ['a rebuy', TOURNAMENT_TABLE, gameState(TERMS), message(REBUY), gameState(TERMS + REBUY), /<ReBuy/],
  ['a rebuy, asked for again', TOURNAMENT_TABLE, gameState(TERMS), message(REBUY), message(REBUY), /<ReBuy/],
])('buys %s once, even if the answer is late', (_what, details, state, question, again, order) => {
  // The settings and the balance must be in place before the question, because the answer is
  // expected as soon as `receive` returns.
  AppSettings.setRecord('autoBuyIn_NO_LIMIT', true);
  const table = TestTable.joined(details, state);
  table.balance.getTargetBalance().total = 99;
  table.actionsStates.setGameSetting(C.GS_AUTO_REBUY, 1);
  table.receive(question);
  expect(table.sent()).toMatch(order);
  table.receive(again);
  // `sent` returns only what went out since its last call, so '' means no second purchase. The
  // undefined shows that the player isn't asked either.
  expect([table.sent(), awaitsMeUntil(table)]).toEqual(['', undefined]);
  // The error may have refused another request, and the connection is slow.
  table.receive('<Error code="030"/>');
  // 5000 is less than the question's 9000, so it hasn't simply run out.
  vi.advanceTimersByTime(5000);
  expect(awaitsMeUntil(table)).toBeUndefined();
  table.refuse();
  expect(awaitsMeUntil(table)).toBeDefined();
});

it('a state ends the orders that were placed before it was requested, but no later ones', () => {
  const table = TestTable.joined(TOURNAMENT_TABLE, gameState(TERMS));
  const { orders } = table;
  orders.place('rebuy');
  table['enterRequest']();
  orders.place('addon');
  // This message sets the cutoff, not `enterRequest`: the add-on was placed after that call and
  // still ends with the state.
  table.receive(TOURNAMENT_TABLE);
  orders.place('registration');
  const open = () => orders.open.map(({ order }) => order).join();
  expect(open()).toBe('rebuy,addon,registration');
  table.receive(gameState(TERMS));
  expect(open()).toBe('registration');
});

it('a refusal ends the orders that were placed before it, but no later ones', () => {
  const table = TestTable.joined(TOURNAMENT_TABLE, gameState(TERMS));
  table.orders.place('rebuy');
  // The error sets the cutoff. Both orders are open when the wait ends, but only the rebuy was
  // open at this point.
  table.receive('<Error code="030"/>');
  table.orders.place('addon');
  table.arrive();
  vi.advanceTimersByTime(SERVER_MS);
  expect(table.orders.open.map(({ order }) => order)).toEqual(['addon']);
});
