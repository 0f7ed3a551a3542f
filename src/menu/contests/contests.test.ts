/*
 * Checks the contest screen's helpers as plain functions: which tabs are on view and which one
 * opens first, the line about the end, the player's prizes, and the data of the tables. The
 * contests are partial objects, so a case names just the fields that matter to it. Two tests call
 * openTexts first, because they turn templates into final text with ComplexFormat; the others
 * compare names, templates and rows directly.
 */
import { expect, test } from 'vitest';
import { readText } from '../../core/xml/readText';
import { Screening } from '../../core/xml/Screening';
import { ComplexFormat } from '../../format/ComplexFormat';
import type { Prizes } from '../../net/parsers/lobby/PromotionsDataParser.prizes';
import type { ContestInfo } from '../../sessions/lobby/promotions/ContestInfo';
import { wonPrizes } from '../../sessions/lobby/promotions/contestTexts';
import { openTexts } from '../../wording/testTexts';
import { endLine, myPrizesLines } from './contestLines';
import { firstTab, visibleTabs } from './contestTabs';
import { cellText, resultsBoard, ticketsBoard } from './leaderboards';

/**
 * Spreads `fields` last, so a case can override a default. An end date of 1 lies just after the
 * epoch, so the contest has long ended unless a case says otherwise.
 */
const contest = (fields: object) =>
  ({
    status: 'ACTIVE',
    registrationStatus: 'REGISTERED',
    endDate: 1,
    winners: [],
    ...fields,
  }) as unknown as ContestInfo;
/**
 * The prefix has a "#" that the ticket number lacks, so the digits of "AB-1234" begin at index 3,
 * the prefix length 4 minus 1.
 */
const LOTTERY = { isLottery: true, lotteryPrefix: '#AB-', myTicketsList: [{ number: 'AB-1234' }] };

test.each([
  [{ isMissionBased: true, completedMissions: [{}] }, 'Overview Missions Winners', 'Overview'],
  [
    { isMissionBased: true, activeMissions: [{}], registrationStatus: 'REGISTRATION_AVAILABLE' },
    'Overview Winners',
    'Overview',
  ],
  [{ isCashdropV2: true, status: 'COMPLETED' }, 'Overview HistoryPayout Winners', 'Winners'],
  [LOTTERY, 'Overview MyTickets LotteryWinners', 'MyTickets'],
  [{ ...LOTTERY, status: 'COMPLETED' }, 'Overview MyTickets LotteryWinners', 'LotteryWinners'],
  [{ ...LOTTERY, status: 'COMPLETED', hideLeaderboard: true }, 'Overview MyTickets', 'Overview'],
])('%j has the tabs %s and opens on %s', (fields, tabs, first) => {
  // Strips "tab" from the names to keep the expected lists short; the next check puts it back.
  expect(visibleTabs(contest(fields)).join(' ').replaceAll('tab', '')).toBe(tabs);
  expect(firstTab(contest(fields))).toBe(`tab${first}`);
});

test.each([
  [{}, /^%DU%1000%.*_ENDS/],
  [{ status: 'READY_TO_PAY' }, /_ENDED/],
  [{ isCashdrop: true }, /DRAW_AFTER/],
  [{ isLottery: true, drawDate: Date.now() }, /DRAW_ON.*DF_dayTimeFull/],
])('for %j, the text about the end matches %s', (fields, text) => {
  expect(endLine(contest(fields), 0)).toMatch(text);
});

test('after the end of a contest, its countdown becomes the date of the end', () => {
  openTexts();
  const text = (endDate: number) => ComplexFormat.getLabel(endLine(contest({ endDate }), 0));
  // The 90 seconds leave half a minute of slack before a slow run would fall under one minute. The
  // \s also accepts a no-break space.
  expect(text(Date.now() + 90_000)).toMatch(/Ends .*in\s1\smin/);
  expect(text(Date.now() - 90_000)).toMatch(/Ended .*\d\d:\d\d/);
});

test('unpaid prizes come after paid ones, for any names of prizes', () => {
  openTexts();
  const lines = (paid: Prizes, unpaid: Prizes) =>
    myPrizesLines(wonPrizes(paid, unpaid, 0)).replaceAll('contestsInfo.contestResultsValue', '');
  const won = (...names: string[]) => ({ randomPrize: names.map(name => ({ id: name, name })) });
  // With a paid prize, the unpaid ones follow it on the same line after " + ". Without one, as in
  // the next check, each unpaid prize gets its own line.
  expect(lines(won('a'), won('b', 'c'))).toBe('{format|a|}{format| + b + c|Unpaid}');
  expect(lines(won(), won('b', 'c'))).toBe('{format|b|Unpaid}\n{format|c|Unpaid}');

  const shown = (name: string) => {
    const label = readText(name, '##');
    return ComplexFormat.getLabel(lines(won(label), won(label)).replaceAll('Unpaid', ''));
  };
  // These names hold characters that a template or a replacement could take for syntax: the bar,
  // braces, a plus sign, a quote, and "$$", which String.replace reads as one "$".
  for (const name of ['Main | Event', "6+ Hold'em Cup", '{currency|5|USD} $$x'])
    expect(Screening.decodeXMLSymbols(shown(name))).toBe(`${name} + ${name}`);
});

test('tickets are found by their first digits, and the digits are highlighted', () => {
  expect(ticketsBoard(contest(LOTTERY), '12').rows[0]?.['number']).toMatch(/^\{format\|#AB-12\|.*\}34$/);
  // "23" occurs inside "1234" but not at its start, so no ticket is found.
  expect(ticketsBoard(contest(LOTTERY), '23')).toMatchObject({ rows: [], empty: '' });
});

test('a leaderboard without prizes has no column for them, and rounds points down', () => {
  expect(resultsBoard(contest({ hidePrizes: true }), false).columns.map(([field]) => field)).toEqual([
    'place',
    'nickname',
    'points',
  ]);
  expect([-1, 7.9, NaN].map(points => cellText({ points }, 'points', 0))).toEqual(['-1', '{number|7}', '']);
});
