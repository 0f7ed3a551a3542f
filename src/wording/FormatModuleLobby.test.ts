/*
 * Checks the short lobby texts, the templates behind some of them and the warnings before a
 * shutdown. Finished texts are compared directly, while templates first go through the label
 * helper, which expands them, removes the markup and decodes the escaped characters. The clock
 * stands still at NOW, and times are written as distances from it. Tests may change the device
 * kind and the server's appearance, both global, so these are put back after each test.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AppInfo } from '../core/environment/AppInfo';
import { QVLog } from '../core/log/QVLog';
import { Screening } from '../core/xml/Screening';
import { type GameAppearance, LobbyServices } from '../net/parsers/LobbyServices';
import { ComplexFormat } from '../format/ComplexFormat';
import { TimeMeasures } from '../format/time/TimeMeasures';
import { SimpleMessageBuilder } from '../format/SimpleMessageBuilder';
import { format, openTexts } from './testTexts';

const { SECOND, MINUTE, HOUR } = TimeMeasures;
/**
 * Noon on 1 May 2024 in UTC, as months count from 0.
 */
const NOW = Date.UTC(2024, 4, 1, 12);

const errors = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
vi.spyOn(QVLog, 'info').mockImplementation(() => {});

beforeAll(openTexts);
beforeEach(() => {
  // Has to run before each test because the clean-up brings the real clock back.
  vi.useFakeTimers({ now: NOW });
  errors.mockClear();
});
afterEach(() => {
  vi.useRealTimers();
  // The tests assume a phone unless they set this to false themselves.
  AppInfo.mobile = true;
  LobbyServices.appearance.fill(undefined);
});

/** Returns the text of a label without its markup. */
const label = (template: string): string =>
  Screening.decodeXMLSymbols(ComplexFormat.getLabel(template).replace(/<[^>]*>/g, '')).replaceAll(
    '\u00a0',
    ' ',
  );

/**
 * Three different amounts, so a result shows which field was read: 60 is available and 40 is in
 * play.
 */
const balance = { total: 100, inPlay: 40, available: 60, wallet: 'USD' };
/**
 * Players at tables and in tournaments add up to 1005, which beats playersCount with 12. The
 * missing number of tables has to appear as 0.
 */
const statistics = { playersOnTables: 1000, remainingInTournaments: 5, playersCount: 12, activeSitAndGo: 2 };
const ticket = { to: 'Comet', tournamentType: 'SCHEDULED_TOURNAMENT' };

// Each row holds the expected text, the format id and the parameters. The flags of the first row
// are the strings "false", which must count as false although a non-empty string is truthy. The
// three level rows show the order of the sources: a localized name, then the name in the record,
// then the bare number.
test.each([
  ['$60', 'moneyInfo', balance, 'false', 'false', 'false'],
  ['$40', 'moneyInfo', balance, false, false, false, 'inGame'],
  ['*****', 'moneyInfo', balance, true],
  ['Hide balanceShow balance', 'moneyInfo', balance, true, true, true],
  ['Game information', 'tableInfoHeader', false, true, 'Lyra'],
  ['Recent winners', 'tableInfoHeader', true, true, 'Lyra'],
  ['Comet', 'tableInfoHeader', true, false, '', 'Comet'],
  [' ', 'tableInfoHeader', true, false],
  ['1,005 players  0 tables  2 - tournaments', 'serverInfo', statistics],
  ["2 x Ticket to 'Comet'", 'ticketText', { to: 'Comet', numberOfPrizes: 2 }],
  ["Ticket to 'Comet' (Finished)", 'ticketText', { ...ticket, tournamentStart: NOW - HOUR }],
  ['$5 T', 'moneyText', { type: 'TOURNAMENT_MONEY', amount: 5, wallet: 'USD' }],
  ['A cap', 'randomPrizeText', { name: 'A cap' }],
  ['3 x A cap', 'offlinePrizeText', { numberOfPrizes: 3, comment: 'A cap' }],
  ['Level Forest', 'cpLevelText', { level: 3, levelName: 'Third' }],
  ['Level Ninth', 'cpLevelText', { level: 9, levelName: 'Ninth' }],
  ['Level 9', 'cpLevelText', { level: 9 }],
])('%j is %s of %j', (text, id, ...params) => {
  expect(format(id, ...params)).toBe(text);
  expect(errors).not.toHaveBeenCalled();
});

test('uses the level names of the server', () => {
  // The name from the server has to win over the localized "Forest" that level 3 has otherwise.
  LobbyServices.appearance.fill({ getLevelName: level => `No. ${level}` } as GameAppearance);
  expect(format('cpLevelText', { level: 3 })).toBe('Level No. 3');
});

test('shows when the tournament of a ticket starts, with a shorter text on phones', () => {
  const start = { ...ticket, tournamentStart: NOW + 30 * MINUTE };
  // Phones get only the remaining time, without a word such as "Starts".
  expect(format('ticketText', start, 0)).toBe("Ticket to 'Comet' (30 minutes)");
  AppInfo.mobile = false;
  expect(format('ticketText', start, 0)).toMatch(/^Ticket to 'Comet' \(Starts on .+\)$/);
  // A start in the past alone would read as finished; the late registration status shows that the
  // tournament is still in play.
  expect(
    format('ticketText', { ...start, tournamentStart: NOW - MINUTE, tournamentStatus: 'LATE_REG' }),
  ).toMatch(/\(Started on .+\)$/);
});

test('shows when a tournament starts and the time until then', () => {
  const text = (distance: number): string => label(format('tournamentTime', NOW + distance, 0));
  expect(text(2 * HOUR)).toMatch(/^on .+ \(in 2 hours\)$/);
  // This text brings its own "in", so a second one in front of it would break the match.
  expect(text(30 * SECOND)).toMatch(/^on .+ \(in less than a minute\)$/);
  // Once the start has passed only the date is left, without a countdown in parentheses.
  expect(text(-HOUR)).not.toContain('(');
});

test('announces the winners of a lottery', () => {
  const payout = { nickname: 'mara_k', ticketComment: 'A cap', ticketNumber: '12', winnersCount: 3 };
  expect(label(format('lotteryPayout', payout))).toBe(
    'mara_k has won the lottery!\nPrize: A cap\nTicket: #12',
  );
  // Without a nickname the number of winners takes the place of the name, and the ticket line
  // disappears.
  expect(label(format('lotteryPayout', { ...payout, nickname: '' }))).toBe(
    'The lottery has 3 winners!\nPrize: A cap',
  );
  AppInfo.mobile = false;
  // On desktop the message stands alone, and its other lines are requested separately by their
  // part name.
  expect(label(format('lotteryPayout', payout))).toBe('mara_k has won the lottery!');
  expect(label(format('lotteryPayout', payout, 'ticketText'))).toBe('Ticket: #12');
  // A number that already begins with "#" must not get a second one.
  expect(label(format('lotteryPayout', { ...payout, ticketNumber: '#12' }, 'ticketText'))).toBe(
    'Ticket: #12',
  );
});

/**
 * Beginning of the text keys; the code under test appends a suffix for the place and the prizes.
 */
const KEY = 'STR_MESSAGE_PLAYER_TAKES';
/**
 * Equal places mean a single place; rows that set placeTo to 4 describe a tie.
 */
const out = { nickname: 'mara_k', placeFrom: 3, placeTo: 3 };

// Rows of expected text and change. In the row of "Seat 2" the places are 0, which leads to the
// late registration text and leaves out the tournament name, while the last row shows the name as
// a title.
test.each([
  ['mara_k finishes #3.', out],
  [
    'mara_k ties for places 3 to 4, wins $5 and takes $1 in bounties.',
    { ...out, placeTo: 4, cashPayout: 5, knockoutBounty: 1 },
  ],
  [
    'mara_k finishes #3 and wins $5 and a ticket to Comet.',
    { ...out, cashPayout: 5, ticketTournament: 'Comet' },
  ],
  [
    'Seat 2 is out during late registration.',
    { nickname: null, anonym: 'Seat 2', placeFrom: 0, placeTo: 0, tournamentName: 'Comet' },
  ],
  ['Comet\n\nmara_k finishes #3.', { ...out, tournamentName: 'Comet' }],
])('reports that %s', (text, change) => {
  expect(label(format('tournamentPlayerRanked', change, KEY, true, false, 'USD', ''))).toBe(text);
  expect(errors).not.toHaveBeenCalled();
});

test('shows the currency of a prize even if its pocket is empty', () => {
  const change = { ...out, cashPayout: 5 };
  // A null pocket must not make the amount or its currency disappear, just as the empty string in
  // the rows above doesn't.
  expect(label(format('tournamentPlayerRanked', change, KEY, true, false, 'USD', null))).toContain('$5');
});

// Goes through all 16 combinations of tie, cash, ticket and bounty, since each leads to its own
// text key and a key without a text would otherwise go unnoticed.
test('has a message for all ways of leaving a tournament', () => {
  for (const placeTo of [3, 4])
    for (const cashPayout of [0, 5])
      for (const ticketTournament of ['', 'Comet'])
        for (const knockoutBounty of [0, 1]) {
          const change = { ...out, placeTo, cashPayout, ticketTournament, knockoutBounty };
          // Passes a pocket and a style as well: the pocket adds the "T" behind the amounts, and
          // the style puts the ticket name in quotes.
          const text = label(format('tournamentPlayerRanked', change, KEY, true, true, 'USD', 'TM', 'a.b'));
          // The dot doesn't match a line break, so the message has to fit on one line, followed by
          // the thanks to the player.
          expect(text).toMatch(/^mara_k .*3.*\.\nThank you for playing!$/);
          expect(text.includes('$5 T')).toBe(cashPayout > 0);
          expect(text.includes("'Comet'")).toBe(ticketTournament !== '');
          expect(text.includes('$1 T')).toBe(knockoutBounty > 0);
        }
});

test('shows names unchanged, even with special characters', () => {
  // Each name contains characters with a meaning somewhere on the way to the label: separators and
  // braces of templates, placeholders of texts or markup.
  const names = [
    'a|b|c',
    '{locale|STR_BREAK}',
    '}{',
    '$$nick',
    '%1%2',
    '<b>x</b>',
    'O\'Neil & "Co"',
    '%DU%9%',
  ];
  for (const name of names) {
    // The name is used both as nickname and as ticket, so it passes through two different places
    // of the template.
    const change = { ...out, nickname: name, cashPayout: 5, ticketTournament: name };
    const ranked = ComplexFormat.getLabel(
      format('tournamentPlayerRanked', change, KEY, true, false, 'USD', ''),
    );
    expect(Screening.decodeXMLSymbols(ranked)).toBe(
      `${name} finishes #3 and wins $5 and a ticket to ${name}.`,
    );
    // Checked before decoding, because the tag has to be in the label in its escaped form.
    expect(ranked).not.toContain('<b>');
    expect(Screening.decodeXMLSymbols(format('ticketText', { to: name }))).toBe(`Ticket to '${name}'`);
    expect(label(format('lotteryPayout', { nickname: name }))).toContain(`${name} has won the lottery!`);
    expect(Screening.decodeXMLSymbols(format('cpLevelText', { level: 9, levelName: name }))).toBe(
      `Level ${name}`,
    );
  }
  expect(errors).not.toHaveBeenCalled();
});

test('warns before a table closes or the server shuts down', () => {
  // Takes the time left in milliseconds and replaces the non-breaking spaces, so the expected
  // texts can be written with normal ones.
  const table = (left: number, last = false): string =>
    SimpleMessageBuilder.getShutDownLabel(NOW + left, 0, last).replaceAll('\u00a0', ' ');
  const server = (left: number): string =>
    SimpleMessageBuilder.getShutDownLabelLobby(NOW + left, 0).replaceAll('\u00a0', ' ');
  // The flag for the last hand decides alone; the closing time of an hour ago plays no part.
  expect(table(-HOUR, true)).toBe('This is the last hand. The table closes after it.');
  expect(table(59_999)).toBe('This table is closing within a minute.');
  // Just over a minute already counts as "1 minute" for a table, while the lobby message below
  // still says "within a minute" for the same time.
  expect(table(60_010)).toBe('This table is closing in 1 minute.');
  expect(table(90_000)).toBe('This table is closing in 1 minute 30 seconds.');
  expect(server(60_010)).toBe('The server is shutting down within a minute');
  expect(server(5 * MINUTE)).toBe('The server is shutting down for maintenance in 5 minutes');
});
