/*
 * Checks the notice that resultText gives when an entry of the player's goes out, with the news
 * coming from the lobby or from a table. Each case puts its own list of tables in place of the
 * network services and compares the finished text. The wording has to be opened before the first
 * case, because resultText returns placeholders that getLabel resolves.
 */
import { beforeAll, expect, it } from 'vitest';
import { ComplexFormat } from '../../../format/ComplexFormat';
import { holdServices } from '../../../services/NetworkServices';
import { openTexts } from '../../../wording/testTexts';
import { resultText } from './resultText';

const LIVE = { connected: true, joining: false };
const LOST = { connected: false, joining: false };
const JOINING = { connected: true, joining: true };
const LATE = 'Comet: Out before late registration ended.';
const ONE_OF = 'Comet: One of your entries is out before late registration ends.';

/** The player has gone out at the first of so many tables; the client may not know it yet. */
const tables = (line: object, ...ranked: boolean[]) =>
  ranked.map((meRanked, index) => ({
    ...line,
    tournamentId: '1',
    details: { isMultiEntry: true, tableName: `Comet #${index + 1}` },
    status: { mySeat: 2, meRanked },
  }));

beforeAll(openTexts);

// The columns are the source, the place (0 for none), whether a table sent the news, the tables
// and the text. News from the lobby needs two seated tables for the text about several entries (2
// > 1); news from a table, whose own seat no longer counts, needs one other (1 > 0).
it.each([
  ['the lobby, without a table', 0, false, [], LATE],
  ['the lobby, of the only entry', 0, false, tables(LOST, false), LATE],
  ['the lobby, as the lines come back', 0, false, tables(LOST, false, false), ONE_OF],
  ['the lobby, as the tables come back', 0, false, tables(JOINING, false, false), ONE_OF],
  ['the lobby, of a line that died unnoticed', 0, false, tables(LIVE, false, false), ONE_OF],
  ['the lobby, with the place', 30, false, tables(LOST, false, false), 'Comet: You finished in place 30.'],
  ['the only table', 0, true, tables(LIVE, true), LATE],
  ['one of two tables', 0, true, tables(LIVE, true, false), `${ONE_OF} You play on at Comet #2.`],
  ['one of two tables, the other still silent', 0, true, tables(JOINING, true, false), ONE_OF],
  [
    'one of two tables, with the place',
    30,
    true,
    tables(LIVE, true, false),
    'Comet: You finished in place 30. You play on at Comet #2.',
  ],
])('tells what comes from %s', (_source, place, isFromTable, open, text) => {
  holdServices({ networks: { tables: open } } as never);
  const ranked = { tournamentId: '1', tournamentName: 'Comet', placeFrom: place, placeTo: place };
  expect(ComplexFormat.getLabel(resultText(ranked as never, isFromTable))).toBe(text);
});
