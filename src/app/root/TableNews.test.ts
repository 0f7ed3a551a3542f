// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { holdServices } from '../../services/NetworkServices';
import { isOver } from '../../sessions/table/isOver';
import {
  act,
  cashTable,
  gameState,
  message,
  NOW,
  TestTable,
  TOURNAMENT_TABLE,
  withTables,
} from '../../sessions/table/testTable';
import { TableNews } from './TableNews';

/**
 * The services hold this very array and newsOf() reads it at each look, so a table counts as soon
 * as open() has pushed it. For the same reason it is emptied in place.
 */
const tables: TestTable[] = [];
const shown = new Map<string, string>();
/**
 * This list and the mock below record each showing, also a repeated one under the same id, while
 * the map above forgets what has been hidden.
 */
const priorities: number[] = [];
const told = vi.fn();
let inFront: TestTable | undefined;
let news: TableNews;

function open(details?: string): TestTable {
  const table = TestTable.joined(details);
  // Compares when it is asked, so a test moves the player by assigning inFront alone.
  vi.spyOn(table, 'watched', 'get').mockImplementation(() => table === inFront);
  tables.push(table);
  return table;
}

/** Looks for so long, and answers what the player can read then. */
function look(time = 250): string[] {
  // Small steps, as follow() counts at most LONGEST_LOOK_MS, 500, between two looks: one jump of
  // 2000 would add only 500 to the time seen, eight steps add all of it.
  for (let passed = 0; passed < time; passed += 250) {
    vi.advanceTimersByTime(250);
    news.follow();
  }
  return [...shown.values()];
}

withTables();
beforeEach(() => {
  tables.length = 0;
  shown.clear();
  priorities.length = 0;
  told.mockClear();
  inFront = undefined;
  holdServices({ networks: { tables } } as never);
  news = new TableNews(
    ({ id, message: text, priority, applyAction }) => (
      shown.set(id, text),
      priorities.push(priority),
      told(text, applyAction)
    ),
    id => shown.delete(id),
  );
});

const satOut = (names: string) => [`{locale|STR_SAT_OUT_ELSEWHERE|${names}}`];
const timeOut = (table: TestTable) => table.receive(message(act(0, 'TimedOut sitOut="true"')));

it('one notice tells where the player was sat out, until he sits in or has seen it there', () => {
  const [oak, elm, ash] = ['Oak', 'Elm', 'Ash'].map(name => open(cashTable().replace('Oak #7', name)));
  for (const table of [oak!, elm!, ash!]) timeOut(table);
  expect(look()).toEqual(satOut('Oak, Elm, Ash'));
  ash!.receive(message(act(0, 'SitIn')));
  expect(look()).toEqual(satOut('Oak, Elm'));

  inFront = oak;
  expect(look(500)).toEqual(satOut('Elm'));
  // Who is called away at once has not read it there.
  inFront = ash;
  expect(look()).toEqual(satOut('Oak, Elm'));
  inFront = oak;
  // With the 500 ms from before Oak has now been seen for 2500, more than SEEN_MS, 1500, so it
  // stays out of the text when Ash is in front.
  look(2000);
  inFront = ash;
  expect(look()).toEqual(satOut('Elm'));

  news.close([...shown.keys()][0]!);
  // close() marks the tables but does not hide anything itself, so the test clears the screen. The
  // empty result then shows that four more looks bring nothing back.
  shown.clear();
  expect(look(1000)).toEqual([]);
});

it('where the player was sat out and has read it is not told again with the next table', () => {
  const [oak, elm] = ['Oak', 'Elm'].map(name => open(cashTable().replace('Oak #7', name)));
  timeOut(oak!);
  look();
  // Sets the time seen for Oak to Infinity. All tables where he sits out share one notice, so
  // without this mark the one for Elm would name Oak again.
  news.read([...shown.keys()][0]!);
  expect(look()).toEqual([]);
  timeOut(elm!);
  expect(look()).toEqual(satOut('Elm'));
});

it('a table that was given up is named until the player has read it there', () => {
  const [oak, elm] = ['Oak', 'Elm'].map(name => open(cashTable().replace('Oak #7', name)));
  timeOut(elm!);
  oak!.interrupt('');
  // Each of the two kinds has its own notice and its own times seen, so a long look at Oak ends
  // only the second.
  expect(look()).toEqual([...satOut('Elm'), '{locale|STR_UNREACHABLE_ELSEWHERE|Oak}']);
  inFront = oak;
  look(2000);
  inFront = undefined;
  expect(look()).toEqual(satOut('Elm'));
});

it('a move within a tournament is no news', () => {
  const table = open(TOURNAMENT_TABLE);
  timeOut(table);
  look();
  table.reseat('8@2');
  // The fresh state has to keep the seat out: the notice lasts because its condition still holds
  // for the same table object, of which only the id has changed.
  const sitsOut = gameState('', '').replace('<Seat id="0">', '<Seat id="0" status="out" timedOut="true">');
  table.receive(TOURNAMENT_TABLE.replaceAll('"7"', '"8"'), sitsOut);
  expect(look()).toHaveLength(1);
  table.receive(message(act(0, 'SitIn')));
  expect(look()).toEqual([]);
});

it('a notice about one of several entries leads to its table, wherever that is by now', () => {
  // With several entries the way names the table instead of "any", so the move from 7 to 8@2
  // changes applyAction. follow() compares that as well as the text, and shows the same words
  // again.
  const table = open(TOURNAMENT_TABLE.replace('game=', 'entryType="MULTI_ENTRY" game='));
  table.tournamentId = '5';
  timeOut(table);
  look();
  table.reseat('8@2');
  look();
  expect(told.mock.calls.map(([, action]) => String(action))).toEqual(['toTables|5_7', 'toTables|5_8@2']);
});

it('an add-on is offered from the beginning of its break to the end, and once more before that', () => {
  const table = open(TOURNAMENT_TABLE);
  const change = (content: string) =>
    table.receive(
      message(
        `<TournamentInfoChange><TournamentInfo status="RUNNING">${content}</TournamentInfo></TournamentInfoChange>`,
      ),
    );
  const pause = (more = '') =>
    `<NextLevel number="4"/><Break periodFrom="${NOW}" periodTo="${NOW + 60_000}" duration="60000" ${more}/>
    <Addon cost="5" count="1" chips="300"/>`;
  change(pause('launching="true"'));
  expect(look()).toEqual([]);
  change(pause());
  // About half of the 60 seconds is left, more than the 20 of LAST_CALL_MS, so this is still the
  // text without a countdown.
  expect(look(30_000)).toEqual([expect.stringContaining('ADDON_BREAK_PLAYERS|{number|300}|{currency|5|')]);
  // This kind reminds, so read() does not mark the table. Otherwise the second notice would not
  // come.
  news.read([...shown.keys()][0]!);
  expect(look(20_000)).toEqual([expect.stringContaining('%time%')]);
  // Below 20 seconds the text gains %time% and is shown again, once: the remaining time goes along
  // as a separate field that follow() does not compare.
  expect(told).toHaveBeenCalledTimes(2);
  // Who was sat out meanwhile can still read it.
  timeOut(open(cashTable()));
  look();
  // Index 1 is the reminder with IMMEDIATE, index 2 the notice of the seat with one less.
  expect(priorities[2]).toBeLessThan(priorities[1]!);
  change('<CurrentLevel number="4"/>');
  expect(look()).toEqual(satOut('Oak #7'));
});

it('a place that came at a table behind is told until the player has seen it there, or has closed the notice', () => {
  // Both ways end with unseenResult cleared, the second through known() of the kind. Until then
  // isOver() denies that the table is done.
  for (const end of [
    (table: TestTable) => (table.unseenResult = undefined),
    () => news.close([...shown.keys()][0]!),
  ]) {
    const table = open(TOURNAMENT_TABLE);
    table.receive(message('<TournamentPlayerRanked seat="0" place="3"/>'));
    expect([look().length, isOver(table)]).toEqual([1, false]);
    end(table);
    // The table can go, and the lobby has nothing to tell of it again.
    expect([look(), isOver(table)]).toEqual([[], true]);
  }
});

it('a place that has been read is not told again as another entry loses its line and gets it back', () => {
  const [out, other] = ['7', '8'].map(id => {
    const several = TOURNAMENT_TABLE.replace('game=', 'entryType="MULTI_ENTRY" game=').replaceAll(
      '"7"',
      `"${id}"`,
    );
    return Object.assign(open(several), { tournamentId: '5' });
  });
  out!.receive(message('<TournamentPlayerRanked seat="0" placeFrom="0" tournamentId="5"/>'));
  expect(look()).toEqual([expect.stringContaining('PLAYS_ON')]);
  news.read([...shown.keys()][0]!);
  // The mark belongs to the table and not to the wording, so a text that changes with the other
  // entry's line would not be told anew.
  const line = vi.spyOn(other!, 'connected', 'get').mockReturnValue(false);
  look();
  line.mockRestore();
  look();
  // Unlike close(), read() does not call known(): the result stays at the table, which is
  // therefore not over.
  expect([told.mock.calls.length, isOver(out!)]).toEqual([1, false]);
  // A fresh state may bring the place, once that is known.
  out!.unseenResult = { ...out!.unseenResult!, placeFrom: 30 };
  // A placeFrom above 0 falls under the next kind, which keeps its own times seen, so the Infinity
  // from read() does not count there.
  expect(look()).toHaveLength(1);
});
