/*
 * Runs one table that uses nearly every kind of reader against a bare element, odd values and a
 * filled element. The expected records extend `bare`, which holds just the fields that are set
 * without any data, so a reader that starts or stops setting a field breaks a case.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import * as fields from './fields';

const { boolean, children, number, optional, record } = fields;
/**
 * The empty path reads the text of the card element itself.
 */
const parseCard = record({ ...fields.numbers('id'), value: fields.text('') });
const parse = record({
  ...fields.texts('name'),
  ...fields.labels('nick'),
  ...fields.numbers('amount'),
  count: number('@count', 1),
  place: fields.text('@place', null),
  flag: boolean('@flag', null),
  rake: fields.nonZero('@rake'),
  on: fields.whenTrue('@on'),
  ...optional.texts('city'),
  ...optional.numbers('bet'),
  ...optional.booleans('buddy'),
  ...optional.labels('to'),
  absent: optional.boolean('@absent', null),
  chips: optional.child('Chips', record(optional.numbers('stack'))),
  ticket: optional.child('@ticket', fields.text('')),
  limits: fields.child('Limits', record(fields.numbers('max'))),
  cards: children('Cards/Card', parseCard),
  all: children('Cards/*', fields.nodeName),
  more: optional.children('More', fields.nodeName),
  seats: optional.split('@seats', ','),
  dealt: fields.exists('Cards'),
});

/**
 * The optional fields are not listed, because strict equality requires them to be absent.
 */
const bare = {
  name: '',
  nick: '',
  amount: NaN,
  count: 1,
  place: null,
  flag: null,
  limits: { max: NaN },
  cards: [],
  all: [],
  dealt: false,
};

const read = (xml: string) => parse(XPath.XMLStringToJSON(xml, true));

// Defaults replace missing attributes, not bad ones: `count="x"` gives NaN although the default is
// 1, and `amount=""` gives 0. `flag="1"` is no boolean and falls back to `null`, while `rake="0"`
// and `on="1"` drop their fields.
test.each([
  ['an element without anything', '<R/>', bare],
  [
    'empty and odd attributes',
    '<R name="" amount="" count="x" flag="1" rake="0" on="1" city="" bet="" buddy="yes" absent="1" seats="" ticket=""/>',
    {
      ...bare,
      amount: 0,
      count: NaN,
      city: '',
      bet: 0,
      buddy: false,
      absent: null,
      seats: [''],
      ticket: '',
    },
  ],
  [
    'children in document order',
    '<R flag="false" rake="0.5" on="true" seats="1,2"><Chips/><More/><Limits max=" 5 "/><Cards><Card id="1">Ah</Card><Joker/><Card id="2">xx</Card></Cards></R>',
    {
      ...bare,
      flag: false,
      rake: 0.5,
      on: true,
      seats: ['1', '2'],
      chips: {},
      more: ['More'],
      limits: { max: 5 },
      cards: [
        { id: 1, value: 'Ah' },
        { id: 2, value: 'xx' },
      ],
      all: ['Card', 'Joker', 'Card'],
      dealt: true,
    },
  ],
])('%s', (_, xml, expected) => expect(read(xml)).toStrictEqual(expected));

test('names of players and operators cannot act as templates', () => {
  const { nick, to } = read('<R nick="{locale|STR_YES}" to="a|b$"/>');
  expect(nick + to).not.toMatch(/[{}|$]/);
});

test('a missing node gives defaults, or null with `orNull`', () => {
  // `null` stands for a missing node here; `at` passes `undefined` on to `XPath` instead.
  expect(parse(null)).toStrictEqual(bare);
  expect(fields.orNull(parse)(null)).toBeNull();
});
