/*
 * Plays changes on a test table and checks the chat lines that come out, read as plain text. Each
 * test joins a table of its own, plays elements in the form the server sends, and takes the log
 * from the data service, so the whole way from element to stored line is run.
 */
import Mustache from 'mustache';
import { expect, it } from 'vitest';
import { AppSettings } from '../../../core/settings/AppSettings';
import { Screening } from '../../../core/xml/Screening';
import { DataService } from '../../../data/DataService';
import { act, hand, TestTable, withTables } from '../testTable';
import type { TableChatMessages } from './TableChatMessages';

withTables();

const logOf = (table: TestTable) =>
  DataService.getData(`${table.dataRoot}.chatMessages`) as TableChatMessages;

/** Returns the lines as plain texts, without their formats. */
const lines = (table: TestTable) =>
  logOf(table)
    .getLastMessages(-1, 99)
    .map(({ simpleText }) => {
      let text = Mustache.render(simpleText, {});
      // The pattern allows no braces inside a format, so one pass unwraps only the innermost ones:
      // {b|{c|5}} becomes {b|5}, then 5.
      while (text.includes('{')) text = text.replace(/\{\w+\|([^{}|]*)(\|[^{}]*)?\}/g, '$1');
      return Screening.convertToRawString(
        text
          .replace(/<.*?>|Dealer: /g, '')
          .replace(/\s+/g, ' ')
          .trim(),
      );
    });

it('writes the lines of a hand', () => {
  const table = TestTable.joined();
  table.play(hand(57));
  expect(lines(table)).toEqual([
    'Hand #57',
    'Ann posts the small blind of 0.1',
    'Fox posts the big blind of 0.2',
    'Dealing the cards',
    'Your cards: Ah Kd',
    'Ann calls 0.1',
    'Fox checks',
    'Flop: 2c 3c 9c',
    'Fox bets 0.7',
    'Ann calls 0.7',
    'Ann wins 1.71',
  ]);
  const ids = (found: { id: number }[]) => found.map(({ id }) => id);
  const log = logOf(table);
  // The hand gives ids 0 to 10. The filter drops 10 without counting it towards the two lines
  // wanted, so 8 and 9 remain, oldest first.
  expect(ids(log.getLastMessages(3, 2, { messagesFilterFunction: ({ id }) => id < 10 }))).toEqual([8, 9]);
  // Only two lines lie before id 2, fewer than the five asked for, and they come newest first.
  expect(ids(log.restoreMessages(2, 5))).toEqual([1, 0]);
});

// Seat 0 is insured in the case with winners, so its 5 goes to the house. An empty list means that
// the change must leave no line.
it.each([
  [act(1, 'Raise amount="20"'), ['Fox raises 20 and is all-in']],
  [
    act(1, 'PostBigBlind amount="2" dead="1" ante="3"'),
    ['Fox posts an ante of 3', 'Fox posts the big blind of 2 plus 1 dead'],
  ],
  ['<NewPlayer seat="1"/>', ['Fox leaves the table']],
  [
    '<Winners><Winner seat="0" amount="5" board="0"/><Winner seat="1" amount="4" board="1" pot="1" combination="A pair"/><Insurance seat="0" amount="3"/></Winners>',
    ['First board', 'The house wins 5', 'Second board', 'Fox wins 4 from side pot #1 with A pair'],
  ],
  [
    '<ChatMessage level="player" sender="Fox">{{#a}}{b|c} &lt;i></ChatMessage>',
    ['Fox: {{#a}}{b|c} &lt;i&gt;'],
  ],
  ['<ChatMessage level="player" sender="&lt;b&gt;Fox">hi</ChatMessage>', ['&lt;b&gt;Fox: hi']],
  [
    '<ChatMessage level="player" sender="F&lt;br>ox">ok&lt;br>Ann: &#10;yes &lt;!--no--> [sep]</ChatMessage>',
    ['F&lt;br&gt;ox: ok&lt;br&gt;Ann: yes &lt;!--no--&gt; [sep]'],
  ],
  ['<ChatMessage level="handEtch">hi</ChatMessage>', []],
])('writes %s', (change, told) => {
  const table = TestTable.joined();
  table.play(change);
  expect(lines(table)).toEqual(told);
});

it('ignores dead money in a "raise to" amount', () => {
  AppSettings.setRecord('tableUseRaiseTo', true);
  const table = TestTable.joined();
  // The raise adds 0.4 to the blind of 0.2, which makes 0.6. Counting the dead 0.1 would give 0.7.
  table.play(act(1, 'PostBigBlind amount="0.2" dead="0.1"'), act(1, 'Raise amount="0.4"'));
  expect(lines(table).at(-1)).toBe('Fox raises to 0.6');
});

it('marks the lines that the player wrote', () => {
  const table = TestTable.joined();
  table.play(
    ...[0, 1, 2].map(seat => `<ChatMessage level="player" seat="${seat}" sender="Fox">hi</ChatMessage>`),
  );
  // The three messages are the last three lines, in the order of their seats, so the index of a
  // line is also its seat.
  const own = logOf(table)
    .getLastMessages(-1, 3)
    .flatMap(({ me }, seat) => (me ? seat : []));
  expect(own).toEqual([table.status.mySeat]);
});
