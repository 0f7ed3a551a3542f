/*
 * Checks how the lobby's lists are filled from XML: which rows are shown, which sort values they
 * get, and how pages and new rows join an existing list. Most tests go through one helper that
 * parses into a shared list and returns its live array, so a later call can change rows that a
 * test already holds. The lobby, the settings and the list are set up before each test. The last
 * tests call single helpers of the parser directly.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { AppSettings } from '../../../core/settings/AppSettings';
import { XPath } from '../../../core/xml/XPath';
import { ClientCurrency } from '../../../format/money/ClientCurrency';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { NetworkDataParser as Parser } from './NetworkDataParser';
import { openLobby } from '../testLobby';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;
let list: ArrayCollection;
/**
 * Returns the list's own array, not a copy. The first test depends on this: it keeps `rows` and
 * sees the effect of later calls in it.
 */
const fill = (xml: string, mode = 'single') => {
  Parser.tables(node(xml), list, mode, 0);
  return list.source!;
};
/**
 * Supplies a supported game and a wallet, so that a row is not filtered out for lack of them. The
 * result is undefined if the list stays empty.
 */
const rowOf = (attributes: string, mode?: string) =>
  fill(`<SingleTables><T game="TEXAS_HOLDEM" mode="USD" ${attributes}/></SingleTables>`, mode)[0];

// Some tests write display settings, which are shared and would convert the amounts in the tests
// after them.
beforeEach(() => {
  openLobby();
  AppSettings.removeRecords('');
  list = new ArrayCollection();
});

test('a list shows games that the client supports and the player can pay for; new tables are added', () => {
  const change = vi.fn<() => void>();
  list.addEvent('change', change, null);
  // Three rows must go: 2 has an unknown wallet, 3 an unsupported game and 4 no wallet at all.
  const rows = fill(`<SingleTables><SingleTable id="1" mode="USD" game="OMAHA_POT_LIMIT"/>
    <SingleTable id="2" mode="XYZ" game="OMAHA_POT_LIMIT"/><SingleTable id="3" mode="USD" game="CANASTA"/>
    <SingleTable id="4" game="OMAHA_POT_LIMIT"/></SingleTables>`);
  expect(rows).toMatchObject([{ id: '1', gameType: 'OMAHA', limitType: 'POT_LIMIT', currency: 'USD' }]);
  // The whole list causes one event, not one for each row.
  expect(change).toHaveBeenCalledTimes(1);
  // The name of the root node matters: `NewTables` appends, while `SingleTables` replaces the
  // content, even with nothing.
  fill('<NewTables><SingleTable id="5" mode="USD" game="OMAHA_POT_LIMIT"/></NewTables>');
  expect(rows.map(({ id }) => id)).toEqual(['1', '5']);
  fill('<SingleTables/>');
  expect(rows).toEqual([]);
});

// The permission removes only play money. Comp points stay, though they are not real money either.
test('play money needs no wallet, but is hidden if only real money is allowed', () => {
  const play = '<SingleTables><T mode="PLAYMONEY"/><T mode="COMPPOINTS"/></SingleTables>';
  expect(fill(play).length).toBe(2);
  ClientPermissions.instance.parse({ webFeatures: ['REAL_MONEY_ONLY'] });
  expect(fill(play)).toMatchObject([{ mode: 'COMPPOINTS' }]);
});

test('without a mode, the first row decides', () => {
  const rows = fill(
    '<A><T type="SINGLE_TABLE" mode="USD"/><T type="SCHEDULED_TOURNAMENT" mode="USD"/></A>',
    '',
  );
  // The second row is a tournament, yet it gets the sort value of a table, because the first row
  // set the kind for the whole list.
  expect(rows[1]).toHaveProperty('stakesSort');
  expect(fill('<A><T type="SCHEDULED_TOURNAMENT" mode="USD"/></A>', '')[0]).toHaveProperty('buyInSort0');
  // A mode that the parser does not know shows nothing, even for a row that is fine otherwise.
  expect(rowOf('', 'casino')).toBeUndefined();
});

// The pair holds the main and the second sort value. Stakes of 1/2 normally give both numbers, but
// with a button blind the 2 counts twice. Some games sort by a single number instead: the last
// stake, the ante or the point score. Without any of these, both are NaN.
test.each([
  ['stakes="1/2"', [1, 2]],
  ['stakes="1/2" tableAttrs="BUTTON_BLIND"', [2, 2]],
  ['stakes="1/2/5" game="TEEN_PATTI"', [5, 5]],
  ['stakes="1/2" ante="3" game="TURKISH"', [3, 3]],
  ['pointScore="4" game="OFC_PINEAPPLE"', [4, 4]],
  ['', [NaN, NaN]],
])('a table with %s is sorted by %j', (attributes, stakes) => {
  const [row] = fill(`<S><T mode="USD" ${attributes}/></S>`);
  expect([row.stakesSort, row.stakesSort1]).toEqual(stakes);
});

test('a group of tables', () => {
  // The id moves to `groupId`, and an upper buy-in of 0 becomes -1. Of the tags, the image tag,
  // the empty one, the one with # and the repeated GTD are left out, so a single GTD remains.
  const [row] =
    fill(`<TableGroups><TableGroup id="g" mode="USD" buyins="1/0" myTables="2" players="5" seats="6"
    tableAttrs="PASSWORD|BOOST" tags="&amp;tlogo_x,GTD,,#a,GTD"/></TableGroups>`);
  expect(row).toMatchObject({
    groupId: 'g',
    type: 'SINGLE_TABLE',
    isPassword: true,
    isBoost: true,
    buyInGroupsFrom: 1,
    buyInGroupsTo: -1,
    seatsSort0: 5,
    seatsSort1: 6,
    singleTableFormats: 'PASSWORD|BOOST',
    tablestags: ['GTD'],
    pinType: 'HARD_PIN',
    textColor: '#f00',
    textBold: 'true',
  });
  expect(row).not.toHaveProperty('id');
});

// The expected numbers follow from a rate of 1.2: 10, 20 and 30 euros become 12, 24 and 36.
test('amounts are sorted in the wallet that the player chose for display', () => {
  const euros = '<S><T type="SINGLE_TABLE" mode="EUR" stakes="10/20" cap="30"/></S>';
  expect(fill(euros)[0]).toMatchObject({ stakesSort: 10, stakesSort1: 20, currencySort: 3 });
  AppSettings.setRecord('displayMoneyOneWallet', 'true');
  AppSettings.setRecord('displayMoneyInWallet', 'USD');
  const shown = { stakesSort: 12, stakesSort1: 24, capSort: 36, currencySort: -1 };
  // Rows that are already in the list get new sort values here, and rows parsed afterwards get
  // them at once. Both ways must agree, or a list would mix two scales.
  Parser.validateWalletSortData(list);
  expect(list.source![0]).toMatchObject(shown);
  expect(fill(euros)[0]).toMatchObject(shown);
});

test('play money is not converted for sorting, even if it has a rate', () => {
  // With this rate, 10 would turn into 0.1 if play money were converted by mistake.
  ClientCurrency.instance.setRatesData({ rates: [{ code: 'PLAYMONEY', sell: 0.01, buy: 0.01 }] });
  AppSettings.setRecord('displayMoneyOneWallet', 'true');
  AppSettings.setRecord('displayMoneyInWallet', 'USD');
  const [row] = fill('<TableGroups><T mode="PLAYMONEY" stakes="10/20" buyins="400/2000"/></TableGroups>');
  expect(row).toMatchObject({ stakesSort: 10, buyInGroupsSort: 400 });
});

test('a tournament', () => {
  const row = rowOf(
    `id="7" type="SCHEDULED_TOURNAMENT" status="LATE_REG" players="37/50" buyIn="10+1" levelLength="300000"
     totalPrizePool="500" satellite="MAIN_EVENT" tournamentStart="9" seats="6"`,
    'tournaments',
  );
  // "37/50" gives the players and the minimum, and "10+1" is kept in parts for sorting and as the
  // sum 11. A level of 300000 milliseconds counts as fast. A finish of registration that was not
  // sent is 0 in this schedule, not NaN.
  expect(row).toMatchObject({
    running: true,
    statusOrder: 0,
    playersSort0: 37,
    playersSort1: 50,
    playersMin: 50,
    buyInSort0: 10,
    buyInSort1: 1,
    localBuyin: 11,
    levelLength: 'FAST',
    satellites: 'main',
    tournamentStartSort: 9,
    tourneyPrizePoolSort0: 500,
    textColor_status: '#0f0',
    schedule: { exists: true, tournamentStart: 9, registrationFinish: 0 },
    details: { participants: { total: 37, minimum: 50 }, tournamentType: 'SCHEDULED_TOURNAMENT' },
  });
  // Only rows of the windfall type carry this id.
  expect(row).not.toHaveProperty('windfallId');
});

// The sum 0.00003 is compared exactly, so a rounding error would fail the case. The level lengths
// of 239999 and 480000 fall on either side of the fast range. Seats fall back to 10 for a live
// tournament that sends 0, and to 2 where none are sent.
test.each([
  ['buyIn="freeroll"', { buyInSort0: 0, buyInSort1: 0, localBuyin: 0 }],
  ['buyIn="0.00002+0.00001"', { buyInSort0: 0.00002, localBuyin: 0.00003 }],
  ['status="CLOSED"', { statusOrder: 14 }],
  ['type="LIVE_TOURNAMENT" seats="0"', { seatsSort1: 10 }],
  ['levelLength="480000"', { levelLength: 'NORMAL', seatsSort1: 2 }],
  ['levelLength="239999"', { levelLength: 'TURBO' }],
  ['type="WINDFALL_TOURNAMENT" id="3"', { status: 'REGISTERING', running: false, windfallId: '3' }],
])('a tournament with %s', (attributes, expected) => {
  expect(rowOf(attributes, 'sitandgo')).toMatchObject(expected);
});

test('a satellite shows the part of its price that goes to the prizes', () => {
  // The fee is taken off the price: 2.3 - 0.3 must be exactly 2, which plain floating-point
  // subtraction would miss.
  expect(
    rowOf('type="WINDFALL_TOURNAMENT" id="3" buyIn="2.3" fee="0.3" players="5"', 'satellites'),
  ).toMatchObject({ tournamentId: '3', status: '', prizeFee: 2, players: 5 });
  // A knockout fee that is not a number must not spoil the result.
  expect(rowOf('buyIn="10+1" fee="1" knockoutFee="x"', 'satellites')).toMatchObject({ prizeFee: 10 });
});

test('the settings have names for level lengths', () => {
  const items = (xml: string) => XPath.getChildren(node(`<L>${xml}</L>`));
  const three = items(
    '<i name="TURBO" timeMillis="180000"/><i name="FAST" timeMillis="360000"/><i name="NORMAL"/>',
  );
  // A limit includes its own value, so 180000 is still TURBO, while 200000 goes on to FAST. The
  // item without a time takes whatever is longer.
  const names = [180000, 200000, 400000].map(time => Parser.getTournamentLevelLengthName(time, three));
  expect(names).toEqual(['TURBO', 'FAST', 'NORMAL']);
  expect(Parser.getTournamentLevelLengthName(9, items('<i name="A"/><i name="B"/>'))).toBe('');
});

test('a page of tables is put at its position in the list', () => {
  const page = (total: number, offset: number, count: number) =>
    Parser.parseTournamentTables(
      node(
        `<Tables total="${total}" offset="${offset}">${'<Table name="Main #12"/>'.repeat(count)}</Tables>`,
      ),
      list,
    );
  // Three rows arrive for offset 3 of 5, but only positions 3 and 4 exist, so the last row is
  // dropped. Positions 0 to 2 hold placeholders that wait for their data.
  expect(page(5, 3, 3)).toEqual({ exists: true, tables: list, tablesNum: 5 });
  expect(list.source!.map(row => row.nameNumber ?? row.isWaitingForData)).toEqual([true, true, true, 12, 12]);
  expect(list.source![4]).toMatchObject({ type: 'TOURNAMENT_TABLE' });
  // A smaller total shortens the list.
  page(1, 0, 1);
  expect(list.length).toBe(1);
  expect(Parser.parseTournamentTables(null, list)).toEqual({ exists: false });
});

// `-1e999` overflows to negative infinity when converted, and "much" gives NaN. Neither may break
// the sorting values so badly that the row is lost.
test.each(['Infinity', '-1e999', 'much'])(
  'an amount of %s does not remove a tournament from its list',
  amount => {
    for (const name of ['buyIn', 'fee', 'knockoutFee', 'jackpotFee', 'prizeFee', 'totalPrizePool']) {
      expect(rowOf(`id="7" type="SCHEDULED_TOURNAMENT" ${name}="${amount}"`, 'tournaments')).toBeDefined();
    }
  },
);

test('formats without a filter option are marked', () => {
  const marksOf = (attrs: string[], formats?: string[]) => {
    // A fresh row for each call, as the parser writes its marks into it.
    const row = { type: '', game: '', mode: '', isChina: false, attrs };
    Parser.parseOtherFormats(row, formats ? { formats } : {});
    return row;
  };
  // CAP has no option and is listed, but ANTE has one, so the table can still be found by the
  // filter and is not marked as other.
  expect(marksOf(['CAP', 'ANTE'], ['ANTE'])).toMatchObject({
    isOtherFormatTable: false,
    otherFormats: 'CAP',
  });
  expect(marksOf(['CAP'], ['ANTE'])).toMatchObject({ isOtherFormatTable: true, otherFormats: 'CAP' });
  // Without a list of options there is nothing to compare with, so the field is not set.
  expect(marksOf(['CAP'])).not.toHaveProperty('otherFormats');
});
