/*
 * Exercises the tournament lobby's data layer with small XML samples and no server. The schedule
 * cases go through one helper, which turns a plan such as "1 2 B 3" into the two XML sources that
 * readSchedule() merges. The later cases check that a status listener already sees the new start
 * time, that several entries of one player are merged into tables and totals, and that requests
 * come out as correct XML. The expected values follow from the helper's fixed slots of 1000 and
 * stakes of ten times the level.
 */
import { describe, expect, it, vi } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import { PlayerInfoDataParser } from '../../net/parsers/lobby/PlayerInfoDataParser';
import { DataService } from '../../data/DataService';
import { Branch } from './Branch';
import { entryAt, historyIdOf, summaryOf, tablesOf } from './playerEntries';
import { readSchedule } from './schedule';
import { TournamentRecords } from './TournamentRecords';
import { TournamentRequests } from './TournamentRequests';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;

/** Creates a schedule. Numbers are levels, "B" is a break, and each lasts 1000. */
function schedule(plan: string, attributes = '', details = {}, addonLevel = -1) {
  // Breaks use up a slot like levels do. In "1 2 B 3" the break runs from 2000 to 3000, and level
  // 3 from 3000 to 4000.
  const items = plan.split(' ').map((item, at) => {
    // Level 3 gets the stake 30, which is the origin of `actualBB` in the expectations.
    const kind = item === 'B' ? 'type="BREAK"' : `number="${item}" highStake="${Number(item) * 10}"`;
    return `<Item ${kind} periodFrom="${at * 1000}" periodTo="${at * 1000 + 1000}"/>`;
  });
  // The tested attributes stand only in the summary, the items only in the answer, so each case
  // depends on both sources being read.
  const sources = {
    summary: node(`<Schedule ${attributes}/>`),
    answer: node(`<Schedule>${items.join('')}</Schedule>`),
    addonLevel,
  };
  // 77 is the fallback end time. It shows up in the result of the cancelled case only.
  return readSchedule(sources, { exists: true, ...details }, 77);
}

describe('the schedule', () => {
  // With level 2 current and a start of 50000, the break after it begins at 2000, so
  // `nextLevelStart` is 52000. `curLevelEnds` stays undefined there because it uses only times
  // that the server sent. An interval of 55 minutes gives 3300000.
  it.each([
    [
      'currentLevel="1"',
      {},
      { curLevel: { number: 1 }, nextLevel: { number: 2 }, actualBB: 10, levelCount: 3 },
    ],
    ['currentLevel="3"', {}, { nextLevel: undefined, actualBB: 30 }],
    ['currentLevel="2" tournamentStart="50000"', {}, { nextLevelStart: 52_000, curLevelEnds: undefined }],
    ['currentLevel="2" nextLevelStart="9" nextBreakStart="8"', {}, { nextLevelStart: 9, curLevelEnds: 8 }],
    ['', { regEndLevel: true, lateRegLevels: 2 }, { lateRegDurationMs: 2000 }],
    ['breakSchedule="BY_LEVEL"', { regEndBreak: true }, { lateRegDurationMs: 3000 }],
    ['breakSchedule="BY_TIME" breakInterval="55"', { regEndBreak: true }, { lateRegDurationMs: 3_300_000 }],
    ['', { status: 'CANCELLING' }, { tournamentFinish: 77 }],
  ])('reads %s of %j', (attributes, details, expected) => {
    // Only the listed fields are compared, so a case names just what its attributes influence.
    expect(schedule('1 2 B 3', attributes, details).schedule).toMatchObject(expected);
  });

  // The breaks get the numbers 2 and 4, those of the levels before them. A period that ends after
  // level 3 therefore needs a row of its own before level 4, while one that ends after level 2 is
  // merged into the first break.
  it.each([
    [{}, -1, '1 2 B 3 4 B 5'],
    [{ lateRegLevels: 3 }, -1, '1 2 B 3 late 4 B 5'],
    [{ lateRegLevels: 2, rebuysLevels: 2 }, -1, '1 2 B+late+rebuy 3 4 B 5'],
    [{ hasRebuys: true, hasAddons: true }, -1, '1 2 B+addon+rebuy 3 4 B 5'],
    [{ hasAddons: true, regEndBreak: true }, 3, '1 2 B+late 3 4 B+addon 5'],
  ])('marks the ends of the periods with %j', (details, addonLevel, expected) => {
    // The order of the keys sets the order of the words, as in "B+addon+rebuy".
    const words = { break: 'B', addonBreak: 'addon', lateRegPeriodEnd: 'late', rebuyPeriodEnd: 'rebuy' };
    const rows = schedule('1 2 B 3 4 B 5', '', details, addonLevel).rows.map(row => {
      const marks = Object.entries(words).filter(([key]) => Reflect.get(row, key));
      return marks.map(([, word]) => word).join('+') || row.number;
    });
    expect(rows.join(' ')).toBe(expected);
  });
});

// Both values arrive in one message. The start time must be stored before the status raises its
// event, or the listener would read the old one.
it('listeners for the start of a tournament can read its start time', () => {
  const records = new TournamentRecords(new Branch('T'), {} as never, { time: 1 } as never);
  const tell = (schedule: string) =>
    records.takeDetails(
      node(`<Details><SitAndGoTournament><Schedule ${schedule}/></SitAndGoTournament></Details>`),
    );
  // The first status is set before the watcher exists, so the list holds just the change to
  // RUNNING.
  tell('status="REGISTERING"');
  records.takeSchedule(node('<Schedule/>'));
  const heard: unknown[] = [];
  const watcher = DataService.watchData('T.tDetails.status');
  watcher.addEvent('change', () => heard.push([records.details.status, records.schedule.tournamentStart]));
  tell('status="RUNNING" tournamentStart="5000"');
  DataService.clearWatcher(watcher);
  expect(heard).toEqual([['RUNNING', 5000]]);
});

describe("the player's entries", () => {
  // The second entry has no id and shares table 10 with the first, and the third has a final place
  // but no table.
  const player = PlayerInfoDataParser.parsePlayerInfo(
    node(`<PlayerInfo><Table id="11"/>
      <Entry entryId="a" historyId="h1" spent="0.1"><Table id="10"/><Place current="3"/><Chips stack-size="900"/></Entry>
      <Entry historyId="h2" spent="0.2"><Table id="10"/></Entry>
      <Entry historyId="h3"><Place fromNumber="4" toNumber="6" prizeAmount="0.7"/></Entry>
    </PlayerInfo>`),
  )!;

  it('list each table once', () => {
    // Table 10 appears twice because the entry id belongs to the key. The second entry, without an
    // id, yields the bare "10".
    expect(tablesOf(player)).toEqual(['10@a', '10', '11']);
    // The key "12" must not match "123@7" as a mere prefix, and an entry named in the key wins
    // over the one in the list.
    expect(['12', '123', '123@9'].map(key => entryAt(key, ['123@7']))).toEqual([
      ['12', ''],
      ['123', '7'],
      ['123', '9'],
    ]);
  });

  it('add up', () => {
    expect(historyIdOf(player.entry!)).toBe('h2');
    // In floating point 0.1 + 0.2 is 0.30000000000000004, so the expected 0.3 also proves that the
    // total is rounded.
    expect(summaryOf(player, 'USD', false)).toMatchObject({
      tPlayerSpentTotal: 0.3,
      tPlayerCurrentPlace: 3,
      tPlayerStackSize: 900,
      tPlayerHasActiveEntries: true,
      tPlayerEliminated: false,
      tPlayerPlaces: [{ place: 4, hasPrize: true }],
      tPlayerPrize: { placeFrom: 4, placeTo: 6, amount: 0.7, ticketsNum: 0, mode: 'USD' },
    });
    expect(summaryOf({}, 'USD', false)).toMatchObject({
      tPlayerEntriesNumber: 0,
      tPlayerHasActiveEntries: false,
      tPlayerPrize: undefined,
    });
  });
});

it('requests escape texts that players typed, and omit empty attributes', () => {
  const send = vi.fn<(text: string) => boolean>();
  const requests = new TournamentRequests({ send, sendAsync: vi.fn<() => never>() });
  requests.registerTournamentPlayer('7', 'BALANCE', '', 'a"b', 0);
  // The text "null" must send nothing. Otherwise this call would take the second position, where
  // the note is expected below.
  requests.getTableDetails('null');
  // The sequence "]]>" would end a CDATA section early, so the note is parsed back to prove that
  // it survives.
  requests.actionEditNote('u', '', 'x]]>y');
  const [registration, note] = send.mock.calls.map(([text]) => text);
  expect(registration).toBe(
    '<RegisterTournamentPlayer tournamentId="7" type="BALANCE" password="a&quot;b"/>',
  );
  expect(XPath.string(node(note!), 'text')).toBe('x]]>y');
});
