import { expect, it, vi } from 'vitest';
import { awaitsMeUntil } from './questions';
import { message, NOW, TestTable, turn, withTables } from './testTable';

withTables();

const timed = `startTime="${NOW}" time="9000"`;
const rebuy = `<WaitingForRebuy ${timed}><Seat id="0"/></WaitingForRebuy>`;
const deal = (mine: string) =>
  `<TournamentInfoChange><TournamentInfo status="DEALING"/></TournamentInfoChange><DealState ${timed}>
    <CurrentGameInfo><Seat seat="0" ${mine}/></CurrentGameInfo></DealState>`;

it.each([
  ['nothing', '', undefined],
  ['my turn', message(turn(0)), 15_000],
  ["another's turn", message(turn(1)), undefined],
  ['chips to buy', '<BalanceInfo time="9000" min="1" max="2"/>', 9000],
  ['a rebuy', message(rebuy), 9000],
  ["another's rebuy", message(rebuy.replace('"0"/>', '"1"/>')), undefined],
  ['a captcha', message(`<CaptchaState ${timed}>AAAA</CaptchaState>`), 9000],
  ['a captcha without a start time', message('<CaptchaState time="9000">AAAA</CaptchaState>'), 9000],
  ['a solved captcha', message('<CaptchaState success="true"/>'), undefined],
  ['a deal', message(deal('')), 9000],
  ['a deal that I have accepted', message(deal('accepted="true"')), undefined],
])('a table with %s waits for me until the time is over', (_what, frame, left) => {
  const table = TestTable.joined();
  if (frame) table.receive(frame);
  const end = awaitsMeUntil(table);
  expect(end && Math.round(end - performance.now())).toBe(left);
  vi.advanceTimersByTime(15_000);
  expect(awaitsMeUntil(table)).toBeUndefined();
});
